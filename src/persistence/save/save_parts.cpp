#include "persistence/save/save_parts.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "characters/player_manager.h"
#include "inventory/inventory_manager.h"
#include "items/vehicle_definition.h"
#include "map/loot/pickup_rarity_filter.h"
#include "persistence/save/inventory_save.h"

namespace {

void CaptureBattleSpeed(GameSaveData& data) {
  if (const BattleManager* battle = BattleManager::Instance())
    data.progress.battleSpeedLevel = battle->BattleSpeedLevel();
}
void ApplyBattleSpeed(const GameSaveData& data, const SaveRestorer&) {
  if (BattleManager* battle = BattleManager::Instance())
    battle->SetBattleSpeedLevel(data.progress.battleSpeedLevel);
}

void CaptureResources(GameSaveData& data) {
  data.resources.clear();
  for (ResourceType type : AllResourceTypes)
    data.resources.push_back({type, ResourceService::Instance()->Get(type)});
}

// A type that isn't listed has nothing; of a repeated one the last entry counts.
void ApplyResources(const GameSaveData& data, const SaveRestorer&) {
  std::array<int64_t, AllResourceTypes.size()> amounts{};
  for (const ResourceSaveData& resource : data.resources)
    if (std::ranges::find(AllResourceTypes, resource.type) != AllResourceTypes.end())
      amounts[size_t(resource.type)] = resource.amount;
  for (ResourceType type : AllResourceTypes) ResourceService::Instance()->Set(type, amounts[size_t(type)]);
}

void CaptureBuildings(GameSaveData& data) {
  data.buildings = BuildingManager::Instance()->GetRuntimeStatesSnapshot();
}
void ApplyBuildings(const GameSaveData& data, const SaveRestorer&) {
  BuildingManager::Instance()->LoadRuntimeStates(data.buildings);
}

void CaptureCharacters(GameSaveData& data) {
  const PlayerManager& players = *PlayerManager::Instance();
  data.characters.clear();
  for (const CharacterPtr& character : players.PlayerCharacterList())
    if (character) data.characters.push_back(CaptureCharacter(*character));
  data.activeParty = {players.ActivePartySize(), players.ActivePartyCharacterIds(), {}};
  BattleFormationLayout formation;
  players.TryGetSavedPlayerFormation(formation);
  for (const BattleFormationEntry& entry : formation.PlayerEntries())
    data.activeParty.playerFormationEntries.push_back(
        {entry.characterId, entry.gridPosition.x, entry.gridPosition.y});
}

void ApplyCharacters(const GameSaveData& data, const SaveRestorer& restorer) {
  CharacterList characters;
  for (const CharacterSaveData& saved : data.characters)
    if (CharacterPtr character = restorer.BuildCharacterRuntime(saved)) characters.push_back(character);
  BattleFormationLayout formation;
  for (const PlayerFormationEntrySaveData& entry : data.activeParty.playerFormationEntries)
    formation.SetPlayerPosition(entry.characterId, {entry.column, entry.row});
  PlayerManager& players = *PlayerManager::Instance();
  players.LoadOwnedCharactersFromSave(std::move(characters), data.activeParty.activePartySize,
                                      data.activeParty.activePartyCharacterIds);
  players.LoadSavedPlayerFormationFromSave(formation);
}

// Vehicles know their riders.
void ApplyRides(const GameSaveData& data, const SaveRestorer&) {
  for (const VehicleRuntimeSaveData& saved : data.vehicles.ownedVehicles) {
    const CharacterPtr rider = PlayerManager::Instance()->GetRuntimeByCharacterId(saved.equippedCharacterId);
    for (const VehicleDatabaseSO* database : Definitions::All<VehicleDatabaseSO>())
      if (const VehicleDefinitionSO* vehicle = database->GetById(saved.vehicleId); rider && vehicle)
        rider->SetVehicleInstance(vehicle, saved.variantId, saved.instanceId, saved.level);
  }
}

// Vehicles and collections raise the maxima after the characters were restored, and health and mana with
// them.
void ApplyHealthAndMana(const GameSaveData& data, const SaveRestorer&) {
  for (const CharacterSaveData& saved : data.characters) {
    const CharacterPtr character = PlayerManager::Instance()->GetRuntimeByCharacterId(saved.characterId);
    if (!character || !character->IsAlive()) continue;
    CharacterStats& stats = character->Stats();
    stats.currentHealth = std::min(saved.currentHealth, stats.maxHealth.GetValue());
    stats.currentMana = std::clamp(saved.currentMana, 0.0f, stats.maxMana.GetValue());
  }
}

void CapturePickupFilter(GameSaveData& data) {
  data.progress.mapSearchLootPickupRarityFilterIndex =
      PickupRarityFilter::GetPersistedPickupRarityFilterIndex();
}
void ApplyPickupFilter(const GameSaveData& data, const SaveRestorer&) {
  PickupRarityFilter::SetPersistedPickupRarityFilterIndex(data.progress.mapSearchLootPickupRarityFilterIndex);
}

// In this order they are applied, and whoever joins keeps it: battle speed, black market, the tutorial's
// state, resources, buildings, vehicles, tools, characters, rides, tutorial, collections, health and mana,
// inventory. The phase, which caps levels, is there before all of them. Buildings, roster and collections
// make the bag as large as it is; what lay in it must find its final size.
constexpr SavePart parts[] = {
    {"battle speed", CaptureBattleSpeed, ApplyBattleSpeed},
    {"resources", CaptureResources, ApplyResources},
    {"buildings", CaptureBuildings, ApplyBuildings},
    {"characters", CaptureCharacters, ApplyCharacters},
    {"rides", nullptr, ApplyRides},
    {"health and mana", nullptr, ApplyHealthAndMana},
    {"inventory", CaptureInventory, ApplyInventory},
    {"pickup filter", CapturePickupFilter, ApplyPickupFilter},
};

}  // namespace

std::span<const SavePart> SaveParts() { return parts; }

bool HasRequiredManagers() {
  return ResourceService::HasInstance() && PlayerManager::HasInstance() && InventoryManager::HasInstance() &&
         BuildingManager::HasInstance();
}
