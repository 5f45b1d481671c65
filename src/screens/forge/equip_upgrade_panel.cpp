/*
 * Spends stones or ore from a single slot to improve one piece of equipment, and gold to remove
 * its affixes. OnOpen takes the piece from the context, the player loads the slot by dragging,
 * quick move or the tutorial, and OnClickUpgrade applies the change at once. ConsumeOneStone then
 * stores the outcome in pending_ and plays an effect, after which FinishUpgrade shows and
 * announces it. While pending_ is set the buttons and slot are locked. Paid changes to affixes are
 * undone if the wearer could no longer wear the piece or the payment fails.
 */
#include "screens/forge/equip_upgrade_panel.h"

#include <algorithm>
#include <utility>

#include "basics/refusal.h"
#include "basics/resources.h"
#include "basics/tutorial_guide.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "items/equipment/upgrade_stone.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "screens/ads/rewarded_ad_shared_reward_container.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/forge/stone_slot.h"
#include "screens/inventory/inventory_controller.h"
#include "screens/inventory/inventory_widgets.h"
#include "screens/inventory/item_transfer.h"
#include "screens/inventory/turn_control.h"

namespace {

constexpr const char* ForgeOffers[] = {"Ads/ForgeAnsweringStones", "Ads/ForgeRingingStones",
                                       "Ads/ForgeEchoStone"};

bool WearsPiece(const CharacterRuntime& character, const EquipItemPtr& piece) {
  return std::ranges::count(character.Equipments(), piece) > 0;
}

// A stored piece has a grid; a worn one may have none, so the player's characters are searched as
// well.
bool IsStoredOrWorn(const EquipItemPtr& piece) {
  return piece->Grid() ||
         std::ranges::any_of(PlayerManager::Require().PlayerCharacterList(),
                             [&](const CharacterPtr& character) { return WearsPiece(*character, piece); });
}

}  // namespace

// Gives null for a panel that isn't built yet, is hidden or is finishing its close, so callers can
// use the bench of whatever they get.
EquipUpgradePanel* EquipUpgradePanel::ActivePanel() {
  auto* panel = FindPanel<EquipUpgradePanel>();
  return panel && panel->bench_ && panel->Object().ActiveInTree() && !panel->IsCompletingClose() ? panel
                                                                                                 : nullptr;
}

// One event for all instances, created at the first call, so listeners can subscribe before a
// panel exists.
Event<const EquipItemPtr&>& EquipUpgradePanel::AnyUpgradeSucceeded() {
  static Event<const EquipItemPtr&> event;
  return event;
}

// Building.

void EquipUpgradePanel::OnBuild() {
  using T = RectTransform;
  Object().Add<MessagesAboveTitle>();
  SceneObject& content = kit::AddWallContent(Object());
  bench_.emplace(content, prices.clearAffixGoldCost,
                 [this](const AffixEntry& entry) { OnClickClear(entry); });
  stoneItemGrid_ = StoneSlot::Build(content, {176, 962});
  BuildUpgradeButton(content);
  BuildStore(content);

  kit::AddScreenTitle(content, "铸造");
  closeButton_ = kit::AddScreenCloseButton(content, [this] { Close(); });
  RewardedAdSharedRewardContainer::Pool offers;
  for (const char* path : ForgeOffers) offers.push_back(Definitions::Find<RewardedAdRewardDefinition>(path));
  rewardedAdRewardContainer_ =
      AddSharedRewardContainer(content, "StoneOffer", T::At(20, 140, 1040, 130), {.rewardPool = offers});
}

void EquipUpgradePanel::BuildUpgradeButton(SceneObject& content) {
  using T = RectTransform;
  upgradeButton_ = kit::AddButton(content, "UpgradeButton", T::At(396, 1068, 640, 132),
                                  {.text = "铸造",
                                   .size = 52,
                                   .scale = 1.5f,
                                   .sign = "signs/currency-gold",
                                   .signSize = 52,
                                   .signAfterText = true},
                                  [this] { OnClickUpgrade(); });
  price_ = kit::AddLabel(*upgradeButton_->Object().FindChild("Row"), "Price", T::Centered(100, 78),
                         std::to_string(prices.upgradeGoldCost), {.size = 52, .shadow = true})
               .Object();
}

void EquipUpgradePanel::BuildStore(SceneObject& content) {
  using T = RectTransform;
  InventoryViewController::Parts parts = AddPagedStore(content);
  parts.types = {ItemType::Material};
  parts.typeTabs = AddWarehouseTypeTabs(content, T::At(20, 1236, 204, 88), 2, parts.types);
  parts.containerTabs = kit::AddTabBar(content, "ContainerTabs", T::At(20, 1326, 204, 88),
                                       {.texts = {"背包"},
                                        .signs = {"menu/menu-inventory"},
                                        .vertical = true,
                                        .textSize = 28,
                                        .silentWhenChosen = true});
  TurnControl::Build(content, T::At(20, 1480, 204, 228));
  store_ = content.Add<InventoryViewController>(std::move(parts));
  store_->quickMove = [this](ItemGrid& grid, Item& item) { return TryQuickMove(grid, item); };
}

// Opening, refreshing and closing.

void EquipUpgradePanel::OnOpen(const std::any& context) {
  // Ends an effect still playing before the context replaces equipRuntime_, because FinishUpgrade
  // announces whichever piece is held at that moment.
  consumeEffect_.Complete();
  SlideAnimatedPanel::OnOpen(context);
  // Opened without this context, the panel keeps the piece it had.
  if (const auto* given = ContextAs<EquipUpgradePanelContext>(context)) {
    equipRuntime_ = given->equipRuntime;
    sourceItem_ = given->sourceItem;
  }
  // A load replaces the slot's grid.
  InventoryManager& inventory = InventoryManager::Require();
  const auto bindSlot = [this, &inventory] { stoneItemGrid_->BuildFromData(inventory.containers.stoneSlot); };
  Listen(inventory.OnWarehouseChanged, bindSlot);
  bindSlot();

  if (ITutorialGuide::IsPresenting()) store_->SelectPortableContainerSilently(PortableContainerKind::MainBag);
  RefreshPiece();
  RefreshInput();
  rewardedAdRewardContainer_->RefreshContainer();
}

void EquipUpgradePanel::RefreshPiece() {
  bench_->ShowPiece(equipRuntime_.get());
  bench_->ShowAffixes(equipRuntime_.get());
}

void EquipUpgradePanel::RefreshInput() {
  const ItemPtr input = stoneItemGrid_->Loaded();
  shownInput_ = input ? input->Data() : nullptr;
  bench_->ShowInput(shownInput_);
  // Forging ore is worked without gold, so the price and its sign are hidden. An empty slot gives
  // a null cast as well and therefore shows the price.
  const bool costsGold = !dynamic_cast<const ForgingOreData*>(shownInput_);
  price_->SetActive(costsGold);
  price_->Parent()->FindChild("Sign")->SetActive(costsGold);
}

// Drags, sales and loads change the slot and the piece without an event for this panel.
void EquipUpgradePanel::OnLateUpdate() {
  // During the effect the slot may already be empty; the old input stays on display until
  // FinishUpgrade refreshes it.
  if (!bench_ || pending_) return;
  const ItemPtr input = stoneItemGrid_->Loaded();
  // Compares the kind of item, not the stack, so a changed count of the same stone causes no
  // refresh.
  if ((input ? input->Data() : nullptr) != shownInput_) RefreshInput();
  if (equipRuntime_ && !IsStoredOrWorn(equipRuntime_)) {
    // A piece that was sold, or replaced by a load, must not be upgraded any further.
    equipRuntime_ = nullptr;
    RefreshPiece();
  }
}

void EquipUpgradePanel::OnClose() {
  // The running upgrade is finished first; then what is left in the slot goes back.
  consumeEffect_.Complete();
  ReturnUnusedStones();
}

void EquipUpgradePanel::ReturnUnusedStones() {
  if (const ItemPtr input = stoneItemGrid_->Loaded()) InventoryManager::Require().KeepInWarehouse(input);
}

bool EquipUpgradePanel::TryQuickMove(ItemGrid& grid, Item& item) {
  // The direction follows from the source: out of the slot into the grid the store shows, or from
  // any other grid into the slot. Items that aren't forge input are left for others to handle.
  const bool unloads = stoneItemGrid_.Get() == &grid;
  if (!StoneSlot::IsInput(item.Runtime()->Data())) return false;
  return ItemTransfer(grid, unloads ? *store_->GetCurrentPrimaryGrid() : *stoneItemGrid_, item.Runtime())
      .TryCommit();
}

// Upgrading and forging. Piece, gold and input change in one step, so that no save, drag or close can
// separate them; the consume effect only delays the announcement.

void EquipUpgradePanel::OnClickUpgrade() {
  // Taps during the effect are dropped without a message.
  if (std::string reason; !pending_ && !TryUpgrade(reason)) NotificationPanel::PushRefusal(reason);
}

// An upgrade stone adds an affix for gold; other input is used to open an extra affix slot. In
// both cases the piece is changed first and the input consumed after that, so a refusal costs no
// stone.
bool EquipUpgradePanel::TryUpgrade(std::string& reason) {
  if (!equipRuntime_) return Refuse(reason, "未选择装备。");
  const ItemPtr input = stoneItemGrid_->Loaded();
  if (!input) return Refuse(reason, "请先放入升级石。");
  if (const auto* stone = dynamic_cast<const UpgradeStoneData*>(input->Data())) {
    std::string newAffixId;
    if (!TryAddPaidAffix(*stone, newAffixId, reason)) return false;
    ConsumeOneStone({stone, newAffixId, "铸造成功。"});
  } else {
    if (!equipRuntime_->TryForgeExtraAffixSlot(reason)) return false;
    ConsumeOneStone({input->Data(), {}, "词条槽扩展成功。"});
  }
  return true;
}

// Adds the affix, checks the result, and takes the gold last. A refusal after the affix was added
// therefore needs just the affix removed again, never a refund.
bool EquipUpgradePanel::TryAddPaidAffix(const UpgradeStoneData& stone, std::string& newAffixId,
                                        std::string& reason) {
  ResourceService& wallet = ResourceService::Require();
  if (!wallet.CanAfford(ResourceType::Gold, prices.upgradeGoldCost)) return Refuse(reason, "金币不足。");
  EquipItemRuntime& piece = *equipRuntime_;
  const CharacterAttributePanel* sheet = CharacterAttributePanel::ActivePanel();
  // Noted beforehand, since the stone may add to either list. One trait before and two after means
  // a trait was added; if there is still one, the new affix is the last of the ordinary ones.
  const size_t traitCount = piece.TraitAffixes().size();
  // The class comes from the character on the open attribute sheet; without a sheet it is None.
  if (!piece.TryAddAffixFromStone(
          &stone, sheet ? sheet->Character()->Template().classId : CharacterClass::None, reason))
    return false;
  const bool isTrait = piece.TraitAffixes().size() > traitCount;
  newAffixId = isTrait ? piece.TraitAffixes().back().affixId : piece.Affixes().back().affixId;

  // Asked with the new affix in place, because it can change whether the character meets the
  // piece's requirements.
  const bool wearable = CanStayEquipped();
  if (wearable && wallet.TrySpend(ResourceType::Gold, prices.upgradeGoldCost, "EquipUpgrade")) return true;
  if (isTrait)
    piece.TryRemoveTraitAffix(newAffixId);
  else
    piece.TryRemoveAffix(newAffixId);
  return Refuse(reason, wearable ? "扣除金币失败。" : "操作失败：当前角色等级不足，无法继续穿戴。");
}

void EquipUpgradePanel::ConsumeOneStone(PendingResult result) {
  // A drag from the slot or an open popup could still refer to the stone about to be consumed, so
  // both end first.
  InventoryController::Require().CancelActiveDragFromGrid(*stoneItemGrid_);
  IItemPopup::HideCurrent();
  InventoryManager::Require().TryConsumeRuntime(stoneItemGrid_->Loaded(), 1);
  if (!stoneItemGrid_->Loaded()) Pointer::RenewClicked();  // a slow double tap doesn't ask for more stones
  RefreshWearerAndViews();
  // Set before the effect starts, because FinishUpgrade dereferences it. From here on result is
  // moved from, hence pending_->consumed below.
  pending_ = std::move(result);
  SetBusy(true);
  consumeEffect_ = stoneItemGrid_->PlayConsumeEffect(*pending_->consumed, stoneConsumeDuration)
                       .OnDone([self = Ref<EquipUpgradePanel>(this)] {
                         // The panel may be gone by the time the effect ends.
                         if (self) self->FinishUpgrade();
                       });
}

void EquipUpgradePanel::FinishUpgrade() {
  // Empties pending_ before anything else, so that the refreshes and the listeners below find the
  // upgrade finished. The caller guarantees that it was set.
  const PendingResult result = *std::exchange(pending_, std::nullopt);
  SetBusy(false);
  bench_->ShowAffixes(equipRuntime_.get(), result.revealAffixId);
  RefreshInput();
  NotificationPanel::Push(result.message);
  UIAudio::PlayJingle("sfx_forge_success");
  // Hands out a copy of the pointer, which keeps the piece alive even if a listener makes the
  // panel drop its own.
  AnyUpgradeSucceeded().Raise(EquipItemPtr(equipRuntime_));
}

void EquipUpgradePanel::SetBusy(bool busy) {
  upgradeButton_->SetInteractable(!busy);
  closeButton_->SetInteractable(!busy);
  stoneItemGrid_->locked = busy;
}

// Clearing an affix.

void EquipUpgradePanel::OnClickClear(const AffixEntry& entry) {
  if (!equipRuntime_) return;
  // Traits are listed after the ordinary affixes: with three affixes, trait 1 is row 4.
  const size_t row = entry.index + (entry.isTrait ? equipRuntime_->Affixes().size() : 0);
  // After a removal the rows below move up, so a quick second tap would hit a different affix.
  if (movedRows_.IsTappedTooEarly(row)) return;
  std::string reason;
  const bool cleared = TryClearAffix(entry, reason);
  // Comes before the check of cleared, since a failed attempt can also have changed the order.
  bench_->ShowAffixes(equipRuntime_.get());
  movedRows_.NoteRemoval(row);  // an entry that was put back has moved to the end
  if (!cleared) return NotificationPanel::PushRefusal(reason);
  RefreshWearerAndViews();
  UIAudio::PlayTrade();
  NotificationPanel::Push("词条已移除。");
}

bool EquipUpgradePanel::TryClearAffix(const AffixEntry& entry, std::string& reason) {
  EquipItemRuntime& piece = *equipRuntime_;
  // Index and id must both match. The index tells equal affixes apart, and the id catches a row
  // drawn before the list changed.
  const auto listed = [&](const auto& list) {
    return entry.index < list.size() && list[entry.index].affixId == entry.id;
  };
  if (!(entry.isTrait ? listed(piece.TraitAffixes()) : listed(piece.Affixes())))
    return Refuse(reason, "未找到该词条。");
  ResourceService& wallet = ResourceService::Require();
  if (!wallet.CanAfford(ResourceType::Gold, prices.clearAffixGoldCost)) return Refuse(reason, "金币不足。");

  // Holds the removed entry until the gold is paid, so it can be put back. One of the two lists
  // stays empty.
  std::vector<AffixRuntime> affixes;
  std::vector<TraitAffixRuntime> traits;
  if (entry.isTrait)
    traits.push_back(piece.RemoveTraitAffixAt(entry.index));
  else
    affixes.push_back(piece.RemoveAffixAt(entry.index));
  // Removal can cost the wearer something the piece requires, so this is asked with the affix
  // already gone and before any gold is spent.
  const bool wearable = CanStayEquipped();
  if (wearable && wallet.TrySpend(ResourceType::Gold, prices.clearAffixGoldCost, "EquipClearAffix"))
    return true;
  piece.ApplyCopiedAffixes(affixes, traits, false);
  return Refuse(reason, wearable ? "扣除金币失败。" : "移除失败：移除后角色等级不足，无法继续穿戴。");
}

// The wearer.

bool EquipUpgradePanel::CanStayEquipped() const {
  // True when no attribute sheet is open or its character doesn't wear the piece; otherwise the
  // sheet's own equip rule decides.
  const CharacterAttributePanel* sheet = CharacterAttributePanel::ActivePanel();
  std::string reason;
  return !sheet || !WearsPiece(*sheet->Character(), equipRuntime_) ||
         sheet->CanEquip(equipRuntime_.get(), reason);
}

void EquipUpgradePanel::RefreshWearerAndViews() {
  // Ends at the first character whose refresh reports success and updates the attribute panels
  // open for that one.
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList()) {
    if (!character->RefreshEquippedRuntime(equipRuntime_)) continue;
    CharacterAttributePanel::RefreshOpenPanelsForEquipmentChange(character.get());
    break;
  }
  InventoryManager::Require().NotifyGridDataChanged(equipRuntime_->Grid());
  // The item view may have been given another piece since the panel opened, so it is redrawn just
  // while it still shows this one.
  if (sourceItem_ && sourceItem_->Runtime() == equipRuntime_) sourceItem_->RefreshVisuals();
}

// For the tutorial.

RectTransform* EquipUpgradePanel::GetUpgradeButtonRect() const { return kit::RectOrNull(upgradeButton_); }

RectTransform* EquipUpgradePanel::GetCloseButtonRect() const { return kit::RectOrNull(closeButton_); }

bool EquipUpgradePanel::IsShowingEquipItemId(std::string_view itemId) const {
  return equipRuntime_ && equipRuntime_->Data() && !IsBlank(itemId) &&
         EqualsIgnoreCase(equipRuntime_->Data()->itemID, itemId);
}

// Can be called repeatedly: it reports success if the wanted stone is already loaded or being
// consumed. A different stone in the slot is left there and gives false.
bool EquipUpgradePanel::TryLoadStoneFromBag(std::string_view itemId) {
  if (ActivePanel() != this) return false;
  const auto matches = [&](const ItemData* item) {
    return StoneSlot::IsInput(item) && EqualsIgnoreCase(item->itemID, itemId);
  };
  if (pending_) return matches(pending_->consumed);
  if (const ItemPtr loaded = stoneItemGrid_->Loaded()) return matches(loaded->Data());

  InventoryManager& inventory = InventoryManager::Require();
  const std::vector<ItemPtr>& carried = inventory.BagInventoryData()->Items();
  const auto found = std::ranges::find_if(carried, matches, &ItemRuntime::Data);
  if (found == carried.end() || !stoneItemGrid_->GridData()->TryAddItem(ItemPtr(*found))) return false;
  inventory.RefreshTutorialBagViews();
  // Shows the stone at once instead of waiting for OnLateUpdate to notice it.
  RefreshInput();
  return true;
}
