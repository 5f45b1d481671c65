#include "support/content.h"

#include <gtest/gtest.h>

#include <set>

#include "characters/characters_scene.h"
#include "characters/enemy_database.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "shell/audio_catalog.h"

namespace {

TEST(Content, LoadsWithoutComplaint) { EXPECT_EQ(Join(LoadContent(), "\n"), ""); }

// Ids in texts, which the loader takes as they are.
TEST(Content, EverySquadFindsItsMembers) {
  LoadContent();
  Scene scene;
  BuildCharacterManagers(scene.Root());
  const EnemyDatabase& database = *EnemyDatabase::Instance();
  ASSERT_FALSE(database.squadCompositions.empty());
  for (const EnemySquadComposition* squad : database.squadCompositions) {
    std::vector<EnemySquadMemberResult> members;
    EXPECT_TRUE(database.TryGenerateSquadMembersByComposition(squad, members)) << squad->name;
    for (const EnemySquadRankRule& rule : squad->rules)
      for (const std::string& id : rule.characterIds) {
        const CharacterStatTemplateSO* enemy = database.GetById(id);
        EXPECT_TRUE(enemy && enemy->enemyRank == rule.rank) << squad->name << " wants " << id;
      }
  }
}

TEST(Content, SkillsSoundAndCanBeLearntToTheEnd) {
  LoadContent();
  std::set<std::string> sounds;
  for (const AudioCatalogSO* catalog : Definitions::All<AudioCatalogSO>())
    for (const auto& entry : catalog->entries) sounds.insert(entry.id);
  for (const SkillDefinitionSO* skill : Definitions::All<SkillDefinitionSO>()) {
    EXPECT_TRUE(skill->castSfxId.empty() || sounds.contains(skill->castSfxId)) << skill->name;
    int characterLevel = 0, gold = 0;
    for (int level = 0; level < skill->GetMaxAvailableLevel() && !skill->levels.empty(); ++level)
      EXPECT_TRUE(skill->TryGetUpgradeRequirement(level, characterLevel, gold)) << skill->name << level;
  }
}

}  // namespace
