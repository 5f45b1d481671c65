/*
 * Turns a variant id and a level into a vehicle's battle values, upgrade costs and dismantling
 * reward. Variant questions go through GetVariant and level questions through GetLevelConfig. Both
 * fall back to some entry, so they give null only when their list is empty. The refined stone
 * amounts all start from GetAdjustedRefinedStoneBase, which raises or lowers the base for variants
 * with a cataclysm.
 */
#include "items/vehicle_definition.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/core/vec.h"

const VehicleVariantEntry* VehicleDefinitionSO::GetVariant(std::string_view variantId) const {
  // Matches the exact id, case included, unlike item ids. A blank id finds nothing, not even a
  // variant whose own id is blank.
  const auto find = [&](std::string_view id) -> const VehicleVariantEntry* {
    if (IsBlank(id)) return nullptr;
    const auto found = std::ranges::find(variants, id, &VehicleVariantEntry::variantId);
    return found == variants.end() ? nullptr : &*found;
  };
  if (const VehicleVariantEntry* variant = find(variantId)) return variant;
  if (const VehicleVariantEntry* variant = find(defaultVariantId)) return variant;
  return variants.empty() ? nullptr : &variants.front();
}

std::string VehicleDefinitionSO::ResolveVariantId(std::string_view requestedVariantId) const {
  const VehicleVariantEntry* variant = GetVariant(requestedVariantId);
  if (variant && !IsBlank(variant->variantId)) return variant->variantId;
  // Reached without variants, or when the last resort, the first variant, has a blank id. The
  // default id returned then belongs to no entry in variants.
  return IsBlank(defaultVariantId) ? std::string() : defaultVariantId;
}

Picture VehicleDefinitionSO::GetBattleSprite(std::string_view variantId) const {
  const VehicleVariantEntry* variant = GetVariant(variantId);
  // An override that isn't set leaves the vehicle's base sprite in use.
  return variant && variant->battleSpriteOverride ? variant->battleSpriteOverride : baseBattleSprite;
}

CataclysmType VehicleDefinitionSO::GetCataclysmType(std::string_view variantId) const {
  const VehicleVariantEntry* variant = GetVariant(variantId);
  return variant && variant->HasCataclysm() ? variant->cataclysmType : CataclysmType::None;
}

CataclysmSourceSnapshot VehicleDefinitionSO::CreateCataclysmSnapshot(std::string_view variantId,
                                                                     int vehicleLevel) const {
  const VehicleVariantEntry* variant = GetVariant(variantId);
  if (!variant || !variant->HasCataclysm()) return {};
  // The source id joins vehicle and variant: "v1" and "fire" give "v1:fire". A blank vehicle id is
  // replaced by the definition's name, and a blank variant id adds no colon.
  std::string sourceId = IsBlank(vehicleId) ? name : vehicleId;
  if (!IsBlank(variant->variantId)) sourceId += ":" + variant->variantId;
  // The higher level counts: a variant of cataclysm level 2 on a level 3 vehicle gives 3. The
  // vehicle level isn't clamped to MaxLevel here.
  return {variant->cataclysmType, std::max(vehicleLevel, variant->cataclysmLevel), sourceId};
}

// The level itself, else the highest below it, else the first.
const VehicleLevelConfig* VehicleDefinitionSO::GetLevelConfig(int vehicleLevel) const {
  const int level = ClampLevel(vehicleLevel);
  const VehicleLevelConfig* pick = nullptr;
  for (const VehicleLevelConfig& config : levelConfigs) {
    if (config.level == level) return &config;
    // With configs for levels 1 and 3, a request for 2 keeps 1, as 3 is too high. The first entry
    // is taken even if its level is above the request, and a lower one after it can't replace it,
    // so the ascending order matters.
    if (!pick || (config.level < level && config.level > pick->level)) pick = &config;
  }
  return pick;
}

const std::vector<ItemStatBonus>& VehicleDefinitionSO::GetStatBonusesForLevel(int vehicleLevel) const {
  const VehicleLevelConfig* config = GetLevelConfig(vehicleLevel);
  // A level's own bonuses replace the base bonuses; the two are not added together.
  return config && !config->statBonuses.empty() ? config->statBonuses : baseStatBonuses;
}

// A number of the level's config, not below 0; 0 without a config.
template <class T>
static T AtLevel(const VehicleDefinitionSO& vehicle, int vehicleLevel, T VehicleLevelConfig::*field) {
  const VehicleLevelConfig* config = vehicle.GetLevelConfig(vehicleLevel);
  // T is the field's own type, so one helper serves the float and the int fields and both
  // arguments of max agree.
  return config ? std::max(config->*field, T(0)) : T(0);
}

float VehicleDefinitionSO::GetHealthRegenEvery3SecondsForLevel(int vehicleLevel) const {
  return AtLevel(*this, vehicleLevel, &VehicleLevelConfig::healthRegenEvery3Seconds);
}

float VehicleDefinitionSO::GetManaRegenEvery3SecondsForLevel(int vehicleLevel) const {
  return AtLevel(*this, vehicleLevel, &VehicleLevelConfig::manaRegenEvery3Seconds);
}

float VehicleDefinitionSO::GetPrimarySkillRefreshChanceForLevel(int vehicleLevel) const {
  // AtLevel only guards the lower end; a configured chance of 1.4 has to be cut to 1 here.
  return Clamp01(AtLevel(*this, vehicleLevel, &VehicleLevelConfig::primarySkillRefreshChance));
}

float VehicleDefinitionSO::GetPrimarySkillStunDurationForLevel(int vehicleLevel) const {
  return AtLevel(*this, vehicleLevel, &VehicleLevelConfig::primarySkillStunDurationSeconds);
}

float VehicleDefinitionSO::GetRetaliateStunChanceForLevel(int vehicleLevel) const {
  return Clamp01(AtLevel(*this, vehicleLevel, &VehicleLevelConfig::retaliateStunChance));
}

float VehicleDefinitionSO::GetRetaliateStunDurationForLevel(int vehicleLevel) const {
  return AtLevel(*this, vehicleLevel, &VehicleLevelConfig::retaliateStunDurationSeconds);
}

int VehicleDefinitionSO::GetBattleStartCataclysmStackCountForLevel(int vehicleLevel) const {
  return AtLevel(*this, vehicleLevel, &VehicleLevelConfig::battleStartCataclysmStackCount);
}

int VehicleDefinitionSO::GetPeriodicCataclysmStackCountEvery2SecondsForLevel(int vehicleLevel) const {
  return AtLevel(*this, vehicleLevel, &VehicleLevelConfig::periodicCataclysmStackCountEvery2Seconds);
}

int64_t VehicleDefinitionSO::GetBaseRefinedStoneValue() const { return std::max(baseRefinedStoneValue, 0); }

int64_t VehicleDefinitionSO::GetAdjustedRefinedStoneBase(std::string_view variantId) const {
  const VehicleVariantEntry* variant = GetVariant(variantId);
  if (!variant || !variant->HasCataclysm()) return GetBaseRefinedStoneValue();
  // With the default values this is 100 * 1.5 = 150. A negative multiplier counts as 0.
  return RoundToInt(float(GetBaseRefinedStoneValue()) * std::max(cataclysmRefinedStoneMultiplier, 0.0f));
}

int64_t VehicleDefinitionSO::GetDisassembleRefinedStoneReward(std::string_view variantId,
                                                              int vehicleLevel) const {
  // A level 3 vehicle with a base of 150 gives 450. Levels outside 1 to 3 are clamped first, so
  // level 5 pays like level 3.
  return ClampLevel(vehicleLevel) * GetAdjustedRefinedStoneBase(variantId);
}

int64_t VehicleDefinitionSO::GetUpgradeRefinedStoneCost(std::string_view variantId, int targetLevel) const {
  // Either step costs the same: 200 for a plain variant with a base of 100, 300 for an adjusted
  // base of 150. Other target levels give 0.
  return targetLevel == 2 || targetLevel == 3 ? 2 * GetAdjustedRefinedStoneBase(variantId) : 0;
}

int VehicleDefinitionSO::GetUpgradeMaterialCount(int targetLevel) {
  // Level 2 takes 1 copy and level 3 takes 2, so going from 1 to 3 uses 3 copies besides the
  // vehicle itself.
  return targetLevel == 2 || targetLevel == 3 ? targetLevel - 1 : 0;
}

const VehicleDefinitionSO* VehicleDatabaseSO::GetById(std::string_view vehicleId) const {
  if (IsBlank(vehicleId)) return nullptr;
  // Null entries are skipped, case matters, and the first of two equal ids wins.
  for (const VehicleDefinitionSO* vehicle : vehicles)
    if (vehicle && vehicle->vehicleId == vehicleId) return vehicle;
  return nullptr;
}

// The parameters hide the members of the same names, so the moves and max read the arguments. The
// level is raised to at least 1 but not capped; ClampedLevel does that.
VehicleRuntime::VehicleRuntime(std::string instanceId, std::string vehicleId, std::string variantId,
                               int level)
    : instanceId(std::move(instanceId)),
      vehicleId(std::move(vehicleId)),
      variantId(std::move(variantId)),
      level(std::max(level, 1)) {}

bool VehicleRuntime::IsEquipped() const { return !IsBlank(equippedCharacterId); }
