/*
 * Keeps two counters for a character and turns them into attack speed and chain lightning.
 * OnAfterBasicAttack adds a stack from an attack's result and replaces the speed modifier.
 * OnBasicAttackFired counts shots and, at the threshold, starts a routine on the caster's body
 * that jumps from opponent to opponent. ClearStacks drops both counters and the modifier at the
 * start and end of a battle. Trait totals are looked up at each event, so they can change the cap
 * and the threshold during a battle.
 */
#include "skills/modules/hero/focused_rhythm.h"

#include <algorithm>
#include <random>

#include "battle/battle_manager.h"
#include "battle/show/battle_order.h"
#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/units/character_base.h"
#include "characters/abilities/basic_attack_trait_context.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/draw/line.h"
#include "skills/skill_hits.h"
#include "skills/skill_targets.h"
#include "skills/timed_effects.h"
#include "skills/traits/tuning/focused_rhythm_trait.h"
#include "skills/unit_choice.h"

namespace {

// The level's value is used only if both it and the level are positive. A value of 0 at level 3
// gives the fallback, and a negative fallback gives 0.
float LevelValueOr(const SkillResolvedData& data, float value, float fallback) {
  return data.skillLevel > 0 && value > 0 ? value : std::max(fallback, 0.0f);
}

// Distance is measured from the last unit in the list, not from the caster, so a chain can travel
// beyond the caster's reach. The list must not be empty. Units already in it are excluded, so no
// unit is struck twice by one chain.
BattleUnitPtr FindNextLightningTarget(const BattleUnitRuntime& caster, const BattleUnitList& reached,
                                      int reach) {
  BattleUnitList candidates = OpponentsOf(caster);
  const auto distance = [&](const BattleUnitRuntime& unit) { return GridDistance(*reached.back(), unit); };
  std::erase_if(candidates, [&](const BattleUnitPtr& unit) {
    return distance(*unit) > reach || std::ranges::count(reached, unit) > 0;
  });
  return FirstOrNull(SortedBy(candidates, distance));
}

Routine DestroyBoltAfter(Ref<SceneObject> bolt, float seconds) {
  co_await Wait(seconds);
  bolt->Destroy();
}

}  // namespace

void FocusedRhythmSkillModuleSO::ClearStacks(CharacterRuntime& runtime) const {
  // This also resets the shots counted towards the next lightning, as both counters live in one
  // record.
  rhythms_.Erase(runtime);
  runtime.Stats().attackSpeedMultiplier.RemoveAllModifiersFromSource(AttackSpeedSourceId);
}

void FocusedRhythmSkillModuleSO::OnAfterBasicAttack(CharacterRuntime& runtime, const SkillResolvedData& data,
                                                    BasicAttackTraitContext&,
                                                    const DamageResult& result) const {
  // A dodged attack adds no stack, but takes none away either.
  if (requireHit && result.isDodged) return;
  // At least one stack is allowed: a maximum of 20 with a reduction of 25 gives 1.
  const int cap =
      std::max(maxStacks - FocusedRhythmTraitSO::ResolveTraitTotals(runtime).maxStackReduction, 1);
  int& stacks = rhythms_.Of(runtime).stacks;
  // If the cap has dropped below the current stacks, this lowers them to it.
  stacks = std::min(stacks + 1, cap);
  const float bonus = LevelValueOr(data, data.baseDamage, attackSpeedBonusPerStack) * float(stacks);
  CharacterStat& speed = runtime.Stats().attackSpeedMultiplier;
  // The bonus covers all stacks, so the old modifier must go first. At 0.05 a stack, the third
  // attack leaves a single +0.15; without the removal, 0.05, 0.10 and 0.15 would add up.
  speed.RemoveAllModifiersFromSource(AttackSpeedSourceId);
  if (bonus > 0) speed.AddModifier(BuffUntilBattleEnd(bonus, StatModType::Flat, AttackSpeedSourceId));
  if (enableDebugLog)
    Log::Info("FocusedRhythm",
              "actor={} stacks={}/{} attackSpeedMultiplierFlatBonus=+{:.2f} "
              "currentAttackSpeedMultiplier={:.2f}",
              runtime.CharacterName(), stacks, cap, bonus, speed.GetValue());
}

void FocusedRhythmSkillModuleSO::OnBasicAttackFired(CharacterRuntime& runtime, const SkillResolvedData& data,
                                                    BasicAttackTraitContext& context) const {
  // Such a shot isn't counted either, so the counter stays where it was.
  if (requireWeaponAttackForLightning && !context.hasWeaponAttack) return;
  const FocusedRhythmTraitTotals totals = FocusedRhythmTraitSO::ResolveTraitTotals(runtime);
  int& shots = rhythms_.Of(runtime).shotsSinceLightning;
  // Counts shots fired, whether or not they hit. A threshold of 6 with a reduction of 2 triggers
  // on the fourth shot; at 1 or less, each counted shot triggers.
  if (++shots < lightningTriggerHitCount - totals.triggerHitReduction) return;
  // Reset before the checks below, so the charge is spent even if no lightning can start.
  shots = 0;
  const BattleUnitPtr caster = UnitOf(runtime.shared_from_this());
  if (!caster || !caster->body || !context.targetUnit || !context.targetUnit->body) return;
  const float attackShare = LevelValueOr(data, data.attackRatio, lightningAttackDamageMultiplier);
  // The share and the totals are passed by value and stay fixed for the whole chain, while the
  // caster's attack is read anew at each hit.
  caster->body->StartRoutine(ChainLightningRoutine(caster, context.targetUnit, attackShare, totals));
}

// A jump is aimed before its delay and hits after it.
Routine FocusedRhythmSkillModuleSO::ChainLightningRoutine(BattleUnitPtr caster, BattleUnitPtr from,
                                                          float attackShare,
                                                          FocusedRhythmTraitTotals totals) const {
  const int reach = std::max(lightningSearchRange + totals.lightningRangeBonus, 1);
  // The target of the basic attack starts the list, so the lightning leaves from it but doesn't
  // damage it. A lone opponent is therefore never struck.
  BattleUnitList reached(1, from);
  Vec2 fromPoint = from->body->WorldPosition();
  bool soundPlayed = false;
  // With 4 targets and a bonus of 1, up to 5 opponents are struck after the starting one. The
  // chain ends early when nobody new is in reach.
  for (int jumps = std::max(maxLightningTargets + totals.lightningJumpBonus, 1); jumps > 0; --jumps) {
    const BattleUnitPtr next = FindNextLightningTarget(*caster, reached, reach);
    if (!next || !next->body) co_return;
    const Vec2 toPoint = next->body->WorldPosition();
    if (!soundPlayed) soundPlayed = BattleShow::PlayOptionalSfx(lightningSfxId);
    SpawnLightningSegment(fromPoint, toPoint);
    if (lightningJumpDelay > 0) co_await Wait(lightningJumpDelay);
    // The battle may have ended during the wait.
    if (!BattleManager::Require().IsBattleRunning()) co_return;
    // A target that died during the wait takes no damage, but it still joins the list and the
    // chain goes on from it.
    if (next->IsAlive()) ApplyChainLightningDamage(caster->character, *next->character, attackShare, totals);
    reached.push_back(next);
    // The next bolt starts where this one was drawn to, even if the unit has moved since.
    fromPoint = toPoint;
  }
}

// Not a primary-skill hit: it ignores no dodge, and skill blocks don't stop it.
void FocusedRhythmSkillModuleSO::ApplyChainLightningDamage(const CharacterPtr& caster,
                                                           CharacterRuntime& target, float attackShare,
                                                           const FocusedRhythmTraitTotals& totals) const {
  // The two damage bonuses are summed before they multiply: 100 attack, a share of 0.35 and
  // bonuses of 0.2 and 0.1 give 100 * 0.35 * 1.3 = 45.5.
  const float amount = caster->Stats().attack.GetValue() * attackShare *
                       (1 + totals.lightningDamageBonus + totals.focusedLightningDamageBonus);
  if (amount <= 0) return;
  const DamageResult result = target.ReceiveDamage(
      {.baseDamage = amount,
       .type = DamageType::Magical,
       .canCrit = lightningCanCrit,
       .critChance = lightningCanCrit ? caster->GetEffectiveCriticalRate() : 0,
       .critMultiplier = lightningCanCrit ? caster->GetEffectiveCriticalDamageMultiplier() : 1,
       .sourceRuntime = caster,
       .sourceId = ChainLightningSourceId});
  // Mana is restored for each effective hit, so a long chain can restore it several times.
  if (totals.manaRestorePerLightningHit > 0 && IsEffectiveHit(result))
    caster->Stats().RestoreMana(totals.manaRestorePerLightningHit);
}

void FocusedRhythmSkillModuleSO::SpawnLightningSegment(Vec2 from, Vec2 to) const {
  // Drawing has no effect on the outcome, so an unwatched battle skips it.
  if (!BattleShow::Watched()) return;
  SceneObject& bolt = AddTemporaryBattleObject("FocusedRhythmLightning");
  Line& line = bolt.Add<Line>({.startWidth = std::max(lightningWidth, 0.001f),
                               .endWidth = std::max(0.4f * lightningWidth, 0.001f),
                               .startColor = lightningStartColor,
                               .endColor = lightningEndColor,
                               .order = BattleOrder::Effects});
  // A generator of its own: a draw from Random would make a watched battle end differently.
  static std::minstd_rand generator;
  std::uniform_real_distribution<float> jitter(-0.12f, 0.12f);
  // A unit vector at right angles to the bolt, along which the inner points are shifted. Ends that
  // nearly coincide have no usable direction, so a fixed one is used.
  const Vec2 side = Distance(from, to) < 0.01f ? Vec2{0, 1} : Vec2{to.y - from.y, from.x - to.x}.Normalized();
  line.points = {from};
  // Only the three inner points are shifted, by up to 0.12 either way; the ends stay on their
  // exact positions.
  for (const float along : {0.25f, 0.5f, 0.75f})
    line.points.push_back(Lerp(from, to, along) + side * jitter(generator));
  line.points.push_back(to);
  line.StartRoutine(DestroyBoltAfter(bolt, std::max(lightningSegmentDuration, 0.01f)));
}
