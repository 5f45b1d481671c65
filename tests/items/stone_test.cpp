/*
 * Applies upgrade stones, forging ores and trait rolls to a vest and compares the refusal texts.
 * StoneTest sets up a rare vest, a rare stone and a pool with a single affix, and its Use method
 * returns the reason, which is empty on success. Affixes pile up on the same piece within a test,
 * so the order of the steps matters. Where a random draw decides the result, Random::Script
 * supplies it.
 */
#include <gtest/gtest.h>

#include "characters/people.h"
#include "engine/core/random.h"
#include "items/equipment/upgrade_stone.h"

namespace {

struct StoneTest : testing::Test {
  StoneTest() {
    Random::Seed(1);
    vest.rarity = Rarity::Rare;
    // Equal bounds make the unscaled value 4 whatever is drawn.
    pool.affixes = {{.affixId = "attack", .minValue = 4, .maxValue = 4}};
    stone.rarity = Rarity::Rare;
    stone.affixPool = &pool;
    warm.name = "Warm";
    thick.name = "Thick";
  }
  std::string Use(CharacterClass characterClass = CharacterClass::None) {
    std::string reason;
    const bool done = piece.TryAddAffixFromStone(&stone, characterClass, reason);
    // Success and an empty reason must go together; this lets the tests compare the text alone.
    EXPECT_EQ(done, reason.empty());
    return reason;
  }

  EquipmentData vest = PlainPiece("Vest", ItemSubType::Vest, {});
  // The piece refers to vest, so vest has to be declared first. Later changes to it, such as
  // traitBonuses, show through the piece.
  EquipItemRuntime piece{&vest};
  AffixPoolSO pool;
  UpgradeStoneData stone;
  CharacterTraitDefinitionSO warm, thick;
};

TEST_F(StoneTest, IsRestrictedByClassAndSlot) {
  stone.category = UpgradeStoneCategory::ClassSpecific;
  stone.targetClass = CharacterClass::Doctor;
  EXPECT_EQ(Use(CharacterClass::Guard), "该升级石不能用于职业：护卫。");
  // Having no class is refused like a wrong class, with its own wording in the message.
  EXPECT_EQ(Use(), "该升级石不能用于职业：无职业。");
  // The class now fits, so the refusal comes from the slot list, which lacks Vest until the next
  // step adds it.
  stone.allowedEquipmentSubTypes = {ItemSubType::Weapon};
  EXPECT_EQ(Use(CharacterClass::Doctor), "该升级材料不能用于当前装备类型。");
  stone.allowedEquipmentSubTypes.push_back(ItemSubType::Vest);
  EXPECT_EQ(Use(CharacterClass::Doctor), "");
  // A class-specific stone without a target class accepts a Guard. The call gets as far as the
  // pool check, which fails because both pools are empty.
  stone.targetClass = CharacterClass::None;
  stone.affixPool = nullptr;
  EXPECT_EQ(Use(CharacterClass::Guard), "升级石未配置词条池或专属词条池。");
  std::string reason;
  EXPECT_FALSE(piece.TryAddAffixFromStone(nullptr, CharacterClass::None, reason));
  EXPECT_EQ(reason, "升级石为空。");
}

TEST_F(StoneTest, GivesEachTraitOnceBeforeAnyAffix) {
  vest.rarity = Rarity::Epic;
  // The vest already brings "Warm", so "Thick" is the one trait left and the outcome doesn't
  // depend on the draw.
  vest.traitBonuses = {&warm};
  stone.traitPool = {&warm, &thick};
  EXPECT_EQ(Use(), "");
  ASSERT_EQ(piece.TraitAffixes().size(), 1u);
  EXPECT_EQ(piece.TraitAffixes()[0].traitDefinition, &thick);
  EXPECT_EQ(piece.TraitAffixes()[0].sourceKind, TraitAffixSourceKind::UpgradeStone);
  // The stone still has its affix pool, but a stone with a trait pool doesn't fall back to it when
  // the traits run out.
  EXPECT_EQ(Use(), "当前已没有可添加的未重复专属词条。");
  std::string reason;
  EXPECT_FALSE(piece.TryAddTraitAffix({&thick}, reason));
  EXPECT_EQ(reason, "不允许重复专属词条：Thick。");
  EXPECT_TRUE(piece.TryRemoveTraitAffix(piece.TraitAffixes()[0].affixId));
  // The trait from the vest's definition remains; removing the added one doesn't touch it.
  EXPECT_EQ(piece.GetAllTraitDefinitions(), std::vector<const CharacterTraitDefinitionSO*>{&warm});
}

TEST_F(StoneTest, QualityScalesTheValue) {
  vest.rarity = Rarity::Legendary;
  // The pool has one affix and the test adds it three times, which needs duplicates allowed.
  pool.allowDuplicateStats = true;
  EXPECT_EQ(Use(), "");
  // The row for the stone's own rarity applies, not the first one. Its bounds are in descending
  // order and still work: a draw of 0 gives 4 * 1.2 = 4.8, rounded to 5, and a draw of 1 gives 4 *
  // 1.5 = 6.
  stone.qualityScales = {{Rarity::Common, 9, 9}, {Rarity::Rare, 1.5f, 1.2f}};
  for (float draw : {0.0f, 1.0f}) {
    Random::Script script({draw});
    EXPECT_EQ(Use(), "");
  }
  std::vector<float> values;
  for (const AffixRuntime& affix : piece.Affixes()) values.push_back(affix.value);
  EXPECT_EQ(values, (std::vector<float>{4, 5, 6}));
  pool.allowDuplicateStats = false;
  EXPECT_EQ(Use(), "当前已没有可添加的未重复词条。");
  pool.allowDuplicateStats = true;
  stone.rarity = Rarity::Common;  // below what the pool has
  EXPECT_EQ(Use(), "没有可用的词条定义。");
}

struct Backpack : IInventoryAccess {
  Backpack() { Provide(); }
  const ItemData* FindItemById(std::string_view itemId) const override {
    return itemId == "St" ? known : nullptr;
  }
  int GetItemCount(const ItemData&) const override { return ores; }
  bool TryConsumeItem(const ItemData&, int count) override {
    // Refuses before taking anything, so a failed call leaves the number of ores unchanged. The
    // stuck flag simulates a failure although enough ores were counted.
    if (stuck || ores < count) return false;
    ores -= count;
    return true;
  }
  const ItemData* known = nullptr;
  int ores = 0;
  bool stuck = false;
};

TEST_F(StoneTest, ForgingTakesOneOreOrNothing) {
  ForgingOreData ore;
  const auto forge = [&](const ForgingOreData* with) {
    std::string reason;
    const bool done = EquipmentForgingService::TryForgeExtraAffixSlot(&piece, with, reason);
    EXPECT_EQ(done, reason.empty());
    return reason;
  };
  EXPECT_EQ(forge(nullptr), "铸造矿石为空。");
  EXPECT_EQ(forge(&ore), "背包服务不存在。");
  Backpack backpack;
  EXPECT_EQ(forge(&ore), "没有可用的铸造矿石。");
  backpack.ores = 3;
  backpack.stuck = true;
  EXPECT_EQ(forge(&ore), "扣除铸造矿石失败。");
  // The slot must not be granted when the ore couldn't be taken.
  EXPECT_FALSE(piece.HasForgedExtraAffixSlot());
  backpack.stuck = false;
  EXPECT_EQ(forge(&ore), "");
  EXPECT_EQ(forge(&ore), "该装备已完成词条槽铸造。");
  // Of 3 ores one is gone: the repeated attempt is refused before it consumes another.
  EXPECT_EQ(backpack.ores, 2);
}

TEST_F(StoneTest, SomeNewPiecesRollATraitOfTheirSlot) {
  stone.traitPool = {&warm, &thick};
  stone.category = UpgradeStoneCategory::ClassSpecific;  // doesn't matter here
  stone.targetClass = CharacterClass::Doctor;
  EquipmentExclusiveTraitRollConfigSO config;
  // The first entry is for another slot and the second has a blank id, so both are passed over.
  // The third is trimmed to "St", the one id that Backpack knows.
  config.entries = {{ItemSubType::Weapon, "other"}, {ItemSubType::Vest, " "}, {ItemSubType::Vest, " St "}};
  Backpack backpack;
  backpack.known = &stone;

  const auto traitsWithDraw = [&](float draw) {
    Random::Script script({draw});
    // Each draw needs a new piece, since a trait from the previous call would block the roll.
    EquipItemRuntime fresh(&vest);
    config.TryRoll(fresh);
    config.TryRoll(fresh);  // a second roll adds nothing
    return fresh.TraitAffixes().size();
  };
  // The roll succeeds at 0.01 and fails at 0.02, so the chance lies between them. A common vest
  // gets nothing even with the lowest draw.
  EXPECT_EQ(traitsWithDraw(0.02f), 0u);
  EXPECT_EQ(traitsWithDraw(0.01f), 1u);
  vest.rarity = Rarity::Common;
  EXPECT_EQ(traitsWithDraw(0), 0u);
}

}  // namespace
