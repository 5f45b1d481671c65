/*
 * Checks the path from choosing a destination to entering it. MapsPanel lists the destinations and
 * opens MapDescPanel, which picks a difficulty, checks the party, waits for the background and
 * then calls the map host. Choosing builds the services and panels in one scene, and its Host only
 * records the maps entered. Saved game phase, party and last entered map carry over between the
 * steps of a test, so their order matters.
 */
#include <gtest/gtest.h>

#include <deque>

#include "basics/resources.h"
#include "characters/people.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "economy/building_unlock_service.h"
#include "engine/draw/screen.h"
#include "inventory/inventory_manager.h"
#include "kit/notification_panel.h"
#include "map/lands.h"
#include "map/map_controller.h"
#include "map/map_services.h"
#include "map_screens/map_desc_panel.h"
#include "map_screens/maps_panel.h"
#include "persistence/save/save_manager.h"
#include "support/screen_test.h"

namespace {

TEST(MapDescription, OpensOnTheSideWithTheMostSpace) {
  const Rect screen{{-50, -100}, {100, 200}};
  const struct {
    const char* where;
    Rect source;
    // Y grows upwards, and the panel is 40 by 36 with a gap of 2. Above a source that ends at -70,
    // its middle is at -70 + 2 + 18 = -50. A tie goes to the upper side. Near the right edge, x
    // stops at 50 - 2 - 20 = 28.
    Vec2 middle;
  } cases[] = {
      {"above", {{-10, -90}, {20, 20}}, {0, -50}},
      {"below", {{-10, 70}, {20, 20}}, {0, 50}},
      {"as high as it is low", {{-10, -10}, {20, 20}}, {0, 30}},
      {"above, but not over the edge", {{30, -90}, {20, 20}}, {28, -50}},
      {"to the right of what fills the left", {{-50, -95}, {20, 190}}, {-8, 0}},
      {"to the left of what fills the right", {{30, -95}, {20, 190}}, {8, 0}},
  };
  for (const auto& [where, source, middle] : cases)
    EXPECT_EQ(MapDescPanel::PlaceBeside(source, screen, {40, 36}, 2, {2, 2}), middle) << where;
}

struct ChoosingScene {
  // Characters are created from pointers to these templates, so the container must not move them
  // as it grows.
  std::deque<CharacterStatTemplateSO> persons;
  MapDefinitionSO land = Land("a-b");
  MapActionRuleSO rule;
  MapProfile profile;
  Scene scene;
};

// The maps and description panels, with the shipped destinations.
struct Choosing : testing::Test, ScreenRigWith<ChoosingScene> {
  Choosing() {
    scene.Load([this](SceneObject&) {
      root.AddChild("PlayerManager").Add<PlayerManager>();
      root.AddChild("ResourceService").Add<ResourceService>();
      root.AddChild("InventoryManager").Add<InventoryManager>();
      root.AddChild("BuildingUnlockService").Add<BuildingUnlockService>();
      root.AddChild("BuildingManager").Add<BuildingManager>();
      root.AddChild("SaveManager").Add<SaveManager>().verboseLogging = false;
      AddPanel<NotificationPanel>(panels, UILayer::Overlay);
      maps = AddPanel<MapsPanel>(panels, UILayer::Base);
      description = AddPanel<MapDescPanel>(panels, UILayer::Popup, RectTransform::Centered(1048, 792));
      // The map object is inactive: the panel needs its profiles, not an open map.
      description->map = root.AddInactiveChild("Map").Add<MapController>();
    });
    // Only park2 has a profile, so the land and rule below affect the middle difficulty alone.
    profile.mapId = "park2";
    profile.mapDefinition = &land;
    // This share fills the {0} of the description, as 5%.
    rule.battleStartPlayerMaxHealthDamagePercent = 0.05f;
    profile.actionRule = &rule;
    description->map->mapProfiles = {&profile};
    scene.Step();
  }
  PlayerManager& Players() { return PlayerManager::Require(); }
  SaveManager& Saves() { return SaveManager::Require(); }
  Button& At(const char* name) { return scene.FindObject(name)->Get<Button>(); }
  // A destination with three difficulties; the hardest needs game phase 2.
  void Describe() {
    MapDescPanelContext context{.mapId = "park", .mapName = "公园", .description = "票早就不查了。"};
    // The first difficulty has no map or description of its own and takes both from the context.
    // The drop with a blank name is left out of the finds.
    context.difficulties = {{.difficultyName = "易", .drops = {{"药品", 12.5f}, {" ", 3}}},
                            {.difficultyName = "中", .mapId = "park2", .description = "夜场，先掉{0}生命"},
                            {.difficultyName = "难", .mapId = "park3", .requiredGamePhase = 2}};
    panels.Open<MapDescPanel>(context);
  }
  void Gather(int count) {
    CharacterList people;
    for (int i = 0; i < count; ++i)
      people.push_back(
          CharacterRuntime::Create(&persons.emplace_back(PlainPerson("P" + std::to_string(i + 1)))));
    // The first four characters form the party and the rest are reserves.
    Players().LoadOwnedCharactersFromSave(people, 4, {});
  }
  void Hurt(int first, int last) {
    for (int i = first; i <= last; ++i) Players().PlayerCharacterList()[size_t(i)]->Stats().currentHealth = 0;
  }

  // Stands in for the game's host. It doesn't close the panel, so a test can enter several times.
  struct Host : IMapHost {
    Host() { Provide(); }
    bool IsInMapMode() const override { return false; }
    void EnterMapFromDesc(const std::string& mapId) override { entered += mapId + " "; }
    std::string entered;
  } host;
  Ref<MapsPanel> maps;
  Ref<MapDescPanel> description;
};

TEST_F(Choosing, PreselectsTheLastEnteredOrHardestDifficulty) {
  // Without a living member every entry below would be refused.
  Gather(1);
  Describe();
  // The hardest one is still locked, so the choice falls on the hardest that can be entered.
  EXPECT_EQ(description->CurrentMapId(), "park2");
  EXPECT_EQ(TextOf("#Description"), "夜场，先掉5%生命");
  EXPECT_FALSE(CanTap("难"));
  EXPECT_FALSE(See("#Tab2"));

  Tap("#Tab0");
  EXPECT_EQ(description->CurrentMapId(), "park");
  EXPECT_EQ(TextOf("#Description"), "票早就不查了。");
  EXPECT_EQ(TextOf("#Finds"), "药品: 12.5%");
  Tap("#EnterMapButton");
  EXPECT_EQ(host.entered, "park ");
  Saves().UnlockGamePhase(2);
  Describe();
  // The last entered map wins over the newly unlocked, harder one.
  EXPECT_EQ(description->CurrentMapId(), "park");
  Tap("#Tab2");
  Tap("#EnterMapButton");
  EXPECT_EQ(host.entered, "park park3 ");
  Describe();
  EXPECT_EQ(description->CurrentMapId(), "park3");

  panels.Open<MapDescPanel>(
      MapDescPanelContext{.mapId = "wild", .difficulties = {{.difficultyName = "普通"}}});
  scene.Step();
  EXPECT_TRUE(See("普通"));
  EXPECT_FALSE(See("#Tab0")) << "there is nothing to choose";
}

TEST_F(Choosing, EntryNeedsALivingPartyMember) {
  Describe();
  Tap("#EnterMapButton");
  EXPECT_TRUE(See("出战队伍为空，无法进入地图。"));
  Gather(9);
  // Only the ninth character can still fight. The party is the first four, or the first eight once
  // the land allows it, so entry is refused both times.
  Hurt(0, 7);
  Tap("#EnterMapButton");
  EXPECT_TRUE(See("出战队伍全员重伤，无法进入地图。"));
  land.enableEightCharacterParty = true;  // the fifth reserve character doesn't count
  Tap("#EnterMapButton");
  EXPECT_EQ(host.entered, "");
  // One health point for the eighth character, the last that counts, is enough.
  Players().PlayerCharacterList()[7]->Stats().currentHealth = 1;
  Tap("#EnterMapButton");
  EXPECT_EQ(host.entered, "park2 ");
  EXPECT_TRUE(description->IsOpen());  // the host closes it
}

TEST_F(Choosing, EntryWaitsForTheBackgroundAndAnotherChoiceCancelsIt) {
  const auto screen = Screen::Open({.window = false, .live = true, .rendered = false});
  ASSERT_TRUE(screen);
  screen->Draw(scene);
  // The background belongs to park2, the preselected difficulty, and has to load before entry.
  land.backgroundReferenceSprite = "maps/park";
  land.backgroundCanvasSize = {12, 26};
  Describe();
  screen->Draw(scene);
  Tap("#EnterMapButton");
  EXPECT_TRUE(See("出战队伍为空")) << "a refusal doesn't wait";
  Gather(1);
  Tap("#EnterMapButton");
  // The tap before this one is still waiting for the picture, and choosing another difficulty
  // drops it for good.
  Tap("#Tab0");
  EXPECT_EQ(host.entered, "");

  Tap("#Tab1");
  Tap("#EnterMapButton");
  EXPECT_EQ(host.entered, "");
  while (screen->LastFrame().loading) screen->Draw(scene);
  // Once loading is over the panel needs a moment to notice. A single entry in the result shows
  // that the cancelled tap didn't come back.
  Hold(0.1f);
  EXPECT_EQ(host.entered, "park2 ");
}

TEST_F(Choosing, GamePhaseAndTutorialLockDestinations) {
  panels.Open<MapsPanel>();
  EXPECT_TRUE(At("Map_park").Interactable());
  EXPECT_FALSE(At("Map_6city8").Interactable());
  Tap("#Map_park");
  EXPECT_TRUE(description->IsOpen());

  // The blank name makes the entry use its default label.
  maps->SetTutorialOnlyMapMode(true, "tutorial_intro", " ", "", "");
  RectTransform* only = maps->GetTutorialEntryButtonRect();
  ASSERT_TRUE(only);
  EXPECT_EQ(only->Object().FindInChildren<Label>()->Text(), "教程地图");
  EXPECT_FALSE(At("BackButton").Interactable());
  Tap("教程地图");
  EXPECT_EQ(description->CurrentMapId(), "tutorial_intro");

  maps->SetTutorialOnlyMapMode(false, "", "", "", "");
  // The tutorial borrowed a button of the list, which gets its own label back.
  EXPECT_NE(only->Object().FindInChildren<Label>()->Text(), "教程地图");
  EXPECT_TRUE(At("BackButton").Interactable());
  Saves().UnlockGamePhase(2);
  // Opening the list again applies the new phase and closes the description.
  panels.Open<MapsPanel>();
  EXPECT_FALSE(description->IsOpen());
  EXPECT_TRUE(At("Map_6city8").Interactable());
}

}  // namespace
