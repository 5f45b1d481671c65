#pragma once
#include "engine/core/service.h"

// Whether a battle runs, for rules that lie below the battle manager.
class IBattleState : public Service<IBattleState> {
 public:
  virtual ~IBattleState() = default;
  virtual bool IsBattleRunning() const = 0;
};
