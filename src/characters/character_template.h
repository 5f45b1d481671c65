#pragma once
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "basics/trait_definition.h"
#include "characters/abilities/skill_definition.h"
#include "engine/core/text.h"
#include "engine/data/definitions.h"
#include "items/equipment/equipment_data.h"
#include "items/vehicle_definition.h"

// Experience per level in three bands: two linear, the last exponential.
struct ExperienceCurveSO : Definition {
  int maxLevel = 50;  // 0 or less: no cap
  int earlyEndLevel = 10, earlyBase = 400, earlySlope = 20;
  int midEndLevel = 20, midBase = 1000, midSlope = 100;
  int lateBase = 3000;
  float lateRate = 1.08f;

  int GetExpToNextLevel(int level) const;  // the largest int at the cap

  FIELDS(maxLevel, earlyEndLevel, earlyBase, earlySlope, midEndLevel, midBase, midSlope, lateBase, lateRate)
};

// The growth of a stat's base value per level.
struct StatGrowthConfig {
  StatType statType = StatType::MaxHealth;
  GrowthValueType growthType = GrowthValueType::Flat;
  float value = 1;             // a percent is a fraction of the template's base
  bool useIntegerStep = true;  // whole points only; the rest is carried to the next level

  FIELDS(statType, growthType, value, useIntegerStep)
};

struct PrimarySkillConfig {
  const SkillDefinitionSO* definition = nullptr;
  float manaCost = 0;
  int level = 1;
  bool useSkillLevelManaCost = false;

  SkillResolvedData Resolve() const { return Resolve(level); }
  SkillResolvedData Resolve(int skillLevel) const;  // all zero without a definition

  FIELDS(definition, manaCost, level, useSkillLevelManaCost)
};

struct TeamSkill {
  TeamSkillType type = TeamSkillType::Business;
  float value = 0;

  FIELDS(type, value)
};

// The template of a hero or an enemy.
struct CharacterStatTemplateSO : Definition {
  std::string characterID = "新角色";
  std::string characterName = "新角色";
  Picture characterPortrait;
  CharacterClass classId = CharacterClass::None;

  float baseMaxHealth = 100;
  float baseMaxMana = 50;
  float baseAttack = 10;
  float baseIntelligence = 10;
  float baseAttackInterval = 1;
  float baseAttackSpeedMultiplier = 1;
  float baseSpeed = 5;
  float baseCriticalRate = 0.1f;
  float baseCriticalDamage = 1.5f;
  float baseLifeSteal = 0;
  float baseMagicResist = 0;
  float basePhysicalResist = 0;
  float baseDodgeRate = 0.1f;
  int baseAttackRange = 1;
  int baseMoveRange = 1;

  bool overrideMoveMotion = false;
  float moveDurationPerCell = 0.08f;
  float minMoveDuration = 0.08f;
  float maxMoveDuration = 0.28f;
  bool ignoresHitMotionWhileMoving = false;  // no recoil during a walk

  const EquipmentData* defaultWeapon = nullptr;  // counts while no weapon is worn
  const VehicleDefinitionSO* defaultVehicle = nullptr;
  float baseSkillCastChance = 1;
  BattleTargetPolicy baseTargetPolicy = BattleTargetPolicy::FrontlineFirst;

  float growthScalePer5Levels = 0.2f;
  std::vector<StatGrowthConfig> levelUpGrowths;
  // Growth above level 30 is multiplied; a negative attack or intelligence factor means the power factor.
  float post30PowerGrowthMultiplier = 1.35f;
  float post30AttackGrowthMultiplier = -1;
  float post30IntelligenceGrowthMultiplier = -1;
  float post30ResourceGrowthMultiplier = 1.15f;
  float post30DefenseGrowthMultiplier = 0.75f;
  float post30PercentGrowthMultiplier = 0.25f;
  const ExperienceCurveSO* experienceCurve = nullptr;

  PrimarySkillConfig primarySkillConfig;
  std::vector<TeamSkill> teamSkills;

  bool isHeroSummon = false;  // neither a hero nor an enemy
  bool isRecruitable = false;
  int recruitCostGold = 0;
  std::string recruitRequiredBuildingId;
  int recruitRequiredBuildingLevel = 0;
  int recruitSortOrder = 0;
  std::string recruitDescription;

  std::vector<const CharacterTraitDefinitionSO*> characterTraits;

  std::string sourceCharacterID;  // the hero that an enemy was derived from
  EnemyRank enemyRank = EnemyRank::Normal;
  std::vector<EnemyTag> enemyTags;
  float enemySpawnWeight = 1;
  int enemyRewardExp = 10;

  const std::string& DisplayName() const { return IsBlank(characterName) ? characterID : characterName; }
  // The base of the stat that this type selects.
  float GetBaseValue(StatType type) const;

  FIELDS(characterID, characterName, characterPortrait, classId, baseMaxHealth, baseMaxMana, baseAttack,
         baseIntelligence, baseAttackInterval, baseAttackSpeedMultiplier, baseSpeed, baseCriticalRate,
         baseCriticalDamage, baseLifeSteal, baseMagicResist, basePhysicalResist, baseDodgeRate,
         baseAttackRange, baseMoveRange, overrideMoveMotion, moveDurationPerCell, minMoveDuration,
         maxMoveDuration, ignoresHitMotionWhileMoving, defaultWeapon, defaultVehicle, baseSkillCastChance,
         baseTargetPolicy, growthScalePer5Levels, levelUpGrowths, post30PowerGrowthMultiplier,
         post30AttackGrowthMultiplier, post30IntelligenceGrowthMultiplier, post30ResourceGrowthMultiplier,
         post30DefenseGrowthMultiplier, post30PercentGrowthMultiplier, experienceCurve, primarySkillConfig,
         teamSkills, isHeroSummon, isRecruitable, recruitCostGold, recruitRequiredBuildingId,
         recruitRequiredBuildingLevel, recruitSortOrder, recruitDescription, characterTraits,
         sourceCharacterID, enemyRank, enemyTags, enemySpawnWeight, enemyRewardExp)
};
