#pragma once
#include <array>

#include "basics/character_types.h"

struct StatGrowthConfig;

// Which caps on the level a rebuild ignores.
struct IgnoredLevelCaps {
  bool gamePhase = false;
  bool curve = false;
};

// Level, experience and growth of one character, and its rebuilding at a level.
class CharacterProgress {
 public:
  explicit CharacterProgress(CharacterRuntime& owner) : owner_(owner) {}

  // Stored as given, without growth.
  void Begin(int level, int experience, int experienceToNextLevel);
  int Level() const { return level_; }
  int CurrentExperience() const { return experience_; }
  int ExperienceToNextLevel() const { return experienceToNextLevel_; }
  int ResolveEffectiveMaxLevel(IgnoredLevelCaps ignored = {}) const;
  bool IsAtEffectiveMaxLevel() const;

  void AddExperience(int amount);
  void ClearCurrentExperience() { experience_ = 0; }
  void RefreshForCurrentGamePhase();

  void ResetToLevel(int targetLevel, IgnoredLevelCaps ignored = {});
  void Restore(int targetLevel, int experience, int experienceToNextLevel, float health, float mana,
               bool isAlive);

 private:
  int GetExpToNextLevel(int level, int fallback, IgnoredLevelCaps ignored) const;
  void LevelUp(IgnoredLevelCaps ignored);
  void ApplyGrowthFromTemplate();
  float Post30Multiplier(StatType type) const;

  CharacterRuntime& owner_;
  int level_ = 1;
  int experience_ = 0;
  int experienceToNextLevel_ = 1;
  int initialExperienceToNextLevel_ = 1;
  std::array<float, 15> growthRemainders_{};  // by StatType
};
