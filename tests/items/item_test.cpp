/*
 * Exercises item rules with values small enough to work out by hand: drops, unlocks, stacks,
 * auto-lock, collectible levels and charm sets. Camp and Phases offer themselves through Provide()
 * when constructed, so the unlock test can compare answers from before and after a service exists.
 * GameplaySettings keeps what it has loaded between calls, so its tests redirect Files to a
 * temporary folder and call ForgetLoaded whenever the file has to be read again.
 */
#include <gtest/gtest.h>

#include "characters/people.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "items/building_material_data.h"
#include "items/gameplay_settings.h"
#include "items/item_database.h"
#include "support/temp_folder.h"

namespace {

TEST(Item, DropsWhereItsRuleAllows) {
  using enum RandomDropMapRule;
  const struct {
    RandomDropMapRule rule;
    const char* map;
    bool allowed;
  } cases[] = {{AllMaps, "city", true},
               {AllMaps, "", true},
               {IncludeOnlyListedMaps, " PARK ", true},
               {IncludeOnlyListedMaps, "city", false},
               {IncludeOnlyListedMaps, " ", false},
               {ExcludeListedMaps, "park", false},
               {ExcludeListedMaps, "city", true},
               {ExcludeListedMaps, "", true},
               {Disabled, "park", false}};
  ItemData item;
  // Ids match without regard to case or surrounding spaces, so " PARK " finds " Park". The blank
  // entry matches nothing: a blank map is refused by IncludeOnlyListedMaps and passes
  // ExcludeListedMaps.
  item.randomDropMapIds = {" ", " Park"};
  for (const auto& c : cases) {
    item.randomDropMapRule = c.rule;
    EXPECT_EQ(item.IsRandomDropAllowedOnMap(c.map), c.allowed) << NameOf(c.rule) << " " << c.map;
  }
}

struct Camp : IBuildingLevels {
  Camp() { Provide(); }
  int GetCurrentLevel(std::string_view buildingId) const override {
    return buildingId == "B_001" ? level : 0;
  }
  int level = 0;
};
struct Phases : IGameProgress {
  Phases() { Provide(); }
  int CurrentLevelCap() const override { return FirstPhaseLevelCap; }
  bool IsGamePhaseUnlocked(int phase) const override { return phase == 1; }
};

TEST(Item, UnlocksByPhaseAndBuilding) {
  using ItemUnlockUtility::IsUnlocked;
  ItemData item;
  item.requiredGamePhase = 2;
  // With no IGameProgress provided, the phase requirement is not enforced. Once Phases exists,
  // phase 2 is locked, because it unlocks phase 1 alone.
  EXPECT_TRUE(IsUnlocked(&item));
  EXPECT_FALSE(IsUnlocked(nullptr));
  Phases phases;
  EXPECT_FALSE(IsUnlocked(&item));
  // A negative phase means no requirement. Phases itself would answer false for -1.
  item.requiredGamePhase = -1;
  EXPECT_TRUE(IsUnlocked(&item));

  item.requiresBuildingUnlock = true;
  // The flag alone locks nothing; a building id has to be named too.
  EXPECT_TRUE(IsUnlocked(&item));
  item.unlockBuildingId = "B_001";
  item.unlockBuildingLevel = 0;  // counts as 1
  // A missing building service locks the item, the opposite of what a missing progress service
  // does.
  EXPECT_FALSE(IsUnlocked(&item));
  Camp camp;
  // Camp reports level 0 here, still below the 1 that an unlock level of 0 stands for.
  EXPECT_FALSE(IsUnlocked(&item));
  camp.level = 1;
  EXPECT_TRUE(IsUnlocked(&item));
}

TEST(Item, StacksHoldAtLeastOneUnitAndRotate) {
  ItemData pipe;
  pipe.height = 3;
  // The count of -5 is raised to 1. Rotation then swaps the sides, so the 1 by 3 pipe reports
  // width 3 and height 1.
  ItemRuntime stack(&pipe, -5);
  EXPECT_EQ(stack.Count(), 1);
  stack.SetRotated(true);
  EXPECT_EQ(stack.Width(), 3);
  EXPECT_EQ(stack.Height(), 1);
}

struct GameplaySettingsTest : testing::Test {
  // The folder member is constructed before this body runs, so its path already exists.
  GameplaySettingsTest() { Files::SetDataFolder(folder.Path()); }
  ~GameplaySettingsTest() override {
    // This body runs before the folder member is destroyed, so Files stops using the path first.
    // The loaded setting is static and would otherwise carry over into later tests.
    Files::SetDataFolder("");
    GameplaySettings::ForgetLoaded();
  }
  void Store(const char* text) {
    std::string failure;
    ASSERT_TRUE(Files::Write(path, text, failure)) << failure;
    // Without this, the next getter would answer from the value loaded earlier and the new text
    // would go unnoticed.
    GameplaySettings::ForgetLoaded();
  }
  const char* path = "settings/gameplay_settings.json";
  TempFolder folder;
};

TEST_F(GameplaySettingsTest, LegendaryAutoLockFollowsTheSetting) {
  // An earlier test may have loaded a value from elsewhere. With no file in the new folder, the
  // default applies, which is on.
  GameplaySettings::ForgetLoaded();
  ItemData treasure;
  EXPECT_FALSE(ItemRuntime(&treasure, 1).IsLocked());
  treasure.rarity = Rarity::Legendary;
  EXPECT_TRUE(ItemRuntime(&treasure, 1).IsLocked());
  GameplaySettings::SetAutoLockLegendaryItems(true);
  EXPECT_FALSE(Files::Exists(path));  // not written until it changes

  GameplaySettings::SetAutoLockLegendaryItems(false);
  // Forces the next lock decision to come from the written file rather than from memory.
  GameplaySettings::ForgetLoaded();
  EXPECT_FALSE(ItemRuntime(&treasure, 1).IsLocked());
  std::string text, failure;
  EXPECT_TRUE(Files::Read(path, text, failure));
  EXPECT_EQ(text, R"({"autoLockLegendaryItems":false})");
}

TEST_F(GameplaySettingsTest, DamagedFilesEnableAutoLock) {
  // Valid JSON without the key leaves the default of true.
  Store("{}");
  EXPECT_TRUE(GameplaySettings::AutoLockLegendaryItems());
  // The three leading bytes are the UTF-8 byte order mark. The false after it must still be read,
  // which shows that the mark doesn't make parsing fail.
  Store("\xEF\xBB\xBF{\"autoLockLegendaryItems\": false}");
  EXPECT_FALSE(GameplaySettings::AutoLockLegendaryItems());
  Store("nonsense");
  Log::Capture log;
  EXPECT_TRUE(GameplaySettings::AutoLockLegendaryItems());
  // The second call must not try to load again: the failed load is remembered together with its
  // default, so the warning count stays at 1.
  EXPECT_TRUE(GameplaySettings::AutoLockLegendaryItems());
  EXPECT_EQ(log.Count(Log::Level::Warning), 1);
  EXPECT_TRUE(log.Contains("[GameplaySettings] Failed to load gameplay settings: "));
}

TEST(Material, ReportsItsContributionPerKind) {
  MaterialItemData scrap;
  // Adding up both Iron entries would give 1, but 2 is expected, so the negative one doesn't
  // reduce the result. None yields 0 even though an entry lists 5 for it.
  scrap.contributions = {{MaterialKind::Iron, 2}, {MaterialKind::Iron, -1}, {MaterialKind::None, 5}};
  EXPECT_EQ(scrap.GetContribution(MaterialKind::Iron), 2);
  EXPECT_EQ(scrap.GetContribution(MaterialKind::Wood), 0);
  EXPECT_EQ(scrap.GetContribution(MaterialKind::None), 0);
}

TEST(Collectible, GivesTheEffectsOfItsLevelAlone) {
  using enum CollectibleEffectType;
  BuildingMaterialItemData clock;
  clock.collectibleEffects = {{BagLevelBonus, 1}, {BagLevelBonus, 0, 0.5f}};  // the second has no value
  std::vector<CollectibleEffectEntry> effects;
  // The effects are already filled in, but without isCollectible there are no levels at all.
  EXPECT_EQ(clock.GetCollectibleMaxLevel(), 0);
  EXPECT_FALSE(clock.TryGetCollectibleEffects(1, effects));

  clock.isCollectible = true;
  EXPECT_EQ(clock.GetCollectibleMaxLevel(), 1);
  EXPECT_TRUE(clock.TryGetCollectibleEffects(1, effects));
  EXPECT_EQ(effects.size(), 1u);
  EXPECT_FALSE(clock.TryGetCollectibleEffects(2, effects));

  // Level 2 has a usable percentage, while the level 3 entry leaves it out, so the maximum is 2.
  // Level 1 has no entry here and still comes from collectibleEffects.
  clock.collectibleLevelEffects = {{2, {{BattleExpPercent, 3, 0.1f}}}, {3, {{BattleExpPercent, 3}}}};
  EXPECT_EQ(clock.GetCollectibleMaxLevel(), 2);
  EXPECT_TRUE(clock.TryGetCollectibleEffects(1, effects));
  EXPECT_TRUE(clock.TryGetCollectibleEffects(2, effects));
  EXPECT_EQ(effects.front().effectType, BattleExpPercent);
  // The maximum stops at 3 although this entry says 7. Level 3 then still fails, because its own
  // entry has no value and no other level fills in for it.
  clock.collectibleLevelEffects.push_back({7, {{BattleExpPercent, 0, 1}}});
  EXPECT_EQ(clock.GetCollectibleMaxLevel(), 3);
  EXPECT_FALSE(clock.TryGetCollectibleEffects(3, effects));
}

TEST(Charm, SetsCountShapesAndAddUpTheirTiers) {
  using namespace CharacterCharmService;
  using enum CharacterCharmSlot;
  CharacterCharmSetSO watch, range;
  // Tiers add up: a set with three pieces gets those for 2 and for 3. The tier for 0 pieces never
  // applies, and a negative bonus counts as nothing.
  watch.tiers = {{.requiredPieces = 2, .finalDamageReduction = 0.6f, .summonAttackPercentBonus = 0.1f},
                 {.requiredPieces = 3, .finalDamageReduction = 0.7f, .criticalRateCapBonus = -1},
                 {.requiredPieces = 4, .criticalRateCapBonus = 1},
                 {.requiredPieces = 0, .criticalRateCapBonus = 1}};
  range.tiers = {{.requiredPieces = 1, .criticalRateCapBonus = 0.5f, .summonAttackPercentBonus = 0.2f}};
  const auto circle = PlainCharm(Circle, {}, &watch), square = PlainCharm(Square, {}, &watch),
             star = PlainCharm(Star, {}, &watch), other = PlainCharm(Hexagon, {}, &range),
             single = PlainCharm(Diamond, {});

  std::vector<ItemPtr> worn = {Owned(circle, 1), Owned(circle, 1), nullptr, Owned(single, 1)};
  // Two circles are one shape and count once; the empty slot and the charm without a set are
  // skipped. One piece is below the first tier of watch, so the reduction is 0.
  EXPECT_EQ(CountSets(worn), (SetCounts{{&watch, 1}}));
  EXPECT_EQ(GetCumulativeFinalDamageReduction(worn), 0);
  worn.push_back(Owned(square, 1));
  EXPECT_FLOAT_EQ(GetCumulativeFinalDamageReduction(worn), 0.6f);
  worn.push_back(Owned(star, 1));
  worn.push_back(Owned(other, 1));
  EXPECT_EQ(CountSets(worn), (SetCounts{{&watch, 3}, {&range, 1}}));
  // Three shapes reach two tiers: 0.6 + 0.7 = 1.3, capped at 1.
  EXPECT_EQ(GetCumulativeFinalDamageReduction(worn), 1);
  // Only the 0.5 of range counts. Adding the -1 of the second watch tier would give -0.5, and the
  // tier for four pieces isn't reached.
  EXPECT_FLOAT_EQ(GetCumulativeCriticalRateCapBonus(worn), 0.5f);
  EXPECT_FLOAT_EQ(GetCumulativeSummonBonuses(worn).attackPercentBonus, 0.3f);
}

}  // namespace
