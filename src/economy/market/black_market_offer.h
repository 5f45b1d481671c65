#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "items/equipment/equip_item_runtime.h"

// Saved as its number.
enum class BlackMarketCategory { BuildingMaterial, Equipment, UpgradeStone, Consumable, ReagentMaterial };
inline constexpr std::array AllBlackMarketCategories = {
    BlackMarketCategory::BuildingMaterial, BlackMarketCategory::Equipment, BlackMarketCategory::UpgradeStone,
    BlackMarketCategory::Consumable, BlackMarketCategory::ReagentMaterial};

// One item on sale. Equipment is rolled with the offer, so that the buyer gets exactly what was shown.
struct BlackMarketOffer {
  std::string offerId;
  std::string itemId;
  BlackMarketCategory category = BlackMarketCategory::BuildingMaterial;
  int count = 1;      // the remaining stock
  int priceGold = 0;  // of one unit
  bool soldOut = false;
  bool rollEquipmentAffixes = true;  // at the purchase, unless pre-rolled
  bool hasPreRolledEquipmentData = false;
  std::vector<AffixRuntime> equipmentAffixes;
  std::vector<TraitAffixRuntime> equipmentTraitAffixes;

  int RolledAffixCount() const { return int(equipmentAffixes.size() + equipmentTraitAffixes.size()); }
};
using BlackMarketOfferPtr = std::shared_ptr<BlackMarketOffer>;
using BlackMarketOffers = std::vector<BlackMarketOfferPtr>;
