/*
 * Adds a component to the scene that answers questions about damage sharing by forwarding them to
 * the guardian module's static functions. It keeps no state of its own. Its constructor calls
 * Provide, so adding it to the child object is the whole set-up.
 */
#include "skills/skills_scene.h"

#include "characters/abilities/damage_sharing.h"
#include "engine/core/object.h"
#include "skills/modules/hero/guardian_protection.h"

namespace {

class GuardianDamageSharing : public Component, public IDamageSharing {
 public:
  GuardianDamageSharing() { Provide(); }

  bool TryResolveDamageShare(CharacterRuntime& target, const DamageInfo& info, CharacterPtr& guardian,
                             float& ratio) override {
    return GuardianProtectionSkillModuleSO::TryResolveDamageShare(target, info, guardian, ratio);
  }
  void ApplySharedDamageReduction(CharacterRuntime& guardian, DamageInfo& info) override {
    GuardianProtectionSkillModuleSO::ApplySharedDamageReduction(guardian, info);
  }
};

}  // namespace

void BuildSkillServices(SceneObject& managers) {
  managers.AddChild("DamageSharing").Add<GuardianDamageSharing>();
}
