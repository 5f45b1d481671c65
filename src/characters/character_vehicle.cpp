/*
 * Mounts a vehicle on a character, turns its bonuses into stat modifiers and runs its battle
 * effects. Set swaps the vehicle, variant or level, and the modifiers are found again by a source
 * id built from the mount. In battle, Tick drives regeneration and periodic cataclysm stacks,
 * while other entry points react to the battle start, a primary skill cast and a hit taken. These
 * read their strength from the definition at the current level and do nothing without a vehicle.
 */
#include "characters/character_vehicle.h"

#include <algorithm>

#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "engine/core/random.h"
#include "engine/core/text.h"

static const Name VehiclePrimarySkillRefreshRuntimeKey = "Vehicle.PrimarySkillRefreshChecked";  // bool

// Mounting.

std::string CharacterVehicle::ModifierSourceId() const {
  // Built from the current mount, so the result changes with Mount. The level is left out: "V1"
  // with variant "red" ends in "V1:red" at any level.
  if (!definition_) return std::string(SourceId::VehiclePrefix) + "None";
  const std::string id = IsBlank(definition_->vehicleId) ? definition_->name : definition_->vehicleId;
  return SourceId::VehiclePrefix + id + (IsBlank(variantId_) ? "" : ":" + variantId_);
}

void CharacterVehicle::MountDefault() {
  const VehicleDefinitionSO* vehicle = owner_.Template().defaultVehicle;
  if (definition_ || !vehicle) return;
  Mount(vehicle, vehicle->ResolveVariantId({}), 1);
  ApplyModifiers(true);
}

void CharacterVehicle::Mount(const VehicleDefinitionSO* vehicle, const std::string& variantId, int level) {
  definition_ = vehicle;
  variantId_ = variantId;
  level_ = level;
  cataclysmSource_ = vehicle ? vehicle->CreateCataclysmSnapshot(variantId, level) : CataclysmSourceSnapshot();
}

void CharacterVehicle::Set(const VehicleDefinitionSO* vehicle, const std::string& variantId, int level) {
  const std::string variant = vehicle ? vehicle->ResolveVariantId(variantId) : "";
  const int reachedLevel = vehicle ? VehicleDefinitionSO::ClampLevel(level) : 1;
  // Compared after resolving and clamping, so a request that comes to the same mount keeps its
  // timers and modifiers.
  if (vehicle == definition_ && variant == variantId_ && reachedLevel == level_) return;
  owner_.ApplyPassiveResourceRatioSync([&] {
    // Must run before Mount, while ModifierSourceId still names the old vehicle. This removal
    // doesn't clamp health and mana; the surrounding call keeps their ratio.
    owner_.Stats().RemoveAllModifiersFromSource(ModifierSourceId());
    Mount(vehicle, variant, reachedLevel);
    instanceId_.clear();
    ResetTimers();
    ApplyModifiers(false);
  });
}

void CharacterVehicle::SetInstance(const VehicleDefinitionSO* vehicle, const std::string& variantId,
                                   const std::string& instanceId, int level) {
  // Copied before Set, which may clear instanceId_: the argument can refer to that very string, as
  // when InstanceId() is passed back.
  const std::string instance = vehicle && !IsBlank(instanceId) ? instanceId : "";
  Set(vehicle, variantId, level);
  // Stored even when Set returned early, so an equal vehicle can still change its instance.
  instanceId_ = instance;
}

void CharacterVehicle::ApplyModifiers(bool refill) {
  if (!definition_) return;
  const std::string sourceId = ModifierSourceId();
  const auto add = [&](const std::vector<ItemStatBonus>& bonuses) {
    AddModifiersFromBonuses(owner_.Stats(), bonuses, sourceId, StatModSourceType::Vehicle);
  };
  // Makes a repeated call replace the bonuses instead of doubling them.
  owner_.Stats().RemoveAllModifiersFromSource(sourceId);
  add(definition_->GetStatBonusesForLevel(level_));
  if (const VehicleVariantEntry* variant = definition_->GetVariant(variantId_))
    add(variant->extraStatBonuses);
  if (refill) owner_.Stats().Refill();
}

// Battle.

void CharacterVehicle::ResetTimers() {
  healthRegenElapsed_ = manaRegenElapsed_ = periodicCataclysmElapsed_ = 0;
  primarySkillRefreshCooldownRemaining_ = 0;
}

// Set calls ResetTimers alone, so a change of vehicle in battle doesn't bring the battle start
// stacks again.
void CharacterVehicle::ResetBattleState() {
  ResetTimers();
  battleStartCataclysmApplied_ = false;
}

// Whole periods since the last call. What remains counts for the next one.
static int TakePeriods(float& elapsed, float deltaTime, float period) {
  elapsed += deltaTime;
  // With a period of 3, 2.5 seconds elapsed and a step of 4 make 6.5: two periods, and 0.5 stays.
  const int periods = FloorToInt(elapsed / period);
  elapsed -= period * float(periods);
  return periods;
}

void CharacterVehicle::Tick(float deltaTime) {
  if (!definition_) return;
  deltaTime = std::max(deltaTime, 0.0f);
  primarySkillRefreshCooldownRemaining_ = std::max(primarySkillRefreshCooldownRemaining_ - deltaTime, 0.0f);

  // Time spent dead or without the effect isn't saved up: elapsed goes back to 0. The owner's life
  // is checked again for each effect.
  const auto periods = [&](float& elapsed, float period, bool isDue) {
    if (owner_.IsAlive() && isDue) return TakePeriods(elapsed, deltaTime, period);
    elapsed = 0;
    return 0;
  };
  const float health = definition_->GetHealthRegenEvery3SecondsForLevel(level_);
  if (const int times = periods(healthRegenElapsed_, VehicleDefinitionSO::RegenIntervalSeconds, health > 0))
    owner_.Heal(health * float(times));

  const float mana = definition_->GetManaRegenEvery3SecondsForLevel(level_);
  if (const int times = periods(manaRegenElapsed_, VehicleDefinitionSO::RegenIntervalSeconds, mana > 0))
    owner_.Stats().RestoreMana(mana * float(times));

  const int stacks = definition_->GetPeriodicCataclysmStackCountEvery2SecondsForLevel(level_);
  if (const int times =
          periods(periodicCataclysmElapsed_, VehicleDefinitionSO::PeriodicCataclysmIntervalSeconds,
                  stacks > 0 && cataclysmSource_.IsValid()))
    GiveStacksToRiderAndEnemies(stacks * times, "VehiclePeriodic");
}

void CharacterVehicle::ApplyBattleStartCataclysmStacks() {
  if (battleStartCataclysmApplied_ || !definition_) return;
  battleStartCataclysmApplied_ = true;
  GiveStacksToRiderAndEnemies(definition_->GetBattleStartCataclysmStackCountForLevel(level_),
                              "VehicleBattleStart");
}

// A harmful cataclysm hurts its own rider too; ossification protects, so it stays with the rider.
void CharacterVehicle::GiveStacksToRiderAndEnemies(int stackCount, const char* category) {
  const CataclysmType type = cataclysmSource_.type;
  if (stackCount <= 0 || !cataclysmSource_.IsValid()) return;
  const std::string vehicleId = IsBlank(definition_->vehicleId) ? "Vehicle" : definition_->vehicleId;
  const std::string variantId = IsBlank(variantId_) ? "normal" : variantId_;
  const Name sourceId = category + (":" + vehicleId) + ":" + variantId;
  const CharacterPtr rider = owner_.shared_from_this();
  // Type and level are copies, so every bearer gets the same ones even if an effect changes the
  // vehicle meanwhile.
  const auto give = [&, level = level_](CharacterRuntime& bearer) {
    bearer.ApplyCataclysmStacks(type, stackCount, CataclysmResolver::GetStackDuration(level), level, sourceId,
                                rider);
  };
  give(owner_);
  if (type == CataclysmType::Ossification || !owner_.OwnerCharacter()) return;
  // Stacks given earlier in the loop may have killed an enemy further on, hence the second check.
  for (const CharacterPtr& enemy : owner_.OwnerCharacter()->LivingOpponents())
    if (enemy->IsAlive()) give(*enemy);
}

void CharacterVehicle::AfterPrimarySkillCast(SkillContext& context, const DamageResult& result) {
  // Passive skills cast all the time.
  const bool isPassive = EqualsIgnoreCase(owner_.CharacterId(), "P_007") ||
                         EqualsIgnoreCase(context.SkillId().Text(), "SK_P007_FocusedRhythm");
  if (!definition_ || isPassive) return;
  TryRefreshPrimarySkill(context);
  StunPrimarySkillTargets(context, result);
}

void CharacterVehicle::TryRefreshPrimarySkill(SkillContext& context) {
  ICharacterView* view = owner_.OwnerCharacter();
  bool isChecked = false;
  if (!view || (context.TryGetRuntimeValue(VehiclePrimarySkillRefreshRuntimeKey, isChecked) && isChecked))
    return;
  // Marked before the cooldown and the roll, so one cast gets a single try even if this runs again
  // with its context.
  context.SetRuntime(VehiclePrimarySkillRefreshRuntimeKey, true);
  if (primarySkillRefreshCooldownRemaining_ > 0) return;
  const float chance = definition_->GetPrimarySkillRefreshChanceForLevel(level_);
  if (chance <= 0 || !Random::Chance(chance)) return;
  // Starts on success only; a failed roll leaves the next cast free to try.
  primarySkillRefreshCooldownRemaining_ = PrimarySkillRefreshCooldownSeconds;
  view->ResetPrimarySkillCooldown();
}

void CharacterVehicle::StunPrimarySkillTargets(SkillContext& context, const DamageResult& result) {
  const float duration = definition_->GetPrimarySkillStunDurationForLevel(level_);
  if (duration <= 0) return;
  const auto stun = [&](const CharacterPtr& target) {
    if (target && target->IsAlive() && owner_.IsEnemyOf(*target)) target->ApplyStun(duration, "眩晕");
  };
  if (std::shared_ptr<CharacterList> targets; context.TryGetPrimaryImpactTargets(targets)) {
    // A copy, so that a stun that changes the shared list can't upset the loop. An empty list
    // still ends here, without the single target below.
    for (const CharacterPtr& target : CharacterList(*targets)) stun(target);
    return;
  }
  // Without a recorded list, a dodge spares the single target; a skill with no executed damage
  // result still stuns.
  if (context.hasExecutedDamageResult && result.isDodged) return;
  stun(context.damagedTarget ? context.damagedTarget : context.target);
}

void CharacterVehicle::Retaliate(const DamageInfo& info, const DamageResult& result) {
  if (!definition_ || info.isReflectedDamage || info.isSharedDamage) return;
  if (result.isDodged || result.finalDamage <= 0) return;
  const CharacterPtr& attacker = info.sourceRuntime;
  if (!attacker || !attacker->IsAlive() || !owner_.IsEnemyOf(*attacker)) return;
  const float chance = definition_->GetRetaliateStunChanceForLevel(level_);
  const float duration = definition_->GetRetaliateStunDurationForLevel(level_);
  // Rolled last, so hits that can't stun draw no random number.
  if (chance > 0 && duration > 0 && Random::Chance(chance)) attacker->ApplyStun(duration, "眩晕");
}
