#include "characters/character_traits.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CharacterTraits::Rebuild() { Unwritten("CharacterTraits::Rebuild"); }
void CharacterTraits::RegisterTemporary(const std::vector<const CharacterTraitDefinitionSO*>& traits,
                                        const std::string& sourceId) {
  Unwritten("CharacterTraits::RegisterTemporary");
}
void CharacterTraits::BattleStarted() { Unwritten("CharacterTraits::BattleStarted"); }
void CharacterTraits::BattleTick(float deltaTime) { Unwritten("CharacterTraits::BattleTick"); }
void CharacterTraits::BeforeBattleEscape() { Unwritten("CharacterTraits::BeforeBattleEscape"); }
void CharacterTraits::BattleEnded() { Unwritten("CharacterTraits::BattleEnded"); }
void CharacterTraits::BeforePrimarySkillCast(SkillContext& context) {
  Unwritten("CharacterTraits::BeforePrimarySkillCast");
}
void CharacterTraits::AfterPrimarySkillCast(SkillContext& context, const DamageResult& result) {
  Unwritten("CharacterTraits::AfterPrimarySkillCast");
}
void CharacterTraits::KilledTarget(CharacterRuntime& target, SkillContext& context,
                                   const DamageResult& result) {
  Unwritten("CharacterTraits::KilledTarget");
}
void CharacterTraits::BeforeBasicAttack(BasicAttackTraitContext& context) {
  Unwritten("CharacterTraits::BeforeBasicAttack");
}
void CharacterTraits::AfterBasicAttack(BasicAttackTraitContext& context, const DamageResult& result) {
  Unwritten("CharacterTraits::AfterBasicAttack");
}
void CharacterTraits::KilledTargetByBasicAttack(CharacterRuntime& target, BasicAttackTraitContext& context,
                                                const DamageResult& result) {
  Unwritten("CharacterTraits::KilledTargetByBasicAttack");
}
void CharacterTraits::BeforeReceiveSkillEffect(SkillEffectContext& context) {
  Unwritten("CharacterTraits::BeforeReceiveSkillEffect");
}
void CharacterTraits::BeforeTakeDamage(DamageInfo& info) { Unwritten("CharacterTraits::BeforeTakeDamage"); }
void CharacterTraits::AfterTakeDamage(const DamageInfo& info, DamageResult& result) {
  Unwritten("CharacterTraits::AfterTakeDamage");
}
void CharacterTraits::DebuffApplied(StatType type, const StatModifier& modifier) {
  Unwritten("CharacterTraits::DebuffApplied");
}
float CharacterTraits::BasicAttackManaCostFlatReduction() const {
  Unwritten("CharacterTraits::BasicAttackManaCostFlatReduction");
}
float CharacterTraits::CriticalRateCapBonus() const { Unwritten("CharacterTraits::CriticalRateCapBonus"); }
float CharacterTraits::CriticalDamageCapBonus() const {
  Unwritten("CharacterTraits::CriticalDamageCapBonus");
}
float CharacterTraits::DodgeRateCapBonus() const { Unwritten("CharacterTraits::DodgeRateCapBonus"); }
int CharacterTraits::SearchDropRarityTierOffsetBonus() const {
  Unwritten("CharacterTraits::SearchDropRarityTierOffsetBonus");
}
void CharacterTraits::Register(const std::vector<const CharacterTraitDefinitionSO*>& traits,
                               const std::string& sourceId) {
  Unwritten("CharacterTraits::Register");
}
