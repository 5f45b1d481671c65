/*
 * Multiplies heroes' attack, maximum health and maximum mana by adding permanent percent modifiers
 * under one source id. TakeBack finds them by that id, removes them and returns the factors in the
 * form that Grant takes, so they can be granted again later.
 */
#include "driver/might.h"

#include "characters/player_manager.h"

constexpr const char* MightSource = "Might";

void Might::Grant(const ByHero& factors) {
  for (const auto& [id, factor] : factors) {
    const CharacterPtr hero = PlayerManager::Require().GetRuntimeByCharacterId(id);
    if (!hero) continue;
    // A factor of 3 becomes a modifier of 2. TakeBack starts at 1 and adds the modifiers: 1 + 2 =
    // 3.
    const StatModifier modifier{.value = factor - 1,
                                .type = StatModType::Percent,
                                .duration = StatModDuration::Permanent,
                                .sourceType = StatModSourceType::Talent,
                                .sourceID = MightSource};
    CharacterStats& stats = hero->Stats();
    hero->ApplyPassiveResourceRatioSync([&] {
      for (CharacterStat* stat : {&stats.attack, &stats.maxHealth, &stats.maxMana})
        stat->AddModifier(modifier);
    });
  }
}

Might::ByHero Might::TakeBack() {
  ByHero factors;
  for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList()) {
    // Attack speaks for all three stats, as Grant gives each the same modifier.
    for (const StatModifier& modifier : hero->Stats().attack.StatModifiers())
      if (modifier.sourceID == MightSource)
        factors.try_emplace(hero->CharacterId(), 1).first->second += modifier.value;
    if (factors.contains(hero->CharacterId()))
      hero->ApplyPassiveResourceRatioSync([&] { hero->Stats().RemoveAllModifiersFromSource(MightSource); });
  }
  return factors;
}
