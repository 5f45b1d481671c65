/*
 * Plays an endless run floor by floor through the game's own panels. Each round picks and lines up
 * a team, fights the current encounter, and takes the reward before moving on. Button presses wait
 * for the route panel, and the loop goes on until the mode ends, nobody can fight or the last
 * floor is reached.
 */
#include "balance/game/descent.h"

#include <algorithm>

#include "balance/game/camp.h"
#include "balance/strength.h"
#include "battle/panels/battle_result_panel.h"
#include "characters/player_manager.h"
#include "map_screens/endless/endless_mode_panel.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

constexpr float SecondsToChooseFighters = 8;

// The fittest who may fight. A roster without a second team rests its most tired member in every battle, so
// that they aren't all exhausted at once.
CharacterList ChooseEndlessFighters() {
  constexpr size_t PartySize = PlayerManager::MaxActivePartySize;
  const auto battlesLeft = [](const CharacterPtr& hero) {
    return IEndlessFighters::Current()->EndlessRemainingBattles(hero->CharacterId());
  };
  CharacterList heroes = PlayerManager::Require().PlayerCharacterList();
  std::ranges::stable_sort(heroes, std::greater(),
                           [](const CharacterPtr& hero) { return Strength(*hero) * Health({hero}); });
  // Searching from the back lets the weaker hero rest in a tie: with 3, 1, 2, 1, 2 battles left,
  // the fourth sits out. A lone hero is exempt, or nobody would fight.
  if (heroes.size() > 1 && heroes.size() < 2 * PartySize)
    heroes.erase(std::ranges::min_element(heroes.rbegin(), heroes.rend(), {}, battlesLeft).base() - 1);
  // Comes after the rest, so a roster of four sends three at most.
  std::erase_if(heroes, [&](const CharacterPtr& hero) { return !hero->IsAlive() || battlesLeft(hero) == 0; });
  heroes.resize(std::min(heroes.size(), PartySize));
  return heroes;
}

void PressOnRoute(Session& session, const char* buttonName) {
  auto& route = *FindPanel<EndlessModePanel>();
  session.WaitUntil([&] { return Session::CanPress(route, buttonName); }, buttonName);
  Session::Press(route, buttonName);
}

}  // namespace

void Descend(Field& field) {
  constexpr int LastFloor = 200;  // ends the run of a party that nothing stops
  BattleModeController& modes = BattleModeController::Require();
  modes.OpenEndlessModePanel();
  auto& entry = *FindPanel<BattleResultPanel>();
  field.session.Wait(entry.enterDuration);
  while (Session::CanPress(entry, "NextFloorButton")) Session::Press(entry, "NextFloorButton");
  field.ConfirmResult();
  field.session.Frame();  // the run opens in the frame after its save
  field.record.mapId = field.map.CurrentMapId();

  while (modes.IsInEndlessMode()) {
    // Noted before the fight, so the record keeps the last floor reached even if it is lost there.
    field.record.floor = field.map.CurrentEndlessFloor();
    const CharacterList fighters = ChooseEndlessFighters();
    if (fighters.empty() || field.record.floor == LastFloor) return modes.endless.LeaveEndlessRoute();
    LineUp(fighters);
    field.session.Wait(SecondsToChooseFighters);
    field.TreatParty();
    PressOnRoute(field.session, "ChallengeButton");
    field.Fight(*field.map.TryGetCurrentEndlessEncounter());
    field.ConfirmResult();
    // Without a reward there is no next floor to press for. The loop condition then decides
    // whether another team may try.
    if (!modes.endless.HasPendingEndlessReward()) continue;
    PressOnRoute(field.session, "RewardButton");
    field.TakeLoot();
    PressOnRoute(field.session, "NextFloorButton");
  }
}
