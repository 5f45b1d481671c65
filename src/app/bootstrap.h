#pragma once
#include <string>
#include <vector>

class Scene;

// Runs before the scene is loaded.
namespace Bootstrap {

void ConfigureStartupFrameRate();

}  // namespace Bootstrap

namespace AudioBootstrap {

void EnsureAudioManager(Scene& scene);

}  // namespace AudioBootstrap

// Every class that files under assets/definitions may name: one table a room.
void RegisterDefinitionClasses();
// All that a designer wrote, definitions and texts: loaded at the first call. Answers the mistakes in it.
const std::vector<std::string>& LoadContent();
