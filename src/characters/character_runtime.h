/*
 * Holds the state of one character and passes many calls on to collaborators that are built with a
 * reference back to it. A hit enters through hits, either directly or by way of the bound view,
 * and its outcome is announced through the two events. A battle runs from BeginBattleSession
 * through repeated UpdateTemporaryModifiers calls to EndBattleSession, with the Notify methods
 * called around casts and attacks. Changes that can move the maxima of health or mana go through
 * ApplyPassiveResourceRatioSync, so a character at half health stays at half.
 */
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "characters/character_cataclysm.h"
#include "characters/character_gear.h"
#include "characters/character_progress.h"
#include "characters/character_stats.h"
#include "characters/character_template.h"
#include "characters/character_traits.h"
#include "characters/character_vehicle.h"
#include "characters/hit_intake.h"
#include "characters/state_keys.h"
#include "characters/timed_states.h"
#include "engine/core/event.h"

class ICharacterView;

// The model of one character: an owned hero, an enemy or a summon. A facade over the collaborators declared
// at the end of the class.
class CharacterRuntime : public std::enable_shared_from_this<CharacterRuntime> {
 public:
  // The level is stored without growth: above level 1, call ResetToLevel or RestorePersistentState
  // afterwards. Throws without a template.
  static CharacterPtr Create(const CharacterStatTemplateSO* characterTemplate,
                             const std::string& characterName = {}, int level = 1, int currentExperience = 0,
                             int experienceToNextLevel = 100, std::vector<TeamSkill> teamSkills = {},
                             int primarySkillLevel = 0);
  ~CharacterRuntime();
  // The collaborators are constructed from *this, so a member-wise copy would take over parts that
  // were set up for another character. Deleting the copy operations also keeps the compiler from
  // generating moves, so the object stays at its address for life.
  CharacterRuntime(const CharacterRuntime&) = delete;
  CharacterRuntime& operator=(const CharacterRuntime&) = delete;

  // Raised after all hooks, with the hit or heal as it was applied.
  Event<CharacterRuntime&, const DamageInfo&, const DamageResult&> DamageResolved;
  Event<CharacterRuntime&, const HealingInfo&, const HealingResult&> HealingResolved;

  // Identity.
  const CharacterStatTemplateSO& Template() const { return template_; }
  const std::string& CharacterId() const { return template_.characterID; }
  const std::string& SourceCharacterId() const;  // variants of one enemy share it
  const std::string& CharacterName() const { return name_; }
  int InstanceNumber() const { return instanceNumber_; }  // tells apart two characters of one id
  bool MatchesCharacterId(std::string_view id) const;
  static bool IsIndependentPlayerSkillCharacterId(std::string_view id);
  const std::vector<TeamSkill>& TeamSkills() const { return teamSkills_; }
  Picture GetDisplaySprite() const;
  Picture GetBadgeSprite() const;  // the rider, while a vehicle is shown

  // Stats. Rebuilds replace them in place and drop all modifiers.
  CharacterStats& Stats() { return stats_; }
  // Since a rebuild replaces the stats in place, a reference to them stays usable afterwards, but
  // a modifier added before the rebuild has to be added again.
  const CharacterStats& Stats() const { return stats_; }
  int CurrentAttackRange() const;
  int CurrentMoveRange() const;
  float GetCriticalRateCapBonus() const;
  float GetCriticalDamageCapBonus() const;
  float GetDodgeRateCapBonus() const;
  float GetCriticalRateCap() const;
  float GetCriticalDamageCap() const;
  float GetDodgeRateCap() const;
  float GetEffectiveCriticalRate() const;
  float GetEffectiveCriticalDamageMultiplier() const;
  float GetEffectiveDodgeRate() const;
  void DebugSetDodgeRateCapBonus(float bonus);
  float DebugDodgeRateCapBonus() const { return debugDodgeRateCapBonus_; }
  // Runs the change and keeps health and mana at the same share of their maxima.
  void ApplyPassiveResourceRatioSync(const std::function<void()>& change);

  // Life.
  bool IsAlive() const { return isAlive_; }
  bool IsActive() const { return isActive_; }
  // A new character starts inactive. This flag is separate from isAlive_: activating a character
  // doesn't revive it, and deactivating doesn't end its life.
  void Activate() { isActive_ = true; }
  void Deactivate() { isActive_ = false; }
  CharacterRecoveryState RecoveryState() const { return recoveryState_; }
  // Stores the state as given and touches neither health nor the life flag.
  // RecoverFromSeriousInjury is the call that also brings a character back to life.
  void SetRecoveryState(CharacterRecoveryState state) { recoveryState_ = state; }
  void RefreshRecoveryState();
  bool IsSeriouslyInjured() const;                     // also when dead or without health
  bool RecoverFromSeriousInjury(float currentHealth);  // revives a dead character

  // Hits and heals on the model only, without visual feedback.
  DamageResult TakeDamage(const DamageInfo& info) { return hits.TakeDamage(info); }
  void TakeDamage(float damage);
  HealingResult Heal(const HealingInfo& info) { return hits.Heal(info); }
  void Heal(float amount);
  // Hits and heals through the bound view, if any, so that feedback and death are shown.
  DamageResult ReceiveDamage(const DamageInfo& info);
  HealingResult ReceiveHealing(const HealingInfo& info);
  // For hits that bypassed the view: plays the death if the view still shows the character alive.
  void ShowDeathIfMissed();
  bool TryBlockSkillEffect(SkillEffectContext& context) { return hits.TryBlockSkillEffect(context); }
  bool IsSkillCastBlocked(int castId) const { return hits.IsSkillCastBlocked(castId); }
  // The blocked ids are held by hits and are dropped by ClearBattleState, at the start as well as
  // the end of a session, so a block doesn't carry over into the next battle.
  void BlockSkillCast(int castId) { hits.BlockSkillCast(castId); }

  // Level and experience.
  int Level() const { return progress.Level(); }
  int CurrentExperience() const { return progress.CurrentExperience(); }
  int ExperienceToNextLevel() const { return progress.ExperienceToNextLevel(); }
  int EffectiveMaxLevel() const { return progress.ResolveEffectiveMaxLevel(); }
  bool IsAtEffectiveMaxLevel() const { return progress.IsAtEffectiveMaxLevel(); }
  // Another name for IsAtEffectiveMaxLevel, so the answer follows the effective cap and can change
  // when that cap does, without the level itself changing.
  bool IsMaxLevel() const { return IsAtEffectiveMaxLevel(); }
  void AddExperience(int amount) { progress.AddExperience(amount); }
  void ClearCurrentExperience() { progress.ClearCurrentExperience(); }
  void RefreshProgressionForCurrentGamePhase() { progress.RefreshForCurrentGamePhase(); }
  void ResetToLevel(int targetLevel) { progress.ResetToLevel(targetLevel); }
  // Sets both the gamePhase and the curve option, while the debug variant below sets gamePhase and
  // leaves curve at its default. ResetToLevel passes no options at all.
  void ResetToLevelIgnoringCaps(int targetLevel) {
    progress.ResetToLevel(targetLevel, {.gamePhase = true, .curve = true});
  }
  void DebugResetToLevelIgnoringPhaseCap(int targetLevel) {
    progress.ResetToLevel(targetLevel, {.gamePhase = true});
  }
  // Three ints are followed by two floats, so arguments swapped within a group still compile. Keep
  // to the order level, experience, experience to next level, then health, mana.
  void RestorePersistentState(int targetLevel, int currentExperience, int experienceToNextLevel,
                              float currentHealth, float currentMana, bool isAlive,
                              CharacterRecoveryState recoveryState);

  // The primary skill. Level 0: not learned. The caller charges the upgrade's gold.
  int PrimarySkillLevel() const { return primarySkillLevel_; }
  SkillResolvedData ResolvePrimarySkill() const;  // at the character's own level
  bool CanUpgradePrimarySkill() const;
  bool TryGetPrimarySkillUpgradeRequirement(int& costGold, int& requiredCharacterLevel) const;
  bool TryGetPrimarySkillUpgradeCostGold(int& costGold) const;
  bool TryUpgradePrimarySkillLevel();
  void RestorePrimarySkillLevel(int value);

  // Battle behaviour. Trait rebuilds return it to the template's.
  void ResetBattleBehaviorFromTemplate();
  float CurrentSkillCastChance() const { return skillCastChance_; }
  void SetCurrentSkillCastChance(float chance);
  BattleTargetPolicy CurrentTargetPolicy() const { return targetPolicy_; }
  // Stored directly, like the basic attack damage type below. As a trait rebuild returns the
  // behaviour to the template's, a value set here has to be set again after RebuildTraitState.
  void SetCurrentTargetPolicy(BattleTargetPolicy policy) { targetPolicy_ = policy; }
  void SetCurrentAttackRange(int range);
  void SetCurrentMoveRange(int range);
  DamageType CurrentBasicAttackDamageType() const { return basicAttackDamageType_; }
  void SetBasicAttackDamageType(DamageType type) { basicAttackDamageType_ = type; }
  // The key added last wins.
  void SetPrimarySkillTargetPolicyOverride(const std::string& sourceKey, BattleTargetPolicy policy);
  void ClearPrimarySkillTargetPolicyOverride(const std::string& sourceKey);
  // Drops the overrides of every source at once. To take back a single source's override and leave
  // the others in force, use the variant with a key.
  void ClearPrimarySkillTargetPolicyOverrides() { targetPolicyOverrides_.clear(); }
  BattleTargetPolicy GetPrimarySkillTargetPolicy() const;
  float GetEffectiveActionInterval(float minimumInterval) const;

  // Equipment, charms and reagents.
  const std::vector<std::shared_ptr<EquipItemRuntime>>& Equipments() const { return gear.Equipments(); }
  void AddEquipment(const std::shared_ptr<EquipItemRuntime>& equipment) { gear.AddEquipment(equipment); }
  void RemoveEquipmentWithSameType(const EquipItemRuntime& equipment) {
    gear.RemoveEquipmentWithSameType(equipment);
  }
  bool RefreshEquippedRuntime(const std::shared_ptr<EquipItemRuntime>& equipment) {
    return gear.RefreshEquippedRuntime(equipment);
  }
  const std::vector<std::shared_ptr<ItemRuntime>>& EquippedCharms() const { return gear.EquippedCharms(); }
  std::shared_ptr<ItemRuntime> GetEquippedCharm(CharacterCharmSlot slot) const {
    return gear.GetEquippedCharm(slot);
  }
  bool TryEquipCharm(const std::shared_ptr<ItemRuntime>& charm, std::string& reason) {
    return gear.TryEquipCharm(charm, reason);
  }
  bool TryRemoveCharm(CharacterCharmSlot slot, std::shared_ptr<ItemRuntime>& removedCharm) {
    return gear.TryRemoveCharm(slot, removedCharm);
  }
  int MaxReagentSlots() const { return gear.MaxReagentSlots(); }
  const std::vector<std::string>& AppliedReagentItemIds() const { return gear.AppliedReagentItemIds(); }
  bool CanApplyReagent(const ReagentItemData* reagent, std::string& reason) const {
    return gear.CanApplyReagent(reagent, reason);
  }
  bool TryApplyReagent(const ReagentItemData* reagent, std::string& reason) {
    return gear.TryApplyReagent(reagent, reason);
  }
  bool TryRemoveAppliedReagentAt(int index, std::string& reason) {
    return gear.TryRemoveAppliedReagentAt(index, reason);
  }
  bool CanReplaceAppliedReagentAt(int index, const ReagentItemData* reagent, std::string& reason) const {
    return gear.CanReplaceAppliedReagentAt(index, reagent, reason);
  }
  bool TryReplaceAppliedReagentAt(int index, const ReagentItemData* reagent, std::string& reason) {
    return gear.TryReplaceAppliedReagentAt(index, reagent, reason);
  }
  void RestoreAppliedReagents(const std::vector<std::string>& ids) { gear.RestoreAppliedReagents(ids); }

  // The vehicle. Levels 1 to 3.
  const VehicleDefinitionSO* Vehicle() const { return vehicle.Definition(); }
  // Derived from the definition pointer and not stored separately, so it can't disagree with
  // Vehicle(). After ClearVehicle it is false, because the definition is then null.
  bool HasVehicle() const { return Vehicle() != nullptr; }
  const std::string& CurrentVehicleVariantId() const { return vehicle.VariantId(); }
  int CurrentVehicleLevel() const { return vehicle.Level(); }
  const std::string& EquippedVehicleInstanceId() const { return vehicle.InstanceId(); }
  void SetVehicle(const VehicleDefinitionSO* definition, const std::string& variantId = {},
                  int vehicleLevel = 1) {
    vehicle.Set(definition, variantId, vehicleLevel);
  }
  // For a vehicle that has an identity of its own. variantId and instanceId are both strings, so
  // swapping them compiles without a warning; the variant comes first.
  void SetVehicleInstance(const VehicleDefinitionSO* definition, const std::string& variantId,
                          const std::string& instanceId, int vehicleLevel = 1) {
    vehicle.SetInstance(definition, variantId, instanceId, vehicleLevel);
  }
  // Sets the present definition and level again with another variant: a level 2 vehicle is passed
  // on with level 2. Without a vehicle the definition passed on is null.
  void SetVehicleVariant(const std::string& variantId) {
    SetVehicle(Vehicle(), variantId, CurrentVehicleLevel());
  }
  // Removal takes the same path as a change, with a null definition, a blank variant and level 1,
  // so there is no second routine to keep in step with Set.
  void ClearVehicle() { vehicle.Set(nullptr, {}, 1); }

  // The battle session, from registration to removal.
  bool IsInBattleSession() const { return isInBattleSession_; }
  std::optional<BattleSide> Side() const;                // none outside a battle
  bool IsOnSideOf(const CharacterRuntime& other) const;  // outside a battle, only of itself
  bool IsEnemyOf(const CharacterRuntime& other) const;   // outside a battle, of nobody
  // Reset when a session begins and not when it ends, so the count of the last battle can still be
  // read afterwards. It grows in the two hooks that follow a primary skill cast and a basic
  // attack.
  int BattleKillCount() const { return battleKillCount_; }
  void BeginBattleSession();
  void EndBattleSession();
  void ClearExplorationSessionModifiers();
  // BeginBattleSession doesn't make this call. It also clears the cataclysm state of its own
  // character, so call this once the characters that may receive stacks have begun their session,
  // or the stacks are lost.
  void ApplyVehicleBattleStartCataclysmStacks() { vehicle.ApplyBattleStartCataclysmStacks(); }
  void UpdateTemporaryModifiers(float deltaTime);  // every frame while alive and shown
  void AddTimedState(Name key, float durationSeconds) { timedStates.Add(key, durationSeconds); }
  bool HasTimedState(Name key) const { return timedStates.Has(key); }
  float GetTimedStateRemaining(Name key) const { return timedStates.Remaining(key); }
  void RemoveTimedState(Name key) { timedStates.Remove(key); }
  // This and the three queries below look up a key in timedStates and keep no flags of their own.
  // A state therefore ends without further work when its time runs out, when it is removed or when
  // the battle state is cleared.
  bool IsStunned() const { return HasTimedState(TimedState::Stunned); }
  bool IsTaunting() const { return HasTimedState(TimedState::Taunt); }
  bool IsPendingRevive() const { return HasTimedState(TimedState::PendingRevive); }
  bool IsDamageImmune() const { return HasTimedState(TimedState::DamageImmune); }
  void ApplyStun(float durationSeconds, const std::string& popupText);

  // Cataclysm.
  CataclysmSourceSnapshot GetEffectiveCataclysmSource() const { return cataclysm.EffectiveSource(); }
  // Type and level each fetch a new snapshot. Code that needs both should call
  // GetEffectiveCataclysmSource once, so that the two values belong to the same source.
  CataclysmType EffectiveCataclysmType() const { return GetEffectiveCataclysmSource().type; }
  int EffectiveCataclysmLevel() const { return GetEffectiveCataclysmSource().level; }
  // The vector belongs to the caller, but the stacks it points to don't. Don't hold on to the
  // pointers across calls that add, consume or clear stacks.
  std::vector<const CataclysmStackRuntime*> CataclysmStacks() const { return cataclysm.Active(); }
  void ApplyCataclysmStacks(CataclysmType type, int stackCount, float durationSeconds, int sourceLevel,
                            Name sourceId, const CharacterPtr& source) {
    cataclysm.Add(type, stackCount, durationSeconds, sourceLevel, sourceId, source);
  }
  // The out parameter is written in both cases: on false it is null, whatever it held before.
  bool TryGetCataclysmStack(CataclysmType type, const CataclysmStackRuntime*& stack) const {
    stack = cataclysm.Find(type);
    return stack != nullptr;
  }
  bool TryConsumeCataclysmStacks(CataclysmType type, int stackCount) {
    return cataclysm.TryConsume(type, stackCount);
  }
  float GetFrostbiteAttackSpeedReductionPercent() const;

  // Traits. The Notify methods call traits and the primary skill's modules in a fixed order.
  const std::vector<CharacterTraitRuntimeEntry>& TraitEntries() const { return traits.Entries(); }
  void RebuildTraitState() { traits.Rebuild(); }
  void RegisterTemporaryTraitDefinitions(const std::vector<const CharacterTraitDefinitionSO*>& definitions,
                                         const std::string& sourceId) {
    traits.RegisterTemporary(definitions, sourceId);
  }
  void NotifyBeforePrimarySkillCast(SkillContext& context);  // previews too, then without a target
  // Call it once the result of the cast is known: besides informing the listeners it counts a
  // kill, so calling it twice for one deadly hit would count that kill twice. The same goes for
  // NotifyAfterBasicAttack.
  void NotifyAfterPrimarySkillCast(SkillContext& context, const DamageResult& result);
  void NotifyBeforeBasicAttack(BasicAttackTraitContext& context);
  void NotifyBasicAttackFired(BasicAttackTraitContext& context);
  void NotifyAfterBasicAttack(BasicAttackTraitContext& context, const DamageResult& result);
  void NotifyBeforeBattleEscape() { traits.BeforeBattleEscape(); }
  float GetBasicAttackManaCostFlatReduction() const { return traits.BasicAttackManaCostFlatReduction(); }
  int GetSearchDropRarityTierOffsetBonus() const { return traits.SearchDropRarityTierOffsetBonus(); }

  // The scene component that shows this character; the last one bound.
  ICharacterView* OwnerCharacter() const { return view_; }
  // The view is not owned, and null unbinds it. A view that is destroyed while still bound would
  // leave a dangling pointer behind, which Side() and ApplyStun would then use.
  void BindCharacter(ICharacterView* view) { view_ = view; }

  // Summons.
  CharacterPtr SummonOwnerRuntime() const { return summonOwner_.lock(); }
  void BindSummonOwner(const CharacterPtr& owner);
  float SummonHitDodgeDebuffPercent() const { return summonHitDodgeDebuffPercent_; }
  float SummonHitDodgeDebuffDuration() const { return summonHitDodgeDebuffDuration_; }
  float SummonOwnerManaRestoreOnHit() const { return summonOwnerManaRestoreOnHit_; }
  void ConfigureSummonOnHitEffects(float dodgeDebuffPercent, float dodgeDebuffDuration,
                                   float ownerManaRestoreOnHit);

 private:
  friend class CharacterProgress;  // replaces the stats, restores life
  friend class HitIntake;          // ends life
  // Private, so that outside code has to go through Create. The object must be owned by a shared
  // pointer before shared_from_this works, which also means that this constructor can't use it
  // yet.
  CharacterRuntime(const CharacterStatTemplateSO& characterTemplate, const std::string& characterName,
                   std::vector<TeamSkill> teamSkills);
  CharacterStats FreshStats();
  int ResolveInitialPrimarySkillLevel(int requestedLevel) const;
  void ClearBattleState();
  // The call receives the module as a const Interface& and the resolved skill data. The template's
  // body is in character_session.cpp, so other source files can't instantiate it from this header.
  template <class Interface, class Call>
  void InvokePrimarySkillModules(Call call);

  // A reference, not a copy: the template has to outlive the character, and values read from it
  // directly follow later changes to it.
  const CharacterStatTemplateSO& template_;
  std::string name_;
  int instanceNumber_;
  std::vector<TeamSkill> teamSkills_;
  CharacterStats stats_;
  float debugDodgeRateCapBonus_ = 0;

  bool isAlive_ = true, isActive_ = false;
  CharacterRecoveryState recoveryState_ = CharacterRecoveryState::Normal;

  int primarySkillLevel_ = 0;
  float skillCastChance_ = 1;
  BattleTargetPolicy targetPolicy_ = BattleTargetPolicy::FrontlineFirst;
  DamageType basicAttackDamageType_ = DamageType::Physical;
  // One source's claim on the skill's targeting. The entries sit in a vector because their order
  // carries meaning: a map sorted by key would lose which one was added last.
  struct SkillTargetPolicyOverrideEntry {
    std::string sourceKey;
    BattleTargetPolicy policy;
  };
  std::vector<SkillTargetPolicyOverrideEntry> targetPolicyOverrides_;

  bool isInBattleSession_ = false;
  int battleKillCount_ = 0;
  // Null until a view is bound, so a character can take part in model code without a scene. Check
  // it before use, as the session code does.
  ICharacterView* view_ = nullptr;
  // Weak, so a summon doesn't keep its owner alive and the two can't form an ownership cycle.
  // SummonOwnerRuntime returns null once the owner is gone.
  std::weak_ptr<CharacterRuntime> summonOwner_;
  float summonHitDodgeDebuffPercent_ = 0, summonHitDodgeDebuffDuration_ = 0;
  float summonOwnerManaRestoreOnHit_ = 0;

 public:
  // Collaborators; public for each other and for their tests.
  TimedStates timedStates;
  // Members are constructed in the order of declaration, so the collaborators come after the plain
  // state above. A constructor here may read the stats but not a collaborator declared further
  // down: traits, for example, must not use gear yet. Destruction runs the other way round, so the
  // collaborators go while the stats still exist. Keep both in mind when moving these lines.
  CharacterTraits traits{*this};
  CharacterGear gear{*this};
  CharacterVehicle vehicle{*this};
  CharacterProgress progress{*this};
  HitIntake hits{*this};
  CharacterCataclysm cataclysm{*this};
};
