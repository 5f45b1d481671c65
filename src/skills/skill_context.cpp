/*
 * Turns the resolved figures of a skill's level into the context that one cast carries from module
 * to module and on to the traits. The constructor brings the level, cost, times and dodge figure
 * into range once, so that their readers needn't. The remaining members only pass their own names
 * to Unwritten.
 */
#include "skills/skill_context.h"

#include <algorithm>

#include "characters/character_runtime.h"
#include "engine/core/unwritten.h"
#include "engine/core/vec.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// The level is at least 1, the mana cost and the times at least 0, and the ignored dodge rate lies
// between 0 and 1: a level of 0 with a cooldown of -2 gives level 1 and cooldown 0. Damage,
// ratios, the summon health scale and the fortify figures are copied as they are, so their users
// must handle negative values. Inside the initializers, caster and target mean the parameters,
// which are moved from; a later initializer must not read them. The definition is kept as a plain
// pointer, may be null and has to outlive its use here.
SkillContext::SkillContext(const SkillDefinitionSO* definition, const SkillResolvedData& resolved,
                           CharacterPtr caster, CharacterPtr target)
    : definition(definition),
      castId(GenerateCastId()),
      skillLevel(std::max(resolved.skillLevel, 1)),
      manaCost(std::max(resolved.manaCost, 0.0f)),
      caster(std::move(caster)),
      target(std::move(target)),
      baseDamage(resolved.baseDamage),
      attackRatio(resolved.attackRatio),
      intelligenceRatio(resolved.intelligenceRatio),
      summonHealthScale(resolved.summonHealthScale),
      fortifyDuration(resolved.fortifyDuration),
      fortifyPhysicalResistBonus(resolved.fortifyPhysicalResistBonus),
      fortifyMagicResistBonus(resolved.fortifyMagicResistBonus),
      cooldown(std::max(resolved.cooldown, 0.0f)),
      windupTime(std::max(resolved.windupTime, 0.0f)),
      castTime(std::max(resolved.castTime, 0.0f)),
      recoverTime(std::max(resolved.recoverTime, 0.0f)),
      ignoreDodgeRatePercent(Clamp01(resolved.ignoreDodgeRatePercent)) {}

void SkillEffectContext::Block(const std::string& reason) { Unwritten("SkillEffectContext::Block"); }
void SkillEffectContext::BlockWholeCast(const std::string& reason) {
  Unwritten("SkillEffectContext::BlockWholeCast");
}
float SkillContext::ComputeFinalDamage() const { Unwritten("SkillContext::ComputeFinalDamage"); }
float SkillContext::ComputeFinalHeal() const { Unwritten("SkillContext::ComputeFinalHeal"); }
DamageInfo SkillContext::BuildDamageInfo(float baseDamage, DamageType type, bool canCrit, float critChance,
                                         float critMultiplier, Name sourceId) const {
  Unwritten("SkillContext::BuildDamageInfo");
}
HealingInfo SkillContext::BuildHealingInfo(float baseHealing, Name sourceId) const {
  Unwritten("SkillContext::BuildHealingInfo");
}
SkillEffectContext SkillContext::BuildEffectContext(SkillEffectKind kind,
                                                    const CharacterPtr& targetRuntime) const {
  Unwritten("SkillContext::BuildEffectContext");
}
Name SkillContext::SkillId() const { Unwritten("SkillContext::SkillId"); }
void SkillContext::ClearRuntime(Name key) { Unwritten("SkillContext::ClearRuntime"); }
void SkillContext::RecordPrimaryImpactTarget(const CharacterPtr& target, const DamageResult& result) {
  Unwritten("SkillContext::RecordPrimaryImpactTarget");
}
std::shared_ptr<CharacterList> SkillContext::PrimaryImpactTargets() const {
  Unwritten("SkillContext::PrimaryImpactTargets");
}
void SkillContext::BeginDeferredImpact() { Unwritten("SkillContext::BeginDeferredImpact"); }
void SkillContext::CompleteDeferredImpact() { Unwritten("SkillContext::CompleteDeferredImpact"); }
void SkillContext::CompleteDeferredImpact(const DamageResult& result, bool hasResult) {
  Unwritten("SkillContext::CompleteDeferredImpact");
}
int SkillContext::GenerateCastId() { Unwritten("SkillContext::GenerateCastId"); }
void SkillContext::SetNextCastId(int next) { Unwritten("SkillContext::SetNextCastId"); }
std::any& SkillContext::Slot(Name key) { Unwritten("SkillContext::Slot"); }
const std::any* SkillContext::Find(Name key) const { Unwritten("SkillContext::Find"); }
