#pragma once
#include <optional>
#include <string>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/core/service.h"

enum class RedDotType {
  None = 0,
  BuildingUpgradeable = 1,
  RecruitAvailable = 2,
  BlackMarketAutoRefreshed = 3,
  RewardedAdDailyRewardAvailable = 4
};

// The game-wide conditions that red dots show.
class IRedDots : public Service<IRedDots> {
 public:
  virtual ~IRedDots() = default;
  virtual bool IsActive(RedDotType type) = 0;
  Event<RedDotType, bool> OnRedDotChanged;
};

// A badge that says "something can be done here". It shows one condition, or a state that its screen sets.
class RedDotView : public Component {
 public:
  // Without a target the view's own object is hidden, by transparency, so that it keeps listening.
  void Configure(RedDotType type, SceneObject* target = nullptr);
  void SetManualActive(bool active);  // the condition is ignored from then on
  void ClearManualOverride();
  void Refresh();

 protected:
  void OnEnable() override;

 private:
  RedDotType redDotType_ = RedDotType::None;
  Ref<SceneObject> targetObject_;
  std::optional<bool> manualActive_;
};

// `topLeft` is measured from the parent's upper left corner.
RedDotView& AddRedDot(SceneObject& parent, std::string name, Vec2 topLeft,
                      RedDotType type = RedDotType::None);
