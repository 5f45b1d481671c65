#pragma once
#include <string>
#include <utility>
#include <vector>

#include "items/item_runtime.h"

// A set's bonuses for a number of distinct shapes. All reached tiers are active at once.
struct CharacterCharmSetTier {
  int requiredPieces = 2;  // 0 or less: never
  float finalDamageReduction = 0;
  float criticalRateCapBonus = 0;
  float criticalDamageCapBonus = 0;
  // For the drones that the wearer's side summons.
  float summonMaxHealthFlatBonus = 0;
  float summonPhysicalResistBonus = 0;
  float summonMagicResistBonus = 0;
  float summonAttackPercentBonus = 0;
  std::vector<ItemStatBonus> statBonuses;

  FIELDS(requiredPieces, finalDamageReduction, criticalRateCapBonus, criticalDamageCapBonus,
         summonMaxHealthFlatBonus, summonPhysicalResistBonus, summonMagicResistBonus,
         summonAttackPercentBonus, statBonuses)
};

struct CharacterCharmSetSO : Definition {
  std::string setId;
  std::string setName;
  std::vector<CharacterCharmSetTier> tiers;

  std::vector<const CharacterCharmSetTier*> GetActiveTiers(int pieceCount) const;

  FIELDS(setId, setName, tiers)
};

// A badge for one of a character's shape slots.
struct CharacterCharmData : ItemData {
  CharacterCharmSlot targetSlot = CharacterCharmSlot::Circle;
  std::vector<ItemStatBonus> statBonuses;
  const CharacterCharmSetSO* charmSet = nullptr;

  CharacterCharmData() { itemType = ItemType::Charm; }

  FIELDS_AFTER(ItemData, targetSlot, statBonuses, charmSet)
};

struct CharacterCharmSummonBonuses {
  float maxHealthFlatBonus = 0, physicalResistBonus = 0, magicResistBonus = 0, attackPercentBonus = 0;

  void Add(const CharacterCharmSummonBonuses& other);
};

// Sums over the sets of worn charms.
namespace CharacterCharmService {

using SetCounts = std::vector<std::pair<const CharacterCharmSetSO*, int>>;  // in the order of the charms
SetCounts CountSets(const std::vector<ItemPtr>& charms);
float GetCumulativeFinalDamageReduction(const std::vector<ItemPtr>& charms);  // 0 to 1
float GetCumulativeCriticalRateCapBonus(const std::vector<ItemPtr>& charms);
float GetCumulativeCriticalDamageCapBonus(const std::vector<ItemPtr>& charms);
CharacterCharmSummonBonuses GetCumulativeSummonBonuses(const std::vector<ItemPtr>& charms);

}  // namespace CharacterCharmService
