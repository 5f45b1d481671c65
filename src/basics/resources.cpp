/*
 * Keeps the balances of all resources within their rules and reports changes. The wallet refuses
 * an addition or expense that would leave the permitted range, whereas Set and Load force the
 * value into it. A batch is first reduced to one net change per type and then applied whole or not
 * at all. The service wraps the wallet and raises OnResourceChanged after the balance has changed,
 * so listeners that read it see the new value.
 */
#include "basics/resources.h"

#include <algorithm>
#include <optional>

#include "engine/core/text.h"

namespace {

// The net change of each type, in order of first appearance. Empty when a sum overflows.
std::optional<std::vector<ResourceCost>> NetChanges(const std::vector<ResourceCost>& deltas) {
  // Gold -50 and Gold +80 become one Gold +30, so a balance of 20 can take the batch although the
  // first change alone would fail.
  std::vector<ResourceCost> net;
  for (const ResourceCost& delta : deltas) {
    const auto known =
        std::find_if(net.begin(), net.end(), [&](const ResourceCost& sum) { return sum.type == delta.type; });
    if (known == net.end())
      net.push_back(delta);
    else if (__builtin_add_overflow(known->amount, delta.amount, &known->amount))
      return std::nullopt;
  }
  return net;
}

}  // namespace

const char* ResourceDisplayName(ResourceType type) {
  // The texts follow the numeric order of ResourceType. A type added without a text would leave a
  // null pointer here.
  constexpr std::array<const char*, AllResourceTypes.size()> Names{"金币", "水晶", "体力", "代币", "精石"};
  return Names[size_t(type)];
}

bool ResourceConfigSO::TryGetRule(ResourceType type, ResourceRule& rule) const {
  for (const ResourceRule& candidate : rules) {
    if (candidate.type != type) continue;
    rule = candidate;
    return true;
  }
  // Clears what the caller passed in, so that no earlier rule is mistaken for a result.
  rule = {};
  return false;
}

// ResourceWallet

void ResourceWallet::SetRules(const std::vector<ResourceRule>& rules) {
  // If a type has several rules, the last one wins. Existing balances aren't capped again here.
  rules_.clear();
  for (const ResourceRule& rule : rules) rules_[rule.type] = rule;
}

void ResourceWallet::InitializeDefaults() {
  for (const auto& [type, rule] : rules_) Set(type, rule.initialValue);
}

int64_t ResourceWallet::Get(ResourceType type) const {
  // A type that was never set counts as 0, and reading it creates no entry.
  const auto balance = balances_.find(type);
  return balance == balances_.end() ? 0 : balance->second;
}

bool ResourceWallet::CanAfford(ResourceType type, int64_t amount) const {
  return amount <= 0 || Get(type) >= amount;
}

bool ResourceWallet::TrySpend(ResourceType type, int64_t amount) {
  if (amount <= 0) return true;
  // The amount is above 0 here, so its negation can't overflow.
  return CanAfford(type, amount) && TryAdd(type, -amount);
}

bool ResourceWallet::TryAdd(ResourceType type, int64_t delta) {
  if (!CanAdd(type, delta)) return false;
  balances_[type] += delta;
  return true;
}

void ResourceWallet::Set(ResourceType type, int64_t value) { balances_[type] = GetCappedValue(type, value); }

bool ResourceWallet::CanApplyBatch(const std::vector<ResourceCost>& deltas) const {
  const auto changes = NetChanges(deltas);
  // Each type occurs once in the net changes, so each can be checked against the present balance
  // on its own.
  return changes && std::ranges::all_of(*changes, [this](const ResourceCost& net) {
           return net.amount == 0 || CanAdd(net.type, net.amount);
         });
}

bool ResourceWallet::TryApplyBatch(const std::vector<ResourceCost>& deltas) {
  if (!CanApplyBatch(deltas)) return false;
  const auto changes = NetChanges(deltas);
  // The check above covered these same changes, so no TryAdd can fail halfway.
  for (const ResourceCost& net : *changes)
    if (net.amount != 0) TryAdd(net.type, net.amount);
  return true;
}

void ResourceWallet::Load(const Balances& balances) {
  // Types missing from `balances` end up at 0. Values are capped by the current rules, so SetRules
  // must come first.
  balances_.clear();
  for (const auto& [type, value] : balances) Set(type, value);
}

bool ResourceWallet::CanAdd(ResourceType type, int64_t delta) const {
  int64_t balance;
  if (__builtin_add_overflow(Get(type), delta, &balance)) return false;
  // A result that the cap would alter is refused. With a maximum of 100 and a balance of 90, both
  // +20 and -95 fail.
  return GetCappedValue(type, balance) == balance;
}

int64_t ResourceWallet::GetCappedValue(ResourceType type, int64_t value) const {
  const auto rule = rules_.find(type);
  // A maximum of 0 or less means no cap.
  if (rule != rules_.end() && rule->second.maxValue > 0) value = std::min(value, rule->second.maxValue);
  return std::max<int64_t>(0, value);
}

// ResourceService

void ResourceService::OnCreated() {
  // The rules must be in place first, because the initial values come from them.
  if (config_) wallet_.SetRules(config_->rules);
  wallet_.InitializeDefaults();
}

bool ResourceService::TrySpend(ResourceType type, int64_t amount, std::string_view /*reason*/) {
  if (amount <= 0) return true;
  const int64_t old = Get(type);
  if (!wallet_.TrySpend(type, amount)) return false;
  OnResourceChanged.Raise(type, old, Get(type));
  return true;
}

bool ResourceService::Add(ResourceType type, int64_t amount, std::string_view reason) {
  // The smallest int64_t has no positive counterpart, so the negation saturates instead of
  // overflowing.
  if (amount < 0) return TrySpend(type, SaturatingMultiply<int64_t>(amount, -1), reason);
  const int64_t old = Get(type);
  if (!wallet_.TryAdd(type, amount)) return false;
  OnResourceChanged.Raise(type, old, Get(type));
  return true;
}

void ResourceService::Set(ResourceType type, int64_t value) {
  const int64_t old = Get(type);
  wallet_.Set(type, value);
  // Compares the balance after capping: setting 150 at a full 100 raises nothing.
  if (Get(type) != old) OnResourceChanged.Raise(type, old, Get(type));
}

bool ResourceService::TryApplyBatch(const std::vector<ResourceCost>& deltas, std::string_view /*reason*/) {
  // Both copies give listeners the balances around the whole batch, whatever an earlier listener
  // has done since.
  const ResourceWallet before = wallet_;
  if (!wallet_.TryApplyBatch(deltas)) return false;
  const ResourceWallet after = wallet_;  // listeners may change it again
  const auto changes = NetChanges(deltas);
  for (const ResourceCost& net : *changes)
    if (before.Get(net.type) != after.Get(net.type))
      OnResourceChanged.Raise(net.type, before.Get(net.type), after.Get(net.type));
  return true;
}
