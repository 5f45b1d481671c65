#pragma once

class SceneObject;
class UIManager;

// Adds the screenshot key and, in a developer build, the developer panels with the buttons that show them.
void BuildDevTools(SceneObject& root, UIManager& panels, SceneObject& camp);
