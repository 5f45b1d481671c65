#pragma once

class SceneObject;

// The bar with the player's money, in the base layer, and the messages, above all panels.
void BuildShellWidgets(SceneObject& baseLayerRoot, SceneObject& overlayLayerRoot);
