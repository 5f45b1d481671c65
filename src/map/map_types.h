#pragma once
#include "engine/data/fields.h"

// The map's shared enums. Node ids and map ids are case-sensitive, except the tutorial's map id.

// At run time only the selected evacuation node is Evac; Hidden and Boss nodes keep their type and all others
// are Normal.
enum class MapNodeType { Normal, Hidden, Evac, Boss };
ENUM_NAMES(MapNodeType, Normal, Hidden, Evac, Boss)

enum class MapNodeActionType { Search, KnownEnemy, RandomEvent, Evacuate, Quest, BeastTrap };
ENUM_NAMES(MapNodeActionType, Search, KnownEnemy, RandomEvent, Evacuate, Quest, BeastTrap)

// A node's exploration state, which selects its colour.
enum class MapNodeVisualState { Locked, Reachable, Current, Visited, Cleared, HiddenUndiscovered };
ENUM_NAMES(MapNodeVisualState, Locked, Reachable, Current, Visited, Cleared, HiddenUndiscovered)

// Special search rooms; each yields one item type.
enum class MapSearchRoomType { None, Ore, BuildingMaterial, Consumable, Armory };
ENUM_NAMES(MapSearchRoomType, None, Ore, BuildingMaterial, Consumable, Armory)
