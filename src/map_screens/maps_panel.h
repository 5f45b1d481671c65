#pragma once
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"
#include "map/map_profile.h"

// Shows all destinations on an overview map. Tapping one opens its MapDescPanel.
class MapsPanel : public SlideAnimatedPanel {
 public:
  // Tutorial mode enables only one destination and disables closing. Blank arguments keep their previous
  // values.
  void SetTutorialOnlyMapMode(bool enabled, const std::string& mapId, const std::string& mapName,
                              const std::string& description, const std::string& recommendedLevel);
  RectTransform* GetTutorialEntryButtonRect() const;

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;

 private:
  struct Destination {
    const MapButtonEntry* entry;
    Ref<Button> button;
  };
  void AddDestination(SceneObject& land, const MapButtonEntry& entry);
  static void ShowDestination(const Destination& destination, const std::string& name, bool open);
  void BindButtons();
  void OpenDescription(const Destination& destination);

  std::vector<Destination> destinations_;  // the first is the tutorial's
  Ref<Button> closeButton_, backButton_;
  bool tutorialOnlyMapMode_ = false;
  std::string tutorialMapId_, tutorialMapName_ = "教程地图";
  std::string tutorialMapDescription_ = "按照引导完成本次教程。", tutorialRecommendedLevel_ = "教程";
};
