#pragma once

// Whether the battle is watched. An unwatched battle builds, moves and colours no visuals,
// but every wait lasts as long, so that a battle runs to the same end either way.
namespace BattleShow {

bool Watched();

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
