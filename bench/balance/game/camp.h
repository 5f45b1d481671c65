#pragma once
#include "balance/game/session.h"
#include "characters/character_runtime.h"
#include "economy/market/black_market_offer.h"

struct MapProfile;

// The player in the camp: stores the loot, improves the heroes, sells the rest and spends the gold.
class Camp {
 public:
  explicit Camp(Session& session) : session_(session) {}

  // Doesn't spend below `savings`. Returns whether a building or a better piece was gained.
  bool Visit(int64_t savings);
  // Heals the party and packs medicine and quest items. A null map is the endless run.
  void SetOut(const CharacterList& party, const MapProfile* map);

 private:
  void Unpack();
  void Collect();
  void Outfit();
  void Dress(CharacterRuntime& hero);
  void WearCharms(CharacterRuntime& hero);
  void Mount(CharacterRuntime& hero);
  void UpgradeVehicles();
  void BrewReagents();
  void CraftCages();
  void SellTheRest();

  void Spend();
  bool Recruit();
  bool Build();
  bool Learn(const CharacterPtr& hero);
  void Forge(const CharacterPtr& hero);
  bool Shop();
  bool Wants(const BlackMarketOffer& offer) const;
  bool CanSpare(int64_t cost) const;

  void TakeTime(bool acted = true);

  Session& session_;
  int64_t savings_ = 0;
  bool steppedForward_ = false;
};

// The roster, strongest first.
CharacterList HeroesByStrength();
// Makes these heroes the active party, with the toughest in front and the frail ones behind.
void LineUp(const CharacterList& party);
