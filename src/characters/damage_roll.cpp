#include "characters/character_stats.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

DamageRollResult CharacterStats::ResolveDamageRoll(const DamageInfo& info) const {
  Unwritten("CharacterStats::ResolveDamageRoll");
}
DamageResult CharacterStats::ApplyResolvedDamage(const DamageInfo& info, const DamageRollResult& roll) {
  Unwritten("CharacterStats::ApplyResolvedDamage");
}
float CharacterStats::GetResistanceByDamageType(DamageType type) const {
  Unwritten("CharacterStats::GetResistanceByDamageType");
}
float CharacterStats::GetEffectiveResistance(const DamageInfo& info) const {
  Unwritten("CharacterStats::GetEffectiveResistance");
}
