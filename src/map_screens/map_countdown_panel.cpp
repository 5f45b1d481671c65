#include "map_screens/map_countdown_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapCountdownPanel::SetVisible(bool visible) { Unwritten("MapCountdownPanel::SetVisible"); }
void MapCountdownPanel::SetCountdown(std::string_view prefix, int totalSeconds, Color normalColor,
                                     Color dangerColor, bool isDanger) {
  Unwritten("MapCountdownPanel::SetCountdown");
}
std::string MapCountdownPanel::FormatCountdownTime(int totalSeconds) {
  Unwritten("MapCountdownPanel::FormatCountdownTime");
}
void MapCountdownPanel::EnsureUi() { Unwritten("MapCountdownPanel::EnsureUi"); }
MapCountdownPanel& AddMapCountdownPanel(SceneObject& map) { Unwritten("AddMapCountdownPanel"); }
