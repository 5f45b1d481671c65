/*
 * Plays fights and loot panels the way a player would, by pressing the game's own buttons and
 * letting the clock run while he reads. Field turns an enemy preview into odds, asks Judgement
 * whether to dare them, fights, and files the result in the run's record. Judgement learns from
 * each recorded fight, so the answers of Dares change as a run goes on. Both take their limits
 * from Manner::current. Fight expects an open preview and leaves the result dialog to
 * ConfirmResult.
 */
#include "balance/game/field.h"

#include <algorithm>
#include <cmath>

#include "balance/game/belongings.h"
#include "balance/game/manner.h"
#include "balance/strength.h"
#include "battle/battle_manager.h"
#include "battle/panels/battle_result_panel.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "map_screens/loot/map_node_search_loot_panel.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

// The allowance for reading and deciding on a run. The map's clock runs meanwhile.
constexpr float SecondsPerPreview = 4, SecondsPerResult = 3, SecondsPerItem = 1.5f, SecondsPerMedicine = 2;
constexpr float SecondsToChangeGear = 4;

// Summons are left out, so they count neither for health nor for might.
CharacterList CharactersOf(const BattleUnitList& units) {
  CharacterList characters;
  for (const BattleUnitPtr& unit : units)
    if (!unit->isSummon) characters.push_back(unit->character);
  return characters;
}

// A rule of thumb from what a card or a health bar shows. A hero has weight 1.
float Might(int level, float weight, float healthShare) {
  // The added levels damp the differences at low levels: level 2 against level 1 counts 5 to 4,
  // not 2 to 1. Because of the root, a hero with a quarter of his health still counts half.
  constexpr int BaseInLevels = 3;
  return weight * float(level + BaseInLevels) * std::sqrt(healthShare);
}

float WeightOf(EnemyRank rank) {
  // The rank is the index, so each rank needs its weight here, in the order of the enum.
  constexpr float Weights[] = {0.5f, 0.9f, 1.7f};
  return Weights[int(rank)];
}

// Above 1 when the party should win.
float Odds(const CharacterList& party, float enemyMight) {
  float might = 0;
  for (const CharacterPtr& hero : party) might += Might(hero->Level(), 1, Health({hero}));
  // The floor of 1 avoids a division by zero when there are no enemies. Squaring widens the gap: a
  // might of 24 against 20 is a ratio of 1.2 and gives odds of 1.44.
  const float ratio = might / std::max(enemyMight, 1.0f);
  return ratio * ratio;
}

float OddsAgainst(const CharacterList& party, const MapNodeEncounterRuntime& encounter) {
  float might = 0;
  for (const MapEncounterEnemyRuntime& enemy : encounter.enemies)
    might += Might(enemy.level, WeightOf(enemy.rank), 1);
  return Odds(party, might);
}

// Both conditions must hold, so a badly hurt party fights on while its enemies are hurt enough to
// keep the odds up.
bool IsBeingLost(const BattleManager& battle) {
  const CharacterList party = CharactersOf(battle.units.player);
  float might = 0;
  for (const CharacterPtr& enemy : CharactersOf(battle.units.enemy))
    might += Might(enemy->Level(), WeightOf(enemy->Template().enemyRank), Health({enemy}));
  return Health(party) < Manner::current->fleesBelow && Odds(party, might) < Manner::current->leastOdds;
}

}  // namespace

bool Judgement::Dares(const std::string& squadId, float odds) const {
  // A squad without an entry has to pass just the manner's limit, a feared one both.
  const auto feared = feared_.find(squadId);
  return odds > Manner::current->leastOdds && (feared == feared_.end() || odds > feared->second);
}

void Judgement::Learn(const FightRecord& fight) {
  // A defeat or an escape at odds of 1.2 raises the squad's bar to 1.5. An older, higher bar
  // stays; a new entry starts at 0.
  constexpr float Respect = 1.25f;
  if (fight.end != FightEnd::Won)
    feared_[fight.squadId] = std::max(feared_[fight.squadId], Respect * fight.odds);
}

void Judgement::ForgetALittle() {
  // Five calls lower a bar of 1.5 to about 1.16, so the odds of 1.2 that failed once are enough
  // again.
  for (auto& [squadId, odds] : feared_) odds *= 0.95f;
}

// Needs a battle mode controller that has a map controller. The session, the judgement and the
// record must outlive the Field.
Field::Field(Session& session, Judgement& judgement, RunRecord& record)
    : session(session),
      map(*BattleModeController::Require().mapController),
      record(record),
      judgement_(judgement) {}

bool Field::Dares(const MapNodeEncounterRuntime& encounter) const {
  return judgement_.Dares(encounter.squadId, OddsAgainst(Party(), encounter));
}

void Field::Fight(const MapNodeEncounterRuntime& encounter, bool avoid) {
  session.Wait(SecondsPerPreview);
  auto* preview = Shown<MapEnemyPreviewPanel>();
  if (!preview || map.IsResolvingMapResult()) return;
  // Filled before the button is pressed, so that the levels and odds are those the player decided
  // on and not what the battle leaves. The squad needs at least one enemy, because
  // std::ranges::max has no result for an empty range.
  FightRecord fight{
      .squadId = encounter.squadId,
      .isBoss = MapEncounters::IsBossEncounter(&encounter),
      .partyLevel = AverageLevel(Party()),
      .enemyLevel = std::ranges::max(encounter.enemies, {}, &MapEncounterEnemyRuntime::level).level,
      .odds = OddsAgainst(Party(), encounter)};
  Session::Press(*preview, avoid ? "EscapeButton" : "ChallengeButton");
  session.WaitUntil([&] { return !preview->IsOpen(); }, "the preview to close");
  session.Frame();
  const BattleManager& battle = BattleManager::Require();
  const BattleModeController& modes = BattleModeController::Require();
  // The button may also lead back to the map without a battle. Then nothing is learned or
  // recorded.
  session.WaitUntil(
      [&] { return battle.IsBattleRunning() || !modes.IsInBattleMode() || map.IsResolvingMapResult(); },
      "the battle to start");
  if (!battle.IsBattleRunning()) return;
  Watch(fight);
  fight.hours = Session::Hours();
  judgement_.Learn(fight);
  record.fights.push_back(fight);
}

// Presses the escape button while the battle looks lost.
void Field::Watch(FightRecord& fight) {
  constexpr int FramesPerGlance = 30;
  BattleManager& battle = BattleManager::Require();
  fight.experience = battle.CalculateEnemyTeamRewardExp();
  // A defeat is the default; the two handlers below replace it when the party escapes or wins.
  fight.end = FightEnd::Lost;
  const auto fallen = [this] {
    return std::ranges::count_if(Party(), [](const CharacterPtr& hero) { return !hero->IsAlive(); });
  };
  // Heroes who were down before the battle don't count as fallen in it.
  const auto fallenBefore = fallen();
  const Subscription escaped = battle.OnBattleEscaped.Subscribe([&] { fight.end = FightEnd::Fled; });
  const Subscription ended = battle.OnBattleEnded.Subscribe([&](BattleOutcome outcome) {
    if (outcome == BattleOutcome::PlayerWin) fight.end = FightEnd::Won;
  });
  for (int frame = 1; battle.IsBattleRunning(); ++frame) {
    // An attempt to escape may fail. The battle then still runs, and the next glance tries again.
    if (frame % FramesPerGlance == 0 && battle.CanAttemptEscape() && IsBeingLost(battle))
      battle.TryEscapeBattle();
    session.Frame();
  }
  fight.aHeroFell = fallen() > fallenBefore;
}

void Field::ConfirmResult() {
  session.Wait(SecondsPerResult);
  auto& dialog = *FindPanel<BattleResultPanel>();
  Session::Press(dialog, "ConfirmButton");
  session.WaitUntil([&] { return !Shown<BattleResultPanel>(); }, "the result dialog to close");
  session.Wait(dialog.exitDuration);
}

void Field::TakeLoot() {
  auto& panel = *FindPanel<MapNodeSearchLootPanel>();
  const auto isShown = [] { return Shown<MapNodeSearchLootPanel>() != nullptr; };
  if (!isShown()) return;
  const auto& magnifier = *panel.Object().FindInChildren<MapSearchMagnifier>();
  session.WaitUntil([&] { return !isShown() || !magnifier.Searching(); }, "the search to end");
  if (!isShown()) return;
  // A list of its own, because wearing and packing take items out of the grid during the loop.
  const std::vector<ItemPtr> loot = ItemsIn({panel.Object().FindInChildren<MapSearchLootGrid>()->GridData()});
  for (ItemPtr item : loot) {
    for (const CharacterPtr& hero : Party()) {
      if (!item || !WouldWear(*hero, item) || !PackGear(item)) continue;
      if (!TryWear(*hero, ItemPtr(item), PackGear, item)) continue;
      record.steppedForward = true;
      session.Wait(SecondsToChangeGear);
    }
    // What nobody wears goes into the bags, unless it is there already.
    if (item && !IsInBag(item)) Pack(item);
  }
  session.Wait(SecondsPerItem * float(loot.size()));
  session.Close(panel);
}

// The time depends on the number that Treat returns: three treatments take six seconds.
void Field::TreatParty() { session.Wait(SecondsPerMedicine * float(Treat(Party(), Bags()))); }
