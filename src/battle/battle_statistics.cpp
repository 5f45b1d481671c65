#include "battle/battle_statistics.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

float BattleDamageBreakdown::PhysicalRatio() const { Unwritten("BattleDamageBreakdown::PhysicalRatio"); }
float BattleDamageBreakdown::ChemicalRatio() const { Unwritten("BattleDamageBreakdown::ChemicalRatio"); }
void BattleDamageBreakdown::Add(float amount, DamageType type) { Unwritten("BattleDamageBreakdown::Add"); }
void BattleDamageBreakdown::Add(const BattleDamageBreakdown& other) {
  Unwritten("BattleDamageBreakdown::Add");
}
BattleDamageBreakdown BattleDamageStatistics::PlayerCataclysmDamage() const {
  Unwritten("BattleDamageStatistics::PlayerCataclysmDamage");
}
BattleDamageBreakdown BattleDamageStatistics::EnemyCataclysmDamage() const {
  Unwritten("BattleDamageStatistics::EnemyCataclysmDamage");
}
BattleDamageBreakdown BattleDamageStatistics::CataclysmDamage() const {
  Unwritten("BattleDamageStatistics::CataclysmDamage");
}
void BattleDamageTracker::Reset() { Unwritten("BattleDamageTracker::Reset"); }
void BattleDamageTracker::Register(const BattleUnitRuntime& unit, const BattleUnitRuntime* summonOwner) {
  Unwritten("BattleDamageTracker::Register");
}
void BattleDamageTracker::UnsubscribeAll() { Unwritten("BattleDamageTracker::UnsubscribeAll"); }
BattleDamageStatistics BattleDamageTracker::CreateSnapshot() const {
  Unwritten("BattleDamageTracker::CreateSnapshot");
}
void BattleDamageTracker::HandleDamageResolved(CharacterRuntime& target, const DamageInfo& info,
                                               const DamageResult& result) {
  Unwritten("BattleDamageTracker::HandleDamageResolved");
}
void BattleDamageTracker::HandleHealingResolved(CharacterRuntime& target, const HealingInfo& info,
                                                const HealingResult& result) {
  Unwritten("BattleDamageTracker::HandleHealingResolved");
}
BattleCharacterDamageStatistics* BattleDamageTracker::EntryOf(const CharacterRuntime* character) {
  Unwritten("BattleDamageTracker::EntryOf");
}
