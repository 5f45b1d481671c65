// ItemDescPanel's buttons: when each is offered, and what it does.
#include <fmt/format.h>

#include <algorithm>

#include "basics/tutorial_guide.h"
#include "economy/character_reagent_service.h"
#include "economy/collection_buff_service.h"
#include "inventory/consumable_use_service.h"
#include "inventory/inventory_manager.h"
#include "kit/floating_gain_text.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "screens/inventory/item_grid.h"
#include "screens/item_popup/collect_button_state.h"
#include "screens/item_popup/item_desc_panel.h"

namespace {

// The sheet's bars already show a plain heal or mana restore.
bool ShouldShowConsumableSuccessMessage(const ConsumableItemData& item) {
  // One further effect with a meaningful value is enough: an item that heals and also does
  // something else gets its message. An item with heal and mana effects alone gets none, nor does
  // one without effects.
  return std::ranges::any_of(item.effects, [](const ConsumableEffectEntry& effect) {
    return effect.HasMeaningfulValue() && effect.effectType != ConsumableEffectType::Heal &&
           effect.effectType != ConsumableEffectType::RestoreMana;
  });
}

void ShowSellGainText(int64_t amount, Vec2 worldPosition, SceneObject& parent) {
  // The pool isn't asked for a zero or negative amount. If it has no text to give, the gain goes
  // unshown and the sale stands.
  SceneObject* text = amount > 0 ? ObjPools::Require().GetPooledObject(FloatingGainText::PoolTag) : nullptr;
  if (!text) return;
  text->SetParent(parent);
  text->SetWorldPosition(worldPosition);
  text->SetActive(true);
  text->Get<FloatingGainText>().Play(fmt::format("+{}", amount));
}

}  // namespace

// Button states.

bool ItemDescPanel::IsReadOnlyContext() const {
  // A host that isn't an IItemPopupHost counts as editable, and so does a null one, because the
  // cast then gives null.
  const auto* host = dynamic_cast<const IItemPopupHost*>(shown_.host.Get());
  return host && host->IsReadOnlyMode();
}

// The character comes from the host when that is a character sheet. Under any other host this is
// null, which keeps the use button hidden.
CharacterPtr ItemDescPanel::UseTarget() const {
  const auto* sheet = dynamic_cast<const CharacterAttributePanel*>(shown_.host.Get());
  return sheet ? sheet->Character() : nullptr;
}

void ItemDescPanel::RefreshButtons() {
  // The stack is dereferenced at once, so this must run only while something is shown.
  const bool editable = !IsReadOnlyContext(), locked = shown_.stack->IsLocked();
  const auto* piece = dynamic_cast<const EquipItemRuntime*>(shown_.stack.get());
  // Equipment that can hold no affixes gets no upgrade button.
  upgradeButton_->Object().SetActive(editable && piece && piece->MaxAffixCount() > 0);
  RefreshCollectButton();
  // A locked stack keeps its sell button in sight, but greyed. Without a view the button is gone
  // altogether.
  sellButton_->Object().SetActive(editable && shown_.view);
  sellButton_->SetInteractable(!locked);
  lockButton_->Object().SetActive(editable && shown_.view);  // a preview's stack is not owned
  kit::SetButtonText(*lockButton_, locked ? "解锁" : "加锁");
  kit::SetButtonText(*markButton_,
                     InventoryManager::Require().marks.IsItemMarked(ShowingItemId()) ? "取消标记" : "标记");
  RefreshUseButton();
}

void ItemDescPanel::RefreshCollectButton() {
  // A null item covers both a read-only host and data that AsCollectible turns down. The button is
  // hidden in either case.
  const BuildingMaterialItemData* item = IsReadOnlyContext() ? nullptr : AsCollectible(shown_.stack->Data());
  const InventoryManager& inventory = InventoryManager::Require();
  const InventoryGridData* grid = shown_.stack->Grid();
  // Tells GetCollectButtonState whether the stack lies in the bag or the portable medical bag
  // rather than elsewhere.
  const bool carried = inventory.IsBagGridData(grid) || inventory.IsPortableMedicalBagGridData(grid);
  const CollectButtonState state = item ? GetCollectButtonState(*item, carried) : CollectButtonState{};
  collectButton_->Object().SetActive(item != nullptr);
  collectButton_->SetInteractable(state.enabled);
  if (item) kit::SetButtonText(*collectButton_, state.label);
  collectHintText_->SetText(state.hint);
  collectHintText_->Object().SetActive(!state.hint.empty());
}

void ItemDescPanel::RefreshUseButton() {
  // The view is asked for first, so an offer or preview can't be used even when its host is a
  // sheet.
  const CharacterPtr target = shown_.view ? UseTarget() : nullptr;
  const ReagentItemData* reagent = AsFinishedReagent(shown_.stack->Data());
  const auto* consumable = dynamic_cast<const ConsumableItemData*>(shown_.stack->Data());
  std::string reason;
  useButton_->Object().SetActive(target && (reagent || consumable));
  // The test of target comes first because both checks dereference or receive it. The reason is
  // dropped here; a click fetches its own and shows it.
  useButton_->SetInteractable(target &&
                              (reagent ? target->CanApplyReagent(reagent, reason)
                                       : ConsumableUseService::CanUse(consumable, target.get(), reason)));
}

// Actions. A change of the inventory may hide the popup, so they copy what they need first.

void ItemDescPanel::OnClickUpgradeButton() {
  // Built before Hide(), since OnClose empties shown_ and the panel would open without its piece.
  const EquipUpgradePanelContext context{shown_.view,
                                         std::dynamic_pointer_cast<EquipItemRuntime>(shown_.stack)};
  Hide();
  UIManager::Require().Open<EquipUpgradePanel>(context);
}

void ItemDescPanel::OnClickCollectButton() {
  const Showing shown = shown_;
  const ItemData& item = *shown.stack->Data();
  InventoryManager& inventory = InventoryManager::Require();
  std::string reason;
  // With a view, this very stack is collected. A preview has no owned stack, so only its item ID
  // is passed.
  if (!(shown.view ? inventory.TryCollectFromWarehouse(shown.stack, reason)
                   : inventory.TryCollectFromWarehouse(item.itemID, reason))) {
    Log::Warning("ItemDescPanel", "Collect operation failed: {} itemID={}", reason, item.itemID);
    NotificationPanel::PushRefusal(reason);
    return Present(shown_);
  }
  // Read after the collection, so this is the new level: 1 reports the item as collected, 2
  // reports an upgrade to Lv.2.
  const int level = CollectionBuffService::Require().GetCollectionLevel(item.itemID);
  UIAudio::PlayJingle("sfx_level_up");
  NotificationPanel::Push(item.DisplayName() +
                          (level < 2 ? " 已收藏" : fmt::format(" 收藏升级到 Lv.{}", level)));
  Hide();
}

void ItemDescPanel::OnClickSellButton() {
  const ItemPtr stack = shown_.stack;
  // Found before the sale, while the view still sits in its grid.
  ItemGrid* grid = shown_.view->Object().FindInParents<ItemGrid>();
  // The grid on screen must be the one that the stack says it lies in, and must let the stack go.
  // Otherwise the sale would tell the wrong grid that a piece has left.
  if (!grid || grid->GridData().get() != stack->Grid() || !grid->CanPickUp(stack))
    return Log::Warning("ItemDescPanel", "Sell failed: item not found in owner grid.");
  if (const ITutorialGuide* tutorial = ITutorialGuide::Current();
      tutorial && tutorial->IsItemNeeded(stack->Data()->itemID))
    return NotificationPanel::PushRefusal("教程需要这件物品，暂时不能出售。");
  // Taken now because the anchor is no longer in shown_ once the popup has closed.
  const Vec2 position = RectOf(*shown_.anchor).ScreenRect().Center();
  const SaleResult sale = ItemSales::SellStack(stack);
  // Nothing was sold, so the grid must not hear that the stack has left.
  if (sale.soldStacks == 0) {
    NotificationPanel::PushRefusal(sale.failureReason);
    return Present(shown_);
  }
  // From here on only the local copies are used, as shown_ may be empty.
  Hide();
  const GridPtr source = grid->GridData();
  grid->OnItemLeft(stack);  // a slot takes the piece off its wearer
  InventoryManager::Require().NotifyGridDataChanged(source.get());
  UIAudio::PlayTrade();
  // The text hangs on the canvas, not on the popup, which is already hidden.
  ShowSellGainText(sale.totalGold, position, Canvas::Of(Object())->Object());
}

void ItemDescPanel::OnClickLockButton() {
  const ItemPtr stack = shown_.stack;
  // Toggled first, so that the view, the buttons, the save and the message below all go by the new
  // state.
  stack->ToggleLocked();
  shown_.view->RefreshVisuals();
  RefreshButtons();
  SaveManager::Require().SaveCurrent();
  NotificationPanel::Push(stack->Data()->DisplayName() + (stack->IsLocked() ? "已加锁。" : "已解锁。"));
}

void ItemDescPanel::OnClickMarkButton() {
  const ItemData& item = *shown_.stack->Data();
  ItemMarks& marks = InventoryManager::Require().marks;
  // Read before the change, because the message at the end needs the old state.
  const bool wasMarked = marks.IsItemMarked(item.itemID);
  if (wasMarked)
    marks.ClearAllItemMarkSources(item.itemID);
  else
    marks.SetItemMarked(item.itemID, true);
  // The change of marks may have closed the popup, and RefreshButtons can't do without a stack.
  if (shown_.stack) RefreshButtons();
  NotificationPanel::Push(item.DisplayName() + (wasMarked ? "已取消标记。" : "已标记。"));
}

void ItemDescPanel::OnClickUseButton() {
  const ItemPtr stack = shown_.stack;
  const CharacterPtr target = UseTarget();
  const auto* consumable = dynamic_cast<const ConsumableItemData*>(stack->Data());
  std::string reason;
  // Anything that isn't a consumable takes the reagent path, which also needs the grid that the
  // stack lies in.
  if (!(consumable
            ? InventoryManager::Require().TryUseConsumable(stack, target.get(), reason)
            : CharacterReagentService::TryUseReagentFromGrid(stack->Grid(), stack, target.get(), reason))) {
    NotificationPanel::PushRefusal(reason);
    return Present(shown_);
  }
  UIAudio::PlayJingle(ConsumableUsedSound);
  // A reagent is always announced, a consumable only if it did more than fill the bars.
  if (!consumable || ShouldShowConsumableSuccessMessage(*consumable))
    NotificationPanel::Push(stack->Data()->DisplayName() + "已使用。");
  CharacterAttributePanel::RefreshOpenPanelForCharacter(target.get());
  Hide();
}
