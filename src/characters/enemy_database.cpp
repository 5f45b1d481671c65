#include "characters/enemy_database.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int EnemySquadComposition::GetSquadSize() const { Unwritten("EnemySquadComposition::GetSquadSize"); }
const CharacterStatTemplateSO* EnemyDatabase::GetById(std::string_view characterId) const {
  Unwritten("EnemyDatabase::GetById");
}
const EnemySquadComposition* EnemyDatabase::GetCompositionById(std::string_view id) const {
  Unwritten("EnemyDatabase::GetCompositionById");
}
CharacterPtr EnemyDatabase::CreateRuntime(const CharacterStatTemplateSO* characterTemplate, int level,
                                          bool ignoreLevelCaps) const {
  Unwritten("EnemyDatabase::CreateRuntime");
}
CharacterList EnemyDatabase::CreateRandomRuntimes(int count, bool unique, int level) const {
  Unwritten("EnemyDatabase::CreateRandomRuntimes");
}
bool EnemyDatabase::TryGenerateSquadMembersByCompositionId(std::string_view compositionId,
                                                           std::vector<EnemySquadMemberResult>& members,
                                                           const TemplateList* mapEnemyPool) const {
  Unwritten("EnemyDatabase::TryGenerateSquadMembersByCompositionId");
}
bool EnemyDatabase::TryGenerateSquadMembersByComposition(const EnemySquadComposition* composition,
                                                         std::vector<EnemySquadMemberResult>& members,
                                                         const TemplateList* mapEnemyPool) const {
  Unwritten("EnemyDatabase::TryGenerateSquadMembersByComposition");
}
bool EnemyDatabase::TryGenerateSquadByCompositionId(std::string_view compositionId, TemplateList& templates,
                                                    const TemplateList* mapEnemyPool) const {
  Unwritten("EnemyDatabase::TryGenerateSquadByCompositionId");
}
EnemyDatabase::TemplateList EnemyDatabase::GenerateSquad(int squadSize, const TemplateList* mapEnemyPool,
                                                         bool preferBossComposition) const {
  Unwritten("EnemyDatabase::GenerateSquad");
}
EnemyDatabase::TemplateList EnemyDatabase::CandidatesFor(const EnemySquadRankRule& rule,
                                                         const TemplateList* mapEnemyPool,
                                                         const std::set<std::string>& usedIds) const {
  Unwritten("EnemyDatabase::CandidatesFor");
}
void EnemyDatabase::TryRollVehicle(const EnemySquadRankRule& rule, EnemySquadMemberResult& member) {
  Unwritten("EnemyDatabase::TryRollVehicle");
}
