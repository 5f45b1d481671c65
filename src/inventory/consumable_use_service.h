#pragma once
#include <string>

#include "items/consumable_data.h"

class CharacterRuntime;

inline constexpr const char* ConsumableUsedSound = "sfx_cast_heal";

// Applies consumables to a character and describes them. The caller removes the used unit and redraws.
namespace ConsumableUseService {

// The reason is empty on success. A use that CanUse accepts is still refused when it would change nothing.
bool CanUse(const ConsumableItemData* data, const CharacterRuntime* target, std::string& reason);
bool TryUse(const ConsumableItemData* data, CharacterRuntime* target, std::string& summary,
            std::string& reason);

// One line for each effect, without the collection's bonus.
std::string BuildEffectDescription(const ConsumableItemData* data);

bool IsSeriouslyInjured(const CharacterRuntime* target);
float ApplyCollectionConsumableHealBonus(float baseValue);
float ApplyCollectionConsumableManaBonus(float baseValue);

}  // namespace ConsumableUseService
