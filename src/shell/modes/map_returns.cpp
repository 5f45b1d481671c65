/*
 * Closes a map visit by evacuation, defeat or time-out, and recovers the party on the way back.
 * BeginMapVisit has to run at entry, because it records the bag value against which an evacuation
 * measures its gain. Evacuation and time-out both switch the map into its result state, then open
 * a result dialog whose confirm action leads to the main menu. Evacuation recovers the party
 * before the dialog opens, whereas a failure does so only once it is confirmed.
 */
#include "shell/modes/map_returns.h"

#include <algorithm>
#include <array>

#include "basics/game_progress.h"
#include "battle/battle_manager.h"
#include "battle/panels/battle_result_panel.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map/traps/claimed_vehicles.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

constexpr const char* FinalDungeonMapId = "7dixiacheng1";
constexpr const char* FinalDungeonBossSquadId = "Boss1_Dungeon";
constexpr const char* FinalDungeonBossCharacterId = "EB001_Dungeon";
constexpr const char* FinalDungeonVictoryDescription =
    "地下城深处的敌人已经倒下，新的等级上限已经解锁。\n野外、村庄、工业区发现了新的挑战地点，更强的敌人正在等"
    "待你们。";

constexpr const char* MedicalRoom = "B_006";
constexpr const char* EnergyRoom = "B_003";

// Without a building service the level counts as 0. Levels are clamped to the four table entries,
// so level 5 uses the ratio of level 3, and the ratio itself is limited to 0 through 1.
float GetBaseReturnRecoveryRatio(const char* buildingId, const std::array<float, 4>& ratioByLevel) {
  IBuildingLevels* buildings = IBuildingLevels::Current();
  const int level = buildings ? buildings->GetCurrentLevel(buildingId) : 0;
  return Clamp01(ratioByLevel[size_t(std::clamp(level, 0, 3))]);
}

void OpenResult(const BattleResultPanelContext& result) {
  OpenPanelInstance(FindPanel<BattleResultPanel>(), result);
}

}  // namespace

void HealOrRevive(const CharacterPtr& character, float health, const std::string& sourceId) {
  if (character->IsSeriouslyInjured())
    character->RecoverFromSeriousInjury(health);
  else
    character->Heal({.baseHealing = health,
                     .sourceRuntime = character,
                     .sourceId = sourceId,
                     .excludeFromBattleStatistics = true});
}

// The ratios apply to maximum values, not to what is missing: a heal ratio of 0.5 with 200 maximum
// health heals by 100. Healing precedes mana, so a downed member is revived before its mana is
// restored.
void RecoverEvacuatedPartyForBaseReturn(const CharacterList& party, const BaseReturnRatios& ratios) {
  const float healRatio = GetBaseReturnRecoveryRatio(
      MedicalRoom, {ratios.medicalRoomLevel0ReturnHealRatio, ratios.medicalRoomLevel1ReturnHealRatio,
                    ratios.medicalRoomLevel2ReturnHealRatio, ratios.medicalRoomLevel3ReturnHealRatio});
  const float manaRatio = GetBaseReturnRecoveryRatio(
      EnergyRoom, {ratios.energyRoomLevel0ReturnManaRatio, ratios.energyRoomLevel1ReturnManaRatio,
                   ratios.energyRoomLevel2ReturnManaRatio, ratios.energyRoomLevel3ReturnManaRatio});
  for (const CharacterPtr& member : party) {
    CharacterStats& stats = member->Stats();
    float health = healRatio * stats.maxHealth.GetValue();
    if (health <= 0) continue;
    HealOrRevive(member, health, "MapQuestRecovery");
    stats.RestoreMana(manaRatio * stats.maxMana.GetValue());
  }
}

void MapReturns::BeginMapVisit() {
  ForgetFinalBoss();
  entryBagValue_ = BattleResultPanel::GetCurrentBagTotalValue();
}

// Either the squad id or a single matching enemy is enough, but only on the final dungeon's map.
// Ids are compared without regard to case, and a null encounter gives false.
bool MapReturns::IsFinalDungeonBossEncounter(const MapNodeEncounterRuntime* encounter) const {
  if (!encounter || !EqualsIgnoreCase(modes_.mapController->CurrentMapId(), FinalDungeonMapId)) return false;
  return EqualsIgnoreCase(encounter->squadId, FinalDungeonBossSquadId) ||
         std::ranges::any_of(encounter->enemies, [](const MapEncounterEnemyRuntime& enemy) {
           return EqualsIgnoreCase(enemy.characterId, FinalDungeonBossCharacterId);
         });
}

void MapReturns::EnterResultState() {
  modes_.mapController->EnterResultResolutionState();
  modes_.HideMapTransientPanels();
  modes_.mapController->RemoveMapQuestSessionItemsFromBag();
}

void MapReturns::StartEvacuation(const std::string& nodeId) {
  // Both conditions are needed: the boss was noted as defeated during this visit, and the current
  // map is still the final dungeon.
  bool finalVictory = !finalBossEncounterId_.empty() &&
                      EqualsIgnoreCase(modes_.mapController->CurrentMapId(), FinalDungeonMapId);
  if (finalVictory) {
    modes_.mapController->TryMarkQuestBossDefeated(finalBossEncounterId_);
    SaveManager::Require().UnlockGamePhase(2);
  }
  modes_.adRewards.ClearExpBonus();
  modes_.encounters.ForgetEncounter();
  // Has to precede everything below that values the bag. Otherwise quest items would count towards
  // the extraction record and the gold offer.
  EnterResultState();
  ClaimedVehicles::GrantClaimedBeastTrapVehiclesToInventory(modes_.mapController->run, true);
  modes_.mapController->ClearCurrentExplorationPlayerFormation();
  RecoverEvacuatedPartyForBaseReturn(modes_.GetCurrentMapExplorationParty(),
                                     modes_.mapController->settings.baseReturn);

  BattleResultPanelContext result;
  result.outcome = BattleOutcome::PlayerWin;
  result.overrideText = finalVictory ? "游戏胜利" : "成功撤离";
  if (finalVictory) {
    result.descriptionOverrideText = FinalDungeonVictoryDescription;
    // The dialog stores the record only when it describes the bag.
    BattleResultPanel::UpdateBestExtractedBagValueFromCurrentBag();
  }
  result.descriptionMode = BattleResultDescriptionMode::Extraction;
  // Must be set before OfferEvacuationGold, which reads it from the result to compute the gain and
  // copies it into its handler.
  result.extractionStartBagValue = entryBagValue_;
  if (!finalVictory) modes_.adRewards.OfferEvacuationGold(result, nodeId);
  result.showBackToMainMenuButton = false;
  result.confirmAction = [this] { modes_.ExitToMainMenu(); };
  OpenResult(result);
  // Saves without waiting for the dialog to be confirmed, so the granted vehicles and the party's
  // recovery are already in place.
  if (modes_.autoSaveOnSuccessfulEvacuation) modes_.TrySaveCurrent("evacuation");
}

void MapReturns::AfterBattleFailure() {
  // Beasts kept through the ad reward were granted to the inventory before the dialog closed;
  // whatever claims the run still lists are dropped here.
  modes_.mapController->run.claimedBeastTrapVehicles.clear();
  RecoverEvacuatedPartyForBaseReturn(modes_.GetCurrentMapExplorationParty(),
                                     modes_.mapController->settings.baseReturn);
  modes_.ExitToMainMenu();
}

void MapReturns::HandleMapTimeExpired() {
  // Expiry may be reported again while the dialog is open. The flag blocks a second dialog until
  // the confirm action or ForgetTimeout releases it.
  if (timeoutPending_) return;
  modes_.encounters.CancelPendingBattleEntryTransition(true);
  timeoutPending_ = true;
  modes_.encounters.ForgetEncounter();
  EnterResultState();
  BattleManager* battle = modes_.battleManager.Get();
  // A battle that is prepared but not yet running has to be stopped as well.
  if (battle && (battle->IsBattleRunning() || battle->IsBattlePrepared())) battle->StopBattle();

  BattleResultPanelContext result;
  result.outcome = BattleOutcome::EnemyWin;
  result.overrideText = "超时失败\n背包中的物品已全部丢失";
  // The offer counts the run's claimed beasts, which are still there because AfterBattleFailure
  // clears them only on confirmation.
  modes_.adRewards.OfferKeepingBag(result);
  result.showBackToMainMenuButton = false;
  result.confirmAction = [this] {
    timeoutPending_ = false;
    AfterBattleFailure();
  };
  OpenResult(result);
}
