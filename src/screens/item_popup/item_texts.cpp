/*
 * Builds the popup's texts from a stack and its item data, and keeps no state between calls.
 * Description chooses by the class of the data: a charm gets a block of its own, while equipment,
 * upgrade stones and the rest start from the item's text and add their effects. The parts meet in
 * JoinLines, which drops blank ones, so a helper leaves its part out by returning an empty string.
 * CollectiblePreview needs no stack; it works from the data and the collection level.
 */
#include "screens/item_popup/item_texts.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "engine/core/text.h"
#include "inventory/consumable_use_service.h"
#include "items/collectible_effect_text.h"
#include "items/collection_bonuses.h"
#include "items/equipment/charm.h"
#include "items/equipment/equipment_text.h"
#include "items/equipment/upgrade_stone.h"
#include "items/item_description.h"
#include "screens/character/sheet_texts.h"

namespace ItemTexts {
namespace {

using Lines = std::vector<std::string>;
using SheetTexts::Highlighted;

constexpr const char* EmptyAffixText = "空";
// Indexed by the value of Rarity without a range check, so the order must follow the enum. The
// same holds for the two tables below and their enums.
constexpr const char* RarityNames[] = {"普通", "优良", "稀有", "史诗", "传说"};
constexpr const char* TypeNames[] = {"消耗品", "装备",     "装备材料", "任务物品",
                                     "杂项",   "建筑材料", "试剂",     "徽章"};
constexpr const char* SubTypeNames[] = {"",       "武器", "头盔", "护甲", "背包",   "腰带",   "饰品", "通用",
                                        "医疗室", "住所", "仓库", "能源", "训练场", "实验室", "材料", "成品"};
// Other stones get no list of values, even if they have an affix pool.
constexpr const char* StonesWithRangeText[] = {"St_001", "St_002", "St_003", "St_004"};

// Takes a copy, since it erases from it. "a", "" and "b" become two lines, and blank lines alone
// give an empty text.
std::string JoinLines(Lines lines) {
  std::erase_if(lines, [](const std::string& line) { return IsBlank(line); });
  return Join(lines, "\n");
}

// Equipment.

// A weapon shows its range in the weapon line instead of among its bonuses.
bool IsWeaponRange(const ItemData& item, const std::optional<ItemStatBonus>& bonus) {
  // An affix that yields no stat bonus is not a range, so BonusBlock still lists it.
  return item.itemSubType == ItemSubType::Weapon && bonus && bonus->targetStat == StatType::AttackRange;
}

// `piece` is null for a stack that carries no affixes.
std::string BonusBlock(const EquipmentData& data, const EquipItemRuntime* piece) {
  Lines lines;
  for (const ItemStatBonus& bonus : data.statBonuses)
    if (!IsWeaponRange(data, bonus)) lines.push_back(EquipmentTextFormatter::FormatStatBonus(bonus));
  // Without a piece there are neither affixes nor slots to list.
  if (!piece) return JoinLines(lines);
  for (const AffixRuntime& affix : piece->Affixes())
    if (!IsWeaponRange(data, affix.ToStatBonus()))
      lines.push_back(Highlighted(EquipmentTextFormatter::FormatAffix(affix, true)));
  // One line for each free slot: a piece with one affix out of three gets two of them.
  for (int slot = piece->CurrentAffixCount(); slot < piece->MaxAffixCount(); ++slot)
    lines.push_back(Highlighted(EmptyAffixText));
  return JoinLines(lines);
}

// Traits from the data come first and plain, those rolled on the piece follow highlighted. Null
// definitions are skipped.
std::string TraitBlock(const EquipmentData& data, const EquipItemRuntime* piece) {
  Lines lines;
  for (const CharacterTraitDefinitionSO* trait : data.traitBonuses)
    if (trait) lines.push_back(EquipmentTextFormatter::FormatTrait(trait, true));
  if (!piece) return JoinLines(lines);
  for (const TraitAffixRuntime& affix : piece->TraitAffixes())
    if (affix.traitDefinition)
      lines.push_back(Highlighted(EquipmentTextFormatter::FormatTrait(affix.traitDefinition, true)));
  return JoinLines(lines);
}

std::string CharmDescription(const CharacterCharmData& charm) {
  Lines lines;
  for (const ItemStatBonus& bonus : charm.statBonuses)
    lines.push_back(EquipmentTextFormatter::FormatStatBonus(bonus));
  // A set with a blank name loses its heading, but its tiers are still listed.
  if (const CharacterCharmSetSO* set = charm.charmSet) {
    if (!IsBlank(set->setName)) lines.push_back("所属套装：" + Trim(set->setName));
    lines.push_back(JoinLines(SheetTexts::TierLines(*set, std::numeric_limits<int>::max())));
  }
  return JoinLines(lines);
}

// Upgrade stones.

std::string HighestValueText(const UpgradeStoneData& stone, const AffixDefinition& affix) {
  // The upper end stands unless the affix scales and the stone has a scale for its rarity.
  const auto [low, high] = affix.ValueRange();
  float highest = high;
  const auto scale = std::ranges::find(stone.qualityScales, stone.rarity, &StoneQualityScale::rarity);
  // All four products are compared because a negative range turns the order round. For -10 to -4
  // with multipliers 0.5 and 2 they are -5, -20, -2 and -8, so the highest is -2, from the smaller
  // multiplier.
  if (affix.scaleByStoneQuality && scale != stone.qualityScales.end())
    highest = std::max({low * scale->minMultiplier, low * scale->maxMultiplier, high * scale->minMultiplier,
                        high * scale->maxMultiplier});
  // Fractions and the two attack speed stats keep their decimals; rounding would wipe out small
  // values.
  const bool whole = !affix.GivesFraction() && affix.targetStat != StatType::AttackSpeedMultiplier &&
                     affix.targetStat != StatType::AttackInterval;
  if (whole) highest = float(RoundToInt(highest));
  // Keeps an affix that can be positive from showing as 0. A whole value of 0.4 rounds to 0 and is
  // shown as 1.
  if (highest <= 0 && affix.maxValue > 0) highest = whole ? 1 : 0.01f;
  // A fraction is shown as a percentage: 0.125 becomes "12.5%".
  return affix.GivesFraction() ? FormatNumber(highest * 100, "0.##") + "%" : FormatNumber(highest, "0.##");
}

std::string StoneRangeText(const UpgradeStoneData& stone) {
  const auto isThisStone = [&](const char* id) { return EqualsIgnoreCase(id, stone.itemID); };
  if (!stone.affixPool || std::ranges::none_of(StonesWithRangeText, isThisStone)) return "";
  std::string entries;
  int count = 0;
  // Lists only the stat affixes that a stone of this rarity may roll. Two share a line: even
  // counts begin with a line break, odd ones with spaces, so the first entry also ends the
  // heading's line.
  for (const AffixDefinition& affix : stone.affixPool->affixes)
    if (affix.affixType == EquipmentAffixType::StatBonus &&
        AffixPoolSO::IsCandidateValid(affix, stone.rarity, nullptr, AffixRollContext::UpgradeStone))
      entries += fmt::format("{}{}({})", count++ % 2 == 0 ? "\n" : "    ",
                             EquipmentTextFormatter::GetStatDisplayName(affix.targetStat),
                             HighestValueText(stone, affix));
  return entries.empty() ? "" : "随机提升属性(最高值)" + entries;
}

}  // namespace

std::string RarityName(Rarity rarity) { return RarityNames[size_t(rarity)]; }

std::string TypeLine(const ItemRuntime& item) {
  const ItemData& data = *item.Data();
  std::string line = TypeNames[size_t(data.itemType)];
  if (data.itemSubType != ItemSubType::None)
    line += fmt::format(" {}", SubTypeNames[size_t(data.itemSubType)]);
  // Equipment shows its level even when that is 0.
  if (data.itemType == ItemType::Equipment)
    line += fmt::format("  需要lv{}", GetEffectiveRequiredLevel(item));
  return line;
}

std::string WeaponLine(const ItemRuntime& item) {
  const auto* weapon = dynamic_cast<const EquipmentData*>(item.Data());
  if (!weapon || weapon->itemSubType != ItemSubType::Weapon) return "";
  const auto* piece = dynamic_cast<const EquipItemRuntime*>(&item);
  float range = 0;
  // The range is the sum of all its bonuses, taken from the piece if there is one and from the
  // plain data otherwise.
  for (const ItemStatBonus& bonus : piece ? piece->GetAllBonuses() : weapon->statBonuses)
    if (bonus.targetStat == StatType::AttackRange) range += bonus.value;
  // The distance is one more than the rounded bonus and at least 1: a bonus of 2 shows 3, none
  // shows 1, and -3 also shows 1. A negative cost shows as 0.
  return fmt::format("耗能{}  距离{}", RoundToInt(std::max(weapon->manaCostPerShot, 0.0f)),
                     std::max(RoundToInt(range) + 1, 1));
}

std::string Description(const ItemRuntime& item) {
  const ItemData* data = item.Data();
  // Returns before ItemDescription, so a charm's text consists of its bonuses and set alone.
  if (const auto* charm = dynamic_cast<const CharacterCharmData*>(data)) return CharmDescription(*charm);
  const std::string text = ItemDescription(*data);
  if (const auto* equipment = dynamic_cast<const EquipmentData*>(data)) {
    const auto* piece = dynamic_cast<const EquipItemRuntime*>(&item);
    return JoinLines({text, BonusBlock(*equipment, piece), TraitBlock(*equipment, piece)});
  }
  if (const auto* stone = dynamic_cast<const UpgradeStoneData*>(data))
    return JoinLines({text, StoneRangeText(*stone)});
  // Data that isn't a consumable reaches BuildEffectDescription as null.
  return JoinLines(
      {text, ConsumableUseService::BuildEffectDescription(dynamic_cast<const ConsumableItemData*>(data))});
}

std::string CollectiblePreview(const BuildingMaterialItemData& item) {
  const int maxLevel = item.GetCollectibleMaxLevel();
  // This must come before the clamp below, which needs an upper bound of at least 1.
  if (!item.isCollectible || maxLevel <= 0) return "";
  const ICollectionBonuses* collection = ICollectionBonuses::Current();
  // An uncollected item previews level 1, as does any item while there is no collection to ask. A
  // level above the maximum is cut to it.
  const int level = std::clamp(collection ? collection->GetCollectionLevel(item.itemID) : 1, 1, maxLevel);
  const std::string summary = JoinLines(CollectibleEffectLines(item, level));
  return summary.empty() ? "" : fmt::format("Lv.{} 效果：\n{}", level, summary);
}

}  // namespace ItemTexts
