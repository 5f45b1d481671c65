/*
 * Builds and refills the forge's display. The constructor creates the fixed parts once, and the
 * three Show methods then write the piece, its affix rows and the loaded input into them, each
 * without touching the others' parts. Affix rows are built on first need, kept for later pieces
 * and hidden when surplus. A tap on a row's clear button only reports an AffixEntry to the owner's
 * callback, so the owner has to call ShowAffixes again once the affixes have changed.
 */
#include "screens/forge/forge_bench.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/ui/canvas.h"
#include "items/equipment/equipment_text.h"
#include "items/equipment/upgrade_stone.h"
#include "items/item_database.h"
#include "kit/kit.h"
#include "screens/forge/typewriter.h"
#include "screens/item_popup/item_texts.h"

namespace {

constexpr float StoneInfoRevealDuration = 0.22f;

// Stat bonuses come first, then traits, one per line. Null trait references are skipped, and a
// piece with neither gets a placeholder line, so the result is never empty.
std::string FixedBonusText(const EquipmentData& equipment) {
  std::vector<std::string> lines;
  for (const ItemStatBonus& bonus : equipment.statBonuses)
    lines.push_back(EquipmentTextFormatter::FormatStatBonus(bonus));
  for (const CharacterTraitDefinitionSO* trait : equipment.traitBonuses)
    if (trait) lines.push_back(EquipmentTextFormatter::FormatTrait(trait, true));
  return lines.empty() ? "无基础词条" : Join(lines, "\n");
}

// Ore is named with a note that it extends the affix slots; any other input is named with its
// rarity.
std::string LoadedInputText(const ItemData* input) {
  if (!input) return "未放入铸造材料";
  if (dynamic_cast<const ForgingOreData*>(input)) return input->DisplayName() + "（扩展词条槽）";
  return fmt::format("{} ({})", input->DisplayName(), ItemTexts::RarityName(input->rarity));
}

}  // namespace

ForgeBench::ForgeBench(SceneObject& content, int clearGoldCost,
                       std::function<void(const AffixEntry&)> onClear)
    : clearGoldCost_(clearGoldCost), onClear_(std::move(onClear)) {
  using T = RectTransform;
  // Positions are fixed units in `content`. The labels and icon start empty, so the Show methods
  // must run before the bench says anything.
  kit::AddFrame(content, "Bench", T::At(20, 282, 1040, 942), kit::Frame::Panel);
  kit::AddPicture(content, "Anvil", T::At(40, 904, 352, 300), "ui/anvil");
  equipGround_ = kit::AddFrame(content, "Piece", T::At(44, 306, 340, 240), kit::Frame::CellItem);
  equipIcon_ = kit::AddPicture(equipGround_->Object(), "Icon", T::Centered(308, 208), {});
  equipNameText_ = kit::AddLabel(content, "PieceName", T::At(52, 554, 328, 60), "",
                                 {.size = 42, .align = TextAlign::Left, .minSize = 26});
  kit::AddColor(content, "Line", T::At(52, 620, 324, 3), kit::colors::Divider);
  equipBasicText_ = kit::AddLabel(content, "FixedBonuses", T::At(52, 632, 328, 310), "",
                                  {.size = 26,
                                   .align = TextAlign::Left,
                                   .vertical = TextVerticalAlign::Top,
                                   .bold = false,
                                   .wrap = true,
                                   .minSize = 26});

  kit::AddFrame(content, "ListFrame", T::At(396, 306, 640, 652), kit::Frame::Inset);
  // Added before the affix view, so it lies behind the rows and fills the area that they leave
  // uncovered.
  kit::AddPicture(content, "ShutSlots", T::At(408, 320, 616, 626), "ui/cell-shut", false).look.mode =
      Image::Mode::Tiled;
  SceneObject& view = AddRect(content, "AffixView", T::At(406, 318, 620, 630));
  view.Add<RectMask>();
  // Starts with zero height at the view's upper left corner. ShowAffixes sets the height, which is
  // what gives the ScrollView something to scroll.
  affixListRoot_ = AddRect(view, "AffixList", T::Anchored({0, 1}, {0, 1}, {}, {620, 0}));
  view.Add<ScrollView>().SetContent(*affixListRoot_);

  SceneObject& plate =
      kit::AddFrame(content, "StoneInfo", T::At(396, 972, 640, 84), kit::Frame::Plate).Object();
  stoneInfoText_ = kit::AddLabel(plate, "Text", T::Fill(16, 0, 16, 0), "", {.minSize = 26});
  // ShowInput fetches this group to fade the text, so it has to exist before the first call.
  stoneInfoText_->Object().Add<CanvasGroup>();
}

// Accepts null. No piece, or a piece without equipment data, gives the Common colour, no icon, a
// placeholder name and no bonuses.
void ForgeBench::ShowPiece(const EquipItemRuntime* piece) {
  const EquipmentData* equipment = piece ? piece->EquipData() : nullptr;
  equipGround_->SetColor(RarityColor(equipment ? equipment->rarity : Rarity::Common));
  equipIcon_->SetPicture(equipment ? equipment->itemIcon : Picture());
  equipIcon_->SetEnabled(equipment && equipment->itemIcon);
  equipNameText_->SetText(equipment ? equipment->DisplayName() : "未选择装备");
  equipBasicText_->SetText(equipment ? FixedBonusText(*equipment) : "");
}

// Grows the list by one row at most, so indexes must be asked for in order from 0; one beyond
// `rows_.size()` would read past the end.
EquipAffixRowUI& ForgeBench::Row(size_t index) {
  if (index == rows_.size())
    rows_.emplace_back(EquipAffixRowUI::Build(*affixListRoot_, int(index), clearGoldCost_));
  return *rows_[index];
}

// Rows are filled in the order affixes, trait affixes, free slots. With 2 affixes, 1 trait affix
// and a maximum of 5, rows 0 to 2 are bound, rows 3 and 4 are blank and `used` ends at 5. A null
// piece leaves `used` at 0, which hides all rows.
void ForgeBench::ShowAffixes(const EquipItemRuntime* piece, const std::string& revealId) {
  size_t used = 0;
  EquipAffixRowUI* revealed = nullptr;
  const auto add = [&](const AffixEntry& entry, std::string text) {
    EquipAffixRowUI& row = Row(used++);
    // The handler owns copies of the callback and the entry. The index in it is the position at
    // binding time, so rows must be bound again after an affix is added or removed.
    row.Bind(entry.id, std::move(text), [onClear = onClear_, entry] { onClear(entry); });
    if (entry.id == revealId) revealed = &row;
  };
  if (piece) {
    const auto& affixes = piece->Affixes();
    for (size_t i = 0; i < affixes.size(); ++i)
      add({false, i, affixes[i].affixId}, EquipmentTextFormatter::FormatAffix(affixes[i], true));
    const auto& traits = piece->TraitAffixes();
    for (size_t i = 0; i < traits.size(); ++i)
      add({true, i, traits[i].affixId}, EquipmentTextFormatter::FormatTrait(traits[i].traitDefinition, true));
    while (int(used) < piece->MaxAffixCount()) Row(used++).Bind({}, {}, nullptr);
  }
  // Rows left over from a piece with more slots stay built for reuse and are only hidden.
  for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->SetVisible(i < used);
  RectTransform& list = RectOf(*affixListRoot_);
  list.SetSize({list.Size().x, float(used) * EquipAffixRowUI::Pitch});
  // Played last, when the row is already visible and the list has its final height.
  if (revealed) revealed->PlayReveal();
}

void ForgeBench::ShowInput(const ItemData* input) {
  // A typewriter still running for the previous input would go on changing the visible character
  // count of the new text.
  stoneInfoReveal_.Stop();
  stoneInfoText_->SetText(LoadedInputText(input));
  stoneInfoText_->SetColor(input ? kit::colors::Text : kit::colors::Quiet);
  // Counts the characters of the current text, so it must follow SetText. The fade below takes the
  // same time, so both end together.
  stoneInfoReveal_ = PlayTypewriter(*stoneInfoText_, StoneInfoRevealDuration);
  auto& group = stoneInfoText_->Object().Get<CanvasGroup>();
  group.options.alpha = 0;
  Motions::Fade(group, 1, StoneInfoRevealDuration).Real();
}
