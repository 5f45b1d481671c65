/*
 * Groups expedition bonuses into one value struct and defines the service that supplies them.
 * Readers call the static Get, which returns a copy, so a copy that is kept doesn't follow later
 * changes of the provider.
 */
#pragma once
#include "engine/core/event.h"
#include "engine/core/service.h"

// Expedition bonuses from the player's collection. Percents are fractions.
struct ExplorationBonuses {
  int mapNodeRevealRadiusBonus = 0;
  // As a fraction, 0.1 stands for 10 percent.
  float mapMoveSpeedPercent = 0;
  float mapExplorationTimePercent = 0;
  int mapStartAmbushGraceSeconds = 0;
  int dropRarityTierOffset = 0;
  float searchExtraDropChance = 0;
  int searchExtraDropCount = 0;
  int extraEquipmentDropPerKill = 0, extraConsumableDropPerKill = 0;
  float searchScanSpeedPercent = 0;
};

class IExplorationBonuses : public Service<IExplorationBonuses> {
 public:
  virtual ~IExplorationBonuses() = default;
  virtual const ExplorationBonuses& Values() const = 0;
  Event<> Changed;

  // All zero without a provider.
  static ExplorationBonuses Get() { return Current() ? Current()->Values() : ExplorationBonuses{}; }
};
