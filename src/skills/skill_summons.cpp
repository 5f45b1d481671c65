/*
 * Creates summons and counts them for their owner. CreateSummon builds the character from its
 * template and the given figures, and AddSummon then puts it into the battle on the owner's side.
 * Counting and adding use the same owner id, which is what makes a living limit work; both need a
 * BattleManager.
 */
#include "skills/skill_summons.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "engine/core/text.h"

std::string BuildSummonOwnerId(const CharacterRuntime& owner) {
  return fmt::format("SummonOwner:{}", owner.InstanceNumber());
}

int CountLivingSummonsOf(const BattleUnitRuntime& owner) {
  return BattleManager::Require().CountLivingSummons(owner.side, BuildSummonOwnerId(*owner.character));
}

static void AddSummonBonus(CharacterStat& stat, float value, std::string sourceId) {
  // A bonus of about 0 would only leave a modifier without effect.
  if (Approximately(value, 0)) return;
  stat.AddModifier({.value = value, .sourceType = StatModSourceType::Buff, .sourceID = std::move(sourceId)});
}

CharacterPtr CreateSummon(const CharacterStatTemplateSO& summonTemplate, const CharacterPtr& owner,
                          const SummonStats& stats) {
  const CharacterPtr summon = CharacterRuntime::Create(&summonTemplate, summonTemplate.characterName);
  // The level must be set before the health is worked out, because the scale applies to the base
  // health at that level.
  summon->ResetToLevel(std::max(owner->Level(), 1));
  CharacterStats& own = summon->Stats();
  own.attack.baseValue = float(std::max(RoundToInt(stats.attack), 1));
  // With a base health of 200, a scale of 1.5 and a bonus of 50, the summon gets 350.
  const float health = stats.healthBonus + stats.healthScale * own.maxHealth.baseValue;
  own.maxHealth.baseValue = float(std::max(RoundToInt(health), 1));
  // Has to follow the new maximum, or the summon would start with the health of its unscaled
  // template.
  own.Refill();
  AddSummonBonus(own.physicalResist, stats.physicalResistBonus, stats.bonusSourcePrefix + ".PRes");
  AddSummonBonus(own.magicResist, stats.magicResistBonus, stats.bonusSourcePrefix + ".MRes");
  summon->SetBasicAttackDamageType(stats.attackDamageType);
  summon->BindSummonOwner(owner);
  return summon;
}

BattleUnitPtr AddSummon(const CharacterPtr& summon, const BattleUnitPtr& owner) {
  return BattleManager::Require().TryAddSummonUnit(summon, owner->side, BuildSummonOwnerId(*owner->character),
                                                   owner);
}
