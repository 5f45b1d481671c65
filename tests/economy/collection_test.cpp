/*
 * Follows collectibles from the warehouse or a save to the places in the game that read their
 * bonuses. Collect takes the player's way and pays with copies, a slot and a building level, while
 * LoadCollectedItems sets the records directly and skips these conditions. Bonuses on heroes are
 * written into their stats, so tests check that reapplying, restarting and cancelling neither
 * double nor lose them. The test of the texts needs no game and stands outside the fixture.
 */
#include <functional>

#include "battle/battle_rewards.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "economy/market/black_market_manager.h"
#include "engine/core/random.h"
#include "inventory/consumable_use_service.h"
#include "items/collectible_effect_text.h"
#include "map/loot/search_drops.h"
#include "map/map_controller.h"
#include "screens/character/attribute_item_ui.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/ad_test.h"

namespace {

// The real game with one hero.
struct Collecting : AdTest {
  // Hero() takes the front of the list, so there must be at least one hero before a test begins.
  Collecting() {
    const auto* hero = Definitions::Find<CharacterStatTemplateSO>("P_005");
    PlayerManager::Require().LoadOwnedCharactersFromSave({CharacterRuntime::Create(hero)}, 4, {});
  }

  static CollectionBuffService& Collection() { return CollectionBuffService::Require(); }
  static InventoryManager& Inventory() { return InventoryManager::Require(); }
  static const CharacterPtr& Hero() { return PlayerManager::Require().PlayerCharacterList().front(); }
  static MapController& Map() { return *BattleModeController::Require().mapController; }

  // "" on success, else the reason.
  static std::string Collect(const char* id) {
    std::string reason;
    const bool collected = Inventory().TryCollectFromWarehouse(id, reason);
    // The result and the reason must agree: a refusal without words or a success with some fails
    // here.
    EXPECT_EQ(collected, reason.empty());
    return reason;
  }

  // The first collectible that has the effect at its last level.
  static CollectedItemRecord RecordWith(CollectibleEffectType type) {
    std::vector<CollectibleEffectEntry> effects;
    for (const auto* item : Definitions::All<BuildingMaterialItemData>())
      if (item->TryGetCollectibleEffects(3, effects) &&
          std::ranges::count(effects, type, &CollectibleEffectEntry::effectType) > 0)
        return {item->itemID, 3};
    return {};
  }
};

TEST_F(Collecting, EveryEffectReachesItsReader) {
  using enum CollectibleEffectType;
  using Probe = std::function<double()>;
  // A probe measures when it is called, not when it is made, so the same one can be used before
  // and after the bonus. It captures by value because it outlives this call.
  const auto stat = [](StatType type) -> Probe {
    return [=] { return Hero()->Stats().GetStat(type)->GetValue(); };
  };
  const auto afterVictory = [](float CharacterStats::*pool) -> Probe {
    return [=] {
      // Starting from 1 leaves room for the recovery and gives both measurements the same start.
      Hero()->Stats().*pool = 1;
      BattleRewards::ApplyCollectionRecovery({Hero()});
      return Hero()->Stats().*pool;
    };
  };
  const auto extraLoot = [](ItemType type) -> Probe {
    return [=] {
      // The list starts empty, so whatever is in it afterwards comes from the bonus.
      SearchDrops::DropList drops;
      SearchDrops(Map().run, Map().settings).AppendEncounterCollectionBonusDrops(drops, 0);
      return double(std::ranges::count(drops, type, &ItemData::itemType));
    };
  };
  const auto cells = [](const GridPtr& grid) { return grid->Width() * grid->Height(); };
  // The draw of 0 makes a chance above zero succeed, so the number of drops doesn't vary between
  // two calls. The probe for the extra count takes off one drop when there is such a chance, which
  // leaves what the count itself added.
  const Probe searchDrops = [] {
    const Random::Script lucky({0.0f});
    return double(
        SearchDrops(Map().run, Map().settings).RollSearchDrops(Map().CurrentNodeId(), true, true, 0).size());
  };
  // Here the bonus lowers a value, so its probe negates the level: an offset of -2 turns -20 into
  // -18, which is a rise. BagLevelBonus has two probes, one for each bag it enlarges, hence the
  // multimap.
  EquipmentData levelTwentyPiece;
  levelTwentyPiece.requiredLevel = 20;

  // Every probe must rise with its effect.
  const std::multimap<CollectibleEffectType, Probe> probes{
      {PlayerAttackBasePercent, stat(StatType::Attack)},
      {PlayerPhysicalResistFlat, stat(StatType::PhysicalResist)},
      {PlayerIntelligencePercent, stat(StatType::Intelligence)},
      {PlayerMagicResistFlat, stat(StatType::MagicResist)},
      {PlayerMaxHealthPercent, stat(StatType::MaxHealth)},
      {PlayerMaxManaPercent, stat(StatType::MaxMana)},
      {PlayerMaxManaFlat, stat(StatType::MaxMana)},
      {PlayerDodgeRatePercent, stat(StatType::DodgeRate)},
      {PlayerAttackSpeedPercent, stat(StatType::AttackSpeedMultiplier)},
      {PlayerCriticalRatePercent, stat(StatType::CriticalRate)},
      {PlayerCriticalDamagePercent, stat(StatType::CriticalDamage)},
      {BattleExpPercent, [] { return BattleRewards::ApplyCollectionBattleExpBonus(100); }},
      {BattleVictoryHealthRestorePercent, afterVictory(&CharacterStats::currentHealth)},
      {BattleVictoryManaRestorePercent, afterVictory(&CharacterStats::currentMana)},
      {MapNodeRevealRadiusBonus, [] { return Map().fog.GetEffectiveFogRevealRadius(); }},
      {MapMoveSpeedPercent, [] { return Map().walk.GetEffectiveTeamMoveSpeed(); }},
      {MapExplorationTimePercent, [] { return Map().countdown.GetEffectiveMapTimeLimitSeconds(); }},
      {MapStartAmbushGraceSeconds, [] { return Map().ambushes.IsWithinCollectionAmbushGracePeriod(); }},
      {SearchExtraDropChance, searchDrops},
      {SearchExtraDropCount,
       [&] { return searchDrops() - (IExplorationBonuses::Get().searchExtraDropChance > 0); }},
      {ExtraEquipmentDropPerKill, extraLoot(ItemType::Equipment)},
      {ExtraConsumableDropPerKill, extraLoot(ItemType::Consumable)},
      {DropRarityTierOffset, [] { return Map().search.GetEffectiveSearchLuckTierOffset(); }},
      {SearchScanSpeedPercent, [] { return IExplorationBonuses::Get().searchScanSpeedPercent; }},
      {ConsumableHealEffectPercent,
       [] { return ConsumableUseService::ApplyCollectionConsumableHealBonus(100); }},
      {ConsumableManaEffectPercent,
       [] { return ConsumableUseService::ApplyCollectionConsumableManaBonus(100); }},
      {EquipmentRequiredLevelOffset, [&] { return -GetEffectiveRequiredLevel(levelTwentyPiece); }},
      {WarehousePageCountBonus, [] { return double(Inventory().GetInventoryList(ItemType::Charm).size()); }},
      {BagLevelBonus, [&] { return cells(Inventory().BagInventoryData()); }},
      {BagLevelBonus, [&] { return cells(Inventory().PortableMedicalBagData()); }},
      {BlackMarketDailyRefreshBonus, [] { return BlackMarketManager::Require().ManualRefreshCount(); }},
  };
  // The probes for maps read the current run, so a map has to be entered before the first
  // measurement.
  BattleModeController::Require().EnterMap("park");
  // Checks the values up to BattleVictoryHealthRestorePercent; an effect added behind it needs a
  // new bound here.
  for (int i = 1; i <= int(BattleVictoryHealthRestorePercent); ++i)
    EXPECT_TRUE(probes.contains(CollectibleEffectType(i))) << NameOf(CollectibleEffectType(i));
  for (const auto& [effect, probe] : probes) {
    // Clearing first keeps the bonus of the previous round out of the measurement without the
    // effect.
    Collection().DebugClearAllCollections();
    const double without = probe();
    Collection().LoadCollectedItems({RecordWith(effect)});
    EXPECT_GT(probe(), without) << NameOf(effect);
  }
}

TEST_F(Collecting, CostsOneCopyThenThreeAndNeedsAFreeSlot) {
  Gift("Bld_101", 3);
  Gift("Bld_102");
  Gift("Bld_103");
  EXPECT_EQ(Collect("Bld_101"), "当前建筑等级尚未解锁收藏。");
  // Level 1 of this building opens two slots, which Bld_101 and Bld_102 fill below.
  BuildingManager::Require().LoadRuntimeStates({{"B_001", 1}});
  EXPECT_EQ(Collect("Nothing"), "未找到对应物品。");
  EXPECT_EQ(Collect("Bld_100"), "该物品不可收藏。");
  EXPECT_EQ(Collect("Bld_104"), "仓库中没有该收藏品。");
  EXPECT_EQ(Collect("Bld_101"), "");
  EXPECT_EQ(Collect("Bld_101"), "仓库中同款收藏品不足，升级需要额外3个。");
  // The first copy was used up, which leaves 2 of 3. The refused upgrade, which needs 3, took none
  // of them.
  EXPECT_EQ(Owned("Bld_101"), 2);
  EXPECT_EQ(Collect("Bld_102"), "");
  EXPECT_EQ(Collect("Bld_103"), "当前收藏位已满。");
  EXPECT_EQ(Owned("Bld_103"), 1);

  // Now there are 9, and the two upgrades take 3 each, which leaves 3. Both succeed while the
  // slots are full, because an upgrade needs no slot of its own.
  Gift("Bld_101", 7);
  EXPECT_EQ(Collect("Bld_101"), "");
  EXPECT_EQ(Collect("Bld_101"), "");
  EXPECT_EQ(Collect("Bld_101"), "该收藏已满级。");
  EXPECT_EQ(Owned("Bld_101"), 3);
  EXPECT_EQ(BattleRewards::ApplyCollectionBattleExpBonus(100), 110);  // levels don't add up

  // A copy in the bag can't be collected, even when it is named by the item itself instead of its
  // id.
  const ItemPtr carried = Inventory().catalogue.CreateRuntimeForDrop(&ItemOf("Bld_102"));
  ASSERT_TRUE(Inventory().TryStoreInBag(carried));
  std::string reason;
  EXPECT_FALSE(Inventory().TryCollectFromWarehouse(carried, reason));
  EXPECT_EQ(reason, "选中的收藏品不在仓库中。");
}

TEST_F(Collecting, HealthKeepsItsShareThroughChangesAndARestart) {
  const float plainMaximum = Hero()->Stats().maxHealth.GetValue();
  // Half health is the share to be kept: half of the plain maximum, then half of the raised one,
  // and half of the plain one again after cancelling.
  Hero()->Stats().currentHealth = plainMaximum / 2;
  const CollectedItemRecord record = RecordWith(CollectibleEffectType::PlayerMaxHealthPercent);
  Collection().LoadCollectedItems({record});
  Collection().ReapplyCurrentBuffToPlayers();
  const float maximum = Hero()->Stats().maxHealth.GetValue();
  ASSERT_GT(maximum, plainMaximum);
  SaveManager::Require().SaveCurrent();
  Kill();
  // The same maximum as before the restart shows that the bonus was not added once more to a saved
  // value that already held it.
  EXPECT_EQ(Hero()->Stats().maxHealth.GetValue(), maximum);
  EXPECT_FLOAT_EQ(Hero()->Stats().currentHealth, maximum / 2);

  int removedLevel = 0;
  std::string reason;
  // The blanks around the id must be ignored, and the level removed is reported through the
  // argument.
  EXPECT_TRUE(Collection().DebugCancelCollection(" " + record.itemID + " ", removedLevel, reason));
  EXPECT_EQ(removedLevel, 3);
  EXPECT_FLOAT_EQ(Hero()->Stats().currentHealth, plainMaximum / 2);
}

TEST_F(Collecting, ANewHeroHasTheBonusesAtOnce) {
  Collection().LoadCollectedItems({RecordWith(CollectibleEffectType::PlayerMaxHealthPercent)});
  Gift("Gold", 10000);
  PlayerManager& players = PlayerManager::Require();
  std::string reason;
  CharacterPtr hero;
  bool joined = false;
  const auto* source = Definitions::Find<CharacterStatTemplateSO>("P_001");
  ASSERT_TRUE(players.TryRecruit(source, reason, hero, joined)) << reason;
  const float maximum = hero->Stats().maxHealth.GetValue();
  EXPECT_EQ(hero->Stats().currentHealth, maximum);
  Collection().ReapplyCurrentBuffToPlayers();  // as a battle or a restart does
  // If the hero had joined without the bonus, the maximum would rise here; had the bonus been
  // added twice, it would differ as well.
  EXPECT_EQ(hero->Stats().maxHealth.GetValue(), maximum);
}

TEST_F(Collecting, TheOpenSheetShowsTheBonusAtOnce) {
  const std::string id = RecordWith(CollectibleEffectType::PlayerMaxManaFlat).itemID;
  // Without the building's level the collection would be refused.
  BuildingManager::Require().LoadRuntimeStates({{"B_003", 1}});
  Gift(id);
  Tap("#CharacterButton");
  Hold(1);
  // The sheet is already open, so the new number has to reach it without being opened again.
  const std::string before = AttributeItemUI::Describe(Hero().get(), StatType::MaxMana).total;
  ASSERT_EQ(Collect(id.c_str()), "");
  const AttributeItemUI::Texts after = AttributeItemUI::Describe(Hero().get(), StatType::MaxMana);
  EXPECT_NE(after.total, before);
  // A first copy gives level 1 of the collectible, and its share is listed apart from the total.
  EXPECT_EQ(after.collection, "+4");
  EXPECT_TRUE(See("+4"));
}

TEST_F(Collecting, LoadingCleansTheRecords) {
  // Levels are brought into 1 to 3, so -2 becomes 1 and 9 becomes 3. The blank id is dropped, but
  // the unknown one is kept. Bld_101 and BLD_101 count as the same item, and the later record wins
  // with its spelling, level and place.
  Collection().LoadCollectedItems({{"Bld_101", 3}, {" ", 1}, {"Gone", -2}, {"Bld_102", 9}, {"BLD_101", 2}});
  std::string kept;
  for (const CollectedItemRecord& record : Collection().GetCollectedItems())
    kept += fmt::format("{}:{} ", record.itemID, record.level);
  EXPECT_EQ(kept, "Gone:1 Bld_102:3 BLD_101:2 ");
}

TEST_F(Collecting, TheTenthAdGivesTheMissingCollectible) {
  ASSERT_EQ(Collection().DebugCollectAll(Inventory().catalogue.GetAllItemDefinitions()), 36);
  int removedLevel = 0;
  std::string reason;
  // With the other 35 still collected, this is the one the reward can choose. It arrives as a copy
  // in the player's belongings, not as a finished collection.
  Collection().DebugCancelCollection("Bld_103", removedLevel, reason);
  CountViews(10);
  Tap("每日奖励");
  Tap("#Tier10/ClaimButton");
  EXPECT_EQ(Owned("Bld_103"), 1);
}

TEST(CollectibleEffectText, SignsAndUnits) {
  using enum CollectibleEffectType;
  // The second value is the whole number and the third the share, where 0.15 reads as 15%.
  // Recovery after a victory has no plus sign. BagLevelBonus reads the whole number, so a share of
  // 1 with a 0 gives no text.
  const std::pair<CollectibleEffectEntry, const char*> cases[] = {
      {{PlayerAttackBasePercent, 0, 0.15f}, "玩家攻击力 +15%"},
      {{MapMoveSpeedPercent, 0, -0.125f}, "地图移动速度 -12.5%"},
      {{EquipmentRequiredLevelOffset, -2}, "装备需求等级 -2"},
      {{MapStartAmbushGraceSeconds, 5}, "进地图后普通敌人袭击保护 +5秒"},
      {{BattleVictoryManaRestorePercent, 0, 0.03f}, "战斗胜利后恢复能量 3%"},
      {{BagLevelBonus, 0, 1}, ""},
      {{None, 1, 1}, ""},
  };
  for (const auto& [effect, text] : cases) EXPECT_EQ(CollectibleEffectText(effect), text);
}

}  // namespace
