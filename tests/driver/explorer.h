#pragma once
#include <string>

#include "driver/scene_driver.h"

// Crosses the open map by tapping, as a player who knows where everything is. It fights every ambush.
class Explorer {
 public:
  Explorer(SceneDriver& driver, std::string& reason) : driver_(driver), reason_(reason) {}

  // `place` is a node id, "exit", or the id of a quest for its NPC.
  bool Walk(const std::string& place);
  bool PlaceEvent(const std::string& name, const std::string& nodeId);
  bool ScatterEvents();                     // a random one on every node
  bool Fight(const std::string& label);     // this node's enemy with that label; the party must win
  bool Gather(const std::string& questId);  // searches nodes until the bag holds the quest's items

 private:
  bool Step(const std::string& nodeId);
  bool Settle();
  bool WinBattle();
  bool Search();
  bool Tap(const std::string& what);

  SceneDriver& driver_;
  std::string& reason_;
};
