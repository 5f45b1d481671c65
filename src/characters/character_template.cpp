#include "characters/character_template.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int ExperienceCurveSO::GetExpToNextLevel(int level) const {
  Unwritten("ExperienceCurveSO::GetExpToNextLevel");
}
SkillResolvedData PrimarySkillConfig::Resolve(int skillLevel) const {
  Unwritten("PrimarySkillConfig::Resolve");
}
float CharacterStatTemplateSO::GetBaseValue(StatType type) const {
  Unwritten("CharacterStatTemplateSO::GetBaseValue");
}
