#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>

// Counts what the player owns. Moving, rotating and looting change no total; every other change must match a
// row of the table of trades in ledger.cpp.
class Ledger {
 public:
  using Amounts = std::map<std::string, int64_t>;  // by id
  struct Count {
    Amounts resources, items;
    Amounts loot;  // items that lie in the searched places of the map
    std::set<std::string> searches;
    int64_t itemValue = 0, recruitCosts = 0, buildingLevels = 0, warehousePages = 0;
    std::set<std::string> openPanels;
  };

  // Compares with the previous count. Empty, or what was lost, doubled or misplaced. Call it after every
  // tap, so that two trades never fall into one comparison.
  std::string Check();
  std::string CheckUnchanged();     // no trade is allowed
  void Forget() { last_.reset(); }  // after a load or a new start

 private:
  std::string CompareWithLast(bool mayTrade);

  std::optional<Count> last_;
};
