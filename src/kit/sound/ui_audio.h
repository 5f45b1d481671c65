#pragma once
#include <string_view>

// Sounds of the interface. Silent while suppressed, and without an audio manager.
namespace UIAudio {

void PlayClick();
void PlayOpenPanel();
void PlayClosePanel();
void PlayDragDrop();
void PlayDragFail();
// What happened, in a few notes: somebody joins, a battle is won.
void PlayJingle(std::string_view id);

// While one lives, interface sounds are silent; they nest.
class Suppress {
 public:
  Suppress();
  ~Suppress();
  Suppress(const Suppress&) = delete;
  Suppress& operator=(const Suppress&) = delete;
};

}  // namespace UIAudio
