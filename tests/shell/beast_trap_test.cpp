/*
 * Follows trapped beasts from setting a cage to owning the vehicle, on a real map entered from the
 * camp. A cage first counts down to a catch, then a limited time runs in which the beast can be
 * claimed. A claimed beast belongs to the map run until the party evacuates or an ad saves it, and
 * only then enters the garage. The last tests call the grant, the drawing of points and the dice
 * directly, without the screens.
 */
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/random.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map/traps/beast_rolls.h"
#include "map/traps/claimed_vehicles.h"
#include "map_screens/map_beast_trap_panel.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/ad_test.h"

namespace {

// The party stands at the park's pond, a fixed water point, with one cage. Traps catch after two seconds.
struct PondRig : AdRig {
  // The cage, the gold and the recruit must be there before the map is entered. The settings are
  // changed first as well, so that the run starts with them.
  PondRig() {
    Gift("Tool_CommonSeaCage");
    Gift("Gold", 10000);
    Tap("#RecruitButton");
    Tap("#RecruitPanelItem_P_005/RecruitButton");
    Tap("#RecruitPanel/Content/CloseButton");
    MapSettings& settings = Map().settings;
    settings.enemyAmbushStayCheckInterval = 0;
    // Equal bounds remove the randomness from the waiting time.
    settings.beastTrapMinCaptureSeconds = settings.beastTrapMaxCaptureSeconds = 2;
    settings.beastTrapClaimSeconds = 10;
    Modes().EnterMap("park");
    // The party is put at the pond without walking, so the actions of the node have to be shown
    // again by hand.
    Map().run.currentNodeId = "pond";
    Map().ShowCurrentNodeActions();
  }
  static BattleModeController& Modes() { return BattleModeController::Require(); }
  static MapController& Map() { return *Modes().mapController; }
  static size_t OwnedVehicles() { return VehicleInventoryManager::Require().OwnedVehicles().size(); }
  // Ends with the dialog open and its reveal over, so the claim button can be tapped next. The
  // four seconds of waiting lie well within the ten allowed for claiming.
  void CatchBeast() {
    Tap("水域捕兽点");
    Tap("#Tool_CommonSeaCage");
    WaitFor("捕获到了异兽");
    Tap("水域捕兽点");
    Hold(4);
  }
};
// The rig is kept apart from the test class so that a plain TEST can build several games in turn.
struct BeastTraps : testing::Test, PondRig {};

TEST_F(BeastTraps, ACageIsUsedUpAndItsTimersStopWhileTheMapIsPaused) {
  Tap("水域捕兽点");
  EXPECT_FALSE(CanTap("#Tool_AdvancedSeaCage"));
  Tap("#Tool_CommonSeaCage");
  // The cage is spent when it is set, not when something is caught.
  EXPECT_EQ(ToolResourceManager::Require().GetQuantity("Tool_CommonSeaCage"), 0);
  const WorldText& status = *Map().view.Find("pond")->beastTrapStatusText;
  Map().SetMapPaused(true);
  // Five seconds would complete the two second catch more than twice over, but the paused display
  // stands still at 00:01.
  Hold(5);
  EXPECT_EQ(status.Text(), "已部署 00:01");
  Map().SetMapPaused(false);
  WaitFor("捕获到了异兽，请在10秒内前往回收。");

  Tap("水域捕兽点");
  // The button waits for the reveal of the beast.
  EXPECT_FALSE(CanTap("#ClaimButton"));
  // Longer than the ten seconds allowed. The open dialog still has its button, but the claim comes
  // too late, and nothing may be added to the run or leave the map's input blocked.
  Hold(11);
  EXPECT_EQ(status.Text(), "回收 00:00");
  Tap("#ClaimButton");
  WaitFor("这里没有可回收的异兽。");
  EXPECT_TRUE(Map().run.claimedBeastTrapVehicles.empty());
  EXPECT_FALSE(CanTap("水域捕兽点"));
  EXPECT_FALSE(Map().IsNodeInputBlocked());
  Hold(3);  // the message of the escape itself is gone
  // The driver taps the bare point, because the action is disabled and answers a touch only with
  // its reason.
  driver.Tap(PointOf("水域捕兽点"));
  WaitFor("捕获的异兽已经逃脱。");
}

TEST_F(BeastTraps, APointCatchesOneBeast) {
  CatchBeast();
  Tap("#ClaimButton");
  Hold(1);
  EXPECT_FALSE(CanTap("水域捕兽点"));
  driver.Tap(PointOf("水域捕兽点"));
  WaitFor("这个捕兽点已经回收过。");
}

TEST_F(BeastTraps, ABeastStaysDuringItsReveal) {
  // CatchBeast waits four seconds after opening the dialog, longer than the two allowed here. The
  // claim still succeeds, since a beast does not escape while it is being revealed.
  Map().settings.beastTrapClaimSeconds = 2;
  CatchBeast();
  Tap("#ClaimButton");
  EXPECT_EQ(Map().run.claimedBeastTrapVehicles.size(), 1u);
}

TEST_F(BeastTraps, ATimeOutClosesTheDialogAndRefusesTheClaim) {
  CatchBeast();
  // The run ends within the next frames, under the open dialog.
  Map().run.remainingTimeSeconds = 0.01f;
  Hold(0.5f);
  EXPECT_FALSE(FindPanel<MapBeastTrapPanel>()->IsOpen());
  std::string message;
  // Asked directly, as the dialog is gone: the rule must hold in the map itself and not only in
  // the button.
  EXPECT_FALSE(Map().traps.TryClaimBeastTrapCapture("pond", message));
}

TEST_F(BeastTraps, ACatchDuringABattleLeavesTheActionBarHidden) {
  Map().settings.beastTrapMinCaptureSeconds = 5;
  ASSERT_TRUE(Map().encounters.TryInjectEncounterFromComposition("pond", "Boss1_Park", "守卫"));
  Map().ShowCurrentNodeActions();
  Tap("水域捕兽点");
  Tap("#Tool_CommonSeaCage");
  Tap("守卫");
  Tap("#ChallengeButton");
  WaitFor("捕获到了异兽");
  // The catch was announced during the battle. Updating the point must not bring the map's action
  // bar back over the fight.
  ASSERT_FALSE(IMapHost::Current()->IsInMapMode());
  Hold(0.5f);
  EXPECT_FALSE(See("水域捕兽点"));
}

TEST(ClaimedBeasts, AreOwnedOnlyAfterEvacuationOrTheAd) {
  const struct {
    bool evacuate, watchAd;
    size_t owned;
  } cases[] = {{true, false, 1}, {false, true, 1}, {false, false, 0}};
  // A new game for each case, because the previous one has ended its run and saved its garage.
  for (const auto& each : cases) {
    PondRig game;
    game.CatchBeast();
    game.Tap("#ClaimButton");
    // Claiming alone gives nothing yet. Running out of time loses the beast unless the ad is
    // watched; evacuation keeps it without one.
    EXPECT_EQ(game.OwnedVehicles(), 0u);
    if (each.evacuate)
      game.Modes().returns.StartEvacuation("exit");
    else
      game.Map().run.remainingTimeSeconds = 0.01f;
    if (each.watchAd) {
      game.Tap("观看广告保留捕获异兽");
      game.WaitFor("已保留异兽");
    }
    game.Tap("确认");
    game.WaitFor("#MainMenuPanel");
    EXPECT_EQ(game.OwnedVehicles(), each.owned);
    // The count must be the same after the kill, so the grant was saved by then.
    game.Kill();
    EXPECT_EQ(game.OwnedVehicles(), each.owned);
  }
}

TEST_F(BeastTraps, TheGrantSaysWhatDidNotFit) {
  VehicleInventoryManager& owned = VehicleInventoryManager::Require();
  while (owned.RemainingCapacity() > 1) owned.AddVehicle("VH_001", "normal");
  // One place is free for two beasts. The first is granted and counted, the second is reported as
  // left behind.
  Map().run.claimedBeastTrapVehicles = {{"VH_002", "frostbite"},
                                        {.vehicleId = "VH_003", .sourceLabel = "灾变载具"}};
  EXPECT_EQ(ClaimedVehicles::GrantClaimedBeastTrapVehiclesToInventory(Map().run, true), 1);
  WaitFor("已获得1个载具，异兽列表已满，未能带回1个");
  EXPECT_EQ(owned.OwnedVehicles().back()->variantId, "frostbite");
}

TEST_F(BeastTraps, PointsAreDrawnAmongPlainNodesOnly) {
  // A copy, so that the changed ranges stay out of the shipped table.
  MapBeastTrapTableSO table = *Map().run.activeBeastTrapTable;
  table.groundPointCountRange = {2, 2};
  // More than the map has plain nodes to give, so each one left over from the two ground points
  // becomes a water point. This lets the loop below demand a point on every eligible node.
  table.waterPointCountRange = {99, 50};
  MapRun& run = Map().run;
  run.activeBeastTrapTable = &table;
  Map().traps.BuildRuntimeBeastTrapPoints();
  int ground = 0;
  for (const MapNodeData* node : run.graph.Nodes()) {
    const auto point = run.traps.beastTrapHabitatByNodeId.find(node->nodeId);
    const bool drawn = point != run.traps.beastTrapHabitatByNodeId.end();
    // The pond is excluded as a fixed point and the start node is never drawn; any other node
    // needs the plain type.
    EXPECT_EQ(drawn, node->nodeId != "pond" && node->nodeId != run.graph.StartNodeId() &&
                         run.graph.GetRuntimeNodeType(node->nodeId) == MapNodeType::Normal)
        << node->nodeId;
    ground += drawn && point->second == MapBeastTrapHabitat::Ground;
  }
  EXPECT_EQ(ground, 2);
  // The run outlives the local table and must not keep a pointer to it.
  run.activeBeastTrapTable = nullptr;
}

TEST(BeastRolls, TheCageDecidesTheVariant) {
  VehicleDefinitionSO plain, mixed;
  plain.variants = {{}};
  mixed.variants = {{},
                    {.variantId = "frost", .cataclysmType = CataclysmType::Frostbite, .cataclysmLevel = 1}};
  using enum BeastTrapToolQuality;
  const struct {
    const VehicleDefinitionSO& vehicle;
    BeastTrapToolQuality quality;
    float draw;
    const char* variantId;
  } cases[] = {{mixed, Common, 0.89f, "normal"},
               {mixed, Common, 0.9f, "frost"},
               {mixed, Advanced, 0, "frost"},
               {plain, Common, 1, "normal"},
               {plain, Advanced, 0, "nothing"}};
  for (const auto& each : cases) {
    MapBeastTrapTableSO table;
    // The entry without a vehicle and the one with a negative weight must be passed over, which
    // leaves the tested vehicle as the only candidate.
    table.groundVehicles = {{nullptr, 5}, {&each.vehicle, 1}, {&plain, -1}};
    // Holds the random source to one known value until the end of this round.
    const Random::Script draws({each.draw});
    const auto beast =
        TryRollBeastTrapCapturedVehicle(table, MapBeastTrapHabitat::Ground, each.quality, 0.9f);
    EXPECT_EQ(beast ? beast->variantId : "nothing", each.variantId);
  }
}

}  // namespace
