#include "persistence/save_parts.h"

#include <algorithm>

#include "characters/player_manager.h"
#include "economy/vehicle_definition.h"
#include "engine/core/text.h"
#include "items/inventory_manager.h"
#include "persistence/inventory_save.h"

namespace {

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

// Progress comes before all of these: the phase caps levels, bought pages size the warehouse. Whoever joins
// keeps the order: resources, buildings, vehicles, tools, characters, rides, tutorial, collections, health
// and mana, inventory. Buildings, roster and collections make the bag as large as it is; what lay in it must
// find its final size.
constexpr SavePart parts[] = {
    {"resources", CaptureResources, ApplyResources},
    {"characters", CaptureCharacters, ApplyCharacters},
    {"rides", nullptr, ApplyRides},
    {"health and mana", nullptr, ApplyHealthAndMana},
    {"inventory", CaptureInventory, ApplyInventory},
};

}  // namespace

std::span<const SavePart> SaveParts() { return parts; }

bool HasRequiredManagers() {
  return ResourceService::HasInstance() && PlayerManager::HasInstance() && InventoryManager::HasInstance();
}
