/*
 * Tests map events in play, both as choices tapped in the panel and as effects resolved directly
 * through the controller. The fixture puts an event on the party's current node; from there Open
 * shows it to the player, while Apply resolves its option 0 and clears the node for the next
 * event. Within a test the effects share one run, wallet and bag, so each acts on what the earlier
 * ones left and their order matters. Tests that need a party recruit it before they enter the
 * park.
 */
#include "characters/character_runtime.h"
#include "economy/building_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "kit/ui_manager.h"
#include "map/quests/quest_trip.h"
#include "map_screens/map_event_panel.h"

namespace {

struct MapEventTest : testing::Test, QuestTrip {
  void Place(const MapEventDefinitionSO& event) {
    std::string reason;
    EXPECT_TRUE(map.DebugTryAssignEventToCurrentNode(&event, reason)) << reason;
  }
  void Open(const MapEventDefinitionSO& event) {
    Place(event);
    UIManager::Require().Open<MapEventPanel>(MapEventPanelContext{map, map.CurrentNodeId()});
    Hold(0.3f);
  }
  // Resolves an event with this one effect, and returns its toast.
  std::string Apply(const MapEventEffectData& effect) {
    MapEventDefinitionSO event;
    event.options = {{.effects = {effect}}};
    Place(event);
    std::string toast, reason;
    EXPECT_TRUE(map.TryResolveNodeEvent(map.CurrentNodeId(), 0, toast));
    // The map was given the address of the local event, so it has to be taken off the node before
    // the event goes out of scope. This also frees the node for the next call.
    map.DebugTryClearCurrentNodeEvent(reason);
    return toast;
  }
  void EnterParkWithAHero() {
    Gift("Gold", 10000);
    Tap("#RecruitButton");
    Tap("#RecruitPanelItem_P_005/RecruitButton");
    Tap("#RecruitPanel/Content/CloseButton");
    // An interval of 0 turns off the ambush checks during a stay, which could otherwise interrupt
    // a test while it waits.
    map.settings.enemyAmbushStayCheckInterval = 0;
    Enter("park");
  }
};

TEST_F(MapEventTest, AChoiceShowsItsToastAndRemovesTheButton) {
  Enter();
  std::string reason;
  ASSERT_TRUE(map.DebugTryAssignEventToCurrentNode(
      Definitions::Find<MapEventDefinitionSO>("Tutorial/TutorialRevealEvent"), reason));
  // Read before the choice, so that the +2 is measured against whatever radius the party already
  // has.
  const int radius = map.fog.GetEffectiveFogRevealRadius();
  Hold(1);
  Tap("随机事件");
  Tap("听完");
  WaitFor("探索视野 +2");
  EXPECT_EQ(map.fog.GetEffectiveFogRevealRadius(), radius + 2);
  EXPECT_FALSE(See("随机事件"));
  EXPECT_FALSE(map.IsNodeInputBlocked());
  // A resolved event can't be resolved again. The string serves only as the output argument here.
  EXPECT_FALSE(map.TryResolveNodeEvent(map.CurrentNodeId(), 0, reason));
}

TEST_F(MapEventTest, TheNodeIsMarkedUntilTheChoice) {
  Enter();
  const MapNodeView& node = *map.view.Find(map.CurrentNodeId());
  // The event arrives after the map has been entered, so the marker must appear on a node view
  // that already exists.
  Open(*Definitions::Find<MapEventDefinitionSO>("Event_001"));
  EXPECT_EQ(node.iconRenderer->Look().picture, node.look.eventNode);
  Tap("不渴");
  EXPECT_NE(node.iconRenderer->Look().picture, node.look.eventNode);
}

TEST_F(MapEventTest, ADuplicatePanelLeavesTheFirstRegistered) {
  const MapEventPanel* first = FindPanel<MapEventPanel>();
  // Added straight to the layer, past UIManager's Open, and then given a frame in which it could
  // take the first panel's place.
  AddRect(*UIManager::Require().GetLayerRoot(UILayer::Popup), "Duplicate", {}).Add<MapEventPanel>();
  Frame();
  EXPECT_EQ(FindPanel<MapEventPanel>(), first);
}

TEST_F(MapEventTest, EveryEffectReportsWhatItDid) {
  using enum MapEventEffectType;
  // The halves fit rounding to the even neighbour: 12.5 becomes 12, 1.5 becomes 2, and 0.5 becomes
  // 0, which gives no toast. Healing is capped at 100%, and a negative restore counts as nothing.
  // The order of the two Token rows matters: a removal of 500 takes and reports only the 120 that
  // the row before it added.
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
  EnterParkWithAHero();
  for (const auto& [effect, toast] : cases) EXPECT_EQ(Apply(effect), toast);
  // With 20 of every material that the first levels cost, nothing is lacking any more. The effect
  // still gives one, but its toast no longer calls it needed.
  for (const BuildingDefinitionSO* building : BuildingManager::Require().GetDefinitionsSnapshot())
    for (const BuildingUpgradeMaterialCost& cost : building->levels[0].materialCosts)
      if (cost.item) Gift(cost.item->itemID, 20);
  EXPECT_EQ(Apply({GiveMissingBuildingMaterialsForLevel, 1}), "获得1件建材");
}

TEST_F(MapEventTest, EffectsChangeClockPartyWalletAndBag) {
  using enum MapEventEffectType;
  EnterParkWithAHero();
  const float time = map.run.remainingTimeSeconds;
  Apply({ModifyMapTimeSeconds, -30});
  EXPECT_FLOAT_EQ(map.run.remainingTimeSeconds, time - 30);

  // A reference to the live stats, so each check below sees the effects applied so far.
  const CharacterStats& hero = map.GetCurrentExplorationPartyCharacters().at(0)->Stats();
  Apply({DamageActivePartyByMaxHealthPercent, 0.5f});
  Apply({HealActivePartyByMaxHealthPercent, 0.25f});
  // From full health, losing a half and regaining a quarter of the maximum leaves 0.75. The
  // tolerance of 1 allows for rounding to whole points.
  EXPECT_NEAR(hero.currentHealth, 0.75f * hero.maxHealth.GetValue(), 1);
  Apply({DamageActivePartyByMaxHealthPercent, 1});  // the last one standing can still fight
  EXPECT_EQ(hero.currentHealth, 1);
  EXPECT_FALSE(map.GetCurrentExplorationPartyCharacters().at(0)->IsSeriouslyInjured());
  // A loss of 200% must stop at zero mana. If it went below, the quarter restored next would not
  // bring the hero to 0.25 of the maximum.
  Apply({ReduceActivePartyManaByMaxManaPercent, 2});
  Apply({RestoreActivePartyManaByMaxManaPercent, 0.25f});
  EXPECT_NEAR(hero.currentMana, 0.25f * hero.maxMana.GetValue(), 1);

  const int64_t gold = ResourceService::Require().Get(ResourceType::Gold);
  // No resource is named in these two effects, and the gold is expected to change: 120 - 20 = 100.
  Apply({AddResource, 120});
  Apply({RemoveResource, 20});
  EXPECT_EQ(ResourceService::Require().Get(ResourceType::Gold), gold + 100);
  Apply({GiveItemToBag, 0, ResourceType::Gold, Item("Cons_002")});
  EXPECT_EQ(Bag(), "Cons_002:1");
}

TEST_F(MapEventTest, APurchaseNeedsItsWholePrice) {
  // Static, because the fixture and its map are destroyed after the test body returns, and the map
  // was given this event's address.
  static MapEventDefinitionSO event;
  event.options = {{.buttonText = "买鞋",
                    .effects = {{MapEventEffectType::RemoveResource, 300},
                                {MapEventEffectType::AddMapMoveSpeedPercent, 0.2f}},
                    .isPurchase = true}};
  ResourceService& wallet = ResourceService::Require();
  // One short of the price. Unlike a plain removal, which takes what there is, a purchase must
  // then change neither the wallet nor the speed.
  wallet.Set(ResourceType::Gold, 299);
  Enter();
  Open(event);
  Tap("买鞋");
  WaitFor("金币不足。");
  EXPECT_EQ(wallet.Get(ResourceType::Gold), 299);
  EXPECT_EQ(map.run.modifiers.runtimeMapMoveSpeedPercentBonus, 0);

  Gift("Gold", 1);
  // The same button works again, so the refusal left the event open. One more gold makes exactly
  // 300, and the toast joins both effects in their order.
  Tap("买鞋");
  WaitFor("失去300金币，移动速度 +20%");
}

// The dialog has no close button, so an event of purchases alone would trap a player without gold.
TEST_F(MapEventTest, EveryEventHasAFreeOptionAndSellsNothingOnCredit) {
  for (const MapEventDefinitionSO* event : Definitions::All<MapEventDefinitionSO>()) {
    SCOPED_TRACE(event->name);
    // all_of is true for an empty list, so an event without options fails here as well.
    EXPECT_FALSE(std::ranges::all_of(event->options, &MapEventOptionData::isPurchase));
    for (const MapEventOptionData& option : event->options) {
      const bool charges = std::ranges::count(option.effects, MapEventEffectType::RemoveResource,
                                              &MapEventEffectData::effectType) > 0;
      // An option that only takes a resource is a loss and not a purchase; it becomes one when it
      // charges and also does something else.
      EXPECT_EQ(option.isPurchase, charges && option.effects.size() > 1) << option.buttonText;
    }
  }
}

TEST_F(MapEventTest, GiftsThatMissTheBagWaitInTheNodesSearch) {
  using enum MapEventEffectType;
  EnterParkWithAHero();
  while (inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(Item("Cons_002")))) continue;
  // The loop above stores items until the bag refuses one, so any gift that changes this text has
  // found room it shouldn't have.
  const std::string fullBag = Bag();
  EXPECT_EQ(Apply({GiveLevelFitEquipments}), "装备已放入搜索");
  EXPECT_EQ(Apply({GiveMissingBuildingMaterialsForLevel, 1}), "建材已放入搜索");
  // With the bag full but the warehouse not, the item must still be owned afterwards while the bag
  // stays the same.
  const int owned = inventory.GetItemCount(*Item("Cons_001"));
  Apply({GiveItemToBag, 0, ResourceType::Gold, Item("Cons_001")});
  EXPECT_EQ(inventory.GetItemCount(*Item("Cons_001")), owned + 1);
  EXPECT_EQ(Bag(), fullBag);

  while (inventory.TryStoreInWarehouse(inventory.catalogue.CreateRuntimeForDrop(Item("Cons_002")))) continue;
  // Now both stores are full. The toast still names the gift, which ends up as the last entry of
  // the current node's search, and a separate message tells the player so.
  EXPECT_EQ(Apply({GiveItemToBag, 0, ResourceType::Gold, Item("Cons_001")}), "获得 绷带");
  EXPECT_EQ(Loot(map.CurrentNodeId())->entries.back().itemData, Item("Cons_001"));
  WaitFor("背包和仓库放不下，物品已放入搜索");
}

TEST_F(MapEventTest, AChoiceThatUsesUpTheClockEndsTheRun) {
  static MapEventDefinitionSO event;
  event.options = {{.effects = {{MapEventEffectType::ModifyMapTimeSeconds, -9999}}}};
  EnterParkWithAHero();
  Open(event);
  Tap("选项");
  // The first tap only warns; the second one applies the choice and ends the run.
  WaitFor("再次点击将超时失败");
  Tap("选项");
  WaitFor("超时失败\n");
  Hold(1);
  EXPECT_FALSE(See("#MapEventPanel"));
  EXPECT_FALSE(See("搜索"));
  // The map stays blocked behind the result until it is confirmed, which leads back to the main
  // menu.
  EXPECT_TRUE(map.IsNodeInputBlocked());
  Tap("确认");
  WaitFor("#MainMenuPanel");
}

TEST_F(MapEventTest, EveryEventAndEveryOutcomeFitsTheScreen) {
  using Texts = std::vector<std::string>;
  EnterParkWithAHero();
  for (const MapEventDefinitionSO* event : Definitions::All<MapEventDefinitionSO>()) {
    SCOPED_TRACE(event->name);
    for (size_t option = 0; option < event->options.size(); ++option) {
      // A resolved event takes no second choice, so each option starts from a new entry into the
      // park, with gold for those that cost some.
      Enter("park");
      Gift("Gold", 2000);
      Open(*event);
      EXPECT_TRUE(See(event->description));
      EXPECT_EQ(driver.Hindrances(), Texts());
      Tap(fmt::format("#Option_{}", option));
      Hold(0.3f);
      if (const std::string& toast = event->options[option].resultText; !toast.empty()) WaitFor(toast);
      EXPECT_EQ(map.TryGetNodeEvent(map.CurrentNodeId())->selectedOptionIndex, int(option));
      // Checked a second time because the outcome shows other text than the event did.
      EXPECT_EQ(driver.Hindrances(), Texts());
    }
  }
}

TEST_F(MapEventTest, EventsAvoidSpecialNodesAndKeepToTheirPoolsLimits) {
  static MapEventDefinitionSO event;
  static MapEventPoolSO pool;
  rule.enableRandomEvents = true;
  rule.eventPool = &pool;
  // Equal limits fix the number wanted at nine, so the count placed depends only on the free nodes
  // and the pool.
  rule.minEventCountPerMap = rule.maxEventCountPerMap = 9;
  const struct {
    int weight, copies;
    bool startAndExit;
    size_t placed;
  } cases[] = {{1, 9, false, 3}, {1, 9, true, 5}, {1, 2, false, 2}, {0, 9, false, 0}};
  // Three ordinary nodes can take an event, five with start and exit. Two copies cap the count at
  // 2, and a weight of 0 rules the event out. The entry without a definition must be passed over
  // despite its weight of 5.
  for (const auto& each : cases) {
    pool.entries = {{nullptr, 5}, {&event, each.weight, each.copies}};
    rule.includeStartNodeForEventAllocation = rule.includeEvacNodeForEventAllocation = each.startAndExit;
    Enter();
    EXPECT_EQ(map.run.eventByNodeId.size(), each.placed);
    EXPECT_FALSE(map.TryGetNodeEvent("lair"));
  }
}

TEST_F(MapEventTest, APassiveEventStopsTheWalk) {
  struct Resolver : IMapPassiveEventResolver {
    Resolver() { Provide(); }
    bool TryResolvePassiveEvent(std::string_view, std::string_view nodeId) override {
      // True for npc alone, which lies on the way to the clicked node a, so the party must stop
      // there and be able to search.
      return nodeId == "npc";
    }
  } resolver;
  map.settings.fogRevealRadius = 9;
  Enter();
  map.HandleNodeClicked("a");
  Hold(10);
  EXPECT_EQ(map.CurrentNodeId(), "npc");
  EXPECT_TRUE(CanTap("搜索"));
}

TEST_F(MapEventTest, AClaimedVehicleIsOwnedOnlyAfterEvacuation) {
  // The failed run comes first; after the evacuation the vehicle would already be owned and the
  // count of 0 could not be checked.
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
