/*
 * Prepares what must exist before the scene loads: the frame rate, the audio manager and the
 * classes that definition files refer to.
 */
#include "shell/bootstrap.h"

#include "characters/character_definitions.h"
#include "economy/economy_definitions.h"
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "items/item_definitions.h"
#include "map/map_content.h"
#include "persistence/persistence_definitions.h"
#include "shell/audio_manager.h"
#include "shell/shell_definitions.h"
#include "skills/skill_definitions.h"

void Bootstrap::ConfigureStartupFrameRate() {
  App::SetTargetFrameRate(60);
  Log::Info("Bootstrap", "Target frame rate forced to {}", App::TargetFrameRate());
}

void Bootstrap::CreateAudioManager(Scene& scene) {
  // An existing instance is kept, so calling this again adds no second one.
  if (!AudioManager::HasInstance()) scene.Root().AddChild("AudioManager").Add<AudioManager>();
}

// LoadContent calls this just before Definitions::Load, which needs the classes to be known.
void RegisterDefinitionClasses() {
  RegisterShellDefinitions();
  RegisterCharacterDefinitions();
  RegisterSkillDefinitions();
  RegisterItemDefinitions();
  RegisterEconomyDefinitions();
  RegisterPersistenceDefinitions();
  RegisterMapDefinitions();
}
