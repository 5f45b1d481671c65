/*
 * Lists the character's reagent slots and handles clearing and upgrading them. Refresh shows as
 * many rows as the character has slots and gives each a State from StateOf. A tap returns here
 * with its row index, is tested again, and ends with a message and a refresh of the whole sheet,
 * whether it succeeded or not.
 */
#include "screens/character/reagent_tab.h"

#include <fmt/format.h>

#include "basics/resources.h"
#include "economy/character_reagent_service.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"

namespace {

// The sixth row ends at 22 + 5 * 126 + 118 = 770, within the body's height of 788. Slots beyond
// this count would have no row.
constexpr int ReagentRowCount = 6;

std::string ReagentDisplayName(const std::string& itemId) {
  const ReagentItemData* reagent = CharacterReagentService::FindFinishedReagent(itemId);
  return reagent ? reagent->DisplayName() : itemId;
}

}  // namespace

ReagentTab::ReagentTab(CharacterAttributePanel& sheet, SceneObject& root) : sheet_(sheet) {
  // The callbacks hold this tab's address, so the tab must stay where it was built.
  for (int i = 0; i < ReagentRowCount; ++i)
    rows_.emplace_back(
        root, i, [this, i] { OnClickClearReagentSlot(i); }, [this, i] { OnClickUpgradeReagentSlot(i); });
  noSlotsHint_ =
      kit::AddLabel(root, "NoSlots", RectTransform::Fill(28, 28, 28, 28), "角色达到5级后可使用第一个试剂。",
                    {.size = 28, .color = kit::colors::Quiet, .bold = false});
}

void ReagentTab::Refresh() {
  const int openSlots = sheet_.Character() ? sheet_.Character()->MaxReagentSlots() : 0;
  for (int i = 0; i < ReagentRowCount; ++i) {
    rows_[size_t(i)].SetVisible(i < openSlots);
    // StateOf needs a character, and openSlots is 0 without one, so closed rows are skipped and
    // not filled.
    if (i < openSlots) rows_[size_t(i)].Configure(StateOf(i));
  }
  noSlotsHint_->Object().SetActive(openSlots == 0);
}

std::string ReagentTab::ItemIdAt(int index) const {
  const std::vector<std::string>& ids = sheet_.Character()->AppliedReagentItemIds();
  // The list of ids can be shorter than the number of slots: with two ids, index 2 is an empty
  // slot.
  return size_t(index) < ids.size() ? ids[size_t(index)] : "";
}

CharacterReagentSlotItemUI::State ReagentTab::StateOf(int index) const {
  CharacterReagentSlotItemUI::State state;
  state.itemId = ItemIdAt(index);
  // An empty slot keeps the defaults, which hide both buttons.
  if (state.itemId.empty()) return state;
  state.reagent = CharacterReagentService::FindFinishedReagent(state.itemId);
  state.canClear = !sheet_.IsReadOnlyMode();
  state.clearCostGold = clearGoldCost_;
  state.canAffordClear = ResourceService::Require().CanAfford(ResourceType::Gold, clearGoldCost_);
  std::string reason;
  // An unlocked upgrade shows the button; whether it can be carried out now is asked separately
  // and just greys it.
  state.showUpgrade = state.reagent && CharacterReagentService::FindUnlockedUpgrade(*state.reagent, reason);
  state.canUpgrade = !sheet_.IsReadOnlyMode() && CharacterReagentService::CanUpgradeAppliedReagent(
                                                     sheet_.Character().get(), index, reason);
  return state;
}

// Expects an empty reason, as an empty one at the end means success. The free tests come before
// the payment, and the payment before the removal, so a lack of gold leaves the reagent in place.
// If the removal fails, the same amount is paid back.
bool ReagentTab::TryClear(int index, std::string& reason) const {
  const CharacterPtr character = sheet_.Character();
  const std::string subject = fmt::format("{}:{}", character->CharacterId(), index);
  ResourceService& wallet = ResourceService::Require();
  if (sheet_.IsReadOnlyMode())
    reason = "当前界面不可清除试剂。";
  else if (ItemIdAt(index).empty())
    reason = "该试剂槽为空。";
  else if (!wallet.TrySpend(ResourceType::Gold, clearGoldCost_, "ReagentClear:" + subject))
    reason = "金币不足。";
  else if (!character->TryRemoveAppliedReagentAt(index, reason))
    wallet.Add(ResourceType::Gold, clearGoldCost_, "ReagentClearRollback:" + subject);
  return reason.empty();
}

void ReagentTab::OnClickClearReagentSlot(int index) {
  // Drops a tap that comes too early after a removal, before it can cost gold.
  if (movedRows_.IsTappedTooEarly(size_t(index))) return;
  std::string reason;
  if (TryClear(index, reason)) {
    movedRows_.NoteRemoval(size_t(index));
    UIAudio::PlayTrade();
    NotificationPanel::Push(fmt::format("试剂已清除，花费{}金币。", clearGoldCost_));
  } else {
    NotificationPanel::PushRefusal(reason);
  }
  sheet_.RefreshAfterConsumableUse();
}

void ReagentTab::OnClickUpgradeReagentSlot(int index) {
  if (movedRows_.IsTappedTooEarly(size_t(index))) return;
  // Read before the upgrade, which changes the id in this slot; the message needs both names.
  const std::string before = ItemIdAt(index);
  std::string reason = "当前界面不可升级试剂。";
  if (!sheet_.IsReadOnlyMode() &&
      CharacterReagentService::TryUpgradeAppliedReagent(sheet_.Character().get(), index, reason)) {
    NotificationPanel::Push(ReagentDisplayName(before) + "已升级为" + ReagentDisplayName(ItemIdAt(index)) +
                            "。");
    UIAudio::PlayJingle("sfx_forge_success");
  } else {
    NotificationPanel::PushRefusal(reason);
  }
  sheet_.RefreshAfterConsumableUse();
}
