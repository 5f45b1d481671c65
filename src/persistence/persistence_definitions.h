#pragma once

// Registers the definition classes of this folder.
void RegisterPersistenceDefinitions();
