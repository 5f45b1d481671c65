#pragma once
#include "characters/character_runtime.h"
#include "kit/kit.h"

// The top of the character sheet: portrait, name, class, level, and the health, mana and experience bars.
class SheetHeader {
 public:
  explicit SheetHeader(SceneObject& content);

  // `besideClock` puts the name on the portrait, because a map's clock covers its usual place.
  void Show(const CharacterRuntime* character, bool besideClock);
  bool ShowBars(const CharacterRuntime* character);  // true when a bar's text changed

 private:
  struct Identity {
    Ref<SceneObject> root;
    Ref<Label> name, classAndLevel;
  };
  struct ResourceBarUI {
    kit::Bar bar;
    Ref<Label> valueText;
    bool Set(float fill, const std::string& text) const;
    bool SetValues(float current, float maximum) const;
  };
  static ResourceBarUI AddResourceBar(SceneObject& content, int row, const std::string& name);

  Ref<Image> portrait_;
  Identity title_, caption_;
  ResourceBarUI healthBar_, manaBar_, expBar_;
};
