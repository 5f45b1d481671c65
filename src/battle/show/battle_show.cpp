#include "battle/show/battle_show.h"

#include <utility>

namespace BattleShow {

static bool watched = true;

bool Watched() { return watched; }
Unwatched::Unwatched() : before_(std::exchange(watched, false)) {}
Unwatched::~Unwatched() { watched = before_; }

}  // namespace BattleShow
