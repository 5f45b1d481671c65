/*
 * Checks that the game's state survives being captured, written, read and applied again, and that
 * no save file is lost on the way. Most tests start a game, load JSON or a file into it, then look
 * at its managers, the log and the folder. One rule runs through them: an existing file must be
 * loaded before it may be replaced, and if that load fails or leaves something out, the next save
 * first keeps the file as a backup. Saves asked for during a load wait until it has ended.
 */
#include "persistence/save/save_manager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <nlohmann/json.hpp>
#include <random>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "items/equipment/charm.h"
#include "persistence/started_game.h"
#include "support/game_test.h"
#include "support/kills.h"

namespace {

// Sets only the folder. The tests start their own games afterwards, so each begins without a save
// file.
class SaveManagerTest : public testing::Test {
 protected:
  SaveManagerTest() { Files::SetDataFolder(folder.Path()); }
  ~SaveManagerTest() override { Files::SetDataFolder(""); }

  // The name must exist in the loaded content, as the result is dereferenced at once.
  template <class T>
  static const T& Thing(const char* name) {
    return *Definitions::Find<T>(name);
  }
  static std::string Content(const std::string& path) {
    std::string content, failure;
    return Files::Read(path, content, failure) ? content : failure;
  }

  // Compares line by line, so that a difference names its line instead of printing two whole
  // saves. The counts are asserted first, which keeps the index within both lists.
  static void ExpectSameLines(const std::string& text, const std::string& expected) {
    const auto lines = Split(text, '\n'), others = Split(expected, '\n');
    ASSERT_EQ(lines.size(), others.size());
    for (size_t i = 0; i < lines.size(); ++i) EXPECT_EQ(lines[i], others[i]) << "line " << i + 1;
  }

  TempFolder folder;
};

// The first game ends with its block before the second starts, so the state has to come back
// through the file.
TEST_F(SaveManagerTest, StateSurvivesARestart) {
  std::string left;
  float attack = 0;
  {
    StartedGame game;
    CharacterList heroes;
    for (const char* id : {"T_Medic", "T_Guard", "T_Scout"})
      heroes.push_back(CharacterRuntime::Create(&Thing<CharacterStatTemplateSO>(id), id, 1, 0, 100,
                                                {{TeamSkillType::Charisma, 1.5f}}));
    // The party names the second hero before the first and leaves out the third, so neither its
    // order nor its members simply follow the list.
    game.Players().LoadOwnedCharactersFromSave(heroes, 3, {"T_Guard", "T_Medic"});
    BattleFormationLayout formation;
    formation.SetPlayerPosition("T_Medic", {2, 1});
    game.Players().SetSavedPlayerFormation(formation);

    auto sabre = std::make_shared<EquipItemRuntime>(&Thing<EquipmentData>("T_Sabre"));
    std::string reason;
    sabre->RestoreForgedExtraAffixSlot(true);
    // 3.25 is exact in binary but 0.1 is not, so the written number needs enough digits to give
    // the same float again.
    for (float value : {3.25f, 0.1f})  // the same stat twice, as some stones do
      ASSERT_TRUE(sabre->TryAddAffix({StatType::Attack, value, StatModType::Flat, 2, "AF"}, reason, true));
    ASSERT_TRUE(sabre->TryAddTraitAffix(
        {&Thing<CharacterTraitDefinitionSO>("T_Grit"), "TA", TraitAffixSourceKind::UpgradeStone}, reason))
        << reason;
    // The list still refers to the characters that the game now owns, so the changes below reach
    // the save.
    CharacterRuntime& doctor = *heroes[0];
    doctor.ResetToLevel(11);
    doctor.AddEquipment(sabre);
    ASSERT_TRUE(doctor.TryEquipCharm(
        std::make_shared<ItemRuntime>(&Thing<CharacterCharmData>("T_RoundBadge"), 1), reason));
    doctor.RestoreAppliedReagents({"R_Gone", "R_Other"});
    doctor.AddExperience(77);
    doctor.TakeDamage(31.7f);
    ASSERT_TRUE(doctor.Stats().ConsumeMana(12));
    attack = doctor.Stats().attack.GetValue();

    game.Purse().Set(ResourceType::Gold, 15500);
    game.Purse().Set(ResourceType::RefinedStone, 7);
    SaveManager& saves = game.Saves();
    EXPECT_TRUE(saves.UnlockGamePhase(2));
    EXPECT_TRUE(saves.TrySetBestExtractedBagValue(9000));
    // The last argument of these setters asks for a save at once. With false they only change the
    // value, and SaveCurrent below writes it.
    EXPECT_TRUE(saves.TrySetBestEndlessReachedFloor(17, false));
    EXPECT_TRUE(saves.TrySetLastEndlessStartFloor(11, false));
    EXPECT_TRUE(saves.SetMapQuestProgressState("quest_a", MapQuestProgressState::BossUnlocked));
    EXPECT_TRUE(saves.RecordMapDescSelectedMap("park", "park_hard", false));
    left = game.Content();
    ASSERT_TRUE(saves.SaveCurrent());
  }
  StartedGame game;
  ASSERT_TRUE(game.Saves().LoadCurrent());
  ExpectSameLines(game.Content(), left);
  // Compared without a tolerance: level, gear and affixes must be put together again so that
  // exactly the same float results.
  EXPECT_EQ(game.Hero("T_Medic").Stats().attack.GetValue(), attack);
  // Both contents would lack a value that is never written.
  const SaveManager& saves = game.Saves();
  EXPECT_EQ(game.Purse().Get(ResourceType::Gold), 15500);
  EXPECT_EQ(saves.GamePhase(), 2);
  EXPECT_EQ(saves.BestExtractedBagValue(), 9000);
  EXPECT_EQ(saves.BestEndlessReachedFloor(), 17);
  EXPECT_EQ(saves.LastEndlessStartFloor(), 11);
  EXPECT_EQ(saves.GetMapQuestProgressState("quest_a"), MapQuestProgressState::BossUnlocked);
  std::string difficulty;
  EXPECT_TRUE(saves.TryGetMapDescSelectedMapId("park", difficulty));
  EXPECT_EQ(difficulty, "park_hard");
}

// Every field, each with a distinct value. Existing saves look like this: it must always load, and every
// value must come back from its manager, so this takes the whole scene.
TEST_F(SaveManagerTest, AFullSaveLosesNothing) {
  // The content must be there before the scene that uses it. Without a log-in the account is set
  // by hand.
  LoadTestContent();
  const GameRig game({.logIn = false});
  SaveManager& saves = SaveManager::Require();
  saves.SetCurrentAccount("taptap", "42");
  // Removes what can't be compared: the time of the save and the added buildings. So
  // full_save.json needs an empty time, a single building, the indented layout and a line feed at
  // its end.
  const auto capture = [&] {
    GameSaveData data = saves.CaptureSaveData("taptap", "42");
    data.saveTimeUtc.clear();
    data.buildings.resize(1);  // the game adds those that a save lacks
    return Records::ToJson(data, true) + "\n";
  };
  // Loading an empty record first gives the state to which the last load has to return.
  ASSERT_TRUE(StartedGame::Load("{}"));
  const std::string empty = capture(), full = Content(TestFile("full_save.json"));
  ASSERT_TRUE(StartedGame::Load(full));
  ExpectSameLines(capture(), full);
  // Whatever the full save set must be gone again. A manager that skips fields missing from a save
  // would show its old values here.
  ASSERT_TRUE(StartedGame::Load("{}"));
  ExpectSameLines(capture(), empty);

  // The comparison above can't notice a field that is neither saved nor different from its
  // default. Each progress field in full_save.json therefore needs a value other than the default,
  // and so does any new one.
  const auto values = nlohmann::json::parse(full),
             defaults = nlohmann::json::parse(Records::ToJson(GameSaveData{}));
  for (const auto& [field, value] : values["progress"].items())
    EXPECT_NE(value, defaults["progress"][field])
        << field << ": a default would come back without being saved";
}

// Each case loads one record into a new game, checks a condition, and names the warning expected
// in the log. A warning here never means a failed load: the rest of the record is still applied.
TEST_F(SaveManagerTest, OldAndOddSavesLoadByTheRules) {
  // These two pieces close the record but don't open it; the cases put the brace and a version in
  // front. The lower-case t_sabre also shows that item ids are found regardless of case.
  const std::string sabre =
      R"("characters":[{"characterId":"T_Medic","currentHealth":9,"equipments":[{"itemId":"t_sabre"}]}]})";
  const std::string veteran =
      R"("progress":{"gamePhase":2},"characters":[{"characterId":"T_Medic","level":35,"currentExperience":500,"currentHealth":9}]})";
  struct {
    const char* what;
    std::string json;
    std::function<bool(const StartedGame&)> holds;
    const char* warning;  // empty: no warning
  } cases[] = {
      {"nothing but the version", R"({"saveVersion":3})",
       [](auto& game) { return game.Saves().GamePhase() == 1 && game.Players().ActivePartySize() == 4; }, ""},
      {"treasures of version 1 are locked", R"({"saveVersion":1,)" + sabre,
       [](auto& game) { return game.Hero("T_Medic").Equipments()[0]->IsLocked(); }, ""},
      {"later their own flag counts", R"({"saveVersion":3,)" + sabre,
       [](auto& game) { return !game.Hero("T_Medic").Equipments()[0]->IsLocked(); }, ""},
      {"experience from before the second phase is void", R"({"saveVersion":2,)" + veteran,
       [](auto& game) { return game.Hero("T_Medic").CurrentExperience() == 0; }, ""},
      {"later it counts, and the phase is there before the heroes", R"({"saveVersion":3,)" + veteran,
       [](auto& game) {
         // Level 35 is above the first phase's cap of 30, so it holds only if the phase is
         // restored before the heroes.
         return game.Hero("T_Medic").CurrentExperience() == 500 && game.Hero("T_Medic").Level() == 35;
       },
       ""},
      {"a won final dungeon opens the second phase",
       R"({"progress":{"mapQuestProgresses":[{"questId":" Quest_7dixiacheng1_prevboss","state":3}]}})",
       [](auto& game) { return game.Saves().CurrentLevelCap() == 50; }, ""},
      {"of a repeated resource the last counts, strange ones don't",
       R"({"resources":[{"type":0,"amount":5},{"type":0,"amount":6},{"type":99,"amount":7}]})",
       [](auto& game) {
         // The amounts are not added up: 5 and then 6 give 6, not 11.
         return game.Purse().Get(ResourceType::Gold) == 6 && game.Purse().Get(ResourceType::Energy) == 0;
       },
       ""},
      {"numbers out of range",
       R"({"progress":{"gamePhase":-1,"bestExtractedBagValue":-5,"dailyBossChallengeLevel":99}})",
       [](auto& game) { return game.Saves().GamePhase() == 1 && game.Saves().BestExtractedBagValue() == 0; },
       ""},
      {"a hero who left the game", R"({"characters":[{"characterId":"P_999"},{"characterId":""}]})",
       [](auto& game) { return game.Players().PlayerCharacterList().empty(); },
       "Missing character template: P_999"},
      {"a thing that left the game",
       R"({"characters":[{"characterId":"T_Medic","currentHealth":9,"equipments":[{"itemId":"gone"}]}]})",
       [](auto& game) { return game.Hero("T_Medic").Equipments().empty(); },
       "Missing equipment definition: gone"},
      {"more affixes than slots",
       R"({"characters":[{"characterId":"T_Medic","currentHealth":9,"equipments":[{"itemId":"T_Coat",
           "affixes":[{"value":1},{"value":2}],"traitAffixes":[{"traitId":"gone"}]}]}]})",
       [](auto& game) { return game.Hero("T_Medic").Equipments()[0]->Affixes().size() == 1; },
       "Failed to restore affix on T_Coat: "},
      {"things without room go to the warehouse", R"({"inventory":{"portableMedicalBag":{"width":4,"items":[
           {"itemId":"T_Pills","x":9},{"itemId":"t_pills","x":1},{"itemId":"T_Pills"},{"itemId":"T_Toy"}]}}})",
       [](auto& game) {
         // The first pill's x of 9 lies outside a bag that is 4 wide. Two of the three pills stay
         // in the bag, one goes to the consumables and the toy to the miscellaneous things, so all
         // four are still there.
         const InventoryManager& inventory = game.Inventory();
         return inventory.PortableMedicalBagData()->Items().size() == 2 &&
                inventory.GetInventoryList(ItemType::Consumable)[0]->Items().size() == 1 &&
                inventory.GetInventoryList(ItemType::Miscellaneous)[0]->Items().size() == 1;
       },
       ""},
      {"owned things that left the game", R"({"inventory":{"bag":{"items":[{"itemId":"gone"}]}}})",
       [](auto& game) { return game.Inventory().BagInventoryData()->Items().empty(); },
       "Missing item definition: gone"},
      {"marks from before they had sources", R"({"inventory":{"markedItemIds":["T_Toy","t_toy"," "]}})",
       [](auto& game) { return game.Inventory().marks.CreateMarkedItemIdSnapshot().size() == 1; }, ""},
      {"a hero listed twice is owned once",
       R"({"characters":[{"characterId":"T_Medic","currentHealth":9},{"characterId":"T_Medic","currentHealth":5}]})",
       [](auto& game) {
         // Here the first entry wins, with a health of 9 and not 5, unlike a repeated resource,
         // where the last one counts.
         return game.Players().PlayerCharacterList().size() == 1 &&
                game.Hero("T_Medic").Stats().currentHealth == 9;
       },
       "Duplicate character: T_Medic"},
      {"pages of an impossible size get the usual one",
       R"({"inventory":{"miscellaneousPages":[{"width":0,"height":0},
           {"width":100000,"height":100000,"items":[{"itemId":"T_Toy","x":99999}]}]}})",
       [](auto& game) {
         // Both 0 by 0 and 100000 by 100000 become 8 by 6. The toy's x of 99999 is then outside
         // its page, but the toy stays on it.
         const GridList& pages = game.Inventory().GetInventoryList(ItemType::Miscellaneous);
         const auto isUsual = [](const GridPtr& page) { return page->Width() == 8 && page->Height() == 6; };
         return std::ranges::all_of(pages, isUsual) && pages[1]->Items().size() == 1;
       },
       ""},
      {"a save of a newer game", R"({"saveVersion":4,"pets":[{"name":"Rex"}]})",
       [](auto& game) { return game.Saves().WasLastLoadPartial(); },
       "The save is of version 4; records newer than version 3 are left out."},
      {"two badges for one place",
       R"({"characters":[{"characterId":"T_Medic","currentHealth":9,
           "equippedCharms":[{"itemId":"T_RoundBadge"},{"itemId":"T_RoundBadge"},{"itemId":"T_Coat"}]}]})",
       [](auto& game) { return game.Hero("T_Medic").EquippedCharms().size() == 1; },
       "Invalid equipped charm T_RoundBadge: "},
  };
  for (const auto& [what, json, holds, warning] : cases) {
    StartedGame game;
    // No case saves any energy, so this must not survive the load: the case of the repeated
    // resource expects 0.
    game.Purse().Set(ResourceType::Energy, 3);
    Log::Capture log;
    EXPECT_TRUE(game.Load(json)) << what;
    EXPECT_TRUE(holds(game)) << what;
    // The text after an expectation is evaluated only if it fails, so the first line is never
    // taken from an empty log.
    if (*warning)
      EXPECT_TRUE(log.Contains(std::string("[SaveManager] ") + warning)) << what;
    else
      EXPECT_TRUE(log.Lines().empty()) << what << ": " << log.Lines()[0].text;

    // What a warning left out survives in a copy of the file.
    const std::string path = game.Saves().GetCurrentSavePath(), original = Content(path);
    EXPECT_TRUE(game.Saves().SaveCurrent()) << what;
    // Holds both ways: with a warning the copy must equal the loaded file, and without one there
    // must be none. A missing copy gives the failure text, which differs from the file.
    EXPECT_EQ(Content(path + ".bak") == original, *warning != 0) << what;
    std::string failure;
    // All cases share the folder. A copy left here would push the next one to another name.
    // Deleting a file that isn't there counts as success.
    ASSERT_TRUE(Files::Delete(path + ".bak", failure)) << failure;
  }
}

TEST_F(SaveManagerTest, ZeroHealthHeroesAreHealedOnLoad) {
  StartedGame game;
  int saved = 0, loaded = 0;
  const Subscription onSaved = game.Saves().SaveCompleted.Subscribe([&] { ++saved; });
  // Checks the order from inside the listener, as the counts after the load could not show which
  // came first.
  const Subscription onLoaded = game.Saves().LoadCompleted.Subscribe([&] {
    ++loaded;
    EXPECT_EQ(saved, 0) << "the load is announced first";
  });
  // A missing currentHealth counts as zero, whatever isAlive says. The load then makes one save of
  // its own.
  ASSERT_TRUE(game.Load(R"({"characters":[{"characterId":"T_Medic","isAlive":false}]})"));
  const CharacterRuntime& doctor = game.Hero("T_Medic");
  EXPECT_TRUE(doctor.IsAlive());
  EXPECT_EQ(doctor.Stats().currentHealth, doctor.Stats().maxHealth.GetValue() / 2);
  EXPECT_EQ(loaded, 1);
  EXPECT_EQ(saved, 1);

  // Far more damage than the hero has health. The captured record must show the death and the
  // injury together.
  game.Hero("T_Medic").TakeDamage(1e6f);
  const CharacterSaveData fallen = game.Saves().CaptureSaveData("", "").characters[0];
  EXPECT_FALSE(fallen.isAlive);
  EXPECT_EQ(fallen.recoveryState, CharacterRecoveryState::SeriouslyInjured);
}

// The file itself is intact but bound to account 42. Lying under the name used for account 43, it
// must be refused by what it contains, not by its name.
TEST_F(SaveManagerTest, AnUnloadableFileIsKept) {
  StartedGame game;
  const std::string path = game.Saves().GetCurrentSavePath();
  game.Purse().Set(ResourceType::Gold, 1);
  ASSERT_TRUE(game.Saves().SaveCurrent());
  const std::string foreign = Content(path);
  game.Saves().SetCurrentAccount("taptap", "43");  // another account, with a copy of the first one's file
  // The path follows the current account, so it is asked for again after the switch.
  const std::string own = game.Saves().GetCurrentSavePath();
  std::string failure;
  ASSERT_TRUE(Files::Copy(path, own, failure));

  game.Purse().Set(ResourceType::Gold, 2);
  {
    Log::Capture log;
    EXPECT_FALSE(game.Saves().LoadCurrent());
    EXPECT_TRUE(log.Contains("[SaveManager] Load rejected: account binding mismatch."));
  }
  EXPECT_EQ(game.Purse().Get(ResourceType::Gold), 2) << "nothing was applied";
  // The refused load allows this save, which keeps the foreign file as a copy. The load below then
  // finds a save bound to the right account.
  ASSERT_TRUE(game.Saves().SaveCurrent());
  EXPECT_EQ(Content(own + ".bak"), foreign);
  EXPECT_TRUE(game.Saves().LoadCurrent());
}

TEST_F(SaveManagerTest, AFileIsNotReplacedBeforeItWasLoaded) {
  StartedGame game;
  SaveManager& saves = game.Saves();
  ASSERT_TRUE(saves.SaveCurrent());
  // The exact bytes are kept, as even an equal record would be encrypted differently by another
  // save.
  const std::string path = saves.GetCurrentSavePath(), bytes = Content(path);
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"back from another account",
       [&] {
         // The account is the same again at the end, but the earlier save no longer counts as
         // knowledge of its file.
         saves.SetCurrentAccount("taptap", "43");
         saves.SetCurrentAccount("taptap", "42");
       }},
      {"after a download",
       [&] {
         std::string error;
         // Puts back the first bytes, which the save at the end of the first case replaced. This
         // case must therefore come second: the other one doesn't restore them, and would find a
         // different file.
         EXPECT_TRUE(saves.TryOverwriteCurrentSave(bytes, error));
       }},
  };
  for (const auto& [what, happen] : cases) {
    happen();
    EXPECT_FALSE(saves.SaveCurrent()) << what;
    EXPECT_EQ(Content(path), bytes) << what;
    // The load lifts the refusal, and the save leaves newly encrypted bytes behind.
    EXPECT_TRUE(saves.LoadCurrent() && saves.SaveCurrent()) << what;
  }
}

// A roster listener may request a save before the rest is restored.
TEST_F(SaveManagerTest, ASaveDuringALoadWaitsForItsEnd) {
  StartedGame game;
  std::vector<float> healthAtSave;
  const Subscription onSaved = game.Saves().SaveCompleted.Subscribe(
      [&] { healthAtSave.push_back(game.Hero("T_Medic").Stats().currentHealth); });
  // Called in the middle of the load. Both requests are refused for now and together lead to one
  // save after it.
  const Subscription onRoster = game.Players().OnOwnedCharactersChanged.Subscribe([&] {
    EXPECT_FALSE(game.Saves().SaveCurrent());
    EXPECT_FALSE(game.Saves().SaveCurrent());
  });
  // More health than the hero has on foot.
  ASSERT_TRUE(game.Load(R"({"characters":[{"characterId":"T_Medic","currentHealth":120,"currentMana":5}],
    "vehicles":{"ownedVehicles":[{"instanceId":"v","vehicleId":"T_Truck","equippedCharacterId":"T_Medic"}]}})"));
  // One entry shows that the requests were merged. 120 is possible only with the truck, so health
  // must be settled after the vehicles and the save must come later still.
  EXPECT_EQ(healthAtSave, std::vector<float>{120});
  EXPECT_EQ(game.Hero("T_Medic").Stats().currentMana, 5);
}

// Goes through three causes in turn: no file yet, a folder that can't be made, and a manager that
// is gone.
TEST_F(SaveManagerTest, FailuresSayWhyAndChangeNothing) {
  StartedGame game;
  SaveManager& saves = game.Saves();
  std::string error, bytes;
  EXPECT_FALSE(saves.HasCurrentSave());
  EXPECT_FALSE(saves.TryReadCurrentSaveBytes(bytes, error));
  EXPECT_EQ(error, "当前存档文件不存在。");
  EXPECT_FALSE(saves.TryOverwriteCurrentSave("", error));
  EXPECT_EQ(error, "存档数据为空。");
  // The refused empty data must not have created a file.
  EXPECT_FALSE(saves.HasCurrentSave());

  Log::Capture log;
  EXPECT_FALSE(saves.LoadCurrent());
  EXPECT_TRUE(log.Contains("[SaveManager] Save file not found: "));
  // Takes the name of the saves folder, which doesn't exist yet, so neither a save nor an
  // overwrite can create its file.
  ASSERT_TRUE(Files::Write("saves", "a file where the folder should be", error));
  EXPECT_FALSE(saves.SaveCurrent());
  EXPECT_TRUE(log.Contains("[SaveManager] Save failed: "));
  EXPECT_FALSE(saves.TryOverwriteCurrentSave("x", error));
  EXPECT_TRUE(error.starts_with("覆盖当前存档文件失败: ")) << error;
  // Cleared away, so that the failures below come from the destroyed manager and not from the
  // blocked folder.
  ASSERT_TRUE(Files::Delete("saves", error));

  game.Players().Object().Destroy();
  EXPECT_FALSE(saves.SaveCurrent());
  EXPECT_FALSE(saves.LoadCurrent());
  EXPECT_TRUE(log.Contains("[SaveManager] Missing required manager dependency."));
  EXPECT_FALSE(saves.HasCurrentSave());
}

TEST_F(SaveManagerTest, ProgressIsKeptByTheRules) {
  StartedGame game;
  SaveManager& saves = game.Saves();
  // One hero is at the first cap of 30, the other just below it with some experience.
  ASSERT_TRUE(game.Load(R"({"characters":[{"characterId":"P_001","level":30,"currentHealth":9},
    {"characterId":"P_002","level":29,"currentExperience":50,"currentHealth":9}]})"));
  EXPECT_EQ(saves.CurrentLevelCap(), 30);
  EXPECT_TRUE(saves.UnlockGamePhase(2));
  // Unlocking the phase already reached reports no change.
  EXPECT_FALSE(saves.UnlockGamePhase(2));
  EXPECT_EQ(saves.CurrentLevelCap(), 50);
  // The hero at the old cap must get a reachable threshold as soon as the cap rises to 50, without
  // another load. The other hero's experience stays.
  EXPECT_LT(game.Hero("P_001").ExperienceToNextLevel(), 1000000) << "there is a next level now";
  EXPECT_EQ(game.Hero("P_002").CurrentExperience(), 50);

  std::vector<std::string> heard;
  const Subscription onQuest = saves.MapQuestProgressStateChanged.Subscribe(
      [&](const std::string& id, MapQuestProgressState state) { heard.push_back(id + " " + NameOf(state)); });
  // Ids are trimmed and compared regardless of case, so QUEST_A below is the same quest. A blank
  // id is refused. Listeners hear the trimmed id and only real changes: four calls, two events.
  EXPECT_TRUE(saves.SetMapQuestProgressState(" quest_a ", MapQuestProgressState::Accepted));
  EXPECT_FALSE(saves.SetMapQuestProgressState("QUEST_A", MapQuestProgressState::Accepted));
  EXPECT_EQ(saves.GetMapQuestProgressState("Quest_A"), MapQuestProgressState::Accepted);
  EXPECT_TRUE(saves.SetMapQuestProgressState("quest_a", MapQuestProgressState::NotStarted));
  EXPECT_FALSE(saves.SetMapQuestProgressState(" ", MapQuestProgressState::Accepted));
  EXPECT_EQ(heard, (std::vector<std::string>{"quest_a Accepted", "quest_a NotStarted"}));

  int saved = 0;
  // A setter saves only if asked to and if the value changed. The map and floor 5 make the two
  // saves; the repeated map and the lower floor 4 make none.
  const Subscription onSaved = saves.SaveCompleted.Subscribe([&] { ++saved; });
  EXPECT_TRUE(saves.RecordMapDescSelectedMap("park", "park_hard", true));
  EXPECT_FALSE(saves.RecordMapDescSelectedMap(" Park", "PARK_HARD ", true));
  // 0 is taken as floor 1, so setting 1 afterwards changes nothing.
  EXPECT_TRUE(saves.TrySetLastEndlessStartFloor(0, false));
  EXPECT_FALSE(saves.TrySetLastEndlessStartFloor(1, true));
  EXPECT_TRUE(saves.TrySetBestEndlessReachedFloor(5, true));
  EXPECT_FALSE(saves.TrySetBestEndlessReachedFloor(4, true));
  EXPECT_EQ(saved, 2);
  std::string selected;
  EXPECT_TRUE(saves.TryGetMapDescSelectedMapId("PARK", selected));
  // The first spelling is kept, as the differently written repeat was no change.
  EXPECT_EQ(selected, "park_hard");
}

TEST_F(SaveManagerTest, ASaveInAFolderOutOfReachIsKept) {
  StartedGame game;
  const std::string path = game.Saves().GetCurrentSavePath(), saves = folder.Path() + "/saves";
  ASSERT_TRUE(game.Saves().SaveCurrent());
  const std::string bytes = Content(path);
  // Going to another account and back makes the file count as not loaded again.
  game.Saves().SetCurrentAccount("taptap", "43");
  game.Saves().SetCurrentAccount("taptap", "42");
  std::filesystem::rename(saves, saves + "-elsewhere");
  // A link to itself can't be resolved, so a lookup below it ends in an error other than "not
  // found". An unreachable save must not be taken for a missing one.
  std::filesystem::create_symlink(saves, saves);  // fails as a folder without permission does for a player
  Log::Capture quiet;
  EXPECT_TRUE(game.Saves().HasCurrentSave()) << "or no failure is told";
  EXPECT_FALSE(game.Saves().LoadCurrent());
  EXPECT_FALSE(game.Saves().SaveCurrent());
  // Removes the link itself and frees the name for the real folder.
  std::filesystem::remove(saves);
  std::filesystem::rename(saves + "-elsewhere", saves);
  // The failed load is still remembered, so this save goes ahead but keeps the file that couldn't
  // be reached as a copy.
  EXPECT_TRUE(game.Saves().SaveCurrent());
  EXPECT_TRUE(Content(path + ".bak") == bytes);
}

// An unloadable file may be the player's only copy: it must survive, in place or as a backup.
TEST_F(SaveManagerTest, AKillDuringABackupLosesNothing) {
  StartedGame game;
  const std::string path = game.Saves().GetCurrentSavePath();
  // The fixed seed gives the same delays in every run, though where a kill lands still depends on
  // the machine.
  std::mt19937 chance(7);
  const unsigned slowness = std::min(Slowness(game.Saves()), 8u);
  int aside = 0;
  // A fatal failure inside a helper ends only that helper, so the loop checks for it as well.
  for (int round = 0; round < 40 && !HasFatalFailure(); ++round) {
    std::string failure;
    ASSERT_TRUE(Files::Write(path, std::string(200000, '?'), failure)) << failure;
    // Even rounds leave a readable but damaged file of 200000 bytes, odd ones a file above the
    // read limit. Both ways of making a backup are thus interrupted, and the length tells the file
    // from a new save.
    const uintmax_t length = round % 2 ? Files::MaxReadSize + 1 : 200000;  // every second one can't be read
    std::filesystem::resize_file(path, length);
    // The check below looks only at .bak, so the name must be free in each round.
    ASSERT_TRUE(Files::Delete(path + ".bak", failure)) << failure;
    Log::Capture quiet;
    // The refused load makes the following save back up the file.
    ASSERT_FALSE(game.Saves().LoadCurrent());
    // The remainder is at most 59999, so with the greatest factor of 8 the delay reaches 479992.
    KillDuring([&] { return game.Saves().SaveCurrent(); }, slowness * (chance() % 60000));
    std::error_code missing;
    // With an error code a missing file doesn't throw. The size is then the largest possible
    // number, which equals neither length.
    const bool kept = std::filesystem::file_size(path + ".bak", missing) == length;
    ASSERT_TRUE(kept || std::filesystem::file_size(path, missing) == length);
    // Counts the rounds in which the backup was made and a new save was already in place. Without
    // one, the kills would have tested only the time before the exchange.
    if (kept && game.Saves().LoadCurrent()) ++aside;
  }
  EXPECT_GT(aside, 0) << "the kills came too early to show anything";
}

}  // namespace
