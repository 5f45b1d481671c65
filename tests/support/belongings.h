#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "basics/resources.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"

// The wallet and every warehouse stack with its cell, to compare before and after a refusal.
inline std::string Belongings() {
  std::vector<std::string> all;
  for (ResourceType type : AllResourceTypes)
    all.push_back(FillTemplate("{0}={1}", {NameOf(type), ResourceService::Require().Get(type)}));
  for (const GridPtr& page : InventoryManager::Require().containers.EnumerateWarehouseGrids())
    for (const ItemPtr& item : page->Items())
      all.push_back(
          FillTemplate("{0}×{1}@{2},{3}", {item->Data()->name, item->Count(), item->GridX(), item->GridY()}));
  std::ranges::sort(all);
  return Join(all, " ");
}
