#pragma once
#include <string>
#include <vector>

#include "characters/character_runtime.h"
#include "engine/core/color.h"
#include "engine/core/object.h"

class Line;
struct GuardianProtectionSkillModuleSO;

// Shows a guardian's active protection: a burst at the cast, strands to each protected ally, and a dash along
// them for shared damage. It only reads the rules, and fades out when the protection ends.
class GuardianProtectionVfxController : public Component {
 public:
  // Replaces the guardian's view. Nothing in an unwatched battle.
  static void Play(const GuardianProtectionSkillModuleSO& module, const CharacterPtr& guardian);
  static void Stop(const CharacterRuntime& guardian, bool immediate);

 private:
  struct TetherBundle {
    CharacterPtr target;
    std::vector<Ref<Line>> strands;
    Ref<Line> flow;
    float opacity = 0, flowRemaining = 0;
    bool desired = true;
  };

  void Initialize(const GuardianProtectionSkillModuleSO& module, const CharacterPtr& guardian);
  void OnUpdate() override;
  void OnDestroy() override;
  void OnGuardianHit(const DamageInfo& info, const DamageResult& result);
  Line& CreateLine(const std::string& name, Color color, float widthFactor, int orderOffset);
  TetherBundle CreateBundle(const CharacterPtr& target);
  void RefreshTargets();
  void BeginFade();
  void UpdateVisuals(float dt);
  void UpdateCastBurst();
  bool UpdateBundle(TetherBundle& bundle, float dt);  // false once it has faded and its lines are destroyed
  void UpdateTether(const TetherBundle& bundle, Vec2 start, Vec2 end) const;
  void UpdateFlow(TetherBundle& bundle, Vec2 guardianAnchor, Vec2 targetAnchor, float dt) const;

  const GuardianProtectionSkillModuleSO* module_ = nullptr;
  CharacterPtr guardian_;
  std::vector<TetherBundle> bundles_;
  Ref<Line> castRing_, shieldRing_;
  float castElapsed_ = 0, targetRefreshRemaining_ = 0;
  float globalOpacity_ = 1, sharedDamageFlash_ = 0;
  bool fading_ = false;
};
