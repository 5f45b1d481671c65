#pragma once
#include <functional>

class SceneObject;

// A poster with a countdown in place of a rewarded video. It covers the game, takes all taps and stops game
// time until the player closes it; `earned` tells whether the countdown had finished.
void ShowVideoSheet(SceneObject& parent, std::function<void(bool earned)> closed);
void PreloadVideoSheet();
bool IsVideoSheetLoading();
