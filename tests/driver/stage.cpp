#include "driver/stage.h"

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/data/files.h"
#include "inventory/inventory_manager.h"
#include "items/gameplay_settings.h"
#include "map/loot/pickup_rarity_filter.h"
#include "persistence/accounts/platform_service.h"
#include "persistence/save/save_identity.h"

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

bool Stage::Gift(const std::string& what, int count, std::string& reason) {
  for (ResourceType type : AllResourceTypes)
    if (NameOf(type) == what) return ResourceService::Instance()->Add(type, count, "Gift");
  if (what == "Level") {
    for (const CharacterPtr& hero : PlayerManager::Instance()->PlayerCharacterList())
      hero->ResetToLevel(count);
    return true;
  }
  InventoryManager& inventory = *InventoryManager::Instance();
  const ItemData* item = inventory.FindItemById(what);
  reason = "there is no such thing";
  for (int i = 0; i < count && item; ++i)
    inventory.KeepInWarehouse(inventory.catalogue.CreateRuntimeForDrop(item));
  return item;
}

bool Stage::Shot(const std::string& name, std::string& reason) {
  if (shotsFolder_.empty()) return true;
  if (!screen_) screen_ = Screen::Open({.size = App::ScreenSize(), .window = false});
  if (!screen_) {
    reason = "this machine can't draw";
    return false;
  }
  screen_->Draw(game_.GetScene());
  return Files::MakeFolder(shotsFolder_, reason) &&
         screen_->SavePng(shotsFolder_ + "/" + name + ".png", reason);
}
