#pragma once
#include <functional>

#include "engine/core/color.h"
#include "engine/core/object.h"

class CharacterBase;
class Line;

// A rope with a hook: it flies to the target, holds it, drags it along and comes back.
class HookPullSkillView : public Component {
 public:
  struct Options {
    bool moveTarget = true;  // to the middle of the cell that it holds when it arrives there
    Vec2 originOffset, targetOffset;
    float flightDuration = 0.2f, hitHoldDuration = 0.1f, pullDuration = 0.3f, retractDuration = 0.2f;
    float ropeWidth = 0.05f, hookSize = 0.3f;
    Color ropeColor, hookColor;
  };
  // `onComplete` comes exactly once, also when the battle ends before, or at once without a caster or target.
  static HookPullSkillView* Play(CharacterBase* caster, CharacterBase* target, const Options& options,
                                 std::function<void()> onComplete);

 private:
  void OnDestroy() override { Complete(); }
  void BuildLines();
  Vec2 Hand() const;   // where the caster holds the rope
  Vec2 Catch() const;  // where the hook sits on the target
  Routine Run();
  Routine Pull();
  Routine Phase(float seconds, std::function<void(float)> show);
  void Draw(Vec2 hook, Vec2 direction);
  void Complete();

  Ref<CharacterBase> caster_, target_;
  Options options_;
  std::function<void()> onComplete_;
  Ref<Line> rope_, hook_;
  Vec2 hookPlace_;
};
