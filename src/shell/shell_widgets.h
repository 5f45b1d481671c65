#pragma once

class SceneObject;

// The bar with the player's money, in the base layer; the messages, above all panels; the pool of rising
// gains.
void BuildShellWidgets(SceneObject& baseLayerRoot, SceneObject& overlayLayerRoot);
