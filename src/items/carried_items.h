#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "engine/core/service.h"

struct BagValueSummary {
  int itemCount = 0;
  int64_t totalValue = 0;
};

// The bag and the medical bag, as battles and their results need them.
class ICarriedItems : public Service<ICarriedItems> {
 public:
  virtual ~ICarriedItems() = default;
  // Consumables that may reload a weapon in battle; ids compare without case.
  virtual bool HasAllowedManaConsumableInBag(const std::vector<std::string>& allowedItemIds,
                                             const CharacterPtr& target) const = 0;
  virtual bool TryConsumeBestAllowedManaConsumableInBag(const std::vector<std::string>& allowedItemIds,
                                                        const CharacterPtr& target) = 0;

  virtual BagValueSummary BuildBagValueSummary() const = 0;
  virtual void ClearBagInventory() = 0;
};

// 0 without an ICarriedItems provider.
inline int64_t CurrentBagValue() {
  const auto* items = ICarriedItems::Current();
  return items ? items->BuildBagValueSummary().totalValue : 0;
}
