#pragma once
#include <functional>
#include <optional>

#include "engine/core/color.h"
#include "engine/core/object.h"
#include "engine/data/fields.h"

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
    Picture hookPicture;  // points right, with its eye near the left edge; none: a hook drawn with lines
  };
  // `onComplete` comes exactly once, also when the battle ends before, or at once without a caster or target.
  static HookPullSkillView* Play(CharacterBase* caster, CharacterBase* target, const Options& options,
                                 std::function<void()> onComplete);

 private:
  void OnDestroy() override { Complete(); }
  void OnLateUpdate() override;
  void BuildLook();
  Vec2 RopeStart() const;    // where the caster holds the rope
  Vec2 TargetPoint() const;  // where the hook sits on the target
  Routine Run();
  Routine Pull();
  Routine Phase(float seconds, std::function<void(float)> show);
  void Draw(Vec2 hook, Vec2 direction);
  void Complete();

  Ref<CharacterBase> caster_, target_;
  Options options_;
  std::function<void()> onComplete_;
  Ref<Line> rope_;
  Ref<SceneObject> hook_;
  Vec2 hookPlace_;
  // Where the target is drawn until the pull ends. Its own motions would take it to its new cell too early.
  std::optional<Vec2> heldPlace_;
};
