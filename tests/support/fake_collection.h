/*
 * Stands in for the collection in tests that need the interface but no bonuses. The constructor
 * provides the object, so declaring one is enough for code that looks the interface up.
 */
#pragma once
#include <string_view>

#include "items/collection_bonuses.h"

// An empty collection without bonuses, provided while it exists. Tests override what they need.
struct FakeCollection : ICollectionBonuses {
  FakeCollection() { Provide(); }

  bool IsCollected(std::string_view) const override { return false; }
  // Follows an overridden IsCollected: a collected item has level 1, any other 0.
  int GetCollectionLevel(std::string_view itemID) const override { return IsCollected(itemID); }
  void ReapplyCurrentBuffToPlayers() override {}
  float BattleExpPercent() const override { return 0; }
  float BattleVictoryHealthRestorePercent() const override { return 0; }
  float BattleVictoryManaRestorePercent() const override { return 0; }
  int BagLevelBonus() const override { return 0; }
  int WarehousePageBonus(ItemType) const override { return 0; }
  int EquipmentRequiredLevelOffset() const override { return 0; }
  float ConsumableHealEffectPercent() const override { return 0; }
  float ConsumableManaEffectPercent() const override { return 0; }
};
