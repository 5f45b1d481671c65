/*
 * Declares the generator that draws black market offers from the catalogue. The caller fills in
 * the public members, then calls Generate, which changes none of them.
 */
#pragma once
#include <set>
#include <string>
#include <vector>

#include "economy/market/black_market_offer.h"
#include "economy/market/black_market_settings.h"
#include "engine/core/text.h"
#include "items/item_catalogue.h"

// Draws one set of black market offers. A category without candidates stays empty.
struct OfferGenerator {
  // Both references are kept, not copied, so settings and catalogue must outlive the generator.
  const BlackMarketSettingsSO& settings;
  const ItemCatalogue& catalogue;
  int shopLevel = 1;
  // Compared without regard to case. An empty set simply means that no building material is
  // preferred for being needed.
  std::set<std::string, LessIgnoreCase> neededItemIds;  // by the buildings' next levels

  static bool IsCandidateForCategory(const ItemData* item, BlackMarketCategory category);

  BlackMarketOffers Generate() const;
  int CalculatePrice(const ItemData& item, int affixCount) const;

 private:
  using Items = std::vector<const ItemData*>;

  // The pickers return pointers from the candidate list, or null when nothing fits.
  const ItemData* PickCandidate(BlackMarketCategory category, const Items& candidates) const;
  const ItemData* PickBuildingMaterial(const Items& candidates) const;
  const ItemData* PickEquipment(const Items& candidates) const;
  const ItemData* PickLateGameEquipment(const Items& candidates) const;
  BlackMarketOfferPtr CreateOffer(BlackMarketCategory category, const ItemData& item,
                                  Vec2Int stockRange) const;
};
