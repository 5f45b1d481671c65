#pragma once
#include "engine/data/definitions.h"

// The prices of services. What an item, a character or a recipe costs stands in its own entry.
struct GoldPrices : Definition {
  int upgradeGoldCost = 100, clearAffixGoldCost = 50;  // at the forge
  int reagentClearGoldCost = 500;

  FIELDS(upgradeGoldCost, clearAffixGoldCost, reagentClearGoldCost)
};
