#pragma once
#include <functional>
#include <string>

class SceneObject;

// The platform's consent dialog, above all panels. Closes when answered; replaces one that is still open.
SceneObject& ShowConsentSheet(SceneObject& parent, const std::string& accountName,
                              std::function<void(bool agreed)> answered);
