#pragma once

// Registers the heroes' skill modules and the traits that tune them.
void RegisterHeroSkillModules();
