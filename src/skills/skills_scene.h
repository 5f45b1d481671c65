#pragma once

class SceneObject;

// Adds what the character rules ask of skills: the guardians' damage sharing.
void BuildSkillServices(SceneObject& managers);
