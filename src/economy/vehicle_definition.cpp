/*
 * Builds the runtime record of a vehicle and gives the definition, database and equipped-state
 * queries bodies that pass their own qualified name to Unwritten. The constructor is the one place
 * here that sets data; it stores three ids and a level that is at least 1. The queries compute
 * nothing from their arguments, hence the disabled unused-parameter warning. All of them promise a
 * value but have no return statement, so they depend on Unwritten not coming back to them.
 */
#include "economy/vehicle_definition.h"

#include <algorithm>

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// Takes the ids by value and moves them into the fields, so a caller can hand over temporaries
// without another copy. Within each pair of parentheses the name means the parameter, not the
// field of the same name.
VehicleRuntime::VehicleRuntime(std::string instanceId, std::string vehicleId, std::string variantId,
                               int level)
    : instanceId(std::move(instanceId)),
      vehicleId(std::move(vehicleId)),
      variantId(std::move(variantId)),
      level(std::max(level, 1)) {}

const VehicleVariantEntry* VehicleDefinitionSO::GetVariant(std::string_view variantId) const {
  Unwritten("VehicleDefinitionSO::GetVariant");
}
std::string VehicleDefinitionSO::ResolveVariantId(std::string_view requestedVariantId) const {
  Unwritten("VehicleDefinitionSO::ResolveVariantId");
}
Picture VehicleDefinitionSO::GetBattleSprite(std::string_view variantId) const {
  Unwritten("VehicleDefinitionSO::GetBattleSprite");
}
CataclysmSourceSnapshot VehicleDefinitionSO::CreateCataclysmSnapshot(std::string_view variantId,
                                                                     int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::CreateCataclysmSnapshot");
}
const VehicleLevelConfig* VehicleDefinitionSO::GetLevelConfig(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetLevelConfig");
}
// Returns a reference, so the list it names must outlive the call; a list built locally in the
// body could not be returned this way.
const std::vector<ItemStatBonus>& VehicleDefinitionSO::GetStatBonusesForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetStatBonusesForLevel");
}
float VehicleDefinitionSO::GetHealthRegenEvery3SecondsForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetHealthRegenEvery3SecondsForLevel");
}
float VehicleDefinitionSO::GetManaRegenEvery3SecondsForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetManaRegenEvery3SecondsForLevel");
}
float VehicleDefinitionSO::GetPrimarySkillRefreshChanceForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetPrimarySkillRefreshChanceForLevel");
}
float VehicleDefinitionSO::GetPrimarySkillStunDurationForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetPrimarySkillStunDurationForLevel");
}
float VehicleDefinitionSO::GetRetaliateStunChanceForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetRetaliateStunChanceForLevel");
}
float VehicleDefinitionSO::GetRetaliateStunDurationForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetRetaliateStunDurationForLevel");
}
int VehicleDefinitionSO::GetBattleStartCataclysmStackCountForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetBattleStartCataclysmStackCountForLevel");
}
int VehicleDefinitionSO::GetPeriodicCataclysmStackCountEvery2SecondsForLevel(int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetPeriodicCataclysmStackCountEvery2SecondsForLevel");
}
int64_t VehicleDefinitionSO::GetBaseRefinedStoneValue() const {
  Unwritten("VehicleDefinitionSO::GetBaseRefinedStoneValue");
}
int64_t VehicleDefinitionSO::GetAdjustedRefinedStoneBase(std::string_view variantId) const {
  Unwritten("VehicleDefinitionSO::GetAdjustedRefinedStoneBase");
}
int64_t VehicleDefinitionSO::GetDisassembleRefinedStoneReward(std::string_view variantId,
                                                              int vehicleLevel) const {
  Unwritten("VehicleDefinitionSO::GetDisassembleRefinedStoneReward");
}
int64_t VehicleDefinitionSO::GetUpgradeRefinedStoneCost(std::string_view variantId, int targetLevel) const {
  Unwritten("VehicleDefinitionSO::GetUpgradeRefinedStoneCost");
}
int VehicleDefinitionSO::GetUpgradeMaterialCount(int targetLevel) const {
  Unwritten("VehicleDefinitionSO::GetUpgradeMaterialCount");
}
// Callers such as the vehicle inventory treat a null result as an unknown vehicle, so null has to
// remain the answer for an id without a definition.
const VehicleDefinitionSO* VehicleDatabaseSO::GetById(std::string_view vehicleId) const {
  Unwritten("VehicleDatabaseSO::GetById");
}
// Equipping, disposal and the choice of upgrade materials all branch on this answer, and the
// inventory marks a vehicle idle by clearing its equippedCharacterId.
bool VehicleRuntime::IsEquipped() const { Unwritten("VehicleRuntime::IsEquipped"); }
