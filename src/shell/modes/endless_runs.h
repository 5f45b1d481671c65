#pragma once
#include <optional>
#include <string>

#include "map/encounters/map_encounter.h"
#include "map/endless/endless_host.h"
#include "shell/modes/endless_attrition.h"
#include "shell/modes/endless_fighters.h"

class BattleModeController;
struct BattleResultPanelContext;

// The rules of an endless run: its battles, defeats, revive and rewards. What it has brought is
// saved, but a run can't be continued after a restart.
class EndlessRuns : public IEndlessHost {
 public:
  static constexpr int EndlessMaxDefeatsPerRun = 3;

  explicit EndlessRuns(BattleModeController& modes) : modes_(modes) {}

  bool recoverEndlessReserveAfterBattle = true;

  void ListenToMap();                     // until the controller is disabled
  bool EnterEndlessMode(int startFloor);  // takes no fee; the mode stays when it fails
  void EndRun();                          // heals all and restores the lineup; nothing outside a run

  int EndlessRemainingDefeatChances() const override { return EndlessMaxDefeatsPerRun - state_.defeatCount; }
  bool HasPendingEndlessReward() const override { return !state_.pendingRewardEncounterId.empty(); }
  bool StartCurrentEndlessFloorBattle() override;
  bool OpenPendingEndlessReward() override;
  bool AdvancePendingEndlessFloor() override;
  void LeaveEndlessRoute() override;
  bool DebugAdvanceEndlessFloors(int floorCount);

  bool AdmitsParticipants(const BattleFormationLayout& formation);  // true outside a run; toasts a refusal
  // Applies the outcome to the run and completes the result dialog.
  void HandleBattleEnded(MapNodeEncounterRuntime& encounter, BattleResultPanelContext& result);

 private:
  struct State {
    int defeatCount = 0, highestAttemptedFloor = 0;
    bool adReviveUsed = false;
    std::string pendingRewardEncounterId;  // a won floor whose loot may still be taken
  };
  void RecoverEndlessHealthAfterBattle() const;
  void DescribeDefeat(BattleResultPanelContext& result);
  std::string BuildEndlessProgressDescription() const;
  void HandleEndlessRunFailed();
  void HandleEndlessReviveAdRewardGranted();
  void ShowNewFloor(bool animate);

  BattleModeController& modes_;
  State state_;
  std::optional<EndlessFighters> fighters_;  // present exactly during a run
};
