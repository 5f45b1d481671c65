#pragma once
#include "basics/tutorial_guide.h"

struct TutorialSettingsSO;

// Locks the controls that would lead away from a step. Without a target the overlay and its exit button are
// hidden, so the character sheet must stay closable.
void ApplyTutorialGating(TutorialStepId step, bool hasTarget, const TutorialSettingsSO& settings);
void ReleaseTutorialGating();
