#pragma once
#include <memory>

#include "basics/character_types.h"
#include "characters/character_template.h"
#include "engine/core/routine.h"

class CharacterBase;
class SkillContext;

// Casts a character's primary skill: wind-up, cast, impact, recovery. One at a time; a new cast, death or the
// end of the battle interrupts it. Mana once paid is gone.
class PrimarySkillCast {
 public:
  using Context = std::shared_ptr<SkillContext>;
  explicit PrimarySkillCast(CharacterBase& caster) : caster_(caster) {}

  void ApplyConfig(const PrimarySkillConfig* config);
  // Null while the skill is not learned. `applyTraits` runs the traits' before-cast hook on the context.
  Context BuildContext(const CharacterPtr& target, bool applyTraits = true);

  // False when nothing was started. The cooldown begins now; both its timers are set before the first step,
  // so that a reset within the cast lasts.
  bool Use(const CharacterPtr& target);
  void Interrupt();
  bool IsCasting() const { return context_ != nullptr; }

  // Previews: they run the traits' hook on a context without a target.
  float GetCooldown();
  float GetManaCostPreview();
  float GetExecutionDuration() const;  // wind-up and recovery
  float WindupTime() const { return data_.windupTime; }

  // Each also sets the battle unit's timer.
  void ResetCooldown();
  void ReduceCooldownRemaining(float percent);
  bool ExtendCooldownRemaining(float percent);
  void ForgetCooldown() { nextReadyTime_ = 0; }  // for another character

 private:
  SkillResolvedData ResolveData() const;
  double RemainingCooldown() const;
  Routine Cast(Context context);
  Routine Perform(Context context);
  DamageResult ResolveImpact(SkillContext& context);
  // None when the target stands on the caster's own side.
  DamageResult DealDefaultHit(SkillContext& context);

  CharacterBase& caster_;
  const SkillDefinitionSO* skill_ = nullptr;
  SkillResolvedData data_;
  float manaCost_ = 0;
  float lastCooldown_ = 0;
  double nextReadyTime_ = 0;
  Context context_;
  RoutineHandle routine_;
};
