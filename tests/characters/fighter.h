/*
 * Joins a newly created character model to a minimal battle view, so that tests can act on the
 * model and read what it asked the view to show. Damage and healing that arrive at the view are
 * passed to the model. The model's popups, effects and death come back as entries in one list, in
 * the order of the calls.
 */
#pragma once
#include <string>
#include <vector>

#include "characters/character_view.h"
#include "characters/people.h"

// A character on one side of a battle, with a view that records its feedback calls.
struct Fighter : ICharacterView {
  Fighter(const CharacterStatTemplateSO& unit, BattleSide side)
      : model(CharacterRuntime::Create(&unit)), side(side) {
    model->BindCharacter(this);
  }
  // The model is shared and can outlive this object, so it must let go of the view first. Copying
  // is forbidden for a related reason: the model knows just one view address.
  ~Fighter() override { model->BindCharacter(nullptr); }
  Fighter(const Fighter&) = delete;
  Fighter& operator=(const Fighter&) = delete;
  CharacterRuntime* operator->() const { return model.get(); }

  DamageResult TakeDamage(const DamageInfo& info) override {
    const DamageResult result = model->TakeDamage(info);
    model->ShowDeathIfMissed();
    return result;
  }
  HealingResult Heal(const HealingInfo& info) override { return model->Heal(info); }
  bool ShowsAlive() const override { return showsAlive; }
  void Die() override {
    showsAlive = false;
    shown.push_back("death");
  }
  void ShowStatusPopup(const std::string& content) override { shown.push_back(content); }
  void PlayFrostbiteFreezeFeedback() override { shown.push_back("freeze"); }
  void PlayPyroErosionExplosionFeedback() override { shown.push_back("explosion"); }
  void PlayOssificationArmorFeedback() override { shown.push_back("armor"); }
  void SetWeatheringFullStackFeedbackActive(bool active) override { weathered = active; }
  void SetRadiationFullStackFeedbackActive(bool active) override { radiant = active; }
  void ResetPrimarySkillCooldown() override { shown.push_back("skill ready"); }
  std::optional<BattleSide> Side() const override { return side; }
  // The longest delay wins and delays do not add up: 2 seconds followed by 1 stay 2.
  void DelayNextAction(float seconds) override { actionDelay = std::max(actionDelay, seconds); }
  // Empty until a test fills the list.
  CharacterList LivingOpponents() const override { return opponents; }

  CharacterPtr model;
  BattleSide side;
  CharacterList opponents;
  std::vector<std::string> shown;
  float actionDelay = 0;
  bool showsAlive = true, weathered = false, radiant = false;
};
using Shown = std::vector<std::string>;

// A vehicle that carries one cataclysm, or none.
inline VehicleDefinitionSO PlainVehicle(CataclysmType type = CataclysmType::None,
                                        VehicleLevelConfig config = {}) {
  VehicleDefinitionSO vehicle;
  vehicle.levelConfigs = {std::move(config)};
  // The cataclysm level is 0 without a cataclysm and 1 with one.
  vehicle.variants = {{.cataclysmType = type, .cataclysmLevel = type == CataclysmType::None ? 0 : 1}};
  return vehicle;
}
