/*
 * Keeps a hero's experience, level and stats: experience gained is spent on levels, and each level
 * raises the base stats if OnCreate found a template to build them from.
 */
#include "devtools/components/player.h"

#include "characters/character_template.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/text.h"

void Player::OnCreate() {
  if (!characterTemplate) return Log::Error("Player", "CharacterTemplate is not assigned!");
  stats.emplace(*characterTemplate);
  characterName = characterTemplate->characterName;
}

void Player::OnStart() { Log::Info("Player", "=== {} 初始状态 ===", characterName); }

void Player::AddExperience(int amount) {
  currentExperience = SaturatingAdd(currentExperience, amount);
  Log::Info("Player", "获得 {} 经验值，当前: {}/{}", amount, currentExperience, experienceToNextLevel);
  // Leftover experience carries over: 260 gained at the start pays 100 and then 150, ending at
  // level 3 with 10 of 225. A threshold of 0 would never be used up, so it stops the loop.
  while (experienceToNextLevel > 0 && currentExperience >= experienceToNextLevel) {
    // Paid before LevelUp, which raises the threshold.
    currentExperience -= experienceToNextLevel;
    LevelUp();
  }
}

void Player::LevelUp() {
  ++level;
  experienceToNextLevel = ToInt(experienceToNextLevel * 1.5);
  if (stats) {
    stats->maxHealth.baseValue += 20;
    stats->maxMana.baseValue += 10;
    stats->attack.baseValue += 3;
    for (CharacterStat* stat : {&stats->physicalResist, &stats->magicResist, &stats->speed})
      stat->baseValue += 1;
    // Comes after the raises, so that it works with the new maximums.
    stats->Refill();
  }
  Log::Info("Player", "升级！现在是 {} 级", level);
  Log::Info("Player", "下一级需要 {} 经验值", experienceToNextLevel);
}

void Player::DemoEquipmentSystem() const { Log::Info("Player", "\n=== 装备系统演示 ==="); }

void Player::DemoBuffSystem() const { Log::Info("Player", "\n=== Buff系统演示 ==="); }

Routine Player::UpdateTemporaryModifiers() {
  while (stats) {
    stats->UpdateTemporaryModifiers(Clock::Delta());
    co_await NextFrame{};
  }
}
