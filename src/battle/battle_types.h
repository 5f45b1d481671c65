#pragma once
#include <memory>
#include <string>
#include <vector>

#include "basics/character_types.h"

// Types that the whole battle shares.

class BattleUnitRuntime;
using BattleUnitPtr = std::shared_ptr<BattleUnitRuntime>;
using BattleUnitList = std::vector<BattleUnitPtr>;

enum class BattleOutcome { None, PlayerWin, EnemyWin, Draw };
ENUM_NAMES(BattleOutcome, None, PlayerWin, EnemyWin, Draw)

constexpr BattleSide Opposite(BattleSide side) {
  return side == BattleSide::Player ? BattleSide::Enemy : BattleSide::Player;
}

// All units of the current battle, the dead included, in the order of their entry. The lists can grow
// while they are walked: a death can bring new units. Walk them by index, or walk a copy.
struct BattleUnits {
  BattleUnitList player, enemy, all;

  const BattleUnitList& Of(BattleSide side) const { return side == BattleSide::Player ? player : enemy; }
  void Add(const BattleUnitPtr& unit);
  void Clear() { player.clear(), enemy.clear(), all.clear(); }
};

// The damage that a map deals to the player's side when a battle starts.
struct BattleStartDamage {
  std::string sourceName;
  float maxHealthPercent = 0;  // a fraction; 0 for no damage
  DamageType type = DamageType::Physical;
  bool ignoresDodge = false;
  bool ignoresResistance = false;
  bool hitsSummons = false;
};

// Source ids of what a battle does. Attack ids are in basic_attack.h.
namespace BattleSource {
inline constexpr const char* MapHazardPrefix = "MapHazard:";
inline constexpr const char* VictoryRecovery = "BattleVictoryRecovery";
inline constexpr const char* SummonHitDodgeDownPrefix = "SummonHitDodgeDown:";
inline constexpr const char* DebugSummonOwner = "BattleDebug";
}  // namespace BattleSource
