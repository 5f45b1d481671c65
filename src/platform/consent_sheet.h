#pragma once
#include <functional>
#include <string>

class SceneObject;

// The platform's consent dialog, above all panels. Game time stands still until the player answers, so that
// no wait for the platform ends meanwhile. Replaces a dialog that is still open.
void ShowConsentSheet(SceneObject& parent, const std::string& accountName,
                      std::function<void(bool agreed)> answered);
