/*
 * Holds the timers of a unit in battle and makes its decisions. DecideAction first settles whether
 * the primary skill is used, and Plan then finds a target: from the skill's own modules if one
 * resolves it, otherwise through SelectTargetForRange, which narrows the candidates by taunt and
 * range before a policy picks one. The timers are absolute times, so what remains is the
 * difference from now. Distances come from a function the caller passes; without it, the range
 * filter finds nobody and the nearest target is ranked by its other criteria.
 */
#include "battle/units/battle_unit_runtime.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <tuple>

#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/core/text.h"

namespace {

// Stands in for a missing distance, so that candidates tie on it and the next criterion decides.
constexpr int Unknown = std::numeric_limits<int>::max();

int DistanceOr(const BattleUnitRuntime::DistanceTo& distance, const BattleUnitRuntime& candidate,
               int otherwise) {
  return distance ? std::max(0, distance(candidate)) : otherwise;
}

}  // namespace

BattleUnitRuntime::BattleUnitRuntime(CharacterPtr character, BattleSide side, Vec2Int cell,
                                     CharacterBase* body, bool isSummon, std::string summonOwnerId)
    : character(std::move(character)),
      body(body),
      side(side),
      isSummon(isSummon),
      summonOwnerId(std::move(summonOwnerId)),
      cell_(cell) {}

BattleUnitPtr BattleUnitRuntime::Create(CharacterPtr character, BattleSide side, Vec2Int cell,
                                        CharacterBase* body, bool isSummon, std::string summonOwnerId) {
  BattleUnitPtr unit(
      new BattleUnitRuntime(std::move(character), side, cell, body, isSummon, std::move(summonOwnerId)));
  // The body is given the shared pointer, which exists only once construction is done; hence a
  // factory rather than the constructor.
  if (body) body->SetActiveBattleRuntime(unit);
  return unit;
}

// The character and its body must agree; a unit without a body goes by the character alone.
bool BattleUnitRuntime::IsAlive() const { return character->IsAlive() && (!body || body->ShowsAlive()); }
bool BattleUnitRuntime::BlocksCell() const {
  return body ? body->BlocksBattleCell() : character->IsAlive() || IsPendingRevive();
}
bool BattleUnitRuntime::IsDeathVisualPlaying() const { return body && body->IsDeathVisualPlaying(); }
int BattleUnitRuntime::AttackRange() const { return character->CurrentAttackRange(); }
int BattleUnitRuntime::MoveRange() const { return character->CurrentMoveRange(); }

// Timers.

void BattleUnitRuntime::DelayNextAction(float seconds) {
  // Only ever moves the time later: ready at 10 with now at 8, a delay of 1 changes nothing and a
  // delay of 3 gives 11.
  nextActionReadyTime = std::max(nextActionReadyTime, Clock::Now() + std::max(0.0f, seconds));
}
void BattleUnitRuntime::MarkPrimarySkillUsed(double now, float cooldown) {
  nextSkillReadyTime = now + std::max(0.0f, cooldown);
}

void BattleUnitRuntime::ReducePrimarySkillCooldownRemaining(float reductionPercent) {
  const double remaining = nextSkillReadyTime - Clock::Now();
  // A reduction of 0.3 turns 10 s into 7 s; 1 or more makes the skill ready now. The negated
  // comparison also turns away NaN.
  if (!(reductionPercent > 0) || remaining <= 0) return;
  nextSkillReadyTime = Clock::Now() + (1 - std::min(reductionPercent, 1.0f)) * remaining;
}

bool BattleUnitRuntime::ExtendPrimarySkillCooldownRemaining(float extensionPercent,
                                                            float fallbackCooldownSeconds) {
  const double remaining = std::max(0.0, nextSkillReadyTime - Clock::Now());
  // An extension of 0.5 turns 4 s left into 6 s. A skill that is ready has nothing to extend, so
  // the share is taken of the fallback: 0.5 of 8 s starts a cooldown of 4 s.
  const double added = std::max(0.0f, extensionPercent) *
                       (remaining > 0 ? remaining : std::max(0.0f, fallbackCooldownSeconds));
  if (!(added > 0)) return false;
  nextSkillReadyTime = Clock::Now() + remaining + added;
  return true;
}

bool BattleUnitRuntime::ConsumeImmediatePrimarySkillCastRequest() {
  // Reading clears the request, so one request is reported once.
  return std::exchange(pendingImmediateCast_, false);
}

// Decisions.

bool BattleUnitRuntime::ShouldUsePrimarySkill(double now, bool ignoreCastChance) {
  const PrimarySkillConfig& skill = character->Template().primarySkillConfig;
  if (!skill.definition || now < nextSkillReadyTime) return false;

  // The body's preview has precedence; at 0 or less the configured cost is used instead. If that
  // is also 0 or less, mana is not checked.
  float cost = body ? body->GetPrimarySkillManaCostPreview() : 0;
  if (cost <= 0) cost = skill.Resolve().manaCost;
  if (cost > 0 && character->Stats().currentMana < cost) return false;

  if (character->PrimarySkillLevel() <= 0) return false;
  if (!CanUsePrimarySkillByModules(skill.definition, character->ResolvePrimarySkill())) return false;
  // The roll comes last, so a skill barred by cooldown, mana, level or a module uses no random
  // number. Immediate casts skip it.
  return ignoreCastChance || Random::Chance(Clamp01(character->CurrentSkillCastChance()));
}

bool BattleUnitRuntime::CanUsePrimarySkillByModules(const SkillDefinitionSO* definition,
                                                    const SkillResolvedData& data) {
  if (!definition) return true;
  return std::ranges::all_of(definition->modules, [&](const SkillModuleSO* module) {
    // Modules that set no condition do not stand in the way; those that do must all agree.
    const auto* condition = dynamic_cast<const ISkillCastCondition*>(module);
    return !condition || condition->CanUseSkill(*this, data);
  });
}

bool BattleUnitRuntime::TryResolvePrimarySkillTarget(BattleUnitPtr& target, int& requiredRange) {
  if (const SkillDefinitionSO* skill = character->Template().primarySkillConfig.definition) {
    const SkillResolvedData data = character->ResolvePrimarySkill();
    for (const SkillModuleSO* module : skill->modules) {
      const auto* resolver = dynamic_cast<const ISkillBattleTargetResolver*>(module);
      // Both results are reset for each module, so nothing a failed resolver wrote reaches the
      // next. The first that succeeds decides, even if it names no target; later modules are not
      // asked.
      target = nullptr;
      requiredRange = AttackRange();
      if (!resolver || !resolver->TryResolveTarget(*this, data, target, requiredRange)) continue;
      requiredRange = std::max(0, requiredRange);
      return target != nullptr;
    }
  }
  target = nullptr;
  requiredRange = AttackRange();
  return false;
}

std::optional<BattleActionPlan> BattleUnitRuntime::DecideAction(const BattleUnitList& candidates, double now,
                                                                const DistanceTo& distance,
                                                                int preferredBasicAttackRange) {
  const bool usePrimarySkill = ShouldUsePrimarySkill(now);
  return Plan(candidates, distance, usePrimarySkill,
              usePrimarySkill ? AttackRange() : std::max(0, preferredBasicAttackRange));
}

std::optional<BattleActionPlan> BattleUnitRuntime::TryDecideImmediatePrimarySkillAction(
    const BattleUnitList& candidates, double now, const DistanceTo& distance) {
  if (!ShouldUsePrimarySkill(now, true)) return {};
  return Plan(candidates, distance, true, AttackRange());
}

std::optional<BattleActionPlan> BattleUnitRuntime::Plan(const BattleUnitList& candidates,
                                                        const DistanceTo& distance, bool usePrimarySkill,
                                                        int range) {
  BattleActionPlan plan{.usePrimarySkill = usePrimarySkill, .requiredRange = range};
  Policy policy;
  if (usePrimarySkill) {
    policy = character->GetPrimarySkillTargetPolicy();
    plan.usesCustomSkillTargeting = TryResolvePrimarySkillTarget(plan.target, plan.requiredRange);
  }
  if (!plan.usesCustomSkillTargeting) {
    // A resolver may have changed the range before yielding no target, so the plain one is
    // restored.
    plan.requiredRange = range;
    plan.target = SelectTargetForRange(candidates, distance, range, policy);
  }
  if (!plan.target) return {};
  plan.targetDistance = DistanceOr(distance, *plan.target, 0);
  return plan;
}

// Targets.

BattleUnitPtr BattleUnitRuntime::SelectTargetForRange(const BattleUnitList& candidates,
                                                      const DistanceTo& distance, int range,
                                                      Policy policy) const {
  // Taunting goes before range: with range 1, a taunter at 4 is chosen over another unit at 1. If
  // no eligible unit is in range, the whole eligible list is used, and the caller gets a target to
  // walk to.
  const BattleUnitList taunting = FilterTauntTargets(candidates);
  const BattleUnitList& eligible = taunting.empty() ? candidates : taunting;
  const BattleUnitList inRange = FilterTargetsInRange(eligible, distance, range);
  return SelectTarget(inRange.empty() ? eligible : inRange, distance, policy);
}

BattleUnitList BattleUnitRuntime::FilterTauntTargets(const BattleUnitList& candidates) {
  BattleUnitList taunting;
  for (const BattleUnitPtr& candidate : candidates)
    if (candidate->IsAlive() && candidate->character->IsTaunting()) taunting.push_back(candidate);
  return taunting;
}

BattleUnitList BattleUnitRuntime::FilterTargetsInRange(const BattleUnitList& candidates,
                                                       const DistanceTo& distance, int range) {
  BattleUnitList inRange;
  if (!distance) return inRange;
  for (const BattleUnitPtr& candidate : candidates)
    if (candidate->IsAlive() && std::max(0, distance(*candidate)) <= std::max(0, range))
      inRange.push_back(candidate);
  return inRange;
}

BattleUnitPtr BattleUnitRuntime::SelectTarget(const BattleUnitList& candidates, const DistanceTo& distance,
                                              Policy policy) const {
  switch (policy.value_or(character->CurrentTargetPolicy())) {
    case BattleTargetPolicy::Random:
      return SelectRandom(candidates);
    case BattleTargetPolicy::LowestHealthPercent:
      return SelectLowestHealthPercent(candidates, distance);
    case BattleTargetPolicy::FrontlineFirst:
      break;
  }
  return SelectNearest(candidates, distance);
}

// Among equals the one in the nearer row, then the one closer to the player's back column for the player and
// to the enemy's for the enemy.
BattleUnitPtr BattleUnitRuntime::SelectNearest(const BattleUnitList& candidates,
                                               const DistanceTo& distance) const {
  BattleUnitPtr nearest;
  std::tuple<int, int, int> least;
  for (const BattleUnitPtr& candidate : candidates) {
    if (!candidate->IsAlive()) continue;
    const Vec2Int cell = candidate->GridPosition();
    // Compared from left to right: (2, 0, 5) beats (2, 1, 3) by its row. The column is negated for
    // the enemy, so that the larger x ranks first. On a full tie the earlier candidate stays.
    const std::tuple rank(DistanceOr(distance, *candidate, Unknown), std::abs(cell.y - cell_.y),
                          side == BattleSide::Player ? cell.x : -cell.x);
    if (nearest && rank >= least) continue;
    nearest = candidate;
    least = rank;
  }
  return nearest;
}

BattleUnitPtr BattleUnitRuntime::SelectLowestHealthPercent(const BattleUnitList& candidates,
                                                           const DistanceTo& distance) const {
  BattleUnitPtr weakest;
  float leastHealth = 0;
  int leastDistance = Unknown;
  for (const BattleUnitPtr& candidate : candidates) {
    const CharacterStats& stats = candidate->character->Stats();
    const float maxHealth = stats.maxHealth.GetValue();
    // A maximum of 0 or less would spoil the division, so such a unit is passed over.
    if (!candidate->IsAlive() || maxHealth <= 0) continue;
    const float health = stats.currentHealth / maxHealth;
    const int away = DistanceOr(distance, *candidate, Unknown);
    // 30 of 100 and 60 of 200 are the same share, so between those two the nearer unit wins.
    const bool better =
        !weakest || health < leastHealth || (Approximately(health, leastHealth) && away < leastDistance);
    if (!better) continue;
    weakest = candidate;
    leastHealth = health;
    leastDistance = away;
  }
  return weakest;
}

BattleUnitPtr BattleUnitRuntime::SelectRandom(const BattleUnitList& candidates) const {
  BattleUnitList living;
  std::ranges::copy_if(candidates, std::back_inserter(living),
                       [](const BattleUnitPtr& candidate) { return candidate->IsAlive(); });
  return Random::Pick(living);
}

// The gauge.

void BattleUnitRuntime::TickGauge(float deltaTime, float gaugeMax, float gaugeGainPerSpeed) {
  if (!IsAlive()) return;
  // The floors let even a unit with no speed fill its gauge. With 2 per speed, speed 5 and 0.1 s
  // the gain is 1; from 99.5 with a maximum of 100 it stops at 100.
  const float gain =
      std::max(0.01f, gaugeGainPerSpeed) * std::max(0.1f, character->Stats().speed.GetValue()) * deltaTime;
  actionGauge = std::max(0.0f, std::min(actionGauge + gain, gaugeMax));
}
bool BattleUnitRuntime::IsActionReady(float gaugeThreshold, double now) const {
  return IsAlive() && now >= nextActionReadyTime && actionGauge >= gaugeThreshold;
}
// What exceeds the amount is kept: 120 less 100 leaves 20. A shortfall ends at 0.
void BattleUnitRuntime::ConsumeGauge(float amount) { actionGauge = std::max(0.0f, actionGauge - amount); }
