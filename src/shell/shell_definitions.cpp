#include "shell/shell_definitions.h"

#include "shell/announcement.h"
#include "shell/audio_catalog.h"

void RegisterShellDefinitions() {
  Definitions::Register<AudioCatalogSO>("AudioCatalogSO");
  Definitions::Register<AnnouncementSO>("AnnouncementSO");
}
