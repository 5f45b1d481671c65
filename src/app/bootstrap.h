#pragma once
#include <string>
#include <vector>

class Scene;

// Runs before the scene is loaded.
namespace Bootstrap {

void ConfigureStartupFrameRate();
void KeepFreedMemory();

}  // namespace Bootstrap

namespace AudioBootstrap {

void EnsureAudioManager(Scene& scene);

}  // namespace AudioBootstrap

// Registers every class that files under assets/definitions may name.
void RegisterDefinitionClasses();
// Loads definitions and strings on the first call. Returns the errors found in them.
const std::vector<std::string>& LoadContent();
