/*
 * Plays a whole game run by run and writes its diary. PlayCampaign repeats Campaign::PlayRun until
 * the goal's milestone is in the diary, the player is stuck, the hours are over or an error was
 * logged. The first run follows the tutorial; later ones go from a plan through the camp to a map
 * or an endless descent, then back to the camp. The diary is also the planner's memory: setbacks,
 * repeated maps and training turns are derived from its past runs, so a run is judged against them
 * before it is appended.
 */
#include "balance/game/campaign.h"

#include <algorithm>
#include <span>

#include "balance/game/belongings.h"
#include "balance/game/camp.h"
#include "balance/game/descent.h"
#include "balance/game/outing.h"
#include "balance/playground.h"
#include "balance/strength.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "map_screens/map_desc_panel.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

// The quests that open the second phase.
struct MainQuest {
  const char *mapId, *questId;
};
// MainQuestMap goes for the first quest not yet won, so this order is the order of play. Each
// mapId has to be among MapsInOrder, because the lookup there takes the map for granted.
constexpr MainQuest MainQuests[] = {{"jiaowai2", "quest_jiaowai2_boss001"},
                                    {"cunluo2", "quest_cunluo2_boss001"},
                                    {"gyy2", "quest_gyy2_boss001"},
                                    {"7dixiacheng1", "quest_7dixiacheng1_prevboss"}};

constexpr int RunsUntilStuck = 20;      // without a step forward
constexpr int RunsBetweenDescents = 4;  // in the second phase
constexpr int RunsAfterASetback = 2;    // until that map is tried again

bool IsWon(const MainQuest& quest) {
  return IQuestProgress::StateOf(quest.questId) == MapQuestProgressState::BossDefeated;
}
int HeroCount() { return int(PlayerManager::Require().PlayerCharacterList().size()); }
int BestFloor() { return SaveManager::Require().BestEndlessReachedFloor(); }

CharacterList BestParty() {
  CharacterList heroes = HeroesByStrength();
  // Stable, so that heroes of equal level keep their order by strength: if two at level 12 compete
  // for the last place, the stronger one gets it.
  std::ranges::stable_sort(heroes, std::greater(), &CharacterRuntime::Level);
  heroes.resize(std::min<size_t>(heroes.size(), PlayerManager::MaxActivePartySize));
  return heroes;
}

// Also the list of possible goals, as PlayCampaign looks for the goal's name among the milestones
// reached. NoteRun tests the entries after each noted run and records each name once.
const std::pair<const char*, bool (*)()> MilestoneTable[] = {
    {"two heroes", [] { return HeroCount() >= 2; }},
    {"four heroes", [] { return HeroCount() >= 4; }},
    {Milestone::FirstBoss, [] { return IsWon(MainQuests[0]); }},
    {"boss of cunluo2", [] { return IsWon(MainQuests[1]); }},
    {"six heroes", [] { return HeroCount() >= 6; }},
    {"boss of gyy2", [] { return IsWon(MainQuests[2]); }},
    {"level 25", [] { return AverageLevel(BestParty()) >= 25; }},
    {"eight heroes", [] { return HeroCount() >= 8; }},
    {Milestone::Dungeon, [] { return SaveManager::CurrentGamePhase() >= 2; }},
    {Milestone::Endless, [] { return BestFloor() > 0; }},
    {"level 40", [] { return AverageLevel(BestParty()) >= 40; }},
    {"past floor 30", [] { return BestFloor() > 30; }},
    {"level 50", [] { return AverageLevel(BestParty()) >= 50; }},
    {Milestone::PastFloor50, [] { return BestFloor() > 50; }},
};

// The party's level, less for each empty place and for wounds that the medicine in stock can't heal.
float FightingLevel(const CharacterList& party) {
  constexpr float LevelsPerEmptyPlace = 1, LevelsPerWholeHealth = 6;
  // Medicine counts as health already regained, and any surplus is cut off below. With four
  // places, three heroes averaging level 20 who have 150 of 300 health and no medicine come to 20
  // - 1 - 3 = 16.
  float health = StockOf(ConsumableEffectType::Heal), whole = 0;
  for (const CharacterPtr& hero : party) {
    health += hero->Stats().currentHealth;
    whole += hero->Stats().maxHealth.GetValue();
  }
  return AverageLevel(party) -
         LevelsPerEmptyPlace * float(PlayerManager::MaxActivePartySize - std::ssize(party)) -
         LevelsPerWholeHealth * std::max(1 - health / whole, 0.0f);
}

int SumOfLevels(const CharacterList& heroes) {
  int sum = 0;
  for (const CharacterPtr& hero : heroes) sum += hero->Level();
  return sum;
}

// Grows with whatever a player would call new: a best floor, quest state, building, collectible, hero, skill
// level or level of the best party. Gear and the other heroes' levels come with nearly every run.
int NewsCount() {
  // The sum mixes unlike units, so only a rise between two counts means something. PlayRun takes
  // one before the run and one after the camp visit.
  int count = BestFloor() + SumOfLevels(BestParty());
  // Accepted and earlier states add 0, so taking on a quest isn't news, but each state after it
  // is.
  for (const MapQuestDefinitionSO* quest : Definitions::All<MapQuestDefinitionSO>())
    count += std::max(int(quest->ProgressState()) - int(MapQuestProgressState::Accepted), 0);
  const BuildingManager& buildings = BuildingManager::Require();
  for (const BuildingDefinitionSO* building : buildings.GetDefinitionsSnapshot())
    count += buildings.GetCurrentLevel(building->buildingId);
  for (const BuildingMaterialItemData* item : Definitions::All<BuildingMaterialItemData>())
    count += CollectionBuffService::Require().GetCollectionLevel(item->itemID);
  // The 1 lets a new hero count even with a skill level of 0.
  for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList())
    count += 1 + hero->PrimarySkillLevel();
  return count;
}

struct Plan {
  CharacterList party;
  const MapProfile* map = nullptr;  // null: an endless run
};

class Campaign {
 public:
  explicit Campaign(Diary& diary) : diary_(diary), session_(uint64_t(diary.seed)) {}
  void PlayRun();

 private:
  bool TryEnter(const MapProfile& map);
  Plan MakePlan() const;
  const MapProfile* MainQuestMap(float level) const;
  const MapProfile* MapForLevel(float level) const;
  bool WantsToDescend() const;
  bool HadSetback(const MapProfile& map) const;
  int Runs() const { return int(diary_.runs.size()); }
  // Gives fewer than `count` while the diary is short. The span points into diary_.runs, so don't
  // keep it past the push_back in NoteRun.
  std::span<const RunRecord> LastRuns(int count) const {
    return std::span(diary_.runs).last(size_t(std::min(count, Runs())));
  }
  void NoteRun(RunRecord record);

  Diary& diary_;
  // Must stay above camp_, which is built with a reference to it: members are initialized in the
  // order of declaration.
  Session session_;
  Camp camp_{session_};
  Judgement judgement_;
  const std::vector<const MapProfile*> maps_ = MapsInOrder();
  // Starts this low so that the first descent needs no waiting. After a descent with 10 runs noted
  // before it, the next can come once 15 are noted, with four runs in between.
  int lastDescent_ = -RunsBetweenDescents;
};

void Campaign::PlayRun() {
  BattleModeController& modes = BattleModeController::Require();
  RunRecord record;
  Field field(session_, judgement_, record);
  const CharacterList& heroes = PlayerManager::Require().PlayerCharacterList();
  // Taken before anything is played, as the baseline for broughtNews and steppedForward.
  const int news = NewsCount(), levels = SumOfLevels(heroes);
  if (Runs() == 0) {
    session_.FollowTutorial();
    Outing(field).Play();
  } else if (const Plan plan = MakePlan(); plan.map) {
    LineUp(plan.party);
    camp_.SetOut(plan.party, plan.map);
    // If nobody gets in, the game ends here without a record of this run or a visit to the camp.
    diary_.stuck = !TryEnter(*plan.map);
    if (diary_.stuck) return;
    Outing(field).Play();
  } else {
    // No LineUp here, since Descend picks its own team before every battle. The plan holds the
    // whole roster, so all of them are made ready.
    camp_.SetOut(plan.party, nullptr);
    Descend(field);
    lastDescent_ = Runs();
  }
  judgement_.ForgetALittle();
  // From the second phase on, the camp leaves the entry fee unspent, or WantsToDescend might not
  // find enough gold.
  const bool savesTheFee = SaveManager::CurrentGamePhase() >= 2;
  record.steppedForward |=
      camp_.Visit(savesTheFee ? modes.endlessEntry.settings.endlessModeEntryGoldCost : 0);
  // Needs the diary without this run: once NoteRun has appended it, its map would no longer look
  // new.
  record.broughtNews =
      NewsCount() > news || std::ranges::count(diary_.runs, record.mapId, &RunRecord::mapId) == 0;
  record.steppedForward |= record.broughtNews || SumOfLevels(heroes) > levels;
  NoteRun(std::move(record));
}

// Through the map's panel, which refuses a party in which nobody can fight. Then the fittest heroes try.
bool Campaign::TryEnter(const MapProfile& map) {
  auto& panel = UIManager::Require().Open<MapDescPanel>(MapDescPanelContext{.mapId = map.mapId});
  const auto enters = [&] {
    Session::Press(panel, "EnterMapButton");
    // Without game time: how long the background takes to load must not change the game.
    while (panel.IsEntering()) Scene::Current()->Step(0);
    Scene::Current()->Step(0);  // the land opens in the frame after its save
    return BattleModeController::Require().IsInMapMode();
  };
  if (enters()) return true;
  // The second try puts the living first, each group still in order of strength, and takes as many
  // heroes as a best party has.
  CharacterList fittest = HeroesByStrength();
  std::ranges::stable_partition(fittest, &CharacterRuntime::IsAlive);
  fittest.resize(BestParty().size());
  LineUp(fittest);
  return enters();
}

// The best four go for the main quests. On every other run, heroes far behind them train on an easier map.
Plan Campaign::MakePlan() const {
  constexpr float LevelsBehind = 3, MostLevelsAboveTrainees = 9;
  constexpr size_t TraineesPerRun = 2;
  // The map stays null, which PlayRun takes as an endless run.
  if (WantsToDescend()) return {HeroesByStrength()};
  const CharacterList best = BestParty();
  if (const MapProfile* map = MainQuestMap(FightingLevel(best))) return {best, map};

  CharacterList party = PlayerManager::Require().PlayerCharacterList();
  // Keeps those at least three levels behind: with a best average of 20, level 17 may train and
  // level 18 may not.
  std::erase_if(party, [&](const CharacterPtr& hero) {
    return std::ranges::count(best, hero) > 0 || float(hero->Level()) + LevelsBehind > AverageLevel(best);
  });
  if (party.empty() || Runs() % 2 == 0) return {best, MapForLevel(FightingLevel(best))};
  std::ranges::stable_sort(party, {}, &CharacterRuntime::Level);
  party.resize(std::min(party.size(), TraineesPerRun));
  // Measured before the escorts join, so that their levels can't raise the limit. Trainees at
  // levels 8 and 10 get a map for level 18 at most.
  const float highestLevel = AverageLevel(party) + MostLevelsAboveTrainees;
  // Training falls on odd runs, so halving the count moves the first escort on by one each time.
  // With two trainees and four best heroes, run count 5 brings best[2] and best[3], and 7 brings
  // best[3] and best[0].
  for (size_t escort = size_t(Runs()) / 2; party.size() < best.size(); ++escort)
    party.push_back(best[escort % best.size()]);
  return {party, MapForLevel(std::min(FightingLevel(party), highestLevel))};
}

bool Campaign::WantsToDescend() const {
  return SaveManager::CurrentGamePhase() >= 2 && Runs() > lastDescent_ + RunsBetweenDescents &&
         Gold() >= BattleModeController::Require().endlessEntry.settings.endlessModeEntryGoldCost;
}

// The map of the first open main quest, once the party is of its highest level. A party well above that
// takes a turn elsewhere after two runs.
const MapProfile* Campaign::MainQuestMap(float level) const {
  constexpr float WellAbove = 2;
  const MainQuest* quest = std::ranges::find_if_not(MainQuests, IsWon);
  if (quest == std::end(MainQuests)) return nullptr;
  const MapProfile* map = *std::ranges::find(maps_, quest->mapId, &MapProfile::mapId);
  const float levelsAbove = level - float(map->actionRule->MaxEnemyLevel());
  // At 3 levels above, two runs in a row here send the party elsewhere, and that other run makes
  // this map eligible again. At exactly 2 above it stays.
  const bool cameTwice = std::ranges::count(LastRuns(2), map->mapId, &RunRecord::mapId) == 2;
  return levelsAbove >= 0 && !HadSetback(*map) && !(cameTwice && levelsAbove > WellAbove) ? map : nullptr;
}

const MapProfile* Campaign::MapForLevel(float level) const {
  // The last suitable map in order wins. The first one is the fallback, even after a setback
  // there.
  const MapProfile* chosen = maps_.front();
  for (const MapProfile* map : maps_)
    if (float(map->actionRule->MinEnemyLevel()) <= level && !HadSetback(*map)) chosen = map;
  return chosen;
}

// A recent run there was lost, or won hardly a fight.
bool Campaign::HadSetback(const MapProfile& map) const {
  constexpr int FewWins = 2;
  // Looks at the last two runs on whatever map, so a setback drops out after two more runs. With
  // the bag kept, two wins are still a setback and three aren't.
  return std::ranges::any_of(LastRuns(RunsAfterASetback), [&](const RunRecord& run) {
    return run.mapId == map.mapId &&
           (!run.keptBag || std::ranges::count(run.fights, FightEnd::Won, &FightRecord::end) <= FewWins);
  });
}

void Campaign::NoteRun(RunRecord record) {
  record.hours = Session::Hours();
  record.level = AverageLevel(BestParty());
  record.heroes = HeroCount();
  record.gold = int(Gold());
  // Comes before the checks below, so that Runs() and LastRuns include this run.
  diary_.runs.push_back(std::move(record));
  for (const auto& [name, isReached] : MilestoneTable)
    if (isReached() && std::ranges::count(diary_.milestones, name, &MilestoneRecord::name) == 0)
      diary_.milestones.push_back({name, Runs()});
  // Can't be true before 20 runs are noted, and a single step forward among the last 20 keeps the
  // game going.
  diary_.stuck =
      std::ranges::count(LastRuns(RunsUntilStuck), false, &RunRecord::steppedForward) == RunsUntilStuck;
}

}  // namespace

std::vector<std::string> MilestoneNames() {
  std::vector<std::string> names;
  for (const auto& [name, isReached] : MilestoneTable) names.emplace_back(name);
  return names;
}

Diary PlayCampaign(int seed, const Manner& manner, const std::string& goal, float hours) {
  Manner::current = &manner;
  Diary diary{.seed = seed};
  // Created before the campaign, so that errors logged while it is being set up count too.
  const Log::Capture log;
  try {
    Campaign campaign(diary);
    // Checked only between runs, so the last run may end well past `hours`.
    while (std::ranges::count(diary.milestones, goal, &MilestoneRecord::name) == 0 && !diary.stuck &&
           Session::Hours() < hours && log.Count(Log::Level::Error) == 0)
      campaign.PlayRun();
  } catch (const std::runtime_error& error) {
    // The runs noted so far stay in the diary; the one that was interrupted isn't among them.
    diary.failure = error.what();
  }
  for (const Log::Capture::Line& line : log.Lines())
    if (line.level == Log::Level::Error) diary.failure += " " + line.text;
  return diary;
}
