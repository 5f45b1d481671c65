#pragma once
#include <vector>

#include "engine/ui/widgets.h"
#include "map/map_services.h"

class MapController;

// The button of one node action: a picture with a label.
class MapNodeActionButton : public Component {
 public:
  static constexpr Vec2 Size{244, 224};

  void Bind(const std::string& text, bool interactable, Picture background, std::function<void()> onClick);
  void SetInteractable(bool interactable);
};

// The bar at the bottom of the map: the current node's actions, and the team, pause and close buttons.
class MapNodeActionPanel : public Singleton<MapNodeActionPanel>, public IMapNodeActionPanel {
 public:
  MapNodeActionPanel() { Provide(); }

  void Show(const MapNodeActionList& actionConfigs,
            std::function<void(const MapNodeActionConfig&)> onActionClicked) override;
  void Hide() override;
  void SetButtonsVisible(bool visible) override;

  void BindMapController(MapController* controller);               // tracks its pause state
  void SetTeamButtonHandler(std::function<void()> onTeamClicked);  // empty: hides the team button

  // For the tutorial's pointer; null when there is no such button. Blank texts match any.
  RectTransform* GetActionButtonRect(MapNodeActionType type, std::string_view payload,
                                     std::string_view buttonText) const;
  RectTransform* GetTeamButtonRect() const;

  static std::string GetActionDisplayLabel(const MapNodeActionConfig& action);
  static std::string GetActionTypeDisplayName(MapNodeActionType type);
  static Picture GetButtonSprite(const MapNodeActionConfig& action);
  static bool IsSearchLootAction(const MapNodeActionConfig& action);
  static bool IsWaterBeastTrapAction(const MapNodeActionConfig& action);

 private:
  void BuildBar();
  void RebuildButtons(const MapNodeActionList& actionConfigs);
  void RefreshInteractivity();
  void RefreshPauseButton();
  bool IsMapPaused() const;

  struct Entry {
    Ref<MapNodeActionButton> button;
    MapNodeActionConfig action;
  };
  std::vector<Entry> entries_;
  std::function<void(const MapNodeActionConfig&)> actionClickHandler_;
  std::function<void()> teamClickHandler_;
  Ref<MapController> mapController_;
  Subscription pauseChanged_, mapChanged_;
  Ref<SceneObject> bar_, buttonRoot_;  // built by the first Show
  Ref<Button> teamButton_, pauseButton_, closeButton_;
};
