#include "characters/character_runtime.h"

#include <stdexcept>

#include "characters/character_view.h"
#include "engine/core/text.h"
#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

namespace {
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

CharacterPtr CharacterRuntime::Create(const CharacterStatTemplateSO* characterTemplate,
                                      const std::string& characterName, int level, int currentExperience,
                                      int experienceToNextLevel, std::vector<TeamSkill> teamSkills,
                                      int primarySkillLevel) {
  if (!characterTemplate) throw std::invalid_argument("template");
  CharacterPtr created(new CharacterRuntime(*characterTemplate, characterName, std::move(teamSkills)));
  created->gear.ApplyDefaultWeaponModifiersIfNeeded(true);
  created->vehicle.PutOnDefault();
  created->progress.Begin(level, currentExperience, experienceToNextLevel);
  created->primarySkillLevel_ = created->ResolveInitialPrimarySkillLevel(primarySkillLevel);
  created->RefreshRecoveryState();
  created->traits.Rebuild();
  return created;
}

// Debuffs are told to the traits, whoever adds them.
CharacterStats CharacterRuntime::FreshStats() {
  return CharacterStats(template_, [this](StatType type, const StatModifier& modifier) {
    if (modifier.sourceType == StatModSourceType::Debuff) traits.DebuffApplied(type, modifier);
  });
}

const std::string& CharacterRuntime::SourceCharacterId() const {
  Unwritten("CharacterRuntime::SourceCharacterId");
}
bool CharacterRuntime::MatchesCharacterId(std::string_view id) const {
  Unwritten("CharacterRuntime::MatchesCharacterId");
}
bool CharacterRuntime::IsIndependentPlayerSkillCharacterId(std::string_view id) {
  Unwritten("CharacterRuntime::IsIndependentPlayerSkillCharacterId");
}
Picture CharacterRuntime::GetDisplaySprite() const { Unwritten("CharacterRuntime::GetDisplaySprite"); }
Picture CharacterRuntime::GetBadgeSprite() const { Unwritten("CharacterRuntime::GetBadgeSprite"); }
int CharacterRuntime::CurrentAttackRange() const { Unwritten("CharacterRuntime::CurrentAttackRange"); }
int CharacterRuntime::CurrentMoveRange() const { Unwritten("CharacterRuntime::CurrentMoveRange"); }
float CharacterRuntime::GetCriticalRateCapBonus() const {
  Unwritten("CharacterRuntime::GetCriticalRateCapBonus");
}
float CharacterRuntime::GetCriticalDamageCapBonus() const {
  Unwritten("CharacterRuntime::GetCriticalDamageCapBonus");
}
float CharacterRuntime::GetDodgeRateCapBonus() const { Unwritten("CharacterRuntime::GetDodgeRateCapBonus"); }
float CharacterRuntime::GetCriticalRateCap() const { Unwritten("CharacterRuntime::GetCriticalRateCap"); }
float CharacterRuntime::GetCriticalDamageCap() const { Unwritten("CharacterRuntime::GetCriticalDamageCap"); }
float CharacterRuntime::GetDodgeRateCap() const { Unwritten("CharacterRuntime::GetDodgeRateCap"); }
float CharacterRuntime::GetEffectiveCriticalRate() const {
  Unwritten("CharacterRuntime::GetEffectiveCriticalRate");
}
float CharacterRuntime::GetEffectiveCriticalDamageMultiplier() const {
  Unwritten("CharacterRuntime::GetEffectiveCriticalDamageMultiplier");
}
float CharacterRuntime::GetEffectiveDodgeRate() const {
  Unwritten("CharacterRuntime::GetEffectiveDodgeRate");
}
void CharacterRuntime::DebugSetDodgeRateCapBonus(float bonus) {
  Unwritten("CharacterRuntime::DebugSetDodgeRateCapBonus");
}
void CharacterRuntime::ApplyPassiveResourceRatioSync(const std::function<void()>& change) {
  Unwritten("CharacterRuntime::ApplyPassiveResourceRatioSync");
}
void CharacterRuntime::RefreshRecoveryState() { Unwritten("CharacterRuntime::RefreshRecoveryState"); }
bool CharacterRuntime::RecoverFromSeriousInjury(float currentHealth) {
  Unwritten("CharacterRuntime::RecoverFromSeriousInjury");
}
void CharacterRuntime::TakeDamage(float damage) { Unwritten("CharacterRuntime::TakeDamage"); }
void CharacterRuntime::Heal(float amount) { Unwritten("CharacterRuntime::Heal"); }
DamageResult CharacterRuntime::ReceiveDamage(const DamageInfo& info) {
  Unwritten("CharacterRuntime::ReceiveDamage");
}
HealingResult CharacterRuntime::ReceiveHealing(const HealingInfo& info) {
  Unwritten("CharacterRuntime::ReceiveHealing");
}
void CharacterRuntime::ShowDeathIfMissed() { Unwritten("CharacterRuntime::ShowDeathIfMissed"); }
void CharacterRuntime::RestorePersistentState(int targetLevel, int currentExperience,
                                              int experienceToNextLevel, float currentHealth,
                                              float currentMana, bool isAlive,
                                              CharacterRecoveryState recoveryState) {
  Unwritten("CharacterRuntime::RestorePersistentState");
}
SkillResolvedData CharacterRuntime::ResolvePrimarySkill() const {
  Unwritten("CharacterRuntime::ResolvePrimarySkill");
}
bool CharacterRuntime::CanUpgradePrimarySkill() const {
  Unwritten("CharacterRuntime::CanUpgradePrimarySkill");
}
bool CharacterRuntime::TryGetPrimarySkillUpgradeRequirement(int& costGold,
                                                            int& requiredCharacterLevel) const {
  Unwritten("CharacterRuntime::TryGetPrimarySkillUpgradeRequirement");
}
bool CharacterRuntime::TryGetPrimarySkillUpgradeCostGold(int& costGold) const {
  Unwritten("CharacterRuntime::TryGetPrimarySkillUpgradeCostGold");
}
bool CharacterRuntime::TryUpgradePrimarySkillLevel() {
  Unwritten("CharacterRuntime::TryUpgradePrimarySkillLevel");
}
void CharacterRuntime::RestorePrimarySkillLevel(int value) {
  Unwritten("CharacterRuntime::RestorePrimarySkillLevel");
}
void CharacterRuntime::ResetBattleBehaviorFromTemplate() {
  Unwritten("CharacterRuntime::ResetBattleBehaviorFromTemplate");
}
void CharacterRuntime::SetCurrentSkillCastChance(float chance) {
  Unwritten("CharacterRuntime::SetCurrentSkillCastChance");
}
void CharacterRuntime::SetCurrentAttackRange(int range) {
  Unwritten("CharacterRuntime::SetCurrentAttackRange");
}
void CharacterRuntime::SetCurrentMoveRange(int range) { Unwritten("CharacterRuntime::SetCurrentMoveRange"); }
void CharacterRuntime::SetPrimarySkillTargetPolicyOverride(const std::string& sourceKey,
                                                           BattleTargetPolicy policy) {
  Unwritten("CharacterRuntime::SetPrimarySkillTargetPolicyOverride");
}
void CharacterRuntime::ClearPrimarySkillTargetPolicyOverride(const std::string& sourceKey) {
  Unwritten("CharacterRuntime::ClearPrimarySkillTargetPolicyOverride");
}
BattleTargetPolicy CharacterRuntime::GetPrimarySkillTargetPolicy() const {
  Unwritten("CharacterRuntime::GetPrimarySkillTargetPolicy");
}
float CharacterRuntime::GetEffectiveActionInterval(float minimumInterval) const {
  Unwritten("CharacterRuntime::GetEffectiveActionInterval");
}
float CharacterRuntime::GetFrostbiteAttackSpeedReductionPercent() const {
  Unwritten("CharacterRuntime::GetFrostbiteAttackSpeedReductionPercent");
}
int CharacterRuntime::ResolveInitialPrimarySkillLevel(int requestedLevel) const {
  Unwritten("CharacterRuntime::ResolveInitialPrimarySkillLevel");
}
