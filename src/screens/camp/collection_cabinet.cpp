/*
 * Displays a building's collectibles in a fixed grid of slots, with the effects of one of them
 * below. Build creates the slots once and must run before Show, which binds them again to the
 * catalogue's items of the given type. A click stores the slot's item as the selection and runs
 * Show again, so frame, slots and detail text follow from the same choice. Collection levels are
 * read from CollectionBuffService at each Show.
 */
#include "screens/camp/collection_cabinet.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/collection_buff_service.h"
#include "inventory/inventory_manager.h"
#include "items/collectible_effect_text.h"
#include "kit/sound/ui_audio.h"

namespace {

constexpr int CabinetColumns = 3, CabinetSlotCount = 6;

int CollectionLevelOf(const ItemData& item) {
  return CollectionBuffService::Require().GetCollectionLevel(item.itemID);
}

// Keeps the catalogue's order, which decides both the slot of each item and which one is shown by
// default.
std::vector<const BuildingMaterialItemData*> CollectiblesOf(ItemSubType subType) {
  std::vector<const BuildingMaterialItemData*> collectibles;
  for (const ItemData* item : InventoryManager::Require().catalogue.GetAllItemDefinitions())
    if (AsCollectible(item) && item->itemSubType == subType) collectibles.push_back(AsCollectible(item));
  return collectibles;
}

// One line a level; the current one is highlighted.
std::string EffectsByLevel(const BuildingMaterialItemData& item) {
  // Levels count from 1, so at collection level 0 no line is highlighted. Levels without an effect
  // get no line, and if none has one, a hint is returned instead.
  std::vector<std::string> lines;
  for (int level = 1; level <= item.GetCollectibleMaxLevel(); ++level) {
    const std::string summary = Join(CollectibleEffectLines(item, level), " / ");
    if (summary.empty()) continue;
    lines.push_back(level == CollectionLevelOf(item)
                        ? kit::Colored(fmt::format("Lv.{} 当前：{}", level, summary), kit::colors::Good)
                        : fmt::format("Lv.{}：{}", level, summary));
  }
  return lines.empty() ? "点击收藏品查看效果" : Join(lines, "\n");
}

}  // namespace

UICollectItem& UICollectItem::Create(SceneObject& parent, std::string name, const kit::Place& place) {
  SceneObject& cell = kit::AddFrame(parent, std::move(name), place, kit::Frame::CellItem).Object();
  // Build attaches the click handler to this button.
  cell.Add<Button>();
  auto& slot = cell.Add<UICollectItem>();
  slot.icon_ = kit::AddPicture(cell, "Icon", RectTransform::At(24, 20, 256, 180), {});
  slot.lockMask_ =
      kit::AddPicture(cell, "Lock", RectTransform::At(242, 158, 48, 48), "signs/sign-locked").Object();
  Image& badge =
      kit::AddColor(cell, "Level", RectTransform::At(213, 167, 82, 44), kit::colors::Shadow.WithAlpha(0.8f));
  slot.levelText_ = kit::AddLabel(badge.Object(), "Text", RectTransform::Fill(), "");
  Image& chosen = kit::AddFrame(cell, "Chosen", RectTransform::Fill(-8, -8, -8, -8), kit::Frame::Chosen);
  // The frame covers the whole cell and would otherwise take the clicks meant for the button
  // beneath.
  chosen.look.catchesHits = false;
  slot.chosenFrame_ = chosen.Object();
  return slot;
}

void UICollectItem::Bind(const BuildingMaterialItemData& item, int collectionLevel, bool chosen) {
  // Only the address is kept, so the item must live as long as it is bound.
  item_ = &item;
  const bool collected = collectionLevel > 0;
  Object().SetActive(true);
  Get<Image>().SetColor(collected ? RarityColor(item.rarity) : Color::Hex(0x7d8894));
  icon_->SetPicture(item.itemIcon);
  // The black tint turns the icon of an uncollected item into a silhouette.
  icon_->SetColor(collected ? Color::White : Color::Black);
  lockMask_->SetActive(!collected);
  levelText_->SetText(fmt::format("Lv.{}", collectionLevel));
  // The label's parent is the dark badge, so both disappear together for an uncollected item.
  levelText_->Object().Parent()->SetActive(collected);
  chosenFrame_->SetActive(chosen);
}

void UICollectItem::Clear() {
  item_ = nullptr;
  Object().SetActive(false);
}

void CollectionCabinet::Build(SceneObject& parent) {
  kit::AddPicture(parent, "Cabinet", RectTransform::At(20, 140, 1040, 820), "scenes/scene-cabinet");
  for (int i = 0; i < CabinetSlotCount; ++i) {
    // Slot 4 is column 1, row 1: x = 72 + 316 = 388 and y = 190 + 254 = 444.
    const float x = 72 + 316 * float(i % CabinetColumns), y = 190 + 254 * float(i / CabinetColumns);
    UICollectItem& slot = UICollectItem::Create(parent, fmt::format("Collectible_{}", i + 1),
                                                RectTransform::At(x, y, 304, 220));
    // The handler keeps this cabinet's address, so the cabinet must not be moved or copied
    // elsewhere while its slots are in use.
    slot.Get<Button>().OnClick.Always([this, &slot] {
      UIAudio::PlayClick();
      // The selection is set before Show, which would otherwise keep the old choice. Listeners are
      // told last, when the cabinet already displays the new one.
      selected_ = slot.BoundItem();
      Show(selected_->itemSubType);
      SlotClicked.Raise(slot);
    });
    slots_.emplace_back(slot);
  }
  kit::AddFrame(parent, "Detail", RectTransform::At(52, 702, 976, 228), kit::Frame::Inset);
  detailNameText_ = kit::AddLabel(parent, "DetailName", RectTransform::At(80, 720, 920, 52), "",
                                  {.size = 36, .color = kit::colors::Gold, .align = TextAlign::Left});
  detailEffectText_ = kit::AddLabel(
      parent, "DetailEffects", RectTransform::At(80, 774, 920, 146), "",
      {.align = TextAlign::Left, .vertical = TextVerticalAlign::Top, .bold = false, .minSize = 26});
}

void CollectionCabinet::Show(ItemSubType subType) {
  const std::vector<const BuildingMaterialItemData*> candidates = CollectiblesOf(subType);
  const BuildingMaterialItemData* shown = candidates.empty() ? nullptr : candidates.front();
  // A selection left from another building is not among the candidates, so the first item is shown
  // instead; selected_ itself stays as it was. With no candidates, shown is null.
  if (std::ranges::count(candidates, selected_) > 0) shown = selected_;
  for (size_t i = 0; i < slots_.size(); ++i) {
    if (i < candidates.size())
      slots_[i]->Bind(*candidates[i], CollectionLevelOf(*candidates[i]), candidates[i] == shown);
    else
      slots_[i]->Clear();
  }
  ShowDetail(shown);
}

void CollectionCabinet::ShowDetail(const BuildingMaterialItemData* item) {
  std::string name = item ? item->DisplayName() : "-";
  // Without an item, or for one without levels, the name gets no level suffix. Level 2 of 5 adds
  // Lv.2/5.
  if (const int maximum = item ? item->GetCollectibleMaxLevel() : 0; maximum > 0)
    name += fmt::format("  Lv.{}/{}", CollectionLevelOf(*item), maximum);
  detailNameText_->SetText(name);
  detailEffectText_->SetText(item ? EffectsByLevel(*item) : "该建筑暂无收藏品");
  detailEffectText_->SetColor(item ? kit::colors::Text : kit::colors::Quiet);
}
