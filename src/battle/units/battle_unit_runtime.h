#pragma once
#include <functional>
#include <optional>
#include <string>

#include "battle/battle_types.h"
#include "characters/character_runtime.h"
#include "engine/core/ref.h"

class CharacterBase;

// What a unit is about to do.
struct BattleActionPlan {
  BattleUnitPtr target;
  bool usePrimarySkill = false;
  int targetDistance = 0;
  int requiredRange = 0;
  bool usesCustomSkillTargeting = false;  // a skill module chose the target: it is kept
};

// One unit's battle state: character, cell, action timing and target choice. It holds only rules and works
// with and without an object on the field.
class BattleUnitRuntime : public std::enable_shared_from_this<BattleUnitRuntime> {
 public:
  // Tells the body that it belongs to this unit now.
  static BattleUnitPtr Create(CharacterPtr character, BattleSide side, Vec2Int cell,
                              CharacterBase* body = nullptr, bool isSummon = false,
                              std::string summonOwnerId = {});

  const CharacterPtr character;  // the model, never missing
  const Ref<CharacterBase> body;
  const BattleSide side;
  const bool isSummon;
  const std::string summonOwnerId;

  Vec2Int GridPosition() const { return cell_; }
  void SetGridPosition(Vec2Int cell) { cell_ = cell; }  // only for the grid

  bool IsAlive() const;  // both model and body must be alive
  bool IsPendingRevive() const { return character->IsPendingRevive(); }
  bool BlocksCell() const;  // also while it dissolves or waits for a revive
  bool IsDeathVisualPlaying() const;
  int AttackRange() const;  // at least 1
  int MoveRange() const;    // at least 0

  // Timers, in game time.
  double nextActionReadyTime = 0;
  double nextSkillReadyTime = 0;
  void DelayNextAction(float seconds);  // never brings it forward
  void MarkPrimarySkillUsed(double now, float cooldown);
  void ResetPrimarySkillCooldown() { nextSkillReadyTime = 0; }
  void ReducePrimarySkillCooldownRemaining(float reductionPercent);
  bool ExtendPrimarySkillCooldownRemaining(float extensionPercent, float fallbackCooldownSeconds = 0);
  // One more cast within the present action.
  void RequestImmediatePrimarySkillCast() { pendingImmediateCast_ = true; }
  bool ConsumeImmediatePrimarySkillCastRequest();

  // Decisions.
  using DistanceTo = std::function<int(const BattleUnitRuntime& candidate)>;
  bool ShouldUsePrimarySkill(double now, bool ignoreCastChance = false);
  bool CanUsePrimarySkillByModules(const SkillDefinitionSO* definition, const SkillResolvedData& data);
  bool TryResolvePrimarySkillTarget(BattleUnitPtr& target, int& requiredRange);
  std::optional<BattleActionPlan> DecideAction(const BattleUnitList& candidates, double now,
                                               const DistanceTo& distance, int preferredBasicAttackRange);
  std::optional<BattleActionPlan> TryDecideImmediatePrimarySkillAction(const BattleUnitList& candidates,
                                                                       double now,
                                                                       const DistanceTo& distance);

  // Targets: taunting units first, then those in range, then by policy. The unit's own policy is used
  // when none is given.
  using Policy = std::optional<BattleTargetPolicy>;
  BattleUnitPtr SelectTargetForRange(const BattleUnitList& candidates, const DistanceTo& distance, int range,
                                     Policy policy = {}) const;
  BattleUnitPtr SelectTarget(const BattleUnitList& candidates, const DistanceTo& distance,
                             Policy policy = {}) const;
  static BattleUnitList FilterTauntTargets(const BattleUnitList& candidates);
  static BattleUnitList FilterTargetsInRange(const BattleUnitList& candidates, const DistanceTo& distance,
                                             int range);

  // Unused: a gauge that fills with speed. Battles run on the timers above.
  float actionGauge = 0;
  void TickGauge(float deltaTime, float gaugeMax, float gaugeGainPerSpeed);
  bool IsActionReady(float gaugeThreshold, double now) const;
  void ConsumeGauge(float amount);

 private:
  BattleUnitRuntime(CharacterPtr character, BattleSide side, Vec2Int cell, CharacterBase* body, bool isSummon,
                    std::string summonOwnerId);
  std::optional<BattleActionPlan> Plan(const BattleUnitList& candidates, const DistanceTo& distance,
                                       bool usePrimarySkill, int range);
  BattleUnitPtr SelectNearest(const BattleUnitList& candidates, const DistanceTo& distance) const;
  BattleUnitPtr SelectLowestHealthPercent(const BattleUnitList& candidates, const DistanceTo& distance) const;
  BattleUnitPtr SelectRandom(const BattleUnitList& candidates) const;

  Vec2Int cell_;
  bool pendingImmediateCast_ = false;
};
