/*
 * Plays the endless mode without anyone at the controls. EndlessRun wires the game's own map
 * objects around one shared run_ and settings_, opens a floor, fights its encounter and moves up
 * after a win; after a defeat it fights the same encounter again. PlayEndlessRun wraps this, so
 * that the roster's health and active party are put in order afterwards. The battle itself
 * advances by stepping the scene until it is over.
 */
#include "balance/endless_run.h"

#include <algorithm>

#include "balance/strength.h"
#include "battle/battle_manager.h"
#include "characters/player_manager.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "inventory/inventory_manager.h"
#include "map/endless/endless_floors.h"
#include "map/loot/map_search.h"
#include "map/map_scene.h"
#include "shell/encounter_battles.h"
#include "shell/endless_runs.h"

namespace {

class EndlessRun {
 public:
  // The members below are already built from settings_ when this body fills it.
  EndlessRun(Scene& scene, BattleManager& battle) : scene_(scene), battle_(battle) {
    FillMapSettings(settings_);
  }
  int Play();

 private:
  EncounterPtr OpenFloor(int floor);
  bool Fight(MapNodeEncounterRuntime& encounter);
  void TakeLoot(const MapNodeEncounterRuntime& encounter);

  Scene& scene_;
  BattleManager& battle_;
  MapSettings settings_;
  MapRun run_;
  // These three are built from run_ and settings_, and the last two from encounters_ as well.
  // Members are initialised in the order of declaration, so this order must stay.
  MapEncounters encounters_{run_, settings_};
  MapSearch search_{run_, settings_, encounters_};
  EndlessFloors floors_{run_, settings_, encounters_};
  EndlessFighters fighters_;
};

// Hands the present roster and party size back to the save loader unchanged, so that the ids alone
// differ.
void SetActiveParty(const CharacterList& party) {
  PlayerManager& players = PlayerManager::Require();
  std::vector<std::string> ids;
  for (const CharacterPtr& member : party) ids.push_back(member->CharacterId());
  players.LoadOwnedCharactersFromSave(players.PlayerCharacterList(), players.ActivePartySize(), ids);
}

// Presses the character sheet's quick recovery buttons.
void TopUp(const CharacterPtr& hero) {
  using Kind = InventoryManager::QuickRecoveryKind;
  constexpr float EnoughHealth = 0.8f, EnoughMana = 0.4f;
  // False when nothing was consumed. The loops below need that to end when the stock runs out
  // before the hero is well enough.
  const auto use = [&](Kind kind) {
    return InventoryManager::Require().TryConsumeBestQuickRecoveryConsumableForCharacter(hero, kind);
  };
  const CharacterStats& stats = hero->Stats();
  while (Health({hero}) < EnoughHealth && use(Kind::Heal)) {
  }
  while (stats.currentMana < EnoughMana * stats.maxMana.GetValue() && use(Kind::Mana)) {
  }
}

int EndlessRun::Play() {
  constexpr int LastFloor = 200;  // ends the run of a party that nothing stops
  int floor = 1, defeats = 0;
  EncounterPtr encounter = OpenFloor(floor);
  // Defeats add up over the whole run; a win doesn't reset them. Floor 200 is opened but not
  // fought.
  while (encounter && floor < LastFloor && defeats < EndlessRuns::EndlessMaxDefeatsPerRun) {
    if (Fight(*encounter)) {
      encounters_.MarkEncounterCleared(encounter->encounterId);
      // Must come before OpenFloor replaces the encounter, whose id and node lead to the loot.
      TakeLoot(*encounter);
      encounter = OpenFloor(++floor);
    } else {
      ++defeats;
    }
  }
  return floor;
}

EncounterPtr EndlessRun::OpenFloor(int floor) {
  // Null ends the loop in Play. The selection has to succeed first, because the graph is then
  // built from run_.definition.
  if (!floors_.TrySelectFloor(floor, nullptr)) return nullptr;
  run_.graph.BuildDataGraph(*run_.definition);
  floors_.BuildEndlessNodeEncounters();
  run_.isBuilt = true;
  return floors_.TryGetCurrentEndlessEncounter();
}

bool EndlessRun::Fight(MapNodeEncounterRuntime& encounter) {
  const CharacterList party = ChooseEndlessFighters();
  // Counts as a defeat in Play, so a roster that can't fight ends the run instead of repeating the
  // floor forever.
  if (party.empty()) return false;
  SetActiveParty(party);
  std::ranges::for_each(party, TopUp);
  if (!fighters_.TryCaptureEndlessBattleParticipants({})) return false;

  bool won = false;
  // Declared after `won`, which the handler writes to, and so destroyed before it.
  const Subscription ended = battle_.OnBattleEnded.Subscribe(
      [&](BattleOutcome outcome) { won = outcome == BattleOutcome::PlayerWin; });
  battle_.SetActiveMapActionRule(StartDamageOf(run_.rule));
  battle_.SetPlayerWinsOnSimultaneousDefeat(true);
  battle_.SetEnemyCharacterList(BuildEncounterEnemies(encounter, run_.rule));
  battle_.StartBattle();
  while (battle_.IsBattleRunning()) scene_.Step();
  battle_.SetPlayerWinsOnSimultaneousDefeat(false);

  fighters_.ResolveEndlessCharacterBattleLimits();
  RecoverReserveHealth(DefaultEndlessReserveRecovery);
  // Play fights this encounter again after a defeat, and the enemies then start from what this
  // battle left them.
  if (!won) CarryOverEndlessEnemies(encounter, battle_.LastBattleEnemyResourceSnapshots());
  return won;
}

void EndlessRun::TakeLoot(const MapNodeEncounterRuntime& encounter) {
  // The search action of the encounter's loot, built by hand because nobody clicks a chest here.
  const auto chest = MapNodeActionConfig::Create(
      MapNodeActionType::Search, {}, MapNodeActionConfig::EncounterLootPrefix + encounter.encounterId);
  const SearchRecordPtr loot = search_.GetOrCreateSearchRecord(
      MapSearch::BuildSearchActionKey(run_, encounter.nodeId, chest), encounter.nodeId);
  InventoryManager& inventory = InventoryManager::Require();
  // What fits neither bag is passed over.
  for (const MapSearchLootEntryRuntime& entry : loot->entries)
    if (!inventory.TryStoreInPortableMedicalBag(entry.itemRuntime))
      inventory.TryStoreInBag(entry.itemRuntime);
}

}  // namespace

CharacterList ChooseEndlessFighters() {
  constexpr size_t PartySize = PlayerManager::MaxActivePartySize;
  const auto battlesLeft = [](const CharacterPtr& hero) {
    return IEndlessFighters::Current()->EndlessRemainingBattles(hero->CharacterId());
  };
  CharacterList heroes = PlayerManager::Require().PlayerCharacterList();
  // A wounded hero ranks lower: strength 100 at half health counts 50 and comes after strength 60
  // at full health.
  std::ranges::stable_sort(heroes, std::greater(),
                           [](const CharacterPtr& hero) { return Strength(*hero) * Health({hero}); });
  // The reversed search finds the last of equals, which is the weakest: with 3, 2 and 2 battles
  // left, the third hero rests. It runs before the next line drops the exhausted, so that one of
  // them takes the resting place and no fit hero is lost as well.
  if (heroes.size() > 1 && heroes.size() < 2 * PartySize)
    heroes.erase(std::ranges::min_element(heroes.rbegin(), heroes.rend(), {}, battlesLeft).base() - 1);
  std::erase_if(heroes, [&](const CharacterPtr& hero) { return !hero->IsAlive() || battlesLeft(hero) == 0; });
  heroes.resize(std::min(heroes.size(), PartySize));
  return heroes;
}

int PlayEndlessRun(Scene& scene, BattleManager& battle) {
  const Log::Capture quiet;
  // Remembered because each fight sets its own active party.
  const CharacterList party = PlayerManager::Require().GetActivePartyCharacters();
  const int floor = EndlessRun(scene, battle).Play();
  RestoreAllOwnedCharactersToFull();
  SetActiveParty(party);
  return floor;
}
