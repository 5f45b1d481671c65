/*
 * Adds up damage and healing by character, and cataclysm damage by side and type. Register gives a
 * unit an entry, or points a summon to its owner's, and subscribes to two events of the character;
 * the handlers find the entry and add to it, and CreateSnapshot copies the sums out. An owner must
 * be registered before its summons, or they get entries of their own. The callbacks hold the
 * tracker's address, so it must not move while subscribed.
 */
#include "battle/battle_statistics.h"

#include <algorithm>

#include "battle/units/battle_unit_runtime.h"
#include "engine/core/text.h"

static float ShareOf(float part, float total) { return total > 0 ? part / total : 0; }

float BattleDamageBreakdown::PhysicalRatio() const { return ShareOf(physicalDamage, TotalDamage()); }
float BattleDamageBreakdown::ChemicalRatio() const { return ShareOf(chemicalDamage, TotalDamage()); }
// Every type but Magical counts as physical. A negative amount adds nothing, so it can't undo
// earlier damage.
void BattleDamageBreakdown::Add(float amount, DamageType type) {
  (type == DamageType::Magical ? chemicalDamage : physicalDamage) += std::max(0.0f, amount);
}
void BattleDamageBreakdown::Add(const BattleDamageBreakdown& other) {
  physicalDamage += other.physicalDamage;
  chemicalDamage += other.chemicalDamage;
}

static BattleDamageBreakdown SumCataclysmDamage(
    const std::vector<BattleCataclysmDamageStatistics>& statistics) {
  BattleDamageBreakdown sum;
  for (const BattleCataclysmDamageStatistics& each : statistics) sum.Add(each.damage);
  return sum;
}
BattleDamageBreakdown BattleDamageStatistics::PlayerCataclysmDamage() const {
  return SumCataclysmDamage(playerCataclysmStatistics);
}
BattleDamageBreakdown BattleDamageStatistics::EnemyCataclysmDamage() const {
  return SumCataclysmDamage(enemyCataclysmStatistics);
}
BattleDamageBreakdown BattleDamageStatistics::CataclysmDamage() const {
  BattleDamageBreakdown sum = PlayerCataclysmDamage();
  sum.Add(EnemyCataclysmDamage());
  return sum;
}

// Subscriptions.

void BattleDamageTracker::Reset() {
  // Subscriptions must go along with the sums: a leftover one could still add cataclysm damage to
  // the next battle, since that is counted even for a target without an entry.
  UnsubscribeAll();
  entries_.clear();
  entryOf_.clear();
  for (auto& side : cataclysm_) side.clear();
}

// The lookup stays as well, so registering a known character again returns early and doesn't
// resubscribe it; that takes a Reset first.
void BattleDamageTracker::UnsubscribeAll() { subscriptions_.clear(); }

void BattleDamageTracker::Register(const BattleUnitRuntime& unit, const BattleUnitRuntime* summonOwner) {
  CharacterRuntime& character = *unit.character;
  // A second subscription would count each hit and heal of this character twice.
  if (entryOf_.contains(&character)) return;
  entryOf_[&character] = unit.isSummon ? EntryForSummon(unit, summonOwner) : AddEntry(unit);
  subscriptions_.push_back(character.DamageResolved.Subscribe(
      [this](CharacterRuntime& target, const DamageInfo& info, const DamageResult& result) {
        HandleDamageResolved(target, info, result);
      }));
  subscriptions_.push_back(character.HealingResolved.Subscribe(
      [this](CharacterRuntime& target, const HealingInfo& info, const HealingResult& result) {
        HandleHealingResolved(target, info, result);
      }));
}

// A summon counts for its owner's entry, if there is one.
size_t BattleDamageTracker::EntryForSummon(const BattleUnitRuntime& summon,
                                           const BattleUnitRuntime* summonOwner) {
  // The owner passed in wins over the one the character knows. If both are null, the search finds
  // nothing, because the map holds only addresses of real characters.
  const CharacterPtr owner = summonOwner ? summonOwner->character : summon.character->SummonOwnerRuntime();
  const auto known = entryOf_.find(owner.get());
  // An owner that is itself a summon already maps to its own owner's entry, so its summons are
  // counted there too.
  const size_t entry = known == entryOf_.end() ? AddEntry(summon) : known->second;
  entries_[entry].includesSummonContribution = true;
  return entry;
}

size_t BattleDamageTracker::AddEntry(const BattleUnitRuntime& unit) {
  const CharacterRuntime& character = *unit.character;
  BattleCharacterDamageStatistics entry;
  // Numbered from 1 in order of entries; a summon that shares its owner's entry uses up no number.
  entry.unitId = "BattleUnit_" + std::to_string(entries_.size() + 1);
  entry.characterId = character.CharacterId();
  entry.characterName = IsBlank(character.CharacterName()) ? entry.characterId : character.CharacterName();
  entry.portrait = character.Template().characterPortrait;
  entry.side = unit.side;
  entries_.push_back(std::move(entry));
  return entries_.size() - 1;
}

// Sums.

void BattleDamageTracker::HandleDamageResolved(CharacterRuntime& target, const DamageInfo& info,
                                               const DamageResult& result) {
  const float applied = result.appliedDamage;
  // Written as a negation so that NaN is dropped along with 0 and negative amounts.
  if (!(applied > 0)) return;
  BattleCharacterDamageStatistics* hit = EntryOf(&target);
  if (hit) hit->damageTaken.Add(applied, result.type);

  // Damage taken is counted above for any kind of source, damage dealt only for a normal one whose
  // attacker has an entry. The two totals of a battle may therefore differ.
  if (info.sourceKind == DamageSourceKind::Normal) {
    if (auto* attacker = EntryOf(info.sourceRuntime.get())) attacker->damageDealt.Add(applied, result.type);
  } else if (info.sourceKind == DamageSourceKind::Cataclysm) {
    // Without a stated source side, the damage is credited to the side opposite the target: a hit
    // on an enemy counts for the player. A target without an entry also leads to the player's
    // side.
    const BattleSide otherSide = hit ? Opposite(hit->side) : BattleSide::Player;
    const BattleSide side = info.hasSourceSide ? info.sourceSide : otherSide;
    cataclysm_[size_t(side)][info.cataclysmType].Add(applied, result.type);
  }
}

void BattleDamageTracker::HandleHealingResolved(CharacterRuntime& target, const HealingInfo& info,
                                                const HealingResult& result) {
  if (info.excludeFromBattleStatistics || !(result.appliedHealing > 0)) return;
  // A heal without a source is credited to the one who received it.
  const CharacterRuntime* healer = info.sourceRuntime ? info.sourceRuntime.get() : &target;
  if (auto* entry = EntryOf(healer)) entry->effectiveHealing += result.appliedHealing;
}

BattleCharacterDamageStatistics* BattleDamageTracker::EntryOf(const CharacterRuntime* character) {
  const auto found = entryOf_.find(character);
  // The pointer is good only until the next AddEntry, which may move the entries.
  return found == entryOf_.end() ? nullptr : &entries_[found->second];
}

// Returns copies, so later hits don't change a snapshot. A cataclysm type is listed only once it
// has done damage, and the map's order sorts the list by type.
BattleDamageStatistics BattleDamageTracker::CreateSnapshot() const {
  auto list = [this](BattleSide side) {
    std::vector<BattleCataclysmDamageStatistics> statistics;
    for (const auto& [type, damage] : cataclysm_[size_t(side)]) statistics.push_back({type, damage});
    return statistics;
  };
  return {entries_, list(BattleSide::Player), list(BattleSide::Enemy)};
}
