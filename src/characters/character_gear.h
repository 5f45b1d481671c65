#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "items/equipment/equipment_data.h"

class CharacterStats;
class EquipItemRuntime;
class ItemRuntime;

// Adds one permanent modifier per bonus. Does nothing for a blank source id.
void AddModifiersFromBonuses(CharacterStats& stats, const std::vector<ItemStatBonus>& bonuses,
                             const std::string& sourceId, StatModSourceType sourceType);

// Equipment, default weapon, charms and reagents of one character, as sources of stat modifiers. Every change
// keeps health and mana at the same share of their maxima.
class CharacterGear {
 public:
  explicit CharacterGear(CharacterRuntime& owner) : owner_(owner) {}

  const std::vector<std::shared_ptr<EquipItemRuntime>>& Equipments() const { return equipments_; }
  void AddEquipment(const std::shared_ptr<EquipItemRuntime>& equipment);
  void RemoveEquipmentWithSameType(const EquipItemRuntime& equipment);
  bool RefreshEquippedRuntime(const std::shared_ptr<EquipItemRuntime>& equipment);
  const EquipmentData* WornWeapon() const;  // null without one
  // The template's weapon while no other is worn, else null.
  const EquipmentData* ActiveDefaultWeapon() const;
  static std::string DefaultWeaponSourceId(const EquipmentData& weapon);
  void ApplyDefaultWeaponModifiersIfNeeded(bool refill);

  const std::vector<std::shared_ptr<ItemRuntime>>& EquippedCharms() const { return charms_; }
  std::shared_ptr<ItemRuntime> GetEquippedCharm(CharacterCharmSlot slot) const;
  bool TryEquipCharm(const std::shared_ptr<ItemRuntime>& charm, std::string& reason);
  bool TryRemoveCharm(CharacterCharmSlot slot, std::shared_ptr<ItemRuntime>& removedCharm);
  // Sums over the active tiers of the worn sets, refreshed with every change of charms.
  float CharmSetDamageReduction() const { return charmSetDamageReduction_; }
  float CharmCriticalRateCapBonus() const { return charmCriticalRateCapBonus_; }
  float CharmCriticalDamageCapBonus() const { return charmCriticalDamageCapBonus_; }

  int MaxReagentSlots() const;
  const std::vector<std::string>& AppliedReagentItemIds() const { return reagentItemIds_; }
  bool CanApplyReagent(const ReagentItemData* reagent, std::string& reason) const;
  bool TryApplyReagent(const ReagentItemData* reagent, std::string& reason);
  bool TryRemoveAppliedReagentAt(int index, std::string& reason);
  bool CanReplaceAppliedReagentAt(int index, const ReagentItemData* reagent, std::string& reason) const;
  bool TryReplaceAppliedReagentAt(int index, const ReagentItemData* reagent, std::string& reason);
  void RestoreAppliedReagents(const std::vector<std::string>& ids);

  // Steps of a rebuild on fresh stats.
  void AddWornModifiers();  // equipment, then charms
  void DropExcessReagentsAndAddModifiers();

 private:
  void TakeOff(ItemSubType subType);
  void AddModifiers(const EquipItemRuntime& equipment);
  void RefreshCharmBonuses();
  bool HasReagentAt(int index, std::string& reason) const;
  void AddReagentModifier(const ReagentItemData& reagent, size_t slot);
  void AddReagentModifiers();
  void RebuildReagentModifiers();

  CharacterRuntime& owner_;
  std::vector<std::shared_ptr<EquipItemRuntime>> equipments_;  // at most one per subtype
  std::vector<std::shared_ptr<ItemRuntime>> charms_;           // at most one per shape
  std::vector<std::string> reagentItemIds_;                    // by slot
  float charmSetDamageReduction_ = 0;
  float charmCriticalRateCapBonus_ = 0;
  float charmCriticalDamageCapBonus_ = 0;
};
