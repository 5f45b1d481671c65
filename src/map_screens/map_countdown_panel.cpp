/*
 * Shows a prefix and the remaining time on a plate at the top centre of the screen. Both setters
 * build the widgets first if needed, so either may be called first. The panel does not count down
 * itself: the caller passes the seconds left and decides when the danger colour applies.
 */
#include "map_screens/map_countdown_panel.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"
#include "map/view/map_node_view.h"

static constexpr int CanvasOrder = 200;

void MapCountdownPanel::EnsureUi() {
  // The label doubles as the mark that the widgets exist, so later calls add no second plate or
  // clock.
  if (countdownText_) return;
  Object().Add<Image>(kit::FrameLook(kit::Frame::Plate, 1.5f));
  kit::AddPicture(Object(), "Clock", RectTransform::At(22, 18, 48, 48), "signs/sign-clock");
  countdownText_ =
      kit::AddLabel(Object(), "CountdownText", RectTransform::At(78, 0, 290, 84), "", {.minSize = 26});
}

void MapCountdownPanel::SetVisible(bool visible) {
  EnsureUi();
  Object().SetActive(visible);
}

void MapCountdownPanel::SetCountdown(std::string_view prefix, int totalSeconds, Color normalColor,
                                     Color dangerColor, bool isDanger) {
  EnsureUi();
  countdownText_->SetText(std::string(prefix) + FormatCountdownTime(totalSeconds));
  countdownText_->SetColor(isDanger ? dangerColor : normalColor);
}

std::string MapCountdownPanel::FormatCountdownTime(int totalSeconds) {
  return MapNodeView::FormatClock(totalSeconds);
}

MapCountdownPanel& AddMapCountdownPanel(SceneObject& map) {
  SceneObject& canvas = AddOverlayCanvas(map, "CountdownCanvas", CanvasOrder);
  return AddRect(canvas, "MapCountdownPanel",
                 RectTransform::Anchored({0.5f, 1}, {0.5f, 1}, {0, -36}, {380, 84}))
      .Add<MapCountdownPanel>();
}
