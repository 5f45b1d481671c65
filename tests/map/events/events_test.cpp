#include "economy/vehicles/vehicle_inventory_manager.h"
#include "map/quests/quest_trip.h"

namespace {

struct MapEventTest : testing::Test, QuestTrip {};

TEST_F(MapEventTest, AChoiceShowsItsToastAndRemovesTheButton) {
  Enter();
  std::string reason;
  ASSERT_TRUE(map.DebugTryAssignEventToCurrentNode(
      Definitions::Find<MapEventDefinitionSO>("Tutorial/TutorialRevealEvent"), reason));
  const int radius = map.fog.GetEffectiveFogRevealRadius();
  Hold(1);
  Tap("随机事件");
  Tap("听完");
  WaitFor("探索视野 +2");
  EXPECT_EQ(map.fog.GetEffectiveFogRevealRadius(), radius + 2);
  EXPECT_FALSE(See("随机事件"));
  EXPECT_FALSE(map.IsNodeInputBlocked());
  EXPECT_FALSE(map.TryResolveNodeEvent(map.CurrentNodeId(), 0, reason));
}

TEST_F(MapEventTest, EveryEffectReportsWhatItDid) {
  using enum MapEventEffectType;
  const std::pair<MapEventEffectData, const char*> cases[] = {
      {{ModifyMapTimeSeconds, -30}, "剩余时间 -30 秒"},
      {{DamageActivePartyByMaxHealthPercent, 0.125f}, "队伍生命 -12%"},
      {{HealActivePartyByMaxHealthPercent, 1.5f}, "队伍生命 +100%"},
      {{RestoreActivePartyManaByMaxManaPercent, -1}, ""},
      {{ReduceActivePartyManaByMaxManaPercent, 0.1f}, "队伍能量 -10%"},
      {{AddExperienceToActiveParty, 5}, "全队获得 5 经验"},
      {{AddResource, 120, ResourceType::Token}, "获得120代币"},
      {{RemoveResource, 500, ResourceType::Token}, "失去120代币"},
      {{GiveItemToBag, 0, ResourceType::Gold, Item("Cons_002"), 2}, "获得 止血粉 x2"},
      {{GiveLevelFitEquipments}, "获得1件装备"},
      {{GiveMissingBuildingMaterialsForLevel, 1}, "获得1件所需建材"},
      {{AddMapSearchRevealRadius, 0.5f}, ""},
      {{AddMapSearchLuckTierOffset, 1.5f}, "掉落品质 +2"},
      {{AddMapMoveSpeedPercent, 0.15f}, "移动速度 +15%"},
      {{AddMapEscapeCooldownRefreshSpeedPercent, -0.2f}, "逃跑刷新 -20%"}};
  Gift("Gold", 10000);
  Tap("#RecruitButton");
  Tap("#RecruitPanelItem_P_005/RecruitButton");
  Tap("#RecruitPanel/Content/CloseButton");
  Enter("park");
  EXPECT_GE(map.run.eventByNodeId.size(), 2u);
  for (const auto& [effect, toast] : cases) {
    MapEventDefinitionSO event;
    event.options = {{.effects = {effect}}};
    std::string message;
    map.DebugTryAssignEventToCurrentNode(&event, message);
    EXPECT_TRUE(map.TryResolveNodeEvent(map.CurrentNodeId(), 0, message));
    EXPECT_EQ(message, toast);
    map.DebugTryClearCurrentNodeEvent(message);
  }
}

TEST_F(MapEventTest, AClaimedVehicleIsOwnedOnlyAfterEvacuation) {
  for (const bool evacuates : {false, true}) {
    Enter();
    map.run.claimedBeastTrapVehicles.push_back({.vehicleId = "VH_001", .variantId = "normal"});
    if (evacuates)
      modes.returns.StartEvacuation("exit");
    else
      modes.returns.AfterBattleFailure();
    EXPECT_EQ(VehicleInventoryManager::Require().OwnedVehicles().size(), evacuates ? 1u : 0u);
  }
}

}  // namespace
