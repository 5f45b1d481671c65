#pragma once
#include <map>

#include "balance/game/diary.h"
#include "balance/game/session.h"
#include "map/map_controller.h"

// The player's judgement of fights, from the levels and ranks in the enemy preview and from earlier defeats.
class Judgement {
 public:
  bool Dares(const std::string& squadId, float odds) const;
  void Learn(const FightRecord& fight);
  void ForgetALittle();  // after each run, so that a lost fight is tried again some day

 private:
  std::map<std::string, float> feared_;  // by squad: the odds that it now takes
};

// What runs on a map and on the endless floors share: the enemy preview, the battle and the loot panel.
class Field {
 public:
  Field(Session& session, Judgement& judgement, RunRecord& record);

  CharacterList Party() const { return map.GetCurrentExplorationPartyCharacters(); }
  bool Dares(const MapNodeEncounterRuntime& encounter) const;
  // From the open preview to the end of the battle; the result dialog stays open. With `avoid` it presses the
  // preview's escape button.
  void Fight(const MapNodeEncounterRuntime& encounter, bool avoid = false);
  void ConfirmResult();
  void TakeLoot();  // from the open loot panel, unless an ambush closes it first
  void TreatParty();

  Session& session;
  MapController& map;
  RunRecord& record;

 private:
  void Watch(FightRecord& fight);

  Judgement& judgement_;
};
