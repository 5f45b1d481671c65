#include "characters/character_vehicle.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

CataclysmSourceSnapshot CharacterVehicle::CataclysmSource() const {
  Unwritten("CharacterVehicle::CataclysmSource");
}
void CharacterVehicle::PutOnDefault() { Unwritten("CharacterVehicle::PutOnDefault"); }
void CharacterVehicle::Set(const VehicleDefinitionSO* vehicle, const std::string& variantId, int level) {
  Unwritten("CharacterVehicle::Set");
}
void CharacterVehicle::SetInstance(const VehicleDefinitionSO* vehicle, const std::string& variantId,
                                   const std::string& instanceId, int level) {
  Unwritten("CharacterVehicle::SetInstance");
}
void CharacterVehicle::ApplyModifiers(bool refill) { Unwritten("CharacterVehicle::ApplyModifiers"); }
void CharacterVehicle::ResetBattleState() { Unwritten("CharacterVehicle::ResetBattleState"); }
void CharacterVehicle::Tick(float deltaTime) { Unwritten("CharacterVehicle::Tick"); }
void CharacterVehicle::ApplyBattleStartCataclysmStacks() {
  Unwritten("CharacterVehicle::ApplyBattleStartCataclysmStacks");
}
void CharacterVehicle::AfterPrimarySkillCast(SkillContext& context, const DamageResult& result) {
  Unwritten("CharacterVehicle::AfterPrimarySkillCast");
}
void CharacterVehicle::Retaliate(const DamageInfo& info, const DamageResult& result) {
  Unwritten("CharacterVehicle::Retaliate");
}
std::string CharacterVehicle::ModifierSourceId() const { Unwritten("CharacterVehicle::ModifierSourceId"); }
void CharacterVehicle::GiveStacksToRiderAndEnemies(int stackCount, const char* category) {
  Unwritten("CharacterVehicle::GiveStacksToRiderAndEnemies");
}
void CharacterVehicle::TryRefreshPrimarySkill(SkillContext& context) {
  Unwritten("CharacterVehicle::TryRefreshPrimarySkill");
}
void CharacterVehicle::StunPrimarySkillTargets(SkillContext& context, const DamageResult& result) {
  Unwritten("CharacterVehicle::StunPrimarySkillTargets");
}
