#include "skills/trait_mechanisms.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool TraitMechanisms::TryMarkTraitApplication(SkillContext* context, const CharacterTraitDefinitionSO& trait,
                                              bool allowDuplicateTraitStacking,
                                              int maxDuplicateApplicationsPerCast) {
  Unwritten("TraitMechanisms::TryMarkTraitApplication");
}
bool TraitMechanisms::TryMarkAppliedOnce(SkillContext& context, const CharacterTraitDefinitionSO& trait,
                                         bool allowDuplicateTraitStacking) {
  Unwritten("TraitMechanisms::TryMarkAppliedOnce");
}
std::string TraitMechanisms::BuildModifierSourcePrefix(const CharacterTraitDefinitionSO& trait) {
  Unwritten("TraitMechanisms::BuildModifierSourcePrefix");
}
int TraitMechanisms::CountActiveStacks(const CharacterStat* stat, std::string_view sourcePrefix) {
  Unwritten("TraitMechanisms::CountActiveStacks");
}
std::string TraitMechanisms::BuildStackSourceId(std::string_view sourcePrefix, std::string_view tag,
                                                int number) {
  Unwritten("TraitMechanisms::BuildStackSourceId");
}
bool TraitMechanisms::Roll(float chance) { Unwritten("TraitMechanisms::Roll"); }
bool DamageEventGuard::TryMark(const std::string& eventKey, bool allowDuplicateTraitStacking,
                               int maxApplicationsPerDamageEvent) {
  Unwritten("DamageEventGuard::TryMark");
}
