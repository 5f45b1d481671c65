#pragma once
#include <string>

#include "engine/core/scene.h"

// The whole game, with or without a window. Both the main loop and the journey player drive it.
class Game {
 public:
  // Loads the content and builds the scene. `dataFolder` keeps saves and settings.
  explicit Game(const std::string& dataFolder);

  Scene& GetScene() { return scene_; }
  void Step(float realSeconds) { scene_.Step(realSeconds); }

 private:
  Scene scene_;
};

// The one scene: managers, the roots of the modes, canvases and panels.
void BuildGameScene(SceneObject& root);
