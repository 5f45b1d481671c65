/*
 * Takes a hit from request to final result. Blocking and immunity come first, then traits,
 * cataclysm rules and reductions adjust a copy of the request, and CharacterStats rolls and
 * applies it, with a share possibly split off for a guardian. Life flags, cataclysm effects, trait
 * reactions and vehicle retaliation follow, and listeners hear of it last. Heals take a shorter
 * path with the same final announcement.
 */
#include "characters/hit_intake.h"

#include <algorithm>

#include "characters/abilities/damage_sharing.h"
#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "engine/core/vec.h"

DamageResult HitIntake::TakeDamage(const DamageInfo& request) {
  // A dead character gives an empty result and raises no event.
  if (!owner_.IsAlive()) return {};
  const bool isBlocked = IsBlockedAsSkillEffect(request);
  // Neither case reaches the hooks or the DamageResolved event. The block test runs before the
  // immunity test, so traits see a primary skill even when the owner is immune.
  if (isBlocked || owner_.IsDamageImmune())
    return {.incomingDamage = std::max(request.baseDamage, 0.0f),
            .type = request.type,
            .isBlocked = isBlocked,
            .sourceId = request.sourceId};

  // The changes below go into a copy; the guardian's share later needs the request as it came in.
  DamageInfo info = request;
  info.targetDodgeRateCapBonus += owner_.DebugDodgeRateCapBonus();
  owner_.traits.BeforeTakeDamage(info);
  ApplyCataclysmRules(info);

  // Reductions multiply.
  IDamageSharing* sharing = IDamageSharing::Current();
  if (sharing && info.isSharedDamage) sharing->ApplySharedDamageReduction(owner_, info);
  // A charm reduction of 0.2 and a hit reduction of 0.25 give 1 - 0.8 * 0.75 = 0.4, not 0.45. The
  // result stays below 1 unless one of them is complete.
  info.finalDamageReductionPercent =
      1 - (1 - owner_.gear.CharmSetDamageReduction()) * (1 - Clamp01(info.finalDamageReductionPercent));

  CharacterStats& stats = owner_.Stats();
  DamageRollResult roll = stats.ResolveDamageRoll(info);
  CharacterPtr guardian;
  float shared = 0, ratio = 0;
  // The share is split after the critical and before resistance, so the owner's resistance acts
  // only on what is left. A roll of 100 at a ratio of 0.3 leaves 70 for the owner and 30 for the
  // guardian.
  if (sharing && !roll.isDodged && roll.incomingDamage > 0 &&
      sharing->TryResolveDamageShare(owner_, info, guardian, ratio)) {
    shared = roll.incomingDamage * Clamp01(ratio);
    roll.incomingDamage *= 1 - Clamp01(ratio);
  }
  DamageResult result = stats.ApplyResolvedDamage(info, roll);
  if (guardian) PassShareToGuardian(*guardian, request, shared);

  // Must come before the steps below, which read IsAlive.
  if (stats.currentHealth <= 0) owner_.isAlive_ = owner_.isActive_ = false;
  owner_.RefreshRecoveryState();
  owner_.cataclysm.RefreshFullStackFeedbacks();
  // Set already here so that the reactions below can see a death. It is set again after them,
  // because they can change whether the owner lives.
  result.targetDied = !owner_.IsAlive();

  owner_.cataclysm.ApplyFromHit(info, result);
  owner_.traits.AfterTakeDamage(info, result);  // may revive the character
  owner_.vehicle.Retaliate(info, result);
  result.targetDied = !owner_.IsAlive();
  // Raised last, so listeners get the settled result.
  owner_.DamageResolved.Raise(owner_, info, result);
  return result;
}

void HitIntake::ApplyCataclysmRules(DamageInfo& info) const {
  using namespace CataclysmResolver;
  const CharacterCataclysm& stacks = owner_.cataclysm;
  // The type relation needs an attacker; reflected damage and hits that suppress cataclysm skip
  // it. The owner's own stacks below count either way.
  if (info.sourceRuntime && !info.isReflectedDamage && !info.suppressCataclysm) {
    const CataclysmSourceSnapshot attacker = info.sourceRuntime->GetEffectiveCataclysmSource();
    const CataclysmSourceSnapshot defender = stacks.EffectiveSource();
    if (attacker.IsValid() || defender.IsValid())
      info.baseDamage = std::max(info.baseDamage * GetDamageMultiplier(attacker.type, defender.type), 0.0f);
  }
  // Nothing is left to scale, and the modifiers below would have no use.
  if (info.baseDamage <= 0) return;

  if (const int weathering = stacks.ActiveCount(CataclysmType::Weathering)) {
    // Lowers the dodge rate for every damage type, whereas the resistance part follows the type of
    // the hit.
    info.targetBonusDodgeRate -= GetWeatheringDodgeReductionPercent(weathering);
    if (info.type == DamageType::Magical)
      info.ignoreMagicalResistPercent =
          std::max(info.ignoreMagicalResistPercent, GetWeatheringMagicalResistReductionPercent(weathering));
    if (info.type == DamageType::Physical)
      info.ignorePhysicalResistPercent =
          std::max(info.ignorePhysicalResistPercent, GetWeatheringPhysicalResistReductionPercent(weathering));
    if (weathering >= WeatheringMaxStacks)
      info.dodgeTriggeredDamageMultiplier =
          std::max(info.dodgeTriggeredDamageMultiplier, WeatheringFullStackDodgePunishDamageMultiplier);
  }
  if (const int ossification = stacks.ActiveCount(CataclysmType::Ossification))
    info.baseDamage *= 1 - GetOssificationDamageImmunityPercent(ossification);
}

// The share is computed from the incoming hit; it is not rolled, scaled or shared again.
void HitIntake::PassShareToGuardian(CharacterRuntime& guardian, const DamageInfo& request, float amount) {
  if (!guardian.IsAlive() || amount <= 0) return;
  // isSharedDamage makes ResolveDamageRoll skip both dodge and critical, so the copied
  // forceCritical doesn't raise the amount. suppressCataclysm keeps the type relation from being
  // applied a second time.
  guardian.TakeDamage(DamageInfo{.baseDamage = amount,
                                 .type = request.type,
                                 .forceCritical = request.forceCritical,
                                 .critMultiplier = 1,
                                 .ignoreDodgeRatePercent = 1,
                                 .ignorePhysicalResistPercent = request.ignorePhysicalResistPercent,
                                 .ignoreMagicalResistPercent = request.ignoreMagicalResistPercent,
                                 .isReflectedDamage = request.isReflectedDamage,
                                 .isSharedDamage = true,
                                 .suppressCataclysm = true,
                                 .sourceKind = request.sourceKind,
                                 .cataclysmType = request.cataclysmType,
                                 .hasSourceSide = request.hasSourceSide,
                                 .sourceSide = request.sourceSide,
                                 .sourceRuntime = request.sourceRuntime,
                                 .sourceId = request.sourceId,
                                 .skillId = request.skillId,
                                 .cataclysmEventId = request.cataclysmEventId});
  guardian.ShowDeathIfMissed();
}

// Skill effects.

bool HitIntake::IsBlockedAsSkillEffect(const DamageInfo& request) {
  // Only a primary skill with a positive cast id can be blocked; without an id its hits couldn't
  // be tied to one cast.
  if (request.isSharedDamage || !request.isPrimarySkill || request.skillCastId < 1) return false;
  SkillEffectContext effect;
  effect.kind = SkillEffectKind::Damage;
  effect.sourceRuntime = request.sourceRuntime;
  effect.skillId = request.skillId.IsBlank() ? request.sourceId : request.skillId;
  effect.castId = request.skillCastId;
  effect.isPrimarySkill = true;
  return TryBlockSkillEffect(effect);
}

bool HitIntake::TryBlockSkillEffect(SkillEffectContext& context) {
  if (!context.targetRuntime) context.targetRuntime = owner_.shared_from_this();
  // A cast blocked as a whole earlier is refused at once, without asking the traits again.
  if (IsSkillCastBlocked(context.castId)) {
    context.Block("SkillCastBlocked");
    return true;
  }
  owner_.traits.BeforeReceiveSkillEffect(context);
  if (!context.IsBlocked()) return false;
  // Remembers the cast, so its later effects on this character are blocked too.
  if (context.ShouldBlockWholeCast()) BlockSkillCast(context.castId);
  return true;
}

void HitIntake::BlockSkillCast(int castId) {
  if (castId > 0) blockedSkillCastIds_.insert(castId);
}

// Heals.

HealingResult HitIntake::Heal(const HealingInfo& request) {
  if (!owner_.IsAlive()) return {};
  CharacterStats& stats = owner_.Stats();
  const float before = stats.currentHealth;
  HealingResult result{.requestedHealing = std::max(request.baseHealing, 0.0f), .sourceId = request.sourceId};
  const int pyroErosion = owner_.cataclysm.ActiveCount(CataclysmType::PyroErosion);
  // A reduction of 0.3 turns 50 requested into 35.
  result.modifiedHealing =
      result.requestedHealing * (1 - CataclysmResolver::GetPyroErosionHealReductionPercent(pyroErosion));
  stats.Heal(result.modifiedHealing);
  owner_.RefreshRecoveryState();
  // Measured from the health change, so healing beyond the maximum isn't counted.
  result.appliedHealing = std::max(stats.currentHealth - before, 0.0f);
  if (result.appliedHealing > 0 && owner_.OwnerCharacter())
    owner_.OwnerCharacter()->TryPlayHealImpact(result.appliedHealing);
  // Raised even when nothing was healed, for instance at full health.
  owner_.HealingResolved.Raise(owner_, request, result);
  return result;
}
