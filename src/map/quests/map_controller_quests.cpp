// MapController's operations on quests and bosses: each calls the rules, then refreshes what the map shows.
#include <limits>

#include "basics/game_progress.h"
#include "engine/core/clock.h"
#include "engine/ui/pointer.h"
#include "map/map_controller.h"
#include "map/quests/quest_pickups.h"
#include "map/quests/quest_texts.h"

void MapController::BuildQuests() {
  // A save in mid-run can hold items that the end of that run would have removed.
  RemoveMapQuestSessionItemsFromBag();
  // Runs after the clean-up above, so that leftovers are gone before this run's own quest items
  // are placed.
  quests.BuildQuestRuntimes();
  QuestPickups::BuildMapQuestSessionPickups(run);
  dailyBoss.EnsureDailyBossChallengeEncounterIfNeeded();
}

void MapController::RefreshQuestRuntimeViews() {
  RefreshNodeActionButtons(run.currentNodeId);
  RefreshAllVisuals();
}

// Quests.

bool MapController::TryGetNodeQuestViewModel(std::string_view nodeId,
                                             MapQuestPanelViewModel& viewModel) const {
  // Without a quest on the node, viewModel is left untouched.
  const MapQuestRuntime* quest = MapQuests::TryGetNodeQuestRuntime(run, nodeId);
  if (quest) viewModel = QuestTexts::BuildQuestDialog(*quest, run);
  return quest;
}

bool MapController::TryAcceptNodeQuest(std::string_view nodeId, std::string& message) {
  if (!quests.TryAcceptNodeQuest(nodeId, message)) return false;
  RefreshQuestRuntimeViews();
  // Both accepting and submitting end with this call, because bossUnlocksOnAccept decides which of
  // the two brings out the boss.
  ShowNewQuestBoss(nodeId);
  return true;
}

bool MapController::TrySubmitNodeQuest(std::string_view nodeId, std::string& message) {
  if (!quests.TrySubmitNodeQuest(nodeId, message)) return false;
  RefreshQuestRuntimeViews();
  ShowNewQuestBoss(nodeId);
  return true;
}

// The boss may appear outside the view or behind the action panel.
void MapController::ShowNewQuestBoss(std::string_view questNodeId) {
  // Progress is read after the change. A quest that hasn't reached BossUnlocked, such as one just
  // accepted whose boss waits for submission, moves nothing.
  const MapQuestRuntime* quest = MapQuests::TryGetNodeQuestRuntime(run, questNodeId);
  if (quest && quest->definition->ProgressState() == MapQuestProgressState::BossUnlocked)
    StartRoutine(PanTo(quest->definition->bossNodeId));
}

Routine MapController::PanTo(std::string nodeId) {
  Vec2 place;
  // Keeps the node in view for up to one second, about 50 frames of 0.02 s. A walk or a held
  // pointer ends it early, so the pan doesn't work against the player. The coroutine owns its copy
  // of nodeId, which has to last across the waits.
  for (float left = 1; left > 0 && !run.isMoving && !Pointer::Held(); left -= Clock::Delta()) {
    if (TryGetNodeWorldPosition(nodeId, place)) pan.KeepInView(place);
    co_await NextFrame();
  }
}

void MapController::RemoveMapQuestSessionItemsFromBag() {
  QuestPickups::RemoveMapQuestSessionItemsFromBag(run);
}

std::vector<MapQuestListEntryViewModel> MapController::GetTrackedQuestViewModels() const {
  std::vector<MapQuestListEntryViewModel> rows = MapQuests::GetTrackedQuestViewModels(mapProfiles);
  // The largest possible sourceOrder puts this row behind the quests in an ascending sort. Without
  // map profiles it is left out, even when unlocked.
  if (!mapProfiles.empty() && dailyBoss.IsDailyBossChallengeUnlocked())
    rows.push_back(dailyBoss.BuildDailyBossChallengeListEntryViewModel(std::numeric_limits<int>::max()));
  return rows;
}

// Bosses.

bool MapController::IsQuestBossNode(std::string_view nodeId) const {
  return randomBosses.HasGeneratedRandomBossEncounter(nodeId) || quests.IsUnlockedBossNode(nodeId) ||
         dailyBoss.IsDailyBossChallengeBossNode(nodeId);
}

bool MapController::TryMarkQuestBossDefeated(std::string_view encounterId) {
  if (!quests.TryMarkQuestBossDefeated(encounterId)) return false;
  RefreshQuestRuntimeViews();
  return true;
}

void MapController::HandleBossEncounterVictory(std::string_view encounterId) {
  std::string refusal;  // a win without an attempt still counts
  // Must come while the encounter is still stored, since both daily calls look it up by id. The
  // result is ignored on purpose.
  dailyBoss.TryConsumeDailyBossChallengeAttempt(encounterId, refusal);
  dailyBoss.HandleDailyBossChallengeVictory(encounterId);
  PushNotification(randomBosses.HandleRandomBossEncounterVictory(encounterId));
  // Redraws only; unlike RefreshDailyBossChallengeEncounterState it doesn't ask for the next
  // challenge to be placed.
  if (dailyBoss.IsDailyBossChallengeEncounter(encounterId)) RefreshQuestRuntimeViews();
}

void MapController::GrantDailyBossChallengeAdRefill() {
  // Call this only after CanClaimDailyBossChallengeAdRefill has returned true, which implies that
  // a record exists. The refresh that follows can then place a boss that was held back for lack of
  // attempts.
  IDailyBossRecord::Current()->GrantDailyBossChallengeAdRefill();
  RefreshDailyBossChallengeEncounterState();
}

void MapController::RefreshDailyBossChallengeEncounterState() {
  if (!run.isBuilt || !Object().ActiveInTree()) return;  // in the camp, `run` is the finished one
  dailyBoss.EnsureDailyBossChallengeEncounterIfNeeded();
  RefreshQuestRuntimeViews();
}

void MapController::DebugResetDailyBossChallengeEncounterState() {
  // A waiting challenge would be kept as it is, with its old level and squad, so it has to go
  // before the refresh can build a new one. Outside an open map only the removal takes place.
  dailyBoss.RemoveDailyBossChallengeEncounters();
  RefreshDailyBossChallengeEncounterState();
}
