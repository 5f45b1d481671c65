#include "shell/shell_definitions.h"

#include "shell/announcement.h"

void RegisterShellDefinitions() { Definitions::Register<AnnouncementSO>(); }
