#pragma once
#include "engine/ui/widgets.h"
#include "kit/ui_panel.h"
#include "map/map_services.h"

// The time that is left, at the upper edge; above the loot screen too.
class MapCountdownPanel : public Component, public IMapCountdownPanel {
 public:
  MapCountdownPanel() { Provide(); }

  void SetVisible(bool visible) override;
  void SetCountdown(std::string_view prefix, int totalSeconds, Color normalColor, Color dangerColor,
                    bool isDanger) override;
  static std::string FormatCountdownTime(int totalSeconds);  // "62:05"
  // Out of sight while this panel is open, for one that needs its place.
  void GiveWayTo(UIPanel& panel);

 private:
  void EnsureUi();  // adds what it lacks: it may be asked before it was ever active
  Ref<Label> countdownText_;
  Subscription opened_, closed_;
};

// On a canvas of its own, below the map's object.
MapCountdownPanel& AddMapCountdownPanel(SceneObject& map);
