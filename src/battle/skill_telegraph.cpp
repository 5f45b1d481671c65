/*
 * Each function passes its name to Unwritten; those with a result have no return statement and
 * rely on that call not coming back.
 */
#include "battle/skill_telegraph.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

float SkillTelegraph::GetDuration() const { Unwritten("SkillTelegraph::GetDuration"); }
void SkillTelegraph::Play(float seconds) { Unwritten("SkillTelegraph::Play"); }
void SkillTelegraph::Reset() { Unwritten("SkillTelegraph::Reset"); }
Routine SkillTelegraph::Run(float seconds) { Unwritten("SkillTelegraph::Run"); }
Sprite* SkillTelegraph::EnsureSweep() { Unwritten("SkillTelegraph::EnsureSweep"); }
