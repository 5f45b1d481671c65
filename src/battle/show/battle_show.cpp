/*
 * Holds one flag for the whole program. Unwatched puts back the value it found, so when scopes
 * nest, ending the inner one leaves battles unwatched.
 */
#include "battle/show/battle_show.h"

#include <utility>

#include "kit/sound/audio_manager.h"

namespace BattleShow {

static bool watched = true;

bool Watched() { return watched; }

AudioManager* Audio() { return watched ? AudioManager::Instance() : nullptr; }

bool PlayOptionalSfx(std::string_view id) {
  AudioManager* audio = Audio();
  return audio && audio->PlayOptionalSfx(id);
}

Unwatched::Unwatched() : before_(std::exchange(watched, false)) {}
Unwatched::~Unwatched() { watched = before_; }

}  // namespace BattleShow
