#include "items/gameplay_settings.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool GameplaySettings::AutoLockLegendaryItems() { Unwritten("GameplaySettings::AutoLockLegendaryItems"); }
void GameplaySettings::SetAutoLockLegendaryItems(bool value) {
  Unwritten("GameplaySettings::SetAutoLockLegendaryItems");
}
void GameplaySettings::ForgetLoaded() { Unwritten("GameplaySettings::ForgetLoaded"); }
