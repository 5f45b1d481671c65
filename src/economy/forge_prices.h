/*
 * Two gold costs whose defaults hold unless an entry sets them.
 */
#pragma once
#include "engine/data/definitions.h"

struct ForgePrices : Definition {
  int upgradeGoldCost = 100, clearAffixGoldCost = 50;

  FIELDS(upgradeGoldCost, clearAffixGoldCost)
};
