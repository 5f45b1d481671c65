/*
 * Loads the game's content and checks rules that span several definitions: ids kept as plain
 * strings, the balance between lands, starting gold, texts and pictures. Tests that need the enemy
 * database first build the character managers in a scene; the others query Definitions directly.
 * Each test loads the content itself and so doesn't depend on another having run. Loops go on
 * after a failed expectation, so one run can report several offenders.
 */
#include "support/content.h"

#include <gtest/gtest.h>

#include <set>

#include "basics/game_progress.h"
#include "basics/resources.h"
#include "characters/characters_scene.h"
#include "characters/enemy_database.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/data/strings.h"
#include "items/equipment/equipment_text.h"
#include "items/equipment/upgrade_stone.h"
#include "items/item_database.h"
#include "items/item_description.h"
#include "kit/sound/audio_catalog.h"
#include "map/map_action_rule.h"

namespace {

// Joining the errors makes a failure print their full text instead of just their number.
TEST(Content, LoadsWithoutErrors) { EXPECT_EQ(Join(LoadContent(), "\n"), ""); }

// These ids are plain strings, which the loader doesn't check.
TEST(Content, EverySquadFindsItsMembers) {
  LoadContent();
  Scene scene;
  BuildCharacterManagers(scene.Root());
  const EnemyDatabase& database = *EnemyDatabase::Instance();
  // Without squads the loop below would pass without having checked anything.
  ASSERT_FALSE(database.squadCompositions.empty());
  for (const EnemySquadComposition* squad : database.squadCompositions) {
    std::vector<EnemySquadMemberResult> members;
    EXPECT_TRUE(database.TryGenerateSquadMembersByComposition(squad, members)) << squad->name;
    for (const EnemySquadRankRule& rule : squad->rules)
      for (const std::string& id : rule.characterIds) {
        const CharacterStatTemplateSO* enemy = database.GetById(id);
        // Finding the id isn't enough, as the character must also have the rank its rule stands
        // for. The test for null comes first so that an unknown id is reported, not dereferenced.
        EXPECT_TRUE(enemy && enemy->enemyRank == rule.rank) << squad->name << " wants " << id;
      }
  }
}

// An enemy's experience doesn't grow with its level, so a hard land must not reuse the first phase's squads.
TEST(Content, SecondPhaseLandsPayNoLessExperienceThanTheCity) {
  LoadContent();
  Scene scene;
  BuildCharacterManagers(scene.Root());
  // Averages over the rule's fights, weighted by how often a squad is met: two fights worth 30 and
  // one worth 60 give (60 + 60) / 3 = 40. The division drops the fraction, and std::max keeps a
  // rule without fights from dividing by zero.
  const auto experiencePerFight = [](const MapActionRuleSO& rule) {
    int experience = 0, fights = 0;
    for (const MapEnemySquadQuota& quota : rule.squadQuotas) {
      EnemyDatabase::TemplateList squad;
      EXPECT_TRUE(EnemyDatabase::Require().TryGenerateSquadByCompositionId(quota.squadId, squad));
      for (const CharacterStatTemplateSO* enemy : squad) experience += quota.Count() * enemy->enemyRewardExp;
      fights += quota.Count();
    }
    return experience / std::max(fights, 1);
  };
  const int city = experiencePerFight(*Definitions::Find<MapActionRuleSO>("Rule_City"));
  for (const MapActionRuleSO* rule : Definitions::All<MapActionRuleSO>()) {
    // Lands whose lowest enemy level is within the cap belong to the first phase and may pay less
    // than the city.
    if (rule->MinEnemyLevel() <= IGameProgress::FirstPhaseLevelCap) continue;
    EXPECT_GE(experiencePerFight(*rule), city) << rule->name;
  }
}

TEST(Content, SkillsHaveSoundsAndCanReachTheirLastLevel) {
  LoadContent();
  // Holds the ids of all catalogs, because a skill names its sound but not the catalog that has
  // it.
  std::set<std::string> sounds;
  for (const AudioCatalogSO* catalog : Definitions::All<AudioCatalogSO>())
    for (const auto& entry : catalog->entries) sounds.insert(entry.id);
  for (const SkillDefinitionSO* skill : Definitions::All<SkillDefinitionSO>()) {
    EXPECT_TRUE(skill->castSfxId.empty() || sounds.contains(skill->castSfxId)) << skill->name;
    int characterLevel = 0, gold = 0;
    // Asks at each level below the highest: with a maximum of 5, at levels 0 to 4. A skill without
    // levels is passed over.
    for (int level = 0; level < skill->GetMaxAvailableLevel() && !skill->levels.empty(); ++level)
      EXPECT_TRUE(skill->TryGetUpgradeRequirement(level, characterLevel, gold)) << skill->name << level;
  }
}

TEST(Content, EveryItemHasItsTextsAndItsPicture) {
  LoadContent();
  EXPECT_EQ(Join(Strings::Load(Files::Asset("strings")), "\n"), "");
  const auto* database = Definitions::Find<ItemDatabaseSO>("ItemDatabase");
  ASSERT_TRUE(database);
  // Ignores case, so "Ring" and "ring" count as one id and the second insertion fails as a
  // duplicate.
  std::set<std::string, LessIgnoreCase> ids;
  for (const ItemData* item : database->items) {
    EXPECT_TRUE(ids.insert(item->itemID).second) << item->itemID;
    EXPECT_TRUE(Strings::Find("Items", item->itemNameKey)) << item->itemID;
    EXPECT_TRUE(Strings::Find("Items", item->descriptionKey)) << item->itemID;
    EXPECT_TRUE(item->itemIcon) << item->itemID;
    std::vector<std::string> figures;  // that its text must name
    // A contribution of 2 must stand in the text as "2份" directly followed by the display name of
    // its kind.
    if (const auto* material = dynamic_cast<const MaterialItemData*>(item))
      for (const auto& [kind, amount] : material->contributions)
        figures.push_back(std::to_string(amount) + "份" + MaterialKindDisplayName(kind));
    if (const ReagentItemData* reagent = AsFinishedReagent(item))
      figures.push_back(EquipmentTextFormatter::FormatBonusValue(reagent->statBonus));
    for (const std::string& figure : figures)
      EXPECT_NE(ItemDescription(*item).find(figure), std::string::npos) << item->itemID << figure;
  }
  // Unlisted items can't be looked up, including the characters' starting weapons.
  for (const ItemData* item : Definitions::All<ItemData>())
    EXPECT_TRUE(ids.contains(item->itemID) || item->randomDropMapRule == RandomDropMapRule::Disabled)
        << item->itemID;
}

// Checks string ids and empty pools.
TEST(Content, StonesHaveValidPools) {
  LoadContent();
  const auto* exclusive =
      Definitions::Find<EquipmentExclusiveTraitRollConfigSO>("EquipmentExclusiveTraitRollConfig");
  ASSERT_TRUE(exclusive);
  for (const EquipmentExclusiveTraitRollEntry& entry : exclusive->entries) {
    // The entry's item id is looked up as a definition's name, so the two must agree.
    const auto* stone = Definitions::Find<UpgradeStoneData>(entry.sourceStoneItemId);
    EXPECT_TRUE(stone && !stone->traitPool.empty()) << entry.sourceStoneItemId;
  }
  // Either pool is enough, but an affix pool must yield something for this stone's own rarity, not
  // merely exist.
  for (const UpgradeStoneData* stone : Definitions::All<UpgradeStoneData>())
    EXPECT_TRUE(!stone->traitPool.empty() ||
                (stone->affixPool && stone->affixPool->GetRandomDefinition(stone->rarity, nullptr,
                                                                           AffixRollContext::UpgradeStone)))
        << stone->name;
}

TEST(Content, ANewPlayerCanPayTheFirstHeroAndTheFirstStone) {
  LoadContent();
  // Written down here, not read from the content, so a changed price must be entered by hand.
  constexpr int StonePrice = 100;
  const auto* purse = Definitions::Find<ResourceConfigSO>("ResourceConfig");
  ASSERT_TRUE(purse);
  ResourceRule gold;
  EXPECT_TRUE(purse->TryGetRule(ResourceType::Gold, gold));
  const CharacterStatTemplateSO* first = nullptr;
  // The lowest sort order wins; on a tie the strict comparison keeps the one met first.
  for (const CharacterStatTemplateSO* person : Definitions::All<CharacterStatTemplateSO>())
    if (person->isRecruitable && (!first || person->recruitSortOrder < first->recruitSortOrder))
      first = person;
  ASSERT_TRUE(first);
  // A required building would be a further condition, which the sum of gold below doesn't cover.
  EXPECT_TRUE(first->recruitRequiredBuildingId.empty());
  EXPECT_GE(gold.initialValue, first->recruitCostGold + StonePrice);
}

}  // namespace
