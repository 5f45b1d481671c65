/*
 * Defines EquipmentTextFormatter functions whose bodies each make a single call to Unwritten with
 * the function's qualified name. Arguments are never read, so the text, table and rounding options
 * have no influence here.
 */
#include "items/equipment_text.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

namespace EquipmentTextFormatter {

std::string GetStatDisplayName(StatType type, std::string_view table) {
  // The name is a plain literal that the compiler doesn't compare with the function, so a rename
  // has to change both.
  Unwritten("EquipmentTextFormatter::GetStatDisplayName");
}
std::string GetClassDisplayName(CharacterClass characterClass) {
  Unwritten("EquipmentTextFormatter::GetClassDisplayName");
}
bool IsPercentDisplayStat(StatType type) { Unwritten("EquipmentTextFormatter::IsPercentDisplayStat"); }
std::string FormatBonusValue(const ItemStatBonus& bonus, bool forceInteger) {
  Unwritten("EquipmentTextFormatter::FormatBonusValue");
}
std::string FormatStatBonus(const ItemStatBonus& bonus, bool forceInteger, std::string_view table) {
  Unwritten("EquipmentTextFormatter::FormatStatBonus");
}
std::string FormatAffix(const AffixRuntime& affix, bool forceInteger, std::string_view table) {
  Unwritten("EquipmentTextFormatter::FormatAffix");
}
std::string FormatTrait(const CharacterTraitDefinitionSO* trait, bool includeRequiredClass) {
  Unwritten("EquipmentTextFormatter::FormatTrait");
}

}  // namespace EquipmentTextFormatter
