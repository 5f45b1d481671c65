#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "engine/core/event.h"

// Watches the save file on disk: it is written at every save point, never loses lasting progress, and loads
// as it was written. The methods return an empty text, or the fault.
class SaveAudit {
 public:
  void Attach();  // to the running game; again after each new start

  std::string CheckFrame();
  std::string CheckPause() const;   // call after App::Paused(true)
  std::string CheckRoundTrip();     // saves and loads, if the player is in the camp
  static std::string TextOfGame();  // what would be saved now, without the time

 private:
  void CompareWithPreviousFile();

  std::map<std::string, std::map<std::string, int64_t>> progressByPath_;
  std::set<std::string> savePoints_;  // those whose condition held in the previous frame
  int framesSinceSave_ = 0;
  bool savedInFrame_ = false;
  std::string fault_;
  Subscription saved_, loaded_;
};
