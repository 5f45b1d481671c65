#pragma once
#include "engine/ui/widgets.h"
#include "map/map_services.h"

// The remaining time, at the top of the screen. Drawn over the loot panel and the enemy preview.
class MapCountdownPanel : public Component, public IMapCountdownPanel {
 public:
  MapCountdownPanel() { Provide(); }

  void SetVisible(bool visible) override;
  void SetCountdown(std::string_view prefix, int totalSeconds, Color normalColor, Color dangerColor,
                    bool isDanger) override;
  static std::string FormatCountdownTime(int totalSeconds);  // "62:05"

 private:
  void EnsureUi();  // builds on first use, which may precede activation
  Ref<Label> countdownText_;
};

// Adds the panel on its own canvas, as a child of the map's object.
MapCountdownPanel& AddMapCountdownPanel(SceneObject& map);
