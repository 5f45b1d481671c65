/*
 * Exercises the garage: adding, riding, upgrading, rerolling, saving and loading vehicles. The
 * fixture loads two heroes into the running game, and refusals leave their text in reason. Vehicle
 * and rider each record the other, so the tests look at the garage as well as at the hero's stats
 * or current vehicle. The last test needs no game and formats a definition made by hand.
 */
#include <gtest/gtest.h>

#include <set>

#include "characters/player_manager.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "economy/vehicles/vehicle_skill_description_formatter.h"
#include "engine/core/random.h"
#include "engine/data/records.h"
#include "persistence/save/save_manager.h"
#include "support/belongings.h"
#include "support/game_test.h"

namespace {

// Two heroes. VH_004 raises health.
struct OwnedVehicles : GameTest {
  OwnedVehicles() {
    CharacterList heroes;
    for (const char* id : {"P_005", "P_001"})
      heroes.push_back(CharacterRuntime::Create(Definitions::Find<CharacterStatTemplateSO>(id)));
    PlayerManager::Require().LoadOwnedCharactersFromSave(heroes, 4, {});
  }
  static VehicleInventoryManager& Garage() { return VehicleInventoryManager::Require(); }
  static CharacterRuntime* Hero(size_t index = 0) {
    return PlayerManager::Require().PlayerCharacterList()[index].get();
  }
  static VehiclePtr Add(const char* variant = "normal", int level = 1) {
    return Garage().AddVehicle("VH_004", variant, level);
  }
  static int64_t Stones() { return ResourceService::Require().Get(ResourceType::RefinedStone); }
  static int64_t BaseValue() {
    return Definitions::Find<VehicleDefinitionSO>("VH_004")->baseRefinedStoneValue;
  }
  static std::string Owned() { return Records::ToJson(Garage().CaptureSaveData(), false); }
  bool Ride(const VehiclePtr& vehicle, size_t hero = 0) {
    return Garage().TryEquipVehicle(vehicle->instanceId, Hero(hero), reason);
  }

  std::string reason;
};

// None of the five other vehicles may be consumed: one has another variant, one is level 2, one is
// locked, one is a VH_001 and one is ridden. The first upgrade is therefore refused although the
// stones suffice.
TEST_F(OwnedVehicles, AnUpgradeTakesOnlyIdleLevelOneTwinsAndReachesTheRider) {
  const VehiclePtr target = Add();
  Add("radiation");
  Add("normal", 2);
  Add()->isLocked = true;
  Garage().AddVehicle("VH_001", "normal");
  ASSERT_TRUE(Ride(Add(), 1));
  Gift("RefinedStone", int(4 * BaseValue()));
  EXPECT_FALSE(Garage().TryUpgradeVehicle(target->instanceId, reason));
  EXPECT_EQ(reason, "同类型1级载具不足。");

  ASSERT_TRUE(Ride(target));
  const float health = Hero()->Stats().maxHealth.GetValue();
  const VehiclePtr twin = Add();
  Add();
  // Going from level 1 to 2 takes one twin, the earlier of the two. One is left, but level 2 to 3
  // needs two, so the next try fails until another is added.
  ASSERT_TRUE(Garage().TryUpgradeVehicle(target->instanceId, reason));
  EXPECT_FALSE(Garage().GetVehicle(twin->instanceId));
  EXPECT_GT(Hero()->Stats().maxHealth.GetValue(), health);
  EXPECT_FALSE(Garage().TryUpgradeVehicle(target->instanceId, reason));
  Add();
  ASSERT_TRUE(Garage().TryUpgradeVehicle(target->instanceId, reason));
  EXPECT_EQ(Hero()->CurrentVehicleLevel(), 3);
  EXPECT_EQ(Stones(), 0);
  EXPECT_EQ(Garage().OwnedVehicles().size(), 6u);
}

TEST_F(OwnedVehicles, RefusalsChangeNothing) {
  const VehiclePtr idle = Add(), ridden = Add(), locked = Add(), top = Add("normal", 3), unknown = Add();
  // Gives idle a twin, so that its upgrade fails for lack of stones and not of twins.
  Add();
  ASSERT_TRUE(Ride(ridden));
  locked->isLocked = true;
  unknown->vehicleId = "VH_gone";
  // Too few stones for idle's upgrade. The gold set next is one less than the 8000 a reroll costs.
  Gift("RefinedStone", int(2 * BaseValue() - 1));
  ResourceService::Require().Set(ResourceType::Gold, 7999);
  const std::string before = Belongings() + Owned();
  // The garage call is an argument and so runs before this body; reason already holds the new text
  // when it is compared.
  const auto refused = [&](bool done, const char* expected) {
    EXPECT_FALSE(done) << expected;
    EXPECT_EQ(reason, expected);
    EXPECT_EQ(Belongings() + Owned(), before) << expected;
  };
  int64_t reward;
  CataclysmType from, to;
  refused(Garage().TryUpgradeVehicle(idle->instanceId, reason), "精石不足。");
  refused(Garage().TryUpgradeVehicle(top->instanceId, reason), "载具已满级。");
  refused(Garage().TryUpgradeVehicle(unknown->instanceId, reason), "载具配置不存在。");
  refused(Garage().TryUpgradeVehicle("", reason), "载具不存在。");
  refused(Garage().TryDisassembleVehicle(ridden->instanceId, reason, reward), "载具已装备，无法分解。");
  refused(Garage().TryDisassembleVehicle(locked->instanceId, reason, reward), "载具已锁定，无法分解。");
  refused(Garage().TryRemoveVehicle(ridden->instanceId, reason), "载具已装备，无法移除。");
  refused(Garage().TryRerollVehicleCataclysm(idle->instanceId, reason, from, to), "金币不足。");
  // top and locked are short of gold too, so their level and lock must be checked before the
  // price.
  refused(Garage().TryRerollVehicleCataclysm(top->instanceId, reason, from, to), "只有1级载具可以转灾厄。");
  refused(Garage().TryRerollVehicleCataclysm(locked->instanceId, reason, from, to),
          "载具已锁定，无法转灾厄。");
  refused(Ride(ridden, 1), "该载具已被其他角色装备。");
}

TEST_F(OwnedVehicles, ARerollReachesEveryOtherCataclysmAndTheRider) {
  const VehiclePtr vehicle = Add();
  ASSERT_TRUE(Ride(vehicle));
  ResourceService::Require().Set(ResourceType::Gold, 4 * 8000);
  std::set<CataclysmType> reached;
  // One draw from each quarter of the range 0 to 1 picks each of the four other types once. The
  // variant is set back to radiation every time, or the next roll would start from the last
  // result.
  for (float draw : {0.1f, 0.35f, 0.6f, 0.85f}) {
    const Random::Script script({draw});
    vehicle->variantId = "radiation";
    CataclysmType from, to;
    ASSERT_TRUE(Garage().TryRerollVehicleCataclysm(vehicle->instanceId, reason, from, to));
    EXPECT_EQ(from, CataclysmType::Radiation);
    EXPECT_EQ(Hero()->Vehicle()->GetCataclysmType(Hero()->CurrentVehicleVariantId()), to);
    reached.insert(to);
  }
  EXPECT_EQ(reached, (std::set{CataclysmType::PyroErosion, CataclysmType::Frostbite,
                               CataclysmType::Ossification, CataclysmType::Weathering}));
  EXPECT_EQ(ResourceService::Require().Get(ResourceType::Gold), 0);
}

TEST_F(OwnedVehicles, LoadingRepairsRecordsAndStopsAtTheLimit) {
  // The blank vehicle id is dropped, so owned[0] is the VH_001, its level raised from 0 to 1.
  // owned[1] is VH_gone, kept without a definition and cut from level 9 to 3. The list is padded
  // to 120 records, of which 100 are loaded.
  VehicleInventorySaveData data{{{"a", " "}, {"", "VH_001", "normal", 0}, {"b", "VH_gone", "odd", 9}}};
  data.ownedVehicles.resize(120, {"", "VH_002"});
  Garage().LoadFromSaveData(data);
  const VehicleList& owned = Garage().OwnedVehicles();
  ASSERT_EQ(owned.size(), 100u);
  EXPECT_EQ(owned[0]->level, 1);
  EXPECT_EQ(owned[1]->level, 3);
  // Empty instance ids must have become unique ones, or this lookup could find an earlier vehicle.
  EXPECT_EQ(Garage().GetVehicle(owned[99]->instanceId), owned[99]);
  EXPECT_FALSE(Add());
}

TEST_F(OwnedVehicles, ARestartKeepsRidesAndFreesTheVehicleOfAMissingRider) {
  ASSERT_TRUE(Ride(Add()));
  const VehiclePtr ridden = Add("frostbite", 2);
  ASSERT_TRUE(Ride(ridden));
  const std::string expected = Owned();
  // Riding the second vehicle freed the first. It now names a rider who does not exist, and the
  // restart must clear that to match the state captured before.
  Garage().OwnedVehicles().front()->equippedCharacterId += "P_gone";
  SaveManager::Require().SaveCurrent();
  Kill();
  EXPECT_EQ(Owned(), expected);
  EXPECT_EQ(Hero()->EquippedVehicleInstanceId(), ridden->instanceId);
  EXPECT_EQ(Hero()->CurrentVehicleLevel(), 2);
}

TEST_F(OwnedVehicles, AnotherAccountInheritsNeitherVehiclesNorTools) {
  SaveManager& saves = SaveManager::Require();
  // Saved while the garage is still empty, so loading it must clear what is gained afterwards.
  ASSERT_TRUE(saves.SaveForAccount("taptap", "other"));
  ASSERT_TRUE(Ride(Add()));
  Gift("Tool_CommonSeaCage");
  ASSERT_TRUE(saves.LoadForAccount("taptap", "other"));
  EXPECT_TRUE(Garage().OwnedVehicles().empty());
  EXPECT_FALSE(Hero()->HasVehicle());
  EXPECT_TRUE(ToolResourceManager::Require().CreateSaveSnapshot().empty());
}

TEST(VehicleSkillDescription, ListsWhatTheLevelGives) {
  VehicleDefinitionSO vehicle;
  // Level 5 uses the level 3 entry. Halves round to the even number: 2.5 shows as 2, 3.5 as 4 and
  // 12.5% as 12, while the chance of 1.7 is capped at 100%.
  vehicle.levelConfigs = {{.level = 1, .retaliateStunChance = 0.5f},
                          {3, {}, 2.5f, 3.5f, 1.7f, 2, 0.125f, 1.5f, 2, 1}};
  EXPECT_EQ(VehicleSkillDescriptionFormatter::Build(nullptr, nullptr), "无额外技能");
  EXPECT_EQ(VehicleSkillDescriptionFormatter::Build(nullptr, &vehicle), "无额外技能");
  const std::string plain =
      "每3秒恢复生命 +2\n每3秒恢复能量 +4\n施放主动技能后100%概率刷新主动技能\n主动技能附带眩晕 2秒\n"
      "被攻击时12%概率眩晕攻击者 1.5秒";
  EXPECT_EQ(VehicleSkillDescriptionFormatter::Build(&vehicle, "", 5), plain) << "no cataclysm, no stacks";
  vehicle.variants = {
      {.variantId = "burning", .cataclysmType = CataclysmType::PyroErosion, .cataclysmLevel = 1}};
  EXPECT_EQ(VehicleSkillDescriptionFormatter::Build(&vehicle, "burning", 5),
            plain + "\n开局施加对应灾厄叠层 2层\n每2秒施加对应灾厄叠层 1层");
}

}  // namespace
