#pragma once

// Names the enemies' skill modules to the definition loader.
void RegisterEnemySkillModules();
