#pragma once
#include <string>
#include <vector>

#include "driver/scene_driver.h"

// Journey steps that set up a particular battle. Characters are named by their ids.
namespace BattleSteps {

// Replaces the roster with these heroes, who have learned their skills.
bool Squad(const std::vector<std::string>& heroIds, std::string& reason);
// Starts a battle against these enemies, at the level of the first hero.
bool Battle(const std::vector<std::string>& enemyIds, std::string& reason);
// Waits until a character with this id begins to cast.
bool WaitForCast(SceneDriver& driver, const std::string& characterId, std::string& reason);
// Waits until the scene has an object with this name, such as a bolt or a tether.
bool WaitForEffect(SceneDriver& driver, const std::string& objectName, std::string& reason);
// Sets the health of the living fighters with this id to a percentage of its maximum.
bool Wound(const std::string& characterId, float percent, std::string& reason);
bool Win(std::string& reason);

}  // namespace BattleSteps
