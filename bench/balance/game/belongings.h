#pragma once
#include <vector>

#include "characters/character_runtime.h"
#include "inventory/inventory_manager.h"
#include "items/consumable_data.h"
#include "map/quests/map_quest_definition.h"

struct BuildingLevelConfig;
struct MapProfile;

// How the player values, packs and uses items, in the camp and on a run.

int64_t Gold();
std::vector<ItemPtr> ItemsIn(const GridList& grids);
std::vector<ItemPtr> Stored(ItemType type);  // in the warehouse
GridList Bags();

// Plans.
bool HasFullParty();                        // until then the player saves for heroes alone
const CharacterStatTemplateSO* NextHero();  // null when all are recruited
const BuildingLevelConfig* NextHouse();     // null while the next hero needs none
// Units that the next level of every building needs beyond those in the warehouse; negative: a surplus.
int MissingForBuildings(const ItemData& material);
bool IsMissingForHouse(const ItemData& item);
// The accepted quests of `map`, or of all maps when null, whose items haven't been handed in.
QuestDefinitionList OpenQuests(const MapProfile* map = nullptr);
// The cheapest of `items` that would pay the quest; fewer when they don't suffice.
std::vector<ItemPtr> PaymentFor(const MapQuestDefinitionSO& quest, std::vector<ItemPtr> items);

// Medicine.
float EffectOf(const ItemRuntime& item, ConsumableEffectType type);  // 0 for anything else
bool IsMedicine(const ItemRuntime& item);
float StockOf(ConsumableEffectType type);  // the sum of that effect in the warehouse
// Revives, heals and restores mana from `grids`, where little of the effect is wasted. Returns the units
// used.
int Treat(const CharacterList& party, const GridList& grids);

// Gear.
bool Prefers(CharacterRuntime& hero, const EquipItemPtr& piece);  // to what is worn
bool WouldWear(CharacterRuntime& hero, const ItemPtr& item);      // preferred, and not too high
// Puts on a piece that lies in a grid. False when `stow` finds no space for the worn one; else fills
// `takenOff`.
bool TryWear(CharacterRuntime& hero, const ItemPtr& item, bool (*stow)(const ItemPtr&), ItemPtr& takenOff);

// Into the bags. When they are full, less valuable items are left behind for it.
void Pack(const ItemPtr& item);
bool PackGear(const ItemPtr& item);  // the same for a change of gear, which is worth more than its price
bool IsInBag(const ItemPtr& item);
