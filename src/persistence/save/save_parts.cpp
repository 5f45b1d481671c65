/*
 * Lists the parts of a save, each a pair of functions that copy one area of the game into the save
 * data and apply it back. Both directions follow the order of Parts, which matters on a load
 * because later parts build on earlier ones: rides need vehicles and characters, and health needs
 * the final maxima. Parts without a capture finish what earlier ones restored. Some managers may
 * be absent and their parts then do nothing, but those checked by HasRequiredManagers must exist
 * before a part runs.
 */
#include "persistence/save/save_parts.h"

#include <algorithm>
#include <set>

#include "battle/battle_manager.h"
#include "characters/player_manager.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "inventory/inventory_manager.h"
#include "map/loot/pickup_rarity_filter.h"
#include "map/map_services.h"
#include "persistence/save/inventory_save.h"
#include "persistence/save/market_save.h"
#include "persistence/save/save_manager.h"
#include "persistence/save/tutorial_progress.h"

namespace {

// Three holders write into the one progress record, and the parts for battle speed, tutorial and
// pickup filter add to it later. A part must therefore set its own fields and not replace the
// whole record.
void CaptureProgress(GameSaveData& data) {
  SaveManager& saves = SaveManager::Require();
  saves.Progress().Capture(data.progress);
  saves.DailyBoss().Capture(data.progress);
  saves.rewardedAds.Capture(data.progress);
}
void ApplyProgress(const GameSaveData& data, const SaveRestorer&) {
  SaveManager& saves = SaveManager::Require();
  saves.Progress().Restore(data.progress);
  saves.DailyBoss().Restore(data.progress);
  saves.rewardedAds.Restore(data.progress);
}

void CaptureBattleSpeed(GameSaveData& data) {
  // Without a battle manager the field keeps the value it had in the new record.
  if (const BattleManager* battle = BattleManager::Instance())
    data.progress.battleSpeedLevel = battle->BattleSpeedLevel();
}
void ApplyBattleSpeed(const GameSaveData& data, const SaveRestorer&) {
  if (BattleManager* battle = BattleManager::Instance())
    battle->SetBattleSpeedLevel(data.progress.battleSpeedLevel);
}

void CaptureTutorial(GameSaveData& data) {
  if (const ITutorialProgress* tutorial = ITutorialProgress::Current()) tutorial->FillProgress(data.progress);
}
void ApplyTutorial(const GameSaveData& data, const SaveRestorer&) {
  if (ITutorialProgress* tutorial = ITutorialProgress::Current()) tutorial->LoadProgress(data.progress);
}
// Separate from ApplyTutorial so that it can run later, when resources, buildings, characters and
// rides are in place.
void ReevaluateTutorial(const GameSaveData&, const SaveRestorer&) {
  if (ITutorialProgress* tutorial = ITutorialProgress::Current()) tutorial->ReevaluateProgress();
}

void CaptureResources(GameSaveData& data) {
  for (ResourceType type : AllResourceTypes)
    data.resources.push_back({type, ResourceService::Require().Get(type)});
}

// An unlisted type is 0; the last entry of a repeated type wins.
void ApplyResources(const GameSaveData& data, const SaveRestorer&) {
  // Indexed by the enum's value, so the values in AllResourceTypes must run from 0 to one less
  // than their number. A type from the save is looked up before it serves as an index; an unknown
  // one is passed over.
  std::array<int64_t, AllResourceTypes.size()> amounts{};
  for (const ResourceSaveData& resource : data.resources)
    if (std::ranges::find(AllResourceTypes, resource.type) != AllResourceTypes.end())
      amounts[size_t(resource.type)] = resource.amount;
  // Every type is set, including those the save doesn't list, so no amount from before the load
  // remains.
  for (ResourceType type : AllResourceTypes) ResourceService::Require().Set(type, amounts[size_t(type)]);
}

void CaptureBuildings(GameSaveData& data) {
  data.buildings = BuildingManager::Require().GetRuntimeStatesSnapshot();
}
void ApplyBuildings(const GameSaveData& data, const SaveRestorer&) {
  BuildingManager::Require().LoadRuntimeStates(data.buildings);
}

void CaptureVehicles(GameSaveData& data) {
  if (const auto* vehicles = VehicleInventoryManager::Instance()) data.vehicles = vehicles->CaptureSaveData();
}
void ApplyVehicles(const GameSaveData& data, const SaveRestorer& restorer) {
  auto* vehicles = VehicleInventoryManager::Instance();
  if (!vehicles) return;
  vehicles->LoadFromSaveData(data.vehicles);
  // With 12 vehicles saved and 10 owned after the load, lost is 2 and the load counts as partial;
  // 0 reports nothing. The subtraction is unsigned, so it relies on the load never adding
  // vehicles.
  if (const size_t lost = data.vehicles.ownedVehicles.size() - vehicles->OwnedVehicles().size())
    restorer.Skip("Vehicles without an id or beyond the limit: {}", lost);
}

void CaptureTools(GameSaveData& data) {
  if (const auto* tools = ToolResourceManager::Instance()) data.tools = tools->CreateSaveSnapshot();
}
void ApplyTools(const GameSaveData& data, const SaveRestorer&) {
  // The manager is created only if there are tools to restore. One that exists is given an empty
  // list too, so that it follows the save.
  if (ToolResourceManager::HasInstance() || !data.tools.empty())
    ToolResourceManager::EnsureInstance().LoadFromSaveData(data.tools);
}

void CaptureFullHealth(const CharacterRuntime& character, CharacterSaveData& saved) {
  saved.currentHealth = character.Stats().maxHealth.GetValue();
  saved.currentMana = character.Stats().maxMana.GetValue();
  saved.isAlive = true;
  saved.recoveryState = CharacterRecoveryState::Normal;
}

void CaptureCharacters(GameSaveData& data) {
  const PlayerManager& players = PlayerManager::Require();
  // A run can't be continued from a save, so its wounds and substitutes aren't saved either.
  const IEndlessFighters* run = IEndlessFighters::Current();
  // Roster, party and formation are taken from the same lineup, so a save made during a run
  // doesn't mix the two states.
  const Lineup lineup = run ? run->LineupAfterRun() : players.CurrentLineup();
  for (const CharacterPtr& character : lineup.roster) {
    data.characters.push_back(CaptureCharacter(*character));
    // Changes the saved entry only; the character in the run keeps its wounds.
    if (run) CaptureFullHealth(*character, data.characters.back());
  }
  // The size comes from the player manager even during a run. The empty third field is filled by
  // the loop below.
  data.activeParty = {players.ActivePartySize(), lineup.partyIds, {}};
  for (const BattleFormationEntry& entry : lineup.formation.PlayerEntries())
    data.activeParty.playerFormationEntries.push_back(
        {entry.characterId, entry.gridPosition.x, entry.gridPosition.y});
}

void ApplyCharacters(const GameSaveData& data, const SaveRestorer& restorer) {
  CharacterList characters;
  std::set<std::string> ids;
  for (const CharacterSaveData& saved : data.characters) {
    const CharacterPtr character = restorer.BuildCharacterRuntime(saved);
    if (!character) continue;
    // The first entry of an id wins. A second one is reported, which makes the load partial and so
    // has the file copied before it is replaced.
    if (ids.insert(character->CharacterId()).second)
      characters.push_back(character);
    else
      restorer.Skip("Duplicate character: {}", saved.characterId);
  }
  BattleFormationLayout formation;
  for (const PlayerFormationEntrySaveData& entry : data.activeParty.playerFormationEntries)
    formation.SetPlayerPosition(entry.characterId, {entry.column, entry.row});
  PlayerManager& players = PlayerManager::Require();
  players.LoadOwnedCharactersFromSave(std::move(characters), data.activeParty.activePartySize,
                                      data.activeParty.activePartyCharacterIds);
  // Follows the roster, because the formation refers to characters by their ids.
  players.LoadSavedPlayerFormationFromSave(formation);
}

// Each vehicle names its rider; one whose rider isn't owned becomes idle.
void ApplyRides(const GameSaveData&, const SaveRestorer&) {
  auto* vehicles = VehicleInventoryManager::Instance();
  if (!vehicles) return;
  std::string ignored;
  // Loops over a copy of the list, so that equipping can't disturb the iteration if it changes the
  // manager's own list.
  for (const VehiclePtr& vehicle : VehicleList(vehicles->OwnedVehicles())) {
    if (!vehicle->IsEquipped()) continue;
    if (const CharacterPtr rider =
            PlayerManager::Require().GetRuntimeByCharacterId(vehicle->equippedCharacterId))
      vehicles->TryEquipVehicle(vehicle->instanceId, rider.get(), ignored);
    else
      vehicle->equippedCharacterId.clear();
  }
}

// Vehicles and collections raise the maxima after the characters are restored, so health and mana are set
// again here.
void ApplyHealthAndMana(const GameSaveData& data, const SaveRestorer&) {
  std::set<CharacterPtr> restored;  // of a repeated character the first entry counts
  for (const CharacterSaveData& saved : data.characters) {
    const CharacterPtr character = PlayerManager::Require().GetRuntimeByCharacterId(saved.characterId);
    // Characters that aren't alive keep what ApplyCharacters gave them. The insertion is tested
    // last, so the set holds only characters whose values are set here.
    if (!character || !character->IsAlive() || !restored.insert(character).second) continue;
    CharacterStats& stats = character->Stats();
    // A saved health of 120 under a maximum of 100 becomes 100, while 90 stays 90. There is no
    // lower bound: health of zero or less is left for RepairZeroHealthCharactersOnLoad, which runs
    // after all parts.
    stats.currentHealth = std::min(saved.currentHealth, stats.maxHealth.GetValue());
    // Mana is held to at least 0 as well. The clamp requires a maximum that isn't negative.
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

// Applied in this order.
constexpr SavePart Parts[] = {
    {CaptureProgress, ApplyProgress},  // before the characters: the phase caps their levels
    {CaptureBattleSpeed, ApplyBattleSpeed},
    {CaptureTutorial, ApplyTutorial},
    {CaptureResources, ApplyResources},
    {CaptureBuildings, ApplyBuildings},
    {CaptureVehicles, ApplyVehicles},
    {CaptureTools, ApplyTools},
    {CaptureCharacters, ApplyCharacters},
    {nullptr, ApplyRides},
    {nullptr, ReevaluateTutorial},
    {CaptureCollections, ApplyCollections},
    // After the collections: the saved refresh count includes their bonus.
    {CaptureBlackMarket, ApplyBlackMarket},
    {nullptr, ApplyHealthAndMana},
    // After buildings, roster and collections, which determine the bag's size.
    {CaptureInventory, ApplyInventory},
    {CapturePickupFilter, ApplyPickupFilter},
};

}  // namespace

// Parts lives as long as the program, so the span can be kept.
std::span<const SavePart> SaveParts() { return Parts; }

// These managers are needed throughout a save or load, and parts reach them through Require
// without a test of their own. A manager whose part copes with its absence doesn't belong here, or
// saving would stop wherever it is missing.
bool HasRequiredManagers() {
  return ResourceService::HasInstance() && PlayerManager::HasInstance() && InventoryManager::HasInstance() &&
         BuildingManager::HasInstance();
}
