#pragma once
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"
#include "map/map_profile.h"

class MapController;

struct MapDescPanelContext {
  std::string mapId;  // the destination's id; key of the remembered difficulty
  std::string mapName;
  std::string description;
  std::string recommendedLevel;
  int requiredGamePhase = 1;
  std::vector<MapDropRateInfo> drops;
  std::vector<MapDifficultyInfo> difficulties;  // empty: a single default difficulty
  int defaultDifficultyIndex = 0;
  Ref<RectTransform> sourceButtonRect;  // the panel opens beside it
};

// Describes a destination and its drops, and lets the player choose a difficulty and enter.
class MapDescPanel : public SlideAnimatedPanel {
 public:
  Ref<MapController> map;  // filled by the scene

  const std::string& CurrentMapId() const { return currentMapId_; }  // of the chosen difficulty
  RectTransform* GetEnterMapButtonRect() const;
  bool IsEntering() const { return pendingEntry_.Running(); }  // while the map's background loads

  // Returns the panel's centre: beside the source on the side with the most space, clamped to the container.
  static Vec2 PlaceBeside(const Rect& source, const Rect& container, Vec2 panelSize, float gap, Vec2 margin);

 protected:
  bool UseSlideAnimation() const override { return false; }
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  void BuildDifficultyButtons();
  int ChooseInitialDifficulty() const;
  bool IsSelectable(int index) const;
  void SelectDifficulty(int index);
  void ShowFinds(const std::string& text);
  void Place();
  std::string BuildDropText(const MapDifficultyInfo& difficulty) const;
  std::string BuildRarityPreview() const;  // blank when the map has no drop table
  bool CanPartyEnter(std::string& reason) const;
  void HandleEnterClicked();
  Routine EnterWhenLoaded();
  bool ConfirmEntry() const;  // tells the player why not

  MapDescPanelContext shown_;
  std::string currentMapId_;
  int selectedDifficultyIndex_ = 0;
  std::vector<int> openDifficulties_;  // in the order of their tabs
  Ref<SceneObject> difficultyTabs_;
  Ref<Label> name_, description_, level_, finds_;
  Ref<Button> enterMapButton_;
  RoutineHandle pendingEntry_;
};
