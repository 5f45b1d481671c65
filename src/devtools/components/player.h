#pragma once
#include <optional>
#include <string>

#include "characters/character_stats.h"
#include "engine/core/object.h"

// Unused: a stand-alone hero with stats and a simple level rule. The game has CharacterRuntime.
class Player : public Component {
 public:
  explicit Player(const CharacterStatTemplateSO* characterTemplate) : characterTemplate(characterTemplate) {}

  void AddExperience(int amount);
  void LevelUp();
  void DemoEquipmentSystem() const;
  void DemoBuffSystem() const;
  void AddRandomBuff() {}
  Routine UpdateTemporaryModifiers();  // endless; the owner starts it

  const CharacterStatTemplateSO* characterTemplate;
  std::string characterName = "英雄";
  int level = 1, currentExperience = 0, experienceToNextLevel = 100;
  std::optional<CharacterStats> stats;  // empty without a template

 private:
  void OnCreate() override;
  void OnStart() override;
};
