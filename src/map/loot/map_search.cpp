/*
 * Creates, stores and shows the loot found on a run's nodes. An action is turned into a string
 * key, and GetOrCreateSearchRecord finds the record under that key in run.searchLootByActionKey or
 * rolls it once through RollRecordDrops. The record pairs a grid holding the items with a list of
 * entries, and SyncSearchEntryPickedFlags brings the entries in line with the grid whenever it
 * matters. Special search rooms are assigned here too, and live in the run alongside the records.
 */
#include "map/loot/map_search.h"

#include <algorithm>

#include "characters/character_runtime.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "inventory/inventory_manager.h"
#include "items/exploration_bonuses.h"
#include "map/endless/endless_rewards.h"
#include "map/map_party.h"
#include "map/map_services.h"
#include "map/quests/quest_pickups.h"

namespace {

// Sets encounter loot keys apart from plain searches. BuildSearchActionKey writes it and
// TryExtractEncounterLootEncounterId looks for it, so both must use the same text.
constexpr std::string_view EncounterLootMarker = "|encounterLoot|";
constexpr Vec2Int DefaultLootGridSize{8, 6};

// An item that doesn't fit the grid is discarded.
void AddToRecord(MapSearchLootRecordRuntime& record, const ItemPtr& item, std::string entryId) {
  // The grid comes first, so an entry is made only for an item that has a place.
  if (!record.gridData->TryAddItem(item)) return;
  record.entries.push_back({std::move(entryId), item->Data(), item});
  // New content makes the search count as unopened, which HasSearchActionOpened then reports.
  record.openedOnce = false;
}

}  // namespace

// Opening.

bool MapSearch::HandleSearchAction(std::string_view nodeId, const MapNodeActionConfig& action) {
  if (run_.isResolvingResult) return false;
  IMapSearchLootPanel* panel = IMapSearchLootPanel::Current();
  // Checked before the record is fetched, so a missing panel doesn't cause loot to be rolled.
  if (!panel) {
    if (settings_.verboseLog)
      Log::Warning("MapController", "Search clicked but searchLootPanel is not assigned.");
    return false;
  }
  const SearchRecordPtr record = GetOrCreateSearchRecord(BuildSearchActionKey(run_, nodeId, action), nodeId);
  // Items may have left the grid since the last sync, so the flags are refreshed before the
  // entries are handed to the panel.
  SyncSearchEntryPickedFlags(*record);
  record->openedOnce = true;
  record->isOpen = true;
  // The callbacks hold the record by shared pointer, so it survives ClearSearchLootSession while
  // the panel is open. The reveal is skipped only after it has once run to its end; one that was
  // cut short plays again.
  panel->ShowDrops({.entries = record->entries,
                    .gridData = record->gridData,
                    .skipRevealAnimation = record->revealedOnce,
                    .onRevealFinished = [record] { record->revealedOnce = true; },
                    .onPanelClosed =
                        [record, pickups = run_.mapQuestSessionPickups] {
                          // The flags are synced before the quest pickups are marked, so that step
                          // sees what was really taken.
                          record->isOpen = false;
                          SyncSearchEntryPickedFlags(*record);
                          QuestPickups::MarkMapQuestSessionPickupsCollected(pickups, *record);
                        }});
  return true;
}

// Otherwise the node would look emptied after the battle.
void MapSearch::InterruptLooting() {
  for (const auto& [key, record] : run_.searchLootByActionKey) {
    // Closing the panel clears isOpen, so this has to run before the panel closes or the record
    // would be passed over.
    if (!record->isOpen) continue;
    SyncSearchEntryPickedFlags(*record);
    // With 3 entries and 2 picked the search counts as unopened again. A record without entries
    // stays opened, as all_of is true for an empty list.
    record->openedOnce = std::ranges::all_of(record->entries, &MapSearchLootEntryRuntime::picked);
  }
}

bool MapSearch::OpenEncounterLoot(std::string_view encounterId) {
  const EncounterPtr encounter = encounters_.TryGetEncounter(encounterId);
  if (!encounter || !encounter->cleared) return false;
  return HandleSearchAction(encounter->nodeId, MapNodeActionConfig::EncounterLoot(encounter->encounterId));
}

bool MapSearch::TryAppendRuntimeToNodeSearchLoot(std::string_view nodeId, const ItemPtr& item) {
  if (!item || !item->Data()) return false;
  const std::string node(IsBlank(nodeId) ? run_.currentNodeId : nodeId);
  if (!run_.graph.Contains(node)) return false;
  // The default action has a blank payload, so this key is the one the node's ordinary search uses
  // and the item shows up there.
  const std::string key = BuildSearchActionKey(run_, node, BuildDefaultSearchActionConfig(run_));
  // If the node hasn't been searched yet, this rolls its regular loot now, and the new item joins
  // it.
  MapSearchLootRecordRuntime& record = *GetOrCreateSearchRecord(key, node);
  // AddToRecord doesn't report a failure, so the entry count shows whether the item fitted. The
  // same count numbers the entry: with 3 entries present, the id ends in "|event|3".
  const size_t before = record.entries.size();
  AddToRecord(record, item, fmt::format("{}|event|{}", key, before));
  return record.entries.size() > before;
}

void MapSearch::ClearSearchLootSession() { run_.searchLootByActionKey.clear(); }

// Records and their keys.

SearchRecordPtr MapSearch::GetOrCreateSearchRecord(const std::string& actionKey, std::string_view nodeId) {
  if (IsBlank(actionKey)) return nullptr;
  // Returning the stored record is what keeps a search from being rolled again each time it is
  // opened.
  const auto known = run_.searchLootByActionKey.find(actionKey);
  if (known != run_.searchLootByActionKey.end()) return known->second;

  const SearchDrops::DropList drops = RollRecordDrops(actionKey, nodeId);
  const IMapSearchLootPanel* panel = IMapSearchLootPanel::Current();
  const Vec2Int size = (panel ? panel->TryGetLootGridSize() : std::nullopt).value_or(DefaultLootGridSize);
  auto record = std::make_shared<MapSearchLootRecordRuntime>();
  record->actionKey = actionKey;
  record->gridData = std::make_shared<InventoryGridData>(std::max(size.x, 1), std::max(size.y, 1));
  // Ids use the position in the drop list, so a drop that doesn't fit leaves a gap: of three
  // drops, 0 and 2 may remain.
  for (size_t i = 0; i < drops.size(); ++i)
    if (const ItemPtr item = CreateSearchRuntime(drops[i]))
      AddToRecord(*record, item, fmt::format("{}|item|{}", actionKey, i));
  // Quest pickups belong to the node's searches, not to what an encounter leaves behind. They are
  // added after the drops, which therefore get their places in the grid first.
  if (TryExtractEncounterLootEncounterId(actionKey).empty())
    QuestPickups::AppendAssignedMapQuestPickupsToRecord(run_, *record, nodeId);
  return run_.searchLootByActionKey[actionKey] = record;
}

// An endless boss reward replaces the regular roll, while a normal endless reward only passes its
// plan to it. Luck is read at this moment, so later changes to the party or the modifiers don't
// touch a record already rolled.
SearchDrops::DropList MapSearch::RollRecordDrops(std::string_view actionKey, std::string_view nodeId) const {
  const std::string encounterId = TryExtractEncounterLootEncounterId(actionKey);
  const EncounterPtr encounter = encounters_.TryGetEncounter(encounterId);
  const bool isBoss = MapEncounters::IsBossEncounter(encounter.get());
  const int luck = GetEffectiveSearchLuckTierOffset();
  const SearchDrops roller(run_, settings_);
  const EndlessRewards endless(run_, settings_);
  const bool isEndlessBoss = endless.IsConfiguredEndlessBossReward(nodeId);
  std::optional<SearchDrops::Plan> endlessPlan;
  if (endless.IsConfiguredEndlessNormalReward(nodeId)) endlessPlan = endless.NormalFloorPlan();

  SearchDrops::DropList drops;
  if (isEndlessBoss)
    endless.AppendEndlessBossGuaranteedDrops(drops, luck);
  else
    drops = roller.RollSearchDrops(nodeId, !encounterId.empty(), isBoss, luck, endlessPlan);
  if (endless.IsEndlessEncounterRewardNode(nodeId)) endless.AppendEndlessExclusiveEquipmentDrops(drops);
  // Endless reward nodes stop here, so the encounter, boss and daily challenge bonuses below
  // aren't added to them. A boss elsewhere gets both the encounter bonus and the boss bonus.
  if (isEndlessBoss || endlessPlan) return drops;
  if (encounter) roller.AppendEncounterCollectionBonusDrops(drops, luck);
  if (isBoss) roller.AppendBossEncounterBonusDrops(drops, luck);
  if (encounter) roller.AppendDailyBossChallengeLegendaryDrops(drops, *encounter);
  return drops;
}

bool MapSearch::HasSearchActionOpened(const MapRun& run, std::string_view nodeId,
                                      const MapNodeActionConfig& action) {
  const auto record = run.searchLootByActionKey.find(BuildSearchActionKey(run, nodeId, action));
  return record != run.searchLootByActionKey.end() && record->second->openedOnce;
}

std::string MapSearch::BuildSearchActionKey(const MapRun& run, std::string_view nodeId,
                                            const MapNodeActionConfig& action) {
  // If KeyPrefix gives "P" and the node is "n1", a blank payload gives "P|n1|search" and a payload
  // of "x" gives "P|n1|search|x". An encounter payload loses its prefix and gives
  // "P|n1|encounterLoot|" followed by the encounter's id.
  constexpr std::string_view Prefix = MapNodeActionConfig::EncounterLootPrefix;
  std::string key = run.KeyPrefix();
  key.append("|").append(IsBlank(nodeId) ? "node" : nodeId);
  if (IsBlank(action.payload)) return key + "|search";
  if (action.payload.starts_with(Prefix))
    return key.append(EncounterLootMarker).append(action.payload, Prefix.size());
  return key + "|search|" + action.payload;
}

std::string MapSearch::TryExtractEncounterLootEncounterId(std::string_view actionKey) {
  const size_t marker = actionKey.find(EncounterLootMarker);
  if (marker == std::string_view::npos) return "";
  const std::string_view id = actionKey.substr(marker + EncounterLootMarker.size());
  return IsBlank(id) ? "" : std::string(id);
}

MapNodeActionConfig MapSearch::BuildDefaultSearchActionConfig(const MapRun& run) {
  const bool hasLabel = run.rule && !IsBlank(run.rule->searchButtonText);
  return MapNodeActionConfig::Create(MapNodeActionType::Search,
                                     hasLabel ? run.rule->searchButtonText : "Search", "");
}

ItemPtr MapSearch::CreateSearchRuntime(const ItemData* itemData) {
  return itemData ? InventoryManager::Require().catalogue.CreateRuntimeForDrop(itemData) : nullptr;
}

void MapSearch::SyncSearchEntryPickedFlags(MapSearchLootRecordRuntime& record) {
  // Works in both directions: an item put back into this grid counts as unpicked again. An entry
  // without an item counts as picked.
  for (MapSearchLootEntryRuntime& entry : record.entries)
    entry.picked = !entry.itemRuntime || entry.itemRuntime->Grid() != record.gridData.get();
}

void MapSearch::RemoveRuntimeFromSearchGridData(InventoryGridData& grid, const ItemPtr& item) {
  grid.RemoveItemData(item);
}

void MapSearch::ShuffleNodeIds(std::vector<std::string>& nodeIds) { Random::Shuffle(nodeIds); }

// Search rooms.

void MapSearch::AssignRuntimeSearchRooms() {
  run_.searchRoomTypeByNodeId.clear();
  if (!run_.rule) return;
  // One list serves all the rules, so rules listed earlier get the first choice of nodes and later
  // ones share what is left.
  std::vector<std::string> free;
  for (const MapNodeData* node : run_.graph.Nodes())
    if (!IsBlank(node->nodeId) && node->nodeId != run_.graph.StartNodeId() &&
        run_.graph.GetRuntimeNodeType(node->nodeId) == MapNodeType::Normal)
      free.push_back(node->nodeId);

  for (const MapSpecialSearchRoomSpawnRule& rule : run_.rule->specialSearchRoomSpawnRules) {
    if (rule.roomType == MapSearchRoomType::None) continue;
    // With 4 free nodes and a rule of 1 to 6 rooms, most is 4 and the roll below gives 1 to 4, as
    // its upper bound is exclusive.
    const int most = std::min(rule.MaxCount(), int(free.size()));
    if (most <= 0) continue;
    for (int left = Random::Range(std::min(rule.MinCount(), most), most + 1); left > 0; --left)
      run_.searchRoomTypeByNodeId[Random::Take(free)] = rule.roomType;
  }
}

MapSearchRoomType MapSearch::GetRuntimeSearchRoomType(const MapRun& run, std::string_view nodeId) {
  const auto room = run.searchRoomTypeByNodeId.find(nodeId);
  return room == run.searchRoomTypeByNodeId.end() ? MapSearchRoomType::None : room->second;
}

int MapSearch::GetEffectiveSearchLuckTierOffset() const {
  // The sources simply add up: settings 1, exploration bonus 1, run modifier 0 and two characters
  // with 1 each give an offset of 4.
  int luck = settings_.searchLuckTierOffset + IExplorationBonuses::Get().dropRarityTierOffset +
             run_.modifiers.runtimeSearchLuckTierOffsetBonus;
  for (const CharacterPtr& character : GetCurrentExplorationPartyCharacters(run_))
    if (character) luck += character->GetSearchDropRarityTierOffsetBonus();
  return luck;
}
