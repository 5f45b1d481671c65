/*
 * Defines the hooks of CharacterRuntime around a primary skill cast and a basic attack. They pass
 * their own qualified names to Unwritten and read neither the context nor the damage result, which
 * is why the warning about unused parameters is turned off here.
 */
#include "characters/character_runtime.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CharacterRuntime::NotifyBeforePrimarySkillCast(SkillContext& context) {
  Unwritten("CharacterRuntime::NotifyBeforePrimarySkillCast");
}
void CharacterRuntime::NotifyAfterPrimarySkillCast(SkillContext& context, const DamageResult& result) {
  Unwritten("CharacterRuntime::NotifyAfterPrimarySkillCast");
}
void CharacterRuntime::NotifyBeforeBasicAttack(BasicAttackTraitContext& context) {
  Unwritten("CharacterRuntime::NotifyBeforeBasicAttack");
}
void CharacterRuntime::NotifyBasicAttackFired(BasicAttackTraitContext& context) {
  Unwritten("CharacterRuntime::NotifyBasicAttackFired");
}
void CharacterRuntime::NotifyAfterBasicAttack(BasicAttackTraitContext& context, const DamageResult& result) {
  Unwritten("CharacterRuntime::NotifyAfterBasicAttack");
}
