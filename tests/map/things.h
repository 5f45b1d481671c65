/*
 * Builds a drop table step by step, with each added item owned here and listed in the table's
 * pool.
 */
#pragma once
#include <deque>
#include <memory>
#include <string>

#include "items/equipment/charm.h"
#include "items/equipment/equipment_data.h"
#include "map/loot/map_drop_table.h"

// Test items and a drop table of them all, whose rolled rarity the test sets.
struct Things {
  Things() {
    // The table points into this same object, so a Things must stay where it was made.
    table.rarityTierTable = &rarities;
    Rolls(Rarity::Common);
  }

  // One rarity holds the whole weight, so no other can be rolled.
  void Rolls(Rarity rarity) { rarities.tiers = {{1, {{rarity, 100}}}}; }

  template <class T = ItemData>
  T& Add(std::string name, ItemType type, Rarity rarity = Rarity::Common) {
    auto made = std::make_unique<T>();
    T& item = *made;
    item.name = item.itemID = std::move(name);
    item.itemType = type;
    item.rarity = rarity;
    // Only the pointer moves, so item stays valid.
    all.push_back(std::move(made));
    table.itemPool.push_back(&item);
    return item;
  }
  MapDropTypeBucket& Bucket(ItemType type, int weight = 1) {
    table.typeBuckets.push_back({.itemType = type, .typeWeight = weight});
    return table.typeBuckets.back();
  }

  std::deque<std::unique_ptr<ItemData>> all;
  RarityTierTableSO rarities;
  MapDropTableSO table;
};
