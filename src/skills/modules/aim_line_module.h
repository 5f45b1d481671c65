#pragma once
#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_module.h"
#include "engine/core/object.h"

class CharacterBase;

// A line from the caster to its target during the wind-up.
struct AimLineModuleSO : SkillModuleSO {
  Color color = Color::Hex(0xff5214, 0.7f);
  float width = 0.04f;
  bool followTarget = true;
  Vec2 offset;

  void OnWindup(SkillContext& context) const override;
  void OnCast(SkillContext& context) const override { Remove(context); }
  void OnRecover(SkillContext& context) const override { Remove(context); }
  void OnInterrupted(SkillContext& context) const override { Remove(context); }

  FIELDS(color, width, followTarget, offset)

 private:
  static void Remove(SkillContext& context);
};

// Ends itself with the caster, and with a target that it follows.
class AimLineFollower : public Component {
 public:
  void Bind(CharacterBase& caster, CharacterBase& target, bool followTarget, Vec2 offset);

 private:
  void OnLateUpdate() override;
  Ref<CharacterBase> caster_, target_;
  bool followTarget_ = true;
  Vec2 offset_;
};
