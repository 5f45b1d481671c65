#pragma once

// Registers this folder's definition classes: skills, their modules, traits.
void RegisterSkillDefinitions();
