#pragma once
#include <map>
#include <random>
#include <string>
#include <vector>

#include "driver/ledger.h"
#include "driver/stage.h"

// Plays without a plan and never tires: touches what it has touched least, drags it somewhere, is called away
// in the middle. After each step the game must have kept its promises: no error in the log, nothing lost or
// doubled, and from every screen a way on.
class Monkey {
 public:
  explicit Monkey(Stage& stage);

  // False at the first broken promise, with the steps that led there.
  bool Play(int steps, std::string& reason);
  // Which screens it has seen, and how often.
  std::string Story() const;

 private:
  void Step();
  void DragFrom(const Stage::Target& start, const std::vector<Stage::Target>& places);
  void LeaveAndReturn();
  std::string Fault();
  std::string LookForWayOut();
  std::string SaveAndLoad();

  int Draw(int end) { return int(chance_() % uint32_t(end)); }
  Vec2 Anywhere();
  void Note(std::string what);

  Stage& stage_;
  std::mt19937 chance_;
  Ledger ledger_;
  std::vector<std::string> lastSteps_;

  // Where it is: the open screens, and the place on the map.
  std::string screens_, place_;
  int stepsHere_ = 0;
  // In real time: when there was last something to touch, and something that it hadn't tried often.
  double touchable_ = 0, tried_ = 0;
  std::map<std::string, int> touches_;  // of each thing on each screen
  std::map<std::string, int> visits_;
};
