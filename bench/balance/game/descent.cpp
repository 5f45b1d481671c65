#include "balance/game/descent.h"

#include <algorithm>

#include "balance/endless_run.h"
#include "balance/game/belongings.h"
#include "balance/game/camp.h"
#include "battle/panels/battle_result_panel.h"
#include "characters/player_manager.h"
#include "map_screens/endless_mode_panel.h"
#include "shell/battle_mode_controller.h"

namespace {

constexpr float SecondsToChooseFighters = 8;

void PressOnRoute(Session& session, const char* buttonName) {
  auto& route = *FindPanel<EndlessModePanel>();
  session.WaitUntil([&] { return Session::CanPress(route, buttonName); }, buttonName);
  Session::Press(route, buttonName);
}

}  // namespace

void LineUp(const CharacterList& party) {
  constexpr int Rows[] = {2, 1, 3, 0};
  constexpr float WeakShare = 0.6f;
  PlayerManager& players = PlayerManager::Require();
  for (const CharacterPtr& hero : party) {
    if (players.IsInActiveParty(hero) || players.TryAddToActiveParty(hero)) continue;
    for (const CharacterPtr& member : players.GetActivePartyCharacters())
      if (std::ranges::count(party, member) == 0 && players.TrySwapActivePartyMember(member, hero)) break;
  }
  for (const CharacterPtr& member : players.GetActivePartyCharacters())
    if (std::ranges::count(party, member) == 0) players.TryRemoveFromActiveParty(member);

  const auto health = [](const CharacterPtr& hero) { return hero->Stats().maxHealth.GetValue(); };
  CharacterList byHealth = party;
  std::ranges::stable_sort(byHealth, std::greater(), health);
  BattleFormationLayout formation;
  for (size_t i = 0; i < byHealth.size(); ++i) {
    const bool isWeak = health(byHealth[i]) < WeakShare * health(byHealth.front());
    formation.SetPlayerPosition(byHealth[i]->CharacterId(), {i == 0 ? 2 : isWeak ? 0 : 1, Rows[i]});
  }
  players.SetSavedPlayerFormation(formation);
}

void Descend(Field& field) {
  constexpr int LastFloor = 200;  // ends the run of a party that nothing stops
  BattleModeController& modes = BattleModeController::Require();
  modes.OpenEndlessModePanel();
  auto& entry = *FindPanel<BattleResultPanel>();
  field.session.Wait(entry.enterDuration);
  while (Session::CanPress(entry, "NextFloorButton")) Session::Press(entry, "NextFloorButton");
  field.ConfirmResult();
  field.record.mapId = field.map.CurrentMapId();

  while (modes.IsInEndlessMode()) {
    field.record.floor = field.map.CurrentEndlessFloor();
    const CharacterList fighters = ChooseEndlessFighters();
    if (fighters.empty() || field.record.floor == LastFloor) return modes.endless.LeaveEndlessRoute();
    LineUp(fighters);
    field.session.Wait(SecondsToChooseFighters);
    field.TreatParty();
    PressOnRoute(field.session, "ChallengeButton");
    field.Fight(*field.map.TryGetCurrentEndlessEncounter());
    field.ConfirmResult();
    if (!modes.endless.HasPendingEndlessReward()) continue;
    PressOnRoute(field.session, "RewardButton");
    field.TakeLoot();
    PressOnRoute(field.session, "NextFloorButton");
  }
}
