/*
 * Shows one building with its cabinet of collectibles, its level and effect, and the price of its
 * next level, and lets the player upgrade it by paying or by watching an ad. context_ names the
 * building on show. OnOpen sets it and SwitchBuilding replaces it, and both then call RefreshAll,
 * which reads everything else afresh from the managers. Changes to the collection, buildings,
 * warehouse or gold lead to the same redraw. Both kinds of upgrade end in TryUpgrade, but the ad
 * reports back through a callback and brings its own building id along.
 */
#include "screens/camp/building_collection_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "inventory/inventory_manager.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/camp/building_texts.h"
#include "screens/camp/building_upgrade.h"
#include "screens/item_popup/item_desc_panel.h"

namespace {

// The buildings that house collectibles, in the order of their ids.
std::vector<BuildingCollectionPanelContext> NavigableBuildings() {
  std::vector<BuildingCollectionPanelContext> contexts;
  for (const BuildingDefinitionSO* building : BuildingManager::Require().GetDefinitionsSnapshot())
    if (building->collectibleSubType != ItemSubType::None)
      contexts.push_back({building->buildingId, building->DisplayName(), building->collectibleSubType});
  // This order decides what the previous and next buttons lead to, and its first entry is the
  // default building. Ignoring case puts "barn" before "Cabin", which a plain comparison would
  // reverse.
  std::ranges::sort(contexts, LessIgnoreCase(), &BuildingCollectionPanelContext::buildingId);
  return contexts;
}

// Used when the panel is opened without a context. Falls back from the first building with
// collectibles to the first building at all, and then to an empty context, for which the panel
// still draws placeholders.
BuildingCollectionPanelContext DefaultBuildingContext() {
  if (const auto navigable = NavigableBuildings(); !navigable.empty()) return navigable.front();
  const auto& buildings = BuildingManager::Require().GetDefinitionsSnapshot();
  if (buildings.empty()) return {};
  return {buildings.front()->buildingId, buildings.front()->DisplayName()};
}

}  // namespace

// Building.

void BuildingCollectionPanel::OnBuild() {
  Object().Add<MessagesAboveTitle>();
  SceneObject& content = kit::AddWallContent(Object());
  BuildHeader();
  cabinet_.Build(content);
  // The popup is opened with this panel as its host, which is how RefreshAll can find and close it
  // later.
  cabinet_.SlotClicked.Always([this](UICollectItem& slot) {
    if (auto* popup = FindPanel<ItemDescPanel>())
      popup->ShowCollectionPreview(slot.BoundItem(), RectOf(slot.Object()), *this);
  });
  SceneObject& section = AddRect(content, "UpgradeSection", RectTransform::Fill());
  kit::AddFrame(section, "Ground", RectTransform::At(20, 976, 1040, 908), kit::Frame::Panel);
  BuildStage(section);
  BuildUpgradeControls(section);
}

void BuildingCollectionPanel::BuildHeader() {
  titleText_ = kit::AddLabel(Object(), "Title", RectTransform::AtBottom(36, 38, 400, 88), "",
                             {.size = 64, .align = TextAlign::Left, .shadow = true});
  // The offset sets both the direction and the look: -1 puts the sign before the text, 1 puts it
  // after.
  const auto addSwitch = [this](const char* name, float x, const char* text, const char* sign,
                                int offset) -> Button& {
    return kit::AddButton(Object(), name, RectTransform::AtBottom(x, 36, 198, 92),
                          {.text = text,
                           .size = 32,
                           .frame = kit::Frame::ButtonSteel,
                           .sign = sign,
                           .signSize = 40,
                           .signAfterText = offset > 0,
                           .quick = true},
                          [this, offset] { SwitchBuilding(offset); });
  };
  previousBuildingButton_ = addSwitch("PreviousBuildingButton", 548, "上一个", "signs/sign-previous", -1);
  nextBuildingButton_ = addSwitch("NextBuildingButton", 754, "下一个", "signs/sign-next", 1);
  kit::AddCloseButton(Object(), RectTransform::AtBottom(968, 36, 92, 92), [this] { Close(); });
}

// The picture and texts stay empty until RefreshStage fills them. The dusk scene sits 8 units
// inside the frame on every side, so the two have to be moved or resized together: 44 + 8 = 52 and
// 992 - 16 = 976.
void BuildingCollectionPanel::BuildStage(SceneObject& section) {
  kit::AddFrame(section, "Stage", RectTransform::At(44, 1000, 992, 416), kit::Frame::Inset);
  kit::AddPicture(section, "Dusk", RectTransform::At(52, 1008, 976, 400), "scenes/scene-dusk-wide", false);
  buildingPicture_ = kit::AddPicture(section, "Building", RectTransform::At(60, 1052, 528, 336), {});
  kit::AddFrame(section, "Card", RectTransform::At(596, 1024, 416, 368), kit::Frame::Card);
  buildingLevelText_ = kit::AddLabel(section, "BuildingLevel", RectTransform::At(624, 1040, 360, 64), "",
                                     {.size = 42, .align = TextAlign::Left});
  kit::AddColor(section, "CardLine", RectTransform::At(624, 1114, 360, 3), kit::colors::Off);
  buildingEffectDescriptionText_ =
      kit::AddLabel(section, "BuildingEffect", RectTransform::At(624, 1132, 360, 236), "",
                    {.size = 28,
                     .align = TextAlign::Left,
                     .vertical = TextVerticalAlign::Top,
                     .bold = false,
                     .wrap = true});
}

// Both upgrade buttons start at the same left edge. RefreshUpgradeButtons moves the paid one aside
// whenever the ad button is shown.
void BuildingCollectionPanel::BuildUpgradeControls(SceneObject& section) {
  kit::AddFrame(section, "Costs", RectTransform::At(44, 1428, 992, 288), kit::Frame::Inset);
  kit::AddColor(section, "CostsLine", RectTransform::At(72, 1554, 936, 3), kit::colors::Divider);
  kit::AddPicture(section, "Coin", RectTransform::At(72, 1464, 60, 60), "signs/currency-gold");
  upgradeGoldText_ = kit::AddLabel(section, "UpgradeGold", RectTransform::At(146, 1448, 520, 92), "",
                                   {.size = 42, .align = TextAlign::Left});
  upgradeMaterialText_ = kit::AddLabel(section, "UpgradeMaterials", RectTransform::At(76, 1562, 928, 144), "",
                                       {.size = 36, .align = TextAlign::Left, .bold = false, .minSize = 26});
  markMaterialsButton_ = kit::AddButton(section, "MarkMaterialsButton", RectTransform::At(748, 1448, 264, 92),
                                        {.text = "标记材料",
                                         .size = 32,
                                         .frame = kit::Frame::ButtonSteel,
                                         .sign = "signs/sign-marked",
                                         .signSize = 40},
                                        [this] { MarkMaterials(); });
  upgradeButton_ = kit::AddButton(
      section, "UpgradeButton", RectTransform::At(44, 1732, 992, 124),
      {.text = "升级", .size = 52, .scale = 1.5f, .sign = "signs/sign-up", .signSize = 56}, [this] {
        // The redraw below runs after a refusal too, so the buttons and costs match the current
        // state either way.
        if (std::string reason; !TryUpgrade(context_.buildingId, false, reason))
          NotificationPanel::PushRefusal(reason);
        RefreshAll();
      });
  kit::RunWhileGrey(*upgradeButton_);
  adUpgradeButton_ = kit::AddButton(section, "AdUpgradeButton", RectTransform::At(44, 1732, 400, 124),
                                    {.text = "广告升级",
                                     .size = 42,
                                     .frame = kit::Frame::ButtonGold,
                                     .scale = 1.5f,
                                     .sign = "signs/sign-video",
                                     .signSize = 64},
                                    [this] { HandleAdUpgradeClicked(); });
}

// Drawing.

void BuildingCollectionPanel::OnOpen(const std::any& context) {
  const auto* given = ContextAs<BuildingCollectionPanelContext>(context);
  context_ = given ? *given : DefaultBuildingContext();
  cabinet_.ClearSelection();
  RefreshAll();
  Listen(CollectionBuffService::Require().OnCollectionChanged, [this] { RefreshAll(); });
  Listen(BuildingManager::Require().OnBuildingUpgraded, [this](const std::string&, int) { RefreshAll(); });
  Listen(InventoryManager::Require().OnWarehouseChanged, [this] { RefreshAll(); });
  // Gold is the only resource whose balance the panel checks for its colours, so changes to the
  // others are ignored. Materials are covered by the warehouse event above.
  Listen(ResourceService::Require().OnResourceChanged, [this](ResourceType type, int64_t, int64_t) {
    if (type == ResourceType::Gold) RefreshAll();
  });
}

// Closes the item popup first, since the slot it was opened from is about to be redrawn. The title
// has to be set before RefreshStage, which reuses its text when the building is unknown.
void BuildingCollectionPanel::RefreshAll() {
  ItemDescPanel::HideIfHostedBy(*this);
  titleText_->SetText(TrimOr(context_.buildingName, "Collection"));
  const bool canSwitch = NavigableBuildings().size() > 1;
  previousBuildingButton_->SetInteractable(canSwitch);
  nextBuildingButton_->SetInteractable(canSwitch);
  cabinet_.Show(context_.buildingSubType);
  RefreshStage();
  RefreshCosts();
  RefreshUpgradeButtons();
}

void BuildingCollectionPanel::RefreshStage() {
  const BuildingManager& buildings = BuildingManager::Require();
  const BuildingDefinitionSO* building = buildings.TryGetDefinition(context_.buildingId);
  // A level below zero is drawn as level 0.
  const int level = std::max(0, buildings.GetCurrentLevel(context_.buildingId));
  buildingPicture_->SetPicture(BuildingPicture(building, level));
  buildingLevelText_->SetText(building ? fmt::format("{} Lv.{}", building->DisplayName(), level)
                                       : titleText_->Text());
  buildingEffectDescriptionText_->SetText(BuildingEffectDescription(context_.buildingId));
}

// Tells three cases apart: a next level shows its price, a known building without one shows "满级",
// and an unknown building shows "-". Without a next level there is nothing to afford, so the text
// keeps its normal colour.
void BuildingCollectionPanel::RefreshCosts() {
  const BuildingManager& buildings = BuildingManager::Require();
  const bool known = buildings.TryGetDefinition(context_.buildingId);
  const BuildingLevelConfig* next = buildings.TryGetNextLevelConfig(context_.buildingId);
  const bool affordable = !next || ResourceService::Require().CanAfford(ResourceType::Gold, next->goldCost);
  upgradeGoldText_->SetText("金钱: " + (next ? FormatCompactNumber(next->goldCost) : known ? "满级" : "-"));
  upgradeGoldText_->SetColor(affordable ? kit::colors::Text : kit::colors::Bad);
  upgradeMaterialText_->SetText(known ? BuildingRequirementText(next) : "");
  markMaterialsButton_->Object().SetActive(NextLevelNeedsItems(context_.buildingId));
}

// Without an ad offer the paid button fills the row, from 44 to 1036. With one, the ad button
// takes 44 to 444 and the paid button 460 to 1036, which leaves a gap of 16 and the same right
// edge. The reason filled in by the checks isn't shown here; it is fetched again when a button is
// clicked.
void BuildingCollectionPanel::RefreshUpgradeButtons() {
  const BuildingManager& buildings = BuildingManager::Require();
  const std::string& id = context_.buildingId;
  const bool hasNext = buildings.TryGetNextLevelConfig(id);
  const bool atLastLevel = !hasNext && buildings.TryGetDefinition(id);
  const AdRewardOffer offer = BuildingAdOffer(id);
  // The ad is offered only for a building that has a next level and that the manager counts among
  // the lowest.
  const bool withAd = hasNext && buildings.IsLowestLevelBuilding(id) && IRewardedAds::CanOffer(offer);
  std::string reason;
  RectOf(upgradeButton_->Object())
      .SetPlace(RectTransform::At(withAd ? 460 : 44, 1732, withAd ? 576 : 992, 124));
  // An unknown building has no next level either, but it keeps the normal text and sign instead of
  // claiming to be complete.
  kit::SetButtonText(*upgradeButton_, atLastLevel ? "已满级" : "升级");
  upgradeButton_->Object().FindDescendant("Sign")->SetActive(!atLastLevel);
  upgradeButton_->SetInteractable(buildings.CanUpgrade(id, reason));

  adUpgradeButton_->Object().SetActive(withAd);
  if (!withAd) return;
  // Current() is used only past the return above, where CanOffer has accepted the offer. While the
  // ad is pending, the button stays visible but can't be pressed again.
  const bool pending = IRewardedAds::Current()->IsPending(offer);
  kit::SetButtonText(*adUpgradeButton_, pending ? offer.claimedButtonText : offer.buttonText);
  adUpgradeButton_->SetInteractable(!pending && buildings.CanUpgradeByAd(id, reason));
}

// Commands.

void BuildingCollectionPanel::SwitchBuilding(int offset) {
  // With three buildings, next from the last one (2 + 1) wraps to 0. A building that isn't in the
  // list counts as index 0, so next leads to 1 and previous to 2. The list must not be empty here;
  // RefreshAll enables the buttons only for two or more buildings.
  const std::vector<BuildingCollectionPanelContext> contexts = NavigableBuildings();
  const auto current =
      std::ranges::find(contexts, context_.buildingId, &BuildingCollectionPanelContext::buildingId);
  const int index = current == contexts.end() ? 0 : int(current - contexts.begin());
  context_ = contexts[size_t(kit::WrapIndex(index + offset, int(contexts.size())))];
  RefreshAll();
}

void BuildingCollectionPanel::MarkMaterials() {
  const int kinds = MarkNextLevelMaterials(context_.buildingId);
  NotificationPanel::Push(fmt::format("已标记下一级升级材料，共{}种。", kinds));
}

// Takes the id as a parameter instead of reading context_, because an ad may finish after the
// player has switched to another building. The reason matters only when this returns false.
bool BuildingCollectionPanel::TryUpgrade(const std::string& buildingId, bool byAd, std::string& reason) {
  if (!TryUpgradeBuilding(buildingId, byAd, reason)) return false;
  kit::PopIn(buildingPicture_->Object());
  return true;
}

void BuildingCollectionPanel::HandleAdUpgradeClicked() {
  std::string reason;
  const AdRewardOffer offer = BuildingAdOffer(context_.buildingId);
  // The building is checked before the ad, so its reason for refusing comes first. If there is no
  // such reason, the message says that no ad is available.
  if (BuildingManager::Require().CanUpgradeByAd(context_.buildingId, reason) &&
      IRewardedAds::CanOffer(offer)) {
    // The callback holds a Ref instead of a bare this, since the panel may be gone by the time the
    // ad ends.
    IRewardedAds::Current()->ShowRewardedAd(offer, [panel = Ref<BuildingCollectionPanel>(this)](
                                                       const AdRewardOffer& shown, AdRewardResult result) {
      if (panel) panel->HandleAdUpgradeCompleted(shown, result);
    });
  } else {
    NotificationPanel::PushRefusal(TrimOr(reason, AdFailureText(AdRewardResult::NotAvailable, "")));
  }
  RefreshAll();
}

// Upgrades the building that the ad was started for: if it was shown for A and the player has
// moved on to B, A gets the level. TryUpgrade can still refuse after a watched ad, and the player
// is then told why.
void BuildingCollectionPanel::HandleAdUpgradeCompleted(const AdRewardOffer& offer, AdRewardResult result) {
  std::string reason;
  if (result != AdRewardResult::Rewarded) {
    NotificationPanel::PushRefusal(AdFailureText(result, "未获得升级"));
  } else if (TryUpgrade(offer.sourceId, true, reason)) {
    // Saved at once, so that a level earned with an ad doesn't depend on a later save.
    SaveManager::Require().SaveCurrent();
    NotificationPanel::Push("建筑广告升级成功");
  } else {
    NotificationPanel::PushRefusal(TrimOr(reason, "建筑广告升级失败"));
  }
  // Runs for each outcome, because the ad button may still show the pending state.
  RefreshAll();
}
