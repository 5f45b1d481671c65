#pragma once
#include <functional>
#include <string_view>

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

// Who plays them, by their id in the catalogue: the audio manager says so when it is created.
void ConnectPlayer(std::function<void(std::string_view id)> player);

}  // namespace UIAudio
