#pragma once
#include "engine/core/service.h"

// What the player's collection adds to battles. Percents are fractions.
class ICollectionBonuses : public Service<ICollectionBonuses> {
 public:
  virtual ~ICollectionBonuses() = default;
  virtual void ReapplyCurrentBuffToPlayers() = 0;  // the stat bonuses of all owned characters
  virtual float BattleExpPercent() const = 0;
  virtual float BattleVictoryHealthRestorePercent() const = 0;
  virtual float BattleVictoryManaRestorePercent() const = 0;
};
