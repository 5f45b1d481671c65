#include "characters/character_progress.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CharacterProgress::Begin(int level, int experience, int experienceToNextLevel) {
  Unwritten("CharacterProgress::Begin");
}
int CharacterProgress::ResolveEffectiveMaxLevel(IgnoredLevelCaps ignored) const {
  Unwritten("CharacterProgress::ResolveEffectiveMaxLevel");
}
bool CharacterProgress::IsAtEffectiveMaxLevel() const {
  Unwritten("CharacterProgress::IsAtEffectiveMaxLevel");
}
void CharacterProgress::AddExperience(int amount) { Unwritten("CharacterProgress::AddExperience"); }
void CharacterProgress::RefreshForCurrentGamePhase() {
  Unwritten("CharacterProgress::RefreshForCurrentGamePhase");
}
void CharacterProgress::ResetToLevel(int targetLevel, IgnoredLevelCaps ignored) {
  Unwritten("CharacterProgress::ResetToLevel");
}
void CharacterProgress::Restore(int targetLevel, int experience, int experienceToNextLevel, float health,
                                float mana, bool isAlive) {
  Unwritten("CharacterProgress::Restore");
}
int CharacterProgress::GetExpToNextLevel(int level, int fallback, IgnoredLevelCaps ignored) const {
  Unwritten("CharacterProgress::GetExpToNextLevel");
}
void CharacterProgress::LevelUp(IgnoredLevelCaps ignored) { Unwritten("CharacterProgress::LevelUp"); }
void CharacterProgress::ApplyGrowthFromTemplate() { Unwritten("CharacterProgress::ApplyGrowthFromTemplate"); }
float CharacterProgress::Post30Multiplier(StatType type) const {
  Unwritten("CharacterProgress::Post30Multiplier");
}
