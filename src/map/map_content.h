#pragma once

// Registers the map's definition classes with the loader.
void RegisterMapDefinitions();
