/*
 * Joins a character, its body on the field and its cell into one battle unit, and answers
 * questions about it. Create is the way in that also tells the body about its unit. The queries
 * combine the character's state with the body's and cope with a unit that has no body.
 * DelayNextAction moves the time of the next action; the skill, target and gauge methods after it
 * pass their names to Unwritten and change no state themselves.
 */
#include "battle/battle_unit_runtime.h"

#include <algorithm>

#include "battle/character_base.h"
#include "engine/core/clock.h"
#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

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
  // The body is told only once the shared pointer exists, which is why this is not done in the
  // constructor: there, no shared owner could be handed on yet.
  BattleUnitPtr unit(
      new BattleUnitRuntime(std::move(character), side, cell, body, isSummon, std::move(summonOwnerId)));
  if (body) body->SetActiveBattleRuntime(unit);
  return unit;
}

// With a body, character and body must both count as alive. Without one, the character alone
// decides.
bool BattleUnitRuntime::IsAlive() const { return character->IsAlive() && (!body || body->ShowsAlive()); }
// The body decides while there is one, so this can differ from IsAlive. Without a body, a living
// character blocks its cell.
bool BattleUnitRuntime::BlocksCell() const { return body ? body->BlocksBattleCell() : character->IsAlive(); }
bool BattleUnitRuntime::IsDeathVisualPlaying() const { return body && body->IsDeathVisualPlaying(); }
// At least 1, so a character range of 0 still reaches one cell.
int BattleUnitRuntime::AttackRange() const { return std::max(1, character->CurrentAttackRange()); }
// A negative range counts as 0, which means no movement.
int BattleUnitRuntime::MoveRange() const { return std::max(0, character->CurrentMoveRange()); }

void BattleUnitRuntime::DelayNextAction(float seconds) {
  // Only ever moves the time later. At time 10 with the next action at 12, a delay of 1 leaves 12
  // and a delay of 3 makes it 13. A negative delay counts as 0.
  nextActionReadyTime = std::max(nextActionReadyTime, Clock::Now() + std::max(0.0f, seconds));
}
void BattleUnitRuntime::MarkPrimarySkillUsed(double now, float cooldown) {
  Unwritten("BattleUnitRuntime::MarkPrimarySkillUsed");
}
void BattleUnitRuntime::ReducePrimarySkillCooldownRemaining(float reductionPercent) {
  Unwritten("BattleUnitRuntime::ReducePrimarySkillCooldownRemaining");
}
// The fallback duration is not read here, and no cooldown is changed.
bool BattleUnitRuntime::ExtendPrimarySkillCooldownRemaining(float extensionPercent,
                                                            float fallbackCooldownSeconds) {
  Unwritten("BattleUnitRuntime::ExtendPrimarySkillCooldownRemaining");
}
bool BattleUnitRuntime::ConsumeImmediatePrimarySkillCastRequest() {
  Unwritten("BattleUnitRuntime::ConsumeImmediatePrimarySkillCastRequest");
}
bool BattleUnitRuntime::ShouldUsePrimarySkill(double now, bool ignoreCastChance) {
  Unwritten("BattleUnitRuntime::ShouldUsePrimarySkill");
}
bool BattleUnitRuntime::CanUsePrimarySkillByModules(const SkillDefinitionSO* definition,
                                                    const SkillResolvedData& data) {
  Unwritten("BattleUnitRuntime::CanUsePrimarySkillByModules");
}
// Neither target nor requiredRange is written here, so the caller's values stay as they were.
bool BattleUnitRuntime::TryResolvePrimarySkillTarget(BattleUnitPtr& target, int& requiredRange) {
  Unwritten("BattleUnitRuntime::TryResolvePrimarySkillTarget");
}
// Neither the candidates nor the distance function is used here, and no plan is built.
std::optional<BattleActionPlan> BattleUnitRuntime::DecideAction(const BattleUnitList& candidates, double now,
                                                                const DistanceTo& distance,
                                                                int preferredBasicAttackRange) {
  Unwritten("BattleUnitRuntime::DecideAction");
}
std::optional<BattleActionPlan> BattleUnitRuntime::TryDecideImmediatePrimarySkillAction(
    const BattleUnitList& candidates, double now, const DistanceTo& distance) {
  Unwritten("BattleUnitRuntime::TryDecideImmediatePrimarySkillAction");
}
BattleUnitPtr BattleUnitRuntime::SelectTargetForRange(const BattleUnitList& candidates,
                                                      const DistanceTo& distance, int range,
                                                      Policy policy) const {
  Unwritten("BattleUnitRuntime::SelectTargetForRange");
}
BattleUnitPtr BattleUnitRuntime::SelectTarget(const BattleUnitList& candidates, const DistanceTo& distance,
                                              Policy policy) const {
  Unwritten("BattleUnitRuntime::SelectTarget");
}
// Takes the candidates by constant reference, so the caller's list cannot be changed through it.
BattleUnitList BattleUnitRuntime::FilterTauntTargets(const BattleUnitList& candidates) {
  Unwritten("BattleUnitRuntime::FilterTauntTargets");
}
BattleUnitList BattleUnitRuntime::FilterTargetsInRange(const BattleUnitList& candidates,
                                                       const DistanceTo& distance, int range) {
  Unwritten("BattleUnitRuntime::FilterTargetsInRange");
}
// The gauge is not changed here, nor is it in ConsumeGauge.
void BattleUnitRuntime::TickGauge(float deltaTime, float gaugeMax, float gaugeGainPerSpeed) {
  Unwritten("BattleUnitRuntime::TickGauge");
}
bool BattleUnitRuntime::IsActionReady(float gaugeThreshold, double now) const {
  Unwritten("BattleUnitRuntime::IsActionReady");
}
void BattleUnitRuntime::ConsumeGauge(float amount) { Unwritten("BattleUnitRuntime::ConsumeGauge"); }
BattleUnitPtr BattleUnitRuntime::SelectNearest(const BattleUnitList& candidates,
                                               const DistanceTo& distance) const {
  Unwritten("BattleUnitRuntime::SelectNearest");
}
BattleUnitPtr BattleUnitRuntime::SelectLowestHealthPercent(const BattleUnitList& candidates,
                                                           const DistanceTo& distance) const {
  Unwritten("BattleUnitRuntime::SelectLowestHealthPercent");
}
BattleUnitPtr BattleUnitRuntime::SelectRandom(const BattleUnitList& candidates) const {
  Unwritten("BattleUnitRuntime::SelectRandom");
}
