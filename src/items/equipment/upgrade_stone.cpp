/*
 * Decides where an upgrade stone may be used, draws its random results, rolls exclusive traits and
 * forges extra affix slots. TryRoll leads from the piece's slot to a stone id, from there to the
 * stone in the inventory service, and then to a trait from that stone's pool. Both TryRoll and the
 * forging function need a current IInventoryAccess and change nothing without one.
 */
#include "items/equipment/upgrade_stone.h"

#include <algorithm>

#include "basics/refusal.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "items/equipment/equip_item_runtime.h"
#include "items/inventory_access.h"

// Either a General category or a target of None lifts the restriction, so a General stone ignores
// a targetClass that is set.
bool UpgradeStoneData::CanUseOnClass(CharacterClass characterClass) const {
  return category == UpgradeStoneCategory::General || targetClass == CharacterClass::None ||
         targetClass == characterClass;
}

bool UpgradeStoneData::CanUseOnEquipment(const EquipmentData* equipment, std::string& reason) const {
  const auto& allowed = allowedEquipmentSubTypes;
  reason.clear();
  if (!equipment) return Refuse(reason, "目标装备为空。");
  // Refuse runs only when both tests before it fail, so the reason stays empty on success.
  return allowed.empty() || std::ranges::count(allowed, equipment->itemSubType) > 0 ||
         Refuse(reason, "该升级材料不能用于当前装备类型。");
}

// Only the first entry for the stone's own rarity counts; without one the multiplier is 1.
float UpgradeStoneData::RollQualityMultiplier() const {
  for (const StoneQualityScale& scale : qualityScales) {
    if (scale.rarity != rarity) continue;
    // Bounds entered in reverse still work: 1.2 and 0.8 give the range 0.8 to 1.2.
    const auto [low, high] = std::minmax(scale.minMultiplier, scale.maxMultiplier);
    return Random::Range(low, high);
  }
  return 1;
}

const CharacterTraitDefinitionSO* UpgradeStoneData::GetRandomTraitDefinition(
    const std::vector<const CharacterTraitDefinitionSO*>& excluded) const {
  std::vector<const CharacterTraitDefinitionSO*> candidates;
  // Null entries are skipped along with the excluded traits, so the candidate list can end up
  // empty.
  for (const CharacterTraitDefinitionSO* trait : traitPool)
    if (trait && std::find(excluded.begin(), excluded.end(), trait) == excluded.end())
      candidates.push_back(trait);
  return Random::Pick(candidates);
}

bool EquipmentExclusiveTraitRollConfigSO::TryGetSourceStoneItemId(ItemSubType equipmentSubType,
                                                                  std::string& sourceStoneItemId) const {
  sourceStoneItemId.clear();
  for (const EquipmentExclusiveTraitRollEntry& entry : entries) {
    // An entry with a blank id is passed over, so a later one for the same slot can still supply
    // the stone.
    if (entry.equipmentSubType != equipmentSubType || IsBlank(entry.sourceStoneItemId)) continue;
    sourceStoneItemId = Trim(entry.sourceStoneItemId);
    return true;
  }
  return false;
}

void EquipmentExclusiveTraitRollConfigSO::TryRoll(EquipItemRuntime& equipment) const {
  const EquipmentData* data = equipment.EquipData();
  if (!data || !IsEligibleRarity(data->rarity) || !equipment.CanAddAffix()) return;
  // Counts the trait affixes already on the piece: with a maximum of 1, a piece that has one gets
  // no second.
  if (int(equipment.TraitAffixes().size()) >= maxRuntimeTraitAffixCount) return;
  // Drawn after the eligibility checks, so an ineligible piece uses up no random number.
  if (Random::Value() >= rollChance) return;

  const IInventoryAccess* inventory = IInventoryAccess::Current();
  std::string stoneId, reason;
  if (!inventory || !TryGetSourceStoneItemId(data->itemSubType, stoneId)) return;
  const auto* stone = dynamic_cast<const UpgradeStoneData*>(inventory->FindItemById(stoneId));
  if (!stone || !stone->CanUseOnEquipment(data, reason)) return;  // ignores the stone's class
  // Excluding the traits the piece already has keeps the roll from picking a duplicate.
  if (const auto* trait = stone->GetRandomTraitDefinition(equipment.GetAllTraitDefinitions()))
    equipment.TryAddTraitAffix({trait, {}, TraitAffixSourceKind::EquipmentMark}, reason);
}

bool EquipmentForgingService::TryForgeExtraAffixSlot(EquipItemRuntime* equipment,
                                                     const ForgingOreData* forgingOre, std::string& reason) {
  reason.clear();
  if (!equipment) return Refuse(reason, "目标装备为空。");
  if (!forgingOre) return Refuse(reason, "铸造矿石为空。");
  IInventoryAccess* inventory = IInventoryAccess::Current();
  if (!inventory) return Refuse(reason, "背包服务不存在。");
  if (inventory->GetItemCount(*forgingOre) <= 0) return Refuse(reason, "没有可用的铸造矿石。");
  // The slot is opened before the ore is taken, so a piece that refuses costs nothing. If the ore
  // then can't be consumed, the slot is closed again.
  if (!equipment->TryForgeExtraAffixSlot(reason)) return false;
  if (inventory->TryConsumeItem(*forgingOre, 1)) return true;
  equipment->RestoreForgedExtraAffixSlot(false);
  return Refuse(reason, "扣除铸造矿石失败。");
}
