#pragma once
#include "basics/character_types.h"

class BattleManager;
class Scene;

// The fittest who may fight. A roster without a second team rests its most tired member in every battle, so
// that they aren't all exhausted at once.
CharacterList ChooseEndlessFighters();

// Plays one endless run with the current roster, from floor 1 until the third defeat, and returns the highest
// floor attempted. The heroes take turns, use the medicine in the bags, gain experience and end
// fully healed; the floors' loot goes into the bags while it fits. No fee is taken and no ad is watched.
int PlayEndlessRun(Scene& scene, BattleManager& battle);
