#pragma once
#include <optional>
#include <string>

#include "driver/stage.h"
#include "support/rig.h"

// The whole real scene, with a new player logged in at the camp. A table of cases makes one GameRig a row.
class GameRig : public Rig {
 public:
  struct Options {
    bool logIn = true;  // false: every start ends at the login page
    bool developer = false;
    bool tutorial = false;  // false: it is left after the login
  };
  GameRig() : GameRig(Options{}) {}
  explicit GameRig(Options options);

  Scene& GetScene() const { return *Scene::Current(); }
  Stage& GetStage() { return *stage_; }
  void LogIn();
  // As in journeys: Gift("Gold", 5000), Gift("Bld_100", 2), Gift("Level", 20).
  void Gift(const std::string& what, int count = 1);
  // Both start the game again on the same data folder; all pointers into the old scene dangle.
  void Restart();  // quits first, so the game may save
  void Kill();     // gives the game no notice

 private:
  void Start();

  Options options_;
  std::optional<Stage> stage_;
};

struct GameTest : testing::Test, GameRig {
  using GameRig::GameRig;
};
