#pragma once
#include <vector>

#include "screens/character/character_charm_slot_ui.h"

// The six charm slots and the bonuses of the worn sets.
class CharmTab {
 public:
  CharmTab(CharacterAttributePanel& sheet, SceneObject& root);
  void Refresh();

 private:
  const CharacterAttributePanel& sheet_;
  std::vector<Ref<CharacterCharmSlotUI>> slots_;
  Ref<Label> charmSetEffectText_;
};
