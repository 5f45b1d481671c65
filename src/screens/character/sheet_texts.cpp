/*
 * Turns a character's skill, traits and charm sets into tagged text. The skill description ends
 * with the trait section, which sorts active traits into innate ones and equipment marks and
 * merges equal lines. The charm text counts pieces by set and takes each set's lines from
 * TierLines. Nothing is kept between calls: each text is built anew from the arguments and the
 * constant tables.
 */
#include "screens/character/sheet_texts.h"

#include <fmt/format.h>

#include <algorithm>

#include "characters/abilities/skill_description_formatter.h"
#include "engine/core/text.h"
#include "items/equipment/charm.h"
#include "items/equipment/equipment_text.h"
#include "kit/kit.h"

namespace SheetTexts {
namespace {

constexpr std::pair<ItemSubType, const char*> MarkLabels[] = {
    {ItemSubType::Weapon, "武器印记"}, {ItemSubType::Helmet, "头盔印记"},
    {ItemSubType::Vest, "护甲印记"},   {ItemSubType::Bag, "背包印记"},
    {ItemSubType::Belt, "腰带印记"},   {ItemSubType::Accessory, "饰品印记"},
};

// Older saves hold marks as plain trait affixes; only the trait, which is never listed by itself, tells.
ItemSubType SubTypeOfLegacyMark(const CharacterRuntime& character, const CharacterTraitRuntimeEntry& entry) {
  if (entry.definition->ShowInSkillDescription()) return ItemSubType::None;
  // The source id must start with the id of a piece the character has on now. The colon after the
  // id keeps item "vest_1" from claiming "vest_10:RuntimeTrait:x".
  for (const auto& piece : character.Equipments())
    if (entry.sourceId.starts_with(piece->Data()->itemID + ":RuntimeTrait:"))
      return piece->Data()->itemSubType;
  return ItemSubType::None;
}

// Null for a trait that isn't an equipment mark.
const char* MarkLabel(const CharacterRuntime& character, const CharacterTraitRuntimeEntry& entry) {
  const ItemSubType legacy = SubTypeOfLegacyMark(character, entry);
  // None has no row in the table, so an entry without a legacy subtype can match only by its
  // prefix. The colon added to both sides lets a source id end right after the subtype's name, and
  // rejects a longer name that merely begins the same way.
  for (const auto& [subType, label] : MarkLabels)
    if (subType == legacy ||
        (entry.sourceId + ":").starts_with(SourceId::EquipmentMarkPrefix + NameOf(subType) + ":"))
      return label;
  return nullptr;
}

struct TraitDescriptionDisplayEntry {
  std::string text;
  int count = 1;
};

void MergeTraitLine(std::vector<TraitDescriptionDisplayEntry>& lines, const char* label,
                    const CharacterTraitDefinitionSO& trait) {
  std::string text =
      fmt::format("[{}] {}: {}", label, IsBlank(trait.traitName) ? trait.name : trait.traitName,
                  IsBlank(trait.description) ? "无描述" : trait.description);
  // The whole line is compared, label included, so one trait under two different labels stays on
  // two lines. Lines keep the order in which they first appeared.
  const auto same = std::ranges::find(lines, text, &TraitDescriptionDisplayEntry::text);
  if (same != lines.end())
    ++same->count;
  else
    lines.push_back({std::move(text)});
}

std::string SkillBody(const CharacterRuntime& character, const SkillDefinitionSO& skill) {
  if (character.PrimarySkillLevel() > 0)
    return SkillDescriptionFormatter::Format(&skill, &character, character.ResolvePrimarySkill());
  int cost = 0, level = 0;
  // Reached only while the skill is unlearned. Without a requirement to quote, the text just says
  // that the skill isn't learned.
  if (!character.TryGetPrimarySkillUpgradeRequirement(cost, level)) return "未学会技能。";
  return fmt::format("未学会技能。角色达到{}级后，可花费{}金币学习。", level, cost);
}

// The member pointer lets one loop in TierLines read every listed field. Fields marked `percent`
// hold fractions: 0.15 is printed as "15%".
struct TierBonus {
  float CharacterCharmSetTier::*value;
  const char* text;
  bool percent;
};
// The order of the rows is the order of the lines within a tier.
constexpr TierBonus TierBonuses[] = {
    {&CharacterCharmSetTier::finalDamageReduction, "最终伤害减免 ", true},
    {&CharacterCharmSetTier::criticalRateCapBonus, "暴击率上限 +", true},
    {&CharacterCharmSetTier::criticalDamageCapBonus, "暴击伤害上限 +", true},
    {&CharacterCharmSetTier::summonMaxHealthFlatBonus, "无人机生命 +", false},
    {&CharacterCharmSetTier::summonPhysicalResistBonus, "无人机物理抗性 +", false},
    {&CharacterCharmSetTier::summonMagicResistBonus, "无人机魔法抗性 +", false},
    {&CharacterCharmSetTier::summonAttackPercentBonus, "无人机攻击力 +", true},
};

}  // namespace

std::vector<std::string> TierLines(const CharacterCharmSetSO& charmSet, int pieces) {
  auto tiers = charmSet.GetActiveTiers(pieces);
  // Lower tiers come first; tiers that need the same number of pieces keep the order they were
  // returned in.
  std::ranges::stable_sort(tiers, {}, &CharacterCharmSetTier::requiredPieces);
  std::vector<std::string> lines;
  for (const CharacterCharmSetTier* tier : tiers) {
    // Fixed before the tier adds its lines, so they all share one prefix. The extra word depends
    // on earlier lines, not earlier tiers: if the first tier yields no line, the second goes
    // without it.
    const std::string prefix = fmt::format("{}件套：{}", tier->requiredPieces, lines.empty() ? "" : "额外");
    for (const TierBonus& bonus : TierBonuses) {
      const float value = tier->*bonus.value;
      if (Approximately(value, 0)) continue;
      lines.push_back(
          prefix + bonus.text +
          (bonus.percent ? FormatNumber(value * 100, "0.##") + "%" : FormatNumber(value, "0.##")));
    }
    // Stat bonuses follow the table's bonuses and, unlike those, are not skipped when zero.
    for (const ItemStatBonus& bonus : tier->statBonuses)
      lines.push_back(prefix + EquipmentTextFormatter::FormatStatBonus(bonus));
  }
  return lines;
}

std::string Highlighted(const std::string& text) { return kit::Colored(text, kit::colors::Gold); }
std::string Heading(const std::string& text) { return "<b>" + Highlighted(text) + "</b>"; }

std::string BuildSkillDescription(const CharacterRuntime& character) {
  const SkillDefinitionSO* skill = character.Template().primarySkillConfig.definition;
  const std::string text = skill ? Heading("技能说明") + "\n" + SkillBody(character, *skill) : "未配置技能";
  return text + "\n\n" + BuildTraitSection(character);
}

std::string BuildTraitSection(const CharacterRuntime& character) {
  std::vector<TraitDescriptionDisplayEntry> traits, marks;
  for (const CharacterTraitRuntimeEntry& entry : character.TraitEntries()) {
    if (!entry.isActive) continue;
    // The mark test goes first, so a mark is listed as a mark even if its definition may be shown
    // among the innate traits. An entry that passes neither test is left out.
    if (const char* label = MarkLabel(character, entry))
      MergeTraitLine(marks, label, *entry.definition);
    else if (entry.definition->ShowInSkillDescription())
      MergeTraitLine(traits, "已激活", *entry.definition);
  }
  // Joined before the test for an empty list below, so the word for "none" appears only when there
  // are neither traits nor marks.
  traits.insert(traits.end(), marks.begin(), marks.end());
  std::string text = Heading("专属词条");
  for (const auto& [line, count] : traits)
    text += "\n" + line + (count > 1 ? fmt::format(" x{}", count) : "");
  return traits.empty() ? text + "\n无" : text;
}

std::string BuildActiveCharmSetEffects(const std::vector<ItemPtr>& charms) {
  CharacterCharmService::SetCounts sets = CharacterCharmService::CountSets(charms);
  // Sorted by the raw set name, while the heading below trims it or falls back to the asset's
  // name. Sets with equal names keep the order from CountSets.
  std::ranges::stable_sort(sets, [](const auto& a, const auto& b) {
    return CompareOrdinal(a.first->setName, b.first->setName) < 0;
  });
  std::vector<std::string> sections;
  for (const auto& [charmSet, pieces] : sets) {
    const std::vector<std::string> lines = TierLines(*charmSet, pieces);
    // Without this, a set with too few pieces would leave a heading with nothing under it.
    if (lines.empty()) continue;
    const std::string name = IsBlank(charmSet->setName) ? charmSet->name : Trim(charmSet->setName);
    sections.push_back(Heading(fmt::format("{}（{}件）", name, pieces)) + "\n" + Join(lines, "\n"));
  }
  return Join(sections, "\n\n");
}

}  // namespace SheetTexts
