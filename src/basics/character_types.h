/*
 * Gives the game rules a common vocabulary of enumerations and shared handles to characters.
 * CharacterRuntime is only declared, so code can pass characters around without its definition. An
 * ENUM_NAMES list follows each enumeration and repeats its values, so a change to one must be made
 * in both. The order matters as well, because the display names of classes and cataclysms are
 * found by numeric value.
 */
#pragma once
#include <memory>
#include <vector>

#include "engine/data/fields.h"

// Enumerations shared by all game rules.

class CharacterRuntime;
using CharacterPtr = std::shared_ptr<CharacterRuntime>;
using CharacterList = std::vector<CharacterPtr>;

// `Defense` selects the physical resistance and `AttackInterval` the attack speed's seconds.
enum class StatType {
  MaxHealth,
  MaxMana,
  Attack,
  Defense,
  AttackSpeedMultiplier,
  AttackInterval,
  CriticalRate,
  CriticalDamage,
  LifeSteal,
  MagicResist,
  PhysicalResist,
  DodgeRate,
  Intelligence,
  AttackRange,
  MoveRange
};
ENUM_NAMES(StatType, MaxHealth, MaxMana, Attack, Defense, AttackSpeedMultiplier, AttackInterval, CriticalRate,
           CriticalDamage, LifeSteal, MagicResist, PhysicalResist, DodgeRate, Intelligence, AttackRange,
           MoveRange)
enum class StatModType { Flat, Percent };
ENUM_NAMES(StatModType, Flat, Percent)
enum class StatModDuration { Permanent, Temporary };
ENUM_NAMES(StatModDuration, Permanent, Temporary)
enum class StatModSourceType { Equipment, Talent, Buff, Debuff, Collection, Reagent, Vehicle, Charm };
ENUM_NAMES(StatModSourceType, Equipment, Talent, Buff, Debuff, Collection, Reagent, Vehicle, Charm)
enum class StatModCleanupPolicy { None, BattleEnd, ExplorationEnd };  // ExplorationEnd is unused
ENUM_NAMES(StatModCleanupPolicy, None, BattleEnd, ExplorationEnd)
enum class CharacterStatCalculationMode { MultiplyAll, PercentOnBaseOnly };
ENUM_NAMES(CharacterStatCalculationMode, MultiplyAll, PercentOnBaseOnly)

enum class DamageType { Physical, Magical, True };
ENUM_NAMES(DamageType, Physical, Magical, True)
enum class DamageSourceKind { Normal, Cataclysm, Environment };
ENUM_NAMES(DamageSourceKind, Normal, Cataclysm, Environment)
enum class DamagePopupType { None, NormalDamage, CriticalDamage, Dodge, Status };
// DamageResult::PopupType tests for a dodge first, then for damage of 0 or less, then for a
// critical hit. It never returns Status.
ENUM_NAMES(DamagePopupType, None, NormalDamage, CriticalDamage, Dodge, Status)

enum class CataclysmType { None, Radiation, PyroErosion, Frostbite, Ossification, Weathering };
// None must stay 0: CataclysmDisplayName uses the value as an index and falls back to the first
// name.
ENUM_NAMES(CataclysmType, None, Radiation, PyroErosion, Frostbite, Ossification, Weathering)
enum class CataclysmRelation { Neutral, Advantage, Disadvantage };
// Relations are named from the attacker's side: Radiation has an Advantage over Ossification,
// which has a Disadvantage in return.
ENUM_NAMES(CataclysmRelation, Neutral, Advantage, Disadvantage)

enum class CharacterClass {
  None,
  // The name table of ClassDisplayName begins with this value. A new class belongs at the end,
  // with its name added there; without one it shows the fallback.
  Doctor,
  Engineer,
  Sniper,
  Scavenger,
  Assault,
  Heavy,
  MagneticTrooper,
  Guard
};
ENUM_NAMES(CharacterClass, None, Doctor, Engineer, Sniper, Scavenger, Assault, Heavy, MagneticTrooper, Guard)
enum class CharacterRecoveryState { Normal, SeriouslyInjured };
ENUM_NAMES(CharacterRecoveryState, Normal, SeriouslyInjured)
enum class GrowthValueType { Flat, Percent };
ENUM_NAMES(GrowthValueType, Flat, Percent)
enum class TeamSkillType { Business, Engineering, Scouting, Charisma, Medicine };
ENUM_NAMES(TeamSkillType, Business, Engineering, Scouting, Charisma, Medicine)

enum class EnemyRank { Normal, Elite, Boss };
ENUM_NAMES(EnemyRank, Normal, Elite, Boss)
enum class EnemyTag { None = 0, Engineer = 1, Doctor = 2, Heavy = 4, Sniper = 8 };
// Each tag except None is a bit of its own, so one integer can hold several: Engineer and Heavy
// make 5.
ENUM_NAMES(EnemyTag, None, Engineer, Doctor, Heavy, Sniper)

enum class BattleSide { Player, Enemy };
ENUM_NAMES(BattleSide, Player, Enemy)
enum class BattleTargetPolicy { FrontlineFirst, LowestHealthPercent, Random };
ENUM_NAMES(BattleTargetPolicy, FrontlineFirst, LowestHealthPercent, Random)

// The shapes of a character's charm slots.
enum class CharacterCharmSlot { Circle, Square, Diamond, Triangle, Star, Hexagon };
ENUM_NAMES(CharacterCharmSlot, Circle, Square, Diamond, Triangle, Star, Hexagon)
