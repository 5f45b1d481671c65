#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/data/definitions.h"

enum class ResourceType { Gold, Diamond, Energy, Token, RefinedStone };
ENUM_NAMES(ResourceType, Gold, Diamond, Energy, Token, RefinedStone)
inline constexpr std::array AllResourceTypes = {ResourceType::Gold, ResourceType::Diamond,
                                                ResourceType::Energy, ResourceType::Token,
                                                ResourceType::RefinedStone};
const char* ResourceDisplayName(ResourceType type);

struct ResourceRule {
  ResourceType type = ResourceType::Gold;
  int64_t initialValue = 0;
  int64_t maxValue = 0;  // 0 or less: no cap

  FIELDS(type, initialValue, maxValue)
};

// Negative amounts are spends.
struct ResourceCost {
  ResourceType type = ResourceType::Gold;
  int64_t amount = 0;

  FIELDS(type, amount)
};

struct ResourceConfigSO : Definition {
  std::vector<ResourceRule> rules;

  bool TryGetRule(ResourceType type, ResourceRule& rule) const;

  FIELDS(rules)
};

// Balances within 0 and their caps. A gain that passes the cap or overflows is refused whole; Set clamps.
class ResourceWallet {
 public:
  using Balances = std::map<ResourceType, int64_t>;

  void SetRules(const std::vector<ResourceRule>& rules);  // a later rule of a type replaces an earlier one
  void InitializeDefaults();

  int64_t Get(ResourceType type) const;
  bool CanAfford(ResourceType type, int64_t amount) const;
  bool TrySpend(ResourceType type, int64_t amount);
  bool TryAdd(ResourceType type, int64_t delta);
  void Set(ResourceType type, int64_t value);
  bool CanApplyBatch(const std::vector<ResourceCost>& deltas) const;
  bool TryApplyBatch(const std::vector<ResourceCost>& deltas);  // the net change of each type, or nothing
  Balances Snapshot() const { return balances_; }
  void Load(const Balances& balances);

 private:
  bool CanAdd(ResourceType type, int64_t delta) const;
  int64_t GetCappedValue(ResourceType type, int64_t value) const;

  Balances balances_;
  std::map<ResourceType, ResourceRule> rules_;
};

// The player's currencies. The reason arguments only document the call; they aren't stored.
class ResourceService : public Singleton<ResourceService> {
 public:
  explicit ResourceService(const ResourceConfigSO* config = nullptr) : config_(config) {}

  Event<ResourceType, int64_t, int64_t> OnResourceChanged;  // old and new balance

  int64_t Get(ResourceType type) const { return wallet_.Get(type); }
  bool CanAfford(ResourceType type, int64_t amount) const { return wallet_.CanAfford(type, amount); }
  bool TrySpend(ResourceType type, int64_t amount, std::string_view reason);
  bool Add(ResourceType type, int64_t amount, std::string_view reason);
  void Set(ResourceType type, int64_t value);
  bool TryApplyBatch(const std::vector<ResourceCost>& deltas, std::string_view reason);

 protected:
  void OnCreated() override;

 private:
  const ResourceConfigSO* config_;
  ResourceWallet wallet_;
};
