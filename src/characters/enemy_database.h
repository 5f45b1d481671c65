#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "characters/character_template.h"
#include "engine/core/object.h"
#include "engine/core/text.h"

// Some members of one rank in a squad.
struct EnemySquadRankRule {
  EnemyRank rank = EnemyRank::Normal;
  int count = 1;
  std::vector<std::string> characterIds;  // to choose from, in place of the map's enemies
  bool unique = true;                     // no template twice, across the unique rules of a squad
  std::vector<const VehicleDefinitionSO*> vehicleCandidates;
  std::vector<CataclysmType> vehicleCataclysmTypes;  // empty: any
  int minVehicleLevel = 1;
  int maxVehicleLevel = 1;

  FIELDS(rank, count, characterIds, unique, vehicleCandidates, vehicleCataclysmTypes, minVehicleLevel,
         maxVehicleLevel)
};

struct EnemySquadComposition : Definition {
  std::string compositionId = "squad_default";
  std::string compositionName = "Composition";
  int selectionWeight = 1;
  std::vector<EnemySquadRankRule> rules;

  int GetSquadSize() const;

  FIELDS(compositionId, compositionName, selectionWeight, rules)
};

struct EnemySquadMemberResult {
  const CharacterStatTemplateSO* characterTemplate = nullptr;
  const VehicleDefinitionSO* vehicle = nullptr;
  std::string vehicleVariantId;
  int vehicleLevel = 1;

  bool HasVehicle() const { return vehicle != nullptr; }
};

// All enemy templates and squad compositions.
class EnemyDatabase : public Singleton<EnemyDatabase> {
 public:
  using TemplateList = std::vector<const CharacterStatTemplateSO*>;

  // Filled by the scene.
  TemplateList enemies;
  std::vector<const EnemySquadComposition*> squadCompositions;

  const CharacterStatTemplateSO* GetById(std::string_view characterId) const;
  const EnemySquadComposition* GetCompositionById(std::string_view id) const;  // or by its name
  const CharacterStatTemplateSO* GetRandomTemplate() const;  // uniform; null without enemies

  CharacterPtr CreateRuntime(const CharacterStatTemplateSO* characterTemplate, int level,
                             bool ignoreLevelCaps = false) const;
  CharacterList CreateRandomRuntimes(int count, bool unique, int level) const;

  // A null pool means all enemies. The output is valid only when the result is true.
  bool TryGenerateSquadMembersByCompositionId(std::string_view compositionId,
                                              std::vector<EnemySquadMemberResult>& members,
                                              const TemplateList* mapEnemyPool = nullptr) const;
  bool TryGenerateSquadMembersByComposition(const EnemySquadComposition* composition,
                                            std::vector<EnemySquadMemberResult>& members,
                                            const TemplateList* mapEnemyPool = nullptr) const;
  bool TryGenerateSquadByCompositionId(std::string_view compositionId, TemplateList& templates,
                                       const TemplateList* mapEnemyPool = nullptr) const;
  bool TryGenerateSquadByComposition(const EnemySquadComposition* composition, TemplateList& templates,
                                     const TemplateList* mapEnemyPool = nullptr) const;
  // Possibly shorter than asked for.
  TemplateList GenerateSquad(int squadSize, const TemplateList* mapEnemyPool,
                             bool preferBossComposition) const;

 private:
  using UsedIds = std::set<std::string, LessIgnoreCase>;
  TemplateList CandidatesFor(const EnemySquadRankRule& rule, const TemplateList* mapEnemyPool,
                             const UsedIds& usedIds) const;
  static void TryRollVehicle(const EnemySquadRankRule& rule, EnemySquadMemberResult& member);
};
