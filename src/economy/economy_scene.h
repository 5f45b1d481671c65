#pragma once

class SceneObject;

// Adds the managers of buildings, tools, vehicles, collections and the black market.
void BuildEconomyManagers(SceneObject& managers);
