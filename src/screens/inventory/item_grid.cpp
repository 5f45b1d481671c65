/*
 * Shows the stacks of the bound grid data as pooled views and turns screen points into cells. Sync
 * runs after a binding, on each late update and before a view is looked up, and rebuilds the map
 * of views when the data's version differs from the one last shown. A rebuild also resizes the
 * grid through FitSize, which relies on the objects that AddItemGrid nests around a scrolling
 * grid.
 */
#include "screens/inventory/item_grid.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/ui/scroll.h"
#include "kit/kit.h"
#include "screens/inventory/grid_interact.h"

namespace {

constexpr float BarTouchWidth = 34, BarWidth = 10, BarGap = 4;

RectTransform::Options FromUpperLeft(Vec2 corner, Vec2 size) {
  return RectTransform::Anchored({0, 1}, {0, 1}, {corner.x, -corner.y}, size);
}

ScrollBar& AddBar(SceneObject& view) {
  SceneObject& object =
      AddRect(view, "ScrollBar",
              {.anchorMin = {1, 0}, .anchorMax = {1, 1}, .pivot = {0, 0.5f}, .size = {BarTouchWidth, 0}});
  object.Add<Image>({.color = Color::Clear});
  kit::AddColor(object, "Track", RectTransform::Fill(BarGap, 0, BarTouchWidth - BarGap - BarWidth, 0),
                kit::colors::Shadow.WithAlpha(0.72f));
  SceneObject& handle = AddRect(object, "Handle", RectTransform::Fill());
  kit::AddColor(handle, "Look", RectTransform::Fill(BarGap, 0, BarTouchWidth - BarGap - BarWidth, 0),
                kit::colors::Quiet);
  ScrollBar& bar = object.Add<ScrollBar>();
  bar.SetHandle(handle);
  return bar;
}

}  // namespace

ItemGrid& AddItemGrid(SceneObject& parent, std::string name, Vec2 upperLeft, ItemGrid::Options options) {
  const Vec2 size{Item::TileSize, Item::TileSize};
  if (options.visibleRowCount <= 0) {
    SceneObject& object = AddRect(parent, std::move(name), FromUpperLeft(upperLeft, size));
    object.Add<GridInteract>();
    return object.Add<ItemGrid>(std::move(options));
  }
  // The bar is a child of the frame, not of the masked view, because it lies beyond the right edge
  // and would be clipped there. FitSize finds the frame as the view's parent and the bar by its
  // name.
  SceneObject& frame = AddRect(parent, name + "Frame", FromUpperLeft(upperLeft, size));
  SceneObject& view = AddRect(frame, "View", RectTransform::Fill());
  view.Add<RectMask>();
  SceneObject& object = AddRect(view, std::move(name), FromUpperLeft({}, size));
  object.Add<GridInteract>();
  ScrollView& scroll = view.Add<ScrollView>();
  scroll.SetContent(object);
  scroll.SetBar(AddBar(frame));
  return object.Add<ItemGrid>(std::move(options));
}

void ItemGrid::OnCreate() {
  if (!Find<Image>())
    Object().Add<Image>({.picture = options.cell,
                         .color = options.cell ? Color::White : Color::Clear,
                         .mode = Image::Mode::Tiled,
                         .tile = {Item::TileSize, Item::TileSize}});
  FitSize();
}

void ItemGrid::OnDisable() { ScrollToTop(); }

// The row limit is tested first so that a grid without its own scroll view doesn't move one
// further up the tree.
void ItemGrid::ScrollToTop() const {
  ScrollView* scroll = options.visibleRowCount > 0 ? Object().FindInParents<ScrollView>() : nullptr;
  if (scroll) scroll->JumpToTop();
}

// Item views.

void ItemGrid::BuildFromData(GridPtr grid) {
  const bool another = grid != grid_;
  grid_ = std::move(grid);
  shownVersion_ = 0;  // locks, affixes and level offsets change without a new version
  Sync();
  if (another) ScrollToTop();
}

void ItemGrid::Sync() {
  const uint32_t version = grid_ ? grid_->Version() : 0;
  // Without a grid the version counts as 0, so it matches right after Clear; views still present
  // then force one more pass that releases them.
  if (version == shownVersion_ && (grid_ || views_.empty())) return;
  shownVersion_ = version;
  FitSize();
  // Views of stacks that are still in the grid are taken out of the old map and reused; what
  // remains there belongs to stacks that left and is released at the end.
  std::map<ItemPtr, Ref<Item>> before = std::exchange(views_, {});
  for (const ItemPtr& item : grid_ ? grid_->Items() : std::vector<ItemPtr>{}) {
    Ref<Item> view;
    if (auto known = before.extract(item)) view = known.mapped();
    const bool existed = bool(view);
    if (existed)
      view->Bind(item);
    else
      view = Item::Spawn(ItemContainer(), item);
    if (!view) continue;
    view->SetPlace(PlaceOf(item->GridX(), item->GridY(), item->Width(), item->Height()), existed);
    ShowTick(*view);
    views_[item] = view;
  }
  for (const auto& [item, view] : before)
    if (view) view->Release();
}

// With a limit of 7 rows, a 6 by 10 grid gets 600 by 1000 units of content in a 600 by 700 frame
// with a bar; with 5 rows the frame is 500 high and the bar hidden. Without data the last size
// stays.
void ItemGrid::FitSize() {
  if (!grid_) return;
  Vec2 size = Vec2{float(grid_->Width()), float(grid_->Height())} * Item::TileSize;
  RectOf(Object()).SetSize(size);
  ScrollView* scroll = options.visibleRowCount > 0 ? Object().FindInParents<ScrollView>() : nullptr;
  if (!scroll) return;
  const bool scrolls = grid_->Height() > options.visibleRowCount;
  if (scrolls) size.y = float(options.visibleRowCount) * Item::TileSize;
  SceneObject& frame = *scroll->Object().Parent();
  RectOf(frame).SetSize(size);
  if (SceneObject* bar = frame.FindChild("ScrollBar")) bar->SetActive(scrolls);
}

Item* ItemGrid::FindView(const ItemPtr& item) {
  Sync();
  auto found = views_.find(item);
  return found == views_.end() ? nullptr : found->second.Get();
}

Item* ItemGrid::GetItem(int x, int y) {
  const ItemPtr item = grid_ ? grid_->ItemAt(x, y) : nullptr;
  return item ? FindView(item) : nullptr;
}

std::vector<Item*> ItemGrid::Views() {
  Sync();
  std::vector<Item*> views;
  for (const auto& [item, view] : views_)
    if (view) views.push_back(view.Get());
  return views;
}

// The predicate is kept and called again on each rebuild, so whatever it captures must live until
// the mode is switched off.
void ItemGrid::RefreshMultiSelectVisuals(bool visible, std::function<bool(const ItemPtr&)> selected) {
  selected_ = visible ? std::move(selected) : nullptr;
  for (Item* view : Views()) ShowTick(*view);
}

void ItemGrid::ShowTick(Item& view) const {
  view.SetMultiSelectState(bool(selected_), selected_ && selected_(view.Runtime()));
}

// Coordinates.

Vec2 ItemGrid::ToCells(Vec2 screen) const {
  const RectTransform& rect = RectOf(ItemContainer());
  // Local y grows upward, so rows are measured down from the top edge: 250 right of and 130 below
  // the corner gives 2.5, 1.3.
  const Vec2 local = rect.ScreenToLocal(screen), corner{rect.LocalRect().min.x, rect.LocalRect().Max().y};
  return Vec2{local.x - corner.x, corner.y - local.y} / Item::TileSize;
}

Vec2Int ItemGrid::GetTileGridPosition(Vec2 screen) const {
  const Vec2 cells = ToCells(screen);
  return {ToInt(cells.x), ToInt(cells.y)};
}

Vec2Int ItemGrid::GetLandingPosition(Vec2 screen, int width, int height) const {
  // Moves from the footprint's centre to the centre of its top left cell: with width 2 and the
  // pointer at 3.2, 3.2 - 0.5 = 2.7 lands in column 2.
  const Vec2 corner = ToCells(screen) - Vec2{float(width - 1), float(height - 1)} * 0.5f;
  // A footprint larger than the grid makes these negative; they are raised to 0 below because
  // std::clamp needs an upper bound that isn't under the lower one.
  const int lastX = grid_ ? grid_->Width() - width : 0, lastY = grid_ ? grid_->Height() - height : 0;
  return {std::clamp(FloorToInt(corner.x), 0, std::max(lastX, 0)),
          std::clamp(FloorToInt(corner.y), 0, std::max(lastY, 0))};
}

RectTransform::Options ItemGrid::PlaceOf(int x, int y, int width, int height) {
  return RectTransform::At(float(x) * Item::TileSize, float(y) * Item::TileSize,
                           float(width) * Item::TileSize, float(height) * Item::TileSize);
}
