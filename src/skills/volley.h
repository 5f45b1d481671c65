#pragma once
#include <algorithm>
#include <functional>
#include <memory>

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_projectile_style.h"

// One projectile of a skill, from the caster to where its target stands at the launch.
struct SkillShot {
  const SkillProjectileStyleSO* style = nullptr;
  Vec2 originOffset, targetOffset;
  float launchDelay = 0;
  bool showsImpact = true;
};

// The launch delay of a cast's projectile with this index.
constexpr float StaggeredDelay(size_t index, float step) { return float(index) * std::max(step, 0.0f); }

// Gets the cast's context, which the projectile keeps alive. Never called when the battle ends first.
using SkillLanding = std::function<void(SkillContext&)>;

// Launches a projectile that the cast doesn't wait for. Without a style or a body nothing flies: `onLanding`
// runs at once and the result is false.
bool LaunchOrApply(SkillContext& context, const CharacterPtr& target, const SkillShot& shot,
                   SkillLanding onLanding);

// Projectiles that the cast waits for. The Volley itself may be dropped after the launches.
//
//   Volley volley(context, [report](SkillContext& cast) { report->Publish(cast, type); });
//   for (…) volley.Launch(target, shot, [=](SkillContext&) { report->Deal(target, hit); });
class Volley {
 public:
  // `afterLastLanding` runs just before the cast goes on; not at all when nothing flew.
  explicit Volley(SkillContext& context, SkillLanding afterLastLanding = {});

  // As LaunchOrApply.
  bool Launch(const CharacterPtr& target, const SkillShot& shot, SkillLanding onLanding);

 private:
  struct Flight {
    int pending = 0;
    SkillLanding afterLastLanding;
  };
  SkillContext& context_;
  std::shared_ptr<Flight> flight_;
};
