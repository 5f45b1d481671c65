/*
 * Builds and updates one row of the reagent tab: icon, name, effect and two buttons. The
 * constructor lays the row out once, and Configure overwrites its texts, colours and button states
 * from a State. The row decides nothing about prices or rights; taps go to the callbacks handed in
 * by the owner.
 */
#include "screens/character/character_reagent_slot_item_ui.h"

#include <fmt/format.h>

#include "economy/character_reagent_service.h"
#include "engine/core/text.h"
#include "items/equipment/equipment_text.h"

CharacterReagentSlotItemUI::CharacterReagentSlotItemUI(SceneObject& parent, int slotIndex,
                                                       std::function<void()> onClear,
                                                       std::function<void()> onUpgrade) {
  using T = RectTransform;
  // The index counts from 0 but the object name from 1: index 2 is ReagentSlot_3 and starts at 22
  // + 252 = 274. A step of 126 with a height of 118 leaves a gap of 8.
  SceneObject& row = kit::AddFrame(parent, fmt::format("ReagentSlot_{}", slotIndex + 1),
                                   T::At(16, 22 + 126 * float(slotIndex), 568, 118), kit::Frame::Inset)
                         .Object();
  root_ = row;
  kit::AddFrame(row, "Place", T::At(10, 9, 100, 100), kit::Frame::Slot);
  icon_ = kit::AddPicture(row, "Icon", T::At(18, 17, 84, 84), {});
  name_ = kit::AddLabel(row, "Name", T::At(122, 16, 204, 44), "", {.align = TextAlign::Left, .minSize = 26});
  effect_ = kit::AddLabel(row, "Effect", T::At(122, 60, 204, 40), "",
                          {.size = 26, .align = TextAlign::Left, .bold = false});
  upgradeButton_ = kit::AddButton(
      row, "UpgradeButton", T::At(326, 15, 88, 88),
      {.text = fmt::format("{}瓶\n升级", CharacterReagentService::AppliedReagentUpgradeExtraBottleCount),
       .size = 28,
       .frame = kit::Frame::ButtonBlue},
      std::move(onUpgrade));
  clearButton_ =
      kit::AddButton(row, "ClearButton", T::At(418, 15, 142, 88),
                     {.text = "清除", .size = 26, .frame = kit::Frame::ButtonSteel}, std::move(onClear));
  // Grey buttons still run their callbacks, so the owner can answer the tap with a reason.
  for (const auto& button : {upgradeButton_, clearButton_}) kit::RunWhileGrey(*button);
}

void CharacterReagentSlotItemUI::Configure(const State& state) const {
  // Three cases follow: a blank id is an empty slot, a known reagent shows its own name, and an
  // unknown id is shown as it is, so the slot still looks taken.
  const bool empty = IsBlank(state.itemId);
  const ReagentItemData* reagent = state.reagent;
  const bool works = reagent && reagent->HasValidStatBonus();
  icon_->SetPicture(reagent ? reagent->itemIcon : Picture());
  icon_->SetEnabled(reagent && reagent->itemIcon);
  name_->SetText(empty ? "空试剂槽" : reagent ? reagent->DisplayName() : state.itemId);
  name_->SetColor(empty ? kit::colors::Quiet : kit::colors::Text);
  effect_->SetText(empty   ? "未使用试剂"
                   : works ? EquipmentTextFormatter::FormatStatBonus(reagent->statBonus, true)
                           : "试剂配置缺失");
  effect_->SetColor(works ? kit::colors::Good : kit::colors::Quiet);

  // canClear hides or shows the button, while lacking gold merely greys it, so the price stays
  // readable.
  clearButton_->Object().SetActive(state.canClear);
  clearButton_->SetInteractable(state.canAffordClear);
  kit::SetButtonText(*clearButton_, fmt::format("清除 {}", state.clearCostGold));
  upgradeButton_->Object().SetActive(reagent && state.showUpgrade);
  upgradeButton_->SetInteractable(state.canUpgrade);
}
