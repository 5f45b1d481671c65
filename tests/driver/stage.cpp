/*
 * Puts a running game into the state a journey needs and then works it like a player. Gift and
 * Pack change possessions directly through the managers, while Type goes through touches and keys
 * and reads back what came of them. Type steps the game with Frame, which measures its frames once
 * a meter is set. Shot draws the scene on a screen that is opened for the first picture and then
 * kept.
 */
#include "driver/stage.h"

#include <filesystem>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "driver/full_save.h"
#include "driver/might.h"
#include "economy/building_manager.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/ui/widgets.h"
#include "inventory/inventory_manager.h"
#include "items/gameplay_settings.h"
#include "kit/ui_manager.h"
#include "map/loot/pickup_rarity_filter.h"
#include "map_screens/map_desc_panel.h"
#include "persistence/accounts/platform_service.h"
#include "persistence/save/save_identity.h"
#include "persistence/save/save_manager.h"

void ResetProcessState() {
  App::Reset();
  Clock::SetScale(1);
  GameplaySettings::ForgetLoaded();
  PickupRarityFilter::SetPersistedPickupRarityFilterIndex(0);
  PlatformService::Reset();
  SaveIdentityHelper::ClearCurrentAccount();
}

Stage::Stage(const std::string& dataFolder, std::string shotsFolder)
    : game_(dataFolder), shotsFolder_(std::move(shotsFolder)) {}

// Resource names are tried first, then the fixed words, traits, tools, vehicles and at last items;
// the first match decides. A new fixed word therefore hides a definition of the same name that is
// looked up further down.
bool Stage::Gift(const std::string& what, int count, std::string& reason) {
  for (ResourceType type : AllResourceTypes)
    if (NameOf(type) == what) return ResourceService::Require().Add(type, count, "Gift");
  if (what == "Phase") return SaveManager::Require().UnlockGamePhase(count);
  if (what == "BestFloor") return SaveManager::Require().TrySetBestEndlessReachedFloor(count, false);
  if (what == "Everything") {
    FillToTheBrim();
    return true;
  }
  if (what == "Camp") {
    BuildingManager& buildings = BuildingManager::Require();
    // Buildings rise in rounds: with a count of 2 they reach level 1 before one goes on to 2. An
    // upgrade by ad is granted to the lowest building alone, so finishing one building first would
    // be refused.
    for (int level = 1; level <= count; ++level)
      for (const BuildingDefinitionSO* building : Definitions::All<BuildingDefinitionSO>())
        if (buildings.GetCurrentLevel(building->buildingId) < level &&
            !buildings.TryUpgradeByAd(building->buildingId, reason))
          return false;
    return true;
  }
  if (what == "Level") {
    for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList()) hero->ResetToLevel(count);
    return true;
  }
  if (const auto* trait = Definitions::Find<CharacterTraitDefinitionSO>(what)) {
    for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList())
      hero->RegisterTemporaryTraitDefinitions({size_t(count), trait}, "Gift");
    return true;
  }
  if (what == "Might") {
    for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList()) {
      Might::Grant({{hero->CharacterId(), float(count)}});
      hero->Stats().Refill();
    }
    reason = "there are no heroes yet";
    return !PlayerManager::Require().PlayerCharacterList().empty();
  }
  if (const auto* tool = Definitions::Find<ToolResourceDefinitionSO>(what))
    return ToolResourceManager::Require().AddQuantity(tool, count);
  // The part after the colon goes to AddVehicle as the variant, and the word "locked" there also
  // locks the vehicle. If there is just one part, front and back are the same string.
  const std::vector<std::string> idAndVariant = Split(what, ':');
  if (const auto* vehicle = Definitions::Find<VehicleDefinitionSO>(idAndVariant.front())) {
    for (int i = 0; i < count; ++i)
      if (VehiclePtr added = VehicleInventoryManager::Require().AddVehicle(vehicle, idAndVariant.back()))
        added->isLocked = idAndVariant.back() == "locked";
    return true;
  }
  InventoryManager& inventory = InventoryManager::Require();
  const ItemData* item = inventory.FindItemById(what);
  // The reason is set ahead of the loop and counts only when the result is false. An unknown id
  // leaves item null, so nothing is made.
  reason = "there is no such thing";
  for (int i = 0; i < count && item; ++i)
    inventory.KeepInWarehouse(inventory.catalogue.CreateRuntimeForDrop(item));
  return item;
}

bool Stage::Pack(const std::string& itemId, int count, std::string& reason) {
  InventoryManager& inventory = InventoryManager::Require();
  const ItemData* item = inventory.FindItemById(itemId);
  // Both possible reasons are settled here, before the first piece. If the bag fills up midway,
  // the pieces stored so far stay in it.
  reason = item ? "the bag is full" : "there is no such thing";
  for (int i = 0; i < count; ++i)
    if (!item || !inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(item))) return false;
  return true;
}

void Stage::Frame() {
  if (!meter) return SceneDriver::Frame();
  // How long a map loads depends on the machine, so these frames don't count against a step's time limit.
  const auto& description = UIManager::Require().Registry().Get<MapDescPanel>();
  // At least one frame is measured. While the panel is entering the loop goes on, so a single call
  // may step many frames.
  do meter->Measure([this] { SceneDriver::Frame(); });
  while (description.IsEntering());
}

bool Stage::Type(const std::string& field, const std::string& text, std::string& reason) {
  const Target target = Reach(field, reason);
  if (!target.object) return false;
  const InputField& input = target.object->Get<InputField>();
  Tap(target.point);
  // The length is taken once, before the first Backspace, and a frame after each press lets the
  // field handle it before the next.
  for (int i = CountCharacters(input.Text()); i > 0; --i) {
    Keys::Press(Key::Backspace);
    Frame();
  }
  Keys::Type(text);
  Frame();
  Keys::Press(Key::Enter);
  Frame();
  // The field may not have taken the text as typed, so its content decides, not the keys sent.
  reason = "the field holds \"" + input.Text() + "\"";
  return input.Text() == text;
}

bool Stage::Shot(const std::string& name, std::string& reason) {
  if (shotsFolder_.empty()) return true;
  // If opening fails, the pointer stays null and the next picture tries again.
  if (!screen_) screen_ = Screen::Open({.size = App::ScreenSize(), .window = false});
  if (!screen_) {
    reason = "this machine can't draw";
    return false;
  }
  screen_->Draw(game_.GetScene());
  std::error_code ignored;  // saving reports a missing folder
  std::filesystem::create_directories(shotsFolder_, ignored);
  return screen_->SavePng(shotsFolder_ + "/" + name + ".png", reason);
}
