/*
 * Implements the state of one primary skill cast and the packets built from it. The constructor
 * copies the resolved numbers; the Compute and Build methods read the members when called, so
 * changes made before the call count and later ones don't. The Build methods stamp the caster on
 * what they make, and damage and effects also carry the skill and cast ids. Traits and modules
 * share values through the key/value store, which also holds the list of characters hit.
 */
#include "characters/abilities/skill_context.h"

#include <algorithm>
#include <limits>

#include "characters/character_runtime.h"
#include "engine/core/vec.h"

// The level is at least 1, the costs and times at least 0, whatever the resolved data holds;
// damage, ratios, summon and fortify values are taken as they are.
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

void SkillEffectContext::Block(const std::string& reason) {
  isBlocked_ = true;
  blockReason_ = reason;
}

void SkillEffectContext::BlockWholeCast(const std::string& reason) {
  Block(reason);
  shouldBlockWholeCast_ = true;
}

// With base 10, attack 50 at ratio 1, intelligence 20 at ratio 0.5 and multiplier 1.5 this gives
// (10 + 50 + 10) * 1.5 = 105. A negative multiplier counts as 0; without a caster only the base
// damage is scaled.
float SkillContext::ComputeFinalDamage() const {
  float amount = baseDamage;
  if (caster) {
    amount += caster->Stats().attack.GetValue() * attackRatio;
    amount += caster->Stats().intelligence.GetValue() * intelligenceRatio;
  }
  return amount * std::max(finalDamageMultiplier, 0.0f);
}

// baseDamage serves as the base heal, and the attack ratio plays no part.
float SkillContext::ComputeFinalHeal() const {
  const float intelligence = caster ? caster->Stats().intelligence.GetValue() : 0;
  return (baseDamage + intelligence * intelligenceRatio) * std::max(finalHealMultiplier, 0.0f);
}

// The baseDamage parameter hides the member, so the hit uses the caller's amount, not the skill's
// own. The percentages are clamped again because they can be changed after construction.
DamageInfo SkillContext::BuildDamageInfo(float baseDamage, DamageType type, bool canCrit, float critChance,
                                         float critMultiplier, Name sourceId) const {
  return {.baseDamage = baseDamage,
          .type = type,
          .canCrit = canCrit,
          .critChance = critChance,
          .critMultiplier = critMultiplier,
          .ignoreDodgeRatePercent = Clamp01(ignoreDodgeRatePercent),
          .ignorePhysicalResistPercent = Clamp01(ignorePhysicalResistPercent),
          .ignoreMagicalResistPercent = Clamp01(ignoreMagicalResistPercent),
          .sourceRuntime = caster,
          .sourceId = sourceId,
          .skillId = SkillId(),
          .skillCastId = castId,
          .isPrimarySkill = true};
}

HealingInfo SkillContext::BuildHealingInfo(float baseHealing, Name sourceId) const {
  return {.baseHealing = baseHealing,
          .sourceRuntime = caster,
          .sourceId = sourceId.IsBlank() ? SkillId() : sourceId};
}

SkillEffectContext SkillContext::BuildEffectContext(SkillEffectKind kind,
                                                    const CharacterPtr& targetRuntime) const {
  SkillEffectContext effect;
  effect.kind = kind;
  effect.sourceRuntime = caster;
  effect.targetRuntime = targetRuntime;
  effect.skillId = SkillId();
  effect.castId = castId;
  effect.isPrimarySkill = true;
  return effect;
}

Name SkillContext::SkillId() const { return definition ? Name(definition->skillId) : Name(); }

void SkillContext::RecordPrimaryImpactTarget(const CharacterPtr& target, const DamageResult& result) {
  if (target && !result.isDodged) AddToRuntimeList(*this, PrimaryImpactTargetsRuntimeKey, target);
}

bool SkillContext::TryGetPrimaryImpactTargets(std::shared_ptr<CharacterList>& targets) const {
  return TryGetRuntime(PrimaryImpactTargetsRuntimeKey, targets);
}

void SkillContext::BeginDeferredImpact() {
  deferredImpactPending_ = true;
  deferredImpactResolved_ = false;
}

// The pending flag stays set, so HasDeferredImpactPending still answers true;
// IsDeferredImpactResolved is what changes.
void SkillContext::CompleteDeferredImpact() { deferredImpactResolved_ = true; }

void SkillContext::CompleteDeferredImpact(const DamageResult& result, bool hasResult) {
  // The result is stored before the flag is set, so that code seeing the impact resolved finds it.
  if (hasResult) {
    executedDamageResult = result;
    hasExecutedDamageResult = true;
  }
  CompleteDeferredImpact();
}

static int nextCastId = 1;

int SkillContext::GenerateCastId() {
  // Wraps before the largest int is handed out, since incrementing it would overflow.
  if (nextCastId == std::numeric_limits<int>::max()) nextCastId = 1;
  return nextCastId++;
}

void SkillContext::SetNextCastId(int next) { nextCastId = next; }

std::any& SkillContext::Slot(Name key) {
  for (auto& [present, value] : runtime_)
    if (present == key) return value;
  // The reference holds only until another key is added, which may move the vector's entries.
  return runtime_.emplace_back(key, std::any()).second;
}

const std::any* SkillContext::Find(Name key) const {
  for (const auto& [present, value] : runtime_)
    if (present == key) return &value;
  // any_cast passes this null on, so a missing key reads the same as a value of another type.
  return nullptr;
}

void SkillContext::ClearRuntime(Name key) {
  std::erase_if(runtime_, [&](const auto& entry) { return entry.first == key; });
}

void AddToRuntimeList(SkillContext& context, Name key, const CharacterPtr& character) {
  std::shared_ptr<CharacterList> list;
  if (!context.TryGetRuntime(key, list)) {
    // Also reached when the key holds another type, whose value the new list replaces. Later
    // additions go through the shared pointer and need no SetRuntime.
    list = std::make_shared<CharacterList>();
    context.SetRuntime(key, list);
  }
  if (character && std::ranges::find(*list, character) == list->end()) list->push_back(character);
}
