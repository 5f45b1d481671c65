/*
 * Each member passes its own qualified name to Unwritten and does nothing else: arguments go
 * unread, no state changes and no member calls another. Those with a result hold no return
 * statement, so control must not come back from that call.
 */
#include "battle/primary_skill_cast.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void PrimarySkillCast::ApplyConfig(const PrimarySkillConfig* config) {
  Unwritten("PrimarySkillCast::ApplyConfig");
}
void PrimarySkillCast::RefreshFromRuntime() { Unwritten("PrimarySkillCast::RefreshFromRuntime"); }
bool PrimarySkillCast::Use(const CharacterPtr& target) { Unwritten("PrimarySkillCast::Use"); }
void PrimarySkillCast::Interrupt() { Unwritten("PrimarySkillCast::Interrupt"); }
float PrimarySkillCast::GetCooldown() { Unwritten("PrimarySkillCast::GetCooldown"); }
float PrimarySkillCast::GetManaCostPreview() { Unwritten("PrimarySkillCast::GetManaCostPreview"); }
float PrimarySkillCast::GetExecutionDuration() const { Unwritten("PrimarySkillCast::GetExecutionDuration"); }
void PrimarySkillCast::ResetCooldown() { Unwritten("PrimarySkillCast::ResetCooldown"); }
void PrimarySkillCast::ReduceCooldownRemaining(float percent) {
  Unwritten("PrimarySkillCast::ReduceCooldownRemaining");
}
bool PrimarySkillCast::ExtendCooldownRemaining(float percent) {
  Unwritten("PrimarySkillCast::ExtendCooldownRemaining");
}
PrimarySkillCast::Context PrimarySkillCast::BuildContext(const CharacterPtr& target) {
  Unwritten("PrimarySkillCast::BuildContext");
}
// With no co_await or co_return in its body this is a plain function, not a coroutine, so
// Unwritten is reached during the call itself and not when a routine is resumed. The same holds
// for Perform.
Routine PrimarySkillCast::Cast(Context context) { Unwritten("PrimarySkillCast::Cast"); }
Routine PrimarySkillCast::Perform(Context context) { Unwritten("PrimarySkillCast::Perform"); }
DamageResult PrimarySkillCast::ResolveImpact(SkillContext& context) {
  Unwritten("PrimarySkillCast::ResolveImpact");
}
DamageResult PrimarySkillCast::DealDefaultHit(SkillContext& context) {
  Unwritten("PrimarySkillCast::DealDefaultHit");
}
