/*
 * Holds the tally of a battle: plain structs for the figures and a tracker that fills them from
 * the characters' events. A breakdown is the common unit, used for what a character dealt and took
 * and for each cataclysm type. Reset starts a new tally, Register adds units to it, and
 * CreateSnapshot may be called at any point, even after UnsubscribeAll. Hits before a unit's
 * registration are not counted for it.
 */
#pragma once
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "basics/damage.h"
#include "battle/battle_types.h"
#include "engine/core/event.h"
#include "engine/data/fields.h"

struct BattleDamageBreakdown {
  float physicalDamage = 0;  // true damage too
  float chemicalDamage = 0;

  float TotalDamage() const { return physicalDamage + chemicalDamage; }
  float PhysicalRatio() const;  // 0 without any damage
  float ChemicalRatio() const;
  void Add(float amount, DamageType type);
  void Add(const BattleDamageBreakdown& other);
};

// One character with all its summons.
struct BattleCharacterDamageStatistics {
  // Made by the tracker and unique until its Reset, so two units with the same characterId can be
  // told apart.
  std::string unitId;
  std::string characterId;
  std::string characterName;
  Picture portrait;
  BattleSide side = BattleSide::Player;
  // Also true for a summon that has an entry of its own because no owner was found.
  bool includesSummonContribution = false;
  BattleDamageBreakdown damageDealt, damageTaken;
  // Sum of the healing that was applied, kept with the healer and not with the one healed.
  float effectiveHealing = 0;
};

struct BattleCataclysmDamageStatistics {
  CataclysmType type = CataclysmType::None;
  BattleDamageBreakdown damage;
};

struct BattleDamageStatistics {
  std::vector<BattleCharacterDamageStatistics> characterStatistics;
  std::vector<BattleCataclysmDamageStatistics> playerCataclysmStatistics,
      enemyCataclysmStatistics;  // by type

  BattleDamageBreakdown PlayerCataclysmDamage() const;
  BattleDamageBreakdown EnemyCataclysmDamage() const;
  BattleDamageBreakdown CataclysmDamage() const;
};

// Listens to every unit's hits and heals and adds them up.
class BattleDamageTracker {
 public:
  void Reset();
  void Register(const BattleUnitRuntime& unit, const BattleUnitRuntime* summonOwner = nullptr);
  void UnsubscribeAll();  // the sums stay
  BattleDamageStatistics CreateSnapshot() const;

 private:
  void HandleDamageResolved(CharacterRuntime& target, const DamageInfo& info, const DamageResult& result);
  void HandleHealingResolved(CharacterRuntime& target, const HealingInfo& info, const HealingResult& result);
  BattleCharacterDamageStatistics* EntryOf(const CharacterRuntime* character);
  size_t AddEntry(const BattleUnitRuntime& unit);
  size_t EntryForSummon(const BattleUnitRuntime& summon, const BattleUnitRuntime* summonOwner);

  std::vector<BattleCharacterDamageStatistics> entries_;
  // Indices and not pointers, because entries_ may move its elements as it grows.
  std::unordered_map<const CharacterRuntime*, size_t> entryOf_;  // a summon maps to its owner's entry
  // Indexed by the value of BattleSide, which must therefore be 0 or 1.
  std::map<CataclysmType, BattleDamageBreakdown> cataclysm_[2];  // by side
  // Each one keeps a callback into this tracker alive; clearing the list ends them.
  std::vector<Subscription> subscriptions_;
};
