#pragma once
#include <string_view>

// Sounds of the interface. Silent while suppressed, and without an audio manager.
namespace UIAudio {

inline constexpr std::string_view Click = "ui_click", OpenPanel = "ui_open_panel",
                                  ClosePanel = "ui_close_panel", DragDrop = "ui_drag_drop",
                                  DragFail = "ui_drag_fail";

void Play(std::string_view id);
void PlayClick();
void PlayOpenPanel();
void PlayClosePanel();
void PlayDragDrop();
void PlayDragFail();
// A short tune for an event such as a recruitment or a victory. An unknown id is not logged.
void PlayJingle(std::string_view id);
void PlayTrade();  // something was bought or sold

// Pairs nest; an EndSuppress without a BeginSuppress does nothing.
void BeginSuppress();
void EndSuppress();

// One such pair for a scope.
class Suppress {
 public:
  Suppress() { BeginSuppress(); }
  ~Suppress() { EndSuppress(); }
  Suppress(const Suppress&) = delete;
  Suppress& operator=(const Suppress&) = delete;
};

}  // namespace UIAudio
