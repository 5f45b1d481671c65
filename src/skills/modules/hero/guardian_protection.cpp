/*
 * Decides which allies a guardian protects, how large a share of their hits it takes, and what a
 * cast adds for a while. ChooseProtectedTargets makes the selection for all of this: the damage
 * and buff paths store its result through RefreshProtectedTargets, while the tether only reads it.
 * The active state set by Act drives the higher share, the allies' offense buff and the life of
 * the tether. Two lists of weak pointers per guardian remember the protected allies and the buff
 * holders between calls, and Reset empties both around each battle.
 */
#include "skills/modules/hero/guardian_protection.h"

#include <fmt/format.h>

#include <tuple>

#include "skills/modules/hero/guardian_tether.h"
#include "skills/skill_hits.h"
#include "skills/skill_targets.h"
#include "skills/timed_effects.h"
#include "skills/traits/tuning/guardian_protection_trait.h"
#include "skills/unit_choice.h"

// A null list means that nothing was stored and gives an empty result. Characters that no longer
// exist drop out, and the rest keep their order, which decides who stays when places run short.
static CharacterList StillExisting(const std::vector<std::weak_ptr<CharacterRuntime>>* list) {
  CharacterList characters;
  if (!list) return characters;
  for (const auto& entry : *list)
    if (CharacterPtr character = entry.lock()) characters.push_back(character);
  return characters;
}

static bool IsListed(const CharacterList& list, const CharacterPtr& character) {
  return std::ranges::find(list, character) != list.end();
}

const GuardianProtectionSkillModuleSO* GuardianProtectionSkillModuleSO::TryGetModule(
    const CharacterRuntime& runtime) {
  const SkillDefinitionSO* skill = runtime.Template().primarySkillConfig.definition;
  if (!skill || runtime.PrimarySkillLevel() <= 0) return nullptr;
  for (const SkillModuleSO* module : skill->modules)
    if (const auto* found = dynamic_cast<const GuardianProtectionSkillModuleSO*>(module)) return found;
  return nullptr;
}

// Protected allies.

// Protected allies keep their places while they are eligible; only free places go to the best of the others.
CharacterList GuardianProtectionSkillModuleSO::ChooseProtectedTargets(const CharacterPtr& guardian) const {
  const BattleUnitPtr unit = UnitOf(guardian);
  if (!unit || !unit->IsAlive() || unit->isSummon) return {};
  BattleUnitList allies = AlliesOf(*unit, false);
  std::erase_if(allies, [&](const BattleUnitPtr& ally) {
    return ally->isSummon || GridDistance(*unit, *ally) > std::max(protectionRange, 1);
  });
  // Tuples compare from left to right: the nearest first, then the lowest health ratio, then the
  // id, so that equal allies still get a fixed order. Allies at distance 1 with 80% health,
  // distance 1 with 40% and distance 2 with 10% rank as 40%, 80%, 10%.
  const CharacterList eligible = CharactersOf(SortedBy(allies, [&](const BattleUnitRuntime& ally) {
    return std::tuple(GridDistance(*unit, ally), HealthRatio(*ally.character), ally.character->CharacterId());
  }));

  CharacterList chosen = StillExisting(protectedTargets_.Find(*guardian));
  std::erase_if(chosen, [&](const CharacterPtr& ally) { return !IsListed(eligible, ally); });
  // Newcomers go behind the stored allies, so the cut below hits them first. With one place held
  // by A, a closer B is appended and then cut off again.
  for (const CharacterPtr& ally : eligible)
    if (!IsListed(chosen, ally)) chosen.push_back(ally);
  const int additional = GuardianProtectionTraitSO::ResolveTraitTotals(*guardian).additionalProtectedTargets;
  // There is at least one place, and the minimum keeps resize from padding a short list with null
  // characters. A base of 1 plus 1 additional keeps two of three candidates, but a single
  // candidate stays a list of one.
  chosen.resize(std::min(chosen.size(), size_t(std::max(baseProtectedTargetCount + additional, 1))));
  return chosen;
}

CharacterList GuardianProtectionSkillModuleSO::RefreshProtectedTargets(const CharacterPtr& guardian) const {
  CharacterList chosen = ChooseProtectedTargets(guardian);
  // The stored list is what gives an ally its place in the next choice, so an empty choice also
  // forgets the earlier places.
  if (chosen.empty())
    protectedTargets_.Erase(*guardian);
  else
    protectedTargets_.Of(*guardian).assign(chosen.begin(), chosen.end());
  return chosen;
}

CharacterList GuardianProtectionSkillModuleSO::CollectProtectedTargetsForVfx(
    const CharacterPtr& guardian) const {
  return ChooseProtectedTargets(guardian);
}

// Shared damage.

bool GuardianProtectionSkillModuleSO::TryResolveDamageShare(CharacterRuntime& target, const DamageInfo& info,
                                                            CharacterPtr& guardian, float& shareRatio) {
  // The outputs are cleared first for the early returns. A guardian whose share is 0 can still be
  // left in the output when this returns false, so the return value decides.
  guardian = nullptr;
  shareRatio = 0;
  // A hit already flagged as shared is not shared again, which keeps two guardians who protect
  // each other from passing it back and forth.
  if (info.isSharedDamage || info.isReflectedDamage || info.sourceKind != DamageSourceKind::Normal)
    return false;
  const BattleUnitPtr victim = UnitOf(target.shared_from_this()), attacker = UnitOf(info.sourceRuntime);
  if (!victim || !attacker || victim->side == attacker->side) return false;

  BattleUnitPtr nearest;
  for (const BattleUnitPtr& ally : AlliesOf(*victim, false)) {
    const GuardianProtectionSkillModuleSO* module = TryGetModule(*ally->character);
    // This query also writes: each allied guardian that it meets has its stored targets brought up
    // to date, whether or not it ends up taking the share.
    if (!module || !IsListed(module->RefreshProtectedTargets(ally->character), victim->character)) continue;
    // At equal distance the guardian found first stays. Guardians at distances 2, 1 and 1 resolve
    // to the second.
    if (nearest && GridDistance(*nearest, *victim) <= GridDistance(*ally, *victim)) continue;
    nearest = ally;
    guardian = ally->character;
    shareRatio = module->ShareRatio(*guardian);
  }
  return shareRatio > 0;
}

float GuardianProtectionSkillModuleSO::ShareRatio(const CharacterRuntime& guardian) const {
  constexpr float MaxShareRatio = 0.95f;
  const float ratio = guardian.HasTimedState(ActiveStateKey) ? activeShareRatio : passiveShareRatio;
  // The trait bonus is added to the ratio, not multiplied: 0.35 with a bonus of 0.1 gives 0.45,
  // and with 0.7 the sum of 1.05 is cut to 0.95.
  return std::clamp(ratio + GuardianProtectionTraitSO::ResolveTraitTotals(guardian).shareRatioBonus, 0.0f,
                    MaxShareRatio);
}

void GuardianProtectionSkillModuleSO::ApplySharedDamageReduction(const CharacterRuntime& runtime,
                                                                 DamageInfo& info) {
  if (!info.isSharedDamage || info.type == DamageType::True || !TryGetModule(runtime)) return;
  // The trait adds to the reduction that the hit already carries: 0.2 and 0.15 make 0.35. The sum
  // stops at 1.
  info.finalDamageReductionPercent =
      Clamp01(info.finalDamageReductionPercent +
              GuardianProtectionTraitSO::ResolveTraitTotals(runtime).sharedDamageReduction);
}

// The cast.

bool GuardianProtectionSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr&) const {
  CharacterRuntime& guardian = *context.caster;
  CharacterStats& stats = guardian.Stats();
  const GuardianTraitTotals totals = GuardianProtectionTraitSO::ResolveTraitTotals(guardian);
  // Both parts are shares of maximum health: 0.05 from the trait and 0.1 from the level heal 150
  // of 1000. A sum of 0 or less skips the heal.
  if (const float healRatio = totals.activeHealBonus + context.attackRatio; healRatio > 0)
    guardian.Heal(context.BuildHealingInfo(healRatio * stats.maxHealth.GetValue(),
                                           SkillSourceId(context, "GuardianProtection")));

  const float seconds = std::max(context.fortifyDuration + totals.durationBonus, 0.01f);
  RefreshTimedModifier(
      stats.physicalResist,
      {.value = context.fortifyPhysicalResistBonus, .sourceId = PhysicalResistSourceId, .seconds = seconds});
  RefreshTimedModifier(
      stats.magicResist,
      {.value = context.fortifyMagicResistBonus, .sourceId = MagicResistSourceId, .seconds = seconds});
  guardian.RemoveTimedState(ActiveStateKey);  // adding alone would keep a longer remainder
  guardian.AddTimedState(ActiveStateKey, seconds);
  // This must come after the active state is added, because without that state the refresh takes
  // the buffs away instead of giving them.
  RefreshOffenseBuffs(context.caster);
  GuardianProtectionVfxController::Play(*this, context.caster);
  context.target = context.caster;
  context.SetRuntime(RuntimeKeyActive, seconds);
  return true;
}

void GuardianProtectionSkillModuleSO::Reset(CharacterRuntime& guardian) const {
  GuardianProtectionVfxController::Stop(guardian, true);
  // An empty wanted list takes the buff from every recorded holder that still exists.
  SetOffenseBuffs(guardian, {}, 0);
  protectedTargets_.Erase(guardian);
  guardian.Stats().physicalResist.RemoveAllModifiersFromSource(PhysicalResistSourceId);
  guardian.Stats().magicResist.RemoveAllModifiersFromSource(MagicResistSourceId);
  guardian.RemoveTimedState(ActiveStateKey);
}

// The protected allies' offense buff.

void GuardianProtectionSkillModuleSO::RefreshProtectedOffenseBuffs(CharacterRuntime& guardian) {
  if (const auto* module = TryGetModule(guardian)) module->RefreshOffenseBuffs(guardian.shared_from_this());
}

// Only the allies' offense buff goes; the guardian's active state, resistances and protected list
// stay.
void GuardianProtectionSkillModuleSO::ClearProtectedOffenseBuffs(const CharacterRuntime& guardian) {
  if (const auto* module = TryGetModule(guardian)) module->SetOffenseBuffs(guardian, {}, 0);
}

void GuardianProtectionSkillModuleSO::RefreshOffenseBuffs(const CharacterPtr& guardian) const {
  CharacterList wanted = RefreshProtectedTargets(guardian);
  const float bonus = GuardianProtectionTraitSO::ResolveTraitTotals(*guardian).protectedOffenseBonus;
  // The buff has no duration of its own, so after the active state ends it is a further call that
  // removes it here.
  if (bonus <= 0 || !guardian->HasTimedState(ActiveStateKey)) wanted.clear();
  SetOffenseBuffs(*guardian, wanted, bonus);
}

// Allies that hold the buff already keep the value that they got.
void GuardianProtectionSkillModuleSO::SetOffenseBuffs(const CharacterRuntime& guardian,
                                                      const CharacterList& wanted, float bonus) const {
  const CharacterList holders = StillExisting(offenseBuffTargets_.Find(guardian));
  const auto setBuff = [&](CharacterStats& stats, bool isOn) {
    // The instance number keeps the buffs of two guardians on one ally apart, so removing one
    // leaves the other in place.
    const std::string source = fmt::format("{}|{}", ProtectedOffenseSourcePrefix, guardian.InstanceNumber());
    for (CharacterStat* stat : {&stats.attack, &stats.intelligence}) {
      stat->RemoveAllModifiersFromSource(source);
      if (isOn) stat->AddModifier(BuffUntilBattleEnd(bonus, StatModType::Percent, source));
    }
  };
  // Only the differences are touched: with holders A and B and wanted B and C, A loses the buff, B
  // is left alone and C gains it.
  for (const CharacterPtr& ally : holders)
    if (!IsListed(wanted, ally)) setBuff(ally->Stats(), false);
  for (const CharacterPtr& ally : wanted)
    if (!IsListed(holders, ally)) setBuff(ally->Stats(), true);
  if (wanted.empty())
    offenseBuffTargets_.Erase(guardian);
  else
    offenseBuffTargets_.Of(guardian).assign(wanted.begin(), wanted.end());
}
