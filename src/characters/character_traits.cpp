/*
 * Attaches trait definitions to one character and passes its battle events on to them. Rebuild
 * empties the lists and refills them through Register, which records every non-null trait but puts
 * just the available ones into the two lists that the hooks and sums read. One of these keeps the
 * order of registration, the other the priority for the hooks after damage. Hooks receive the
 * owner and may call back into this class, so the lists can change during a loop.
 */
#include "characters/character_traits.h"

#include <algorithm>

#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"
#include "items/equipment/equip_item_runtime.h"

// Attachment.

static std::string TraitAffixSourceId(const EquipmentData& piece, const TraitAffixRuntime& affix) {
  // Gives an affix a source of its own, apart from the piece's own traits, which use the bare item
  // id. Item "A1" with affix "B2" gives "A1:RuntimeTrait:B2"; blank ids get placeholders.
  const std::string item = IsBlank(piece.itemID) ? "Unknown" : piece.itemID;
  const std::string id = IsBlank(affix.affixId) ? "UnknownAffix" : affix.affixId;
  if (affix.sourceKind == TraitAffixSourceKind::EquipmentMark)
    return SourceId::EquipmentMarkPrefix + NameOf(piece.itemSubType) + ":" + item + ":" + id;
  return item + ":RuntimeTrait:" + id;
}

void CharacterTraits::Rebuild() {
  for (size_t i = 0; i < entries_.size(); ++i) {
    // Copied, because OnRemoved may register traits and so reallocate entries_, which would leave
    // a reference dangling.
    const CharacterTraitRuntimeEntry entry = entries_[i];
    if (entry.isActive) entry.definition->OnRemoved(owner_, entry.sourceKey);
  }
  entries_.clear();
  active_.clear();
  activeByAfterDamagePriority_.clear();

  // Cleared after the old traits are removed and before the new ones are applied, so that
  // overrides set in OnApplied survive.
  owner_.ClearPrimarySkillTargetPolicyOverrides();
  owner_.ResetBattleBehaviorFromTemplate();

  Register(owner_.Template().characterTraits, SourceId::TemplateTraits);
  if (const EquipmentData* weapon = owner_.gear.ActiveDefaultWeapon())
    Register(weapon->traitBonuses, CharacterGear::DefaultWeaponSourceId(*weapon));
  // A copy of the list, so that the loop stays valid if a trait changes the worn equipment while
  // it is applied.
  const auto worn = owner_.Equipments();
  for (const auto& piece : worn) {
    const EquipmentData& data = *piece->EquipData();
    Register(data.traitBonuses, data.itemID);
    for (const TraitAffixRuntime& affix : piece->TraitAffixes())
      Register({affix.traitDefinition}, TraitAffixSourceId(data, affix));
  }
}

// Adds to what is attached without looking for duplicates: the same list passed twice is attached
// twice.
void CharacterTraits::RegisterTemporary(const std::vector<const CharacterTraitDefinitionSO*>& traits,
                                        const std::string& sourceId) {
  Register(traits, IsBlank(sourceId) ? SourceId::TemporaryTraits : sourceId);
}

void CharacterTraits::Register(const std::vector<const CharacterTraitDefinitionSO*>& traits,
                               const std::string& sourceId) {
  for (size_t i = 0; i < traits.size(); ++i) {
    const CharacterTraitDefinitionSO* trait = traits[i];
    if (!trait) continue;
    // The position tells apart repeats of a trait within one list, as in "A1|0|T" and "A1|2|T".
    // Null slots count towards it.
    const std::string key = sourceId + "|" + std::to_string(i) + "|" + trait->traitId;
    // Decided once, here. An unavailable trait stays in entries_ but gets no OnApplied, no hooks
    // and no OnRemoved; a rebuild asks again.
    const bool isActive = trait->IsAvailableFor(owner_);
    entries_.push_back({trait, sourceId, key, isActive});
    if (!isActive) continue;
    active_.push_back(trait);
    // Ascending, with equal priorities in order of registration: a new 5 goes into 5, 10 at index
    // 1.
    activeByAfterDamagePriority_.insert(
        std::ranges::upper_bound(activeByAfterDamagePriority_, trait->AfterTakeDamagePriority(), {},
                                 &CharacterTraitDefinitionSO::AfterTakeDamagePriority),
        trait);
    trait->OnApplied(owner_, key);
  }
}

// Hooks. They may change the lists, so the loops index instead of using iterators.

template <class Hook>
void CharacterTraits::ForEachActive(Hook hook) {
  // The size is read on each pass, so a trait that a hook appends still gets this same event.
  for (size_t i = 0; i < active_.size(); ++i) hook(*active_[i]);
}

void CharacterTraits::BattleStarted() {
  ForEachActive([&](const auto& trait) { trait.OnBattleStarted(owner_); });
}
void CharacterTraits::BattleTick(float deltaTime) {
  ForEachActive([&](const auto& trait) { trait.OnBattleTick(owner_, deltaTime); });
}
void CharacterTraits::BeforeBattleEscape() {
  ForEachActive([&](const auto& trait) { trait.OnBeforeBattleEscape(owner_); });
}
void CharacterTraits::BattleEnded() {
  ForEachActive([&](const auto& trait) { trait.OnBattleEnded(owner_); });
}
void CharacterTraits::BeforePrimarySkillCast(SkillContext& context) {
  ForEachActive([&](const auto& trait) { trait.OnBeforePrimarySkillCast(owner_, context); });
}
void CharacterTraits::AfterPrimarySkillCast(SkillContext& context, const DamageResult& result) {
  ForEachActive([&](const auto& trait) { trait.OnAfterPrimarySkillCast(owner_, context, result); });
}
void CharacterTraits::KilledTarget(CharacterRuntime& target, SkillContext& context,
                                   const DamageResult& result) {
  ForEachActive([&](const auto& trait) { trait.OnKilledTarget(owner_, target, context, result); });
}
void CharacterTraits::BeforeBasicAttack(BasicAttackTraitContext& context) {
  ForEachActive([&](const auto& trait) { trait.OnBeforeBasicAttack(owner_, context); });
}
void CharacterTraits::AfterBasicAttack(BasicAttackTraitContext& context, const DamageResult& result) {
  ForEachActive([&](const auto& trait) { trait.OnAfterBasicAttack(owner_, context, result); });
}
void CharacterTraits::KilledTargetByBasicAttack(CharacterRuntime& target, BasicAttackTraitContext& context,
                                                const DamageResult& result) {
  ForEachActive(
      [&](const auto& trait) { trait.OnKilledTargetByBasicAttack(owner_, target, context, result); });
}
void CharacterTraits::BeforeReceiveSkillEffect(SkillEffectContext& context) {
  // Tested before each trait, so a context that arrives blocked reaches none.
  for (size_t i = 0; i < active_.size() && !context.IsBlocked(); ++i)
    active_[i]->OnBeforeReceiveSkillEffect(owner_, context);
}
void CharacterTraits::BeforeTakeDamage(DamageInfo& info) {
  ForEachActive([&](const auto& trait) { trait.OnBeforeTakeDamage(owner_, info); });
}
void CharacterTraits::AfterTakeDamage(const DamageInfo& info, DamageResult& result) {
  for (size_t i = 0; i < activeByAfterDamagePriority_.size(); ++i) {
    // An earlier trait may have changed the owner's health, so each one sees the current state.
    result.targetDied = !owner_.IsAlive();
    activeByAfterDamagePriority_[i]->OnAfterTakeDamage(owner_, info, result);
  }
}
void CharacterTraits::DebuffApplied(StatType type, const StatModifier& modifier) {
  ForEachActive([&](const auto& trait) { trait.OnDebuffApplied(owner_, type, modifier); });
}

// Sums.

template <class Query>
float CharacterTraits::SumOfPositive(Query query) const {
  float sum = 0;
  // Each answer is floored at 0 before adding, so one trait can't reduce another's bonus: 0.1,
  // -0.05 and 0.2 give 0.3.
  for (const CharacterTraitDefinitionSO* trait : active_) sum += std::max((trait->*query)(owner_), 0.0f);
  return sum;
}

float CharacterTraits::BasicAttackManaCostFlatReduction() const {
  return SumOfPositive(&CharacterTraitDefinitionSO::GetBasicAttackManaCostFlatReduction);
}
float CharacterTraits::CriticalRateCapBonus() const {
  return SumOfPositive(&CharacterTraitDefinitionSO::GetCriticalRateCapBonus);
}
float CharacterTraits::CriticalDamageCapBonus() const {
  return SumOfPositive(&CharacterTraitDefinitionSO::GetCriticalDamageCapBonus);
}
float CharacterTraits::DodgeRateCapBonus() const {
  return SumOfPositive(&CharacterTraitDefinitionSO::GetDodgeRateCapBonus);
}
int CharacterTraits::SearchDropRarityTierOffsetBonus() const {
  int sum = 0;
  // No floor here: offsets of 2 and -1 give 1.
  for (const CharacterTraitDefinitionSO* trait : active_)
    sum += trait->GetSearchDropRarityTierOffsetBonus(owner_);
  return sum;
}
