#pragma once
#include "engine/data/fields.h"

// Rasterises a large picture on a background thread, so that showing it later doesn't stall a frame. `width`
// is the displayed width on a 1080-unit canvas; 0 means the picture's own.
void PreloadPicture(const Picture& picture, float width = 0);
// Whether a live screen is still rasterising or uploading the picture. Never true without such a screen.
bool IsPictureLoading(const Picture& picture);
