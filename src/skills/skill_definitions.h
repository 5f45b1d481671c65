#pragma once

// Names this room's definition classes to the loader: skills, their modules, traits.
void RegisterSkillDefinitions();
