#include "driver/ledger.h"

#include <algorithm>
#include <utility>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "driver/panel_rules.h"
#include "economy/building_manager.h"
#include "economy/gold_prices.h"
#include "economy/market/black_market_settings.h"
#include "economy/reagent_crafting_service.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/text.h"
#include "engine/data/settings.h"
#include "inventory/inventory_manager.h"
#include "inventory/item_stock.h"
#include "items/equipment/equip_item_runtime.h"
#include "map/map_controller.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

using Amounts = Ledger::Amounts;

// The difference between two counts; amounts that stayed the same are left out.
struct Change {
  Amounts resources, items;
  int64_t gold, itemValue, recruitCosts, buildingLevels, warehousePages;
};

// Down and Up include "unchanged".
enum class Flow { Same, Down, Up, Any };

struct Trade {
  const char* panel;  // open before or after the change
  Flow resources, items;
  bool (*holds)(const Change&) = nullptr;  // the exact rule, where there is one
};

const GoldPrices& Prices() { return Settings<GoldPrices>("GoldPrices"); }
const BlackMarketRefreshSettings& MarketRefresh() {
  return Settings<BlackMarketSettingsSO>("BlackMarketSettings").refresh;
}

constexpr Trade Trades[] = {
    // Upgrading a building.
    {"MainMenuPanel", Flow::Down, Flow::Down, [](const Change& c) { return c.buildingLevels == 1; }},
    // The tutorial grants its weapon and stone, and replaces them when they are sold.
    {"TutorialOverlayPanel", Flow::Any, Flow::Any,
     [](const Change& c) { return c.items.size() == c.items.count("Weap_005") + c.items.count("St_015"); }},
    // Loading a save.
    {"SettingsPanel", Flow::Any, Flow::Any},
    // Buying one item at the black market, refreshing its offers, and the gold for its ad.
    {"BlackMarketPanel", Flow::Down, Flow::Up,
     [](const Change& c) { return c.gold < 0 && c.items.size() == 1 && c.items.begin()->second == 1; }},
    {"BlackMarketPanel", Flow::Any, Flow::Same,
     [](const Change& c) {
       return c.gold == -MarketRefresh().refreshCostGold ||
              c.gold == MarketRefresh().manualRefreshAdBonusGold;
     }},
    // Recruiting.
    {"RecruitPanel", Flow::Down, Flow::Same, [](const Change& c) { return c.gold == -c.recruitCosts; }},
    // Selling.
    {"InventoryPanel", Flow::Up, Flow::Down, [](const Change& c) { return c.gold == -c.itemValue; }},
    // Selling one stack from its popup, which pays the unit price once.
    {"ItemDescPanel", Flow::Up, Flow::Down,
     [](const Change& c) { return c.items.size() == 1 && c.gold <= -c.itemValue; }},
    // Collecting an item, or raising its collection level.
    {"ItemDescPanel", Flow::Same, Flow::Down,
     [](const Change& c) { return c.items.size() == 1 && c.items.begin()->second >= -3; }},
    // Buying a warehouse page.
    {"InventoryPanel", Flow::Down, Flow::Same, [](const Change& c) { return c.warehousePages == 1; }},
    // Crafting a tool.
    {"ToolCraftingPanel", Flow::Same, Flow::Down},
    // Crafting or upgrading a reagent, or materials for an ad.
    {"ReagentCraftingPanel", Flow::Down, Flow::Any,
     [](const Change& c) {
       const auto& upgrades = ReagentCraftingService::UpgradeRecipes();
       return c.gold == 0 || std::ranges::count(upgrades, -c.gold, &ReagentCraftRecipe::goldCost) > 0;
     }},
    // Upgrading, disassembling or rerolling a vehicle.
    {"VehicleInventoryPanel", Flow::Any, Flow::Same,
     [](const Change& c) {
       return c.resources.size() == 1 &&
              (c.gold == 0 || c.gold == -VehicleInventoryManager::CataclysmRerollGoldCost);
     }},
    // Paying for a quest, or an event's gifts and costs.
    {"MapEventPanel", Flow::Any, Flow::Any},
    // Quest items that a save in mid-run brought home.
    {"MapDescPanel", Flow::Same, Flow::Down, [](const Change& c) { return c.itemValue == 0; }},
    // Learning a skill, or clearing a reagent slot.
    {"CharacterAttributePanel", Flow::Down, Flow::Same},
    // Medicine and reagents used on a character.
    {"CharacterAttributePanel", Flow::Same, Flow::Down},
    // Forging with one stone or ore, clearing an affix, and the stones for an ad.
    {"EquipUpgradePanel", Flow::Down, Flow::Down,
     [](const Change& c) {
       const bool oneUnit = c.items.size() == 1 && c.items.begin()->second == -1;
       return oneUnit ? c.gold == (c.items.contains("Ore_001") ? 0 : -Prices().upgradeGoldCost)
                      : c.items.empty() && c.gold == -Prices().clearAffixGoldCost;
     }},
    {"EquipUpgradePanel", Flow::Same, Flow::Up,
     [](const Change& c) { return c.items.size() == 1 && c.items.begin()->first.starts_with("St_"); }},
    // Medicine used in a battle.
    {"BattleHUDPanel", Flow::Same, Flow::Down},
    // The bag lost in a defeat or a timeout.
    {"BattleResultPanel", Flow::Same, Flow::Down},
    // The fee of an endless run.
    {"BattleResultPanel", Flow::Down, Flow::Same,
     [](const Change& c) {
       return c.gold == -BattleModeController::Require().endlessEntry.settings.endlessModeEntryGoldCost;
     }},
    // The gold for an ad after an evacuation.
    {"BattleResultPanel", Flow::Up, Flow::Same,
     [](const Change& c) {
       return c.gold >= Settings<MapSettings>("MapSettings").successfulEvacuationMinimumAdGoldReward;
     }},
    // The collectible for the day's tenth ad.
    {"RewardedAdDailyRewardPanel", Flow::Same, Flow::Up},
};

// Adds up stacks, and notes the first that is doubled or misplaced.
class StackCounter {
 public:
  void Add(const ItemPtr& item, Amounts& to) {
    if (!item || !item->Data()) return Fail("there is an empty stack");
    to[item->Data()->itemID] += item->Count();
    value += ItemStock::Value(*item);
    if (!counted_.insert(item.get()).second) Fail(item->Data()->itemID + " lies in two places");
  }

  void Add(const InventoryGridData& grid, Amounts& to) {
    std::vector<char> taken(size_t(grid.Width() * grid.Height()));
    for (const ItemPtr& item : grid.Items()) {
      Add(item, to);
      if (!fault.empty()) return;
      const std::string& id = item->Data()->itemID;
      if (item->Grid() != &grid) Fail(id + " refers to another grid than the one it lies in");
      if (!grid.BoundaryCheck(item->GridX(), item->GridY(), item->Width(), item->Height()))
        return Fail(id + " sticks out of its grid");
      for (int x = 0; x < item->Width(); ++x)
        for (int y = 0; y < item->Height(); ++y)
          if (std::exchange(taken[size_t((item->GridY() + y) * grid.Width() + item->GridX() + x)], true))
            Fail(id + " overlaps a stack");
    }
  }

  int64_t value = 0;
  std::string fault;

 private:
  void Fail(std::string why) {
    if (fault.empty()) fault = std::move(why);
  }
  std::set<const ItemRuntime*> counted_;
};

Ledger::Count TakeCount(std::string& fault) {
  Ledger::Count count;
  StackCounter stacks;
  const InventoryContainers& containers = InventoryManager::Require().containers;
  for (const GridPtr& grid : containers.EnumerateAllGrids()) stacks.Add(*grid, count.items);
  for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList()) {
    for (const auto& item : hero->gear.Equipments()) stacks.Add(item, count.items);
    for (const auto& item : hero->gear.EquippedCharms()) stacks.Add(item, count.items);
    const CharacterStatTemplateSO* source = nullptr;
    if (PlayerManager::Require().TryGetTemplateByCharacterId(hero->CharacterId(), source))
      count.recruitCosts += source->recruitCostGold;
  }
  count.itemValue = stacks.value;
  const MapRun& run = BattleModeController::Require().mapController->run;
  for (const auto& [key, record] : run.searchLootByActionKey) {
    count.searches.insert(std::to_string(run.currentMapOpenedTime) + key);
    stacks.Add(*record->gridData, count.loot);
  }
  for (ResourceType type : AllResourceTypes)
    count.resources[NameOf(type)] = ResourceService::Require().Get(type);
  for (const BuildingRuntimeData& building : BuildingManager::Require().GetRuntimeStatesSnapshot())
    count.buildingLevels += building.currentLevel;
  count.warehousePages = int64_t(containers.EnumerateWarehouseGrids().size());
  for (const Trade& trade : Trades)
    if (PanelRules::IsOpen(trade.panel)) count.openPanels.insert(trade.panel);
  fault = stacks.fault;
  return count;
}

void AddDifference(const Amounts& before, const Amounts& now, Amounts& difference) {
  for (const auto& [id, amount] : now) difference[id] += amount;
  for (const auto& [id, amount] : before) difference[id] -= amount;
  std::erase_if(difference, [](const auto& entry) { return entry.second == 0; });
}

Change ChangeBetween(const Ledger::Count& before, const Ledger::Count& now) {
  Change change{.gold = now.resources.at("Gold") - before.resources.at("Gold"),
                .itemValue = now.itemValue - before.itemValue,
                .recruitCosts = now.recruitCosts - before.recruitCosts,
                .buildingLevels = now.buildingLevels - before.buildingLevels,
                .warehousePages = now.warehousePages - before.warehousePages};
  AddDifference(before.resources, now.resources, change.resources);
  AddDifference(before.items, now.items, change.items);
  // A new search or a new map replaces the loot, and leaves what is owned as it is.
  if (before.searches == now.searches) AddDifference(before.loot, now.loot, change.items);
  return change;
}

bool Follows(const Amounts& difference, Flow flow) {
  return std::ranges::all_of(difference, [flow](const auto& entry) {
    return flow == Flow::Any || flow == (entry.second < 0 ? Flow::Down : Flow::Up);
  });
}

std::string Compare(const Ledger::Count& before, const Ledger::Count& now, bool mayTrade) {
  const Change change = ChangeBetween(before, now);
  if (change.resources.empty() && change.items.empty()) return "";
  for (const Trade& trade : Trades) {
    const bool wasOpen = before.openPanels.contains(trade.panel),
               isOpen = now.openPanels.contains(trade.panel);
    // A panel that has just opened needs no tap: a battle may be lost at the moment of any.
    if ((mayTrade ? wasOpen || isOpen : !wasOpen && isOpen) && Follows(change.resources, trade.resources) &&
        Follows(change.items, trade.items) && (!trade.holds || trade.holds(change)))
      return "";
  }
  std::vector<std::string> amounts;
  for (const Amounts* difference : {&change.resources, &change.items})
    for (const auto& [id, amount] : *difference) amounts.push_back(fmt::format("{:+} {}", amount, id));
  return fmt::format("{} {} (open: {})",
                     mayTrade ? "no trade in tests/driver/ledger.cpp explains" : "a second tap changed",
                     Join(amounts, ", "), Join(PanelRules::OpenPanels(), " "));
}

}  // namespace

std::string Ledger::Check() { return CompareWithLast(true); }
std::string Ledger::CheckUnchanged() { return CompareWithLast(false); }

std::string Ledger::CompareWithLast(bool mayTrade) {
  std::string fault;
  Count now = TakeCount(fault);
  if (fault.empty() && last_) fault = Compare(*last_, now, mayTrade);
  last_ = std::move(now);
  return fault;
}
