/*
 * Keeps a player preference in memory and mirrors it to a JSON file. Getter and setter both load
 * on first use, and a changed value is written out at once. The state is shared by the whole
 * process and has no lock.
 */
#include "items/gameplay_settings.h"

#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/data/records.h"

namespace {

constexpr const char* SettingsPath = "settings/gameplay_settings.json";

struct GameplaySettingsSaveData {
  bool autoLockLegendaryItems = true;

  FIELDS(autoLockLegendaryItems)
};

bool loaded = false;
GameplaySettingsSaveData settings;

// A failed attempt isn't repeated.
void LoadIfNeeded() {
  if (loaded) return;
  loaded = true;
  std::string failure;
  if (!Records::ReadFile(SettingsPath, settings, failure))
    Log::Warning("GameplaySettings", "Failed to load gameplay settings: {}", failure);
}

}  // namespace

bool GameplaySettings::AutoLockLegendaryItems() {
  LoadIfNeeded();
  return settings.autoLockLegendaryItems;
}

void GameplaySettings::SetAutoLockLegendaryItems(bool value) {
  // Without the load, the comparison would see the default true, and setting true over a stored
  // false would be dropped.
  LoadIfNeeded();
  if (settings.autoLockLegendaryItems == value) return;
  // Changed before the write, so the new value holds for this session even if saving fails.
  settings.autoLockLegendaryItems = value;
  std::string failure;
  if (!Files::Write(SettingsPath, Records::ToJson(settings), failure))
    Log::Warning("GameplaySettings", "Failed to save gameplay settings: {}", failure);
}

void GameplaySettings::ForgetLoaded() {
  loaded = false;
  settings = {};
}
