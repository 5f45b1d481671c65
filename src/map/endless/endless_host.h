#pragma once
#include "engine/core/service.h"

// The rules of an endless run, as the route panel uses them.
class IEndlessHost : public Service<IEndlessHost> {
 public:
  virtual ~IEndlessHost() = default;
  virtual int EndlessRemainingDefeatChances() const = 0;
  virtual bool HasPendingEndlessReward() const = 0;
  virtual bool StartCurrentEndlessFloorBattle() = 0;  // opens the enemy preview
  virtual bool OpenPendingEndlessReward() = 0;
  virtual bool AdvancePendingEndlessFloor() = 0;
  virtual void LeaveEndlessRoute() = 0;  // ends the run
};
