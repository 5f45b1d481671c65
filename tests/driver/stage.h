#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/game.h"
#include "engine/draw/screen.h"

// The running game and a player in front of it who sees and touches only what a player can.
class Stage {
 public:
  Stage(const std::string& dataFolder, std::string shotsFolder);

  // Something seen: an element of the interface, or a place in the world.
  struct Target {
    SceneObject* object = nullptr;
    Vec2 point;  // where a finger would go, in pixels
  };
  // `what` is "shown text", #Name, #Name/Child, or @x,y in units of the drawings. The topmost that can be
  // touched comes first; empty, with the reason, when there is none.
  Target Find(const std::string& what, bool touchable, std::string& reason) const;
  // All texts that can be read now.
  std::vector<std::string> Texts() const;
  bool Reads(std::string_view text) const;
  // All that could be tapped or dragged now.
  std::vector<Target> Touchables() const;

  // What hinders a player of what can be seen now: texts that are cut off or too small, places too small for
  // a finger.
  std::vector<std::string> Hindrances() const;

  // What the player has at once: gold and its like, items in the warehouse, or heroes of this Level.
  bool Gift(const std::string& what, int count, std::string& reason);
  void Tap(Vec2 point);
  void Drag(Vec2 from, Vec2 to);
  void Carry(Vec2 from, Vec2 to);  // a drag that isn't over yet
  void CarryOn(Vec2 to);
  void Release();
  void Hold(float seconds);
  void Frame();
  bool Shot(const std::string& name, std::string& reason);

 private:
  Game game_;
  std::unique_ptr<Screen> screen_;
  std::string shotsFolder_;
};
