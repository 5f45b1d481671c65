#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "basics/resources.h"
#include "engine/core/text.h"
#include "items/item_data.h"

// Percent effects take a fraction as their amount. The AddMap effects last until the run ends.
enum class MapEventEffectType {
  ModifyMapTimeSeconds,
  DamageActivePartyByMaxHealthPercent,
  HealActivePartyByMaxHealthPercent,
  RestoreActivePartyManaByMaxManaPercent,
  AddExperienceToActiveParty,
  AddResource,
  RemoveResource,
  GiveItemToBag,
  GiveLevelFitEquipments,
  ReduceActivePartyManaByMaxManaPercent,
  AddMapSearchRevealRadius,
  AddMapSearchLuckTierOffset,
  AddMapMoveSpeedPercent,
  AddMapEscapeCooldownRefreshSpeedPercent,
  GiveMissingBuildingMaterialsForLevel  // the amount is the building level
};
ENUM_NAMES(MapEventEffectType, ModifyMapTimeSeconds, DamageActivePartyByMaxHealthPercent,
           HealActivePartyByMaxHealthPercent, RestoreActivePartyManaByMaxManaPercent,
           AddExperienceToActiveParty, AddResource, RemoveResource, GiveItemToBag, GiveLevelFitEquipments,
           ReduceActivePartyManaByMaxManaPercent, AddMapSearchRevealRadius, AddMapSearchLuckTierOffset,
           AddMapMoveSpeedPercent, AddMapEscapeCooldownRefreshSpeedPercent,
           GiveMissingBuildingMaterialsForLevel)

struct MapEventEffectData {
  MapEventEffectType effectType = MapEventEffectType::ModifyMapTimeSeconds;
  float amount = 0;
  ResourceType resourceType = ResourceType::Gold;
  const ItemData* itemData = nullptr;
  int itemCount = 1;  // of the Give effects

  int ItemCount() const { return std::max(itemCount, 1); }

  FIELDS(effectType, amount, resourceType, itemData, itemCount)
};

struct MapEventOptionData {
  std::string buttonText = "选项";
  std::string resultText;  // the toast; blank: the effects' own texts
  std::vector<MapEventEffectData> effects;
  // Its RemoveResource effects are a price, owed in full. Otherwise they take what the player has.
  bool isPurchase = false;

  FIELDS(buttonText, resultText, effects, isPurchase)
};

// A short story with a choice, placed on a node.
struct MapEventDefinitionSO : Definition {
  std::string eventId = "event_001";
  std::string title = "随机事件";
  std::string description = "事件描述。";
  std::vector<MapEventOptionData> options;

  const std::string& Title() const { return IsBlank(title) ? name : title; }

  FIELDS(eventId, title, description, options)
};

struct MapEventPoolEntry {
  const MapEventDefinitionSO* eventDefinition = nullptr;
  int weight = 1;
  int maxCopiesPerMap = 1;

  int Weight() const { return std::max(weight, 0); }
  int MaxCopiesPerMap() const { return std::max(maxCopiesPerMap, 1); }

  FIELDS(eventDefinition, weight, maxCopiesPerMap)
};

// The events that a map draws from.
struct MapEventPoolSO : Definition {
  std::vector<MapEventPoolEntry> entries;

  FIELDS(entries)
};

// An event on a node. It stays there, resolved, after the choice.
struct MapNodeEventRuntime {
  std::string nodeId, eventId;
  const MapEventDefinitionSO* definition = nullptr;
  bool resolved = false;
  int selectedOptionIndex = -1;
};
