#pragma once
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"
#include "map/map_profile.h"

class MapController;

struct MapDescPanelContext {
  std::string mapId;  // of the destination: the chosen difficulty is remembered under it
  std::string mapName;
  std::string description;
  std::string recommendedLevel;
  int requiredGamePhase = 1;
  std::vector<MapDropRateInfo> drops;
  std::vector<MapDifficultyInfo> difficulties;  // none: the destination itself is the only one
  int defaultDifficultyIndex = 0;
  Ref<RectTransform> sourceButtonRect;  // the panel opens beside it
};

// A destination: what it is like, what can be found, how hard it shall be, and the way in.
class MapDescPanel : public SlideAnimatedPanel {
 public:
  Ref<MapController> map;  // filled by the scene

  const std::string& CurrentMapId() const { return currentMapId_; }  // of the chosen difficulty
  RectTransform* GetEnterMapButtonRect() const;

  // Beside the source, on the side with the most room, and within the container. The panel's middle.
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
  void EnterCurrentMap();

  MapDescPanelContext shown_;
  std::string currentMapId_;
  int selectedDifficultyIndex_ = 0;
  std::vector<int> openDifficulties_;  // in the order of their tabs
  Ref<SceneObject> difficultyTabs_;
  Ref<Label> name_, description_, level_, finds_;
  Ref<Button> enterMapButton_;
};
