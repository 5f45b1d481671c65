#include "shell/shell_definitions.h"

#include "shell/audio_catalog.h"

void RegisterShellDefinitions() { Definitions::Register<AudioCatalogSO>("AudioCatalogSO"); }
