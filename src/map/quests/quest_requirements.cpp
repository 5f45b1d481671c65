/*
 * Measures how far a quest's requirement is met, chooses the items that would pay for it and takes
 * them. Accepts decides whether an item fits, and MatchingBagStacks lists the usable stacks by it;
 * Measure counts these, Payment picks from them, and TakeFromBag removes what Payment picked, so
 * the displayed progress and the items taken follow one rule. Gold is spent through the resource
 * service, while cleared nodes and beaten bosses are only checked. Refusals travel as texts for
 * the player, with an empty text for success.
 */
#include "map/quests/quest_requirements.h"

#include <algorithm>
#include <tuple>

#include "basics/resources.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "items/building_material_data.h"
#include "items/collection_bonuses.h"

namespace QuestRequirements {
namespace {

using Type = MapQuestRequirementType;

// Percent bonuses count in points: 0.05 is 5.
float SumBonuses(const EquipItemRuntime& piece, std::initializer_list<StatType> stats) {
  // For Defense and PhysicalResist, a flat 3 on the one and 0.05 percent-type on the other make 3
  // + 5 = 8.
  float sum = 0;
  for (const ItemStatBonus& bonus : piece.GetAllBonuses())
    if (std::ranges::find(stats, bonus.targetStat) != stats.end())
      sum += bonus.statModType == StatModType::Percent ? bonus.value * 100 : bonus.value;
  return sum;
}

bool MatchesQuestEquipmentRequirement(const ItemRuntime& item, const MapQuestRequirementData& wanted) {
  const auto* piece = dynamic_cast<const EquipItemRuntime*>(&item);
  if (!piece || !piece->EquipData()) return false;
  const auto reaches = [piece](float minimum, std::initializer_list<StatType> stats) {
    return minimum <= 0 || SumBonuses(*piece, stats) >= minimum;
  };
  // A condition left at None, zero or below asks for nothing. Defense and PhysicalResist are
  // summed before the comparison, so neither has to reach the minimum alone.
  return (wanted.equipmentSubType == ItemSubType::None ||
          wanted.equipmentSubType == item.Data()->itemSubType) &&
         (wanted.maxEffectiveRequiredLevel <= 0 ||
          GetEffectiveRequiredLevel(item) <= wanted.maxEffectiveRequiredLevel) &&
         reaches(wanted.minimumMaxMana, {StatType::MaxMana}) &&
         reaches(wanted.minimumDefense, {StatType::Defense, StatType::PhysicalResist});
}

// The stacks that can pay an item requirement, the least valuable first; or those that only their lock keeps.
std::vector<ItemPtr> MatchingBagStacks(const MapQuestRequirementData& wanted, bool keptByLock = false) {
  // A lock keeps nothing that leaves the bag with the run.
  const bool mayTakeLocked = wanted.requirementType == Type::MapSessionItemCount;
  // A list of its own, so erasing and sorting leave the bag's order alone.
  std::vector<ItemPtr> stacks = InventoryManager::Require().BagInventoryData()->Items();
  std::erase_if(stacks, [&](const ItemPtr& item) {
    // The comparison picks one of two groups: normally the stacks that may be taken, and with
    // `keptByLock` those that fit but are held back by their lock. For MapSessionItemCount the
    // second group is always empty.
    return !Accepts(wanted, *item) || (item->IsLocked() && !mayTakeLocked) != keptByLock;
  });
  // Rarity decides first, then price, then the number of affixes, so a lower rarity goes first
  // whatever its price. Ties keep the bag's order, so an unchanged bag gives the same choice when
  // it is shown and when it is taken.
  std::ranges::stable_sort(stacks, {}, [](const ItemPtr& item) {
    const auto* piece = dynamic_cast<const EquipItemRuntime*>(item.get());
    const size_t affixes = piece ? piece->Affixes().size() + piece->TraitAffixes().size() : 0;
    return std::tuple(item->Data()->rarity, item->Data()->price, affixes);
  });
  return stacks;
}

int64_t CountUnits(const std::vector<ItemPtr>& stacks) {
  int64_t units = 0;
  for (const ItemPtr& stack : stacks) units += stack->Count();
  return units;
}

bool IsRequiredQuestNodeCleared(const MapRun& run, const std::string& nodeId) {
  const auto found = run.encountersByNodeId.find(nodeId);
  // all_of is true for an empty list, so a node without encounters would pass as cleared; the
  // run's record of cleared nodes decides instead.
  if (found == run.encountersByNodeId.end() || found->second.empty())
    return run.known.clearedNodeIds.contains(nodeId);
  return std::ranges::all_of(found->second, [](const EncounterPtr& encounter) { return encounter->cleared; });
}

// An equipment requirement asks for a single piece, whatever its item count says.
int RequiredUnits(const MapQuestRequirementData& wanted) {
  return wanted.requirementType == Type::EquipmentFilter ? 1 : wanted.ItemCount();
}

void TakeFromBag(const MapQuestRequirementData& wanted) {
  InventoryManager& inventory = InventoryManager::Require();
  // Listeners hear of the change only when all of it is done.
  const GridPtr bag = inventory.BagInventoryData();
  // Payment is worked out in full before the first unit leaves, so the shrinking bag can't change
  // the choice. It is empty when the bag holds too little, so the caller must have checked the
  // amount.
  for (const auto& [stack, units] : Payment(wanted)) bag->TakeUnits(stack, units);
  inventory.NotifyGridDataChanged(bag.get());
}

const char* TryPayGold(const MapQuestDefinitionSO& definition) {
  ResourceService* resources = ResourceService::Instance();
  if (!resources) return "资源系统未初始化。";
  const int amount = definition.requirement.GoldAmount();
  // TrySpend is check and payment in one, so there is no separate look at the balance. An amount
  // of 0 passes without a call.
  return amount == 0 || resources->TrySpend(ResourceType::Gold, amount, "MapQuest:" + definition.QuestId())
             ? ""
             : "金币不足。";
}

// Returns the refusal, or an empty text after taking the payment.
const char* TryPay(const MapQuestDefinitionSO& definition, const MapRun& run) {
  if (!InventoryManager::HasInstance()) return "委托需求无效。";
  const MapQuestRequirementData& wanted = definition.requirement;
  const Progress progress = Measure(wanted, run);
  // Zero of zero isn't met: an empty list of nodes or prerequisite quests is refused instead of
  // passing for free.
  const bool met = progress.required > 0 && progress.owned >= progress.required;
  const auto takeOr = [&](const char* refusal) {
    if (met) {
      TakeFromBag(wanted);
      return "";
    }
    // Locked stacks are counted only after a failure, to choose the text. For 5 needed and 3
    // usable, 2 locked units give the hint to unlock them, while 1 gives the plain refusal.
    const int64_t locked = CountUnits(MatchingBagStacks(wanted, true));
    return progress.owned + locked >= progress.required ? "物品已锁定，回营地解锁后才能提交。" : refusal;
  };
  // Items leave the bag only through takeOr. The cases for bosses and nodes just test `met`, and
  // gold leaves the decision to TrySpend.
  switch (wanted.requirementType) {
    case Type::SpecificItem:
      return wanted.itemData ? takeOr("背包里没有足够的任务物品。") : "委托物品未配置。";
    case Type::MapSessionItemCount:
      return wanted.itemData ? takeOr("背包里没有足够的委托物品。") : "委托物品未配置。";
    case Type::EquipmentFilter:
      return takeOr("背包里没有符合条件的装备。");
    case Type::CollectibleItemCount:
      return takeOr("背包里没有足够的可收藏物品。");
    case Type::PrerequisiteQuestBossesDefeated:
      return met ? "" : "前置委托首领尚未全部击败。";
    case Type::ClearedNodes:
      return met ? "" : "目标节点还有敌人未清理。";
    case Type::Gold:
      return TryPayGold(definition);
    case Type::None:
      return "";
  }
  return "暂不支持的委托需求类型。";
}

}  // namespace

bool IsCrystalQuestItem(const ItemData* item) {
  if (!item) return false;
  constexpr std::string_view Word = "crystal";
  const std::string_view id = item->itemID;
  // Tries each stretch of the id that is as long as the word, ignoring case: "redCrystal" matches
  // at 3. An id shorter than the word gets no round, and the display name decides.
  for (size_t at = 0; at + Word.size() <= id.size(); ++at)
    if (EqualsIgnoreCase(id.substr(at, Word.size()), Word)) return true;
  return item->DisplayName().find("水晶") != std::string::npos;
}

// Naming one crystal as the wanted item opens the requirement to every crystal. This holds for
// SpecificItem alone.
bool IsAnyColorCrystalRequirement(const MapQuestRequirementData& requirement) {
  return requirement.requirementType == Type::SpecificItem && IsCrystalQuestItem(requirement.itemData);
}

bool Accepts(const MapQuestRequirementData& requirement, const ItemRuntime& item) {
  switch (requirement.requirementType) {
    case Type::EquipmentFilter:
      return MatchesQuestEquipmentRequirement(item, requirement);
    case Type::CollectibleItemCount:
      return AsCollectible(item.Data()) != nullptr;
    case Type::SpecificItem:
    case Type::MapSessionItemCount:
      // For MapSessionItemCount the first test is false even when the item is a crystal, so only
      // the very item that the quest names will do.
      return IsAnyColorCrystalRequirement(requirement) ? IsCrystalQuestItem(item.Data())
                                                       : item.Data() == requirement.itemData;
    default:
      return false;
  }
}

// Types that are paid with items leave out stacks held by a lock, so `owned` is what could be
// handed in now. A requirement of type None gives 0 of 0.
Progress Measure(const MapQuestRequirementData& requirement, const MapRun& run) {
  Progress progress;
  switch (requirement.requirementType) {
    case Type::SpecificItem:
    case Type::MapSessionItemCount:
    case Type::CollectibleItemCount:
    case Type::EquipmentFilter:
      progress = {CountUnits(MatchingBagStacks(requirement)), RequiredUnits(requirement)};
      break;
    case Type::PrerequisiteQuestBossesDefeated:
      for (const std::string& id : requirement.prerequisiteQuestIds) {
        // Each comparison adds 0 or 1. Blank ids aren't required: "q1", a blank and "q2" make 2
        // required.
        progress.owned += IQuestProgress::StateOf(id) == MapQuestProgressState::BossDefeated;
        progress.required += !IsBlank(id);
      }
      break;
    case Type::Gold:
      progress.owned = ResourceService::Require().Get(ResourceType::Gold);
      progress.required = requirement.GoldAmount();
      break;
    case Type::ClearedNodes:
      for (const std::string& id : requirement.clearedNodeIds)
        progress.owned += IsRequiredQuestNodeCleared(run, Trim(id));
      progress.required = std::ssize(requirement.clearedNodeIds);
      break;
    case Type::None:
      break;
  }
  return progress;
}

std::vector<std::pair<ItemPtr, int>> Payment(const MapQuestRequirementData& requirement) {
  std::vector<std::pair<ItemPtr, int>> payment;
  int missing = RequiredUnits(requirement);
  for (const ItemPtr& stack : MatchingBagStacks(requirement)) {
    if (missing == 0) break;
    // Takes whole stacks until the last one, which may be split: 5 units from stacks of 3 and 4
    // become 3 and 2.
    payment.emplace_back(stack, std::min(missing, stack->Count()));
    missing -= payment.back().second;
  }
  // A part payment is dropped, so the result either covers the requirement or is empty.
  if (missing > 0) payment.clear();
  return payment;
}

bool TryConsumeQuestRequirementFromBag(const MapQuestDefinitionSO& definition, const MapRun& run,
                                       std::string& reason) {
  // Also overwrites `reason` on success, with an empty text.
  reason = TryPay(definition, run);
  return reason.empty();
}

}  // namespace QuestRequirements
