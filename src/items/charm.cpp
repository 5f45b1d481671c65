/*
 * Gives the set tiers, the summon bonuses and the charm service method bodies that hand their own
 * qualified name to Unwritten and do nothing else. No charm list, piece count or other argument is
 * read. Apart from Add, which is void, the methods have a result type but no return statement, so
 * they rely on Unwritten not returning control to them.
 */
#include "items/charm.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

std::vector<const CharacterCharmSetTier*> CharacterCharmSetSO::GetActiveTiers(int pieceCount) const {
  Unwritten("CharacterCharmSetSO::GetActiveTiers");
}
void CharacterCharmSummonBonuses::Add(const CharacterCharmSummonBonuses& other) {
  Unwritten("CharacterCharmSummonBonuses::Add");
}
CharacterCharmService::SetCounts CharacterCharmService::CountSets(const std::vector<ItemPtr>& charms) {
  Unwritten("CharacterCharmService::CountSets");
}
float CharacterCharmService::GetCumulativeFinalDamageReduction(const std::vector<ItemPtr>& charms) {
  Unwritten("CharacterCharmService::GetCumulativeFinalDamageReduction");
}
float CharacterCharmService::GetCumulativeCriticalRateCapBonus(const std::vector<ItemPtr>& charms) {
  Unwritten("CharacterCharmService::GetCumulativeCriticalRateCapBonus");
}
float CharacterCharmService::GetCumulativeCriticalDamageCapBonus(const std::vector<ItemPtr>& charms) {
  Unwritten("CharacterCharmService::GetCumulativeCriticalDamageCapBonus");
}
CharacterCharmSummonBonuses CharacterCharmService::GetCumulativeSummonBonuses(
    const std::vector<ItemPtr>& charms) {
  Unwritten("CharacterCharmService::GetCumulativeSummonBonuses");
}
