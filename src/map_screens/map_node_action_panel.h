#pragma once
#include <vector>

#include "engine/ui/widgets.h"
#include "map/map_services.h"

class MapController;

// One action of a node: its picture, with the name on it.
class MapNodeActionButton : public Component {
 public:
  static constexpr Vec2 Size{244, 224};

  void Bind(const std::string& text, bool interactable, Picture background, std::function<void()> onClick);
  void SetInteractable(bool interactable);
};

// The bar at the lower edge of the map: a button for each action of the party's node, one for the party, one
// to rest, one to close.
class MapNodeActionPanel : public Singleton<MapNodeActionPanel>, public IMapNodeActionPanel {
 public:
  MapNodeActionPanel() { Provide(); }

  void Show(const MapNodeActionList& actionConfigs,
            std::function<void(const MapNodeActionConfig&)> onActionClicked) override;
  void Hide() override;
  void SetButtonsVisible(bool visible) override;

  void BindMapController(MapController* controller);               // follows its pauses
  void SetTeamButtonHandler(std::function<void()> onTeamClicked);  // without one there is no such button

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
  Ref<SceneObject> bar_, buttonRoot_;  // built when it is shown for the first time
  Ref<Button> teamButton_, pauseButton_, closeButton_;
};
