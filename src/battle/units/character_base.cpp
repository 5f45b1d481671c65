/*
 * Puts a character model on the field: hits, heals and gear go to the model first, then a mirrored
 * alive flag and the visuals follow. A model arrives either from the template in OnCreate or
 * through BindRuntime. Both paths end in ShowRuntime, which links model and body in both
 * directions before anything is read from it, and ReleaseRuntime undoes that link. The battle unit
 * is held weakly, so questions about side or opponents have empty answers once it is gone.
 */
#include "battle/units/character_base.h"

#include "battle/battle_manager.h"
#include "battle/show/battle_shoot_view.h"
#include "battle/show/battle_unit_death_view.h"
#include "battle/show/battle_unit_summon_spawn_view.h"
#include "battle/show/character_hud.h"
#include "battle/units/battle_unit_motion.h"
#include "battle/units/battle_unit_runtime.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/draw/sprite.h"

static constexpr Color PendingReviveColor{0.45f, 0.45f, 0.45f, 1};

// Models.

void CharacterBase::OnCreate() {
  ResolveParts();
  // A model bound before creation is kept. The template serves only a body that has none yet.
  if (runtime_) return;
  if (!characterTemplate) {
    Log::Error("CharacterBase", "CharacterTemplate is not assigned!");
    return;
  }
  // Without a curve the next level costs 100 experience, whatever the starting level.
  const ExperienceCurveSO* curve = characterTemplate->experienceCurve;
  ShowRuntime(CharacterRuntime::Create(characterTemplate, characterTemplate->characterID, level, 0,
                                       curve ? curve->GetExpToNextLevel(level) : 100,
                                       characterTemplate->teamSkills));
}

// The running cast is interrupted while the old model is still in place, because the modules'
// OnInterrupted hooks work on it. A null model ends the cast but leaves the present model bound.
void CharacterBase::BindRuntime(const CharacterPtr& runtime) {
  InterruptActivePrimarySkill();
  if (runtime) ShowRuntime(runtime);
}

// Needs a model that isn't null. It is taken by value because BindRuntime may be handed a
// reference to runtime_ itself, which ForgetRuntime clears.
void CharacterBase::ShowRuntime(CharacterPtr runtime) {
  ForgetRuntime();
  runtime_ = std::move(runtime);
  runtime_->BindCharacter(this);
  ResolveParts();
  // The cast resolves its skill data through Runtime(), so this must come after runtime_ is set.
  RefreshPrimarySkillConfigFromRuntime();
  cast.ForgetCooldown();
  SyncMirrorFromRuntime();
  ApplyVisualFromTemplate();
  ResetBattleVisualState();
}

void CharacterBase::RefreshPrimarySkillConfigFromRuntime() {
  ApplyPrimarySkillConfig(runtime_ ? &runtime_->Template().primarySkillConfig : nullptr);
}

// The order matters: hooks of the interrupted cast may still need model and unit, and Deactivate
// logs the character's name, which is lost with the model. Without a model this still drops the
// unit.
void CharacterBase::ReleaseRuntime() {
  InterruptActivePrimarySkill();
  if (runtime_) {
    runtime_->EndBattleSession();
    Deactivate();
  }
  ForgetRuntime();
  unit_.reset();
}

// Another body may show the model by now.
void CharacterBase::ForgetRuntime() {
  // Clearing the link without this check would cut the model off from its new body.
  if (runtime_ && runtime_->OwnerCharacter() == this) runtime_->BindCharacter(nullptr);
  runtime_.reset();
}

// Looks up only the parts that are still missing, so it can be called repeatedly, and a part that
// wasn't there earlier is found by a later call.
void CharacterBase::ResolveParts() {
  if (!picture_) picture_ = Object().FindInChildren<Sprite>(SceneObject::Which::All);
  if (!motion_) motion_ = Find<BattleUnitMotion>();
  if (!shootView_) shootView_ = Find<BattleShootView>();
  if (!deathView_) deathView_ = Find<BattleUnitDeathView>();
  if (!spawnView_) spawnView_ = Find<BattleUnitSummonSpawnView>();
  if (!hud_) hud_ = Find<CharacterHudBinder>();
}

// Without a model the flag keeps its last value.
void CharacterBase::SyncMirrorFromRuntime() {
  if (runtime_) showsAlive_ = runtime_->IsAlive();
}

// Units stand on the field during the start prompt, which must not use up their timed effects.
static bool BattleWaitsForItsStart() {
  // With no battle manager the answer is no, so timed effects also run outside a battle.
  const BattleManager* battle = BattleManager::Instance();
  return battle && battle->Phase() == BattleManager::BattlePhase::Prepared;
}

void CharacterBase::OnUpdate() {
  // The local copy keeps the model alive to the end of the update, even if an effect makes the
  // body drop runtime_ meanwhile.
  const CharacterPtr character = runtime_;
  if (!character) return;
  if (character->IsAlive() && !BattleWaitsForItsStart()) character->UpdateTemporaryModifiers(Clock::Delta());
  // Comes after the timed effects, and also runs for a model that is no longer alive, so that a
  // death among them can be noticed in the same frame.
  character->ShowDeathIfMissed();
  SyncMirrorFromRuntime();
}

void CharacterBase::OnDisable() {
  // Stopping the routines alone would leave the cast marked as active and its modules without
  // their OnInterrupted call.
  InterruptActivePrimarySkill();
  StopRoutines();
  feedback.Reset();
  telegraph.Reset();
  cataclysms.HideAll();
}

void CharacterBase::Activate() {
  if (runtime_) runtime_->Activate();
  SyncMirrorFromRuntime();
  LogEvent("已激活");
}
void CharacterBase::Deactivate() {
  if (runtime_) runtime_->Deactivate();
  SyncMirrorFromRuntime();
  LogEvent("已停用");
}
void CharacterBase::LogEvent(std::string_view event) const {
  Log::Info("CharacterBase", "{} {}", DisplayName(), event);
}

// Hits and heals.

DamageResult CharacterBase::TakeDamage(const DamageInfo& info) {
  const CharacterPtr character = runtime_;
  // A hit on a missing or dead character gives an empty result, without flash or popup.
  if (!character || !character->IsAlive()) return {};
  const DamageResult result = character->TakeDamage(info);
  SyncMirrorFromRuntime();
  // A dodged hit has no flash but still gets its popup.
  if (!result.isDodged) feedback.PlayHitFlash();
  feedback.ShowDamagePopup(result);
  // The flag was copied from the model just above, so a fatal hit leads to Die only after its own
  // flash and popup have started.
  if (!showsAlive_) Die();
  return result;
}

void CharacterBase::TakeDamage(float damage) {
  TakeDamage({.baseDamage = damage,
              .type = DamageType::Physical,
              .canCrit = false,
              .critMultiplier = 1,
              .sourceId = "Unknown"});
}

void CharacterBase::Heal(float amount) {
  if (runtime_) runtime_->Heal(amount);
  SyncMirrorFromRuntime();
}

HealingResult CharacterBase::Heal(const HealingInfo& info) {
  if (!runtime_) return {};
  const HealingResult result = runtime_->Heal(info);
  SyncMirrorFromRuntime();
  return result;
}

// Death and revival.

// A nested hit may have killed the character already. Then this runs twice, and only the second run knows
// whether a revive is pending.
void CharacterBase::Die() {
  InterruptActivePrimarySkill();
  showsAlive_ = false;
  if (!runtime_) return;
  // Goes straight to the model. The body's virtual Deactivate would add the log lines of an
  // ordinary deactivation.
  runtime_->Deactivate();
  LogEvent("已死亡");
  PlayDeathVisual();
  OnDeath();
}

// A pending revive wins over the death sequence: the body stays visible in grey. With
// InstantDeathVisualHidden and no death view, picture and HUD are hidden at once. With neither,
// the picture is left as it is.
void CharacterBase::PlayDeathVisual() {
  if (runtime_->IsPendingRevive()) return ApplyPendingReviveVisual();
  const bool staysWhereItIs = runtime_->HasTimedState(TimedState::InstantDeathVisualHidden);
  if (DeathView())
    DeathView()->PlayDeathSequence(!staysWhereItIs);
  else if (staysWhereItIs)
    HideBattleVisualImmediately();
}

bool CharacterBase::IsDeathVisualPlaying() const { return DeathView() && DeathView()->IsPlaying(); }

bool CharacterBase::BlocksBattleCell() const {
  // The flag alone isn't enough: it turns false at death, while the body may still dissolve or get
  // up again in this cell.
  return showsAlive_ || IsDeathVisualPlaying() || (runtime_ && runtime_->IsPendingRevive());
}

bool CharacterBase::TryReviveInBattle(float healthPercent, const std::string& popupText) {
  if (!runtime_) return false;
  // The percentage is a fraction of maximum health: 0.3 with a maximum of 200 gives 60, and 1.5 is
  // cut to the full 200.
  const float health = Clamp01(healthPercent) * runtime_->Stats().maxHealth.GetValue();
  // If the model refuses the recovery, visuals and timers stay untouched.
  if (!runtime_->RecoverFromSeriousInjury(health)) return false;
  ResetBattleVisualState();
  SyncMirrorFromRuntime();
  // Keeps the unit from acting in the very moment it gets up. A later action time that is already
  // set stays.
  DelayNextAction(0.1f);
  if (!IsBlank(popupText)) ShowStatusPopup(popupText);
  return true;
}

void CharacterBase::ApplyPendingReviveVisual() {
  // An earlier run of Die may have started the death sequence already, so it is taken back first.
  // The tint goes on last, so that neither reset can overwrite it.
  if (DeathView()) DeathView()->ResetToAliveState();
  feedback.Reset();
  if (Sprite* picture = BodySprite()) {
    picture->SetVisible(true);
    picture->SetTint(PendingReviveColor);
  }
}

void CharacterBase::ResetBattleVisualState() {
  if (DeathView()) DeathView()->ResetToAliveState();
  if (Sprite* picture = BodySprite()) picture->SetVisible(true);
  feedback.Reset();
  telegraph.Reset();
}

void CharacterBase::HideBattleVisualImmediately() {
  if (Sprite* picture = BodySprite()) picture->SetVisible(false);
  if (Hud()) Hud()->SetHudVisible(false);
}

void CharacterBase::ApplyVisualFromTemplate() {
  Sprite* picture = BodySprite();
  if (!picture || !runtime_) return;
  // A model without a display sprite keeps the picture that is already shown.
  if (const Picture shown = runtime_->GetDisplaySprite()) picture->SetPicture(shown);
  // Only vehicles are mirrored. The flip is written every time, so it also goes away when the
  // vehicle does.
  picture->SetFlipX(facesLeft && runtime_->HasVehicle());
  picture->SetVisible(true);
}

// The routine is started on the picture, not on this component. Without a picture it is dropped
// and an empty handle returned.
RoutineHandle CharacterBase::StartLook(Routine look) {
  return BodySprite() ? BodySprite()->StartRoutine(std::move(look)) : RoutineHandle();
}

// For the developers' panels.

void CharacterBase::DemoEquipmentSystem() {
  Log::Info("CharacterBase", "=== 装备系统演示 ===");
  if (!Runtime()) return;
  const auto add = [](CharacterStat& stat, float value, const char* source) {
    stat.AddModifier({.value = value,
                      .type = StatModType::Flat,
                      .duration = StatModDuration::Permanent,
                      .sourceType = StatModSourceType::Equipment,
                      .sourceID = source});
  };
  CharacterStats& stats = Runtime()->Stats();
  add(stats.attack, 15, "Equipment_Sword");
  // The critical rate is a fraction, so a flat 0.1 is the 10% in the log line.
  add(stats.criticalRate, 0.1f, "Equipment_Sword");
  Log::Info("CharacterBase", "装备了 烈焰之剑: +15 攻击力, +10% 暴击率");
  add(stats.physicalResist, 8, "Equipment_Armor");
  add(stats.maxHealth, 30, "Equipment_Armor");
  Log::Info("CharacterBase", "装备了 守护铠甲: +8 物理抗性, +30 最大生命值");
}

void CharacterBase::DemoBuffSystem() const { Log::Info("CharacterBase", "=== Buff系统演示 ==="); }

void CharacterBase::AddEquipment(const std::shared_ptr<EquipItemRuntime>& equipment) {
  if (!runtime_) return;
  runtime_->AddEquipment(equipment);
  SyncMirrorFromRuntime();
}

void CharacterBase::RemoveEquipmentWithSameType(const EquipItemRuntime& equipment) {
  if (!runtime_) return;
  runtime_->RemoveEquipmentWithSameType(equipment);
  SyncMirrorFromRuntime();
}

void CharacterBase::SetVehicle(const VehicleDefinitionSO* vehicle, const std::string& variantId) {
  if (!runtime_) return;
  runtime_->SetVehicle(vehicle, variantId);
  SyncMirrorFromRuntime();
  // The vehicle decides both picture and flip, so the look has to be applied again.
  ApplyVisualFromTemplate();
}

void CharacterBase::AddExperience(int amount) {
  if (!runtime_) return;
  // Read beforehand, because the model raises its level inside AddExperience. A jump from level 3
  // to 5 calls LevelUp once, and it logs level 5.
  const int levelBefore = runtime_->Level();
  runtime_->AddExperience(amount);
  SyncMirrorFromRuntime();
  LogEvent(fmt::format("获得 {} 经验值，当前: {}/{}", amount, runtime_->CurrentExperience(),
                       runtime_->ExperienceToNextLevel()));
  if (runtime_->Level() > levelBefore) LevelUp();
}

void CharacterBase::LevelUp() {
  if (!runtime_) return;
  LogEvent(fmt::format("升级！现在是 {} 级", runtime_->Level()));
  Log::Info("CharacterBase", "下一级需要 {} 经验值", runtime_->ExperienceToNextLevel());
}

void CharacterBase::DebugPlaySkillTelegraph() {
  ResolveParts();
  PlaySkillTelegraph(GetSkillTelegraphDuration());
}

void CharacterBase::DebugSetLevel(int targetLevel) {
  if (!runtime_) return;
  runtime_->ResetToLevel(targetLevel);
  SyncMirrorFromRuntime();
}

// Its place in the battle.

Vec2 CharacterBase::WorldPosition() const {
  return Motion() ? Motion()->RestPlace() : Object().WorldPosition();
}

// Without a motion component no rest place is stored: the object itself moves, and only when snap
// is set.
void CharacterBase::SetRestPlace(Vec2 world, bool snap) {
  if (Motion()) Motion()->SetRestPlace(world);
  if (!snap) return;
  if (Motion())
    Motion()->SnapToOrigin();
  else
    Object().SetWorldPosition(world);
}

std::optional<BattleSide> CharacterBase::Side() const {
  const BattleUnitPtr unit = unit_.lock();
  return unit ? std::optional(unit->side) : std::nullopt;
}

void CharacterBase::DelayNextAction(float seconds) {
  if (const BattleUnitPtr unit = unit_.lock()) unit->DelayNextAction(seconds);
}

void CharacterBase::RequestImmediatePrimarySkillCast() {
  if (const BattleUnitPtr unit = unit_.lock()) unit->RequestImmediatePrimarySkillCast();
}

CharacterList CharacterBase::LivingOpponents() const {
  // Checked before the manager is required, so a body outside a battle gets an empty list and
  // needs no manager.
  const BattleUnitPtr unit = unit_.lock();
  CharacterList living;
  if (!unit) return living;
  for (const BattleUnitPtr& opponent : BattleManager::Require().GetOpposingUnits(unit->side))
    if (opponent->IsAlive()) living.push_back(opponent->character);
  return living;
}
