#pragma once
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/service.h"
#include "items/building_material_data.h"
#include "items/equipment/equip_item_runtime.h"

// Permanent bonuses from the player's collection. Percents are fractions.
class ICollectionBonuses : public Service<ICollectionBonuses> {
 public:
  virtual ~ICollectionBonuses() = default;
  Event<> OnCollectionChanged;
  virtual bool IsCollected(std::string_view itemID) const = 0;
  virtual int GetCollectionLevel(std::string_view itemID) const = 0;  // 0: not collected
  bool IsCollectionMaxLevel(const BuildingMaterialItemData* item) const {
    const int maxLevel = item ? item->GetCollectibleMaxLevel() : 0;
    return maxLevel > 0 && GetCollectionLevel(item->itemID) >= maxLevel;
  }

  // Battle bonuses.
  virtual void ReapplyCurrentBuffToPlayers() = 0;  // the stat bonuses of all owned characters
  virtual float BattleExpPercent() const = 0;
  virtual float BattleVictoryHealthRestorePercent() const = 0;
  virtual float BattleVictoryManaRestorePercent() const = 0;

  // Inventory bonuses.
  virtual int BagLevelBonus() const = 0;  // for both bags
  virtual int WarehousePageBonus(ItemType) const = 0;
  virtual int EquipmentRequiredLevelOffset() const = 0;
  virtual float ConsumableHealEffectPercent() const = 0;
  virtual float ConsumableManaEffectPercent() const = 0;
};

// The level required to equip the item; 0 for non-equipment.
int GetEffectiveRequiredLevel(const ItemRuntime& item);
int GetEffectiveRequiredLevel(const ItemData& item);  // of a new piece without affixes
