/*
 * Ends each call in Unwritten with the method's name. Play neither creates a view nor keeps or
 * runs onComplete, and its caster, target and options are not read.
 */
#include "battle/hook_pull_skill_view.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

HookPullSkillView* HookPullSkillView::Play(CharacterBase* caster, CharacterBase* target,
                                           const Options& options, std::function<void()> onComplete) {
  Unwritten("HookPullSkillView::Play");
}
Routine HookPullSkillView::Run() { Unwritten("HookPullSkillView::Run"); }
void HookPullSkillView::Complete() { Unwritten("HookPullSkillView::Complete"); }
void HookPullSkillView::Draw(Vec2 hook, Vec2 direction) { Unwritten("HookPullSkillView::Draw"); }
