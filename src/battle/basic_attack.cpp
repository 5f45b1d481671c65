/*
 * Gives each BasicAttack member defined here the same kind of body: one call to Unwritten, passing
 * the member's qualified name as text. The bodies read no parameter and touch no member of the
 * object, so they set no order of calls among themselves. The parameters keep their names, which
 * is why the unused-parameter warning is turned off above them.
 */
#include "battle/basic_attack.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// Like the other members here that have a result, this one has no return statement, so it relies
// on Unwritten not handing control back: running off the end of such a function is undefined
// behaviour.
BasicAttackContext BasicAttack::BuildBasicAttackContext(const BattleUnitRuntime& unit,
                                                        const BattleSettings& settings) {
  Unwritten("BasicAttack::BuildBasicAttackContext");
}
const EquipmentData* BasicAttack::GetBasicAttackWeaponData(const CharacterRuntime& character,
                                                           bool& usesDefaultWeapon) {
  Unwritten("BasicAttack::GetBasicAttackWeaponData");
}
// A function returning Routine is a coroutine only if its body uses co_await, co_yield or
// co_return. This one doesn't, so its body runs during the call itself and not at a later resume.
Routine BasicAttack::ExecuteBasicAttack(BattleUnitPtr target, BasicAttackContext plan) {
  Unwritten("BasicAttack::ExecuteBasicAttack");
}
Routine BasicAttack::PayForShot(Context context, bool tryReload) { Unwritten("BasicAttack::PayForShot"); }
Routine BasicAttack::Strike(Context context, Blow blow) { Unwritten("BasicAttack::Strike"); }
Routine BasicAttack::ResolveRangedBasicAttackOnImpact(Context context, Blow blow) {
  Unwritten("BasicAttack::ResolveRangedBasicAttackOnImpact");
}
void BasicAttack::Hit(BasicAttackTraitContext& context, const Blow& blow) { Unwritten("BasicAttack::Hit"); }
Routine BasicAttack::ExecuteTraitFollowUpAttacks(Context context, Blow blow) {
  Unwritten("BasicAttack::ExecuteTraitFollowUpAttacks");
}
void BasicAttack::DealFollowUpAttack(const BasicAttackTraitContext& context, CharacterRuntime& target,
                                     const Blow& blow, float damageMultiplier, Name sourceId) {
  Unwritten("BasicAttack::DealFollowUpAttack");
}
float BasicAttack::ResolveBasicAttackBaseDamage(const BasicAttackTraitContext& context) const {
  Unwritten("BasicAttack::ResolveBasicAttackBaseDamage");
}
BattleUnitList BasicAttack::ResolveChainShotTargets(const BasicAttackTraitContext& context) const {
  Unwritten("BasicAttack::ResolveChainShotTargets");
}
bool BasicAttack::TryReloadMana() { Unwritten("BasicAttack::TryReloadMana"); }
void BasicAttack::ApplySummonOnHitEffects(CharacterRuntime& actor, CharacterRuntime& target,
                                          const DamageResult& result) {
  Unwritten("BasicAttack::ApplySummonOnHitEffects");
}
Routine BasicAttack::PlayShootEffects(BattleUnitPtr target, BattleUnitList chainTargets) {
  Unwritten("BasicAttack::PlayShootEffects");
}
Routine BasicAttack::PlayAttackMotion(BattleUnitPtr target) { Unwritten("BasicAttack::PlayAttackMotion"); }
Routine BasicAttack::PlayHitMotion(BattleUnitPtr target) { Unwritten("BasicAttack::PlayHitMotion"); }
