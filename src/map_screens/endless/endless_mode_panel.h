#pragma once
#include "engine/ui/widgets.h"
#include "kit/confirmation.h"
#include "kit/slide_animated_panel.h"
#include "map_screens/endless/endless_route.h"

class MapController;

struct EndlessModePanelContext {
  int currentFloor = 1;
  int startFloor = 1;  // where the route stands at first
  bool animateToCurrentFloor = false;
};

// The screen of an endless run: the route of floors and the run's buttons. IEndlessHost decides what they do.
// Without a context it opens at the map's current floor. Leaving chances or an unopened chest behind takes a
// second tap.
class EndlessModePanel : public SlideAnimatedPanel {
 public:
  Ref<MapController> mapController;

  bool BlocksWorldInput() const override { return true; }
  void SetCurrentFloor(int floor, bool animate);
  int CurrentFloor() const { return route_ ? route_->CurrentFloor() : 1; }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  enum class Step { NextFloor, Leave };
  void BuildButtons();
  std::function<void()> Command(std::function<void()> run);
  void RefreshRunState();
  void HandleChallengeClicked();
  void HandleRewardClicked();
  void HandleNextFloorClicked();
  void HandleCloseClicked();
  bool HasUnopenedChest() const;

  Ref<EndlessRoute> route_;
  Ref<Label> remainingChanceText_;
  Ref<Button> challengeButton_, rewardButton_, nextFloorButton_;
  Ref<Image> chest_;
  bool pendingRewardOpened_ = false;
  Confirmation<Step> confirmation_;
};
