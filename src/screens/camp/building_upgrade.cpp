/*
 * Holds the upgrade steps that do not depend on where the player taps: choosing the picture,
 * marking needed items, describing the ad offer and carrying out the upgrade. BuildingManager
 * decides levels and costs, while the marks live in InventoryManager under a source made from the
 * building id. The functions keep no state of their own.
 */
#include "screens/camp/building_upgrade.h"

#include <fmt/format.h>

#include <set>

#include "basics/refusal.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "kit/sound/ui_audio.h"

namespace {

using MaterialIds = std::set<std::string, LessIgnoreCase>;

// A set, so an item listed twice, or with ids that differ only in case, counts once. Empty at the
// last level.
MaterialIds NextLevelMaterialIds(const std::string& buildingId) {
  MaterialIds ids;
  if (const BuildingLevelConfig* next = BuildingManager::Require().TryGetNextLevelConfig(buildingId))
    for (const BuildingUpgradeMaterialCost& cost : next->materialCosts)
      if (cost.Counts()) ids.insert(cost.item->itemID);
  return ids;
}

// The source carries the building id, so setting or clearing here addresses this building's marks
// on an item.
void SetBuildingMarks(const std::string& buildingId, const MaterialIds& ids, bool marked) {
  for (const std::string& id : ids)
    InventoryManager::Require().marks.SetItemMarkSource(
        id, ItemMarks::CreateBuildingItemMarkSource(buildingId), marked);
}

}  // namespace

Picture BuildingPicture(const BuildingDefinitionSO* building, int level) {
  const BuildingLevelConfig* built = building ? building->GetLevelConfig(level) : nullptr;
  return built ? built->levelSprite : "buildings/building-plot";
}

bool NextLevelNeedsItems(const std::string& buildingId) { return !NextLevelMaterialIds(buildingId).empty(); }

int MarkNextLevelMaterials(const std::string& buildingId) {
  // The result counts distinct items, not pieces: costs of 5 and 3 for two items return 2.
  const MaterialIds ids = NextLevelMaterialIds(buildingId);
  SetBuildingMarks(buildingId, ids, true);
  return int(ids.size());
}

AdRewardOffer BuildingAdOffer(const std::string& buildingId) {
  const int level = BuildingManager::Require().GetCurrentLevel(buildingId);
  // The level is part of the id, so B_002 at level 1 gives building_upgrade:B_002:1 and its next
  // level is a separate offer.
  return {.rewardId = fmt::format("building_upgrade:{}:{}", buildingId, level),
          .kind = AdRewardKind::BuildingUpgrade,
          .buttonText = "广告升级",
          .claimedButtonText = "广告中",
          .sourceId = buildingId};
}

bool TryUpgradeBuilding(const std::string& buildingId, bool byAd, std::string& reason) {
  BuildingManager& buildings = BuildingManager::Require();
  const IRewardedAds* ads = IRewardedAds::Current();
  if (!byAd && ads && ads->IsPending(BuildingAdOffer(buildingId)))
    return Refuse(reason, AdFailureText(AdRewardResult::NotReady, ""));
  // Read before upgrading: afterwards the next level is a different one, and the marks to clear
  // could no longer be found.
  const MaterialIds ids = NextLevelMaterialIds(buildingId);
  if (!(byAd ? buildings.TryUpgradeByAd(buildingId, reason) : buildings.TryUpgrade(buildingId, reason)))
    return false;
  SetBuildingMarks(buildingId, ids, false);
  UIAudio::PlayJingle("sfx_building_upgraded");
  return true;
}
