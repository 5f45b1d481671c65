/*
 * Passes interface sounds to the audio manager unless they are suppressed. The depth is shared by
 * all callers, so after two BeginSuppress calls one EndSuppress leaves it at 1 and the interface
 * still silent.
 */
#include "kit/sound/ui_audio.h"

#include "kit/sound/audio_manager.h"

namespace {

int suppressDepth = 0;

// Null stands for both suppression and a missing manager, so callers need just one check.
AudioManager* ManagerUnlessSuppressed() { return suppressDepth == 0 ? AudioManager::Instance() : nullptr; }

}  // namespace

void UIAudio::Play(std::string_view id) {
  if (AudioManager* audio = ManagerUnlessSuppressed()) audio->PlayUi(id);
}

void UIAudio::PlayClick() { Play(Click); }
void UIAudio::PlayOpenPanel() { Play(OpenPanel); }
void UIAudio::PlayClosePanel() { Play(ClosePanel); }
void UIAudio::PlayDragDrop() { Play(DragDrop); }
void UIAudio::PlayDragFail() { Play(DragFail); }

void UIAudio::PlayJingle(std::string_view id) {
  if (AudioManager* audio = ManagerUnlessSuppressed()) audio->PlayOptionalSfx(id);
}

void UIAudio::PlayTrade() { PlayJingle("sfx_reveal_uncommon"); }

void UIAudio::BeginSuppress() { ++suppressDepth; }

void UIAudio::EndSuppress() {
  if (suppressDepth > 0) --suppressDepth;
}
