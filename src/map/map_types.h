#pragma once
#include "engine/data/fields.h"

// Words that all rooms of the map share. Node ids are compared exactly; so are map ids, except the
// tutorial's.

// As drawn. During a run a node is Evac only when it was drawn as the way out; Hidden and Boss nodes stay
// what they are, all others are Normal.
enum class MapNodeType { Normal, Hidden, Evac, Boss };
ENUM_NAMES(MapNodeType, Normal, Hidden, Evac, Boss)

enum class MapNodeActionType { Search, KnownEnemy, RandomEvent, Evacuate, Quest, BeastTrap };
ENUM_NAMES(MapNodeActionType, Search, KnownEnemy, RandomEvent, Evacuate, Quest, BeastTrap)

// What the party knows of a node.
enum class MapNodeVisualState { Locked, Reachable, Current, Visited, Cleared, HiddenUndiscovered };
ENUM_NAMES(MapNodeVisualState, Locked, Reachable, Current, Visited, Cleared, HiddenUndiscovered)

// Rooms whose searches yield one kind of thing.
enum class MapSearchRoomType { None, Ore, BuildingMaterial, Consumable, Armory };
ENUM_NAMES(MapSearchRoomType, None, Ore, BuildingMaterial, Consumable, Armory)
