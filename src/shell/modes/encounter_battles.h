#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "battle/battle_types.h"
#include "characters/formation_layout.h"
#include "engine/core/routine.h"
#include "map/encounters/map_encounter.h"
#include "map/map_types.h"

class BattleModeController;
struct MapActionRuleSO;

// Creates the encounter's enemies with their levels and vehicles. `rule` may be null.
CharacterList BuildEncounterEnemies(const MapNodeEncounterRuntime& encounter, const MapActionRuleSO* rule);
// The damage that a map's rule deals to the party at battle start. `rule` may be null.
BattleStartDamage StartDamageOf(const MapActionRuleSO* rule);

// Both sides of a sandbox battle. The n-th cell is the n-th character's; missing cells are the default ones.
struct SandboxLineUp {
  CharacterList players, enemies;
  std::vector<Vec2Int> playerCells, enemyCells;
};

// The flow of a map encounter: enemy preview, battle entry, result, return to the node.
class EncounterBattles {
 public:
  explicit EncounterBattles(BattleModeController& modes) : modes_(modes) {}

  void ListenToBattleAndMap();  // until the controller is disabled
  void OpenPreview(const std::string& encounterId, bool ambush);
  void StartBattleFromEncounter(const std::string& encounterId, const BattleFormationLayout* formation);
  void StartBattleAgainst(const CharacterList& enemies);  // no encounter; for journeys and benchmarks
  void HandleResultClosed();                              // after a won battle
  // Starts at once, without a prompt; a defeat keeps the bag. A null line-up means the active party against
  // the battle manager's enemies. On failure the mode returns to the exploration's.
  bool StartSandboxBattle(const SandboxLineUp* lineUp);
  // Stops the entry routine and closes the start prompt.
  void CancelPendingBattleEntryTransition(bool cleanUpPreparedBattle);
  void ForgetMap();  // encounter ids begin anew on each map
  void ForgetEncounter();

 private:
  void HandleMapNodeActionWithPayload(MapNodeActionType type, const std::string& nodeId,
                                      const std::string& payload);
  void HandleEnemyAmbushTriggered(const std::string& encounterId);
  void TryEscapeAmbush(const std::string& encounterId);
  void ReleaseMapInput();  // after an ambush without a battle
  void HandleBattleEnded(BattleOutcome outcome);
  void HandleBattleEscaped();

  const MapActionRuleSO* CurrentRule() const;
  bool TryBuildEncounterEnemyRuntimes(const std::string& encounterId, CharacterList& enemies) const;
  BattleFormationLayout BuildEncounterEnemyFormation(const MapNodeEncounterRuntime& encounter) const;
  void ConfigureBattleEnvironmentForCurrentMap();
  void BlockMapInput();
  Routine StartEncounterBattleEntryRoutine();
  void ReturnWithoutResult();  // after an escape or a failed preparation
  void ReturnToNode(const std::string& nodeId);

  BattleModeController& modes_;
  std::string currentEncounterId_, returnMapNodeId_;
  bool shouldReturnToMapAfterResultClose_ = false, entering_ = false, isSandbox_ = false;
  RoutineHandle entry_;
  std::map<std::string, int> ambushEscapeFailCounts_;
};
