#pragma once

// Sounds of the interface. Silent while suppressed, and without an audio manager.
namespace UIAudio {

void PlayClick();
void PlayOpenPanel();
void PlayClosePanel();
void PlayDragDrop();
void PlayDragFail();

// While one lives, interface sounds are silent; they nest.
class Suppress {
 public:
  Suppress();
  ~Suppress();
  Suppress(const Suppress&) = delete;
  Suppress& operator=(const Suppress&) = delete;
};

}  // namespace UIAudio
