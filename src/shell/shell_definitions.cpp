#include "shell/shell_definitions.h"

#include "kit/sound/audio_catalog.h"
#include "shell/announcement.h"

void RegisterShellDefinitions() { Definitions::Register<AudioCatalogSO, AnnouncementSO>(); }
