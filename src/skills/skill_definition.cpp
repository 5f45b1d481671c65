#include "skills/skill_definition.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

SkillResolvedData SkillDefinitionSO::ResolveLevel(int requestedLevel, bool useLevelManaCost,
                                                  float manualManaCost) const {
  Unwritten("SkillDefinitionSO::ResolveLevel");
}
int SkillDefinitionSO::GetMaxAvailableLevel() const { Unwritten("SkillDefinitionSO::GetMaxAvailableLevel"); }
bool SkillDefinitionSO::TryGetUpgradeRequirement(int currentLevel, int& requiredCharacterLevel,
                                                 int& costGold) const {
  Unwritten("SkillDefinitionSO::TryGetUpgradeRequirement");
}
const SkillLevelConfig* SkillDefinitionSO::FindBestLevelConfig(int level) const {
  Unwritten("SkillDefinitionSO::FindBestLevelConfig");
}
const SkillLevelConfig* SkillDefinitionSO::FindExactLevelConfig(int level) const {
  Unwritten("SkillDefinitionSO::FindExactLevelConfig");
}
