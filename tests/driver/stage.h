#pragma once
#include <memory>
#include <string>

#include "app/game.h"
#include "driver/frame_meter.h"
#include "driver/scene_driver.h"
#include "engine/draw/screen.h"

// Drops what a new process would not have: listeners of App, the account, settings read from files.
void ResetProcessState();

// The whole running game, with a driver for it.
class Stage : public SceneDriver {
 public:
  Stage(const std::string& dataFolder, std::string shotsFolder);

  // What the player has at once: gold and its like, items in the warehouse, or heroes of this Level.
  bool Gift(const std::string& what, int count, std::string& reason);
  bool Pack(const std::string& itemId, int count, std::string& reason);               // a gift into the bag
  bool Type(const std::string& field, const std::string& text, std::string& reason);  // replaces its text
  bool Shot(const std::string& name, std::string& reason);
  void Frame() override;

  FrameMeter* meter = nullptr;  // draws and measures every frame

 private:
  Game game_;
  std::unique_ptr<Screen> screen_;
  std::string shotsFolder_;
};
