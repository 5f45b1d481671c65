#pragma once
#include <string>
#include <string_view>

#include "battle/battle_types.h"
#include "battle/show/cataclysm_feedback.h"
#include "battle/show/hit_feedback.h"
#include "battle/show/skill_telegraph.h"
#include "battle/units/primary_skill_cast.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "engine/core/object.h"

class BattleShootView;
class BattleUnitDeathView;
class BattleUnitMotion;
class BattleUnitSummonSpawnView;
class CharacterHudBinder;
class Sprite;

// Shows one character on the field and acts for it there. The rules stay with the model: every change goes to
// it first, and is then copied to the visuals. A battle binds a model to the body and releases it at
// its end.
class CharacterBase : public Component, public ICharacterView {
 public:
  ~CharacterBase() override { ForgetRuntime(); }

  const CharacterStatTemplateSO* characterTemplate = nullptr;  // for a model of its own, until one is bound
  int level = 1;
  bool facesLeft = false;  // characters are drawn facing the other side, vehicles to the right

  const CharacterPtr& Runtime() const { return runtime_; }
  void BindRuntime(const CharacterPtr& runtime);
  void ReleaseRuntime();  // ends the cast and its battle; the model is without a body then
  std::shared_ptr<BattleUnitRuntime> ActiveBattleRuntime() const override { return unit_.lock(); }
  void SetActiveBattleRuntime(const BattleUnitPtr& unit) { unit_ = unit; }
  virtual void Activate();
  virtual void Deactivate();

  // Hits and heals, with their feedback.
  DamageResult TakeDamage(const DamageInfo& info) override;
  void TakeDamage(float damage);  // physical, never critical, from an unknown source
  HealingResult Heal(const HealingInfo& info) override;
  void Heal(float amount);

  // Life.
  bool ShowsAlive() const override { return showsAlive_; }
  bool IsDeathVisualPlaying() const;
  bool BlocksBattleCell() const;  // alive, dissolving, or waiting for a revive
  void SyncMirrorFromRuntime() override;
  void Die() override;
  bool TryReviveInBattle(float healthPercent, const std::string& popupText) override;

  // For the developers' panels.
  void DemoEquipmentSystem();   // adds the bonuses of a sample sword and armour for good
  void DemoBuffSystem() const;  // only logs
  void AddEquipment(const std::shared_ptr<EquipItemRuntime>& equipment);
  void RemoveEquipmentWithSameType(const EquipItemRuntime& equipment);
  void SetVehicle(const VehicleDefinitionSO* vehicle, const std::string& variantId = {});
  void AddExperience(int amount);
  void DebugSetLevel(int targetLevel);
  void DebugPlaySkillTelegraph();

  // The rest place. The picture may still be moving there, or lunge and recoil around it: rules never
  // depend on that.
  Vec2 WorldPosition() const override;
  void SetRestPlace(Vec2 world, bool snap);
  std::optional<BattleSide> Side() const override;
  void DelayNextAction(float seconds) override;
  CharacterList LivingOpponents() const override;

  // The primary skill; see PrimarySkillCast.
  void ApplyPrimarySkillConfig(const PrimarySkillConfig* config) { cast.ApplyConfig(config); }
  void RefreshPrimarySkillConfigFromRuntime() override;
  bool UsePrimarySkill(const CharacterPtr& target) { return cast.Use(target); }
  void InterruptActivePrimarySkill() { cast.Interrupt(); }
  std::shared_ptr<SkillContext> BuildPrimarySkillContext(const CharacterPtr& target, bool applyTraits) {
    return cast.BuildContext(target, applyTraits);
  }
  float GetPrimarySkillManaCostPreview() { return cast.GetManaCostPreview(); }
  float GetPrimarySkillExecutionDuration() const { return cast.GetExecutionDuration(); }
  float GetSkillTelegraphDuration() const { return telegraph.GetDuration(); }
  void PlaySkillTelegraph(float seconds) { telegraph.Play(seconds); }
  float GetPrimarySkillCooldown() override { return cast.GetCooldown(); }
  void ResetPrimarySkillCooldown() override { cast.ResetCooldown(); }
  void RequestImmediatePrimarySkillCast() override;
  void ReducePrimarySkillCooldownRemaining(float percent) override { cast.ReduceCooldownRemaining(percent); }
  bool ExtendPrimarySkillCooldownRemaining(float percent) override {
    return cast.ExtendCooldownRemaining(percent);
  }

  // Visuals.
  void ShowStatusPopup(const std::string& content) override { feedback.ShowStatusPopup(content); }
  void TryPlayHealImpact(float applied) override { feedback.TryPlayHealImpact(applied); }
  void PlayFrostbiteFreezeFeedback() override { cataclysms.Play(CataclysmType::Frostbite); }
  void PlayPyroErosionExplosionFeedback() override { cataclysms.Play(CataclysmType::PyroErosion); }
  void PlayOssificationArmorFeedback() override { cataclysms.Play(CataclysmType::Ossification); }
  void SetWeatheringFullStackFeedbackActive(bool active) override {
    cataclysms.SetActive(CataclysmType::Weathering, active);
  }
  void SetRadiationFullStackFeedbackActive(bool active) override {
    cataclysms.SetActive(CataclysmType::Radiation, active);
  }
  void ApplyVisualFromTemplate();  // the picture follows the vehicle
  void ResetBattleVisualState();
  void HideBattleVisualImmediately();

  // For purely visual routines. They run apart from the cast, so that they can't change the order of hits.
  RoutineHandle StartLook(Routine look);

  // Sibling components; each may be missing.
  Sprite* BodySprite() const { return picture_.Get(); }
  BattleUnitMotion* Motion() const { return motion_.Get(); }
  BattleShootView* ShootView() const { return shootView_.Get(); }
  BattleUnitDeathView* DeathView() const { return deathView_.Get(); }
  BattleUnitSummonSpawnView* SpawnView() const { return spawnView_.Get(); }
  CharacterHudBinder* Hud() const { return hud_.Get(); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;  // ticks the model while it lives
  void OnDisable() override;
  std::string DisplayName() const { return runtime_ ? runtime_->CharacterName() : "角色"; }
  virtual void OnDeath() {}  // runs last in Die
  virtual void LevelUp();    // only logs; runs once for each AddExperience that gained levels

 private:
  void ShowRuntime(CharacterPtr runtime);
  void LogEvent(std::string_view event) const;
  void ForgetRuntime();
  void ResolveParts();
  void PlayDeathVisual();
  void ApplyPendingReviveVisual();

  CharacterPtr runtime_;
  std::weak_ptr<BattleUnitRuntime> unit_;
  bool showsAlive_ = true;
  Ref<Sprite> picture_;
  Ref<BattleUnitMotion> motion_;
  Ref<BattleShootView> shootView_;
  Ref<BattleUnitDeathView> deathView_;
  Ref<BattleUnitSummonSpawnView> spawnView_;
  Ref<CharacterHudBinder> hud_;

 public:
  PrimarySkillCast cast{*this};
  SkillTelegraph telegraph{*this};
  HitFeedback feedback{*this};
  CataclysmFeedback cataclysms{*this};
};
