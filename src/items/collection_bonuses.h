#pragma once
#include "engine/core/event.h"
#include "engine/core/service.h"
#include "items/equip_item_runtime.h"

// What the player's collection gives for good. Percents are fractions.
class ICollectionBonuses : public Service<ICollectionBonuses> {
 public:
  virtual ~ICollectionBonuses() = default;
  Event<> OnCollectionChanged;

  // To battles.
  virtual void ReapplyCurrentBuffToPlayers() = 0;  // the stat bonuses of all owned characters
  virtual float BattleExpPercent() const = 0;
  virtual float BattleVictoryHealthRestorePercent() const = 0;
  virtual float BattleVictoryManaRestorePercent() const = 0;

  // To the inventory.
  virtual int BagLevelBonus() const { return 0; }  // for both bags
  virtual int WarehousePageBonus(ItemType) const { return 0; }
  virtual int EquipmentRequiredLevelOffset() const { return 0; }
};

// The level that a character needs to wear it; 0 for what can't be worn.
int GetEffectiveRequiredLevel(const ItemRuntime& item);
int GetEffectiveRequiredLevel(const ItemData& item);  // of a new piece without affixes
