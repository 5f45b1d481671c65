/*
 * Declares the tab that shows stats and recovery buttons for the sheet's character; it stores no
 * character itself, so Refresh must run after each change of character or stats.
 */
#pragma once
#include <vector>

#include "screens/character/attribute_item_ui.h"
#include "screens/character/character_attribute_panel.h"

// The stat rows and the quick recovery buttons.
class AttributeTab {
 public:
  AttributeTab(CharacterAttributePanel& sheet, SceneObject& root);
  void Refresh();

 private:
  bool CanQuickRecover(bool isHeal) const;
  void TryQuickRecover(bool isHeal);
  void RefuseQuickRecovery(bool isHeal) const;

  CharacterAttributePanel& sheet_;
  std::vector<AttributeItemUI> rows_;
  Ref<Button> quickHealButton_, quickManaButton_;
};
