/*
 * Draws the character's stats as rows and runs the two quick recovery buttons, one for health and
 * one for mana. The constructor builds the rows and buttons once; Refresh then fills them from
 * whichever character the sheet holds at that moment. A tap goes through TryQuickRecover to the
 * InventoryManager, and a refusal is explained by RefuseQuickRecovery. After either outcome the
 * sheet is refreshed, which leads back to Refresh here.
 */
#include "screens/character/attribute_tab.h"

#include "inventory/consumable_use_service.h"
#include "inventory/inventory_manager.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"

namespace {

constexpr StatType ShownStats[] = {
    StatType::MaxHealth,
    StatType::MaxMana,
    StatType::Attack,
    StatType::Intelligence,
    StatType::AttackSpeedMultiplier,
    StatType::CriticalRate,
    StatType::CriticalDamage,
    StatType::DodgeRate,
    StatType::PhysicalResist,
    StatType::MagicResist,
    StatType::AttackRange,
};
// Each with the right end of its column.
constexpr std::pair<const char*, float> StatCaptions[] = {
    {"基础", 268}, {"装备", 376}, {"收藏", 470}, {"合计", 578}};

InventoryManager::QuickRecoveryKind RecoveryKindOf(bool isHeal) {
  return isHeal ? InventoryManager::QuickRecoveryKind::Heal : InventoryManager::QuickRecoveryKind::Mana;
}

}  // namespace

AttributeTab::AttributeTab(CharacterAttributePanel& sheet, SceneObject& root) : sheet_(sheet) {
  for (const auto& [text, right] : StatCaptions)
    kit::AddLabel(root, "Caption", RectTransform::At(right - 80, 18, 80, 40), text,
                  {.size = 26, .color = kit::colors::Quiet, .align = TextAlign::Right, .bold = false});
  // The number of rows made so far serves as the row index, so it must be read before emplace_back
  // adds the new one. Row 0 starts at 60, row 1 at 111, and the eleventh and last at 570; that one
  // ends at 621, above the buttons at 680. Even rows get the tint, odd rows stay clear.
  for (const StatType type : ShownStats) {
    const Color ground = rows_.size() % 2 == 0 ? Color::Hex(0x8b97a4, 0.12f) : Color::Clear;
    const kit::Place place = RectTransform::At(14, 60 + 51 * float(rows_.size()), 572, 51);
    rows_.emplace_back(kit::AddColor(root, "Stat_" + NameOf(type), place, ground).Object(), type);
  }
  quickHealButton_ = kit::AddButton(root, "QuickHealButton", RectTransform::At(20, 680, 276, 92),
                                    {.text = "一键补血", .size = 32}, [this] { TryQuickRecover(true); });
  quickManaButton_ = kit::AddButton(root, "QuickManaButton", RectTransform::At(304, 680, 276, 92),
                                    {.text = "一键补蓝", .size = 32, .frame = kit::Frame::ButtonBlue},
                                    [this] { TryQuickRecover(false); });
  // Refresh disables a button when there is nothing to use, so a refused click has to give the
  // reason itself; TryQuickRecover isn't reached that way.
  quickHealButton_->OnRefusedClick.Always([this] { RefuseQuickRecovery(true); });
  quickManaButton_->OnRefusedClick.Always([this] { RefuseQuickRecovery(false); });
}

void AttributeTab::Refresh() {
  // May be null. The rows are updated even then, so they don't keep the numbers of an earlier
  // character.
  const CharacterRuntime* character = sheet_.Character().get();
  for (const AttributeItemUI& row : rows_) row.UpdateAttributeItem(character);
  for (const bool isHeal : {true, false}) {
    Button& button = isHeal ? *quickHealButton_ : *quickManaButton_;
    // Hidden without a character, because RefuseQuickRecovery dereferences it unchecked.
    button.Object().SetActive(character != nullptr);
    button.SetInteractable(character && CanQuickRecover(isHeal));
  }
}

bool AttributeTab::CanQuickRecover(bool isHeal) const {
  return InventoryManager::Require().HasQuickRecoveryConsumableForCharacter(sheet_.Character(),
                                                                            RecoveryKindOf(isHeal));
}

// Tries the item again at the tap instead of relying on the button's state, which dates from the
// last Refresh.
void AttributeTab::TryQuickRecover(bool isHeal) {
  if (InventoryManager::Require().TryConsumeBestQuickRecoveryConsumableForCharacter(sheet_.Character(),
                                                                                    RecoveryKindOf(isHeal)))
    UIAudio::PlayJingle(ConsumableUsedSound);
  else
    RefuseQuickRecovery(isHeal);
  sheet_.RefreshAfterConsumableUse();
}

// The order of the tests decides the message: a serious injury outranks a full bar, and "no item"
// remains when neither applies. With health 80 of 100 and no injury, the heal button reports a
// missing item; with 100 of 100 it reports full health.
void AttributeTab::RefuseQuickRecovery(bool isHeal) const {
  const CharacterRuntime& character = *sheet_.Character();
  const CharacterStats& stats = character.Stats();
  const char* reason = isHeal ? "没有可用的回血道具。" : "没有可用的回蓝道具。";
  if (character.IsSeriouslyInjured())
    reason = "重伤的队员需要使用恢复重伤的消耗品。";
  else if (isHeal && stats.currentHealth >= stats.maxHealth.GetValue())
    reason = "生命已满，无需使用。";
  else if (!isHeal && stats.currentMana >= stats.maxMana.GetValue())
    reason = "能量已满，无需使用。";
  NotificationPanel::PushRefusal(reason);
}
