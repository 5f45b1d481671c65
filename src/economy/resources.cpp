/*
 * Gives each rule, wallet and service operation a body that passes its own qualified name to
 * Unwritten and does nothing else, so no balance is read or changed in these bodies. The
 * operations that promise a value have no return statement and so depend on Unwritten not coming
 * back to them; falling off the end of such a function is undefined behaviour. None of them reads
 * its parameters, which is why the unused-parameter warning is turned off. The name in each string
 * is typed by hand, so a renamed method needs its string changed too.
 */
#include "economy/resources.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// `rule` is an output parameter, but this body doesn't write to it, so a caller can't count on a
// value there.
bool ResourceConfigSO::TryGetRule(ResourceType type, ResourceRule& rule) const {
  Unwritten("ResourceConfigSO::TryGetRule");
}
void ResourceWallet::SetRules(const std::vector<ResourceRule>& rules) {
  Unwritten("ResourceWallet::SetRules");
}
void ResourceWallet::InitializeDefaults() { Unwritten("ResourceWallet::InitializeDefaults"); }
int64_t ResourceWallet::Get(ResourceType type) const { Unwritten("ResourceWallet::Get"); }
bool ResourceWallet::CanAfford(ResourceType type, int64_t amount) const {
  Unwritten("ResourceWallet::CanAfford");
}
bool ResourceWallet::TrySpend(ResourceType type, int64_t amount) { Unwritten("ResourceWallet::TrySpend"); }
bool ResourceWallet::TryAdd(ResourceType type, int64_t delta) { Unwritten("ResourceWallet::TryAdd"); }
void ResourceWallet::Set(ResourceType type, int64_t value) { Unwritten("ResourceWallet::Set"); }
bool ResourceWallet::CanApplyBatch(const std::vector<ResourceCost>& deltas) const {
  Unwritten("ResourceWallet::CanApplyBatch");
}
bool ResourceWallet::TryApplyBatch(const std::vector<ResourceCost>& deltas) {
  Unwritten("ResourceWallet::TryApplyBatch");
}
void ResourceWallet::Load(const Balances& balances) { Unwritten("ResourceWallet::Load"); }
bool ResourceWallet::IsWithinCap(ResourceType type, int64_t value) const {
  Unwritten("ResourceWallet::IsWithinCap");
}
int64_t ResourceWallet::GetCappedValue(ResourceType type, int64_t value) const {
  Unwritten("ResourceWallet::GetCappedValue");
}
bool ResourceService::TrySpend(ResourceType type, int64_t amount, std::string_view reason) {
  Unwritten("ResourceService::TrySpend");
}
bool ResourceService::Add(ResourceType type, int64_t amount, std::string_view reason) {
  Unwritten("ResourceService::Add");
}
void ResourceService::Set(ResourceType type, int64_t value) { Unwritten("ResourceService::Set"); }
bool ResourceService::TryApplyBatch(const std::vector<ResourceCost>& deltas, std::string_view reason) {
  Unwritten("ResourceService::TryApplyBatch");
}
void ResourceService::OnCreated() { Unwritten("ResourceService::OnCreated"); }
