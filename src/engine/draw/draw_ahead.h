#pragma once
#include "engine/data/fields.h"

// Draws a picture on a thread of its own while the game goes on, so that nobody waits for it later: for those
// that fill a screen. `width` as it will be shown, in units of a screen that is 1080 wide; 0 is its own size.
void PreloadPicture(const Picture& picture, float width = 0);
