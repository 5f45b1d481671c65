#include "shell/shell_definitions.h"

#include "shell/announcement.h"
#include "shell/endless_entry.h"

void RegisterShellDefinitions() { Definitions::Register<AnnouncementSO, EndlessEntrySettings>(); }
