#pragma once

// The kinds of definitions that this room reads.
void RegisterShellDefinitions();
