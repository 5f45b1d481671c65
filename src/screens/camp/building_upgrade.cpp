#include "screens/camp/building_upgrade.h"

#include <set>

#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "kit/sound/ui_audio.h"

namespace {

using MaterialIds = std::set<std::string, LessIgnoreCase>;

MaterialIds NextLevelMaterialIds(const std::string& buildingId) {
  MaterialIds ids;
  if (const BuildingLevelConfig* next = BuildingManager::Require().TryGetNextLevelConfig(buildingId))
    for (const BuildingUpgradeMaterialCost& cost : next->materialCosts)
      if (cost.Counts()) ids.insert(cost.item->itemID);
  return ids;
}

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
  const MaterialIds ids = NextLevelMaterialIds(buildingId);
  SetBuildingMarks(buildingId, ids, true);
  return int(ids.size());
}

bool TryUpgradeBuilding(const std::string& buildingId, bool byAd, std::string& reason) {
  BuildingManager& buildings = BuildingManager::Require();
  const MaterialIds ids = NextLevelMaterialIds(buildingId);
  if (!(byAd ? buildings.TryUpgradeByAd(buildingId, reason) : buildings.TryUpgrade(buildingId, reason)))
    return false;
  SetBuildingMarks(buildingId, ids, false);
  UIAudio::PlayJingle("sfx_building_upgraded");
  return true;
}
