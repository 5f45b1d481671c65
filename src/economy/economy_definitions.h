#pragma once

// Registers this folder's definition classes with the loader.
void RegisterEconomyDefinitions();
