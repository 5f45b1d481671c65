/*
 * Builds a character from its template and joins the effects of gear, vehicle and traits into the
 * values that battle code reads. Create is the way in and runs the setup steps in order. Gear
 * changes the stats through ApplyPassiveResourceRatioSync, while progress replaces them with new
 * ones from FreshStats. Health, isAlive_ and the recovery state have to agree, so code that
 * changes the first two refreshes the third or sets it directly.
 */
#include "characters/character_runtime.h"

#include <algorithm>
#include <stdexcept>

#include "characters/character_view.h"
#include "engine/core/text.h"

namespace {
// Raised before use, so the first character gets 1. The number tells apart characters that share a
// template and a name.
int lastInstanceNumber = 0;
}

CharacterRuntime::CharacterRuntime(const CharacterStatTemplateSO& characterTemplate,
                                   const std::string& characterName, std::vector<TeamSkill> teamSkills)
    : template_(characterTemplate),
      name_(IsBlank(characterName) ? characterTemplate.characterID : characterName),
      instanceNumber_(++lastInstanceNumber),
      teamSkills_(std::move(teamSkills)),
      stats_(FreshStats()) {}

CharacterRuntime::~CharacterRuntime() = default;

// Throws for a null template. The level is stored as given, without growth; ResetToLevel is what
// replays growth.
CharacterPtr CharacterRuntime::Create(const CharacterStatTemplateSO* characterTemplate,
                                      const std::string& characterName, int level, int currentExperience,
                                      int experienceToNextLevel, std::vector<TeamSkill> teamSkills,
                                      int primarySkillLevel) {
  if (!characterTemplate) throw std::invalid_argument("template");
  // The steps below run on an object already held by a shared pointer, because shared_from_this
  // cannot work inside the constructor.
  CharacterPtr created(new CharacterRuntime(*characterTemplate, characterName, std::move(teamSkills)));
  created->gear.ApplyDefaultWeaponModifiersIfNeeded(true);
  created->vehicle.MountDefault();
  created->progress.Begin(level, currentExperience, experienceToNextLevel);
  created->primarySkillLevel_ = created->ResolveInitialPrimarySkillLevel(primarySkillLevel);
  created->RefreshRecoveryState();
  created->RebuildTraitState();
  return created;
}

// Every added debuff is reported to the traits.
CharacterStats CharacterRuntime::FreshStats() {
  // The callback captures this character, so the stats must not outlive it or be handed to another
  // one.
  return CharacterStats(template_, [this](StatType type, const StatModifier& modifier) {
    if (modifier.sourceType == StatModSourceType::Debuff) traits.DebuffApplied(type, modifier);
  });
}

// Identity.

const std::string& CharacterRuntime::SourceCharacterId() const {
  return IsBlank(template_.sourceCharacterID) ? CharacterId() : template_.sourceCharacterID;
}

bool CharacterRuntime::MatchesCharacterId(std::string_view id) const {
  // Without this check a blank id would match a character whose own id is empty.
  if (IsBlank(id)) return false;
  return EqualsIgnoreCase(id, CharacterId()) || EqualsIgnoreCase(id, SourceCharacterId());
}

bool CharacterRuntime::IsIndependentPlayerSkillCharacterId(std::string_view id) {
  // Accepts P_001 to P_008 in either letter case; P_009 and P_0010 fail. The length is tested
  // first, which keeps id[4] in range.
  return id.size() == 5 && EqualsIgnoreCase(id.substr(0, 4), "P_00") && id[4] >= '1' && id[4] <= '8';
}

Picture CharacterRuntime::GetDisplaySprite() const {
  if (HasVehicle())
    if (Picture ridden = Vehicle()->GetBattleSprite(CurrentVehicleVariantId())) return ridden;
  return template_.characterPortrait;
}

Picture CharacterRuntime::GetBadgeSprite() const {
  // While riding, the vehicle can take the main picture, so the portrait moves to the badge.
  return HasVehicle() ? template_.characterPortrait : Picture();
}

// Stats.

int CharacterRuntime::CurrentAttackRange() const {
  // The minimum is applied after the modifiers, so no penalty can push the range below it.
  return std::max(RoundToInt(stats_.attackRange.GetValue()), CharacterStats::MinAttackRange);
}
int CharacterRuntime::CurrentMoveRange() const {
  return std::max(RoundToInt(stats_.moveRange.GetValue()), 0);
}

// Bonuses raise the cap, not the rate itself; the effective values below are computed against the
// raised cap.
float CharacterRuntime::GetCriticalRateCapBonus() const {
  return gear.CharmCriticalRateCapBonus() + traits.CriticalRateCapBonus();
}
float CharacterRuntime::GetCriticalDamageCapBonus() const {
  return gear.CharmCriticalDamageCapBonus() + traits.CriticalDamageCapBonus();
}
float CharacterRuntime::GetDodgeRateCapBonus() const {
  return traits.DodgeRateCapBonus() + debugDodgeRateCapBonus_;
}
float CharacterRuntime::GetCriticalRateCap() const {
  return CharacterStats::GetCriticalRateCap(GetCriticalRateCapBonus());
}
float CharacterRuntime::GetCriticalDamageCap() const {
  return CharacterStats::GetCriticalDamageCap(GetCriticalDamageCapBonus());
}
float CharacterRuntime::GetDodgeRateCap() const {
  return CharacterStats::MaxDodgeRate + GetDodgeRateCapBonus();
}
float CharacterRuntime::GetEffectiveCriticalRate() const {
  return stats_.GetEffectiveCriticalRate(GetCriticalRateCapBonus());
}
float CharacterRuntime::GetEffectiveCriticalDamageMultiplier() const {
  return stats_.GetEffectiveCriticalDamageMultiplier(GetCriticalDamageCapBonus());
}
float CharacterRuntime::GetEffectiveDodgeRate() const {
  return stats_.GetEffectiveDodgeRate(0, GetDodgeRateCapBonus());
}
void CharacterRuntime::DebugSetDodgeRateCapBonus(float bonus) {
  debugDodgeRateCapBonus_ = std::max(bonus, 0.f);
}

namespace {

struct Resource {
  float current, maximum;
};

// The resource's current value after its maximum may have changed.
float KeepRatio(Resource before, Resource now) {
  if (now.maximum <= 0) return 0;
  // With an unchanged maximum the present value stands, so a gain or loss made by the change
  // itself is kept.
  if (Approximately(before.maximum, now.maximum)) return std::clamp(now.current, 0.f, now.maximum);
  // A maximum of 0 before gives no share to keep, so the old amount is carried over up to the new
  // maximum.
  if (before.maximum <= 0) return std::min(before.current, now.maximum);
  // 50 of 100 becomes 100 of 200. The share is limited to 1, so an overfull value ends at the new
  // maximum.
  return now.maximum * std::min(before.current / before.maximum, 1.f);
}

Resource Health(const CharacterStats& stats) {
  return {std::max(stats.currentHealth, 0.f), std::max(stats.maxHealth.GetValue(), 0.f)};
}
Resource Mana(const CharacterStats& stats) {
  return {std::max(stats.currentMana, 0.f), std::max(stats.maxMana.GetValue(), 0.f)};
}

}  // namespace

// Wraps a change of modifiers so that health and mana keep their share of the maxima. Both are
// measured before the callback and again after it, so everything that moves a maximum has to
// happen inside. A dead character stays at 0 health.
void CharacterRuntime::ApplyPassiveResourceRatioSync(const std::function<void()>& change) {
  if (!change) return;
  const Resource health = Health(stats_), mana = Mana(stats_);
  change();
  stats_.currentHealth = isAlive_ ? KeepRatio(health, Health(stats_)) : 0;
  stats_.currentMana = KeepRatio(mana, Mana(stats_));
  RefreshRecoveryState();
}

// Life.

void CharacterRuntime::RefreshRecoveryState() {
  const bool down = !isAlive_ || stats_.currentHealth <= 0;
  // A character without any maximum health counts as normal here, even when down.
  recoveryState_ = down && stats_.maxHealth.GetValue() > 0 ? CharacterRecoveryState::SeriouslyInjured
                                                           : CharacterRecoveryState::Normal;
}

bool CharacterRuntime::IsSeriouslyInjured() const {
  // Reads life and health as well as the stored state, so it is right before a refresh and also
  // with a maximum of 0.
  return recoveryState_ == CharacterRecoveryState::SeriouslyInjured || !isAlive_ || stats_.currentHealth <= 0;
}

// Brings a downed character back, but not into battle: isActive_ is left false. A NaN amount is
// refused too, since it fails the comparison.
bool CharacterRuntime::RecoverFromSeriousInjury(float currentHealth) {
  const float maximum = stats_.maxHealth.GetValue();
  if (!IsSeriouslyInjured() || !(currentHealth > 0) || maximum <= 0) return false;
  // Gives at least 1 health unless the maximum is lower: a request of 0.3 gives 1, but 0.5 with a
  // maximum of 0.5. A plain clamp would be undefined with such bounds.
  stats_.currentHealth = std::min(std::max(currentHealth, 1.f), maximum);
  isAlive_ = true;
  isActive_ = false;
  recoveryState_ = CharacterRecoveryState::Normal;
  return true;
}

void CharacterRuntime::TakeDamage(float damage) {
  // Plain damage has no attacker and a critical multiplier of 1, which leaves the amount unscaled.
  TakeDamage({.baseDamage = damage, .critMultiplier = 1, .sourceId = "Unknown"});
}
void CharacterRuntime::Heal(float amount) {
  // The character is its own healer, which requires it to be owned by a shared pointer, as Create
  // ensures.
  Heal({.baseHealing = amount, .sourceRuntime = shared_from_this(), .sourceId = "Self"});
}

// With a view attached, the hit is handed to the view, and its result is what the caller gets.
DamageResult CharacterRuntime::ReceiveDamage(const DamageInfo& info) {
  return view_ ? view_->TakeDamage(info) : TakeDamage(info);
}
HealingResult CharacterRuntime::ReceiveHealing(const HealingInfo& info) {
  return view_ ? view_->Heal(info) : Heal(info);
}
void CharacterRuntime::ShowDeathIfMissed() {
  // Acts only when the runtime is dead while the view still shows it alive, so a second call after
  // the death was shown does nothing.
  if (isAlive_ || !view_ || !view_->ShowsAlive()) return;
  // The view has to take over the runtime's values before it plays the death.
  view_->SyncMirrorFromRuntime();
  view_->Die();
}

// The saved recovery state is ignored: it is derived from life and health.
void CharacterRuntime::RestorePersistentState(int targetLevel, int currentExperience,
                                              int experienceToNextLevel, float currentHealth,
                                              float currentMana, bool isAlive, CharacterRecoveryState) {
  progress.Restore(targetLevel, currentExperience, experienceToNextLevel, currentHealth, currentMana,
                   isAlive);
}

// The primary skill.

int CharacterRuntime::ResolveInitialPrimarySkillLevel(int requestedLevel) const {
  // A request of 0 or less asks for the default: 0 for the independent player ids, otherwise the
  // template's level but at least 1.
  if (requestedLevel <= 0) {
    if (IsIndependentPlayerSkillCharacterId(CharacterId())) return 0;
    requestedLevel = std::max(template_.primarySkillConfig.level, 1);
  }
  return std::min(requestedLevel, SkillDefinitionSO::MaxSkillLevel);
}

SkillResolvedData CharacterRuntime::ResolvePrimarySkill() const {
  return template_.primarySkillConfig.Resolve(primarySkillLevel_);
}

bool CharacterRuntime::CanUpgradePrimarySkill() const {
  const SkillDefinitionSO* skill = template_.primarySkillConfig.definition;
  return skill && primarySkillLevel_ < skill->GetMaxAvailableLevel();
}

bool CharacterRuntime::TryGetPrimarySkillUpgradeRequirement(int& costGold,
                                                            int& requiredCharacterLevel) const {
  // Set before the lookup, so the outputs are defined even without a skill.
  costGold = 0;
  requiredCharacterLevel = 1;
  const SkillDefinitionSO* skill = template_.primarySkillConfig.definition;
  return skill && skill->TryGetUpgradeRequirement(primarySkillLevel_, requiredCharacterLevel, costGold);
}

bool CharacterRuntime::TryGetPrimarySkillUpgradeCostGold(int& costGold) const {
  int requiredCharacterLevel;
  return TryGetPrimarySkillUpgradeRequirement(costGold, requiredCharacterLevel);
}

// Checks the character's level but neither checks nor takes gold; the cost is read only because
// the query returns both.
bool CharacterRuntime::TryUpgradePrimarySkillLevel() {
  int costGold, requiredCharacterLevel;
  if (!CanUpgradePrimarySkill()) return false;
  if (!TryGetPrimarySkillUpgradeRequirement(costGold, requiredCharacterLevel)) return false;
  if (Level() < requiredCharacterLevel) return false;
  ++primarySkillLevel_;
  return true;
}

void CharacterRuntime::RestorePrimarySkillLevel(int value) {
  const SkillDefinitionSO* skill = template_.primarySkillConfig.definition;
  const int highest = skill ? skill->GetMaxAvailableLevel() : SkillDefinitionSO::MaxSkillLevel;
  // Unlike at creation, 0 is kept as a level of its own. The inner maximum keeps the upper bound
  // from falling below the lower one.
  primarySkillLevel_ = std::clamp(value, 0, std::max(highest, 0));
}

// Battle behaviour.

void CharacterRuntime::ResetBattleBehaviorFromTemplate() {
  // Only base values are reset, so modifiers on the ranges stay in force.
  SetCurrentAttackRange(template_.baseAttackRange);
  SetCurrentMoveRange(template_.baseMoveRange);
  SetCurrentSkillCastChance(template_.baseSkillCastChance);
  SetCurrentTargetPolicy(template_.baseTargetPolicy);
}
void CharacterRuntime::SetCurrentSkillCastChance(float chance) {
  skillCastChance_ = std::clamp(chance, 0.f, 1.f);
}
void CharacterRuntime::SetCurrentAttackRange(int range) {
  stats_.attackRange.baseValue = float(std::max(range, CharacterStats::MinAttackRange));
}
void CharacterRuntime::SetCurrentMoveRange(int range) {
  stats_.moveRange.baseValue = float(std::max(range, 0));
}

// The key added last decides the policy. Setting A, then B, then A again changes A's policy, but B
// still wins.
void CharacterRuntime::SetPrimarySkillTargetPolicyOverride(const std::string& sourceKey,
                                                           BattleTargetPolicy policy) {
  if (IsBlank(sourceKey)) return;
  for (auto& entry : targetPolicyOverrides_)
    if (entry.sourceKey == sourceKey) {
      entry.policy = policy;  // keeps its place: only a new key comes last
      return;
    }
  targetPolicyOverrides_.push_back({sourceKey, policy});
}
// Clearing the deciding key hands control to the one added before it, or to the plain policy when
// none is left.
void CharacterRuntime::ClearPrimarySkillTargetPolicyOverride(const std::string& sourceKey) {
  std::erase_if(targetPolicyOverrides_, [&](const auto& entry) { return entry.sourceKey == sourceKey; });
}
BattleTargetPolicy CharacterRuntime::GetPrimarySkillTargetPolicy() const {
  return targetPolicyOverrides_.empty() ? targetPolicy_ : targetPolicyOverrides_.back().policy;
}

float CharacterRuntime::GetFrostbiteAttackSpeedReductionPercent() const {
  return CataclysmResolver::GetFrostbiteAttackSpeedReductionPercent(
      cataclysm.ActiveCount(CataclysmType::Frostbite));
}
// attackSpeed is used as an interval, so a larger value acts more slowly. An interval of 2 at
// multiplier 1 and a reduction of 0.5 becomes 4.
float CharacterRuntime::GetEffectiveActionInterval(float minimumInterval) const {
  const float rate =
      stats_.attackSpeedMultiplier.GetValue() * (1 - GetFrostbiteAttackSpeedReductionPercent());
  // The floor of 0.01 prevents division by zero or a negative rate when slowdowns reach 100
  // percent; the interval then grows to at most 100 times its value.
  return std::max(stats_.attackSpeed.GetValue() / std::max(rate, 0.01f), minimumInterval);
}
