/*
 * Builds a row with two faces, an affix card and a free slot, and shows one of them depending on
 * whether a clear callback is bound. Bind may be called again and again on the same row;
 * PlayReveal comes after it, since Bind ends a running reveal and shows the whole text.
 */
#include "screens/forge/equip_affix_row_ui.h"

#include <fmt/format.h>

#include "screens/forge/typewriter.h"

EquipAffixRowUI& EquipAffixRowUI::Build(SceneObject& list, int index, int clearGoldCost) {
  using T = RectTransform;
  // Rows are 103 high at a pitch of 105: row 2 starts at 210, with 2 units between neighbours.
  SceneObject& object =
      AddRect(list, fmt::format("AffixRow_{}", index), T::At(0, float(index) * Pitch, 620, 103));
  auto& row = object.Add<EquipAffixRowUI>();
  row.freeSlot_ = kit::AddFrame(object, "FreeSlot", T::Fill(), kit::Frame::Slot).Object();
  kit::AddPicture(*row.freeSlot_, "Stone", T::At(18, 20, 64, 64), "ui/slot-stone");
  row.affix_ = AddRect(object, "Affix", T::Fill());
  kit::AddFrame(*row.affix_, "Card", T::At(0, 0, 490, 103), kit::Frame::Card);
  row.affixText_ = kit::AddLabel(
      *row.affix_, "Text", T::At(18, 15, 456, 72), "",
      {.size = 32, .color = kit::colors::Gold, .align = TextAlign::Left, .wrap = true, .minSize = 26});
  const auto clear = [&row] {
    if (const auto callback = row.onClickClear_) callback();  // a copy: clearing binds the row again
  };
  kit::AddButton(
      *row.affix_, "ClearButton", T::At(490, 0, 130, 103),
      {.text = fmt::format("清除 {}", clearGoldCost), .size = 26, .frame = kit::Frame::ButtonSteel}, clear);
  return row;
}

void EquipAffixRowUI::Bind(std::string id, std::string text, std::function<void()> onClear) {
  // A reveal left running would go on limiting the characters of the new text.
  reveal_.Stop();
  affixId_ = std::move(id);
  onClickClear_ = std::move(onClear);
  affixText_->SetText(std::move(text));
  SetVisibleCharacters(*affixText_, -1);
  // Tests the member, because onClear has been moved from.
  affix_->SetActive(bool(onClickClear_));
  freeSlot_->SetActive(!onClickClear_);
}

void EquipAffixRowUI::PlayReveal() {
  reveal_.Stop();
  reveal_ = PlayTypewriter(*affixText_, fadeDuration);
}
