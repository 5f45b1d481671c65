/*
 * Checks the action bar of a map node: labels and pictures, pausing, replaced buttons and
 * visibility during a move. The first test calls the panel's static functions on single actions.
 * The others use Bar, which binds a real panel to a map, so taps and party movement reach the
 * buttons through the controller.
 */
#include <gtest/gtest.h>

#include "map/expedition.h"
#include "map_screens/map_node_action_panel.h"
#include "support/screen_test.h"

namespace {

using Type = MapNodeActionType;
using Panel = MapNodeActionPanel;

TEST(MapNodeActions, HaveTheLabelAndPictureOfTheirType) {
  // Known texts are recognised after trimming but only in their exact case, so " search loot" is
  // shown as it stands, space included. A blank text falls back to the label of the type. A trap
  // is a water trap if its payload mentions the sea, in either case, or deep water, and a ground
  // trap otherwise.
  const struct {
    Type type;
    const char *text, *payload;
    bool opened;
    const char *label, *picture;
  } cases[] = {
      {Type::Search, "Search", "", false, "搜索", "action-search"},
      {Type::Search, "Search", "", true, "搜索", "action-searched"},
      {Type::Search, " Search Loot ", "encounterLoot:e", false, "战利品", "action-loot"},
      {Type::Search, "Search Loot", "encounterLoot:e", true, "战利品", "action-loot-opened"},
      {Type::Search, " search loot", "", false, " search loot", "action-search"},
      {Type::KnownEnemy, "首领", "e", false, "首领", "action-enemy"},
      {Type::Quest, "  ", "", false, "委托", "action-quest"},
      {Type::BeastTrap, "Beast Trap", " SEA cage", false, "捕兽点", "action-trap-water"},
      {Type::BeastTrap, "", "深水区", false, "捕兽点", "action-trap-water"},
      {Type::BeastTrap, "", "ground", false, "捕兽点", "action-trap-ground"},
  };
  for (const auto& [type, text, payload, opened, label, picture] : cases) {
    const auto action = MapNodeActionConfig::Create(type, text, payload, true, opened);
    EXPECT_EQ(Panel::GetActionDisplayLabel(action), label);
    EXPECT_EQ(Panel::GetButtonSprite(action), Picture(std::string("nodes/") + picture)) << text << payload;
  }
}

// The real action bar over a map of two nodes.
struct Bar : ScreenRigWith<Expedition> {
  Bar() : ScreenRigWith("a-b") {
    // The panel is bound before the map opens, so that it shows the actions of the first node.
    panel.BindMapController(&map);
    EXPECT_TRUE(map.OpenMap("park"));
  }
  Button& At(const char* name) { return scene.FindObject(name)->Get<Button>(); }

  MapNodeActionPanel& panel = AddRect(canvas, "Panel", RectTransform::Fill()).Add<MapNodeActionPanel>();
};

TEST(MapNodeActions, AreDisabledWhileTheMapIsPaused) {
  Bar trip;
  // The fourth value disables the second action from the start, and resuming must not enable it.
  trip.panel.Show({{Type::Search, "Search"}, {Type::Evacuate, "Evacuate", "", false}}, {});
  EXPECT_TRUE(trip.At("Action_Search").Interactable());
  EXPECT_FALSE(trip.At("Action_Evacuate").Interactable());

  trip.Tap("#PauseButton");
  EXPECT_TRUE(trip.map.IsMapPaused());
  EXPECT_EQ(trip.TextOf("#PauseButton"), "恢复");
  EXPECT_FALSE(trip.At("Action_Search").Interactable());
  // Closing is refused during a pause, so the bar stays.
  trip.driver.Tap(trip.PointOf("#CloseButton"));
  EXPECT_TRUE(trip.See("#Bar"));

  trip.Tap("#PauseButton");
  EXPECT_EQ(trip.TextOf("#PauseButton"), "暂停");
  EXPECT_TRUE(trip.At("Action_Search").Interactable());
  EXPECT_FALSE(trip.At("Action_Evacuate").Interactable());
  trip.Tap("#CloseButton");
  EXPECT_FALSE(trip.See("#Bar"));
}

TEST(MapNodeActions, MayReplaceTheirButtonsWhilePressed) {
  Bar trip;
  std::string pressed;
  // The handler passes itself to the new buttons, so it needs a named function type and a capture
  // by reference.
  std::function<void(const MapNodeActionConfig&)> press = [&](const MapNodeActionConfig& action) {
    trip.panel.Show({{Type::KnownEnemy, "敌人", "e1"}, {Type::KnownEnemy, "敌人", "e2"}}, press);
    // The pressed button has been replaced by now, so this works only if the action outlives its
    // button.
    pressed += action.payload + " ";
  };
  trip.panel.Show({{Type::Search, "Search", "stash"}}, press);
  trip.Tap("#Action_Search");
  // Both buttons share type and text, and only the payload tells them apart.
  RectTransform* second = trip.panel.GetActionButtonRect(Type::KnownEnemy, "e2", "");
  ASSERT_TRUE(second);
  trip.driver.Tap(second->ScreenRect().Center());
  EXPECT_EQ(pressed, "stash e2 ");
  EXPECT_FALSE(trip.panel.GetActionButtonRect(Type::Search, "", ""));
}

TEST(MapNodeActions, AreHiddenWhileThePartyMoves) {
  Bar trip;
  EXPECT_FALSE(trip.panel.GetTeamButtonRect());
  trip.panel.SetButtonsVisible(true);
  // The team button needs a handler as well as visible buttons.
  EXPECT_FALSE(trip.panel.GetTeamButtonRect());
  trip.panel.SetTeamButtonHandler([] {});
  EXPECT_TRUE(trip.panel.GetTeamButtonRect());

  trip.map.TryMoveToNode("b");
  trip.Pass(0.25f);  // half of the way
  EXPECT_TRUE(trip.See("#Bar"));
  EXPECT_FALSE(trip.See("#Action_Search"));
  EXPECT_FALSE(trip.panel.GetTeamButtonRect());
  trip.Pass(1);
  // The actions return on arrival without another call to Show.
  EXPECT_TRUE(trip.See("#Action_Search"));
  EXPECT_TRUE(trip.panel.GetTeamButtonRect());
}

}  // namespace
