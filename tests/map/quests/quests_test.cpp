/*
 * Follows quests from offer through payment to boss, with their texts in dialog and log, and then
 * the copies of an item that a quest scatters over the map. Progress lives in the save, while
 * offers, placed bosses and pickups belong to the run, so tests call Enter again to see what a
 * changed state yields. The requirement table takes each of its rows from too little to enough in
 * a new game.
 */
#include "map/loot/pickup_rarity_filter.h"
#include "map/quests/quest_texts.h"
#include "map/quests/quest_trip.h"

namespace {

using Need = MapQuestRequirementType;

TEST(QuestRequirement, EachTypeShowsItsProgressRefusesTooLittleAndTakesItsPrice) {
  using Step = void (*)(QuestTrip&);
  // partly leaves the requirement short, and fully adds to it what is missing. bagAfter shows what
  // was taken: the crystal row ends up with 2 Crystal_003, 2 Crystal_005 and 1 Crystal_001 for a
  // price of 3, and gives away the Crystal_003 pair and the Crystal_001.
  const struct {
    // In the equipment rows a level limit of 0 or below isn't shown and doesn't bind, and an item
    // count of 5 still takes a single helmet. Limits are rounded for display, with halves going to
    // the even number: 1.5 shows as 2 and 4.5 as 4.
    MapQuestRequirementData wanted;
    const char* item;
    Step partly, fully;
    // text is the progress after partly. A map item count of 0 is treated as 1, hence x1 and 0/1
    // in that row.
    const char *text, *refusal, *bagAfter;
  } cases[] = {
      {{.itemCount = 2},
       "Cons_001",
       [](QuestTrip& t) { t.Pack("Cons_001"), t.Gift("Cons_001", 5); },  // the warehouse doesn't count
       [](QuestTrip& t) { t.Pack("Cons_001", 2); },
       "绷带 x2\n背包内: 1/2",
       "背包里没有足够的任务物品。",
       "Cons_001:1"},
      {{.itemCount = 3},
       "Crystal_001",
       [](QuestTrip& t) { t.Pack("Crystal_003", 2), t.Pack("Cons_001"); },
       [](QuestTrip& t) { t.Pack("Crystal_005", 2), t.Pack("Crystal_001"); },
       "3个水晶，不限颜色\n背包内: 2/3",
       "背包里没有足够的任务物品。",
       "Cons_001:1 Crystal_005:2"},
      {{Need::EquipmentFilter, nullptr, 5, ItemSubType::Helmet, 12},
       "",
       [](QuestTrip& t) { t.Pack("Helm_032"), t.Pack("Vest_001"); },
       [](QuestTrip& t) { t.Pack("Helm_001"); },
       "头盔，实际等级 <= 12\n符合条件: 0 件",
       "背包里没有符合条件的装备。",
       "Helm_032:1 Vest_001:1"},
      {{Need::EquipmentFilter, nullptr, 1, ItemSubType::None, -5, 0, 1.5f},
       "",
       [](QuestTrip& t) { t.Pack("Helm_001"); },
       [](QuestTrip& t) { t.Pack("Vest_001"); },
       "装备，防御 >= 2\n符合条件: 0 件",
       "背包里没有符合条件的装备。",
       "Helm_001:1"},
      {{Need::EquipmentFilter, nullptr, 1, ItemSubType::None, 0, 4.5f},
       "",
       [](QuestTrip& t) { t.Pack("Helm_001"); },
       [](QuestTrip& t) { t.Pack("Bag_001"); },
       "装备，能量 >= 4\n符合条件: 0 件",
       "背包里没有符合条件的装备。",
       "Helm_001:1"},
      {{Need::CollectibleItemCount, nullptr, 2},
       "",
       [](QuestTrip& t) { t.Pack("Bld_001"), t.Pack("Bld_101"); },
       [](QuestTrip& t) { t.Pack("Bld_102"); },
       "可收藏物品 x2\n背包内: 1/2",
       "背包里没有足够的可收藏物品。",
       "Bld_001:1"},
      {{.requirementType = Need::PrerequisiteQuestBossesDefeated, .prerequisiteQuestIds = {"x", " ", "y"}},
       "",
       [](QuestTrip& t) {
         // The blank id in the list isn't counted, so the total is 2. An unlocked boss isn't a
         // defeated one, so y adds nothing yet.
         t.saves.SetMapQuestProgressState("x", QuestTrip::State::BossDefeated);
         t.saves.SetMapQuestProgressState("y", QuestTrip::State::BossUnlocked);
       },
       [](QuestTrip& t) { t.saves.SetMapQuestProgressState("y", QuestTrip::State::BossDefeated); },
       "击败前置委托首领\n已击败: 1/2",
       "前置委托首领尚未全部击败。",
       ""},
      {{Need::MapSessionItemCount, nullptr, 0},
       "Quest_041",
       [](QuestTrip&) {},
       [](QuestTrip& t) { t.Pack("Quest_041", 2); },
       "本地图收集 配电图纸 x1\n本地图: 0/1",
       "背包里没有足够的委托物品。",
       "Quest_041:1"},
      {{.requirementType = Need::Gold, .goldAmount = 1500},
       "",
       [](QuestTrip&) { ResourceService::Require().Set(ResourceType::Gold, 1499); },
       [](QuestTrip& t) { t.Gift("Gold", 1); },
       "金币 1500\n金币: 1499/1500",
       "金币不足。",
       ""},
      {{.requirementType = Need::ClearedNodes, .clearedNodeIds = {" a", "b"}},
       "",
       [](QuestTrip& t) {
         // Both nodes are recorded as cleared, but the encounter injected on b is alive, so b
         // doesn't count: 1/2. The space in " a" is ignored.
         t.map.run.known.clearedNodeIds = {"a", "b"};
         t.map.TryInjectEncounterFromComposition("b", "Boss1_Park", "");
       },
       [](QuestTrip& t) { t.map.MarkEncounterCleared(t.EnemiesOn("b").at(0)->encounterId); },
       "清理指定节点敌人 x2\n已清理: 1/2",
       "目标节点还有敌人未清理。",
       ""},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.text);
    QuestTrip trip;
    trip.quest.requirement = row.wanted;
    // The table names items by id, because the inventory can't be asked for them before a game
    // exists.
    trip.quest.requirement.itemData = trip.Item(row.item);
    trip.Enter();
    trip.Accept();
    row.partly(trip);
    EXPECT_EQ(trip.Dialog().description, trip.quest.acceptedDescription + "\n\n需求: " + row.text);
    const std::string bag = trip.Bag();
    EXPECT_EQ(trip.Submit(), std::string("refused: ") + row.refusal);
    EXPECT_EQ(trip.Bag(), bag);

    row.fully(trip);
    // Read after fully, so that the difference is the price alone: 1500 down to 0 in the gold row.
    const int64_t gold = ResourceService::Require().Get(ResourceType::Gold);
    EXPECT_EQ(trip.Submit(), "委托完成");
    EXPECT_EQ(trip.Bag(), row.bagAfter);
    EXPECT_EQ(ResourceService::Require().Get(ResourceType::Gold), gold - row.wanted.goldAmount);
    // With no boss to unlock, a paid quest goes straight to BossDefeated.
    EXPECT_EQ(trip.quest.ProgressState(), QuestTrip::State::BossDefeated);
  }
}

TEST_F(QuestTest, ThePaymentSparesWhatIsLockedAndTakesTheLeastValuable) {
  quest.requirement = {Need::EquipmentFilter, nullptr, 1, ItemSubType::None};
  Enter();
  Accept();
  // The sole candidate is legendary and so locked on arrival, which gives a refusal of its own
  // instead of the one for missing equipment.
  Pack("Weap_004");
  EXPECT_EQ(Submit(), "refused: 物品已锁定，回营地解锁后才能提交。");
  for (const char* id : {"Weap_005", "Helm_001", "Weap_001"}) Pack(id);
  EXPECT_TRUE(inventory.BagInventoryData()->Items()[0]->IsLocked());  // as every legendary item
  // Index 2 is Helm_001. With Weap_004 locked too, Weap_005 and Weap_001 remain, and the less
  // valuable Weap_001 goes.
  inventory.BagInventoryData()->Items()[2]->SetLocked(true);
  EXPECT_TRUE(Dialog().description.ends_with("符合条件: 2 件，交出: " + Item("Weap_001")->DisplayName()));
  EXPECT_EQ(Submit(), "委托完成");
  EXPECT_EQ(Bag(), "Weap_004:1 Weap_005:1 Helm_001:1");

  for (const char* id : {"Bld_101", "Bld_102", "Bld_101"}) Pack(id);
  quest.requirement = {Need::CollectibleItemCount, nullptr, 3};
  // Equal items are grouped, and a single one is named without a count.
  EXPECT_EQ(QuestTexts::BuildQuestRequirementProgressText(quest.requirement, map.run),
            fmt::format("背包内: 3/3，交出: {} x2、{}", Item("Bld_101")->DisplayName(),
                        Item("Bld_102")->DisplayName()));
}

TEST_F(QuestTest, AQuestRunsFromOfferToBossAndMarksItsNodes) {
  GiveBoss();
  Enter();
  const auto sprite = [&](const char* nodeId) { return map.view.Find(nodeId)->iconRenderer->Look(); };
  EXPECT_EQ(sprite("npc").picture, Picture("nodes/node-quest"));
  EXPECT_EQ(Dialog().description, quest.offerDescription);
  EXPECT_EQ(Submit(), "refused: 你还没有接受这个委托。");
  EXPECT_EQ(Accept(), "已接受委托");
  EXPECT_EQ(Accept(), "refused: 这个委托已经接下了。");
  EXPECT_TRUE(EnemiesOn("lair").empty());

  Vec2 lairBefore, lair;
  // Taken before the submission. The Hold below gives the pan its time, and the content moves left
  // to show the boss.
  map.TryGetNodeWorldPosition("lair", lairBefore);
  EXPECT_EQ(Submit(), "委托完成，首领节点已出现");
  EXPECT_EQ(Submit(), "refused: 这个委托已经完成了。");
  EXPECT_EQ(Dialog().description, quest.completedDescription);
  EXPECT_EQ(Dialog().secondaryAction, MapQuestPrimaryAction::None);
  Hold(1);
  map.TryGetNodeWorldPosition("lair", lair);
  EXPECT_LT(lair.x, lairBefore.x) << "the map pans to the new boss";
  EXPECT_EQ(sprite("npc").picture, Picture("nodes/node-normal"));
  EXPECT_EQ(sprite("lair").tint, MapNodeView::Look().bossNodeColor);
  EXPECT_TRUE(map.run.known.revealedEdgeKeys.contains("b->lair"));

  // The boss is unlocked in the save now, so a new run has no NPC and the boss stands there from
  // the start.
  Enter();
  EXPECT_FALSE(map.HasNodeQuest("npc"));
  ASSERT_EQ(EnemiesOn("lair").size(), 1u);
  EXPECT_TRUE(map.TryMarkQuestBossDefeated(EnemiesOn("lair")[0]->encounterId));
  Enter();
  EXPECT_FALSE(map.HasNodeQuest("npc"));
  EXPECT_FALSE(map.IsQuestBossNode("lair"));
  EXPECT_TRUE(EnemiesOn("lair").empty());
}

TEST_F(QuestTest, ABossThatCannotBePlacedRefusesBeforeAnythingIsTaken) {
  quest.requirement = {.itemData = Item("Cons_001")};
  quest.bossNodeId = "lair";
  quest.bossUnlocksOnAccept = true;
  Pack("Cons_001");
  Enter();
  EXPECT_EQ(Accept(), "refused: 首领敌人编组未配置。");
  // Set by hand to get past the refused acceptance. The squad is still missing at the next
  // refusal, which names the node, so the node is checked first.
  saves.SetMapQuestProgressState("errand", State::Accepted);
  quest.bossNodeId = "nowhere";
  EXPECT_EQ(Submit(), "refused: 首领节点未配置。");
  EXPECT_EQ(Bag(), "Cons_001:1");

  // The running map reads the quest through a pointer, so these changes take effect without
  // another Enter.
  GiveBoss();
  saves.SetMapQuestProgressState("errand", State::NotStarted);
  EXPECT_EQ(Accept(), "已接受委托，首领节点已出现");
  EXPECT_EQ(EnemiesOn("lair").size(), 1u);
  EXPECT_EQ(Dialog().primaryAction, MapQuestPrimaryAction::Close);
  EXPECT_TRUE(Dialog().description.starts_with(quest.acceptedDescription));
}

TEST_F(QuestTest, AnNpcNeedsAFreeOrdinaryNodeAndItsPrerequisites) {
  // twin is copied before quest gains prerequisites, so it has none. Its id equals "errand" once
  // trimmed and compared without case, and it is dropped as a duplicate even when errand itself
  // isn't offered.
  MapQuestDefinitionSO second = quest, twin = quest;
  second.questId = "second";
  second.bossNodeId = "b";
  // npc is the one candidate that can serve: the others are the start, the exit, boss nodes (b is
  // this quest's own) or no nodes at all. While errand holds npc, second isn't offered.
  second.npcNodeCandidates = {"npc", "start", "exit", "lair", "b", "nowhere", ""};
  twin.questId = " ERRAND ";
  twin.npcNodeCandidates = {"a"};
  profile.questDefinitions = {nullptr, &twin, &second};
  const auto offered = [&] {
    Enter();
    std::string text;
    for (const auto& one : map.run.activeQuestRuntimes)
      text += one.definition->QuestId() + "@" + one.npcNodeId;
    return text;
  };
  EXPECT_EQ(offered(), "errand@npc");
  quest.unlockPrerequisiteQuestIds = {"", "earlier"};
  saves.SetMapQuestProgressState("earlier", State::BossUnlocked);
  EXPECT_EQ(offered(), "second@npc");
  // The required state is a minimum: BossUnlocked lies beyond Accepted and satisfies it, where it
  // fell short before.
  quest.unlockRequiredState = State::Accepted;
  EXPECT_EQ(offered(), "errand@npc");
  Enter("Park2");
  EXPECT_TRUE(map.run.activeQuestRuntimes.empty());
}

TEST_F(QuestTest, TheLogNamesAMapWithoutDisplayName) {
  // The id is trimmed before the lookup, which minds the case: "GYY2" finds no name and is shown
  // as it is.
  const std::pair<const char*, const char*> cases[] = {
      {" gyy2 ", "[辐射区] 已完成"}, {"GYY2", "[GYY2] 已完成"}, {"", "[地图] 已完成"}};
  for (const auto& [mapId, text] : cases) {
    profile.mapId = mapId;
    EXPECT_EQ(QuestTexts::BuildQuestListEntryViewModel(profile, quest, State::BossDefeated, 0).description,
              text);
  }
}

TEST_F(QuestTest, TheLogSaysWhatAFinishedQuestUnlocked) {
  profile.displayName = "M";
  const std::pair<const char*, const char*> cases[] = {{"quest_jiaowai2_gold001", "[M] 能量药剂可升级"},
                                                       {"quest_cunluo2_boss001", "[M] 攻击药剂可升级"},
                                                       {"quest_gyy2_boss001", "[M] 首领位置已确认"}};
  for (const auto& [id, text] : cases)
    EXPECT_EQ(QuestTexts::BuildQuestListEntryViewModel(profile, *Definitions::Find<MapQuestDefinitionSO>(id),
                                                       State::BossDefeated, 0)
                  .description,
              text);
}

// Pickups.

struct PickupTrip : QuestTrip {
  PickupTrip() {
    quest.requirement = {.requirementType = Need::MapSessionItemCount, .itemData = Item("Quest_041")};
    quest.requirement.mapSessionItemSpawnCount = 3;  // one on each of npc, a and b
  }
  // Asking generates the loot, so the order of calls matters: the first ordinary search of a node
  // receives its copy.
  size_t Copies(const std::string& nodeId, const std::string& payload = "") {
    return Loot(nodeId, payload)->gridData->Items().size();
  }
};
struct QuestPickupTest : testing::Test, PickupTrip {};

TEST_F(QuestPickupTest, CopiesSpreadOverOrdinaryNodesAndLeaveTheLootOnSubmission) {
  // More than the spawn count of 3, so 5 copies are placed and the quest stays solvable.
  quest.requirement.itemCount = 5;
  Enter();
  EXPECT_EQ(Copies("a", "encounterLoot:1"), 0u);
  EXPECT_EQ(Copies("start") + Copies("exit") + Copies("lair"), 0u);
  EXPECT_GE(std::min({Copies("npc"), Copies("a"), Copies("b")}), 1u);
  Accept();
  EXPECT_EQ(Copies("npc") + Copies("a") + Copies("b"), 5u);

  Pack("Quest_041", 5);
  ASSERT_EQ(Submit(), "委托完成");
  // Copies still lying in loot vanish, and a search generated after the submission gets none.
  EXPECT_EQ(Copies("npc") + Copies("a") + Copies("b") + Copies("b", "stash"), 0u);
}

TEST_F(QuestPickupTest, ACopyIsFoundOnceEvenIfItIsDraggedOutAndDestroyed) {
  Enter();
  const ItemPtr copy = Loot("a")->gridData->Items().at(0);
  EXPECT_EQ(Copies("a", "stash"), 0u);
  map.search.HandleSearchAction("a", {});
  // Puts the copy into the bag without the panel's buttons, as dragging would. It is destroyed
  // below, and a third search of the node still finds none.
  ASSERT_TRUE(inventory.TryStoreInBag(copy));
  WaitFor("全部拾取");
  Tap("#MapNodeSearchLootPanel/Content/CloseButton");
  Hold(1);
  map.RemoveMapQuestSessionItemsFromBag();
  EXPECT_EQ(Copies("a", "cellar"), 0u);
}

TEST_F(QuestPickupTest, PickupAllTakesACopyThroughAnyFilter) {
  Enter();
  PickupRarityFilter::SetPersistedPickupRarityFilterIndex(4);
  map.search.HandleSearchAction("a", {});
  Tap("全部拾取");
  EXPECT_EQ(Bag(), "Quest_041:1");
}

TEST(QuestPickup, NoCopyOutlastsItsRun) {
  const std::pair<const char*, void (*)(PickupTrip&)> ends[] = {
      {"evacuation", [](PickupTrip& t) { t.modes.returns.StartEvacuation("exit"); }},
      {"time-out", [](PickupTrip& t) { t.modes.returns.HandleMapTimeExpired(); }},
      {"defeat",
       [](PickupTrip& t) {
         t.map.TryInjectEncounterFromComposition("start", "Boss1_Dungeon", "");
         t.modes.encounters.StartBattleFromEncounter(t.EnemiesOn("start").at(0)->encounterId, nullptr);
         t.WaitFor("#BattleResultPanel", 200);
       }},
      {"a run that never ended", [](PickupTrip& t) { t.Enter(); }}};
  for (const auto& [name, end] : ends) {
    PickupTrip trip;
    trip.Tap("招募");
    trip.Tap("#RecruitPanelItem_P_005/RecruitButton");
    trip.Tap("#RecruitPanel/Content/CloseButton");
    trip.Enter();
    trip.Pack("Quest_041", 2);
    // The ordinary item shows that the clean-up takes the quest copies and leaves the rest.
    trip.Pack("Bld_001");
    end(trip);
    EXPECT_EQ(trip.Bag(), "Bld_001:1") << name;
  }
}

TEST_F(QuestTest, TheDialogClosesWhenTimeRunsOut) {
  // Set before Enter, so that the run starts with the short limit and it expires while the dialog
  // is open.
  land.timeLimitSeconds = 5;
  Enter();
  map.TryMoveToNode("npc");
  Tap("委托");
  ASSERT_TRUE(See("接受委托"));
  WaitFor("超时失败");
  EXPECT_FALSE(See("#MapEventPanel"));
}

}  // namespace
