#pragma once
// For tests that use the game's own definitions: LoadContent() and how to find them.
#include "app/bootstrap.h"
#include "engine/data/definitions.h"
#include "engine/data/files.h"
