#pragma once
#include "basics/character_types.h"
#include "engine/core/name.h"

// Requests and results of hits and heals. Rates and percents are fractions.

struct DamageInfo {
  float baseDamage = 0;
  DamageType type = DamageType::Physical;  // True skips dodge and resistance
  bool canCrit = false;
  bool forceCritical = false;  // needs canCrit
  float critChance = 0;
  float critMultiplier = 0;
  float targetBonusDodgeRate = 0;
  float targetDodgeRateCapBonus = 0;
  float ignoreDodgeRatePercent = 0;
  // Above 0, a successful dodge doesn't avoid the hit: it lands with this factor.
  float dodgeTriggeredDamageMultiplier = 0;
  float ignorePhysicalResistPercent = 0;
  float ignoreMagicalResistPercent = 0;
  bool isReflectedDamage = false;
  bool isSharedDamage = false;  // a guardian's share of another's hit
  float finalDamageReductionPercent = 0;
  bool suppressCataclysm = false;
  DamageSourceKind sourceKind = DamageSourceKind::Normal;
  CataclysmType cataclysmType = CataclysmType::None;
  bool hasSourceSide = false;
  BattleSide sourceSide = BattleSide::Player;
  CharacterPtr sourceRuntime;  // the attacker, if any
  Name sourceId;
  Name skillId;
  int skillCastId = 0;  // 0: belongs to no cast
  bool isPrimarySkill = false;
  // Hits of one event share a number and apply cataclysm stacks once; 0 for none.
  int cataclysmEventId = 0;
};

struct DamageRollResult {
  float incomingDamage = 0;
  bool isCritical = false;
  bool isDodged = false;
  bool dodgeTriggered = false;
};

struct DamageResult {
  float incomingDamage = 0;  // as rolled
  float finalDamage = 0;     // after resistance and reductions
  float appliedDamage = 0;   // health really lost
  float appliedResistance = 0;
  DamageType type = DamageType::Physical;
  bool isCritical = false;
  bool isDodged = false;
  bool dodgeTriggered = false;
  bool isBlocked = false;
  bool targetDied = false;
  Name sourceId;

  bool ShouldShowPopup() const { return isDodged || finalDamage > 0; }
  DamagePopupType PopupType() const {
    if (isDodged) return DamagePopupType::Dodge;
    if (finalDamage <= 0) return DamagePopupType::None;
    return isCritical ? DamagePopupType::CriticalDamage : DamagePopupType::NormalDamage;
  }
};

struct HealingInfo {
  float baseHealing = 0;
  CharacterPtr sourceRuntime;  // the healer, if any
  Name sourceId;
  bool excludeFromBattleStatistics = false;
};

struct HealingResult {
  float requestedHealing = 0;
  float modifiedHealing = 0;  // after healing reductions
  float appliedHealing = 0;   // health really gained
  Name sourceId;
};
