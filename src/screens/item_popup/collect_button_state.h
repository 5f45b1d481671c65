#pragma once
#include <string>

#include "items/building_material_data.h"

// What the item popup's collect button shows.
struct CollectButtonState {
  std::string label, hint;
  bool enabled = false;
};

// `carried`: the shown stack lies in one of the bags.
CollectButtonState GetCollectButtonState(const BuildingMaterialItemData& item, bool carried);
