#pragma once

// Names this room's definition classes to the loader.
void RegisterMapDefinitions();
