/*
 * Keeps the affixes and trait affixes of one owned piece, and turns them into stat bonuses, traits
 * and a required level. Stones, drops and copies all add through TryAddAffix or TryAddTraitAffix,
 * which make their checks before appending, so a refused add leaves the piece as it was and
 * explains itself in reason. The effects are computed from the equipment data and the lists at
 * each call, so nothing has to be refreshed after a change.
 */
#include "items/equipment/equip_item_runtime.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/character_names.h"
#include "basics/refusal.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "items/equipment/equipment_text.h"
#include "items/equipment/upgrade_stone.h"

namespace {

constexpr const char* NoEquipment = "装备数据为空。";

std::string SlotsFull(int slots) { return fmt::format("词条槽已满，最大数量：{}。", slots); }

// Searches from the back, so of several matches the one added last goes and the others keep their
// order.
template <class T, class Matches>
bool RemoveLast(std::vector<T>& list, Matches matches) {
  const auto last = std::find_if(list.rbegin(), list.rend(), matches);
  if (last == list.rend()) return false;
  // The base of a reverse iterator points one past its element, hence the step back.
  list.erase(std::prev(last.base()));
  return true;
}

template <class T>
T RemoveEntryAt(std::vector<T>& list, size_t index) {
  // at throws on a bad index, before the list has changed.
  T removed = std::move(list.at(index));
  list.erase(list.begin() + std::ptrdiff_t(index));
  return removed;
}

// Level reductions are left out: their targetStat has no effect and must not block a real bonus to
// that stat.
std::set<StatType> StatsOf(const std::vector<AffixRuntime>& affixes) {
  std::set<StatType> stats;
  for (const AffixRuntime& affix : affixes)
    if (affix.affixType == EquipmentAffixType::StatBonus) stats.insert(affix.targetStat);
  return stats;
}

// Quality is applied before rounding, so a flat 7 at quality 1.3 becomes 9.1 and is stored as 9.
// The result may exceed the definition's maxValue.
AffixRuntime Roll(const AffixDefinition& definition, float quality = 1) {
  const float value = AffixPoolSO::RollValue(definition) * quality;
  return {definition.targetStat, EquipItemRuntime::NormalizeRolledAffixValue(definition, value),
          definition.modType,    definition.tier,
          definition.affixId,    definition.affixType};
}

}  // namespace

std::shared_ptr<EquipItemRuntime> EquipItemRuntime::From(const ItemPtr& item) {
  if (!item || !item->Data()) return nullptr;
  if (auto same = std::dynamic_pointer_cast<EquipItemRuntime>(item)) return same;
  if (!dynamic_cast<const EquipmentData*>(item->Data())) return nullptr;
  // The new piece starts without affixes and is separate from the item: the caller must put it in
  // the item's place, or later changes won't show there.
  auto piece = std::make_shared<EquipItemRuntime>(item->Data(), item->Count());
  piece->SetRotated(item->Rotated());
  piece->SetLocked(item->IsLocked());
  return piece;
}

// Slots.

int EquipItemRuntime::GetMaxAffixCountByRarity(Rarity rarity) { return int(rarity); }

// The count goes by the listed level, not the effective one: a Legendary piece of level 41 gets
// one slot more than one of level 40.
int EquipItemRuntime::GetMaxAffixCount(const EquipmentData* equipment) {
  if (!equipment) return 0;
  const bool highTier = equipment->rarity == Rarity::Legendary &&
                        equipment->requiredLevel >= HighTierLegendaryAffixRequiredLevel;
  return GetMaxAffixCountByRarity(equipment->rarity) + int(highTier);
}

// A forged piece without equipment data would still give 1, so CanAddAffix tests the data itself.
int EquipItemRuntime::MaxAffixCount() const {
  return GetMaxAffixCount(EquipData()) + int(hasForgedExtraAffixSlot_);
}

bool EquipItemRuntime::TryForgeExtraAffixSlot(std::string& reason) {
  if (!EquipData()) return Refuse(reason, NoEquipment);
  if (hasForgedExtraAffixSlot_) return Refuse(reason, "该装备已完成词条槽铸造。");
  reason.clear();
  // Sets the flag and returns true in one step; a piece can be forged once.
  return hasForgedExtraAffixSlot_ = true;
}

// Adding and removing.

bool EquipItemRuntime::TryAddAffix(AffixRuntime affix, std::string& reason, bool allowRepeatedStat) {
  if (!EquipData()) return Refuse(reason, NoEquipment);
  // Written as a negation so that NaN is refused too.
  if (!(affix.value > 0)) return Refuse(reason, "词条数值必须大于 0。");
  if (!CanAddAffix()) return Refuse(reason, SlotsFull(MaxAffixCount()));
  const auto has = [&](auto matches) { return std::any_of(affixes_.begin(), affixes_.end(), matches); };
  // A piece takes one level reduction at most, even when allowRepeatedStat is true.
  if (affix.affixType == EquipmentAffixType::RequiredLevelReduction) {
    if (has([](const AffixRuntime& own) {
          return own.affixType == EquipmentAffixType::RequiredLevelReduction;
        }))
      return Refuse(reason, "同一件装备不能重复拥有减穿戴等级词条。");
  } else if (!allowRepeatedStat && StatsOf(affixes_).contains(affix.targetStat)) {
    return Refuse(reason, fmt::format("不允许重复词条属性：{}。",
                                      EquipmentTextFormatter::GetStatDisplayName(affix.targetStat)));
  }
  if (IsBlank(affix.affixId)) affix.affixId = Random::Identifier();
  affixes_.push_back(std::move(affix));
  reason.clear();
  return true;
}

bool EquipItemRuntime::TryAddTraitAffix(TraitAffixRuntime traitAffix, std::string& reason) {
  // The slot limit is tested only when the data and the trait exist; otherwise the call below
  // refuses with the message that fits.
  if (EquipData() && traitAffix.traitDefinition && !CanAddAffix())
    return Refuse(reason, SlotsFull(MaxAffixCount()));
  return DebugForceAddTraitAffix(std::move(traitAffix), reason);
}

bool EquipItemRuntime::DebugForceAddTraitAffix(TraitAffixRuntime traitAffix, std::string& reason) {
  if (!EquipData()) return Refuse(reason, NoEquipment);
  if (!traitAffix.traitDefinition) return Refuse(reason, "专属词条数据为空。");
  // Compares with added traits only, not with the traitBonuses of the equipment data.
  for (const TraitAffixRuntime& own : traitAffixes_)
    if (own.traitDefinition == traitAffix.traitDefinition)
      return Refuse(reason, "不允许重复专属词条：" + own.traitDefinition->name + "。");
  if (IsBlank(traitAffix.affixId)) traitAffix.affixId = Random::Identifier();
  traitAffixes_.push_back(std::move(traitAffix));
  reason.clear();
  return true;
}

// Everything that can refuse the stone is tested before the first random draw. The stone isn't
// changed here, so using it up on success is left to the caller.
bool EquipItemRuntime::TryAddAffixFromStone(const UpgradeStoneData* stone, CharacterClass targetClass,
                                            std::string& reason) {
  if (!stone) return Refuse(reason, "升级石为空。");
  if (!CanAddAffix()) return Refuse(reason, SlotsFull(MaxAffixCount()));
  if (!stone->CanUseOnClass(targetClass))
    return Refuse(reason, fmt::format("该升级石不能用于职业：{}。", ClassDisplayName(targetClass)));
  if (!stone->CanUseOnEquipment(EquipData(), reason)) return false;

  // A stone with a trait pool gives only traits; its affixPool is then not looked at.
  if (!stone->traitPool.empty()) {
    const CharacterTraitDefinitionSO* trait = stone->GetRandomTraitDefinition(GetAllTraitDefinitions());
    if (!trait) return Refuse(reason, "当前已没有可添加的未重复专属词条。");
    return TryAddTraitAffix({trait, {}, TraitAffixSourceKind::UpgradeStone}, reason);
  }
  if (!stone->affixPool) return Refuse(reason, "升级石未配置词条池或专属词条池。");

  const bool repeats = stone->affixPool->allowDuplicateStats;
  const std::set<StatType> present = StatsOf(affixes_);
  // The rarity is the stone's, not the piece's. A null set tells the pool that no stat is
  // excluded.
  const AffixDefinition* definition = stone->affixPool->GetRandomDefinition(
      stone->rarity, repeats ? nullptr : &present, AffixRollContext::UpgradeStone);
  if (!definition) return Refuse(reason, repeats ? "没有可用的词条定义。" : "当前已没有可添加的未重复词条。");
  const float quality = definition->scaleByStoneQuality ? stone->RollQualityMultiplier() : 1;
  // repeats must be passed on, or TryAddAffix would refuse a repeated stat that the pool has just
  // allowed.
  return TryAddAffix(Roll(*definition, quality), reason, repeats);
}

bool EquipItemRuntime::TryRemoveAffix(std::string_view affixId) {
  // A blank id removes nothing.
  return !IsBlank(affixId) &&
         RemoveLast(affixes_, [&](const AffixRuntime& affix) { return affix.affixId == affixId; });
}
bool EquipItemRuntime::TryRemoveAffix(StatType targetStat) {
  return RemoveLast(affixes_, [&](const AffixRuntime& affix) { return affix.targetStat == targetStat; });
}
bool EquipItemRuntime::TryRemoveTraitAffix(std::string_view affixId) {
  return !IsBlank(affixId) &&
         RemoveLast(traitAffixes_, [&](const TraitAffixRuntime& affix) { return affix.affixId == affixId; });
}

AffixRuntime EquipItemRuntime::RemoveAffixAt(size_t index) { return RemoveEntryAt(affixes_, index); }
TraitAffixRuntime EquipItemRuntime::RemoveTraitAffixAt(size_t index) {
  return RemoveEntryAt(traitAffixes_, index);
}

void EquipItemRuntime::ClearAffixes() {
  affixes_.clear();
  traitAffixes_.clear();
}

void EquipItemRuntime::ApplyCopiedAffixes(const std::vector<AffixRuntime>& affixes,
                                          const std::vector<TraitAffixRuntime>& traits, bool clearExisting) {
  // The lists may be this piece's own.
  const std::vector<AffixRuntime> affixCopies = affixes;
  const std::vector<TraitAffixRuntime> traitCopies = traits;
  // Clearing first frees the slots for the copies.
  if (clearExisting) ClearAffixes();
  std::string reason;
  // Copies obey the slot limit, so a forged slot must be restored before this call, or a full list
  // loses its last entry with a warning. Trait affixes come second and are the first to be left
  // out when slots run short.
  for (const AffixRuntime& affix : affixCopies)
    if (!TryAddAffix(affix, reason, true))
      Log::Warning("EquipItemRuntime", "Failed to copy affix: {}", reason);
  for (const TraitAffixRuntime& trait : traitCopies)
    if (trait.traitDefinition && !TryAddTraitAffix(trait, reason))
      Log::Warning("EquipItemRuntime", "Failed to copy trait affix: {}", reason);
}

// Rolls.

int EquipItemRuntime::RollAffixes(const AffixPoolSO* pool, bool clearExisting, bool fillAllSlots) {
  constexpr int DrawsPerSlot = 8;
  if (!EquipData() || !pool) return 0;
  if (clearExisting) ClearAffixes();
  int added = 0;
  // Goes through all slots, not just the free ones; when affixes were kept, CanAddAffix ends the
  // draws once the piece is full.
  for (int slot = 0, slots = MaxAffixCount(); slot < slots; ++slot) {
    // Each slot is decided on its own: at a chance of 0.5, a piece with four slots draws for two
    // of them on average.
    if (!fillAllSlots && Random::Value() >= DropAffixFillChance) continue;
    for (int draw = 0; draw < DrawsPerSlot && CanAddAffix(); ++draw) {
      // A pool that allows repeated stats may draw one, but a new piece never keeps it.
      const std::set<StatType> present = StatsOf(affixes_);
      const AffixDefinition* definition =
          pool->GetRandomDefinition(EquipData()->rarity, pool->allowDuplicateStats ? nullptr : &present,
                                    AffixRollContext::EquipmentDrop);
      // Nothing in the pool is eligible, so further draws for this slot would be pointless.
      if (!definition) break;
      std::string reason;
      // A repeated stat or a second level reduction is refused here and costs one of the eight
      // draws; after eight refusals the slot stays empty.
      if (!TryAddAffix(Roll(*definition), reason)) continue;
      ++added;
      break;
    }
  }
  return added;
}

float EquipItemRuntime::NormalizeRolledAffixValue(const AffixDefinition& definition, float value) {
  const bool decimals = ShouldKeepDecimalAffixValue(definition.targetStat, definition.modType);
  if (!decimals) value = float(RoundToInt(value));
  // Rounding or a low quality can bring a positive roll down to 0, which TryAddAffix would refuse,
  // so it is lifted to the smallest step: a flat 1 at quality 0.4 rounds to 0 and becomes 1. A
  // definition whose maxValue isn't positive keeps its value.
  if (value > 0 || definition.maxValue <= 0) return value;
  return decimals ? 0.01f : 1;
}

// Wider than AffixDefinition::GivesFraction: a flat attack speed or interval is drawn as a whole
// number but keeps the decimals that quality adds, so 2 at 1.1 stays 2.2.
bool EquipItemRuntime::ShouldKeepDecimalAffixValue(StatType type, StatModType modType) {
  return modType == StatModType::Percent || IsRatioLikeStat(type) ||
         type == StatType::AttackSpeedMultiplier || type == StatType::AttackInterval;
}

bool EquipItemRuntime::IsRatioLikeStat(StatType type) { return AffixPoolSO::IsPercentDisplayStat(type); }

// Effects on the wearer.

std::vector<ItemStatBonus> EquipItemRuntime::GetAllBonuses() const {
  // The equipment's own bonuses come first, then the affixes in order; equal stats aren't merged.
  std::vector<ItemStatBonus> bonuses;
  if (const EquipmentData* equipment = EquipData()) bonuses = equipment->statBonuses;
  for (const AffixRuntime& affix : affixes_)
    if (const auto bonus = affix.ToStatBonus()) bonuses.push_back(*bonus);
  return bonuses;
}

// Built-in traits come before added ones, and a trait present in both is listed twice.
std::vector<const CharacterTraitDefinitionSO*> EquipItemRuntime::GetAllTraitDefinitions() const {
  std::vector<const CharacterTraitDefinitionSO*> traits;
  if (const EquipmentData* equipment = EquipData())
    for (const CharacterTraitDefinitionSO* trait : equipment->traitBonuses)
      if (trait) traits.push_back(trait);
  for (const TraitAffixRuntime& affix : traitAffixes_)
    if (affix.traitDefinition) traits.push_back(affix.traitDefinition);
  return traits;
}

int EquipItemRuntime::RequiredLevelReduction() const {
  int reduction = 0;
  // Takes the largest reduction, not the sum: 5 and 3 give 5.
  for (const AffixRuntime& affix : affixes_)
    if (affix.affixType == EquipmentAffixType::RequiredLevelReduction)
      reduction = std::max(reduction, RoundToInt(affix.value));
  return reduction;
}

int EquipItemRuntime::GetEffectiveRequiredLevel(int globalOffset) const {
  const EquipmentData* equipment = EquipData();
  const int base = equipment ? std::max(1, equipment->requiredLevel) : 1;
  // A negative offset lowers the level: base 30, offset -2 and reduction 5 give 23. With base 3
  // the sum is -4, and the floor makes it 1.
  return std::max(1, globalOffset + base - RequiredLevelReduction());
}
