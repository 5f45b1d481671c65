#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "items/item_runtime.h"

// Counts what the player has. Touching may move things, turn them and leave them behind on the map; only what
// is paid for, a battle and its result may take or give any.
class Ledger {
 public:
  // Compares with the last count. Empty, or what is lost, doubled or lies where it can't.
  std::string Check();
  void Forget() { known_ = false; }  // the next count is the first

 private:
  struct Count {
    std::map<const ItemData*, int64_t> owned, found;  // what lies in searched places can be taken
    std::set<std::string> searches;
    int64_t gold = 0;
    bool battle = false;  // or its result
  };
  static std::string Look(Count& count);
  std::string Compare(const Count& before, const Count& now) const;
  Count last_;
  bool known_ = false;
};
