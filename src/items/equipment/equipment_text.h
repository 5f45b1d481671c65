/*
 * Declares formatting helpers that hold no state between calls. Those that need a stat name take a
 * string table, and those that print a number can be told to round it to an integer.
 */
#pragma once
#include <string>

#include "items/equipment/equip_item_runtime.h"

// Stats, bonuses, affixes and traits as one line of text each.
namespace EquipmentTextFormatter {

inline constexpr const char* DefaultUiLocalizationTable = "MainUITable";

std::string GetStatDisplayName(StatType type, std::string_view table = DefaultUiLocalizationTable);
// Covers flat bonuses too: a Percent modifier is shown as a percentage whatever this returns.
bool IsPercentDisplayStat(StatType type);
std::string FormatBonusValue(const ItemStatBonus& bonus, bool forceInteger = false);  // "+12.5%"
std::string FormatStatBonus(const ItemStatBonus& bonus, bool forceInteger = false,
                            std::string_view table = DefaultUiLocalizationTable);
std::string FormatAffix(const AffixRuntime& affix, bool forceInteger = false,
                        std::string_view table = DefaultUiLocalizationTable);
std::string FormatTrait(const CharacterTraitDefinitionSO* trait, bool includeRequiredClass);

}  // namespace EquipmentTextFormatter
