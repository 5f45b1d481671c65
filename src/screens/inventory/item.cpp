/*
 * Draws one inventory item as a pooled view with a background in the rarity colour, an icon, tags
 * and signs. Spawn takes an object from the pool, binds the item and switches the view on; Release
 * gives it back. Bind leads to RefreshVisuals, which sets the content and ends in Layout for sizes
 * and positions. Rotation is copied from the item on binding, and SetRotated then turns the view
 * without changing the item. The covered, faded and multi-select states belong to the view, and
 * ResetForPool clears them.
 */
#include "screens/inventory/item.h"

#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "items/collection_bonuses.h"
#include "items/item_database.h"
#include "kit/kit.h"
#include "screens/inventory/item_grid_host.h"

namespace {

constexpr float PictureShare = 0.92f, SignSize = 34, SignMargin = 8, SignStep = 40;
constexpr float TagHeight = 32, TagMargin = 7;
constexpr float CarriedAwayAlpha = 0.35f;
constexpr Color CoveredGround = Color::Hex(0x5a5f66);

// `side` is 0 for the left corner and 1 for the right. The margin has to point inward, so x is 8
// on the left and -8 on the right.
Image& AddSign(SceneObject& item, const char* name, float side, const char* picture) {
  const Vec2 corner{side, 1}, inward{side > 0 ? -SignMargin : SignMargin, -SignMargin};
  return kit::AddPicture(item, name, RectTransform::Anchored(corner, corner, inward, {SignSize, SignSize}),
                         picture);
}

// A short label on a dark background; SetTag fits the width.
Label& AddTag(SceneObject& item, const char* name, float side) {
  // Bottom corners here, so the vertical margin is positive.
  const Vec2 corner{side, 0}, inward{side > 0 ? -TagMargin : TagMargin, TagMargin};
  Image& ground =
      kit::AddColor(item, name, RectTransform::Anchored(corner, corner, inward, {TagHeight, TagHeight}),
                    kit::colors::Shadow.WithAlpha(0.8f));
  return kit::AddLabel(ground.Object(), "Text", RectTransform::Fill(), "", {.size = 26});
}

// An empty text hides the background and the label with it. Otherwise the text is set first,
// because the width is measured from it: a text 30 wide gets a background of 40.
void SetTag(Label& label, const std::string& text) {
  label.SetText(text);
  SceneObject& ground = *label.Object().Parent();
  ground.SetActive(!text.empty());
  if (!text.empty()) RectOf(ground).SetSize({label.PreferredSize().x + 10, TagHeight});
}

// Leaves the popup open when it shows another view.
void HidePopupOf(const Item& view) {
  if (IItemPopup* popup = IItemPopup::Current(); popup && popup->IsShowing(view)) popup->Hide();
}

}  // namespace

SceneObject& Item::Build(SceneObject& parent) {
  SceneObject& object = AddRect(parent, "Item");
  Parts parts;
  // Neither the group nor the ground takes pointer hits, which leaves them to the grid beneath.
  parts.group = object.Add<CanvasGroup>(CanvasGroup::Options{.blocksHits = false});
  parts.ground = kit::AddFrame(object, "Ground", RectTransform::Fill(), kit::Frame::CellItem);
  parts.ground->look.catchesHits = false;
  parts.icon = kit::AddPicture(object, "Icon", RectTransform::Centered(TileSize, TileSize), {});
  parts.requiredLevel = AddTag(object, "RequiredLevel", 0);
  parts.count = AddTag(object, "Count", 1);
  parts.lockSign = AddSign(object, "LockSign", 0, "signs/sign-locked");
  parts.markSign = AddSign(object, "MarkSign", 1, "signs/sign-marked");
  parts.checkBox = AddSign(object, "CheckBox", 1, "signs/sign-unticked");
  parts.checkBox->Object().SetActive(false);
  object.Add<Item>(std::move(parts));
  return object;
}

// Returns null when there is no pool or the pool has no object to give.
Item* Item::Spawn(SceneObject& parent, const ItemPtr& item) {
  ObjPools* pools = ObjPools::Instance();
  SceneObject* object = pools ? pools->GetPooledObject(PoolTag) : nullptr;
  if (!object) return nullptr;
  object->SetParent(parent);
  Item& view = object->Get<Item>();
  // Before activation, so that OnEnable already finds the item when it looks up the mark.
  view.Bind(item);
  object->SetActive(true);
  return &view;
}

void Item::Release() { ObjPools::Release(PoolTag, Object()); }

void Item::Bind(const ItemPtr& item) {
  item_ = item;
  rotated_ = item && item->Rotated();
  Object().SetName(item && item->Data() ? "Item_" + item->Data()->itemID : "Item");
  RefreshVisuals();
}

void Item::RefreshVisuals() {
  const ItemData* data = item_ ? item_->Data() : nullptr;
  // A covered item keeps its size but shows no icon, tags, lock or mark. A view without item data
  // is blank in the same way, on a white ground.
  const bool shown = data && !covered_;
  parts_.icon->SetPicture(data ? data->itemIcon : Picture());
  parts_.icon->SetEnabled(shown && data->itemIcon);
  parts_.ground->SetColor(covered_ ? CoveredGround : data ? RarityColor(data->rarity) : Color::White);
  const bool isEquipment = shown && dynamic_cast<const EquipmentData*>(data);
  SetTag(*parts_.requiredLevel, isEquipment ? "Lv." + std::to_string(GetEffectiveRequiredLevel(*item_)) : "");
  SetTag(*parts_.count, shown && item_->Count() > 1 ? std::to_string(item_->Count()) : "");
  parts_.lockSign->Object().SetActive(shown && item_->IsLocked());
  RefreshMark();
  // Last, because the place of the mark depends on whether the lock sign is shown.
  Layout();
}

void Item::RefreshMark() {
  const InventoryManager* inventory = InventoryManager::Instance();
  const bool marked = inventory && item_ && item_->Data() && !covered_ &&
                      inventory->marks.IsItemMarked(item_->Data()->itemID);
  parts_.markSign->Object().SetActive(marked);
}

void Item::SetRotated(bool rotated) {
  if (rotated == rotated_) return;
  rotated_ = rotated;
  Layout();
}

// Rotation swaps the sides: an item 1 wide and 3 high reports a width of 3. Without item data both
// sides are 0.
int Item::Width() const {
  if (!item_ || !item_->Data()) return 0;
  return rotated_ ? item_->Data()->height : item_->Data()->width;
}

int Item::Height() const {
  if (!item_ || !item_->Data()) return 0;
  return rotated_ ? item_->Data()->width : item_->Data()->height;
}

void Item::Layout() {
  const Vec2 size = Vec2{float(Width()), float(Height())} * TileSize;
  RectOf(Object()).SetSize(size);
  // The icon is sized before its turn, so a rotated one needs the sides swapped back. In a view of
  // 3 by 1 tiles it is made 1 by 3, and the 90 degrees lay it along the view.
  RectOf(parts_.icon->Object()).SetSize((rotated_ ? Vec2{size.y, size.x} : size) * PictureShare);
  parts_.icon->Object().SetLocalRotation(rotated_ ? 90.0f : 0.0f);
  // The mark goes beside the check box, or below it when the lock sign is in the way.
  Vec2 mark{-SignMargin, -SignMargin};
  if (multiSelectVisible_) {
    const bool taken = Width() == 1 && parts_.lockSign->Object().ActiveSelf();
    // From (-8, -8) the mark moves to (-8, -48) below the box or (-48, -8) beside it. The step of
    // 40 is a sign of 34 and a gap of 6.
    mark += taken ? Vec2{0, -SignStep} : Vec2{-SignStep, 0};
  }
  RectOf(parts_.markSign->Object()).SetPosition(mark);
}

void Item::SetCovered(bool covered) {
  if (covered == covered_) return;
  covered_ = covered;
  // An open popup would still tell what the cover hides.
  if (covered) HidePopupOf(*this);
  RefreshVisuals();
}

void Item::SetMultiSelectState(bool visible, bool selected) {
  multiSelectVisible_ = visible;
  parts_.checkBox->Object().SetActive(visible);
  parts_.checkBox->SetPicture(selected ? "signs/sign-ticked" : "signs/sign-unticked");
  // The mark makes room for the check box or moves back into its corner.
  Layout();
}

void Item::SetFaded(bool faded) { parts_.group->options.alpha = faded ? CarriedAwayAlpha : 1; }

void Item::SetPlace(const RectTransform::Options& place, bool glide) {
  RectTransform& rect = RectOf(Object());
  // Read before the old glide stops and the new place is set, so a glide interrupted halfway
  // continues from where the view is seen.
  const Vec2 from = rect.Position();
  glide_.Stop();
  rect.SetPlace(place);
  if (!glide || from == place.position) return;
  // Only the position glides; size and the rest of the new place apply at once.
  rect.SetPosition(from);
  glide_ = Motions::MoveAnchored(rect, place.position, 0.18f).With(Ease::OutCubic).Real();
}

void Item::ResetForPool() {
  // First, while the view still has its item.
  HidePopupOf(*this);
  glide_.Stop();
  // Set directly, since Bind redraws everything at the end.
  covered_ = false;
  SetFaded(false);
  SetMultiSelectState(false, false);
  // Also drops the reference, so a view waiting in the pool keeps no item alive.
  Bind(nullptr);
}

void Item::OnEnable() {
  InventoryManager* inventory = InventoryManager::Instance();
  if (!inventory) return;
  Listen(inventory->marks.OnItemMarkChanged, [this](const std::string& itemId, bool) {
    // Marks belong to an item ID, so one change can concern several views. Each compares the ID
    // with its own, ignoring case.
    if (item_ && item_->Data() && EqualsIgnoreCase(itemId, item_->Data()->itemID)) RefreshMark();
  });
  Listen(inventory->marks.OnMarkedItemsReloaded, [this] { RefreshMark(); });
  // Marks may have changed while the view was disabled.
  RefreshMark();
}
