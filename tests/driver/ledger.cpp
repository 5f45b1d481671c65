#include "driver/ledger.h"

#include "basics/resources.h"
#include "battle/panels/battle_result_panel.h"
#include "characters/player_manager.h"
#include "inventory/inventory_manager.h"
#include "items/equip_item_runtime.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "shell/battle_mode_controller.h"

namespace {

// Adds a stack. Nothing may be met twice.
std::string Add(const ItemPtr& item, std::map<const ItemData*, int64_t>& to, std::set<ItemPtr>& met) {
  if (!item || !item->Data()) return "there is an empty stack";
  to[item->Data()] += item->Count();
  return met.insert(item).second ? "" : item->Data()->itemID + " lies in two places";
}

// Stacks know their grid, lie inside of it and on nobody else.
std::string AddGrid(const InventoryGridData& grid, std::map<const ItemData*, int64_t>& to,
                    std::set<ItemPtr>& met) {
  std::set<std::pair<int, int>> cells;
  for (const ItemPtr& item : grid.Items()) {
    if (std::string fault = Add(item, to, met); !fault.empty()) return fault;
    const std::string& id = item->Data()->itemID;
    if (item->Grid() != &grid) return id + " doesn't know where it lies";
    if (!grid.BoundaryCheck(item->GridX(), item->GridY(), item->Width(), item->Height()))
      return id + " sticks out";
    for (int x = 0; x < item->Width(); ++x)
      for (int y = 0; y < item->Height(); ++y)
        if (!cells.insert({item->GridX() + x, item->GridY() + y}).second) return id + " lies on something";
  }
  return "";
}

int64_t CountOf(const std::map<const ItemData*, int64_t>& counts, const ItemData* item) {
  const auto at = counts.find(item);
  return at == counts.end() ? 0 : at->second;
}

}  // namespace

std::string Ledger::Look(Count& count) {
  std::set<ItemPtr> met;
  std::string fault;
  for (const GridPtr& grid : InventoryManager::Instance()->containers.EnumerateAllGrids())
    if (fault = AddGrid(*grid, count.owned, met); !fault.empty()) return fault;
  for (const CharacterPtr& person : PlayerManager::Instance()->PlayerCharacterList()) {
    for (const auto& item : person->gear.Equipments())
      if (fault = Add(item, count.owned, met); !fault.empty()) return fault;
    for (const auto& item : person->gear.EquippedCharms())
      if (fault = Add(item, count.owned, met); !fault.empty()) return fault;
  }
  const BattleModeController& modes = *BattleModeController::Instance();
  const MapRun& run = modes.mapController->run;
  for (const auto& [key, record] : run.searchLootByActionKey) {
    count.searches.insert(std::to_string(run.currentMapOpenedTime) + key);
    if (fault = AddGrid(*record->gridData, count.found, met); !fault.empty()) return fault;
  }
  count.gold = ResourceService::Instance()->Get(ResourceType::Gold);
  const auto* result = FindPanel<BattleResultPanel>();
  count.battle = modes.IsInBattleMode() || (result && result->IsOpen());
  return "";
}

std::string Ledger::Compare(const Count& before, const Count& now) const {
  if (before.gold != now.gold || before.battle || now.battle) return "";
  // A new search, or a new map: what is owned stays the same meanwhile.
  const bool sameFinds = before.searches == now.searches;
  std::set<const ItemData*> items;
  for (const Count* count : {&before, &now})
    for (const auto* counts : {&count->owned, &count->found})
      for (const auto& [item, number] : *counts) items.insert(item);
  for (const ItemData* item : items) {
    int64_t change = CountOf(now.owned, item) - CountOf(before.owned, item);
    if (sameFinds) change += CountOf(now.found, item) - CountOf(before.found, item);
    if (change < 0 && item->price <= 0) continue;  // sold for nothing
    if (change != 0) return fmt::format("{} of {} came from nowhere or went there", change, item->itemID);
  }
  return "";
}

std::string Ledger::Check() {
  Count now;
  std::string fault = Look(now);
  if (fault.empty() && known_) fault = Compare(last_, now);
  last_ = std::move(now);
  known_ = true;
  return fault;
}
