#pragma once
#include "balance/player.h"
#include "balance/playground.h"

// One simulated run: visits the nearest unseen node, fights beatable enemies, searches everywhere, and
// evacuates in time.
class Outing {
 public:
  Outing(Playground& game, Player& player, const MapProfile& map)
      : game_(game), player_(player), visit_(map) {}
  void Play();

  bool cameHome = false;
  int places = 0, won = 0, fallen = 0;
  int64_t bagValue = 0;
  float seconds = 0;

 private:
  // These three are false when the party was beaten.
  bool Walk(const MapPath& path);
  bool LookAround();
  bool Fight(const EncounterPtr& encounter);

  bool Escape(const MapNodeEncounterRuntime& encounter);
  float Odds(const MapNodeEncounterRuntime& encounter) const;
  MapPath WayToNextPlace() const;
  bool IsTimeToGo() const;

  Playground& game_;
  Player& player_;
  Visit visit_;
};
