#pragma once

class BattleManager;
class Scene;

// Plays one endless run with the current roster, from floor 1 until the third defeat, and returns the highest
// floor attempted. The heroes take turns, use the medicine in the bags, gain experience and end
// fully healed; the floors' loot goes into the bags while it fits. No fee is taken and no ad is watched.
int PlayEndlessRun(Scene& scene, BattleManager& battle);
