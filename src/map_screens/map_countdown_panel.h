#pragma once
#include "engine/ui/widgets.h"
#include "map/map_services.h"

// The time that is left, at the upper edge; above the loot screen too.
class MapCountdownPanel : public Component, public IMapCountdownPanel {
 public:
  MapCountdownPanel() { Provide(); }

  void SetVisible(bool visible) override;
  void SetCountdown(std::string_view prefix, int totalSeconds, Color normalColor, Color dangerColor,
                    bool isDanger) override;
  static std::string FormatCountdownTime(int totalSeconds);  // "62:05"

 private:
  void EnsureUi();  // adds what it lacks: it may be asked before it was ever active
  Ref<Label> countdownText_;
};

// On a canvas of its own, below the map's object.
MapCountdownPanel& AddMapCountdownPanel(SceneObject& map);
