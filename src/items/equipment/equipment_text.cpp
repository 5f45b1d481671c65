/*
 * Turns stats, bonuses, affixes and traits into display text. FormatAffix passes an affix that
 * converts to a stat bonus on to FormatStatBonus, which joins the name from GetStatDisplayName to
 * the signed number from FormatBonusValue. Stat names come from the string table, with a built-in
 * text as fallback. FormatTrait stands apart from this chain and works from the trait definition
 * alone.
 */
#include "items/equipment/equipment_text.h"

#include <array>

#include "basics/character_names.h"
#include "engine/core/text.h"
#include "engine/data/strings.h"
#include "items/equipment/affix_pool.h"

namespace EquipmentTextFormatter {

namespace {

struct StatText {
  const char *key, *name;  // `name` is the fallback for a missing key
};

const StatText& TextOf(StatType type) {
  static constexpr std::array<StatText, 16> Texts{{
      {"AttributeMaxHealth", "生命"},
      {"AttributeMaxMana", "最大法力值"},
      {"AttributeAttack", "攻击力"},
      {"AttributeDefense", "防御力"},
      {"AttributeAttackSpeedMultiplier", "攻速倍率"},
      {"AttributeAttackInterval", "攻击间隔"},
      {"AttributeCriticalRate", "暴击率"},
      {"AttributeCriticalDamage", "暴击伤害"},
      {"AttributeLifeSteal", "生命偷取"},
      {"AttributeMagicResist", "魔法抗性"},
      {"AttributePhysicalResist", "物理抗性"},
      {"AttributeDodgeRate", "闪避率"},
      {"AttributeIntelligence", "学识"},
      {"AttributeAttackRange", "攻击距离"},
      {"AttributeMoveRange", "移动距离"},
      {"AttributeUnknown", "未知属性"},
  }};
  // The type is the array index, so the entries must stay in StatType's numeric order. A negative
  // value becomes huge in the cast, so one comparison sends both ends to the last entry.
  const size_t index = size_t(type);
  return index < Texts.size() ? Texts[index] : Texts.back();
}

}  // namespace

std::string GetStatDisplayName(StatType type, std::string_view table) {
  const StatText& text = TextOf(type);
  const std::string found = Strings::Get(table, text.key, "");
  // The empty default makes a missing key look blank, so a blank table entry gets the same
  // fallback.
  return IsBlank(found) ? text.name : found;
}

bool IsPercentDisplayStat(StatType type) { return AffixPoolSO::IsPercentDisplayStat(type); }

std::string FormatBonusValue(const ItemStatBonus& bonus, bool forceInteger) {
  const bool percent = bonus.statModType == StatModType::Percent || IsPercentDisplayStat(bonus.targetStat);
  // Percent values are held as fractions: 0.125 becomes 12.5 and is shown as "+12.5%".
  const float value = percent ? bonus.value * 100 : bonus.value;
  const std::string number = forceInteger ? std::to_string(RoundToInt(value)) : FormatNumber(value, "0.##");
  // A positive value that rounds to nothing, such as a flat 0.2 with forceInteger, stays "0"
  // instead of "+0". Negative numbers bring their own sign.
  return (value > 0 && number != "0" ? "+" : "") + number + (percent ? "%" : "");
}

std::string FormatStatBonus(const ItemStatBonus& bonus, bool forceInteger, std::string_view table) {
  return GetStatDisplayName(bonus.targetStat, table) + " " + FormatBonusValue(bonus, forceInteger);
}

std::string FormatAffix(const AffixRuntime& affix, bool forceInteger, std::string_view table) {
  // An affix without a stat bonus is read as a cut in the required level: a value of 2 gives "-2"
  // after the label, zero or less the label alone.
  if (const auto bonus = affix.ToStatBonus()) return FormatStatBonus(*bonus, forceInteger, table);
  const int levels = RoundToInt(affix.value);
  return levels > 0 ? "穿戴等级 -" + std::to_string(levels) : "穿戴等级";
}

std::string FormatTrait(const CharacterTraitDefinitionSO* trait, bool includeRequiredClass) {
  if (!trait) return "无效专属词条";
  std::string text = IsBlank(trait->traitName) ? trait->name : trait->traitName;
  if (!IsBlank(trait->description)) text += ": " + trait->description;
  // Done last so that the class stands ahead of both name and description.
  if (includeRequiredClass && trait->restrictToClass)
    text = std::string("[") + ClassDisplayName(trait->requiredClass, "职业") + "] " + text;
  return text;
}

}  // namespace EquipmentTextFormatter
