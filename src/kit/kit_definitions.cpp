/*
 * Registers the audio catalogue's type with Definitions, and does nothing else.
 */
#include "kit/kit_definitions.h"

#include "kit/sound/audio_catalog.h"

void RegisterKitDefinitions() { Definitions::Register<AudioCatalogSO>(); }
