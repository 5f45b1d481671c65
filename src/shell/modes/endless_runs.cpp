/*
 * Runs the endless mode from entry to exit: it opens floors, starts their battles and turns every
 * result into a pending reward or a lost chance. The presence of fighters_ marks a run, and
 * entering or ending one resets state_ along with it. A won battle stores its encounter id, which
 * keeps the loot available until the floor advances. A defeat stays on the floor and carries the
 * enemies' remaining resources over to the next try. The map controller holds the current floor,
 * while the mode controller handles scene changes and saves.
 */
#include "shell/modes/endless_runs.h"

#include <algorithm>
#include <climits>

#include "battle/battle_manager.h"
#include "battle/battle_teams.h"
#include "battle/panels/battle_result_context.h"
#include "characters/player_manager.h"
#include "engine/core/log.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map_screens/endless/endless_mode_panel.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"

void EndlessRuns::ListenToMap() {
  Provide();
  if (!modes_.mapController) return;
  modes_.Listen(modes_.mapController->OnEndlessFloorChanged, [this](int floor) {
    // The floor that a run begins with is no progress yet.
    if (SaveManager::Require().TrySetBestEndlessReachedFloor(floor, false) && fighters_) modes_.SaveSoon();
  });
}

bool EndlessRuns::EnterEndlessMode(int startFloor) {
  modes_.encounters.CancelPendingBattleEntryTransition(true);
  modes_.encounters.ForgetMap();
  modes_.returns.ForgetFinalBoss();
  MapController* map = modes_.mapController.Get();
  if (!map) return false;
  modes_.PrepareMapEntry();
  if (!map->OpenEndlessRun(startFloor)) {
    if (!fighters_) map->EndEndlessRun();  // a floor without its encounter
    return false;
  }
  state_ = {};
  // lineupAtStart_ is const and therefore fixed here: this moment defines the lineup that
  // RestoreLineup later returns to.
  fighters_.emplace();
  modes_.SetMode(BattleModeController::SceneMode::Endless);
  UIAudio::PlayJingle("sfx_door_open");
  return true;
}

// RestoreLineup needs the object that fighters_ holds, so the reset has to come after it. A second
// call stops at the guard.
void EndlessRuns::EndRun() {
  if (!fighters_) return;
  RestoreAllOwnedCharactersToFull();
  fighters_->RestoreLineup();
  fighters_.reset();
  state_ = {};
  modes_.mapController->EndEndlessRun();
}

void EndlessRuns::LeaveEndlessRoute() {
  if (!modes_.IsInEndlessMode()) return;
  modes_.ExitToMainMenu();
  modes_.TrySaveCurrent("endless run left");
}

// Without a run, this first enters one at floor 1. A missing encounter leaves the route
// altogether, whereas a missing preview panel only returns false and keeps the run.
bool EndlessRuns::StartCurrentEndlessFloorBattle() {
  if (!modes_.endlessEntry.CheckUnlocked() || (!fighters_ && !modes_.EnterEndlessMode(1))) return false;
  const EncounterPtr encounter = modes_.mapController->TryGetCurrentEndlessEncounter();
  if (!encounter) {
    LeaveEndlessRoute();
    return false;
  }
  state_.highestAttemptedFloor = std::max(state_.highestAttemptedFloor, encounter->endlessFloor);
  if (!FindPanel<MapEnemyPreviewPanel>()) {
    Log::Warning("BattleModeController",
                 "Failed to open endless battle preview: MapEnemyPreviewPanel is not available.");
    return false;
  }
  // Resting comes before replacing, so that members rested here are no longer swapped out as
  // exhausted.
  if (fighters_->RestIfNobodyIsReady()) NotificationPanel::Push("全队疲惫，没有替补，已就地休整。");
  fighters_->AutoReplaceExhaustedEndlessPartyMembers();
  modes_.encounters.OpenPreview(encounter->encounterId, false);
  return true;
}

bool EndlessRuns::AdmitsParticipants(const BattleFormationLayout& formation) {
  if (!fighters_ || fighters_->TryCaptureEndlessBattleParticipants(formation)) return true;
  NotificationPanel::PushRefusal(MapFormationEditor::ExhaustedText);
  return false;
}

// The order matters: the defeat is counted first because the recovery reads the remaining chances,
// and members are replaced last, judged by their updated health and battle limits.
void EndlessRuns::HandleBattleEnded(MapNodeEncounterRuntime& encounter, BattleResultPanelContext& result) {
  if (!fighters_) return;
  const bool won = result.outcome == BattleOutcome::PlayerWin;
  // The cap keeps the remaining chances from going negative: after three defeats 3 - 3 = 0, and it
  // stays there.
  if (!won) state_.defeatCount = std::min(state_.defeatCount + 1, EndlessMaxDefeatsPerRun);
  fighters_->ResolveEndlessCharacterBattleLimits();
  RecoverEndlessHealthAfterBattle();
  fighters_->AutoReplaceExhaustedEndlessPartyMembers();
  result.confirmAction = [this] { modes_.EndBattle(); };  // the route reopens at the current floor
  if (won) {
    modes_.mapController->MarkEncounterCleared(encounter.encounterId);
    state_.pendingRewardEncounterId = encounter.encounterId;
    result.confirmButtonText = "关闭";
    return;
  }
  CarryOverEndlessEnemies(encounter, modes_.battleManager->LastBattleEnemyResourceSnapshots());
  DescribeDefeat(result);
}

void EndlessRuns::RecoverEndlessHealthAfterBattle() const {
  const float fraction = modes_.mapController->settings.endlessMode.reserveHealthRecoveryPercent;
  PlayerManager& players = PlayerManager::Require();
  if (recoverEndlessReserveAfterBattle) RecoverHealth(players.GetReserveCharacters(), fraction);
  // Without a reserve, the remaining chances would be of no use.
  const CharacterList& owned = players.PlayerCharacterList();
  // Tested after the reserves have recovered, so one reserve made fit by that step is enough to
  // skip healing the whole roster. After the last defeat the chances are 0 and this help is
  // withheld.
  if (EndlessRemainingDefeatChances() > 0 && std::ranges::none_of(owned, BattleTeams::CanRuntimeEnterBattle))
    RecoverHealth(owned, fraction);
}

void EndlessRuns::DescribeDefeat(BattleResultPanelContext& result) {
  result.showBackToMainMenuButton = false;
  result.preserveBagOnFailure = true;
  result.descriptionOverrideText = BuildEndlessProgressDescription();
  // With one defeat, 3 - 1 = 2 chances remain, and the confirm action set by HandleBattleEnded
  // stays in place. Only at 0 is it replaced by the exit to the main menu, with a revive offered
  // once per run.
  if (const int chances = EndlessRemainingDefeatChances(); chances > 0) {
    result.descriptionOverrideText +=
        fmt::format("\n本层挑战失败。剩余机会：{} 次。\n可重新整备后继续挑战当前层。", chances);
    result.confirmButtonText = "继续挑战";
    return;
  }
  result.overrideText = "无尽挑战失败";
  result.confirmButtonText = "返回主界面";
  result.confirmAction = [this] { HandleEndlessRunFailed(); };
  if (state_.adReviveUsed) return;
  result.adRewardOffer = {.rewardId = "endless_revive",
                          .kind = AdRewardKind::EndlessRevive,
                          .buttonText = "观看广告复活",
                          .claimedButtonText = "已复活"};
  result.adRewardGrantedAction = [this](const AdRewardOffer&) { HandleEndlessReviveAdRewardGranted(); };
}

std::string EndlessRuns::BuildEndlessProgressDescription() const {
  const int reached = std::max(state_.highestAttemptedFloor, 1);
  return fmt::format("本次达到深渊 {} 层，历史最高达到 {} 层。", reached,
                     std::max(SaveManager::Require().BestEndlessReachedFloor(), reached));
}

void EndlessRuns::HandleEndlessRunFailed() {
  modes_.ExitToMainMenu();
  modes_.TrySaveCurrent("endless run failure");
}

void EndlessRuns::HandleEndlessReviveAdRewardGranted() {
  // The exchange tests and sets the flag in one step, so a repeated grant does nothing. State_
  // isn't reset as a whole, because that would clear this flag and the highest floor.
  if (!fighters_ || std::exchange(state_.adReviveUsed, true)) return;
  state_.defeatCount = 0;
  RestoreAllOwnedCharactersToFull();
  fighters_->RestoreLineup();
  fighters_.emplace();
  UIAudio::PlayJingle(AdRewardSound);
  modes_.EndBattle();  // closes the dialog without its confirm action
}

bool EndlessRuns::OpenPendingEndlessReward() {
  return HasPendingEndlessReward() &&
         modes_.mapController->OpenEncounterLoot(state_.pendingRewardEncounterId);
}

bool EndlessRuns::AdvancePendingEndlessFloor() {
  if (!HasPendingEndlessReward() || !modes_.mapController->TryAdvanceEndlessFloorIfReady()) return false;
  ShowNewFloor(true);
  return true;
}

bool EndlessRuns::DebugAdvanceEndlessFloors(int floorCount) {
  if (floorCount <= 0 || !fighters_) return false;
  MapController& map = *modes_.mapController;
  // Limiting the current floor first avoids integer overflow: at floor 10 with a count of INT_MAX,
  // min(10, 0) + INT_MAX is exactly INT_MAX.
  if (!map.DebugJumpToEndlessFloor(std::min(map.CurrentEndlessFloor(), INT_MAX - floorCount) + floorCount))
    return false;
  ShowNewFloor(false);
  return true;
}

// Clearing the id ends the claim to the previous floor's loot, and happens even if the route panel
// isn't open.
void EndlessRuns::ShowNewFloor(bool animate) {
  state_.pendingRewardEncounterId.clear();
  if (auto* route = FindPanel<EndlessModePanel>())
    route->SetCurrentFloor(modes_.mapController->CurrentEndlessFloor(), animate);
}
