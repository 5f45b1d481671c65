// InventoryManager's operations that choose a consumable from the bags and use it.
#include <algorithm>
#include <optional>

#include "basics/refusal.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"
#include "inventory/consumable_use_service.h"
#include "inventory/inventory_manager.h"

namespace {

// Keeps the definition already cast, so the comparison functions can read its price without
// casting the stack's data again.
struct RecoveryCandidate {
  ItemPtr stack;
  const ConsumableItemData* data;
  float amount;  // nominal, without the collection's bonus
};
using RecoveryChoice = std::optional<RecoveryCandidate>;

// Adds up the effects of one type, with negative values counted as 0: entries of 30 and -10 give
// 30. An item without such an effect gives 0, which FindBestCarried rejects.
float NominalAmount(const ConsumableItemData& data, ConsumableEffectType type) {
  float sum = 0;
  for (const ConsumableEffectEntry& effect : data.effects)
    if (effect.effectType == type) sum += std::max(effect.value, 0.0f);
  return sum;
}

// The bag is searched only when the medical bag has no candidate. Ties keep the earlier stack.
template <class Allowed, class Better>
RecoveryChoice FindBestCarried(const InventoryContainers& containers, const CharacterRuntime& target,
                               ConsumableEffectType type, Allowed allowed, Better better) {
  RecoveryChoice best;
  for (const GridPtr& grid : {containers.portableMedicalBag, containers.bag}) {
    for (const ItemPtr& stack : grid->Items()) {
      const auto* data = dynamic_cast<const ConsumableItemData*>(stack->Data());
      std::string reason;
      // The null check must come first, as the allowed callback dereferences the data. CanUse's
      // reason is dropped, since an unusable stack is merely passed over.
      if (!data || !allowed(*data) || !ConsumableUseService::CanUse(data, &target, reason)) continue;
      const RecoveryCandidate candidate{stack, data, NominalAmount(*data, type)};
      if (candidate.amount > 0 && (!best || better(candidate, *best))) best = candidate;
    }
    if (best) break;
  }
  return best;
}

// Greater by more than Approximately's tolerance, so that rounding noise neither counts as waste
// nor displaces an equal candidate.
bool ClearlyExceeds(float a, float b) { return a > b && !Approximately(a, b); }

// The largest amount that wastes nothing, else the one that wastes least.
bool IsBetterQuickRecoveryCandidate(float amount, float best, float missing) {
  // With 50 missing, 45 beats 30 because both fit and 45 restores more, and 45 also beats 60,
  // which overshoots. Between 60 and 80 the 60 wins, wasting 10 instead of 30.
  const bool overshoots = ClearlyExceeds(amount, missing);
  // When just one of the two overshoots, the other one wins whatever its size.
  if (overshoots != ClearlyExceeds(best, missing)) return !overshoots;
  return overshoots ? ClearlyExceeds(best - missing, amount - missing) : ClearlyExceeds(amount, best);
}

// Works out what the target lacks of health or mana and lets that amount steer the choice. Without
// a target, or with nothing missing, there is no choice, and the public query and use operations
// return false.
RecoveryChoice FindQuickRecovery(const InventoryContainers& containers, const CharacterPtr& target,
                                 InventoryManager::QuickRecoveryKind kind) {
  if (!target) return std::nullopt;
  const CharacterStats& stats = target->Stats();
  const bool heal = kind == InventoryManager::QuickRecoveryKind::Heal;
  const float missing =
      heal ? stats.maxHealth.GetValue() - stats.currentHealth : stats.maxMana.GetValue() - stats.currentMana;
  if (missing <= 0) return std::nullopt;
  return FindBestCarried(
      containers, *target, heal ? ConsumableEffectType::Heal : ConsumableEffectType::RestoreMana,
      [](const ItemData&) { return true; },
      [missing](const RecoveryCandidate& candidate, const RecoveryCandidate& best) {
        return IsBetterQuickRecoveryCandidate(candidate.amount, best.amount, missing);
      });
}

// The smallest amount; of equal ones the cheapest.
RecoveryChoice FindBattleReload(const InventoryContainers& containers,
                                const std::vector<std::string>& allowedItemIds, const CharacterPtr& target) {
  // The missing mana isn't measured here as it is in FindQuickRecovery; beyond the id list, the
  // target's state matters only through CanUse.
  if (!target) return std::nullopt;
  return FindBestCarried(
      containers, *target, ConsumableEffectType::RestoreMana,
      [&](const ItemData& item) {
        // An empty list allows nothing.
        return std::ranges::any_of(allowedItemIds,
                                   [&](const std::string& id) { return EqualsIgnoreCase(id, item.itemID); });
      },
      [](const RecoveryCandidate& candidate, const RecoveryCandidate& best) {
        // Price decides only between nearly equal amounts: of two items restoring 20, one priced
        // 30 replaces one priced 50, while one restoring 15 beats both at any price.
        return candidate.amount < best.amount ||
               (Approximately(candidate.amount, best.amount) && candidate.data->price < best.data->price);
      });
}

}  // namespace

// Applies the consumable's effect first and takes one unit only after TryUse has succeeded, so a
// refused use costs no item. A stack that is null, lies in no grid or isn't a consumable reaches
// TryUse as null data.
bool InventoryManager::TryUseConsumable(ItemPtr stack, CharacterRuntime* target, std::string& reason) {
  const auto* data =
      stack && stack->Grid() ? dynamic_cast<const ConsumableItemData*>(stack->Data()) : nullptr;
  std::string summary;
  if (!ConsumableUseService::TryUse(data, target, summary, reason)) return false;
  if (TryConsumeRuntime(stack, 1)) return true;
  return Refuse(reason, "使用失败：扣除物品时出现问题。");
}

// Runs the same search as the consuming operation, so both agree as long as bags and stats don't
// change in between. A true result means a candidate exists, not that using it must succeed.
bool InventoryManager::HasQuickRecoveryConsumableForCharacter(const CharacterPtr& target,
                                                              QuickRecoveryKind kind) const {
  return FindQuickRecovery(containers, target, kind).has_value();
}

// Searches afresh instead of relying on an earlier query, so the choice fits the current bags and
// stats. False covers both no candidate and a failed use; the reason isn't passed on.
bool InventoryManager::TryConsumeBestQuickRecoveryConsumableForCharacter(const CharacterPtr& target,
                                                                         QuickRecoveryKind kind) {
  const RecoveryChoice best = FindQuickRecovery(containers, target, kind);
  std::string reason;
  return best && TryUseConsumable(best->stack, target.get(), reason);
}

bool InventoryManager::HasAllowedManaConsumableInBag(const std::vector<std::string>& allowedItemIds,
                                                     const CharacterPtr& target) const {
  return FindBattleReload(containers, allowedItemIds, target).has_value();
}

// The mana counterpart for a limited id list: it chooses through FindBattleReload and then uses
// the stack through the same TryUseConsumable path.
bool InventoryManager::TryConsumeBestAllowedManaConsumableInBag(
    const std::vector<std::string>& allowedItemIds, const CharacterPtr& target) {
  const RecoveryChoice best = FindBattleReload(containers, allowedItemIds, target);
  std::string reason;
  return best && TryUseConsumable(best->stack, target.get(), reason);
}
