#include "persistence/persistence_definitions.h"

#include "persistence/save_crypto.h"

void RegisterPersistenceDefinitions() { Definitions::Register<SaveSettingsSO>("SaveSettingsSO"); }
