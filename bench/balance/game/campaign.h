#pragma once
#include "balance/game/diary.h"
#include "balance/game/manner.h"

// The milestones that the targets name.
namespace Milestone {

inline constexpr const char* FirstBoss = "boss of jiaowai2";
inline constexpr const char* Dungeon = "dungeon won";
inline constexpr const char* Endless = "first endless run";
inline constexpr const char* PastFloor50 = "past floor 50";

}  // namespace Milestone

// All milestones, in their usual order.
std::vector<std::string> MilestoneNames();

// Plays a new game, without gifts or ads, until `goal` is reached, the player is stuck, or `hours` are over.
Diary PlayCampaign(int seed, const Manner& manner, const std::string& goal, float hours);
