/*
 * Runs a battle as a phase machine: preparing builds the teams, starting launches a per-frame
 * routine, and that routine asks for an end, waits for it to settle and finishes the battle.
 * Requests for an end go through RequestBattleEnd, which locks the battle into Resolving on the
 * first one. An outcome, an escape and a stop share StopProcessing and then BecomeIdle, in that
 * order, because the results must be read before the units are cleaned up. Time scale and fixed
 * step are global, so they are set at the start and put back at the end.
 */
#include "battle/battle_manager.h"

#include <algorithm>

#include "characters/player_manager.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "items/collection_bonuses.h"

// Preparation.

bool BattleManager::PrepareBattle() {
  // Also true while a battle runs, so a repeated call neither rebuilds the teams nor wipes the
  // results.
  if (IsBattlePrepared()) return true;
  ForgetLastBattle();
  if (auto* collection = ICollectionBonuses::Current()) collection->ReapplyCurrentBuffToPlayers();
  teams.BuildBattleTeams();
  // Comes before the check for empty sides, so it happens for a failed preparation too.
  teams.ClearPending();
  if (!BecomePrepared()) {
    Log::Warning("BattleManager", "无法开战，至少一方队伍为空。");
    return false;
  }
  LogVerbose("双方队伍已就位。");
  return true;
}

void BattleManager::ForgetLastBattle() {
  lastExpRewards_.clear();
  lastEnemyResources_.clear();
  lastStatistics_ = {};
  lastTimedOut_ = false;
  tracker.Reset();
}

bool BattleManager::BecomePrepared() {
  if (units.player.empty() || units.enemy.empty()) {
    BecomeIdle();
    tracker.Reset();
    return false;
  }
  phase_ = BattlePhase::Prepared;
  ResetEscape();
  return true;
}

void BattleManager::BecomeIdle() {
  phase_ = BattlePhase::Idle;
  end_.Clear();
  resolvingStartedFrame_ = -1;
  // The rule holds for one battle; a preparation that fails clears it as well, since it passes
  // through here.
  playerWinsOnSimultaneousDefeat_ = false;
  teams.CleanupSpawnedUnits();
  teams.ResetCurrentBattlePartyOverride();
  ResetEscape();
}

void BattleManager::SetEnemyCharacterList(const CharacterList& enemies) {
  teams.enemies.clear();
  std::ranges::copy_if(enemies, std::back_inserter(teams.enemies),
                       [](const CharacterPtr& enemy) { return enemy != nullptr; });
}

// Start and phases.

void BattleManager::StartPreparedBattle() {
  // PrepareBattle returns true for a battle in progress, so without the first check a second call
  // would restart the clock and the result routine.
  if (IsBattleRunning() || !PrepareBattle()) return;
  phase_ = BattlePhase::Running;
  startTime_ = Clock::Now();
  // A positive override counts for this battle only: with 90 set, this one lasts 90 seconds and
  // the next one takes the settings' value again.
  maxDuration_ = nextMaxDuration_ > 0 ? nextMaxDuration_ : settings.maxBattleDuration;
  ClearNextBattleMaxDurationOverride();
  escape.StartCooldown();
  OnEscapeStateChanged.Raise();
  teams.ApplyVehicleStartEffects();
  teams.ApplyBattleStartEnvironmentDamage();
  ApplyBattleTimeScale();
  teams.BeginActing();
  // The phase must already be Running, as the routine's loop ends as soon as it finds no running
  // battle.
  resultLoop_ = StartRoutine(BattleResultLoop());
  LogVerbose("战斗开始。");
}

Routine BattleManager::BattleResultLoop() {
  while (IsBattleRunning()) {
    // Evaluated on each pass, also while resolving; None is ignored by RequestBattleEnd, so an
    // undecided field changes nothing.
    RequestBattleEnd(EvaluateImmediateBattleEnd());
    if (CanFinalizePendingBattleEnd()) {
      FinalizePendingBattleEnd();
      co_return;
    }
    co_await NextFrame();
  }
}

bool BattleManager::IsTimeUp() const { return Clock::Now() - startTime_ >= maxDuration_; }

BattleEndKind BattleManager::EvaluateImmediateBattleEnd() const {
  return BattleEnd::EvaluateImmediate(units, IsTimeUp(), playerWinsOnSimultaneousDefeat_);
}

// While the battle resolves, an end of higher priority still replaces the pending one: the last hero may die
// while the enemies dissolve.
BattleEndKind BattleManager::RequestBattleEnd(BattleEndKind requested) {
  if (requested == BattleEndKind::None || !IsBattleRunning()) return BattleEndKind::None;
  end_.Request(requested, EvaluateImmediateBattleEnd());
  // Only the first request enters Resolving. Later ones may change the pending end but do not
  // restart the wait.
  if (phase_ == BattlePhase::Running) EnterResolvingPhase();
  // May differ from what was requested, which is why TryEscapeBattle compares the answer with
  // Escape.
  return end_.Pending();
}

void BattleManager::EnterResolvingPhase() {
  phase_ = BattlePhase::Resolving;
  resolvingStartedFrame_ = Clock::Frame();
  teams.StopActing();
  OnEscapeStateChanged.Raise();
  LogVerbose("战斗进入结算锁定，候选结果={}", NameOf(end_.Pending()));
}

// Waits at least a frame, so that all hits of one frame count.
bool BattleManager::CanFinalizePendingBattleEnd() const {
  // If resolving began in frame 100, the end can be final from frame 101 on.
  if (phase_ != BattlePhase::Resolving || Clock::Frame() <= resolvingStartedFrame_) return false;
  // An escape does not wait for death animations.
  if (end_.Pending() == BattleEndKind::Escape) return true;
  return std::ranges::none_of(units.all, [](const BattleUnitPtr& unit) {
    // Summons of the player are not waited for; those of the enemy are.
    const bool isWaitedFor = unit->side == BattleSide::Enemy || !unit->isSummon;
    return isWaitedFor && unit->IsDeathVisualPlaying();
  });
}

void BattleManager::FinalizePendingBattleEnd() {
  if (end_.Pending() == BattleEndKind::Escape)
    FinishBattleByEscape();
  else
    EndBattle(BattleEnd::ToBattleOutcome(end_.Pending()));
}

// Ends.

void BattleManager::EndBattle(BattleOutcome outcome) {
  // Resolving counts as running, so the normal finish passes, while a second call after the end
  // grants nothing twice.
  if (!IsBattleRunning()) return;
  if (outcome == BattleOutcome::PlayerWin) {
    lastExpRewards_ = rewards.TryGrantBattleExpToPlayerTeam(units);
    ApplyCollectionRecoveryToActivePlayerTeam();
  }
  // Rewards and snapshots read the units, so they must come before BecomeIdle cleans up the
  // spawned ones.
  lastEnemyResources_ = BattleRewards::CaptureEnemyResourceSnapshots(units);
  // The field is evaluated again as if time were left. None then means that neither side was
  // beaten and the clock alone caused the loss.
  lastTimedOut_ = outcome == BattleOutcome::EnemyWin && IsTimeUp() &&
                  BattleEnd::EvaluateImmediate(units, false, false) == BattleEndKind::None;
  StopProcessing();
  LogVerbose("战斗结束，结果={}", NameOf(outcome));
  BecomeIdle();
  // Raised last, so that listeners find the manager idle with its results filled in, and nothing
  // afterwards overwrites what they set up.
  OnBattleEnded.Raise(outcome);
}

void BattleManager::FinishBattleByEscape() {
  if (!IsBattleRunning()) return;
  // Needs the player units, so it precedes the cleanup in BecomeIdle.
  ResolvePendingPlayerRevivesBeforeEscape();
  StopProcessing();
  LogVerbose("战斗结束，结果=Escape");
  BecomeIdle();
  OnBattleEscaped.Raise();
}

void BattleManager::StopBattle() {
  if (!IsBattlePrepared()) return;
  StopProcessing();
  LogVerbose("战斗已停止。");
  ClearPendingPlayerFormation();
  ClearPendingMapParty();
  ClearNextBattleMaxDurationOverride();
  BecomeIdle();
}

void BattleManager::StopProcessing() {
  phase_ = BattlePhase::Idle;
  resultLoop_.Stop();
  teams.StopActing();
  RestoreDefaultTimeScale();
  // The snapshot is taken before the tracker lets go of its subscriptions, and for an escape or a
  // stop as well.
  lastStatistics_ = tracker.CreateSnapshot();
  tracker.UnsubscribeAll();
}

void BattleManager::ApplyCollectionRecoveryToActivePlayerTeam() {
  if (grid.usesEightUnitLayout && teams.CurrentParty())
    BattleRewards::ApplyCollectionRecovery(*teams.CurrentParty());
  else if (PlayerManager* roster = PlayerManager::Instance())
    BattleRewards::ApplyCollectionRecovery(roster->GetActivePartyCharacters(settings.playerTeamSize));
}

// Speed. The fixed step scales with it.

void BattleManager::SetBattleSpeedLevel(int level) {
  level = std::clamp(level, 1, 3);
  if (level == speedLevel_) return;
  speedLevel_ = level;
  // Outside a battle only the level is stored; StartPreparedBattle applies it.
  if (IsBattleRunning()) ApplyBattleTimeScale();
  OnBattleSpeedLevelChanged.Raise(level);
}
void BattleManager::ApplyBattleTimeScale() {
  Clock::SetScale(float(speedLevel_));
  // With a step of 0.02 at level 3, the step becomes 0.06 while time runs three times as fast, so
  // the number of fixed steps per real second stays at 50.
  Clock::SetFixedStep(defaultFixedStep_ * float(speedLevel_));
}
void BattleManager::RestoreDefaultTimeScale() {
  Clock::SetScale(1);
  // The stored step is 0 until OnCreated has read the clock.
  Clock::SetFixedStep(defaultFixedStep_ > 0 ? defaultFixedStep_ : 0.02f);
}

// Escape.

void BattleManager::ResetEscape() {
  escape.Reset(units);
  OnEscapeStateChanged.Raise();
}
void BattleManager::SetEscapeAllowedForCurrentBattle(bool allowed) {
  escape.allowed = allowed;
  OnEscapeStateChanged.Raise();
}
float BattleManager::EscapeCooldownRemaining() const {
  // Zero also means that no escape is accepted now, so CanAttemptEscape checks the phase
  // separately.
  return IsBattleAcceptingEscapeInput() ? escape.CooldownRemaining() : 0;
}
bool BattleManager::CanAttemptEscape() const {
  return escape.allowed && IsBattleAcceptingEscapeInput() && escape.CooldownRemaining() <= 0;
}

BattleEscapeAttemptResult BattleManager::TryEscapeBattle() {
  using enum BattleEscapeAttemptStatus;
  BattleEscapeAttemptResult result{None, escape.CurrentChance(), EscapeCooldownRemaining()};
  auto answer = [&](BattleEscapeAttemptStatus status) {
    result.status = status;
    return result;
  };
  if (!escape.allowed) return answer(Disabled);
  if (!IsBattleAcceptingEscapeInput()) return answer(BattleNotRunning);
  // An end already reached on the field goes before the escape: it is requested here and the
  // attempt is refused without a roll.
  if (RequestBattleEnd(EvaluateImmediateBattleEnd()) != BattleEndKind::None) return answer(BattleNotRunning);
  if (result.cooldownRemaining > 0) return answer(Cooldown);
  if (escape.Roll())
    return answer(RequestBattleEnd(BattleEndKind::Escape) == BattleEndKind::Escape ? Success
                                                                                   : BattleNotRunning);
  OnEscapeStateChanged.Raise();
  // Read afresh, because result still holds the chance and cooldown from before the roll.
  return {Failed, escape.CurrentChance(), escape.CooldownRemaining()};
}

// Lets traits grant their pending revives.
void BattleManager::ResolvePendingPlayerRevivesBeforeEscape() {
  // Walks a copy of the list, so a callback that changes units.player cannot invalidate the loop.
  for (const BattleUnitPtr& unit : BattleUnitList(units.player))
    if (!unit->isSummon && IsPendingRevive(*unit)) unit->character->NotifyBeforeBattleEscape();
}

void BattleManager::GetVisualRowRange(int& minRow, int& maxRow) const {
  const BattleBounds seen = grid.GetVisualBounds();
  minRow = seen.minRow;
  maxRow = seen.maxRow;
}

// Component callbacks.

void BattleManager::OnCreated() {
  IBattleState::Provide();
  // Must be read before a battle scales the step, as each later scaling and restoring starts from
  // this value.
  defaultFixedStep_ = Clock::FixedStep();
}

void BattleManager::OnEnable() {
  if (IsInstance() && settings.autoStartOnEnable) StartBattle();
}
void BattleManager::OnDisable() {
  if (IsInstance()) RestoreDefaultTimeScale();
}
void BattleManager::OnDestroy() { tracker.UnsubscribeAll(); }
