#pragma once
#include <optional>
#include <string>

#include "basics/character_types.h"
#include "basics/damage.h"
#include "engine/core/vec.h"

class BattleUnitRuntime;

// The rules' interface to the scene component that shows a character. The defaults show nothing and belong to
// no battle. A view unbinds itself from its model before it is destroyed.
class ICharacterView {
 public:
  virtual ~ICharacterView() = default;

  // Hits and heals with visual feedback. Rules call CharacterRuntime::ReceiveDamage and ReceiveHealing, which
  // also work without a view.
  virtual DamageResult TakeDamage(const DamageInfo& info) = 0;
  virtual HealingResult Heal(const HealingInfo& info) = 0;
  // Whether the view still shows a living character; updated by SyncMirrorFromRuntime.
  virtual bool ShowsAlive() const { return true; }
  virtual void SyncMirrorFromRuntime() {}
  virtual void Die() {}
  virtual bool TryReviveInBattle(float /*healthPercent*/, const std::string& /*popupText*/) { return false; }

  virtual Vec2 WorldPosition() const { return {}; }
  virtual void ShowStatusPopup(const std::string& /*content*/) {}
  virtual void TryPlayHealImpact(float /*appliedHealing*/) {}
  virtual void PlayFrostbiteFreezeFeedback() {}
  virtual void PlayPyroErosionExplosionFeedback() {}
  virtual void PlayOssificationArmorFeedback() {}
  virtual void SetWeatheringFullStackFeedbackActive(bool /*active*/) {}
  virtual void SetRadiationFullStackFeedbackActive(bool /*active*/) {}

  // The primary skill. Percents are fractions of the remaining cooldown.
  virtual void RefreshPrimarySkillConfigFromRuntime() {}  // call after the skill level has changed
  virtual float GetPrimarySkillCooldown() { return 0; }
  virtual void ResetPrimarySkillCooldown() {}
  virtual void RequestImmediatePrimarySkillCast() {}
  virtual void ReducePrimarySkillCooldownRemaining(float /*percent*/) {}
  virtual bool ExtendPrimarySkillCooldownRemaining(float /*percent*/) { return false; }

  // Battle state. The unit is exposed for skills and traits that depend on the battle layer.
  virtual std::shared_ptr<BattleUnitRuntime> ActiveBattleRuntime() const { return nullptr; }
  virtual std::optional<BattleSide> Side() const { return std::nullopt; }  // none without a battle unit
  virtual void DelayNextAction(float /*seconds*/) {}
  virtual CharacterList LivingOpponents() const { return {}; }
};
