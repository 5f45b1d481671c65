/*
 * Follows affixes from the pool to the finished piece: a definition is drawn by weight and rarity,
 * its value is rolled and normalised, and the piece accepts or refuses it by slots, repeated stats
 * and value. Other tests cover copying affixes between pieces, lowering the required level and
 * turning a plain stack into equipment. Pieces are built on a pointer to their data, so each test
 * keeps the data in a local that outlives the piece.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "characters/people.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "items/equipment/upgrade_stone.h"

namespace {

constexpr auto Reduction = EquipmentAffixType::RequiredLevelReduction;

EquipmentData Piece(Rarity rarity, int requiredLevel = 1) {
  EquipmentData piece = PlainPiece("Vest", ItemSubType::Vest, {{StatType::MaxHealth, 5}});
  piece.rarity = rarity;
  piece.requiredLevel = requiredLevel;
  return piece;
}

AffixDefinition Affix(const char* id, StatType stat) {
  return {.affixId = id, .targetStat = stat, .minRarity = Rarity::Common};
}

// Slots grow with rarity, and a legendary piece gets a fifth only above level 40: 40 gives 4 and
// 41 gives 5. Forging adds one more, works once per piece and outlasts ClearAffixes, so a common
// piece goes from 0 to 1.
TEST(Equipment, SlotsFollowRarityAndForging) {
  const struct {
    Rarity rarity;
    int requiredLevel, slots;
  } cases[] = {{Rarity::Common, 50, 0},
               {Rarity::Uncommon, 1, 1},
               {Rarity::Epic, 50, 3},
               {Rarity::Legendary, 40, 4},
               {Rarity::Legendary, 41, 5}};
  for (const auto& c : cases) {
    const EquipmentData data = Piece(c.rarity, c.requiredLevel);
    EquipItemRuntime piece(&data);
    EXPECT_EQ(piece.MaxAffixCount(), c.slots);
    std::string reason;
    EXPECT_TRUE(piece.TryForgeExtraAffixSlot(reason));
    EXPECT_FALSE(piece.TryForgeExtraAffixSlot(reason));
    EXPECT_EQ(reason, "该装备已完成词条槽铸造。");
    piece.ClearAffixes();
    EXPECT_EQ(piece.MaxAffixCount(), c.slots + 1);
  }
}

TEST(Equipment, RefusedAffixesGiveAReason) {
  const EquipmentData data = Piece(Rarity::Epic);
  EquipItemRuntime piece(&data);
  // The steps build on each other. An empty reason means the affix is expected to be accepted, and
  // it also shows that a success wipes the message of the refusal before it. The level reduction
  // names Attack too but does not count as a repeat of that stat; it fills the third and last
  // slot.
  const struct {
    AffixRuntime affix;
    bool repeats;
    const char* reason;
  } steps[] = {
      {{StatType::Attack, 0}, false, "词条数值必须大于 0。"},
      {{StatType::Attack, 2}, false, ""},
      {{StatType::Attack, 3}, false, "不允许重复词条属性：攻击力。"},
      {{StatType::Attack, 3}, true, ""},
      {{StatType::Attack, 1, {}, 1, "", Reduction}, false, ""},
      {{StatType::MaxMana, 1}, false, "词条槽已满，最大数量：3。"},
  };
  std::string reason;
  for (const auto& step : steps) {
    EXPECT_EQ(piece.TryAddAffix(step.affix, reason, step.repeats), !*step.reason);
    EXPECT_EQ(reason, step.reason);
  }
  // Frees a slot first, as otherwise the second level reduction would be refused for lack of room
  // and not for being a repeat.
  EXPECT_TRUE(piece.TryRemoveAffix(piece.Affixes()[1].affixId));
  EXPECT_FALSE(piece.TryAddAffix({StatType::Attack, 1, {}, 1, "", Reduction}, reason));
  EXPECT_EQ(reason, "同一件装备不能重复拥有减穿戴等级词条。");

  const ItemData rock;
  EXPECT_FALSE(EquipItemRuntime(&rock).TryAddAffix({StatType::Attack, 2}, reason));
  EXPECT_EQ(reason, "装备数据为空。");
}

// An upgrade stone may have given a stat twice: neither a save nor an offer may lose the second.
TEST(Equipment, CopiesKeepRepeatedStats) {
  const EquipmentData data = Piece(Rarity::Rare);
  EquipItemRuntime piece(&data), copy(&data);
  std::string reason;
  piece.TryAddAffix({StatType::Attack, 2, {}, 1, "same"}, reason);
  piece.TryAddAffix({StatType::Attack, 3, {}, 1, "same"}, reason, true);
  copy.TryAddAffix({StatType::MaxMana, 3}, reason);
  // Copying replaces what was there: the mana affix goes, and the three bonuses are the vest's own
  // health and the two attacks.
  copy.ApplyCopiedAffixes(piece.Affixes(), piece.TraitAffixes(), true);
  EXPECT_EQ(copy.GetAllBonuses().size(), 3u);
  // The arguments are the piece's own lists, so they have to be copied before the old affixes are
  // cleared, or nothing would be left.
  copy.ApplyCopiedAffixes(copy.Affixes(), copy.TraitAffixes(), true);
  ASSERT_EQ(copy.Affixes().size(), 2u);

  Log::Capture log;
  // Without the flag the copy logs two warnings but still keeps the repeated stat: one affix can
  // be removed and the one worth 2 remains.
  copy.ApplyCopiedAffixes(piece.Affixes(), {}, false);
  EXPECT_EQ(log.Count(Log::Level::Warning), 2);
  EXPECT_TRUE(copy.TryRemoveAffix("same"));  // the later one
  EXPECT_EQ(copy.Affixes().front().value, 2);
  EXPECT_FALSE(copy.TryRemoveAffix(" "));
  EXPECT_FALSE(copy.TryRemoveAffix(StatType::MaxMana));
}

TEST(Equipment, AffixesLowerTheRequiredLevel) {
  const EquipmentData data = Piece(Rarity::Rare, 3);
  EquipItemRuntime piece(&data);
  std::string reason;
  // Only the whole 2 of 2.5 counts. The argument of GetEffectiveRequiredLevel is added to the
  // base, so 4 gives 3 + 4 - 2 = 5, and the result never drops below 1.
  piece.TryAddAffix({StatType::Attack, 2.5f, {}, 1, "", Reduction}, reason);
  EXPECT_EQ(piece.RequiredLevelReduction(), 2);
  EXPECT_EQ(piece.GetEffectiveRequiredLevel(0), 1);
  EXPECT_EQ(piece.GetEffectiveRequiredLevel(4), 5);
  EXPECT_EQ(piece.GetEffectiveRequiredLevel(-9), 1);
  // The affix carries a target stat but grants none of it, so the only bonus left is the vest's
  // own health.
  EXPECT_FALSE(piece.Affixes().front().ToStatBonus());
  EXPECT_EQ(piece.GetAllBonuses().size(), 1u);
}

TEST(Equipment, ConvertsFromAPlainStack) {
  const EquipmentData data = Piece(Rarity::Rare);
  const ItemPtr plain = Owned(data, 1);
  plain->SetLocked(true);
  plain->SetRotated(true);
  // Lock and rotation carry over to the new piece. A stack that already is equipment comes back as
  // the same object, so no second copy of it arises.
  const EquipItemPtr piece = EquipItemRuntime::From(plain);
  ASSERT_TRUE(piece);
  EXPECT_TRUE(piece->IsLocked() && piece->Rotated());
  EXPECT_EQ(EquipItemRuntime::From(piece), piece);
  const ItemData rock;
  EXPECT_EQ(EquipItemRuntime::From(Owned(rock, 1)), nullptr);
  EXPECT_EQ(EquipItemRuntime::From(nullptr), nullptr);
}

TEST(Affix, ValuesStayWithinTheirRange) {
  const auto flat = StatModType::Flat, percent = StatModType::Percent;
  // Reversed limits are swapped. Rates and percentages may be written in points or as fractions,
  // and the whole range decides which: 0.5 to 200 is read as points, so 0.5 means half a percent,
  // while 1 to 1 stays a full 1.
  const struct {
    StatType stat;
    StatModType modType;
    float min, max, low, high;
  } cases[] = {{StatType::Attack, flat, 5, 1, 1, 5},
               {StatType::Attack, percent, 5, 10, 0.05f, 0.1f},
               {StatType::Attack, percent, 0.05f, 0.1f, 0.05f, 0.1f},
               {StatType::DodgeRate, flat, 0.5f, 200, 0, 2},  // 0.5 % rounds to the even 0
               {StatType::CriticalRate, flat, 1, 1, 1, 1}};
  for (const auto& c : cases) {
    const AffixDefinition definition{
        .targetStat = c.stat, .modType = c.modType, .minValue = c.min, .maxValue = c.max};
    for (const auto& [draw, value] : {std::pair(0.0f, c.low), std::pair(1.0f, c.high)}) {
      // Scripted draws of 0 and 1 hit both ends of the range, which random ones would rarely do.
      Random::Script script({draw});
      EXPECT_FLOAT_EQ(AffixPoolSO::RollValue(definition), value);
    }
  }
  // A rolled value never ends at zero, which TryAddAffix would refuse: the least is 1 for flat
  // values and 0.01 for percentages.
  AffixDefinition tiny{.maxValue = 1};
  EXPECT_EQ(EquipItemRuntime::NormalizeRolledAffixValue(tiny, 0.4f), 1);
  tiny.modType = percent;
  EXPECT_FLOAT_EQ(EquipItemRuntime::NormalizeRolledAffixValue(tiny, 0), 0.01f);
}

TEST(Affix, DrawsFollowTheWeights) {
  AffixPoolSO pool;
  pool.affixes = {Affix("often", StatType::Attack), Affix("never", StatType::MaxMana),
                  Affix("seldom", StatType::MaxHealth), Affix("elsewhere", StatType::MaxHealth)};
  pool.affixes[0].weight = 3;
  pool.affixes[1].weight = 0;
  pool.affixes[3].allowEquipmentDropRoll = false;
  Random::Seed(3);
  std::map<std::string, int> counts;
  for (int i = 0; i < 4000; ++i)
    ++counts[pool.GetRandomDefinition(Rarity::Common, nullptr, AffixRollContext::EquipmentDrop)->affixId];
  EXPECT_EQ(counts.size(), 2u);
  // Weights 3 and 1 give 4000 * 3 / 4 = 3000. The standard deviation is about 27, so 120 leaves
  // ample room for chance.
  EXPECT_NEAR(counts["often"], 3000, 120);
  // Only the mana affix is left, and its weight is 0, so the draw gives null instead of falling
  // back on it.
  const std::set<StatType> excluded = {StatType::Attack, StatType::MaxHealth};
  EXPECT_EQ(pool.GetRandomDefinition(Rarity::Common, &excluded, AffixRollContext::EquipmentDrop), nullptr);
  pool.affixes[0].maxRarity = Rarity::Rare;
  pool.affixes[2].minRarity = Rarity::Epic;
  for (int i = 0; i < 20; ++i)
    for (const auto& [rarity, id] : {std::pair(Rarity::Common, "often"), {Rarity::Legendary, "seldom"}})
      EXPECT_EQ(pool.GetRandomDefinition(rarity, nullptr, AffixRollContext::EquipmentDrop)->affixId, id);
}

TEST(Affix, NewPiecesRollDistinctStats) {
  AffixPoolSO pool;
  pool.affixes = {Affix("a", StatType::Attack), Affix("b", StatType::MaxMana),
                  Affix("c", StatType::MaxHealth)};
  const EquipmentData data = Piece(Rarity::Legendary);
  Random::Seed(11);
  int half = 0;
  for (int i = 0; i < 400; ++i) {
    // A repeated stat uses up its draw without adding an affix, so these pieces may end up with
    // fewer than 3. The others reach exactly 3: there are four slots but only three stats.
    pool.allowDuplicateStats = i % 2 == 0;  // drawn again, never kept
    EquipItemRuntime piece(&data);
    const int added = piece.RollAffixes(&pool, true, true);
    EXPECT_EQ(added, int(piece.Affixes().size()));
    std::set<StatType> stats;
    for (const AffixRuntime& affix : piece.Affixes()) EXPECT_TRUE(stats.insert(affix.targetStat).second);
    EXPECT_TRUE(added == 3 || pool.allowDuplicateStats);
    // Rolls the same piece again with a random number of affixes, about 2 on average. The first
    // roll must be cleared for this, since its stats would leave nothing new to add.
    half += piece.RollAffixes(&pool, true, false);
  }
  EXPECT_NEAR(half / 400.0, 2, 0.3);

  const EquipmentData plain = Piece(Rarity::Common);
  EquipItemRuntime forged(&plain);
  // A common piece has no slot to roll into until the forged one is restored.
  EXPECT_EQ(forged.RollAffixes(&pool, true, true), 0);
  forged.RestoreForgedExtraAffixSlot(true);
  EXPECT_EQ(forged.RollAffixes(&pool, true, true), 1);
}

}  // namespace
