/*
 * Fills the placeholders of a skill's description template with its resolved numbers and the
 * character's stats. Format works out what each stat contributes, pairs the tokens with their
 * texts, then replaces them one by one in a copy of the template. A placeholder that isn't in the
 * list stays in the text as written.
 */
#include "characters/abilities/skill_description_formatter.h"

#include <algorithm>
#include <utility>

#include "characters/character_runtime.h"
#include "engine/core/text.h"

static constexpr const char* FallbackTemplate =
    "{skillName}\n消耗能量{manaCost}，冷却时间{cooldown}s。\n"
    "基础值{baseDamage}，攻击系数{attackRatioPct}，学识系数{intelligenceRatioPct}。";

std::string SkillDescriptionFormatter::Format(const SkillDefinitionSO* skill, const CharacterRuntime* runtime,
                                              const SkillResolvedData& data) {
  if (!skill) return {};
  const auto number = [](float value) { return FormatNumber(value, "0.##"); };
  // Ratios are fractions: 1.25 is shown as 125%.
  const auto percent = [&](float value) { return number(value * 100) + "%"; };
  // Without a character both stats count as 0, so the estimated total is just the base damage.
  const float attack = runtime ? runtime->Stats().attack.GetValue() : 0;
  const float intelligence = runtime ? runtime->Stats().intelligence.GetValue() : 0;
  const float fromAttack = attack * data.attackRatio;
  const float fromIntelligence = intelligence * data.intelligenceRatio;

  // The closing brace is part of each token, so {attackRatio} doesn't match inside
  // {attackRatioPct}. For base 10, attack 50 at ratio 1 and intelligence 20 at ratio 0.5 the
  // estimated total is 70, without the multipliers of a cast.
  const std::pair<const char*, std::string> tokens[] = {
      {"{skillId}", skill->skillId},
      {"{skillName}", skill->skillName},
      {"{skillLevel}", std::to_string(std::max(data.skillLevel, 1))},
      {"{manaCost}", number(data.manaCost)},
      {"{cooldown}", number(data.cooldown)},
      {"{windupTime}", number(data.windupTime)},
      {"{castTime}", number(data.castTime)},
      {"{recoverTime}", number(data.recoverTime)},
      {"{baseDamage}", number(data.baseDamage)},
      {"{attackRatio}", number(data.attackRatio)},
      {"{intelligenceRatio}", number(data.intelligenceRatio)},
      {"{summonHealthScale}", number(data.summonHealthScale)},
      {"{fortifyDuration}", number(data.fortifyDuration)},
      {"{fortifyPhysicalResistBonus}", number(data.fortifyPhysicalResistBonus)},
      {"{fortifyMagicResistBonus}", number(data.fortifyMagicResistBonus)},
      {"{attackRatioPct}", percent(data.attackRatio)},
      {"{intelligenceRatioPct}", percent(data.intelligenceRatio)},
      {"{summonHealthScalePct}", percent(data.summonHealthScale)},
      {"{currentAttack}", number(attack)},
      {"{currentIntelligence}", number(intelligence)},
      {"{attackContribution}", number(fromAttack)},
      {"{intelligenceContribution}", number(fromIntelligence)},
      {"{estimatedTotal}", number(data.baseDamage + fromAttack + fromIntelligence)},
  };
  std::string text = IsBlank(skill->descriptionTemplate) ? FallbackTemplate : skill->descriptionTemplate;
  // Replacement runs in list order, so a later token inside the skill's name is filled in too.
  for (const auto& [token, value] : tokens) text = Replace(std::move(text), token, value);
  return text;
}
