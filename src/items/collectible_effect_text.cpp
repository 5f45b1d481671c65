/*
 * Turns collectible effects into lines of display text. CollectibleEffectLines gets the entries
 * for a level from the item and passes each to CollectibleEffectText, which finds the template for
 * the type and puts the formatted number into it.
 */
#include "items/collectible_effect_text.h"

#include <algorithm>

#include "engine/core/text.h"

namespace {

struct CollectibleEffectPattern {
  CollectibleEffectType type;
  // {0} receives the number with its sign; a percent sign or unit is part of the template.
  const char* text;
  // Off where the template has its own plus or shows the number without one.
  bool withPlus = true;  // before a positive value
};

// Every type except None has a row. Rows are found by type, so their order is free. Templates with
// a percent sign must belong to types that read floatValue, because only those values are
// multiplied by 100.
constexpr CollectibleEffectPattern CollectibleEffectPatterns[] = {
    {CollectibleEffectType::DropRarityTierOffset, "掉落品质档位 {0}"},
    {CollectibleEffectType::PlayerAttackBasePercent, "玩家攻击力 {0}%"},
    {CollectibleEffectType::BattleExpPercent, "战斗经验值 {0}%"},
    {CollectibleEffectType::SearchExtraDropChance, "搜索额外掉落概率 {0}%"},
    {CollectibleEffectType::ExtraEquipmentDropPerKill, "战利品额外掉落装备 {0}"},
    {CollectibleEffectType::ExtraConsumableDropPerKill, "战利品额外掉落消耗品 {0}"},
    {CollectibleEffectType::MapNodeRevealRadiusBonus, "进入地图节点视野 {0}"},
    {CollectibleEffectType::MapMoveSpeedPercent, "地图移动速度 {0}%"},
    {CollectibleEffectType::SearchScanSpeedPercent, "搜索物品速度 {0}%"},
    {CollectibleEffectType::MapExplorationTimePercent, "探索时间 {0}%"},
    {CollectibleEffectType::EquipmentRequiredLevelOffset, "装备需求等级 {0}"},
    {CollectibleEffectType::WarehousePageCountBonus, "所有仓库页数 {0}"},
    {CollectibleEffectType::BagLevelBonus, "背包容量等级 {0}"},
    {CollectibleEffectType::PlayerPhysicalResistFlat, "玩家防御 {0}"},
    {CollectibleEffectType::PlayerIntelligencePercent, "玩家学识 {0}%"},
    {CollectibleEffectType::PlayerMagicResistFlat, "玩家抗体 {0}"},
    {CollectibleEffectType::PlayerMaxHealthPercent, "玩家生命 {0}%"},
    {CollectibleEffectType::PlayerMaxManaPercent, "玩家能量 {0}%"},
    {CollectibleEffectType::PlayerDodgeRatePercent, "玩家闪避 {0}%"},
    {CollectibleEffectType::PlayerAttackSpeedPercent, "玩家攻速 {0}%"},
    {CollectibleEffectType::PlayerCriticalRatePercent, "玩家暴击率 {0}%"},
    {CollectibleEffectType::PlayerCriticalDamagePercent, "玩家爆伤 {0}%"},
    {CollectibleEffectType::PlayerMaxManaFlat, "玩家能量 {0}"},
    {CollectibleEffectType::SearchExtraDropCount, "搜索额外掉落数量 {0}"},
    {CollectibleEffectType::MapStartAmbushGraceSeconds, "进地图后普通敌人袭击保护 +{0}秒", false},
    {CollectibleEffectType::BlackMarketDailyRefreshBonus, "商店每日刷新次数 {0}"},
    {CollectibleEffectType::ConsumableHealEffectPercent, "生命消耗品效果 {0}%"},
    {CollectibleEffectType::ConsumableManaEffectPercent, "能量消耗品效果 {0}%"},
    {CollectibleEffectType::BattleVictoryManaRestorePercent, "战斗胜利后恢复能量 {0}%", false},
    {CollectibleEffectType::BattleVictoryHealthRestorePercent, "战斗胜利后恢复血量 {0}%", false},
};

}  // namespace

std::string CollectibleEffectText(const CollectibleEffectEntry& effect) {
  const auto pattern =
      std::ranges::find(CollectibleEffectPatterns, effect.effectType, &CollectibleEffectPattern::type);
  // Covers None, which has no row, and entries whose value is zero.
  if (pattern == std::end(CollectibleEffectPatterns) || !effect.HasValue()) return "";
  // A floatValue of 0.05 becomes 5 and reads +5%, while an intValue of 2 stays 2 and reads +2.
  const double value = CollectibleEffectEntry::IsWholeNumbered(effect.effectType)
                           ? effect.intValue
                           : AsWritten(effect.floatValue * 100);
  // A negative value gets no plus and shows the minus from its own formatting, so -1 reads -1.
  return FillTemplate(pattern->text,
                      {(pattern->withPlus && value > 0 ? "+" : "") + FormatNumber(value, "0.##")});
}

std::vector<std::string> CollectibleEffectLines(const BuildingMaterialItemData& item, int level) {
  std::vector<CollectibleEffectEntry> effects;
  // The result can be ignored: on failure the list is empty, and so are the lines returned.
  item.TryGetCollectibleEffects(level, effects);
  std::vector<std::string> lines;
  // Adds no blank lines, as the item hands out only entries that have a value, and their types all
  // have a template.
  for (const CollectibleEffectEntry& effect : effects) lines.push_back(CollectibleEffectText(effect));
  return lines;
}
