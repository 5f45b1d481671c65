#pragma once
#include <map>
#include <string>

#include "inventory/inventory_manager.h"
#include "map/map_profile.h"

struct BuildingLevelConfig;

// Somebody sensible: wears the best he owns, keeps what he still needs, sells the rest, and saves for the
// next hero.
class Player {
 public:
  Player();

  // The last map whose level his people have; where they were beaten, not before they are stronger.
  const MapProfile& ChooseMap() const;
  void ComeHome(const MapProfile& from, bool beaten);
  void Evening(int day);

  // Makes room in the bag for what is worth more than what has to go.
  void Pack(const ItemPtr& item);
  // Bandages whoever needs it, as long as little is wasted.
  void Treat(const GridList& grids);

  int64_t Income() const { return income_; }  // from sales, since the first day
  int Steps() const { return steps_; }        // heroes, buildings and lessons that he paid for
  std::map<std::string, int> dayOf;           // of the first of each

 private:
  float Worth(const ItemRuntime& item) const;  // to him, sold or used
  bool WantsToWear(const ItemRuntime& item, int levelsAhead) const;
  bool IsForTheHouse(const ItemRuntime& item) const;
  int StillNeeded(const ItemData& material) const;
  const CharacterStatTemplateSO* NextHero() const;
  const BuildingLevelConfig* NextHouse() const;  // null while the next hero needs none

  void Dress(CharacterRuntime& hero);
  void Improve(CharacterRuntime& hero);
  void SellTheRest();
  bool Recruit();
  bool Build(const std::string& buildingId, bool saveForIt);
  bool Learn();
  void Note(const std::string& step);

  InventoryManager& inventory_;
  int day_ = 0, steps_ = 0;
  int64_t income_ = 0;
  std::map<const MapProfile*, float> beatenWith_;  // the party's strength then
};
