/*
 * Decides whether a consumable may be used on a character, applies its effects and words the
 * results. TryUse asks CanUse first, then applies the effects one by one, and a line of text from
 * an effect is the sign that it worked. If no effect gives a line, the use is refused with a
 * reason drawn from the target's state. Descriptions read the same entries but touch no character.
 */
#include "inventory/consumable_use_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/battle_state.h"
#include "basics/refusal.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"
#include "items/collection_bonuses.h"
#include "items/equipment/equipment_text.h"

namespace ConsumableUseService {
namespace {

using enum ConsumableEffectType;
constexpr const char* NotInjuredReason = "目标角色未处于重伤状态。";

// An entry of the right type without a meaningful value doesn't count, so it can't make a
// consumable usable.
bool HasEffect(const ConsumableItemData& data, ConsumableEffectType type) {
  return std::ranges::any_of(data.effects, [type](const ConsumableEffectEntry& effect) {
    return effect.effectType == type && effect.HasMeaningfulValue();
  });
}

bool HasMeaningfulNonRecoveryEffect(const ConsumableItemData& data) {
  return HasEffect(data, Heal) || HasEffect(data, RestoreMana) || HasEffect(data, AddTemporaryStatModifier);
}

// Texts.

std::string GetStatDisplayName(StatType type) {
  // Indexed by the value of StatType, so the order must follow that enum. A type beyond the end
  // falls back to NameOf.
  static constexpr const char* Names[] = {"生命",     "最大法力", "攻击力",   "防御",     "攻速",
                                          "攻击间隔", "暴击率",   "暴击伤害", "吸血",     "魔抗",
                                          "物抗",     "闪避率",   "学识",     "攻击距离", "移动距离"};
  return size_t(type) < std::size(Names) ? Names[size_t(type)] : NameOf(type);
}

std::string BuildBuffLine(const ConsumableEffectEntry& effect) {
  return fmt::format(
      "{} {}，持续 {} 秒", GetStatDisplayName(effect.targetStat),
      EquipmentTextFormatter::FormatBonusValue({effect.targetStat, effect.value, effect.statModType}),
      FormatNumber(effect.duration, "0.##"));
}

std::string AmountLine(const char* text, float amount) {
  return fmt::format("{} {}", text, RoundToInt(amount));
}

// Whatever is left after the three checks is worded as a stat modifier, so a new effect type needs
// its own check before the last line.
std::string BuildPreviewLine(const ConsumableEffectEntry& effect) {
  if (effect.effectType == Heal) return AmountLine("恢复生命", effect.value);
  if (effect.effectType == RestoreMana) return AmountLine("恢复能量", effect.value);
  if (effect.effectType == RecoverFromSeriousInjury) return AmountLine("恢复重伤，生命设为", effect.value);
  return BuildBuffLine(effect);
}

// Called after the effects have been tried. A full bar explains the failure only if the consumable
// serves just one of health and mana and adds no modifier; otherwise the general text is used.
std::string BuildNoEffectReason(const ConsumableItemData& data, const CharacterRuntime& target) {
  const CharacterStats& stats = target.Stats();
  // A maximum of 0 never counts as full, since 0 of 0 would otherwise pass.
  const auto isFull = [](float current, const CharacterStat& maximum) {
    return maximum.GetValue() > 0 && current >= maximum.GetValue();
  };
  const bool heals = HasEffect(data, Heal), restores = HasEffect(data, RestoreMana);
  if (heals != restores && !HasEffect(data, AddTemporaryStatModifier)) {
    if (heals && isFull(stats.currentHealth, stats.maxHealth)) return "生命已满，无需使用。";
    if (restores && isFull(stats.currentMana, stats.maxMana)) return "能量已满，无需使用。";
  }
  return "消耗品没有可执行的有效效果。";
}

// Effects. Each returns its line of the summary, or an empty text when it did nothing.

std::string GainLine(const char* text, float gained, const CharacterStat& maximum) {
  // With a maximum above 0, no gain gives an empty text, which TryUse takes as no effect.
  return maximum.GetValue() > 0 && gained <= 0 ? "" : AmountLine(text, std::max(gained, 0.0f));
}

// Reports the measured change in health rather than the amount asked for, so healing a full
// character gives no line.
std::string ApplyHeal(const ConsumableItemData& data, CharacterRuntime& target, float value) {
  const float before = target.Stats().currentHealth;
  // The target must already be owned by a shared_ptr, or shared_from_this throws.
  target.Heal({.baseHealing = ApplyCollectionConsumableHealBonus(value),
               .sourceRuntime = target.shared_from_this(),
               .sourceId = Name("Consumable:" + data.itemID),
               .excludeFromBattleStatistics = true});
  return GainLine("恢复生命", target.Stats().currentHealth - before, target.Stats().maxHealth);
}

// The gain is measured after the clamp: without a bonus, 20 mana on 95 of 100 ends at 100 and is
// reported as 5.
std::string ApplyMana(CharacterStats& stats, const ConsumableEffectEntry& effect) {
  const float before = stats.currentMana;
  stats.RestoreMana(ApplyCollectionConsumableManaBonus(effect.value));
  if (effect.clampCurrentValueToMax)
    stats.currentMana = std::min(stats.currentMana, stats.maxMana.GetValue());
  return GainLine("恢复法力", stats.currentMana - before, stats.maxMana);
}

// Joins item, effect and stat, so one item's modifiers on two stats have different sources, while
// a second use of the item repeats the same ID.
std::string BuildModifierSourceId(const ConsumableItemData& data, const ConsumableEffectEntry& effect) {
  return fmt::format("{}|{}|{}", IsBlank(data.itemID) ? "Consumable" : data.itemID, NameOf(effect.effectType),
                     NameOf(effect.targetStat));
}

std::string ApplyModifier(const ConsumableItemData& data, CharacterRuntime& target,
                          const ConsumableEffectEntry& effect) {
  CharacterStats& stats = target.Stats();
  CharacterStat* stat = stats.GetStat(effect.targetStat);
  // A stat the character lacks makes this effect do nothing, and the others still run.
  if (!stat) return "";
  const auto add = [&] {
    stat->AddModifier({.value = effect.value,
                       .type = effect.statModType,
                       .duration = StatModDuration::Temporary,
                       .sourceType = StatModSourceType::Buff,
                       .sourceID = BuildModifierSourceId(data, effect),
                       .remainingDuration = effect.duration});
  };
  // A changed maximum of health or mana has to be added inside the target's ratio sync, hence the
  // callback; adding it beforehand would bypass the sync. Other stats have no current value to
  // keep in step.
  if (effect.targetStat == StatType::MaxHealth || effect.targetStat == StatType::MaxMana)
    target.ApplyPassiveResourceRatioSync(add);
  else
    add();
  // Both resources are cut, whichever stat was changed. If maximum health drops from 100 to 80, at
  // most 80 health remains.
  if (effect.clampCurrentValueToMax) {
    stats.currentHealth = std::min(stats.currentHealth, stats.maxHealth.GetValue());
    stats.currentMana = std::min(stats.currentMana, stats.maxMana.GetValue());
  }
  return BuildBuffLine(effect);
}

// Anything that isn't a heal, mana or a modifier is handled as recovery from serious injury, so a
// new effect type needs a branch before that call.
std::string ApplyEffect(const ConsumableItemData& data, CharacterRuntime& target,
                        const ConsumableEffectEntry& effect) {
  if (!effect.HasMeaningfulValue()) return "";
  if (effect.effectType == Heal) return ApplyHeal(data, target, effect.value);
  if (effect.effectType == RestoreMana) return ApplyMana(target.Stats(), effect);
  if (effect.effectType == AddTemporaryStatModifier) return ApplyModifier(data, target, effect);
  if (!target.RecoverFromSeriousInjury(effect.value)) return "";
  return AmountLine("重伤恢复，生命", target.Stats().currentHealth);
}

// The percentage is a fraction: 100 with 0.2 gives 120. No collection leaves the value as it is,
// while a negative base or a bonus below -1 gives 0 instead of turning healing into damage. The
// member pointer picks the heal or the mana bonus.
float WithCollectionBonus(float baseValue, float (ICollectionBonuses::*percent)() const) {
  const ICollectionBonuses* bonuses = ICollectionBonuses::Current();
  return std::max(baseValue, 0.0f) * std::max(0.0f, 1 + (bonuses ? (bonuses->*percent)() : 0));
}

}  // namespace

bool CanUse(const ConsumableItemData* data, const CharacterRuntime* target, std::string& reason) {
  reason.clear();
  if (!data) return Refuse(reason, "消耗品数据无效。");
  if (!target) return Refuse(reason, "未找到可作用的角色。");
  // Without a battle state the use counts as out of battle.
  const bool inBattle = IBattleState::Current() && IBattleState::Current()->IsBattleRunning();
  if (inBattle && !data->canUseInBattle) return Refuse(reason, "该消耗品不能在战斗中使用。");
  if (!inBattle && !data->canUseOutOfBattle) return Refuse(reason, "该消耗品不能在当前场景使用。");
  // A target that isn't alive needs a recovery effect; a plain heal is refused here.
  if (!target->IsAlive() && !HasEffect(*data, RecoverFromSeriousInjury))
    return Refuse(reason, "目标角色处于重伤状态，需要使用恢复重伤的消耗品。");
  if (!data->HasValidEffects()) return Refuse(reason, "该消耗品未配置有效效果。");
  // An uninjured target can't use a pure recovery item, but one that also heals, restores mana or
  // adds a modifier passes. Refuse returns false, so it can end the chain.
  return IsSeriouslyInjured(target) || HasMeaningfulNonRecoveryEffect(*data) ||
         Refuse(reason, NotInjuredReason);
}

bool TryUse(const ConsumableItemData* data, CharacterRuntime* target, std::string& summary,
            std::string& reason) {
  summary.clear();
  if (!CanUse(data, target, reason)) return false;
  std::vector<std::string> lines;
  // Effects run in the order of the data on the live target, so each one sees what the earlier
  // ones changed.
  for (const ConsumableEffectEntry& effect : data->effects)
    if (std::string line = ApplyEffect(*data, *target, effect); !line.empty())
      lines.push_back(std::move(line));
  // Nothing gave a line, so the caller must not remove the unit.
  if (lines.empty()) return Refuse(reason, BuildNoEffectReason(*data, *target));
  summary = Join(lines, "；");
  return true;
}

std::string BuildEffectDescription(const ConsumableItemData* data) {
  if (!data) return "";
  std::vector<std::string> lines;
  for (const ConsumableEffectEntry& effect : data->effects)
    if (effect.HasMeaningfulValue()) lines.push_back(BuildPreviewLine(effect));
  return Join(lines, "\n");
}

bool IsSeriouslyInjured(const CharacterRuntime* target) { return target && target->IsSeriouslyInjured(); }

float ApplyCollectionConsumableHealBonus(float baseValue) {
  return WithCollectionBonus(baseValue, &ICollectionBonuses::ConsumableHealEffectPercent);
}

float ApplyCollectionConsumableManaBonus(float baseValue) {
  return WithCollectionBonus(baseValue, &ICollectionBonuses::ConsumableManaEffectPercent);
}

}  // namespace ConsumableUseService
