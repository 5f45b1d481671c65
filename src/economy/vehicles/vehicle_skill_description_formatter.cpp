/*
 * Turns a vehicle definition into display text by collecting lines and joining them with newlines.
 * The level is clamped once and then shared by the queries for bonuses and skills, and the bonuses
 * of the chosen variant come last. A skill whose value is zero or less at this level yields no
 * line. If no line remains, a fixed fallback text is returned.
 */
#include "economy/vehicles/vehicle_skill_description_formatter.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/text.h"
#include "items/equipment/equipment_text.h"

namespace VehicleSkillDescriptionFormatter {
namespace {

using Lines = std::vector<std::string>;

// A bonus whose text is blank is dropped, so that it leaves no empty line in the result.
void AppendBonuses(Lines& lines, const std::vector<ItemStatBonus>& bonuses) {
  for (const ItemStatBonus& bonus : bonuses)
    if (std::string text = EquipmentTextFormatter::FormatStatBonus(bonus); !IsBlank(text))
      lines.push_back(std::move(text));
}

void AppendSkills(Lines& lines, const VehicleDefinitionSO& vehicle, std::string_view variantId, int level) {
  if (const float health = vehicle.GetHealthRegenEvery3SecondsForLevel(level); health > 0)
    lines.push_back(fmt::format("每3秒恢复生命 +{}", RoundToInt(health)));
  if (const float mana = vehicle.GetManaRegenEvery3SecondsForLevel(level); mana > 0)
    lines.push_back(fmt::format("每3秒恢复能量 +{}", RoundToInt(mana)));
  // Chances are fractions and shown as percentages: 0.25 becomes 25.
  if (const float chance = vehicle.GetPrimarySkillRefreshChanceForLevel(level); chance > 0)
    lines.push_back(fmt::format("施放主动技能后{}%概率刷新主动技能", RoundToInt(chance * 100)));
  if (const float seconds = vehicle.GetPrimarySkillStunDurationForLevel(level); seconds > 0)
    lines.push_back(fmt::format("主动技能附带眩晕 {}秒", FormatNumber(seconds, "0.#")));
  // Needs both a chance and a duration, as one without the other has no effect to describe.
  const float stunChance = vehicle.GetRetaliateStunChanceForLevel(level);
  if (const float seconds = vehicle.GetRetaliateStunDurationForLevel(level); stunChance > 0 && seconds > 0)
    lines.push_back(fmt::format("被攻击时{}%概率眩晕攻击者 {}秒", RoundToInt(stunChance * 100),
                                FormatNumber(seconds, "0.#")));
  // Leaves the function, so a skill that doesn't depend on a cataclysm must be added above this
  // line.
  if (vehicle.GetCataclysmType(variantId) == CataclysmType::None) return;  // nothing to stack
  if (const int stacks = vehicle.GetBattleStartCataclysmStackCountForLevel(level); stacks > 0)
    lines.push_back(fmt::format("开局施加对应灾厄叠层 {}层", stacks));
  if (const int stacks = vehicle.GetPeriodicCataclysmStackCountEvery2SecondsForLevel(level); stacks > 0)
    lines.push_back(fmt::format("每2秒施加对应灾厄叠层 {}层", stacks));
}

}  // namespace

std::string Build(const VehicleDefinitionSO* definition, std::string_view variantId, int vehicleLevel) {
  Lines lines;
  if (definition) {
    const int level = VehicleDefinitionSO::ClampLevel(vehicleLevel);
    AppendBonuses(lines, definition->GetStatBonusesForLevel(level));
    AppendSkills(lines, *definition, variantId, level);
    // An id without an entry adds nothing; the lines collected so far stay.
    if (const VehicleVariantEntry* variant = definition->GetVariant(variantId))
      AppendBonuses(lines, variant->extraStatBonuses);
  }
  return lines.empty() ? "无额外技能" : Join(lines, "\n");
}

std::string Build(const VehicleRuntime* runtime, const VehicleDefinitionSO* definition) {
  return runtime ? Build(definition, runtime->variantId, runtime->level) : Build(definition, {}, 1);
}

}  // namespace VehicleSkillDescriptionFormatter
