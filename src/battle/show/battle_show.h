#pragma once

#include <string_view>

class AudioManager;

// Whether the battle is watched. An unwatched battle builds, moves and colours no visuals,
// but every wait lasts as long, so that a battle runs to the same end either way.
namespace BattleShow {

inline constexpr float PictureUnits = 96;  // per world unit

bool Watched();

AudioManager* Audio();                      // null in an unwatched battle and without a manager
bool PlayOptionalSfx(std::string_view id);  // false when nothing was played

// While it lives, battles run unwatched. For tests, benchmarks and simulations.
class Unwatched {
 public:
  Unwatched();
  ~Unwatched();
  Unwatched(const Unwatched&) = delete;
  Unwatched& operator=(const Unwatched&) = delete;

 private:
  bool before_;
};

}  // namespace BattleShow
