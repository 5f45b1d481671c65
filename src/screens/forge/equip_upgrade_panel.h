#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "economy/gold_prices.h"
#include "engine/data/settings.h"
#include "kit/moved_rows.h"
#include "kit/slide_animated_panel.h"
#include "screens/forge/forge_bench.h"
#include "screens/inventory/item.h"

class InventoryViewController;
class ItemGrid;
class RewardedAdSharedRewardContainer;
class StoneSlot;
struct UpgradeStoneData;

struct EquipUpgradePanelContext {
  Ref<Item> sourceItem;  // the view that showed the piece; may be empty
  EquipItemPtr equipRuntime;
};

// The forge: a stone adds an affix to one piece, an ore opens its extra affix slot, and affixes are cleared
// for gold. Without a context it keeps the previous piece.
class EquipUpgradePanel : public SlideAnimatedPanel {
 public:
  static EquipUpgradePanel* ActivePanel();  // null while it is closed
  // Raised after an upgrade or a forged slot, never after a clear.
  static Event<const EquipItemPtr&>& AnyUpgradeSucceeded();
  bool BlocksWorldInput() const override { return true; }

  // For the tutorial. The rectangles are null before the first opening.
  RectTransform* GetUpgradeButtonRect() const;
  RectTransform* GetCloseButtonRect() const;
  bool IsShowingEquipItemId(std::string_view itemId) const;
  bool TryLoadStoneFromBag(std::string_view itemId);  // true when that item is loaded afterwards

  const GoldPrices& prices = Settings<GoldPrices>("GoldPrices");
  float stoneConsumeDuration = 0.28f;

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;
  void OnLateUpdate() override;

 private:
  // An upgrade that is applied and paid, and is announced when the consume effect ends.
  struct PendingResult {
    const ItemData* consumed;
    std::string revealAffixId;
    const char* message;
  };

  void BuildUpgradeButton(SceneObject& content);
  void BuildStore(SceneObject& content);
  void RefreshPiece();
  void RefreshInput();
  bool TryQuickMove(ItemGrid& grid, Item& item);
  void ReturnUnusedStones();

  void OnClickUpgrade();
  bool TryUpgrade(std::string& reason);
  bool TryAddPaidAffix(const UpgradeStoneData& stone, std::string& newAffixId, std::string& reason);
  void ConsumeOneStone(PendingResult result);
  void FinishUpgrade();
  void SetBusy(bool busy);
  void OnClickClear(const AffixEntry& entry);
  bool TryClearAffix(const AffixEntry& entry, std::string& reason);
  bool CanStayEquipped() const;
  void RefreshWearerAndViews();

  std::optional<ForgeBench> bench_;  // empty until the first opening
  Ref<StoneSlot> stoneItemGrid_;
  Ref<InventoryViewController> store_;
  Ref<Button> upgradeButton_, closeButton_;
  Ref<SceneObject> price_;
  Ref<RewardedAdSharedRewardContainer> rewardedAdRewardContainer_;

  EquipItemPtr equipRuntime_;
  Ref<Item> sourceItem_;
  const ItemData* shownInput_ = nullptr;
  std::optional<PendingResult> pending_;
  MovedRows movedRows_;
  Motion consumeEffect_;
};
