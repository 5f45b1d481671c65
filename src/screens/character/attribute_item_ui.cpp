/*
 * Turns one stat of a character into the texts of a table row and shows them. Describe does the
 * reading and formatting without touching widgets, and UpdateAttributeItem copies its result into
 * the labels made by the constructor. Stats listed in CappedStats are treated as percentages and
 * take their cap and total from the character's own getters. The row does not listen for changes,
 * so it must be updated again when the character changes.
 */
#include "screens/character/attribute_item_ui.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/text.h"
#include "items/equipment/equipment_text.h"

namespace {

// Stored as fractions, shown in percent without the sign, and with their cap in the name.
struct CappedStat {
  StatType type;
  const char* name;
  // Shown when there is no character to ask for a cap of its own.
  float baseCap;
  // Pointers to member functions let one table serve all capped stats; they are called on the
  // character being described.
  float (CharacterRuntime::*cap)() const;
  float (CharacterRuntime::*effective)() const;
};
constexpr CappedStat CappedStats[] = {
    {StatType::CriticalRate, "暴击", CharacterStats::MaxCriticalRate, &CharacterRuntime::GetCriticalRateCap,
     &CharacterRuntime::GetEffectiveCriticalRate},
    {StatType::CriticalDamage, "爆伤", CharacterStats::MaxCriticalDamageMultiplier,
     &CharacterRuntime::GetCriticalDamageCap, &CharacterRuntime::GetEffectiveCriticalDamageMultiplier},
    {StatType::DodgeRate, "闪避", CharacterStats::MaxDodgeRate, &CharacterRuntime::GetDodgeRateCap,
     &CharacterRuntime::GetEffectiveDodgeRate},
};

// 0.25 as a percentage gives 25. Other values drop their decimals when whole, so 12 stays 12 while
// 12.5 becomes 12.50.
std::string FormatStatValue(float value, bool isPercent) {
  if (isPercent) return std::to_string(RoundToInt(value * 100));
  const int whole = RoundToInt(value);
  return Approximately(float(whole), value) ? std::to_string(whole) : FormatNumber(value, "F2");
}

// A negative number brings its own minus sign, so only the plus is added. Zero gives an empty text
// and leaves the column blank.
std::string GetModifiersString(float value, bool isPercent) {
  if (value > 0) return "+" + FormatStatValue(value, isPercent);
  return value < 0 ? FormatStatValue(value, isPercent) : "";
}

std::string GetDisplayNameWithCap(const CharacterRuntime* character, StatType type,
                                  const CappedStat* capped) {
  if (!capped) return type == StatType::MaxHealth ? "生命" : EquipmentTextFormatter::GetStatDisplayName(type);
  // A character's cap can differ from the base one, so it takes precedence. A cap of 0.75 appears
  // as (75) after the name.
  const float cap = character ? (character->*capped->cap)() : capped->baseCap;
  return fmt::format("{}({})", capped->name, FormatStatValue(cap, true));
}

// Capped stats and attack range have their own getters; the rest use the capped value from the
// stats.
float ValueInBattle(const CharacterRuntime& character, StatType type, const CappedStat* capped) {
  if (capped) return (character.*capped->effective)();
  if (type == StatType::AttackRange) return float(character.CurrentAttackRange());
  return character.Stats().GetCappedStatValue(type);
}

}  // namespace

AttributeItemUI::Texts AttributeItemUI::Describe(const CharacterRuntime* character, StatType type) {
  const CappedStat* found = std::ranges::find(CappedStats, type, &CappedStat::type);
  // From here on a non-null pointer also means "show as percent": it is passed as the isPercent
  // flag below.
  const CappedStat* capped = found == std::end(CappedStats) ? nullptr : found;
  Texts texts;
  texts.name = GetDisplayNameWithCap(character, type, capped);
  const CharacterStat* stat = character ? character->Stats().GetStat(type) : nullptr;
  // Without a character or without this stat, the name is filled and the value columns stay empty.
  if (!stat) return texts;
  const auto partFrom = [&](StatModSourceType source) {
    // This value includes the base, which is subtracted below to leave the source's share: base 10
    // and 13 with equipment give +3.
    float value = stat->GetValueWithSourceType(source);
    // A melee weapon's -1 takes nothing from a range of 1.
    if (type == StatType::AttackRange) value = std::max(value, float(CharacterStats::MinAttackRange));
    return GetModifiersString(value - stat->baseValue, capped);
  };
  texts.base = FormatStatValue(stat->baseValue, capped);
  texts.equipment = partFrom(StatModSourceType::Equipment);
  texts.collection = partFrom(StatModSourceType::Collection);
  // Taken from the character rather than summed from the columns, so it need not equal base plus
  // the two parts.
  texts.total = FormatStatValue(ValueInBattle(*character, type, capped), capped);
  return texts;
}

AttributeItemUI::AttributeItemUI(SceneObject& row, StatType type) : statType_(type) {
  // Columns are given by their right edge, where the numbers line up: Base ends at 254 and, being
  // 98 wide, starts at 156.
  const auto addValue = [&](const char* name, float right, float width, Color color, bool bold) -> Label& {
    return kit::AddLabel(
        row, name, RectTransform::At(right - width, 0, width, 51), "",
        {.size = 28, .color = color, .align = TextAlign::Right, .bold = bold, .minSize = 22});
  };
  name_ = kit::AddLabel(row, "Name", RectTransform::At(12, 0, 150, 51), "",
                        {.size = 28, .align = TextAlign::Left, .bold = false});
  base_ = addValue("Base", 254, 98, kit::colors::Quiet, false);
  equipment_ = addValue("Equipment", 362, 104, kit::colors::Good, false);
  collection_ = addValue("Collection", 456, 90, kit::colors::Elsewhere, false);
  total_ = addValue("Total", 564, 104, kit::colors::Gold, true);
}

void AttributeItemUI::UpdateAttributeItem(const CharacterRuntime* character) const {
  const Texts texts = Describe(character, statType_);
  name_->SetText(texts.name);
  base_->SetText(texts.base);
  equipment_->SetText(texts.equipment);
  // Set on each update in both directions, since the same row may have shown a penalty before.
  equipment_->SetColor(texts.equipment.starts_with("-") ? kit::colors::Bad : kit::colors::Good);
  collection_->SetText(texts.collection);
  total_->SetText(texts.total);
}
