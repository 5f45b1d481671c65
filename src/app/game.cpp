#include "app/game.h"

#include "app/bootstrap.h"
#include "engine/core/log.h"
#include "engine/data/crypto.h"
#include "engine/data/files.h"
#include "engine/ui/canvas.h"

Game::Game(const std::string& dataFolder) {
  // First, because another thread may still be loading it.
  for (const std::string& error : LoadContent()) Log::Error("Game", "{}", error);
  Bootstrap::KeepFreedMemory();
  if (!dataFolder.empty()) Files::SetDataFolder(dataFolder);
  Crypto::WarmUp();  // or the login frame would be late
  Bootstrap::ConfigureStartupFrameRate();
  InstallInterface(scene_);
  AudioBootstrap::EnsureAudioManager(scene_);
  scene_.Load([](SceneObject& root) { BuildGameScene(root); });
}
