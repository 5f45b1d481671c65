#pragma once

class Scene;

// Runs before the scene is loaded.
namespace Bootstrap {

void ConfigureStartupFrameRate();
void CreateAudioManager(Scene& scene);  // when there is none

}  // namespace Bootstrap

// Every class that files under assets/definitions may name: one table a room.
void RegisterDefinitionClasses();
