#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "basics/game_progress.h"
#include "items/item_data.h"

enum class MapQuestRequirementType {
  SpecificItem,  // any crystals, when the item is a crystal
  EquipmentFilter,
  CollectibleItemCount,
  PrerequisiteQuestBossesDefeated,
  MapSessionItemCount,  // items that the quest places in the map's loot
  None,
  Gold,
  ClearedNodes
};
ENUM_NAMES(MapQuestRequirementType, SpecificItem, EquipmentFilter, CollectibleItemCount,
           PrerequisiteQuestBossesDefeated, MapSessionItemCount, None, Gold, ClearedNodes)

// What a quest asks for. Its type selects the fields that apply.
struct MapQuestRequirementData {
  MapQuestRequirementType requirementType = MapQuestRequirementType::SpecificItem;
  const ItemData* itemData = nullptr;
  int itemCount = 1;
  ItemSubType equipmentSubType = ItemSubType::Bag;  // None: any
  int maxEffectiveRequiredLevel = 10;               // 0 or less switches a limit off
  float minimumMaxMana = 0, minimumDefense = 0;
  std::string prerequisiteQuestSummary;
  std::vector<std::string> prerequisiteQuestIds;
  int mapSessionItemSpawnCount = 1;
  int goldAmount = 0;
  std::string clearedNodesSummary;
  std::vector<std::string> clearedNodeIds;

  int ItemCount() const { return std::max(itemCount, 1); }
  int MapSessionItemSpawnCount() const { return std::max(mapSessionItemSpawnCount, ItemCount()); }
  int GoldAmount() const { return std::max(goldAmount, 0); }
  // The item that exists only on the quest's map, or null.
  const ItemData* MapSessionItem() const {
    return requirementType == MapQuestRequirementType::MapSessionItemCount ? itemData : nullptr;
  }

  FIELDS(requirementType, itemData, itemCount, equipmentSubType, maxEffectiveRequiredLevel, minimumMaxMana,
         minimumDefense, prerequisiteQuestSummary, prerequisiteQuestIds, mapSessionItemSpawnCount, goldAmount,
         clearedNodesSummary, clearedNodeIds)
};

// An errand offered by an NPC on a map, optionally ending in a boss. Read a field through the method of the
// same name where there is one: it trims the text and replaces a blank one.
struct MapQuestDefinitionSO : Definition {
  std::string questId = "quest_001";  // saves hold it, so never change it
  std::string questTitle = "委托";
  std::string npcName = "陌生人";
  std::string offerDescription = "我需要你帮我找一样东西。";
  std::string acceptedDescription = "还没找到我要的东西吗？";
  std::string completedDescription = "就是这个。你最好做好准备。";
  std::string completedSummary;  // in the quest log; blank: the reagent upgrade it unlocked
  MapQuestRequirementData requirement;
  std::vector<std::string> npcNodeCandidates;  // each run picks one

  std::string bossNodeId, bossSquadId;
  std::string bossButtonText = "首领";
  bool bossUnlocksOnAccept = false;  // otherwise on submission

  // The quest is offered once all of these have reached the state.
  std::vector<std::string> unlockPrerequisiteQuestIds;
  MapQuestProgressState unlockRequiredState = MapQuestProgressState::BossDefeated;

  std::string QuestId() const;
  std::string QuestTitle() const;
  std::string NpcName() const;
  std::string BossButtonText() const;
  bool HasQuestBossReward() const;
  MapQuestProgressState ProgressState() const { return IQuestProgress::StateOf(QuestId()); }

  FIELDS(questId, questTitle, npcName, offerDescription, acceptedDescription, completedDescription,
         completedSummary, requirement, npcNodeCandidates, bossNodeId, bossSquadId, bossButtonText,
         bossUnlocksOnAccept, unlockPrerequisiteQuestIds, unlockRequiredState)
};
using QuestDefinitionList = std::vector<const MapQuestDefinitionSO*>;
