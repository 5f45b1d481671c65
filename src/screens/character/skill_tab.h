#pragma once
#include <string>

#include "kit/kit.h"
#include "kit/red_dot_view.h"
#include "screens/character/character_attribute_panel.h"

// The primary skill's description, the trait list, and the button that learns or upgrades the skill for gold.
class SkillTab {
 public:
  SkillTab(CharacterAttributePanel& sheet, SceneObject& root, SceneObject& tabBar);
  void Refresh();

 private:
  bool TryGetSkillUpgradeState(int& cost, std::string& reason) const;
  bool TryUpgrade(std::string& reason) const;
  void OnClickSkillUpgradeButton();

  CharacterAttributePanel& sheet_;
  Ref<Label> skillText_;
  Ref<Label> campHint_;  // in place of the button on a read-only sheet
  Ref<Button> upgradeButton_;
  Ref<RedDotView> tabDot_, buttonDot_;
};
