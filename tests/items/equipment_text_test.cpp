/*
 * Pins down the exact text shown for bonuses, affixes and traits, above all the rounding, the
 * signs and what replaces missing names.
 */
#include <gtest/gtest.h>

#include "items/equipment/equipment_text.h"

namespace {

using namespace EquipmentTextFormatter;

TEST(EquipmentText, WritesBonusesWithSignAndUnit) {
  // Rates print as percentages even when flat. Other values keep at most two decimals, so 1.239
  // becomes 1.24 and 0.001 becomes 0, and a value rounded to 0 loses its plus sign.
  const struct {
    ItemStatBonus bonus;
    bool forceInteger;
    const char* text;
  } cases[] = {
      {{StatType::Attack, 0.125f, StatModType::Percent}, false, "攻击力 +12.5%"},
      {{StatType::Attack, 0.125f, StatModType::Percent}, true, "攻击力 +12%"},
      {{StatType::CriticalRate, 0.05f, StatModType::Flat}, false, "暴击率 +5%"},
      {{StatType::Defense, -3, StatModType::Flat}, false, "防御力 -3"},
      {{StatType::Defense, 0.4f, StatModType::Flat}, true, "防御力 0"},
      {{StatType::MoveRange, 0.001f, StatModType::Flat}, false, "移动距离 0"},
      {{StatType(99), 1.239f, StatModType::Flat}, false, "未知属性 +1.24"},
  };
  for (const auto& c : cases) EXPECT_EQ(FormatStatBonus(c.bonus, c.forceInteger), c.text);
}

TEST(EquipmentText, WritesAffixesAndTraits) {
  // The reduction counts whole levels: 2.5 prints as -2, and 0.4 comes to none, so the number is
  // left out.
  AffixRuntime level{.value = 2.5f, .affixType = EquipmentAffixType::RequiredLevelReduction};
  EXPECT_EQ(FormatAffix(level), "穿戴等级 -2");
  level.value = 0.4f;
  EXPECT_EQ(FormatAffix(level), "穿戴等级");
  EXPECT_EQ(FormatAffix({.targetStat = StatType::Attack, .value = 14}), "攻击力 +14");

  CharacterTraitDefinitionSO trait;
  trait.name = "Trait_Spark";
  // A blank trait name falls back to the asset's name. The class prefix appears only when the
  // second argument asks for it.
  trait.traitName = " ";
  trait.description = "打中一个，麻倒一片。";
  trait.restrictToClass = true;
  trait.requiredClass = CharacterClass::MagneticTrooper;
  EXPECT_EQ(FormatTrait(&trait, false), "Trait_Spark: 打中一个，麻倒一片。");
  trait.traitName = "跳弹";
  trait.description = "";
  EXPECT_EQ(FormatTrait(&trait, true), "[磁暴兵] 跳弹");
  EXPECT_EQ(FormatTrait(nullptr, true), "无效专属词条");
}

}  // namespace
