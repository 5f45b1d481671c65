#pragma once
#include <algorithm>
#include <memory>
#include <vector>

#include "characters/abilities/skill_runtime_keys.h"
#include "engine/core/color.h"
#include "skills/modules/impact_module.h"
#include "skills/per_caster.h"

// The guardian always takes a share of the hits on nearby allies. A cast raises the share for a while, heals
// the guardian and raises its resistances. The level's `attackRatio` is the heal's share of maximum health.
struct GuardianProtectionSkillModuleSO : TargetingModuleSO,
                                         ISkillBattleSessionListener,
                                         GuardianProtectionKeys {
  static inline const Name ActiveStateKey = RuntimeKeyActive;
  static constexpr const char* PhysicalResistSourceId = "Skill.GuardianProtection.PhysicalResist";
  static constexpr const char* MagicResistSourceId = "Skill.GuardianProtection.MagicResist";
  static constexpr const char* ProtectedOffenseSourcePrefix = "Skill.GuardianProtection.ProtectedOffense";

  int protectionRange = 2, baseProtectedTargetCount = 1;
  float passiveShareRatio = 0.15f, activeShareRatio = 0.35f;

  // The tether's look.
  Color vfxCoreColor{0.35f, 1, 0.84f, 0.95f}, vfxGlowColor{0.08f, 0.72f, 0.62f, 0.55f};
  Color vfxFlowColor{0.75f, 1, 0.94f, 1};
  int vfxStrandCount = 3, vfxPointCount = 16;
  float vfxTetherWidth = 0.035f, vfxWaveAmplitude = 0.08f, vfxWaveSpeed = 0.85f;
  float vfxAnchorHeight = 0.35f, vfxFadeDuration = 0.2f;
  int vfxSortingOrder = 270;
  int VfxStrandCount() const { return std::clamp(vfxStrandCount, 1, 5); }
  int VfxPointCount() const { return std::clamp(vfxPointCount, 6, 32); }
  float VfxTetherWidth() const { return std::max(vfxTetherWidth, 0.001f); }
  float VfxWaveAmplitude() const { return std::max(vfxWaveAmplitude, 0.0f); }
  float VfxWaveSpeed() const { return std::max(vfxWaveSpeed, 0.0f); }
  float VfxFadeDuration() const { return std::max(vfxFadeDuration, 0.01f); }

  // Null unless the character has learned a skill with this module.
  static const GuardianProtectionSkillModuleSO* TryGetModule(const CharacterRuntime& runtime);
  // The nearest guardian that protects the target from this hit, and its share.
  static bool TryResolveDamageShare(CharacterRuntime& target, const DamageInfo& info, CharacterPtr& guardian,
                                    float& shareRatio);
  static void ApplySharedDamageReduction(const CharacterRuntime& runtime, DamageInfo& info);
  static void RefreshProtectedOffenseBuffs(CharacterRuntime& guardian);
  static void ClearProtectedOffenseBuffs(const CharacterRuntime& guardian);
  // Changes nothing: the tether exists only in watched battles, which must end like unwatched ones.
  CharacterList CollectProtectedTargetsForVfx(const CharacterPtr& guardian) const;

  void OnBattleStarted(CharacterRuntime& runtime, const SkillResolvedData&) const override { Reset(runtime); }
  void OnBattleEnded(CharacterRuntime& runtime, const SkillResolvedData&) const override { Reset(runtime); }

  FIELDS(protectionRange, baseProtectedTargetCount, passiveShareRatio, activeShareRatio, vfxCoreColor,
         vfxGlowColor, vfxFlowColor, vfxStrandCount, vfxPointCount, vfxTetherWidth, vfxWaveAmplitude,
         vfxWaveSpeed, vfxAnchorHeight, vfxFadeDuration, vfxSortingOrder)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  using WeakCharacters = std::vector<std::weak_ptr<CharacterRuntime>>;

  CharacterList ChooseProtectedTargets(const CharacterPtr& guardian) const;
  CharacterList RefreshProtectedTargets(const CharacterPtr& guardian) const;
  float ShareRatio(const CharacterRuntime& guardian) const;
  void RefreshOffenseBuffs(const CharacterPtr& guardian) const;
  void SetOffenseBuffs(const CharacterRuntime& guardian, const CharacterList& wanted, float bonus) const;
  void Reset(CharacterRuntime& guardian) const;

  PerCaster<WeakCharacters> protectedTargets_, offenseBuffTargets_;
};
