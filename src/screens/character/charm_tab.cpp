/*
 * Lays out the charm slots and, below a divider, the effects of the worn charm sets. Refresh makes
 * the slots read the sheet's character again and rebuilds the text from the equipped charms; it
 * must run after a change of either.
 */
#include "screens/character/charm_tab.h"

#include "kit/kit.h"
#include "screens/character/sheet_texts.h"

CharmTab::CharmTab(CharacterAttributePanel& sheet, SceneObject& root) : sheet_(sheet) {
  // Two rows of three, 172 apart across and 124 down. The shape beside each look decides which
  // charm the slot accepts.
  static constexpr std::pair<CharacterCharmSlot, WornItemSlot::Look> Slots[] = {
      {CharacterCharmSlot::Circle, {"CircleSlot", {78, 32}, {1, 1}, "ui/slot-circle"}},
      {CharacterCharmSlot::Square, {"SquareSlot", {250, 32}, {1, 1}, "ui/slot-square"}},
      {CharacterCharmSlot::Diamond, {"DiamondSlot", {422, 32}, {1, 1}, "ui/slot-diamond"}},
      {CharacterCharmSlot::Triangle, {"TriangleSlot", {78, 156}, {1, 1}, "ui/slot-triangle"}},
      {CharacterCharmSlot::Star, {"StarSlot", {250, 156}, {1, 1}, "ui/slot-star"}},
      {CharacterCharmSlot::Hexagon, {"HexagonSlot", {422, 156}, {1, 1}, "ui/slot-hexagon"}},
  };
  for (const auto& [shape, look] : Slots)
    slots_.emplace_back(WornItemSlot::AddObject(root, look).Add<CharacterCharmSlotUI>(sheet, look, shape));
  kit::AddColor(root, "Line", RectTransform::At(28, 284, 544, 3), kit::colors::Divider);
  charmSetEffectText_ = kit::AddScrollingText(root, "SetEffects", RectTransform::At(28, 306, 544, 456));
}

void CharmTab::Refresh() {
  for (const Ref<CharacterCharmSlotUI>& slot : slots_) slot->RefreshFromCharacter();
  const CharacterPtr& character = sheet_.Character();
  // Stays empty without a character as well as without an active set, so both cases show the same
  // placeholder.
  const std::string text =
      character ? SheetTexts::BuildActiveCharmSetEffects(character->EquippedCharms()) : "";
  charmSetEffectText_->SetText(text.empty() ? "暂无已激活的套装效果" : text);
}
