#pragma once
#include <string>
#include <vector>

#include "characters/character_runtime.h"
#include "items/equipment/charm.h"
#include "items/item_runtime.h"

// The long texts of the character sheet. Headings carry tags.
namespace SheetTexts {

std::string Highlighted(const std::string& text);
std::string Heading(const std::string& text);

// The primary skill, or what it takes to learn it, followed by the trait list.
std::string BuildSkillDescription(const CharacterRuntime& character);
// Innate traits, then equipment marks; equal lines are counted.
std::string BuildTraitSection(const CharacterRuntime& character);
// One line for each bonus of the tiers that this many pieces reach.
std::vector<std::string> TierLines(const CharacterCharmSetSO& charmSet, int pieces);
// Empty when no set has an active tier.
std::string BuildActiveCharmSetEffects(const std::vector<ItemPtr>& charms);

}  // namespace SheetTexts
