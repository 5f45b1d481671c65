#pragma once
#include <string>

#include "characters/character_runtime.h"
#include "kit/kit.h"

// One stat's row: base value, the parts from equipment and the collection, and the total that battles use.
// Other sources and caps show only in the total.
class AttributeItemUI {
 public:
  struct Texts {
    std::string name, base, equipment, collection, total;
  };
  static Texts Describe(const CharacterRuntime* character, StatType type);  // only the name for null

  AttributeItemUI(SceneObject& row, StatType type);
  void UpdateAttributeItem(const CharacterRuntime* character) const;

 private:
  StatType statType_;
  Ref<Label> name_, base_, equipment_, collection_, total_;
};
