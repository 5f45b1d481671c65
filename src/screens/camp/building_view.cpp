/*
 * Shows one building in the camp with its board, and turns taps into an upgrade or into opening
 * its collection panel. OnCreate builds the widgets and OnEnable subscribes to building, warehouse
 * and resource events, each of which redraws what it affects. RefreshView reads the current state
 * anew and passes the next level to ShowCosts, where null means the last level is reached. The
 * definition is held by reference and must outlive the view.
 */
#include "screens/camp/building_view.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/resources.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "screens/camp/building_collection_panel.h"
#include "screens/camp/building_upgrade.h"

namespace {

// ShowCosts lays out the name and cost lines with these.
constexpr float NameHeight = 40, LineHeight = 30, BoardHeight = 112;

// One line, coloured by whether the warehouse has enough.
std::string CostLine(const BuildingUpgradeMaterialCost& cost) {
  // Owning exactly the cost is enough: 5/5 stays plain, 4/5 is coloured.
  const int owned = InventoryManager::Require().GetMaterialWarehouseItemCount(*cost.item);
  const std::string line = fmt::format("{}:{}/{}", cost.item->DisplayName(), owned, cost.count);
  return owned >= cost.count ? line : kit::Colored(line, kit::colors::Bad);
}

}  // namespace

void BuildingView::OnCreate() {
  Image& picture = kit::AddPicture(Object(), "Picture", RectTransform::At(8, 0, 440, 280), {});
  picture.look.catchesHits = true;
  // Taps are ignored while a panel blocks the world, so one meant for the panel does not also act
  // on the camp.
  picture.Object().Add<Button>().OnClick.Always([this] {
    if (!IsWorldBlockedByPanel()) OpenCollectionPanel();
  });
  picture_ = picture;
  BuildBoard();
}

void BuildingView::BuildBoard() {
  SceneObject& board =
      kit::AddFrame(Object(), "Board", RectTransform::At(0, 258, 456, 120), kit::Frame::Plate).Object();
  // This label and the costs below get no place here, since ShowCosts positions both according to
  // the number of lines.
  buildingNameLevelText_ = kit::AddLabel(board, "Name", {}, "", {.align = TextAlign::Left});
  materialCostText_ = kit::AddLabel(board, "MaterialCosts", {}, "",
                                    {.size = 26,
                                     .align = TextAlign::Left,
                                     .vertical = TextVerticalAlign::Top,
                                     .bold = false,
                                     .lineSpacing = 0.8f});

  Button& upgrade = kit::AddButton(board, "UpgradeButton", RectTransform::At(265, 8, 184, 104),
                                   {.text = " ", .size = 32}, [this] {
                                     if (!IsWorldBlockedByPanel()) TryUpgrade();
                                   });
  // The price moves to the lower part of the button, under the coin and the arrow.
  RectOf(kit::LabelOf(upgrade).Object()).SetPlace(RectTransform::At(0, 52, 184, 44));
  kit::AddPicture(upgrade.Object(), "Coin", RectTransform::At(48, 7, 44, 44), "signs/currency-gold");
  kit::AddPicture(upgrade.Object(), "Arrow", RectTransform::At(98, 9, 40, 40), "signs/sign-up");
  upgradeButton_ = upgrade;
  // Covers the same area as the upgrade button; ShowCosts keeps exactly one of the two active.
  maxLevelText_ = kit::AddLabel(board, "MaxLevel", RectTransform::At(265, 8, 184, 104), "满级",
                                {.color = kit::colors::Gold});
}

void BuildingView::OnEnable() {
  BuildingManager& buildings = BuildingManager::Require();
  // The event is raised for upgrades of other buildings too, so the id is compared first.
  Listen(buildings.OnBuildingUpgraded, [this](const std::string& id, int level) {
    if (id != BuildingId()) return;
    Log::Info("BuildingView", "HandleBuildingUpgraded: buildingId={}, eventLevel={}", id, level);
    RefreshView();
  });
  Listen(buildings.OnRuntimeStatesLoaded, [this] { RefreshView(); });
  Listen(InventoryManager::Require().OnWarehouseChanged, [this] { RefreshView(); });
  // The board shows a price but no owned amount, so a resource change can alter only the button's
  // highlight.
  Listen(ResourceService::Require().OnResourceChanged,
         [this](ResourceType, int64_t, int64_t) { RefreshUpgradeButton(); });
  // Fills the board at once, as changes made before the subscriptions raised no event here.
  RefreshView();
}

void BuildingView::RefreshView() {
  const BuildingManager& buildings = BuildingManager::Require();
  const int level = buildings.GetCurrentLevel(BuildingId());
  picture_->SetPicture(BuildingPicture(&definition_, level));
  // A level below zero is shown as lv0.
  buildingNameLevelText_->SetText(DisplayName() + " lv" + std::to_string(std::max(0, level)));
  ShowCosts(buildings.TryGetNextLevelConfig(BuildingId()));
  RefreshUpgradeButton();
}

// Expects the next level's config, or null when there is none; then the cost lines are cleared and
// the name stands alone.
void BuildingView::ShowCosts(const BuildingLevelConfig* next) {
  upgradeButton_->Object().SetActive(next);
  maxLevelText_->Object().SetActive(!next);
  std::vector<std::string> lines;
  if (next) {
    kit::SetButtonText(*upgradeButton_, std::to_string(next->goldCost));
    for (const BuildingUpgradeMaterialCost& cost : next->materialCosts)
      if (cost.Counts()) lines.push_back(CostLine(cost));
  }
  materialCostText_->SetText(Join(lines, "\n"));
  // Name and costs are centred vertically as one block.
  const float costsHeight = LineHeight * float(lines.size());
  // Two cost lines take 60, so top is (112 - 40 - 60) / 2 = 6 and the costs start at 46. Without
  // costs the name sits at 36.
  const float top = (BoardHeight - NameHeight - costsHeight) / 2;
  RectOf(buildingNameLevelText_->Object()).SetPlace(RectTransform::At(24, top, 240, NameHeight));
  // Without cost lines the height would be 0; the label keeps at least 1.
  RectOf(materialCostText_->Object())
      .SetPlace(RectTransform::At(24, top + NameHeight, 240, std::max(costsHeight, 1.0f)));
}

// Highlights an affordable upgrade. The button stays enabled so that a tap shows the refusal's reason.
void BuildingView::RefreshUpgradeButton() {
  // CanUpgrade needs somewhere to write its reason, but here only the answer counts. TryUpgrade
  // shows the reason after a tap.
  std::string reason;
  const bool possible = BuildingManager::Require().CanUpgrade(BuildingId(), reason);
  kit::SetFrame(upgradeButton_->Get<Image>(), possible ? kit::Frame::Button : kit::Frame::ButtonSteel);
}

void BuildingView::TryUpgrade() {
  std::string reason;
  // false asks for the paid upgrade, which is refused while an ad for the same level is pending.
  if (TryUpgradeBuilding(BuildingId(), false, reason)) {
    Log::Info("BuildingView", "Upgrade request finished: buildingId={}, currentLevel={}", BuildingId(),
              BuildingManager::Require().GetCurrentLevel(BuildingId()));
    kit::PopIn(picture_->Object());
  } else {
    Log::Info("BuildingView", "Upgrade failed: {} buildingId={}", reason, BuildingId());
    NotificationPanel::PushRefusal(reason);
  }
  // Runs after a refusal as well, so the board matches the current state whatever the outcome.
  RefreshView();
}

void BuildingView::OpenCollectionPanel() {
  // A building without a collectible type has nothing to list, so the tap does nothing.
  if (CollectibleSubType() == ItemSubType::None) return;
  UIManager::Require().Open<BuildingCollectionPanel>(
      BuildingCollectionPanelContext{BuildingId(), DisplayName(), CollectibleSubType()});
}
