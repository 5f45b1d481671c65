/*
 * Sets up the managers of a running game in a bare scene, so that saving and loading can be tested
 * without screens. A new StartedGame loads the definitions, creates the managers, steps the scene
 * once and then names an account. Content and Load go opposite ways through the same record: one
 * captures the managers as JSON, the other writes JSON to the account's save file and has
 * SaveManager load it. The accessors look up the current managers at each call and keep no
 * reference.
 */
#pragma once
#include <stdexcept>

#include "characters/characters_scene.h"
#include "characters/player_manager.h"
#include "economy/building_unlock_service.h"
#include "economy/collection_buff_service.h"
#include "engine/core/scene.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "inventory/inventory_manager.h"
#include "inventory/inventory_scene.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_identity.h"
#include "persistence/save/save_manager.h"
#include "support/content.h"
#include "support/temp_folder.h"

inline std::string TestFile(const std::string& name) { return Files::Asset("../tests/persistence/" + name); }

// Loads the game's content and a few test definitions.
inline void LoadTestContent() {
  // The initializer of a local static runs once per process, so all StartedGame objects share
  // these definitions. If it throws, the static stays uninitialized and the next call tries again.
  static const bool loaded = [] {
    LoadContent();
    for (const std::string& complaint : Definitions::Load(TestFile("content")))
      throw std::runtime_error(complaint);
    return true;
  }();
  (void)loaded;
}

// The managers of a game that has just started, with an account of its own.
struct StartedGame {
  StartedGame() {
    LoadTestContent();
    scene.Load([](SceneObject& root) {
      root.AddChild("ResourceService").Add<ResourceService>();
      BuildCharacterManagers(root);
      BuildInventoryManager(root);
      root.AddChild("BuildingUnlockService").Add<BuildingUnlockService>();
      root.AddChild("BuildingManager").Add<BuildingManager>();
      root.AddChild("VehicleInventoryManager")
          .Add<VehicleInventoryManager>(Definitions::Find<VehicleDatabaseSO>("T_Garage"));
      root.AddChild("CollectionBuffService").Add<CollectionBuffService>();
      root.AddChild("SaveManager").Add<SaveManager>().verboseLogging = false;
    });
    scene.Step();
    SaveManager::Require().SetCurrentAccount("taptap", "42");
  }

  static SaveManager& Saves() { return SaveManager::Require(); }
  PlayerManager& Players() const { return PlayerManager::Require(); }
  InventoryManager& Inventory() const { return InventoryManager::Require(); }
  ResourceService& Purse() const { return ResourceService::Require(); }
  CharacterRuntime& Hero(const char* id) const {
    const CharacterPtr hero = Players().GetRuntimeByCharacterId(id);
    if (!hero) throw std::runtime_error(std::string("no hero with id ") + id);
    return *hero;
  }

  // The JSON of a save made now, without its timestamp.
  std::string Content() const {
    GameSaveData data = Saves().CaptureSaveData("taptap", "42");
    // The time of the capture would make two captures of the same state differ.
    data.saveTimeUtc.clear();
    return Records::ToJson(data, true);
  }
  // Loads a save that holds this record.
  static bool Load(const std::string& json) {
    GameSaveData data;
    std::string failure;
    if (!Records::FromJson(json, data, failure)) throw std::runtime_error(failure);
    // Whatever account the JSON names is replaced, with a binding hash computed from the same two
    // values, so a record made elsewhere is loaded as this game's own.
    data.account = {"taptap", "42", SaveIdentityHelper::GetAccountBindingHash("taptap", "42")};
    if (!SaveFiles().Write(Saves().GetCurrentSavePath(), data, failure)) throw std::runtime_error(failure);
    return Saves().LoadCurrent();
  }

  Scene scene;
};
