/*
 * Decides which collectible effects count and which apply at a given level. HasValue is the common
 * filter: entries without a value neither let a group raise the maximum level nor reach the
 * caller's list.
 */
#include "items/building_material_data.h"

#include <algorithm>

#include "engine/core/text.h"

namespace {

constexpr int MaxCollectionLevel = 3;

void CopyEffects(const std::vector<CollectibleEffectEntry>& from, std::vector<CollectibleEffectEntry>& to) {
  for (const CollectibleEffectEntry& effect : from)
    if (effect.HasValue()) to.push_back(effect);
}

}  // namespace

// Selects the field that holds an effect's value. A type not listed here is read from floatValue,
// so a new whole-numbered type must be added or its intValue is ignored.
bool CollectibleEffectEntry::IsWholeNumbered(CollectibleEffectType type) {
  using enum CollectibleEffectType;
  switch (type) {
    case DropRarityTierOffset:
    case ExtraEquipmentDropPerKill:
    case ExtraConsumableDropPerKill:
    case MapNodeRevealRadiusBonus:
    case EquipmentRequiredLevelOffset:
    case WarehousePageCountBonus:
    case BagLevelBonus:
    case PlayerPhysicalResistFlat:
    case PlayerMagicResistFlat:
    case PlayerMaxManaFlat:
    case SearchExtraDropCount:
    case MapStartAmbushGraceSeconds:
    case BlackMarketDailyRefreshBonus:
      return true;
    default:
      return false;
  }
}

bool CollectibleEffectEntry::HasValue() const {
  if (effectType == CollectibleEffectType::None) return false;
  return IsWholeNumbered(effectType) ? intValue != 0 : !Approximately(floatValue, 0);
}

bool CollectibleLevelEffectGroup::HasAnyEffect() const {
  return std::any_of(effects.begin(), effects.end(),
                     [](const CollectibleEffectEntry& effect) { return effect.HasValue(); });
}

int BuildingMaterialItemData::GetCollectibleMaxLevel() const {
  if (!isCollectible) return 0;
  int highest = 0;
  // Groups at levels 1 and 5, both with an effect, give 3, since 5 is clamped. Groups without any
  // effect are passed over, and when none is left a non-empty collectibleEffects gives level 1.
  for (const CollectibleLevelEffectGroup& group : collectibleLevelEffects)
    if (group.HasAnyEffect()) highest = std::max(highest, std::clamp(group.level, 1, MaxCollectionLevel));
  return highest > 0 ? highest : int(!collectibleEffects.empty());
}

bool BuildingMaterialItemData::TryGetCollectibleEffects(int level,
                                                        std::vector<CollectibleEffectEntry>& effects) const {
  effects.clear();
  if (level <= 0 || !isCollectible) return false;
  // Levels below 1 count as 1. The first matching group is taken, so a second one for the same
  // level has no influence.
  const auto group = std::find_if(
      collectibleLevelEffects.begin(), collectibleLevelEffects.end(),
      [&](const CollectibleLevelEffectGroup& candidate) { return std::max(1, candidate.level) == level; });
  // The fallback list serves only level 1, and only when no group matches; a matching group whose
  // entries have no value gives false.
  if (group != collectibleLevelEffects.end())
    CopyEffects(group->effects, effects);
  else if (level == 1)
    CopyEffects(collectibleEffects, effects);
  return !effects.empty();
}

const BuildingMaterialItemData* AsCollectible(const ItemData* item) {
  const auto* material = dynamic_cast<const BuildingMaterialItemData*>(item);
  return material && material->isCollectible ? material : nullptr;
}
