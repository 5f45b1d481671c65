/*
 * Starts the game in a fixed order: data folder, content, frame rate, interface, audio, then the
 * scene. Building the scene looks up definitions, so the content has to be loaded by then.
 */
#include "shell/game.h"

#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/data/definitions.h"
#include "engine/data/files.h"
#include "engine/data/strings.h"
#include "engine/ui/canvas.h"
#include "shell/bootstrap.h"

void LoadContent() {
  // One load serves the whole process, even if several Game objects are made. Mistakes in the
  // files are logged and don't stop the start.
  static bool loaded = false;
  if (loaded) return;
  loaded = true;
  RegisterDefinitionClasses();
  for (const std::string& mistake : Definitions::Load(Files::Asset("definitions")))
    Log::Error("Definitions", "{}", mistake);
  for (const std::string& mistake : Strings::Load(Files::Asset("strings")))
    Log::Error("Strings", "{}", mistake);
}

Game::Game(const std::string& dataFolder) {
  if (!dataFolder.empty()) Files::SetDataFolder(dataFolder);
  LoadContent();
  Bootstrap::ConfigureStartupFrameRate();
  scene_ = std::make_unique<Scene>();
  InstallInterface(*scene_);
  Bootstrap::CreateAudioManager(*scene_);
  scene_->Load([](SceneObject& root) { BuildGameScene(root); });
}

Game::~Game() = default;
