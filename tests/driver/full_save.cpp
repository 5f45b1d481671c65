/*
 * Brings the running game close to its limits: resources, buildings, heroes, vehicles, items and
 * progress, all through the game's own managers. FillToTheBrim runs the parts in a fixed order,
 * because some build on others: the garage gives its vehicles to the heroes that the roster has
 * just created. Where a refusal would leave a gap, Must turns it into an exception; where refusals
 * are expected, as when trying one reagent after another, they are passed over.
 */
#include "driver/full_save.h"

#include <algorithm>
#include <stdexcept>

#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "economy/market/black_market_manager.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "inventory/inventory_manager.h"
#include "items/equipment/charm.h"
#include "items/equipment/upgrade_stone.h"
#include "map/map_profile.h"
#include "map/quests/map_quest_definition.h"
#include "persistence/save/save_manager.h"

namespace {

void Must(bool done, const std::string& what) {
  if (!done) throw std::runtime_error("filling the save: " + what);
}

// Equipment has every affix slot filled, the forged one with a trait where a stone offers one.
ItemPtr FullestItem(const ItemData* data) {
  const ItemCatalogue& catalogue = InventoryManager::Require().catalogue;
  const ItemPtr item = catalogue.CreateRuntimeFromDefinition(data, true, true);
  // Null for anything that isn't equipment; such an item is returned as it was created, and so is
  // a piece that can't get an extra slot.
  auto* piece = dynamic_cast<EquipItemRuntime*>(item.get());
  std::string reason;
  if (!piece || !piece->TryForgeExtraAffixSlot(reason)) return item;
  // Stops at the first stone with traits that the piece accepts, so one affix at most is added
  // here.
  for (const auto* stone : Definitions::All<UpgradeStoneData>())
    if (!stone->traitPool.empty() && piece->TryAddAffixFromStone(stone, CharacterClass::None, reason)) break;
  return item;
}

void FillBase() {
  for (ResourceType type : AllResourceTypes) ResourceService::Require().Set(type, 9'999'999);
  std::vector<BuildingRuntimeData> buildings;
  // Collects a state at the highest level for each building, then hands them all over in one call.
  for (const auto* building : BuildingManager::Require().GetDefinitionsSnapshot())
    buildings.push_back({building->buildingId, building->MaxLevel()});
  BuildingManager::Require().LoadRuntimeStates(buildings);
  for (const auto* tool : Definitions::All<ToolResourceDefinitionSO>())
    ToolResourceManager::Require().SetQuantity(tool->toolId, 999);
}

void FillCollections() {
  std::vector<CollectedItemRecord> records;
  // A highest level of 0 marks a material that can't be collected.
  for (const auto* item : Definitions::All<BuildingMaterialItemData>())
    if (item->GetCollectibleMaxLevel() > 0) records.push_back({item->itemID, item->GetCollectibleMaxLevel()});
  CollectionBuffService::Require().LoadCollectedItems(records);
}

// `offset` gives each hero other charms and reagents.
void Equip(CharacterRuntime& hero, size_t offset) {
  auto equipment = Definitions::All<EquipmentData>();
  // Sorted from low to high, so in the loop below the last piece of each type overwrites the
  // others and wins. Rarity counts before level: a rarer piece for level 1 beats a more common one
  // for level 50. Between equals the later definition wins, which the stable sort keeps
  // predictable.
  std::ranges::stable_sort(equipment, {},
                           [](auto* data) { return std::pair(data->rarity, data->requiredLevel); });
  std::map<ItemSubType, const EquipmentData*> best;
  for (const EquipmentData* data : equipment) best[data->itemSubType] = data;
  for (const auto& [slot, data] : best) hero.AddEquipment(EquipItemRuntime::From(FullestItem(data)));

  std::string reason;
  const auto charms = Definitions::All<CharacterCharmData>();
  // Goes once around all charms from the offset on: with ten charms and an offset of 3, from 3 to
  // 9 and then 0 to 2. The first charm for an empty slot gets it, and later ones for that slot are
  // skipped.
  for (size_t i = 0; i < charms.size(); ++i)
    if (const auto* charm = charms[(offset + i) % charms.size()]; !hero.GetEquippedCharm(charm->targetSlot))
      Must(hero.TryEquipCharm(FullestItem(charm), reason), "a charm");
  const auto reagents = Definitions::All<ReagentItemData>();
  // Tries every reagent and ignores refusals, which must come once the slots are full. The count
  // afterwards tells whether enough were accepted.
  for (size_t i = 0; i < reagents.size(); ++i)
    hero.TryApplyReagent(reagents[(offset + i) % reagents.size()], reason);
  Must(int(hero.AppliedReagentItemIds().size()) == hero.MaxReagentSlots(), "reagents");
}

void FillRoster() {
  PlayerManager& players = PlayerManager::Require();
  CharacterList heroes;
  for (const auto* source : players.sourcePlayerSOList) {
    const CharacterPtr hero =
        CharacterRuntime::Create(source, source->characterName, 1, 0, 100, source->teamSkills);
    // Created at level 1, then raised to the cap; the loop below lifts the primary skill until an
    // upgrade is refused.
    hero->ResetToLevel(SaveManager::SecondPhaseLevelCap);
    while (hero->TryUpgradePrimarySkillLevel()) continue;
    // The hero isn't in the list yet, so its size is the hero's index: the offsets are 0, 3, 6 and
    // so on.
    Equip(*hero, heroes.size() * 3);
    heroes.push_back(hero);
  }
  // Has to come before the formation, which asks the manager for the ids of the active party. Its
  // members then stand side by side in row 0, from column 0 on.
  players.LoadOwnedCharactersFromSave(heroes, PlayerManager::MaxActivePartySize, {});
  BattleFormationLayout formation;
  int column = 0;
  for (const std::string& id : players.ActivePartyCharacterIds())
    formation.SetPlayerPosition(id, {column++, 0});
  players.SetSavedPlayerFormation(formation);
}

void FillGarage() {
  VehicleInventoryManager& garage = VehicleInventoryManager::Require();
  // Starts from an empty garage, so that i counts the vehicles and also picks the hero for each.
  garage.LoadOwnedVehicles({});
  const auto kinds = Definitions::All<VehicleDefinitionSO>();
  const CharacterList& heroes = PlayerManager::Require().PlayerCharacterList();
  for (size_t i = 0; !garage.IsFull(); ++i) {
    const VehicleDefinitionSO* kind = kinds[i % kinds.size()];
    // The kinds take turns, and the variant moves on after each full round: with four kinds,
    // vehicles 0 to 3 get the first variant and 4 to 7 the second. The remainder starts over for a
    // kind with fewer variants.
    const std::string& variant = kind->variants[i / kinds.size() % kind->variants.size()].variantId;
    const VehiclePtr vehicle = garage.AddVehicle(kind, variant, i < heroes.size() ? 3 : 1);
    // Also keeps the loop from running forever, as a garage that refuses vehicles would never
    // become full.
    Must(vehicle != nullptr, "a vehicle");
    vehicle->isLocked = i % 7 == 0;
    std::string reason;
    // The first vehicles go to the heroes one by one; the rest stay without a rider.
    if (i < heroes.size())
      Must(garage.TryEquipVehicle(vehicle->instanceId, heroes[i].get(), reason), "a ride");
  }
}

// Takes the items of this type in turn, from `next` on, until none of them fits.
void FillGrid(InventoryGridData& grid, ItemType type, size_t& next) {
  auto kinds = InventoryManager::Require().catalogue.GetAllItemDefinitions();
  std::erase_if(kinds, [type](const ItemData* kind) { return kind->itemType != type; });
  // Counts the kinds in a row that found no space. A kind that fits sets it back to 0, so the loop
  // ends only when a whole round has failed. Without any kinds it doesn't run at all, which also
  // avoids a remainder by zero.
  for (size_t misses = 0; misses < kinds.size(); ++next) {
    const ItemData* kind = kinds[next % kinds.size()];
    misses = grid.FindSpaceForObject(kind) ? 0 : misses + 1;
    // The item is created only once its kind has found space.
    if (misses == 0) Must(grid.TryAddItem(FullestItem(kind)), kind->itemID);
  }
}

void FillInventory() {
  InventoryManager& inventory = InventoryManager::Require();
  // Buys the pages first and refreshes the capacities next, so that the grids are filled at their
  // final size.
  for (ItemType type : WarehouseTypes)
    inventory.capacity.purchases.SetPurchasedWarehousePageCount(
        type, WarehousePurchases::MaxWarehousePurchaseCountPerType);
  inventory.RefreshWarehouseCapacity();
  inventory.RefreshBagCapacity();
  inventory.RefreshPortableMedicalBagCapacity();
  // Shared by all the grids, so each goes on with the kinds where the one before stopped, instead
  // of repeating the same first items.
  size_t next = 0;
  for (ItemType type : WarehouseTypes)
    for (const GridPtr& page : inventory.GetInventoryList(type)) FillGrid(*page, type, next);
  for (ItemType type : {ItemType::Equipment, ItemType::Material})
    FillGrid(*inventory.BagInventoryData(), type, next);
  FillGrid(*inventory.PortableMedicalBagData(), ItemType::Consumable, next);
  // FillGrid writes to the grids themselves, so the inventory is told of the changes here, once
  // for each grid.
  for (const GridPtr& grid : inventory.containers.EnumerateAllGrids())
    inventory.NotifyGridDataChanged(grid.get());
  for (const auto* item : Definitions::All<BuildingMaterialItemData>())
    inventory.marks.SetItemMarked(item->itemID, true);
}

void FillProgress() {
  SaveManager& saves = SaveManager::Require();
  for (const auto* quest : Definitions::All<MapQuestDefinitionSO>())
    saves.SetMapQuestProgressState(quest->QuestId(), MapQuestProgressState::BossDefeated);
  // A map without difficulties is skipped, since back() needs at least one; for the others the
  // last one is recorded.
  for (const auto* land : Definitions::All<MapButtonEntry>())
    if (!land->difficulties.empty())
      saves.RecordMapDescSelectedMap(land->mapId, land->difficulties.back().mapId, false);
  saves.TrySetBestExtractedBagValue(987'654);
  saves.TrySetBestEndlessReachedFloor(99, false);
  saves.TrySetLastEndlessStartFloor(41, false);
  saves.DailyBoss().SetDailyBossChallengeLevel(30, 30, false);
  // Records as many views as the last tier asks for, before the reward of the first tier is
  // claimed below.
  for (int i = 0; i < RewardedAdCounters::TierThresholds.back(); ++i) saves.RecordRewardedAdViewed(false);
  saves.RecordRewardedAdSharedOfferClaim(false);
  std::string summary, reason;
  Must(
      saves.rewardedAds.TryClaimRewardedAdDailyReward(RewardedAdCounters::TierThresholds[0], summary, reason),
      "an ad reward");
  BlackMarketManager& market = BlackMarketManager::Require();
  market.RegenerateOffers(true);
  market.NotifyBattleMapEntered();
  Must(market.TryRefresh(reason), "the market");
}

}  // namespace

void FillToTheBrim() {
  SaveManager::Require().UnlockGamePhase(2);
  FillBase();
  FillRoster();
  FillGarage();
  FillCollections();
  // Comes after equipment, rides and collections, so that the heroes are refilled with these in
  // place.
  for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList()) hero->Stats().Refill();
  FillInventory();
  FillProgress();
}
