/*
 * Shows the skill text and sells the next level of the primary skill. Refresh and TryUpgrade both
 * ask TryGetSkillUpgradeState, so the button and the purchase follow the same conditions; each
 * checks the gold separately. A click runs TryUpgrade, reports the result and then calls Refresh.
 * The character is read from the sheet each time and not stored here.
 */
#include "screens/character/skill_tab.h"

#include <fmt/format.h>

#include "basics/resources.h"
#include "characters/character_view.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "screens/character/sheet_texts.h"

namespace {

// False for a null character, so conditions that start with this call may use the pointer after
// `&&`.
bool HasOwnSkill(const CharacterPtr& character) {
  return character && CharacterRuntime::IsIndependentPlayerSkillCharacterId(character->CharacterId());
}

const SkillDefinitionSO* PrimarySkillOf(const CharacterRuntime& character) {
  return character.Template().primarySkillConfig.definition;
}

}  // namespace

SkillTab::SkillTab(CharacterAttributePanel& sheet, SceneObject& root, SceneObject& tabBar) : sheet_(sheet) {
  skillText_ = kit::AddScrollingText(root, "SkillText", RectTransform::At(28, 26, 544, 640));
  upgradeButton_ = kit::AddButton(root, "SkillUpgradeButton", RectTransform::At(20, 680, 560, 92),
                                  {.text = "不可升级"}, [this] { OnClickSkillUpgradeButton(); });
  // Shares the button's rectangle. Refresh shows at most one of the two, since they need opposite
  // read-only modes.
  campHint_ = kit::AddLabel(root, "CampHint", RectTransform::At(20, 680, 560, 92), "回营地后可学习和升级技能",
                            {.size = 30, .color = kit::colors::Quiet, .bold = false});
  kit::RunWhileGrey(*upgradeButton_);
  buttonDot_ = AddRedDot(upgradeButton_->Object(), "RedDot", {526, -14});
  // A sibling of the tab bar, so that it is drawn above the neighbouring tab.
  tabDot_ = AddRedDot(*tabBar.Parent(), "SkillRedDot", {722, 322});
}

void SkillTab::Refresh() {
  const CharacterPtr& character = sheet_.Character();
  skillText_->SetText(character ? SheetTexts::BuildSkillDescription(*character) : "");

  // Stays 0 on a read-only sheet, where the state check returns before asking for a price; the
  // button that would show it is hidden then.
  int cost = 0;
  std::string reason, label = "不可升级";
  const bool available =
      TryGetSkillUpgradeState(cost, reason) && ResourceService::Require().CanAfford(ResourceType::Gold, cost);
  if (HasOwnSkill(character) && PrimarySkillOf(*character))
    label = character->CanUpgradePrimarySkill() ? fmt::format("升级:{}", cost) : "已满级";
  kit::SetButtonText(*upgradeButton_, label);
  upgradeButton_->SetInteractable(available);
  upgradeButton_->Object().SetActive(HasOwnSkill(character) && !sheet_.IsReadOnlyMode());
  campHint_->Object().SetActive(HasOwnSkill(character) && sheet_.IsReadOnlyMode() &&
                                character->CanUpgradePrimarySkill());
  // Both dots need enough gold as well, so an upgrade the player can't pay for yet raises no dot.
  tabDot_->SetManualActive(available);
  buttonDot_->SetManualActive(available);
}

// The cost is also given when the character's level is too low.
bool SkillTab::TryGetSkillUpgradeState(int& cost, std::string& reason) const {
  const CharacterPtr& character = sheet_.Character();
  int requiredLevel = 0;
  reason.clear();
  // The first failed test gives the reason, and the order matters: the null test guards the calls
  // on the character below it, and the level is compared only after the requirement was filled in.
  if (sheet_.IsReadOnlyMode())
    reason = "只读模式下不能升级。";
  else if (!character)
    reason = "未选择角色。";
  else if (!HasOwnSkill(character))
    reason = "该角色技能不可升级。";
  else if (!PrimarySkillOf(*character))
    reason = "未配置技能。";
  else if (!character->TryGetPrimarySkillUpgradeRequirement(cost, requiredLevel))
    reason = character->CanUpgradePrimarySkill() ? "未配置升级费用。" : "技能已满级。";
  else if (character->Level() < requiredLevel)
    reason = fmt::format("角色等级不足：需要{}级。", requiredLevel);
  // An empty reason means success, so each refusing branch has to set a text. Gold is not tested
  // here.
  return reason.empty();
}

bool SkillTab::TryUpgrade(std::string& reason) const {
  int cost = 0;
  if (!TryGetSkillUpgradeState(cost, reason)) return false;
  // A copy, not a reference into the sheet: payment, upgrade and refund all concern this
  // character, even if the sheet's own pointer changes in between.
  const CharacterPtr character = sheet_.Character();
  const std::string subject = character->CharacterId() + ":" + PrimarySkillOf(*character)->skillId;
  ResourceService& wallet = ResourceService::Require();
  if (!wallet.CanAfford(ResourceType::Gold, cost)) {
    reason = "金钱不足。";
  } else if (!wallet.TrySpend(ResourceType::Gold, cost, "PrimarySkillUpgrade:" + subject)) {
    reason = "升级失败：扣除金钱失败。";
  } else if (!character->TryUpgradePrimarySkillLevel()) {
    // The gold was taken before the level was raised, so a refused level has to give the same
    // amount back.
    wallet.Add(ResourceType::Gold, cost, "PrimarySkillUpgradeRollback:" + subject);
    reason = "升级失败：技能等级无效。";
  } else if (ICharacterView* body = character->OwnerCharacter()) {
    // Only a character with a body in the scene gets here. Without one the upgrade still counts as
    // a success.
    body->RefreshPrimarySkillConfigFromRuntime();
  }
  return reason.empty();
}

void SkillTab::OnClickSkillUpgradeButton() {
  std::string reason;
  const bool upgraded = TryUpgrade(reason);
  if (upgraded) {
    UIAudio::PlayJingle("sfx_level_up");
    NotificationPanel::Push("技能升级成功。");
  } else {
    NotificationPanel::PushRefusal(reason);
  }
  // Runs after a refusal too, so the label, the button and the dots match the current state again.
  Refresh();
}
