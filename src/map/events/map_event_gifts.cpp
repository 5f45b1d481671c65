/*
 * Gives the items of map events and returns the text that tells the player about them. A fixed
 * item is created unit by unit and goes to the bag, the warehouse or the node's search loot,
 * whichever takes it first. Equipment and building materials start as a list of candidates, from
 * which StoreGifts draws at random and tries the bag and then the search loot. The texts depend on
 * where the items ended up.
 */
#include "map/events/map_event_gifts.h"

#include <algorithm>
#include <tuple>

#include "characters/character_runtime.h"
#include "economy/building_manager.h"
#include "engine/core/random.h"
#include "inventory/inventory_manager.h"
#include "items/collection_bonuses.h"
#include "items/equipment/equipment_data.h"
#include "items/item_database.h"
#include "map/map_controller.h"

namespace {

using GiftList = std::vector<const ItemData*>;

struct StoredGifts {
  int inBag = 0, inSearch = 0;

  int Total() const { return inBag + inSearch; }
};

// Draws up to `count` candidates without replacement and stores them.
StoredGifts StoreGifts(MapController& map, const std::string& nodeId, GiftList candidates, int count,
                       const char* kind) {
  constexpr const char* Tag = "MapEventEffectExecutor";
  InventoryManager& inventory = InventoryManager::Require();
  StoredGifts stored;
  // A failed store uses up its turn as well, so the loop ends after `count` tries or when the
  // candidates run out.
  for (; count > 0 && !candidates.empty(); --count) {
    const ItemData* gift = Random::Take(candidates);
    const ItemPtr item = inventory.catalogue.CreateRuntimeForDrop(gift);
    const std::string details = fmt::format("nodeId={}, item={}", nodeId, gift->DisplayName());
    // The search loot is the second choice, tried when the bag refuses the item. If both refuse,
    // the item is given up and not counted.
    if (inventory.TryStoreInBag(item)) {
      ++stored.inBag;
      Log::Info(Tag, "{} reward stored in bag. {}", kind, details);
    } else if (map.TryAppendRuntimeToNodeSearchLoot(nodeId, item)) {
      ++stored.inSearch;
      Log::Info(Tag, "{} reward stored in node search. {}", kind, details);
    } else {
      Log::Warning(Tag, "{} reward could not be stored. {}", kind, details);
    }
  }
  return stored;
}

int ResolveActivePartyEquipmentLevel(const CharacterList& party) {
  // Also keeps the division below from dividing by 0.
  if (party.empty()) return 1;
  float sum = 0;
  for (const CharacterPtr& member : party) sum += float(std::max(member->Level(), 1));
  // The average level, rounded: 10, 11 and 14 give 11.67, so 12. A level below 1 counts as 1.
  return RoundToInt(sum / float(party.size()));
}

// The best pieces that can be worn at this level.
GiftList CollectLevelFitEquipments(int level, int count, std::string_view mapId) {
  const int maxLevel = std::min(level, MapEventGifts::LevelFitEquipmentRewardMaxLevel);
  GiftList pieces;
  for (const ItemData* item : InventoryManager::Require().catalogue.GetAllItemDefinitions())
    if (dynamic_cast<const EquipmentData*>(item) && ItemCatalogue::CanDrop(item, mapId) &&
        GetEffectiveRequiredLevel(*item) <= maxLevel)
      pieces.push_back(item);
  // The negated keys sort downwards by required level, rarity and price. The item id breaks ties,
  // so the cut below doesn't depend on the catalogue's order.
  std::ranges::sort(pieces, {}, [](const ItemData* item) {
    return std::tuple(-GetEffectiveRequiredLevel(*item), -int(item->rarity), -item->price,
                      std::string_view(item->itemID));
  });
  // Keeps more pieces than will be given, so that the draw can vary: 1 asks for 4, 2 for 8 and 3
  // for 12. The reserve stops growing there, so 10 still keeps 12, and 20 keeps 20.
  const int kept = std::max(count, 4 * std::min(count, 3));
  // The min matters: resizing beyond the current size would add null pointers.
  pieces.resize(std::min(pieces.size(), size_t(kept)));
  return pieces;
}

// One entry for each unit that an upgrade to `level` costs. With `onlyMissing`, only the units that the
// player lacks for buildings whose next level it is.
GiftList CollectBuildingMaterials(const BuildingManager& buildings, int level, bool onlyMissing) {
  GiftList units;
  for (const BuildingDefinitionSO* building : buildings.GetDefinitionsSnapshot()) {
    const BuildingLevelConfig* config = building->GetLevelConfig(level);
    // For missing units, a building counts when this level is its very next one: level 3 concerns
    // buildings now at level 2.
    if (!config || (onlyMissing && buildings.GetCurrentLevel(building->buildingId) + 1 != level)) continue;
    for (const BuildingUpgradeMaterialCost& cost : config->materialCosts) {
      if (!cost.Counts() || cost.item->itemType != ItemType::BuildingMaterial) continue;
      const int owned = onlyMissing ? InventoryManager::Require().GetItemCount(*cost.item) : 0;
      // A cost of 5 with 2 owned adds the item three times, so a material that is short by more
      // units is likelier to be drawn. The max keeps a surplus from turning into a huge size_t.
      units.insert(units.end(), size_t(std::max(cost.count - owned, 0)), cost.item);
    }
  }
  return units;
}

}  // namespace

std::string MapEventGifts::ExecuteGiveItem(MapController& map, const std::string& nodeId,
                                           const ItemData* item, int count) {
  if (!item) return "";
  InventoryManager& inventory = InventoryManager::Require();
  int stored = 0, inSearch = 0;
  // Each unit finds its own place, so one gift may be split between bag, warehouse and search
  // loot.
  for (int i = 0; i < count; ++i) {
    const ItemPtr gift = inventory.catalogue.CreateRuntimeForDrop(item);
    if (inventory.TryStoreInBag(gift) || inventory.TryStoreInWarehouse(gift))
      ++stored;
    else if (map.TryAppendRuntimeToNodeSearchLoot(nodeId, gift))
      ++inSearch;
  }
  // A message of its own, because most options replace the effects' texts.
  if (inSearch > 0) MapController::PushNotification("背包和仓库放不下，物品已放入搜索");
  // The text counts what was stored, not what was asked for: if one of 3 units fits nowhere, it
  // says x2.
  stored += inSearch;
  if (stored == 0) return "";
  return "获得 " + item->DisplayName() + (stored > 1 ? fmt::format(" x{}", stored) : "");
}

std::string MapEventGifts::ExecuteGiveLevelFitEquipments(MapController& map, const std::string& nodeId,
                                                         int count) {
  const int level = ResolveActivePartyEquipmentLevel(map.GetCurrentExplorationPartyCharacters());
  const GiftList pieces = CollectLevelFitEquipments(level, count, map.CurrentMapId());
  if (pieces.empty()) return "";
  const StoredGifts stored = StoreGifts(map, nodeId, pieces, count, "Equipment");
  // Differs from the empty text above: here there were pieces to give, but no place took one.
  if (stored.Total() == 0) return "背包已满";
  if (stored.inSearch > 0) return stored.inBag > 0 ? "获得装备，部分已放入搜索" : "装备已放入搜索";
  return stored.inBag == 3 ? "获得三件装备" : fmt::format("获得{}件装备", stored.inBag);
}

std::string MapEventGifts::ExecuteGiveMissingBuildingMaterialsForLevel(MapController& map,
                                                                       const std::string& nodeId, int level,
                                                                       int count) {
  const BuildingManager& buildings = BuildingManager::Require();
  // Tries the units the player lacks first. If there are none, the second call lists the full cost
  // of that level for the buildings that have it, whatever the player owns or has built.
  GiftList units = CollectBuildingMaterials(buildings, level, true);
  // Remembered before the list is replaced, because the final text names needed materials
  // differently from others.
  const bool needed = !units.empty();
  if (!needed) units = CollectBuildingMaterials(buildings, level, false);
  if (units.empty()) return "抱歉，没有可提供的材料";
  const StoredGifts stored = StoreGifts(map, nodeId, units, count, "Building material");
  if (stored.Total() == 0) return "背包已满";
  if (stored.inSearch > 0) return stored.Total() < count ? "部分建材已放入搜索" : "建材已放入搜索";
  return fmt::format("获得{}{}", stored.Total(), needed ? "件所需建材" : "件建材");
}
