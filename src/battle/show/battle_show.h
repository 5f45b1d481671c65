#pragma once

// Whether anybody looks at the battle. Without spectators nothing is built, moved or coloured for the eye,
// but every wait lasts as long, so that a battle runs to the same end either way.
namespace BattleShow {

bool Watched();

// While it lives, battles run unseen. For tests, benchmarks and simulations.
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
