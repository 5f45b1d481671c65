/*
 * Startup steps that Game's constructor runs before it loads its scene: content, memory settings,
 * frame rate and the audio manager. LoadContent registers the definition classes itself, so
 * callers needn't do so first. Its result is kept for the life of the process.
 */
#include "app/bootstrap.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "battle/battle_scene.h"
#include "characters/character_definitions.h"
#include "economy/economy_definitions.h"
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/data/definitions.h"
#include "engine/data/files.h"
#include "engine/data/strings.h"
#include "inventory/inventory_scene.h"
#include "items/item_definitions.h"
#include "kit/kit_definitions.h"
#include "kit/sound/audio_manager.h"
#include "map/map_content.h"
#include "persistence/persistence_definitions.h"
#include "shell/shell_definitions.h"
#include "skills/skill_definitions.h"
#include "tutorial/tutorial_scene.h"

void Bootstrap::ConfigureStartupFrameRate() {
  App::SetTargetFrameRate(60);
  Log::Info("Bootstrap", "Target frame rate forced to {}", App::TargetFrameRate());
}

// By default glibc returns large blocks to the system at once. A save uses a few megabytes of them, and
// faulting those pages in again took four times as long as the rest of the save.
void Bootstrap::KeepFreedMemory() {
#ifdef __GLIBC__
  // Blocks below 4 MiB now come from the heap instead of a mapping of their own, which would be
  // unmapped when freed.
  mallopt(M_MMAP_THRESHOLD, 4 << 20);
  // Up to 16 MiB of free memory may stay at the top of the heap before glibc trims it.
  mallopt(M_TRIM_THRESHOLD, 16 << 20);
#endif
}

void AudioBootstrap::EnsureAudioManager(Scene& scene) {
  if (!AudioManager::HasInstance()) scene.Root().AddChild("AudioManager").Add<AudioManager>();
}

void RegisterDefinitionClasses() {
  RegisterKitDefinitions();
  RegisterShellDefinitions();
  RegisterCharacterDefinitions();
  RegisterSkillDefinitions();
  RegisterItemDefinitions();
  RegisterInventoryDefinitions();
  RegisterEconomyDefinitions();
  RegisterBattleDefinitions();
  RegisterPersistenceDefinitions();
  RegisterMapDefinitions();
  RegisterTutorialDefinitions();
}

const std::vector<std::string>& LoadContent() {
  // A local static is initialised once: a second thread that calls meanwhile waits here until
  // loading is done.
  static const std::vector<std::string> errors = [] {
    RegisterDefinitionClasses();
    std::vector<std::string> all = Definitions::Load(Files::Asset("definitions"));
    // Strings are loaded even if definitions had errors, so one run reports both.
    for (std::string& error : Strings::Load(Files::Asset("strings"))) all.push_back(std::move(error));
    return all;
  }();
  return errors;
}
