#include "items/building_material_data.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool CollectibleEffectEntry::IsWholeNumbered(CollectibleEffectType type) {
  Unwritten("CollectibleEffectEntry::IsWholeNumbered");
}
bool CollectibleEffectEntry::HasValue() const { Unwritten("CollectibleEffectEntry::HasValue"); }
bool CollectibleLevelEffectGroup::HasAnyEffect() const {
  Unwritten("CollectibleLevelEffectGroup::HasAnyEffect");
}
int BuildingMaterialItemData::GetCollectibleMaxLevel() const {
  Unwritten("BuildingMaterialItemData::GetCollectibleMaxLevel");
}
bool BuildingMaterialItemData::TryGetCollectibleEffects(int level,
                                                        std::vector<CollectibleEffectEntry>& effects) const {
  Unwritten("BuildingMaterialItemData::TryGetCollectibleEffects");
}
