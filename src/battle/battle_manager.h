/*
 * Declares the battle's entry point: one object that owns the settings, the unit lists and the
 * collaborators, and keeps for itself the phase, the pending end, the speed and the last results.
 * Callers first hand in the input of the next battle, then prepare or start it, listen to the
 * events and read the results afterwards. Most other calls are passed straight to the grid,
 * placement, teams, summons, escape or debug object. Those objects work on the same settings and
 * units, so a change made through one is seen by the others.
 */
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "basics/battle_state.h"
#include "battle/battle_debug.h"
#include "battle/battle_end.h"
#include "battle/battle_escape.h"
#include "battle/battle_grid.h"
#include "battle/battle_placement.h"
#include "battle/battle_rewards.h"
#include "battle/battle_settings.h"
#include "battle/battle_statistics.h"
#include "battle/battle_summons.h"
#include "battle/battle_teams.h"
#include "battle/units/battle_unit_runtime.h"
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/object.h"

// Two teams fight automatically until one side is dead, the time is up or the player escapes. This is the
// facade for the game, skills and traits; the collaborators at its end do the work.
//
//   prepare → start → running → resolving, while the dead dissolve → ended or escaped
class BattleManager : public Singleton<BattleManager>, public IBattleState {
 public:
  // Each phase but Idle counts as prepared, Running and Resolving count as running, and Running
  // alone accepts escape input.
  enum class BattlePhase { Idle, Prepared, Running, Resolving };

  // The grid keeps a reference to this object, so a changed value takes effect there at once.
  BattleSettings settings;
  float MinActionInterval() const { return settings.minActionInterval; }
  float DoubleShotFollowUpDelay() const { return settings.doubleShotFollowUpDelay; }
  float ReloadDuration() const { return settings.reloadDuration; }
  float OutOfManaMeleeDamageMultiplier() const { return settings.outOfManaMeleeDamageMultiplier; }
  const std::vector<std::string>& AllowedManaConsumableItemIds() const {
    return settings.allowedManaConsumableItemIds;
  }
  bool EnableBattleMotion() const { return settings.enableBattleMotion; }
  bool VerboseLog() const { return settings.verboseLog; }

  // Start and phases.
  bool PrepareBattle();        // false when a side stays empty
  // Does nothing while a battle runs. When a side stays empty, the manager remains idle and no
  // event for an end is raised.
  void StartPreparedBattle();  // prepares it first if needed
  void StartBattle() { StartPreparedBattle(); }
  // Also drops a battle that is prepared but not started. Statistics are still captured and the
  // time scale is restored.
  void StopBattle();  // without an outcome, an event or a reward
  bool IsBattlePrepared() const { return phase_ != BattlePhase::Idle; }  // stays true while it runs
  // Includes Resolving, so that a stronger end can still replace the pending one and EndBattle
  // still gets through.
  bool IsBattleRunning() const override {
    return phase_ == BattlePhase::Running || phase_ == BattlePhase::Resolving;
  }
  BattlePhase Phase() const { return phase_; }

  Event<BattleOutcome> OnBattleEnded;  // the units are gone by then: read the results below
  // Raised in place of OnBattleEnded. Experience and enemy resources stay empty then, since only
  // EndBattle fills them.
  Event<> OnBattleEscaped;
  // Raised on each reset, at the start, on entering Resolving, when escape is allowed or
  // forbidden, and after a failed roll. It carries no value: listeners query the state.
  Event<> OnEscapeStateChanged;
  // Carries the level after clamping, and is not raised when the level stays the same.
  Event<int> OnBattleSpeedLevelChanged;

  // Results, until the next battle is prepared.
  const std::vector<BattleExpRewardInfo>& LastBattleExpRewards() const { return lastExpRewards_; }
  // Filled after a win and after a loss alike, unlike the experience, which is granted for a win
  // only.
  const std::vector<BattleEnemyResourceSnapshot>& LastBattleEnemyResourceSnapshots() const {
    return lastEnemyResources_;
  }
  const BattleDamageStatistics& LastBattleDamageStatistics() const { return lastStatistics_; }
  bool LastBattleTimedOut() const { return lastTimedOut_; }  // lost while both sides stood
  // Builds a fresh snapshot from the tracker on each call, whereas the last statistics are fixed
  // when processing stops.
  BattleDamageStatistics CurrentBattleDamageStatistics() const { return tracker.CreateSnapshot(); }
  int CalculateEnemyTeamRewardExp() const { return BattleRewards::CalculateEnemyTeamRewardExp(units); }
  void ApplyCollectionRecoveryToActivePlayerTeam();

  // Speed, 1 to 3.
  int BattleSpeedLevel() const { return speedLevel_; }
  // Values outside the range are clamped, so 5 becomes 3. During a battle the new speed applies at
  // once.
  void SetBattleSpeedLevel(int level);
  // Goes 1, 2, 3 and back to 1: at level 3, 3 % 3 + 1 gives 1.
  void CycleBattleSpeedLevel() { SetBattleSpeedLevel(speedLevel_ % 3 + 1); }
  // Leaves the chosen level alone, so the next battle runs at that speed again.
  void RestoreDefaultTimeScale();

  // Input of the next battle.
  void SetEnemyCharacterList(const CharacterList& enemies);
  void SetPendingPlayerFormation(const BattleFormationLayout& formation) {
    teams.pendingPlayerFormation = formation;
  }
  void SetPendingEnemyFormation(const BattleFormationLayout& formation) {
    teams.pendingEnemyFormation = formation;
  }
  void SetPendingMapParty(const CharacterList& players, int enemyLimit) {
    teams.SetPendingMapParty(&players, enemyLimit);
  }
  void ClearPendingPlayerFormation() { teams.pendingPlayerFormation.reset(); }
  void ClearPendingEnemyFormation() { teams.pendingEnemyFormation.reset(); }
  void ClearPendingFormations() { ClearPendingPlayerFormation(), ClearPendingEnemyFormation(); }
  void ClearPendingMapParty() { teams.SetPendingMapParty(nullptr, 0); }
  void ResetCurrentBattlePartyOverride() { teams.ResetCurrentBattlePartyOverride(); }
  void SetActiveMapActionRule(const BattleStartDamage& damage) { startDamage = damage; }  // until set again
  // Cleared whenever the manager becomes idle, so it has to be set again for each battle.
  // Preparing successfully keeps it.
  void SetPlayerWinsOnSimultaneousDefeat(bool wins) { playerWinsOnSimultaneousDefeat_ = wins; }
  // Zero and negative values become -1, which stands for no override. The value is read once at
  // the start, so setting it during a battle affects the following one.
  void SetNextBattleMaxDuration(float seconds) { nextMaxDuration_ = seconds > 0 ? seconds : -1; }
  void ClearNextBattleMaxDurationOverride() { nextMaxDuration_ = -1; }

  // Escape.
  BattleEscapeAttemptResult TryEscapeBattle();
  // Needs no prepared battle and does not touch the phase. The caller supplies the number of
  // failed attempts.
  BattleEscapeAttemptResult TryEscapePreBattle(const CharacterList& players, const CharacterList& enemies,
                                               int failedAttempts) const {
    return escape.TryEscapePreBattle(players, enemies, failedAttempts);
  }
  float GetPreBattleEscapeChance(const CharacterList& players, const CharacterList& enemies,
                                 int failedAttempts) const {
    return escape.GetPreBattleEscapeChance(players, enemies, failedAttempts);
  }
  float CurrentEscapeChance() const { return escape.CurrentChance(); }
  float EscapeCooldownRemaining() const;
  // False while resolving, so no escape can be tried once an end is pending.
  bool IsBattleAcceptingEscapeInput() const { return phase_ == BattlePhase::Running; }
  bool CanAttemptEscape() const;
  void SetEscapeAllowedForCurrentBattle(bool allowed);
  void SetRuntimeEscapeCooldownRefreshRateMultiplier(float multiplier) {
    escape.SetCooldownRefreshRateMultiplier(multiplier);
  }
  // Reaches only player units that are no summons and wait for a revive. FinishBattleByEscape
  // calls it itself.
  void ResolvePendingPlayerRevivesBeforeEscape();

  // Units. Both lists are live: see BattleUnits.
  const BattleUnitList& GetOpposingUnits(BattleSide side) const { return units.Of(Opposite(side)); }
  const BattleUnitList& GetAlliedUnits(BattleSide side) const { return units.Of(side); }
  BattleUnitPtr RegisterPlayerUnit(const CharacterPtr& character, Vec2Int cell) {
    return teams.RegisterUnit(character, BattleSide::Player, cell);
  }
  BattleUnitPtr RegisterEnemyUnit(const CharacterPtr& character, Vec2Int cell) {
    return teams.RegisterUnit(character, BattleSide::Enemy, cell);
  }
  static bool IsPendingRevive(const BattleUnitRuntime& unit) { return unit.IsPendingRevive(); }
  BattleUnitPtr TryAddSummonUnit(const CharacterPtr& character, BattleSide side, const std::string& ownerId,
                                 const BattleUnitPtr& owner = nullptr) {
    return summons.TryAddSummonUnit(character, side, ownerId, owner);
  }
  BattleUnitPtr TryAddSummonUnitNearGridPosition(const CharacterPtr& character, BattleSide side,
                                                 const std::string& ownerId, Vec2Int origin,
                                                 Vec2 sourceWorldPosition, int maxSearchRadius,
                                                 const BattleUnitPtr& fallbackOwner,
                                                 float spawnAnimationDurationMultiplier) {
    return summons.TryAddSummonUnitNearGridPosition(character, side, ownerId, origin, sourceWorldPosition,
                                                    maxSearchRadius, fallbackOwner,
                                                    spawnAnimationDurationMultiplier);
  }
  int CountLivingSummons(BattleSide side, std::string_view ownerId) const {
    return summons.CountLivingSummons(side, ownerId);
  }

  // The grid.
  int GetGridDistance(const BattleUnitPtr& a, const BattleUnitPtr& b) const {
    // Null units are allowed; the grid answers with its largest distance for them.
    return BattleGrid::GetGridDistance(a.get(), b.get());
  }
  Vec2 GetWorldPositionForGridPosition(Vec2Int cell) const {
    return grid.GetWorldPositionForGridPosition(cell);
  }
  Vec2Int GetNearestGridPositionForWorldPosition(Vec2 world) const {
    return grid.GetNearestGridPositionForWorldPosition(world);
  }
  // Tests where units may stand and walk; IsCellWithinVisualBounds tests what is drawn, which is a
  // separate area.
  bool IsCellWithinBounds(Vec2Int cell) const { return grid.IsCellWithinBounds(cell); }
  bool IsCellWithinVisualBounds(Vec2Int cell) const { return grid.GetVisualBounds().Contains(cell); }
  void GetVisualRowRange(int& minRow, int& maxRow) const;
  // The target is the one that moves; destination is an output.
  bool TryPullUnitToward(const BattleUnitPtr& source, const BattleUnitPtr& target, int columns,
                         bool snapVisualPosition, Vec2& destination) {
    return grid.TryPullUnitToward(source.get(), target.get(), columns, snapVisualPosition, destination);
  }
  bool TryKnockbackUnitAwayFrom(const BattleUnitPtr& source, const BattleUnitPtr& target, int distance,
                                Vec2& destination) {
    return grid.TryKnockbackUnitAwayFrom(source.get(), target.get(), distance, destination);
  }

  // For formation editors and previews.
  bool IsCellWithinDeploymentArea(BattleSide side, Vec2Int cell) const {
    return placement.IsCellWithinDeploymentArea(side, cell);
  }
  Vec2Int GetDefaultInitialGridPositionForPreview(BattleSide side, int index) const {
    return placement.GetDefaultInitialGridPosition(side, index);
  }
  Vec2Int GetEightUnitInitialGridPositionForPreview(BattleSide side, int index) const {
    return placement.GetEightUnitInitialGridPosition(side, index);
  }
  // Marks the returned cell in occupied, so pass the same set for all enemies of one preview, or
  // they will be given the same cells.
  Vec2Int GetDefaultEnemyGridPositionForPreview(const std::string& unitId, CharacterClass classId,
                                                EnemyRank rank, int index,
                                                BattlePlacement::Cells& occupied) const {
    return placement.GetDefaultEnemyGridPosition(unitId, classId, rank, index, occupied);
  }

  // For developers.
  bool StartDebugBattle(const CharacterList& players, const CharacterList& enemies,
                        const BattleDebug::CellList& playerCells = {},
                        const BattleDebug::CellList& enemyCells = {}) {
    return debug.StartDebugBattle(players, enemies, playerCells, enemyCells);
  }
  BattleUnitPtr TryAddDebugUnit(const CharacterPtr& character, BattleSide side) {
    return debug.TryAddDebugUnit(character, side);
  }
  bool DebugForceEndBattle(BattleOutcome outcome) { return debug.ForceEndBattle(outcome); }

 protected:
  void OnCreated() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  // Lets the debug helper reach the private phase methods and fields that ordinary callers cannot
  // use.
  friend class BattleDebug;
  void ForgetLastBattle();
  bool BecomePrepared();  // idle again when a side is empty
  void BecomeIdle();      // after every end: nothing is prepared, no unit is on the field
  Routine BattleResultLoop();
  bool IsTimeUp() const;
  BattleEndKind EvaluateImmediateBattleEnd() const;
  // Returns the end now pending, or None when nothing was requested or no battle runs.
  BattleEndKind RequestBattleEnd(BattleEndKind requested);
  void EnterResolvingPhase();
  bool CanFinalizePendingBattleEnd() const;
  void FinalizePendingBattleEnd();
  void EndBattle(BattleOutcome outcome);
  void FinishBattleByEscape();
  void StopProcessing();
  void ApplyBattleTimeScale();
  void ResetEscape();
  template <class... Args>
  void LogVerbose(fmt::format_string<Args...> text, Args&&... args) const {
    // Only the output depends on the setting: the arguments are evaluated by the caller either
    // way, so keep costly calls out of them.
    if (settings.verboseLog) Log::Info("BattleManager", text, std::forward<Args>(args)...);
  }

  BattlePhase phase_ = BattlePhase::Idle;
  BattleEnd end_;
  // Frame in which Resolving began, -1 when idle. The end may only become final in a later frame.
  int64_t resolvingStartedFrame_ = -1;
  double startTime_ = 0;
  // The first is fixed when the battle starts; the second waits for the next battle, with -1 for
  // none.
  float maxDuration_ = 0, nextMaxDuration_ = -1;
  bool playerWinsOnSimultaneousDefeat_ = false;
  int speedLevel_ = 1;
  // The unscaled step, read in OnCreated and 0 before that.
  float defaultFixedStep_ = 0;
  // Kept so that StopProcessing can end the routine when the battle is stopped from outside it.
  RoutineHandle resultLoop_;
  std::vector<BattleExpRewardInfo> lastExpRewards_;
  std::vector<BattleEnemyResourceSnapshot> lastEnemyResources_;
  BattleDamageStatistics lastStatistics_;
  bool lastTimedOut_ = false;

 public:
  // Collaborators; public for each other and for their tests.
  BattleUnits units;
  BattleStartDamage startDamage;
  // Holds references to settings and units of this very manager, so it must not outlive it or be
  // carried over to another one.
  BattleGrid grid{settings, units};
  BattlePlacement placement{settings};
  // Receives the manager while it is still being constructed. Members declared further down do not
  // exist yet, so the constructor may keep the reference but must not use them.
  BattleTeams teams{*this};
  BattleSummons summons{*this};
  BattleEscape escape{settings};
  BattleRewards rewards{settings};
  BattleDamageTracker tracker;
  BattleDebug debug{*this};
};
