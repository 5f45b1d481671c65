#pragma once
#include "items/building_material_data.h"
#include "items/exploration_bonuses.h"

class CharacterRuntime;

// The summed effects of all collected items. Percents are fractions.
struct CollectionBuffSnapshot : ExplorationBonuses {
  // Characters.
  float playerAttackBasePercent = 0, playerIntelligencePercent = 0;
  int playerPhysicalResistFlat = 0, playerMagicResistFlat = 0;
  float playerMaxHealthPercent = 0, playerMaxManaPercent = 0;
  int playerMaxManaFlat = 0;
  float playerDodgeRatePercent = 0, playerAttackSpeedPercent = 0;
  float playerCriticalRatePercent = 0, playerCriticalDamagePercent = 0;

  // Battles and consumables.
  float battleExpPercent = 0;
  float battleVictoryHealthRestorePercent = 0, battleVictoryManaRestorePercent = 0;
  float consumableHealEffectPercent = 0, consumableManaEffectPercent = 0;

  // The camp.
  int equipmentRequiredLevelOffset = 0;
  int warehousePageBonus = 0, bagLevelBonus = 0;
  int blackMarketDailyRefreshBonus = 0;

  void Add(const CollectibleEffectEntry& effect);
  // Replaces the character's collection modifiers; health and mana keep their share of the maximum.
  void ApplyTo(CharacterRuntime& character) const;
};
