#pragma once

// The player's preferences that belong to the device, not to a save.
namespace GameplaySettings {

bool AutoLockLegendaryItems();  // reads the file once, on first use
void SetAutoLockLegendaryItems(bool value);
void ForgetLoaded();  // as at the start of the process

}  // namespace GameplaySettings
