#pragma once
#include "engine/core/service.h"

struct GameProgressSaveData;

// The tutorial's share of the save.
class ITutorialProgress : public Service<ITutorialProgress> {
 public:
  virtual ~ITutorialProgress() = default;
  virtual void FillProgress(GameProgressSaveData& progress) const = 0;
  virtual void LoadProgress(const GameProgressSaveData& progress) = 0;
  // Called once the characters are restored, in the middle of a load: it must not save.
  virtual void ReevaluateProgress() = 0;
};
