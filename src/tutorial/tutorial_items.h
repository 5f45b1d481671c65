#pragma once
#include <string_view>

class CharacterRuntime;
class ItemRuntime;

// The weapon and the stone that the forge steps need. Item ids are compared ignoring case.
namespace TutorialItems {

bool HasId(const ItemRuntime* item, std::string_view itemId);
bool IsInBag(std::string_view itemId);
bool IsWornBy(const CharacterRuntime& character, std::string_view itemId);
// False when the forge would refuse the weapon: its fee is missing, or the weapon has no free affix slot.
bool CanForge(std::string_view weaponId);

// Unless the item is in the bag or worn, moves one there from the warehouse, or else grants one. True when
// the bag changed.
bool SupplyToBag(std::string_view itemId);
// The same for the stone, which is also loaded into the forge while that shows the weapon.
bool SupplyStone(std::string_view stoneId, std::string_view weaponId);

}  // namespace TutorialItems
