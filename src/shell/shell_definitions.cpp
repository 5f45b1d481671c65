/*
 * Registers the announcement and endless entry types with the definitions.
 */
#include "shell/shell_definitions.h"

#include "shell/announcement.h"
#include "shell/modes/endless_entry.h"

void RegisterShellDefinitions() { Definitions::Register<AnnouncementSO, EndlessEntrySettings>(); }
