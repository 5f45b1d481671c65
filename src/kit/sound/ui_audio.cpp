#include "kit/sound/ui_audio.h"

#include "kit/sound/audio_manager.h"

namespace {

int suppressed = 0;

void Play(std::string_view id) {
  AudioManager* audio = AudioManager::Instance();
  if (audio && suppressed == 0) audio->PlayUi(id);
}

}  // namespace

void UIAudio::PlayClick() { Play("ui_click"); }
void UIAudio::PlayOpenPanel() { Play("ui_open_panel"); }
void UIAudio::PlayClosePanel() { Play("ui_close_panel"); }
void UIAudio::PlayDragDrop() { Play("ui_drag_drop"); }
void UIAudio::PlayDragFail() { Play("ui_drag_fail"); }

void UIAudio::PlayJingle(std::string_view id) {
  AudioManager* audio = AudioManager::Instance();
  if (audio && suppressed == 0) audio->PlayOptionalSfx(id);
}

UIAudio::Suppress::Suppress() { ++suppressed; }
UIAudio::Suppress::~Suppress() { --suppressed; }
