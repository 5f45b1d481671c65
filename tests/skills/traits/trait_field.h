#pragma once
#include "characters/abilities/basic_attack_trait_context.h"
#include "skills/skill_field.h"

// A running SkillField with a player that carries the traits and knows the plain skill, and one enemy beside
// it.
struct TraitField : SkillField {
  explicit TraitField(std::vector<const CharacterTraitDefinitionSO*> traits)
      : carrier(Player({2, 2}, Knows({}, std::move(traits)))), enemy(Enemy({3, 2})) {
    Begin();
    carrier->Stats().maxMana.baseValue = 100;
    carrier->Stats().currentMana = 50;
  }

  // The enemy hits the carrier; a multiplier above 1 makes the hit critical.
  DamageResult Hurt(float amount, float critMultiplier = 1) {
    return carrier->ReceiveDamage({.baseDamage = amount,
                                   .canCrit = critMultiplier > 1,
                                   .forceCritical = true,
                                   .critMultiplier = critMultiplier,
                                   .sourceRuntime = enemy});
  }
  // The carrier's attack on the enemy, after the before-attack hooks.
  BasicAttackTraitContext Aim(bool ranged = true) {
    BasicAttackTraitContext context;
    context.battleManager = &battle;
    context.attackerUnit = UnitOf(carrier);
    context.targetUnit = UnitOf(enemy);
    context.targetRuntime = enemy;
    context.useRangedShot = ranged;
    carrier->NotifyBeforeBasicAttack(context);
    return context;
  }
  BasicAttackTraitContext Attack(const DamageResult& result) {
    BasicAttackTraitContext context = Aim();
    carrier->NotifyAfterBasicAttack(context, result);
    return context;
  }
  std::shared_ptr<SkillContext> Preview() { return BodyOf(carrier)->BuildPrimarySkillContext(enemy, true); }
  float& Mana() { return carrier->Stats().currentMana; }

  const CharacterPtr carrier, enemy;
};

inline std::vector<float> ModifierValues(const CharacterStat& stat) {
  std::vector<float> values;
  for (const StatModifier& modifier : stat.StatModifiers()) values.push_back(modifier.value);
  return values;
}
