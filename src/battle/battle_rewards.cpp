/*
 * Works out what a battle yields: experience for the player's team, health and mana for given
 * members, and a record of the enemies' state. Experience runs through a chain: the enemies'
 * rewards are summed, raised by the collection and the host, weighted by level, split into whole
 * numbers and added to the characters. Both services are looked up at each call and may be absent.
 * Nothing here remembers that a reward was given, so a second call grants it again.
 */
#include "battle/battle_rewards.h"

#include <algorithm>
#include <limits>

#include "battle/battle_services.h"
#include "battle/units/battle_unit_runtime.h"
#include "engine/core/text.h"
#include "items/collection_bonuses.h"

std::string GetCharacterDisplayName(const CharacterRuntime* character) {
  if (character)
    for (const std::string& name : {character->CharacterName(), character->CharacterId()})
      if (!IsBlank(name)) return name;
  return "角色";
}

// Experience.

int BattleRewards::CalculateEnemyTeamRewardExp(const BattleUnits& units) {
  // Summons are left out and a negative reward counts as 0, so neither can lower what the other
  // enemies bring.
  int sum = 0;
  for (const BattleUnitPtr& unit : units.enemy)
    if (!unit->isSummon) sum = SaturatingAdd(sum, std::max(0, unit->character->Template().enemyRewardExp));
  return sum;
}

int BattleRewards::ApplyCollectionBattleExpBonus(int baseExp) {
  if (baseExp <= 0) return 0;
  const auto* collection = ICollectionBonuses::Current();
  const float percent = collection ? collection->BattleExpPercent() : 0;
  // The percent is a fraction: 0.25 turns 100 into 125, and -1 or less gives 0. Without a bonus
  // the base skips the trip through float, which holds whole numbers exactly only up to
  // 16,777,216.
  if (Approximately(percent, 0)) return baseExp;
  return RoundToInt(std::max(0.0f, 1 + percent) * float(baseExp));
}

std::vector<BattleExpRewardInfo> BattleRewards::TryGrantBattleExpToPlayerTeam(
    const BattleUnits& units) const {
  const int baseExp = settings_.grantExpOnPlayerWin ? CalculateEnemyTeamRewardExp(units) : 0;
  if (baseExp <= 0) return {};
  int total = ApplyCollectionBattleExpBonus(baseExp);
  // The host gets the total that the collection has already raised, so the two bonuses build on
  // each other.
  if (const auto* host = IBattleHost::Current()) total = host->ApplyActiveMapRewardedAdExpBonus(total);
  return DistributeExpByLevelWeight(total, units);
}

// Dead units count like living ones, and levels below 1 count as 1. A team without units, or with
// summons only, averages 1, which also avoids a division by zero.
static float AverageLevel(const BattleUnitList& team) {
  float sum = 0;
  int count = 0;
  for (const BattleUnitPtr& unit : team) {
    if (unit->isSummon) continue;
    sum += float(std::max(1, unit->character->Level()));
    ++count;
  }
  return count > 0 ? sum / float(count) : 1;
}

namespace {
struct ExpShareEntry {
  CharacterPtr character;
  float weight = 0;
  float rawShare = 0;
  int granted = 0;

  // Meant for the time between rounding down and handing out the rest; once granted has been
  // raised by one, this turns negative.
  float Fraction() const { return rawShare - float(granted); }
};
}  // namespace

// Whole numbers for all; what is left over goes one by one to the largest fractions.
static void ShareOut(int total, std::vector<ExpShareEntry>& entries) {
  float weights = 0;
  for (const ExpShareEntry& entry : entries) weights += entry.weight;
  int64_t remainder = total;
  for (ExpShareEntry& entry : entries) {
    // Total 100 with weights 1, 1 and 0.75 gives raw shares of 36.36, 36.36 and 27.27, rounded
    // down to 36, 36 and 27. The 1 left over goes to the first entry. The weights must add up to
    // more than 0, which the caller ensures by adding only positive ones.
    entry.rawShare = entry.weight * float(total) / weights;
    entry.granted = FloorToInt(entry.rawShare);
    remainder -= entry.granted;
  }
  if (remainder <= 0) return;
  // All shares must be rounded down before this sort, because Fraction depends on granted. Stable,
  // so equal fractions keep the team's order. The entries stay in the sorted order, and the
  // caller's reward list follows it.
  std::ranges::stable_sort(entries, std::greater(), &ExpShareEntry::Fraction);
  for (ExpShareEntry& entry : entries)
    if (remainder-- > 0) ++entry.granted;
}

std::vector<BattleExpRewardInfo> BattleRewards::DistributeExpByLevelWeight(int totalExp,
                                                                           const BattleUnits& units) const {
  if (totalExp <= 0) return {};
  // Averages and weights are all settled before any experience is added, so a level gained in the
  // loop below can't shift another member's share.
  const float partyAverage = AverageLevel(units.player), enemyAverage = AverageLevel(units.enemy);
  std::vector<ExpShareEntry> entries;
  for (const BattleUnitPtr& unit : units.player) {
    if (unit->isSummon) continue;
    const float participation = unit->IsAlive() ? 1 : settings_.deadMemberExpWeight;
    const float weight =
        CalculateExpShareWeight(unit->character->Level(), partyAverage, enemyAverage, participation);
    // A weight of 0, as for a dead member when deadMemberExpWeight is 0, stays out; this keeps the
    // sum that ShareOut divides by above 0.
    if (weight > 0) entries.push_back({.character = unit->character, .weight = weight});
  }
  ShareOut(totalExp, entries);

  std::vector<BattleExpRewardInfo> rewards;
  for (const ExpShareEntry& entry : entries) {
    CharacterRuntime& character = *entry.character;
    // Checked only after the split, so the share of a skipped member is not passed on to the
    // others.
    if (entry.granted <= 0 || !character.IsAlive() || character.IsMaxLevel()) continue;
    const int levelBefore = character.Level();
    character.AddExperience(entry.granted);
    rewards.push_back({character.CharacterId(), GetCharacterDisplayName(&character), entry.granted,
                       levelBefore, character.Level()});
  }
  return rewards;
}

static float ClampToRange(float factor, Vec2 range) {
  // Negative bounds count as 0, and the smaller one becomes the lower, as std::clamp requires. The
  // inner braces choose the std::minmax that returns values; the form with two arguments would
  // return references to temporaries that are gone by the next line.
  const auto [low, high] = std::minmax({std::max(0.0f, range.x), std::max(0.0f, range.y)});
  return std::clamp(factor, low, high);
}

// With the default settings, level 3 in a party averaging 5 against enemies averaging 7 gets 1 + 2
// * 0.08 = 1.16 for catching up and 1 + 4 * 0.05 = 1.2 for the challenge, so a weight of 1.392, or
// 1.044 at a participation of 0.75. A level above the party's average lowers the first factor; one
// above the enemies' average leaves the second at 1 before its clamp.
float BattleRewards::CalculateExpShareWeight(int level, float partyAverageLevel, float enemyAverageLevel,
                                             float participationWeight) const {
  const float own = float(std::max(1, level));
  const float catchUp = 1 + (partyAverageLevel - own) * std::max(0.0f, settings_.expCatchUpBonusPerLevel);
  const float challenge =
      1 + std::max(0.0f, enemyAverageLevel - own) * std::max(0.0f, settings_.expChallengeBonusPerLevel);
  return std::max(0.0f, participationWeight) * ClampToRange(catchUp, settings_.expCatchUpMultiplierRange) *
         ClampToRange(challenge, settings_.expChallengeMultiplierRange);
}

// Health and mana.

void BattleRewards::ApplyCollectionRecovery(const CharacterList& members) {
  const auto* collection = ICollectionBonuses::Current();
  if (!collection) return;
  const float health = std::max(0.0f, collection->BattleVictoryHealthRestorePercent());
  const float mana = std::max(0.0f, collection->BattleVictoryManaRestorePercent());
  for (const CharacterPtr& member : members) {
    // Recovery doesn't revive: dead members are passed over, as are null entries.
    if (!member || !member->IsAlive()) continue;
    CharacterStats& stats = member->Stats();
    // The fraction is taken of the maximum, not of what is missing: 0.1 of 200 asks for 20. The
    // member is its own source, and the last flag makes BattleDamageTracker ignore this heal.
    if (health > 0)
      member->Heal({.baseHealing = std::max(0.0f, stats.maxHealth.GetValue()) * health,
                    .sourceRuntime = member,
                    .sourceId = BattleSource::VictoryRecovery,
                    .excludeFromBattleStatistics = true});
    if (mana > 0) stats.RestoreMana(std::max(0.0f, stats.maxMana.GetValue()) * mana);
  }
}

std::vector<BattleEnemyResourceSnapshot> BattleRewards::CaptureEnemyResourceSnapshots(
    const BattleUnits& units) {
  std::vector<BattleEnemyResourceSnapshot> snapshots;
  // Summons are recorded too, unlike in the experience sums.
  for (const BattleUnitPtr& unit : units.enemy) {
    const CharacterRuntime& enemy = *unit->character;
    const float health = std::max(0.0f, enemy.Stats().currentHealth);
    // Alive needs both the character's own answer and health above 0, so a snapshot can't show a
    // living enemy with no health.
    snapshots.push_back({enemy.CharacterId(), enemy.IsAlive() && health > 0, health,
                         std::max(0.0f, enemy.Stats().currentMana)});
  }
  return snapshots;
}
