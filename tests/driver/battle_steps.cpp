/*
 * Sets up battles and watches them by calling the game's managers directly instead of tapping.
 * Battle takes its opponents' level from the active party, so a party has to be there first, for
 * instance from Squad. The waits run the game frame by frame through the driver until they see
 * what they look for or their time is up. A step returns whether it worked; the reason is often
 * written before the check that it explains, so it means something only after a false.
 */
#include "driver/battle_steps.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "battle/units/character_base.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "engine/core/clock.h"
#include "shell/modes/battle_mode_controller.h"

constexpr double LongestBattleWait = 60;  // seconds

// Stops at the first unknown id and leaves the characters made so far in the list; both callers
// then give the list up.
static bool CreateCharacters(const std::vector<std::string>& ids, int level, CharacterList& characters,
                             std::string& reason) {
  for (const std::string& id : ids) {
    const auto* characterTemplate = Definitions::Find<CharacterStatTemplateSO>(id);
    reason = "there is no character " + id;
    if (!characterTemplate) return false;
    characters.push_back(EnemyDatabase::Require().CreateRuntime(characterTemplate, level, true));
  }
  return true;
}

bool BattleSteps::Squad(const std::vector<std::string>& heroIds, std::string& reason) {
  CharacterList heroes;
  if (!CreateCharacters(heroIds, 1, heroes, reason)) return false;
  for (const CharacterPtr& hero : heroes) hero->RestorePrimarySkillLevel(1);
  PlayerManager::Require().LoadOwnedCharactersFromSave(heroes, PlayerManager::MaxActivePartySize, heroIds);
  return true;
}

bool BattleSteps::Battle(const std::vector<std::string>& enemyIds, std::string& reason) {
  const CharacterList party = PlayerManager::Require().GetActivePartyCharacters();
  CharacterList enemies;
  reason = "the party is empty";
  // The empty party has to be tested first, since front() needs a hero. CreateCharacters replaces
  // the reason with its own.
  if (party.empty() || !CreateCharacters(enemyIds, party.front()->Level(), enemies, reason)) return false;
  BattleModeController::Require().encounters.StartBattleAgainst(enemies);
  return true;
}

bool BattleSteps::WaitForCast(SceneDriver& driver, const std::string& characterId, std::string& reason) {
  const auto isCasting = [&](const BattleUnitPtr& unit) {
    // A unit can be without a body, so that is tested before its cast.
    return unit->character->CharacterId() == characterId && unit->body && unit->body->cast.IsCasting();
  };
  // Only a change from not casting to casting counts: seen in turn, casting, idle, casting
  // succeeds at the third look. Fighters who share the id are looked at together.
  bool wasCasting = true;  // a cast that is under way doesn't count
  for (const double end = Clock::RealNow() + LongestBattleWait; Clock::RealNow() < end; driver.Frame()) {
    const bool casts = std::ranges::any_of(BattleManager::Require().units.all, isCasting);
    if (casts && !wasCasting) return true;
    wasCasting = casts;
  }
  reason = "it began no cast";
  return false;
}

bool BattleSteps::WaitForEffect(SceneDriver& driver, const std::string& objectName, std::string& reason) {
  // Looks before it runs the first frame, so an object that is already there succeeds at once. The
  // root is fetched anew each time.
  for (const double end = Clock::RealNow() + LongestBattleWait; Clock::RealNow() < end; driver.Frame())
    if (CurrentRoot()->FindDescendant(objectName)) return true;
  reason = "it didn't appear";
  return false;
}

bool BattleSteps::Wound(const std::string& characterId, float percent, std::string& reason) {
  bool found = false;
  for (const BattleUnitPtr& unit : BattleManager::Require().units.all) {
    if (unit->character->CharacterId() != characterId || !unit->IsAlive()) continue;
    CharacterStats& stats = unit->character->Stats();
    // Writes the health directly, as a share of the present maximum: 25 percent of 400 leaves 100.
    // The percentage is not clamped.
    stats.currentHealth = stats.maxHealth.GetValue() * percent / 100;
    found = true;
  }
  reason = "no living fighter has this id";
  return found;
}

bool BattleSteps::Win(std::string& reason) {
  reason = "no battle is running";
  return BattleManager::Require().DebugForceEndBattle(BattleOutcome::PlayerWin);
}
