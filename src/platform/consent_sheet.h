#pragma once
#include <functional>
#include <string>

class SceneObject;

// The platform's own sheet over everything else: may the game use this account? Closes with the answer. A new
// one takes the place of one that is still open.
void ShowConsentSheet(SceneObject& parent, const std::string& accountName,
                      std::function<void(bool agreed)> answered);
