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
  virtual bool HasAllowedManaConsumableInBag(const std::vector<std::string>&, const CharacterPtr&) const {
    return false;
  }
  virtual bool TryConsumeBestAllowedManaConsumableInBag(const std::vector<std::string>&,
                                                        const CharacterPtr&) {
    return false;
  }

  virtual BagValueSummary BuildBagValueSummary() const = 0;
  virtual void ClearBagInventory() = 0;
};

// 0 without an ICarriedItems provider.
inline int64_t CurrentBagValue() {
  const auto* items = ICarriedItems::Current();
  return items ? items->BuildBagValueSummary().totalValue : 0;
}
