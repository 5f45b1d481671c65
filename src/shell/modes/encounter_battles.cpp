/*
 * Takes a map encounter from the player's click or an ambush through battle and back to its node.
 * Map events open a preview or start a battle directly; StartBattleFromEncounter checks the
 * request, hands enemies, rules and formations to the battle manager, then leaves the rest to an
 * entry routine that runs over several frames. While that routine is pending, `entering_` refuses
 * further starts. The encounter id and return node are remembered at the start, because
 * HandleBattleEnded and HandleResultClosed need them much later. Battles without an encounter use
 * the same result handling with these fields empty.
 */
#include "shell/modes/encounter_battles.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "battle/battle_teams.h"
#include "battle/panels/battle_result_panel.h"
#include "battle/panels/battle_start_prompt_panel.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "map/events/map_events.h"
#include "map/map_controller.h"
#include "map/map_party.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "map_screens/map_event_panel.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

// Applies the encounter entry's vehicle, health bonus and bonus traits.
void Equip(const CharacterPtr& enemy, const MapEncounterEnemyRuntime& entry, const std::string& squadId) {
  // A vehicle changes the stats, so they are refilled once it is mounted. An id whose definition
  // is absent only logs a warning, and the enemy fights on foot.
  if (entry.vehicleDefinition) {
    enemy->SetVehicle(entry.vehicleDefinition, entry.vehicleVariantId,
                      VehicleDefinitionSO::ClampLevel(entry.vehicleLevel));
    enemy->Stats().Refill();
  } else if (!IsBlank(entry.vehicleId)) {
    Log::Warning("BattleModeController", "Encounter enemy vehicle not found. vehicleId={}", entry.vehicleId);
  }
  // Current health is raised to the new maximum by hand, so the enemy doesn't enter the battle
  // already wounded by the size of its bonus.
  if (entry.maxHealthBonusPercent > 0) {
    enemy->Stats().maxHealth.AddModifier({.value = entry.maxHealthBonusPercent,
                                          .type = StatModType::Percent,
                                          .duration = StatModDuration::Permanent,
                                          .sourceType = StatModSourceType::Buff,
                                          .sourceID = "EncounterEnemy.MaxHealthBonus"});
    enemy->Stats().currentHealth = enemy->Stats().maxHealth.GetValue();
  }
  // The squad id becomes part of the source key, which keeps the bonus traits of different squads
  // apart.
  if (!entry.bonusTraits.empty())
    enemy->RegisterTemporaryTraitDefinitions(
        entry.bonusTraits, IsBlank(squadId) ? "EncounterBonusTraits" : "EncounterBonusTraits:" + squadId);
}

// Puts back the health and mana left from an earlier attempt at an endless floor. The current
// maximum is the ceiling: 80 carried health with a maximum of 60 becomes 60.
void ApplyEndlessEnemyResources(const MapEncounterEnemyRuntime& entry, CharacterStats& stats) {
  if (!entry.hasEndlessBattleState) return;
  stats.currentHealth = std::min(entry.endlessCurrentHealth, stats.maxHealth.GetValue());
  stats.currentMana = std::min(entry.endlessCurrentMana, stats.maxMana.GetValue());
}

// Saves and returns the chosen formation; without one, returns the saved formation.
BattleFormationLayout SaveOrRecallFormation(const BattleFormationLayout* chosen) {
  PlayerManager& players = PlayerManager::Require();
  // An empty layout counts as no choice, so it can't overwrite the saved formation.
  if (chosen && chosen->HasEntries()) {
    players.SetSavedPlayerFormation(*chosen);
    return *chosen;
  }
  BattleFormationLayout saved;
  // The result isn't checked here; StartBattleFromEncounter tests HasEntries before it uses the
  // layout.
  players.TryGetSavedPlayerFormation(saved);
  return saved;
}

}  // namespace

// Entries that can't fight are left out instead of failing the whole encounter: those defeated on
// an endless floor, those with a blank or unknown character id, and those whose creation fails.
// The list can therefore be shorter than `encounter.enemies`, or empty, which the callers treat as
// no battle. A missing database gives the same empty list.
CharacterList BuildEncounterEnemies(const MapNodeEncounterRuntime& encounter, const MapActionRuleSO* rule) {
  CharacterList enemies;
  const EnemyDatabase* database = EnemyDatabase::Instance();
  if (!database) {
    Log::Warning("BattleModeController", "Failed to build encounter enemies: EnemyDatabase not found.");
    return enemies;
  }
  // Endless encounters ignore level caps even without a rule; elsewhere the map's rule decides.
  const bool ignoreLevelCaps = encounter.isEndlessEncounter || (rule && rule->ignoreEnemyLevelCaps);
  for (const MapEncounterEnemyRuntime& entry : encounter.enemies) {
    if (entry.defeatedInEndlessBattle) continue;
    const CharacterStatTemplateSO* characterTemplate =
        IsBlank(entry.characterId) ? nullptr : database->GetById(entry.characterId);
    if (!characterTemplate) continue;
    CharacterPtr enemy = database->CreateRuntime(characterTemplate, entry.level, ignoreLevelCaps);
    if (!enemy) continue;
    Equip(enemy, entry, encounter.squadId);
    // Must come after Equip, which refills the stats and raises maximum health: earlier, the
    // carried losses would be overwritten and capped by the wrong maximum.
    ApplyEndlessEnemyResources(entry, enemy->Stats());
    enemies.push_back(enemy);
  }
  return enemies;
}

BattleStartDamage StartDamageOf(const MapActionRuleSO* rule) {
  // The empty value is also what battles without an encounter pass to SetActiveMapActionRule.
  if (!rule) return {};
  return {.sourceName = rule->name,
          .maxHealthPercent = rule->BattleStartPlayerMaxHealthDamagePercent(),
          .type = rule->battleStartDamageType,
          .ignoresDodge = rule->battleStartDamageIgnoresDodge,
          .ignoresResistance = rule->battleStartDamageIgnoresResistance,
          .hitsSummons = rule->applyBattleStartDamageToPlayerSummons};
}

// Either manager may be absent, and then its events are simply not subscribed. The callbacks hold
// `this`, so this object has to outlive the subscriptions.
void EncounterBattles::ListenToBattleAndMap() {
  if (BattleManager* battle = modes_.battleManager.Get()) {
    modes_.Listen(battle->OnBattleEnded, [this](BattleOutcome outcome) { HandleBattleEnded(outcome); });
    modes_.Listen(battle->OnBattleEscaped, [this] { HandleBattleEscaped(); });
  }
  if (MapController* map = modes_.mapController.Get()) {
    modes_.Listen(map->OnNodeActionClickedWithPayload,
                  [this](MapNodeActionType type, const std::string& nodeId, const std::string& payload) {
                    HandleMapNodeActionWithPayload(type, nodeId, payload);
                  });
    modes_.Listen(map->OnEnemyAmbushTriggered,
                  [this](const std::string& id) { HandleEnemyAmbushTriggered(id); });
    modes_.Listen(map->OnMapTimeExpired, [this] { modes_.returns.HandleMapTimeExpired(); });
  }
}

void EncounterBattles::ForgetMap() {
  // Kept counts would be charged to a different encounter that happens to have the same id on the
  // next map.
  ambushEscapeFailCounts_.clear();
  ForgetEncounter();
}

// Leaves `entering_`, the entry routine and the escape counts alone, so it is not a way to cancel
// a pending entry; CancelPendingBattleEntryTransition is.
void EncounterBattles::ForgetEncounter() {
  isSandbox_ = false;
  currentEncounterId_.clear();
  returnMapNodeId_.clear();
  shouldReturnToMapAfterResultClose_ = false;
}

// The payload matters only for a known enemy, where it is the encounter id. An event or quest
// click opens nothing when the node has no such event or quest.
void EncounterBattles::HandleMapNodeActionWithPayload(MapNodeActionType type, const std::string& nodeId,
                                                      const std::string& payload) {
  if (type == MapNodeActionType::RandomEvent && MapEvents::FindPending(modes_.mapController->run, nodeId))
    UIManager::Require().Open<MapEventPanel>(MapEventPanelContext{modes_.mapController, nodeId});
  if (type == MapNodeActionType::Quest && modes_.mapController->HasNodeQuest(nodeId))
    UIManager::Require().Open<MapEventPanel>(MapQuestPanelContext{modes_.mapController, nodeId});
  if (type == MapNodeActionType::KnownEnemy && !IsBlank(payload)) OpenPreview(payload, false);
  if (type == MapNodeActionType::Evacuate) modes_.returns.StartEvacuation(nodeId);
}

void EncounterBattles::OpenPreview(const std::string& encounterId, bool ambush) {
  // Without the panel nothing happens. The ambush path therefore looks for the panel itself and
  // starts the battle directly when there is none.
  if (!FindPanel<MapEnemyPreviewPanel>()) return;
  MapEnemyPreviewContext context;
  context.mapController = modes_.mapController;
  context.encounterId = encounterId;
  // The pointer to the formation is valid only during the call, which is enough:
  // StartBattleFromEncounter takes its own copy before the routine starts.
  context.onChallengeRequested = [this](const std::string& id, const BattleFormationLayout& formation) {
    StartBattleFromEncounter(id, &formation);
  };
  // An ambush offers only fight or escape.
  if (ambush) context.onEscapeRequested = [this](const std::string& id) { TryEscapeAmbush(id); };
  context.showEscapeButton = ambush;
  context.showCloseButton = !ambush;
  UIManager::Require().Open<MapEnemyPreviewPanel>(context);
}

// An ambush without enemies is skipped: its preview could never be left.
void EncounterBattles::HandleEnemyAmbushTriggered(const std::string& encounterId) {
  // This list only answers whether anyone is left to fight; StartBattleFromEncounter builds its
  // own.
  CharacterList enemies;
  if (!TryBuildEncounterEnemyRuntimes(encounterId, enemies))
    ReleaseMapInput();
  else if (FindPanel<MapEnemyPreviewPanel>())
    OpenPreview(encounterId, true);
  else
    StartBattleFromEncounter(encounterId, nullptr);
}

// Counterpart of BlockMapInput for the cases where the player stays on the map.
void EncounterBattles::ReleaseMapInput() {
  modes_.mapController->SetNodeInputBlocked(false);
  modes_.mapController->ShowCurrentNodeActions();
}

// A successful escape returns to the map; everything else ends in the battle. With no enemies or
// no battle manager there is no attempt, and StartBattleFromEncounter makes its own checks.
void EncounterBattles::TryEscapeAmbush(const std::string& encounterId) {
  CharacterList enemies;
  if (TryBuildEncounterEnemyRuntimes(encounterId, enemies) && modes_.battleManager) {
    // A new encounter starts at 0. A first failure stores 1, which is passed to the attempt if the
    // same encounter ambushes the party again.
    int failed = ambushEscapeFailCounts_[encounterId];
    auto attempt =
        modes_.battleManager->TryEscapePreBattle(modes_.GetCurrentMapExplorationParty(), enemies, failed);
    if (attempt.status == BattleEscapeAttemptStatus::Success) {
      ambushEscapeFailCounts_.erase(encounterId);
      NotificationPanel::Push("逃跑成功");
      UIManager::Require().Close<MapEnemyPreviewPanel>();
      ReleaseMapInput();
      return;
    }
    ambushEscapeFailCounts_[encounterId] = failed + 1;
    NotificationPanel::PushRefusal("逃跑失败");
  }
  // The null formation makes the battle use the saved one, since the player didn't confirm a
  // layout.
  StartBattleFromEncounter(encounterId, nullptr);
}

// Looked up on each call, so it follows the current map. A null result can be passed on, because
// BuildEncounterEnemies and StartDamageOf both accept it.
const MapActionRuleSO* EncounterBattles::CurrentRule() const {
  return modes_.mapController->TryGetActionRule(modes_.mapController->CurrentMapId());
}

// `enemies` is overwritten in either case. False means an unknown encounter or one with nobody
// left to fight; a caller that must tell them apart has to look up the encounter itself.
bool EncounterBattles::TryBuildEncounterEnemyRuntimes(const std::string& encounterId,
                                                      CharacterList& enemies) const {
  const EncounterPtr encounter = modes_.mapController->TryGetEncounter(encounterId);
  enemies = encounter ? BuildEncounterEnemies(*encounter, CurrentRule()) : CharacterList{};
  return !enemies.empty();
}

BattleFormationLayout EncounterBattles::BuildEncounterEnemyFormation(
    const MapNodeEncounterRuntime& encounter) const {
  BattleFormationLayout formation;
  // Defeated entries are skipped as in BuildEncounterEnemies, so no cell is set for an enemy that
  // was left out.
  for (const MapEncounterEnemyRuntime& entry : encounter.enemies)
    if (entry.usePreferredGridPosition && !entry.defeatedInEndlessBattle)
      formation.SetEnemyPosition(entry.characterId, entry.preferredGridPosition);
  return formation;
}

void EncounterBattles::ConfigureBattleEnvironmentForCurrentMap() {
  BattleManager& battle = *modes_.battleManager;
  MapController& map = *modes_.mapController;
  // These settings are written for every encounter, also when they are the ordinary ones, so that
  // values from the previous battle don't linger.
  battle.SetActiveMapActionRule(StartDamageOf(CurrentRule()));
  battle.SetEscapeAllowedForCurrentBattle(!map.IsEndlessMode());
  battle.SetPlayerWinsOnSimultaneousDefeat(map.IsEndlessMode());
  // On other maps no party is set here, and StartBattleFromEncounter has already cleared an older
  // one.
  if (map.UsesEightCharacterParty())
    battle.SetPendingMapParty(modes_.GetCurrentMapExplorationParty(), EightCharacterPartySize);
}

// All refusals come before the encounter fields and `entering_` are set, so a refused start leaves
// nothing that HandleBattleEnded could mistake for a battle in progress. The pending formations
// and party are cleared earlier, and a chosen formation stays saved even if a later check refuses.
void EncounterBattles::StartBattleFromEncounter(const std::string& encounterId,
                                                const BattleFormationLayout* formation) {
  BattleManager* battle = modes_.battleManager.Get();
  MapController* map = modes_.mapController.Get();
  if (entering_ || !battle || !map || IsBlank(encounterId) || map->IsResolvingMapResult()) return;
  battle->ClearPendingFormations();
  battle->ClearPendingMapParty();

  const BattleFormationLayout own = SaveOrRecallFormation(formation);
  EncounterPtr encounter = map->TryGetEncounter(encounterId);
  if (!encounter) {
    Log::Warning("BattleModeController", "Failed to start battle: encounter not found, id={}", encounterId);
    return;
  }
  CharacterList enemies;
  if (!TryBuildEncounterEnemyRuntimes(encounterId, enemies)) {
    Log::Warning("BattleModeController", "Failed to start battle: no valid enemies in encounter {}",
                 encounterId);
    return;
  }
  // Asked before the battle manager receives enemies or rules, so a refusal needs no undoing.
  if (!modes_.endless.AdmitsParticipants(own)) return;
  // One member able to fight is enough. When there is none, closing the preview and releasing the
  // map keeps the player from being stuck.
  if (std::ranges::none_of(modes_.GetCurrentMapExplorationParty(), BattleTeams::CanRuntimeEnterBattle)) {
    NotificationPanel::PushRefusal("全队重伤，无法战斗。");
    UIManager::Require().Close<MapEnemyPreviewPanel>();  // an ambush preview has no close button
    if (modes_.IsInMapMode()) ReleaseMapInput();
    return;
  }
  ConfigureBattleEnvironmentForCurrentMap();
  battle->SetEnemyCharacterList(enemies);
  if (own.HasEntries()) battle->SetPendingPlayerFormation(own);
  BattleFormationLayout theirs = BuildEncounterEnemyFormation(*encounter);
  if (theirs.HasEnemyEntries()) battle->SetPendingEnemyFormation(theirs);

  currentEncounterId_ = encounterId;
  // Taken now, because the result or an escape arrives long after the start and needs the node to
  // return to.
  returnMapNodeId_ = map->CurrentNodeId();
  shouldReturnToMapAfterResultClose_ = false;
  // Blocks all three ways to start a battle until the routine starts it or fails, or the entry is
  // cancelled.
  entering_ = true;
  entry_ = modes_.StartRoutine(StartEncounterBattleEntryRoutine());
}

// Forgetting the encounter first makes HandleBattleEnded treat the result as a battle without one:
// nothing is marked cleared and no node is revisited. The empty rule removes a map's damage at
// battle start.
void EncounterBattles::StartBattleAgainst(const CharacterList& enemies) {
  BattleManager* battle = modes_.battleManager.Get();
  if (entering_ || !battle || enemies.empty()) return;
  ForgetEncounter();
  battle->ClearPendingFormations();
  battle->SetActiveMapActionRule({});
  battle->SetEscapeAllowedForCurrentBattle(true);
  battle->SetPendingMapParty(modes_.GetCurrentMapExplorationParty(), EightCharacterPartySize);
  battle->SetEnemyCharacterList(enemies);
  entering_ = true;
  entry_ = modes_.StartRoutine(StartEncounterBattleEntryRoutine());
}

bool EncounterBattles::StartSandboxBattle(const SandboxLineUp* lineUp) {
  BattleManager* battle = modes_.battleManager.Get();
  if (entering_ || !battle || battle->IsBattleRunning()) return false;
  ForgetEncounter();
  battle->SetActiveMapActionRule({});
  battle->SetEscapeAllowedForCurrentBattle(true);
  modes_.SetMode(BattleModeController::SceneMode::Battle);
  // An exception must not skip the check below, or the mode would stay on a battle that isn't
  // running.
  try {
    if (lineUp)
      battle->StartDebugBattle(lineUp->players, lineUp->enemies, lineUp->playerCells, lineUp->enemyCells);
    else
      battle->StartBattle();
  } catch (const std::exception& error) {
    Log::Error("BattleModeController", "Failed to start a sandbox battle: {}", error.what());
  }
  // The running state decides, not the absence of an exception, so a start that quietly did
  // nothing also goes back through EndBattle.
  isSandbox_ = battle->IsBattleRunning();
  if (!isSandbox_) modes_.EndBattle();
  return isSandbox_;
}

void EncounterBattles::BlockMapInput() {
  modes_.HideMapTransientPanels();
  // The map can be missing here, since StartBattleAgainst doesn't require one.
  if (modes_.mapController) modes_.mapController->SetNodeInputBlocked(true);
}

// Blocks the map, waits for the preview to close, switches the mode, prepares the battle a frame
// later and starts it after the prompt. It can be stopped at each wait, so `entering_` is cleared
// here only on the two ways out.
Routine EncounterBattles::StartEncounterBattleEntryRoutine() {
  isSandbox_ = false;
  BlockMapInput();
  if (auto* preview = FindPanel<MapEnemyPreviewPanel>(); preview && preview->IsOpen()) {
    // The preview unblocks the map when it has closed, a frame before this routine goes on.
    const Subscription blockAgain = preview->Closed.Subscribe([this](UIPanel&) { BlockMapInput(); });
    // `blockAgain` has to live through this wait; it goes out of scope only after the loop, when
    // the preview has closed.
    UIManager::Require().Close<MapEnemyPreviewPanel>();
    while (preview->IsOpen()) co_await NextFrame{};
  }
  modes_.SetMode(BattleModeController::SceneMode::Battle);
  co_await NextFrame{};
  if (!modes_.battleManager->PrepareBattle()) {
    // Cleared before the return, or a battle set off by moving to the node would be refused.
    entering_ = false;
    ReturnWithoutResult();
    co_return;
  }
  if (auto* prompt = FindPanel<BattleStartPromptPanel>()) {
    prompt->Play();
    while (prompt->IsOpen()) co_await NextFrame{};
  }
  entering_ = false;
  modes_.battleManager->StartPreparedBattle();
}

void EncounterBattles::CancelPendingBattleEntryTransition(bool cleanUpPreparedBattle) {
  // The routine is stopped before the prompt is closed. In the other order the closed prompt would
  // be its signal to start the battle.
  entry_.Stop();
  entering_ = false;
  BattleManager* battle = modes_.battleManager.Get();
  // A running battle keeps its party; only one still waiting for its battle is dropped.
  if (battle && !battle->IsBattleRunning()) battle->ClearPendingMapParty();
  if (UIManager* panels = UIManager::Instance()) panels->Close<BattleStartPromptPanel>();
  // Only a battle that is prepared but not yet running is stopped here, and only if the caller
  // asks for it.
  if (battle && cleanUpPreparedBattle && battle->IsBattlePrepared() && !battle->IsBattleRunning())
    battle->StopBattle();
}

// Updates the map first, then fills the result dialog. The encounter id is cleared between the
// two, so `isEncounter` and `encounter` are taken beforehand, while the return node stays for
// HandleResultClosed.
void EncounterBattles::HandleBattleEnded(BattleOutcome outcome) {
  bool won = outcome == BattleOutcome::PlayerWin;  // a draw is a defeat
  MapController* map = modes_.mapController.Get();
  const bool isEncounter = map && !IsBlank(currentEncounterId_);
  const EncounterPtr encounter = isEncounter ? map->TryGetEncounter(currentEncounterId_) : nullptr;
  const bool isEndless = encounter && encounter->isEndlessEncounter;
  // Endless floors are left out: their outcome goes to `modes_.endless` below, together with the
  // result to be shown.
  if (isEncounter && !isEndless) {
    if (won) {
      map->MarkEncounterCleared(currentEncounterId_);
      // A final boss is noted for the return from the map instead of being offered as a quest
      // boss; a victory takes just one of these ways.
      if (modes_.returns.IsFinalDungeonBossEncounter(encounter.get()))
        modes_.returns.NoteFinalBossDefeated(currentEncounterId_);
      else
        map->TryMarkQuestBossDefeated(currentEncounterId_);
      map->HandleBossEncounterVictory(currentEncounterId_);
      shouldReturnToMapAfterResultClose_ = true;
    } else {
      modes_.returns.EnterResultState();
    }
  }
  currentEncounterId_.clear();

  BattleResultPanelContext result;
  // The panel sees only two outcomes, since a draw has become an enemy win.
  result.outcome = won ? BattleOutcome::PlayerWin : BattleOutcome::EnemyWin;
  result.descriptionMode =
      won ? BattleResultDescriptionMode::BattleExperience : BattleResultDescriptionMode::Auto;
  result.expRewards = modes_.battleManager->LastBattleExpRewards();
  result.damageStatistics = modes_.battleManager->LastBattleDamageStatistics();
  if (modes_.battleManager->LastBattleTimedOut()) result.overrideText = "战斗超时失败";
  // Reading the flag also resets it, so the next battle doesn't inherit the kept bag.
  if (std::exchange(isSandbox_, false)) {
    result.preserveBagOnFailure = true;
    if (!won) result.descriptionOverrideText = "沙盒战斗，背包不受影响";
  } else if (isEndless) {
    modes_.endless.HandleBattleEnded(*encounter, result);
  } else if (!won) {
    modes_.adRewards.OfferKeepingBag(result);
  }
  OpenPanelInstance(FindPanel<BattleResultPanel>(), result);
  // An encounter needs its dialog: closing it returns to the node, or to the camp after a defeat.
  if (modes_.autoExitBattleOnEnd && !isEncounter) modes_.EndBattle();
}

void EncounterBattles::HandleResultClosed() {
  // Both values are taken and cleared before EndBattle, so the mode change can't lose them and a
  // second close can't move the party again.
  bool returnToMap = std::exchange(shouldReturnToMapAfterResultClose_, false);
  std::string node = std::exchange(returnMapNodeId_, {});
  modes_.EndBattle();
  if (returnToMap) ReturnToNode(node);  // developer battles have no node
}

void EncounterBattles::ReturnToNode(const std::string& nodeId) {
  if (modes_.mapController && !IsBlank(nodeId)) modes_.mapController->TryMoveToNode(nodeId);
}

// The encounter is not marked cleared, and no result dialog opens.
void EncounterBattles::HandleBattleEscaped() {
  NotificationPanel::Push("逃跑成功");
  ReturnWithoutResult();
}

void EncounterBattles::ReturnWithoutResult() {
  // Copied first, because ForgetEncounter clears the field.
  std::string node = returnMapNodeId_;
  ForgetEncounter();
  // Has to be requested before SetMode brings the exploration back.
  if (modes_.mapController) modes_.mapController->SkipNextOnEnableAutoOpen();
  modes_.SetMode(modes_.GetExplorationReturnMode());
  ReturnToNode(node);
}
