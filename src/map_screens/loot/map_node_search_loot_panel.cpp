/*
 * Runs the loot screen of a map search: a loot grid above, the bag below, and buttons to close,
 * filter and take everything. OnOpen first lets go of the previous search, then loads the new grid
 * and, unless the reveal is skipped, covers its items and starts the magnifier. While that runs,
 * covered items cannot be picked and the close and take-all buttons are off. RemainingLoot
 * compares the search's record with where each item is now, and the reveal, the button states and
 * taking everything all build on it.
 */
#include "map_screens/loot/map_node_search_loot_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/anim/motion.h"
#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "map/loot/pickup_rarity_filter.h"
#include "screens/inventory/inventory_controller.h"
#include "screens/inventory/inventory_view_controller.h"
#include "screens/inventory/turn_control.h"

using T = RectTransform;

MapNodeSearchLootPanel* MapNodeSearchLootPanel::ActivePanel() { return FindPanel<MapNodeSearchLootPanel>(); }

void MapNodeSearchLootPanel::OnBuild() {
  Object().Add<MessagesAboveTitle>();
  kit::AddColor(Object(), "Veil", T::Fill(), kit::colors::Shadow.WithAlpha(0.72f)).look.catchesHits = true;
  SceneObject& content = kit::AddScreenContent(Object());
  kit::AddPicture(content, "Locker", T::At(40, 136, 1000, 664), "scenes/scene-locker");
  // Built first, because the bag's double-click target and the magnifier both refer to it.
  lootGrid_ = MapSearchLootGrid::Build(content, {140, 168});
  lootGrid_->SetPickRule([this](const ItemPtr& item) { return CanPickItem(item); });
  BuildBag(content);
  BuildButtons(content);
  // Shares the loot grid's upper left corner, (140, 168), because the lens and light are placed in
  // that grid's coordinates.
  magnifier_ = AddRect(content, "Magnifier", T::At(140, 168, 800, 600)).Add<MapSearchMagnifier>(*lootGrid_);
}

void MapNodeSearchLootPanel::BuildBag(SceneObject& content) {
  kit::AddPicture(content, "Bag", T::At(40, 808, 1000, 944), "scenes/scene-bag");
  InventoryViewController::Parts parts;
  parts.containerTabs = kit::AddTabBar(content, "ContainerTabs", T::At(88, 816, 412, 90),
                                       {.texts = {"背包", "药箱"}, .gap = 12, .silentWhenChosen = true});
  parts.bagTotalValue = kit::AddLabel(content, "BagValue", T::At(620, 816, 376, 90), "",
                                      {.color = kit::colors::Gold, .align = TextAlign::Right, .shadow = true})
                            .Object();
  // Anchored at the top centre, so a bag of any size is centred.
  const auto below = [](float y) { return T::Anchored({0.5f, 1}, {0.5f, 1}, {0, -y}, {100, 100}); };
  bagTray_ = kit::AddFrame(content, "BagTray", below(920), kit::Frame::Inset);
  bagGrid_ = AddItemGrid(content, "BagGrid", {});
  RectOf(bagGrid_->Object()).SetPlace(below(930));
  parts.bagGrid = bagGrid_;
  auto& bag = content.Add<InventoryViewController>(std::move(parts));
  bag.showBagOnly = true;
  bag.bagDoubleClickTarget = BagDoubleClickTargetMode::PrimaryGrid;
  // Takes effect together with the PrimaryGrid mode: a double-clicked bag item goes to the loot
  // grid. The grid can therefore hold the player's own items, which RemainingLoot leaves out.
  bag.bagDoubleClickPrimaryTargetOverride = Ref<ItemGrid>(*lootGrid_);
}

// The three buttons fill the row from 40 to 1040 with gaps of 16: 40 + 136 + 16 = 192, 192 + 320 +
// 16 = 528, and 528 + 512 = 1040.
void MapNodeSearchLootPanel::BuildButtons(SceneObject& content) {
  closeButton_ = kit::AddButton(
      content, "CloseButton", T::At(40, 1776, 136, 112),
      {.frame = kit::Frame::ButtonSteel, .scale = 1.5f, .sign = "signs/sign-close", .signSize = 68},
      [this] { Close(); });
  pickupRarityFilterButton_ =
      kit::AddButton(content, "PickupRarityFilterButton", T::At(192, 1776, 320, 112),
                     {.text = PickupRarityFilter::Label(),
                      .size = 42,
                      .frame = kit::Frame::ButtonSteel,
                      .scale = 1.5f,
                      .sign = "signs/sign-filter",
                      .signSize = 62,
                      .quick = true},
                     [this] {
                       PickupRarityFilter::CyclePickupRarityFilter();
                       // Only the label needs a refresh here; OnUpdate applies the new filter to
                       // the take-all button.
                       kit::SetButtonText(*pickupRarityFilterButton_, PickupRarityFilter::Label());
                     });
  pickupAllButton_ = kit::AddButton(
      content, "PickupAllButton", T::At(528, 1776, 512, 112),
      {.text = "全部拾取", .size = 42, .scale = 1.5f, .sign = "signs/sign-take", .signSize = 72},
      [this] { OnClickPickupAllButton(); });
  TurnControl::Build(content, T::At(40, 1776, 1000, 112));  // covers the buttons during a drag
}

// Opening and closing.

void MapNodeSearchLootPanel::OnOpen(const std::any& context) {
  ReleaseContext();  // the panel may be reopened while it slides out
  SlideAnimatedPanel::OnOpen(context);
  const auto* opened = ContextAs<MapSearchLootPanelContext>(context);
  // Without a usable context the loot grid stays empty, as ReleaseContext left it.
  if (!opened) return;
  context_ = *opened;
  lootGrid_->BuildFromData(context_.gridData);
  kit::SetButtonText(*pickupRarityFilterButton_, PickupRarityFilter::Label());
  // Nothing is covered in this case, and onRevealFinished is not called.
  if (context_.skipRevealAnimation) return;
  UIAudio::PlayJingle("sfx_crate_open");
  // Must follow BuildFromData, so that the views exist to be covered, and precede Begin, whose
  // search ends at once when nothing is covered.
  lootGrid_->Cover(RemainingLoot());
  magnifier_->Begin(context_.onRevealFinished);
}

// Undoes an opening, and is harmless when there is none. The search stops first so it cannot go on
// with a grid that is being emptied, and a drag from the grid is cancelled while the grid still
// has its data.
void MapNodeSearchLootPanel::ReleaseContext() {
  magnifier_->Stop();
  if (auto* drags = InventoryController::Instance()) drags->CancelActiveDragFromGrid(*lootGrid_);
  lootGrid_->Cover({});
  lootGrid_->Clear();
  // Emptied before the callback runs, so closing and then reopening reports each search as closed
  // once, and a callback that opens the panel again does not have its new context wiped.
  const MapSearchLootPanelContext closed = std::exchange(context_, {});
  if (closed.onPanelClosed) closed.onPanelClosed();
}

// Polled every frame, because items also leave or return by dragging and the filter can change.
void MapNodeSearchLootPanel::OnUpdate() {
  const bool searching = magnifier_->Searching();
  const std::vector<ItemPtr> loot = RemainingLoot();
  const bool anyWanted =
      std::ranges::any_of(loot, [this](const ItemPtr& item) { return PassesPickupRarityFilter(*item); });
  closeButton_->SetInteractable(!searching);
  pickupAllButton_->SetInteractable(!searching && anyWanted);
  // The tray starts 10 above the grid and both are centred, so 20 more each way leaves a border of
  // 10 all round. A 500 by 400 bag gets a 520 by 420 tray.
  RectOf(bagTray_->Object()).SetSize(RectOf(bagGrid_->Object()).Size() + Vec2{20, 20});
}

// Loot.

std::vector<ItemPtr> MapNodeSearchLootPanel::RemainingLoot() const {
  std::vector<ItemPtr> loot;
  // An item that moved to the bag has another Grid() and drops out by itself; one put back counts
  // again. The record's order is kept and becomes the reveal order.
  for (const MapSearchLootEntryRuntime& entry : context_.entries)
    if (entry.itemRuntime && entry.itemRuntime->Grid() == context_.gridData.get())
      loot.push_back(entry.itemRuntime);
  return loot;
}

// Quest pickups and marked items pass every filter.
bool MapNodeSearchLootPanel::PassesPickupRarityFilter(const ItemRuntime& item) const {
  const auto isQuestPickup = [&item](const MapSearchLootEntryRuntime& entry) {
    // Compares the item itself, not its ID, so another item of the same kind gets no exemption.
    return entry.mapQuestPickup && entry.itemRuntime.get() == &item;
  };
  return PickupRarityFilter::Passes(item.Data()->rarity) ||
         std::ranges::any_of(context_.entries, isQuestPickup) ||
         InventoryManager::Require().marks.IsItemMarked(item.Data()->itemID);
}

// Stores every wanted item first and only then reports and animates them. Items without room stay
// in the loot grid.
void MapNodeSearchLootPanel::OnClickPickupAllButton() {
  if (magnifier_->Searching()) return;
  InventoryManager& inventory = InventoryManager::Require();
  IItemPopup::HideCurrent();
  std::vector<std::pair<ItemPtr, Vec2>> taken;  // with each view's position before the move
  bool full = false;
  int inMedicalBag = 0;
  // RemainingLoot returns a copy, so moving items out does not disturb the loop.
  for (const ItemPtr& item : RemainingLoot()) {
    if (!lootGrid_->CanPickUp(item) || !PassesPickupRarityFilter(*item)) continue;
    const Item* view = lootGrid_->FindView(item);
    // Read before storing, since the loot grid may no longer have a view for the item afterwards.
    const Vec2 place = view ? view->Object().WorldPosition() : Vec2();
    // The medical bag is tried first; the bag is tried only if that refuses, so an item is never
    // stored twice.
    const bool healing = inventory.TryStoreInPortableMedicalBag(item);
    if (healing || inventory.TryStoreInBag(item))
      taken.emplace_back(item, place);
    else
      full = true;
    inMedicalBag += healing;
  }
  for (const auto& [item, place] : taken) {
    // Has to come after the move, because OnItemLeft ignores an item whose Grid() is still the
    // loot grid.
    lootGrid_->OnItemLeft(item);
    FlyIntoBag(item, place);
  }
  // The failure sound is for a click that took nothing for lack of room. If some items fitted, the
  // message alone tells of the rest.
  if (!taken.empty())
    UIAudio::PlayDragDrop();
  else if (full)
    UIAudio::PlayDragFail();
  // One message, since only the newest is shown.
  std::string message = full ? NoSpaceText("背包", {inventory.BagInventoryData()}) : "";
  // Left out while the medical bag is on show, where the items can be seen arriving.
  if (inMedicalBag > 0 && !inventory.IsPortableMedicalBagGridData(bagGrid_->GridData().get()))
    message += fmt::format("{}{}件消耗品已放入药箱。", full ? "。" : "", inMedicalBag);
  NotificationPanel::Push(message);
}

// Animation only: the item is already in the bag and may be moved again meanwhile.
void MapNodeSearchLootPanel::FlyIntoBag(const ItemPtr& item, Vec2 from) {
  const Ref<Item> view = bagGrid_->FindView(item);
  // There is no view when the item went into a container that is not on show, so nothing flies.
  if (!view) return;
  const Vec2 to = view->Object().WorldPosition();
  Motions::Value(view->Object(), 0.25f,
                 [view, item, from, to](float progress) {
                   // Checked on each step, since within the 0.25 seconds the view may vanish or
                   // come to show another item.
                   if (view && view->Runtime() == item)
                     view->Object().SetWorldPosition(Lerp(from, to, progress));
                 })
      .With(Ease::OutCubic)
      .Real();
}

// For the tutorial.

Item* MapNodeSearchLootPanel::FindItemViewByItemId(std::string_view itemId) const {
  // Ignores case and returns the first match in the record's order. Items already taken are not
  // found.
  for (const ItemPtr& item : RemainingLoot())
    if (EqualsIgnoreCase(item->Data()->itemID, itemId)) return lootGrid_->FindView(item);
  return nullptr;
}

RectTransform* MapNodeSearchLootPanel::GetCloseButtonRect() const {
  return kit::ShownRectOrNull(closeButton_);
}
