#pragma once
#include <map>
#include <string>

#include "inventory/inventory_manager.h"
#include "map/map_profile.h"

struct BuildingLevelConfig;

// A simulated player: equips the best gear, keeps needed materials, sells the rest, and saves for the next
// hero.
class Player {
 public:
  Player();

  // The last map at the party's level; a map where it lost is skipped until the party is stronger.
  const MapProfile& ChooseMap() const;
  void ComeHome(const MapProfile& from, bool beaten);
  void Evening(int day);

  // Drops less valuable items when the bag is full.
  void Pack(const ItemPtr& item);
  // Heals wounded members when little of the healing is wasted.
  void Treat(const GridList& grids);

  int64_t Income() const { return income_; }  // from sales, since the first day
  int Steps() const { return steps_; }        // heroes, buildings and lessons bought
  std::map<std::string, int> dayOf;           // the day each milestone was first reached

 private:
  float Worth(const ItemRuntime& item) const;  // sale or use value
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
  std::map<const MapProfile*, float> beatenWith_;  // party strength at the defeat
};
