/*
 * Each AffixPoolSO method here passes its own qualified name to Unwritten and reads none of its
 * arguments. All four have a result type but no return statement, so they rely on Unwritten not
 * returning control to them.
 */
#include "items/affix_pool.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

const AffixDefinition* AffixPoolSO::GetRandomDefinition(Rarity rarity,
                                                        const std::set<StatType>* excludedStats,
                                                        AffixRollContext context) const {
  Unwritten("AffixPoolSO::GetRandomDefinition");
}
bool AffixPoolSO::IsCandidateValid(const AffixDefinition& definition, Rarity rarity,
                                   const std::set<StatType>* excludedStats, AffixRollContext context) {
  Unwritten("AffixPoolSO::IsCandidateValid");
}
float AffixPoolSO::RollValue(const AffixDefinition& definition) { Unwritten("AffixPoolSO::RollValue"); }
bool AffixPoolSO::IsPercentDisplayStat(StatType type) { Unwritten("AffixPoolSO::IsPercentDisplayStat"); }
