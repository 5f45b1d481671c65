#pragma once
#include <string>
#include <vector>

class Scene;

// Runs before the scene is loaded.
namespace Bootstrap {

void ConfigureStartupFrameRate();
void CreateAudioManager(Scene& scene);  // when there is none

}  // namespace Bootstrap

// Every class that files under assets/definitions may name: one table a room.
void RegisterDefinitionClasses();
// All that a designer wrote, definitions and texts: loaded at the first call. Answers the mistakes in it.
const std::vector<std::string>& LoadContent();
