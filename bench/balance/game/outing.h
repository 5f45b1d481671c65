#pragma once
#include <set>

#include "balance/game/field.h"

// One run on the open map: always goes to the nearest node with something to do, and evacuates in time.
class Outing {
 public:
  explicit Outing(Field& field) : field_(field), map_(field.map), run_(field.map.run) {}
  void Play();  // until the party is back in the camp

 private:
  void Step();
  void AnswerAmbush();
  bool ActHere();
  bool TalkToNpc();
  bool TendTrap();
  void ChooseInEvent();
  void Press(const MapNodeActionConfig& action);
  void WalkTowards(const std::string& nodeId);

  bool IsWorthDoing(const std::string& nodeId, const MapNodeActionConfig& action) const;
  bool HasQuestBusiness(const std::string& nodeId) const;
  bool HasTrapBusiness(const std::string& nodeId) const;
  bool CanTap(const std::string& nodeId) const;
  std::vector<std::string> PossibleExits() const;
  MapPath WayOut() const;
  std::string NextStopOnTheWayOut() const;
  std::string NextNode() const;  // empty when nothing is left
  bool IsTimeToLeave() const;
  bool WaitsForATrap() const;

  Field& field_;
  MapController& map_;
  const MapRun& run_;
  std::string ambusherId_;
  std::set<std::string> doneKeys_;  // searches taken and refused actions
};
