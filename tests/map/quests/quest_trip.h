/*
 * Sets up the full game with one extra map and quest, and gives the quest tests short calls to
 * enter it, fill the bag, talk to the NPC and look at enemies and loot. The definitions are plain
 * members that a test may change before Enter, or later where the running map should see the
 * change. Accepting and submitting share one helper that turns success and failure into text to
 * compare.
 */
#pragma once
#include "inventory/inventory_manager.h"
#include "map/lands.h"
#include "map/map_controller.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"

// Definitions that must outlive the scene: a map without enemies or loot, and a quest whose NPC is on "npc".
struct QuestContent {
  // The profile points at this object's own land, rule and quest, so a copy would still refer to
  // the original.
  QuestContent() {
    PlaceOf(land, "lair").nodeType = MapNodeType::Boss;
    PlaceOf(land, "exit").nodeType = MapNodeType::Evac;
    profile.mapId = "test";
    profile.mapDefinition = &land;
    profile.actionRule = &rule;
    profile.questDefinition = &quest;
    quest.questId = "errand";
    quest.npcNodeCandidates = {"npc"};
    quest.requirement.requirementType = MapQuestRequirementType::None;
  }
  void GiveBoss() {
    quest.bossNodeId = "lair";
    quest.bossSquadId = "Boss1_Park";
  }

  // b is the fork to exit and lair. Besides the start, npc, a and b are the ordinary nodes.
  MapDefinitionSO land = Land("start-npc npc-a a-b b-exit b-lair");
  MapActionRuleSO rule;
  MapQuestDefinitionSO quest;
  MapProfile profile;
};

// The real game with that map added.
struct QuestTrip : QuestContent, GameRig {
  using State = MapQuestProgressState;

  // Bases are built in order and destroyed in reverse, so the definitions exist before the game
  // and outlast it. The controller holds a pointer to them, which the other order of bases would
  // leave dangling.
  QuestTrip() { map.mapProfiles.push_back(&profile); }

  void Enter(const std::string& mapId = "test") { modes.EnterMap(mapId); }
  const ItemData* Item(const char* id) const { return inventory.FindItemById(id); }
  void Pack(const char* id, int count = 1) {
    const ItemPtr stack = inventory.catalogue.CreateRuntimeFromDefinition(Item(id), false, false);
    stack->SetCount(count);
    EXPECT_TRUE(inventory.TryStoreInBag(stack)) << id;
  }
  std::string Bag() const {
    std::vector<std::string> stacks;
    for (const ItemPtr& item : inventory.BagInventoryData()->Items())
      stacks.push_back(fmt::format("{}:{}", item->Data()->itemID, item->Count()));
    return Join(stacks, " ");
  }
  // Both return the message, after "refused: " when it failed.
  std::string Accept() { return Answer(&MapController::TryAcceptNodeQuest); }
  std::string Submit() { return Answer(&MapController::TrySubmitNodeQuest); }
  MapQuestPanelViewModel Dialog() const {
    MapQuestPanelViewModel dialog;
    EXPECT_TRUE(map.TryGetNodeQuestViewModel("npc", dialog));
    return dialog;
  }
  const EncounterList& EnemiesOn(const char* nodeId) const {
    return map.encounters.GetNodeEncounters(nodeId);
  }
  // The first call for a key rolls the loot and later calls return the same record. The payload
  // tells apart several searches on one node.
  SearchRecordPtr Loot(const std::string& nodeId, const std::string& payload = "") {
    const auto action = MapNodeActionConfig::Create(MapNodeActionType::Search, "", payload);
    return map.search.GetOrCreateSearchRecord(MapSearch::BuildSearchActionKey(map.run, nodeId, action),
                                              nodeId);
  }

  // Initialised after the GameRig base, and in this order, since map is taken from modes.
  BattleModeController& modes = BattleModeController::Require();
  MapController& map = *modes.mapController;
  SaveManager& saves = SaveManager::Require();
  InventoryManager& inventory = InventoryManager::Require();

 private:
  std::string Answer(bool (MapController::*operation)(std::string_view, std::string&)) {
    std::string message;
    const bool done = (map.*operation)("npc", message);
    return done ? message : "refused: " + message;
  }
};

struct QuestTest : testing::Test, QuestTrip {};
