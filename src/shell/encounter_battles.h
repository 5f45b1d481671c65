#pragma once
#include <map>
#include <string>
#include <string_view>

#include "battle/battle_types.h"
#include "characters/formation_layout.h"
#include "engine/core/routine.h"
#include "map/encounters/map_encounter.h"
#include "map/map_types.h"

class BattleModeController;
struct MapActionRuleSO;

// Who fights there, with the levels and vehicles that the map gave them. Both take a missing rule.
CharacterList BuildEncounterEnemies(const MapNodeEncounterRuntime& encounter, const MapActionRuleSO* rule);
// What the land does to the party as a battle begins.
BattleStartDamage StartDamageOf(const MapActionRuleSO* rule);

// The road of a fight on the map: who waits there, the challenge, the battle, and back to the same place.
class EncounterBattles {
 public:
  explicit EncounterBattles(BattleModeController& modes) : modes_(modes) {}

  void ListenToBattleAndMap();  // until the controller is disabled
  void StartBattleFromEncounter(const std::string& encounterId, const BattleFormationLayout* formation);
  void StartBattleAgainst(const CharacterList& enemies);  // without a place on the map, for developers
  void HandleResultClosed();                              // after a won battle
  // A battle that is only being entered is called off.
  void CancelPendingBattleEntryTransition(bool cleanUpPreparedBattle);
  void ForgetMap();  // encounter ids begin anew on each map
  void ForgetEncounter();

 private:
  void HandleMapNodeActionWithPayload(MapNodeActionType type, const std::string& payload);
  void HandleEnemyAmbushTriggered(const std::string& encounterId);
  void TryEscapeAmbush(const std::string& encounterId);
  void ReleaseMapInput();  // after an ambush that came to nothing
  void OpenPreview(const std::string& encounterId, bool ambush);
  void HandleBattleEnded(BattleOutcome outcome);
  void HandleBattleEscaped();

  const MapActionRuleSO* CurrentRule() const;
  bool TryBuildEncounterEnemyRuntimes(const std::string& encounterId, CharacterList& enemies) const;
  BattleFormationLayout BuildEncounterEnemyFormation(const MapNodeEncounterRuntime& encounter) const;
  void ConfigureBattleEnvironmentForCurrentMap();
  Routine StartEncounterBattleEntryRoutine();
  void ReturnWithoutResult();  // after an escape or a failed preparation
  void ReturnToNode(const std::string& nodeId);

  BattleModeController& modes_;
  std::string currentEncounterId_, returnMapNodeId_;
  bool shouldReturnToMapAfterResultClose_ = false, entering_ = false;
  RoutineHandle entry_;
  std::map<std::string, int> ambushEscapeFailCounts_;
};
