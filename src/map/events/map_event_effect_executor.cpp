/*
 * Checks the price of an event option and carries out its effects. Execute walks the effects in
 * order and sends each through one switch to a helper, which acts on the map, the party, the
 * wallet or the inventory and returns a text. An empty text means that there is nothing to report,
 * and the other texts are joined for the toast. CanAfford has to be asked first, because Execute
 * doesn't check again and a removal takes no more than the player has.
 */
#include "map/events/map_event_effect_executor.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "basics/refusal.h"
#include "battle/battle_services.h"
#include "characters/character_runtime.h"
#include "map/events/map_event_gifts.h"
#include "map/map_controller.h"

// Each effect returns its toast text; empty when it did nothing.
namespace {

std::string ExecuteModifyMapTime(MapController& map, float amount) {
  float applied = 0;
  if (Approximately(amount, 0) || !map.TryAdjustRemainingTimeSeconds(amount, applied)) return "";
  // The text is built from the time really applied, which can differ from the amount asked for. A
  // change that rounds to 0 seconds still happens but gives no text.
  const int seconds = RoundToInt(std::abs(applied));
  return seconds > 0 ? fmt::format("剩余时间 {}{} 秒", applied > 0 ? '+' : '-', seconds) : "";
}

// Changes the health or mana of each living member by a fraction of its maximum.
struct PartyPercentEffect {
  const char* textPrefix;
  // A pointer to member picks the maximum to measure by, so one Execute serves both health and
  // mana.
  CharacterStat CharacterStats::*maximum;
  // A plain function pointer is enough, since the lambdas below capture nothing, and it lets the
  // effects be constexpr.
  void (*apply)(const CharacterPtr& member, float points);

  std::string Execute(const MapController& map, float amount) const {
    const CharacterList party = map.GetCurrentExplorationPartyCharacters();
    if (amount <= 0 || party.empty()) return "";
    // Amounts above 1 count as the whole maximum. With 0.25, a member with a maximum of 200 gets
    // 50 points and the text says 25%.
    const float fraction = std::min(amount, 1.0f);
    for (const CharacterPtr& member : party) {
      const float points = fraction * (member->Stats().*maximum).GetValue();
      // Members who are not alive are skipped, so healing doesn't bring anybody back here.
      if (member->IsAlive() && points > 0) apply(member, points);
    }
    return fmt::format("{}{}%", textPrefix, RoundToInt(fraction * 100));
  }
};

constexpr PartyPercentEffect DamageParty{"队伍生命 -", &CharacterStats::maxHealth,
                                         [](const CharacterPtr& member, float points) {
                                           member->TakeDamage(DamageInfo{.baseDamage = points,
                                                                         .type = DamageType::True,
                                                                         .critMultiplier = 1,
                                                                         .sourceId = "MapEvent.DamageParty"});
                                         }};
constexpr PartyPercentEffect HealParty{"队伍生命 +", &CharacterStats::maxHealth,
                                       [](const CharacterPtr& member, float points) {
                                         member->Heal({.baseHealing = points,
                                                       .sourceRuntime = member,
                                                       .sourceId = "MapEvent.HealParty",
                                                       .excludeFromBattleStatistics = true});
                                       }};
constexpr PartyPercentEffect RestorePartyMana{
    "队伍能量 +", &CharacterStats::maxMana,
    [](const CharacterPtr& member, float points) { member->Stats().RestoreMana(points); }};
constexpr PartyPercentEffect ReducePartyMana{
    "队伍能量 -", &CharacterStats::maxMana, [](const CharacterPtr& member, float points) {
      // Writes the current mana directly and stops at 0: 10 mana less 25 points leaves 0.
      member->Stats().currentMana = std::max(member->Stats().currentMana - points, 0.0f);
    }};

// The last member standing keeps 1 health: a party that can't fight would have nothing left to lose.
std::string ExecuteDamageActiveParty(const MapController& map, float amount) {
  // Recorded before the damage, without those already injured, so that the rescue below goes to
  // somebody whom this effect brought down.
  CharacterList standing = map.GetCurrentExplorationPartyCharacters();
  std::erase_if(standing, [](const CharacterPtr& member) { return member->IsSeriouslyInjured(); });
  std::string text = DamageParty.Execute(map, amount);
  // The empty test is needed because all_of is true for an empty list, and back() would then have
  // no element. The list holds pointers, so it shows each member's state after the damage.
  if (!standing.empty() && std::ranges::all_of(standing, &CharacterRuntime::IsSeriouslyInjured))
    standing.back()->RecoverFromSeriousInjury(1);
  return text;
}

std::string ExecuteAddExperienceToActiveParty(const MapController& map, float amount) {
  int experience = RoundToInt(amount);
  // The host may change the amount, so the test for 0 comes after it. Without a host the rounded
  // amount is used as it is.
  if (const IBattleHost* host = IBattleHost::Current())
    experience = host->ApplyActiveMapRewardedAdExpBonus(experience);
  const CharacterList party = map.GetCurrentExplorationPartyCharacters();
  if (experience <= 0 || party.empty()) return "";
  // Each member gets the full amount, not a share: 100 for a party of three is 300 in total.
  for (const CharacterPtr& member : party) member->AddExperience(experience);
  return fmt::format("全队获得 {} 经验", experience);
}

std::string ExecuteAddResource(ResourceType type, int amount) {
  if (amount <= 0 || !ResourceService::Require().Add(type, amount, "MapEventReward")) return "";
  return fmt::format("获得{}{}", amount, ResourceDisplayName(type));
}

std::string ExecuteRemoveResource(ResourceType type, int amount) {
  ResourceService& wallet = ResourceService::Require();
  // Takes what is there: a loss of 50 with 30 in the wallet takes 30, and the text says 30. A
  // negative amount makes `taken` negative and ends at the next test.
  const int64_t taken = std::min<int64_t>(wallet.Get(type), amount);
  if (taken <= 0 || !wallet.TrySpend(type, taken, "MapEventPenalty")) return "";
  return fmt::format("失去{}{}", taken, ResourceDisplayName(type));
}

std::string FormatBonus(const char* label, int bonus) { return fmt::format("{} {:+}", label, bonus); }
std::string FormatBonus(const char* label, float fraction) {
  // The sign is written by hand because the number is rounded from its absolute value: -0.15
  // becomes \"-15%\".
  return fmt::format("{} {}{}%", label, fraction >= 0 ? '+' : '-', RoundToInt(std::abs(fraction) * 100));
}

// Bonus is deduced from the method passed in. It is int for reveal radius and luck and float for
// the percent bonuses, which also selects the matching FormatBonus.
template <class Bonus>
std::string ExecuteRunModifier(MapController& map, bool (MapController::*add)(float, Bonus&), float amount,
                               const char* label) {
  Bonus applied = 0;
  return (map.*add)(amount, applied) ? FormatBonus(label, applied) : "";
}

std::string ExecuteEffect(MapController& map, const std::string& nodeId, const MapEventEffectData& effect) {
  using Type = MapEventEffectType;
  const float amount = effect.amount;
  switch (effect.effectType) {
    case Type::ModifyMapTimeSeconds:
      return ExecuteModifyMapTime(map, amount);
    case Type::DamageActivePartyByMaxHealthPercent:
      return ExecuteDamageActiveParty(map, amount);
    case Type::HealActivePartyByMaxHealthPercent:
      return HealParty.Execute(map, amount);
    case Type::RestoreActivePartyManaByMaxManaPercent:
      return RestorePartyMana.Execute(map, amount);
    case Type::ReduceActivePartyManaByMaxManaPercent:
      return ReducePartyMana.Execute(map, amount);
    case Type::AddExperienceToActiveParty:
      return ExecuteAddExperienceToActiveParty(map, amount);
    case Type::AddResource:
      return ExecuteAddResource(effect.resourceType, RoundToInt(amount));
    case Type::RemoveResource:
      return ExecuteRemoveResource(effect.resourceType, RoundToInt(amount));
    case Type::GiveItemToBag:
      return MapEventGifts::ExecuteGiveItem(map, nodeId, effect.itemData, effect.ItemCount());
    case Type::GiveLevelFitEquipments:
      return MapEventGifts::ExecuteGiveLevelFitEquipments(map, nodeId, effect.ItemCount());
    case Type::GiveMissingBuildingMaterialsForLevel:
      // Building levels start at 1 here, so an amount of 0 asks for level 1. Items per gift come
      // from the item count, not from the amount.
      return MapEventGifts::ExecuteGiveMissingBuildingMaterialsForLevel(
          map, nodeId, std::max(RoundToInt(amount), 1), effect.ItemCount());
    case Type::AddMapSearchRevealRadius:
      return ExecuteRunModifier(map, &MapController::TryAddRuntimeSearchRevealRadiusBonus, amount,
                                "探索视野");
    case Type::AddMapSearchLuckTierOffset:
      return ExecuteRunModifier(map, &MapController::TryAddRuntimeSearchLuckTierOffsetBonus, amount,
                                "掉落品质");
    case Type::AddMapMoveSpeedPercent:
      return ExecuteRunModifier(map, &MapController::TryAddRuntimeMapMoveSpeedPercentBonus, amount,
                                "移动速度");
    case Type::AddMapEscapeCooldownRefreshSpeedPercent:
      return ExecuteRunModifier(map, &MapController::TryAddRuntimeEscapeCooldownRefreshSpeedPercentBonus,
                                amount, "逃跑刷新");
  }
  // Reached by a value that has no case above, such as a bad number in the data. The option's
  // other effects still run.
  Log::Warning("MapEventEffectExecutor", "Unsupported effect type: {}", int(effect.effectType));
  return "";
}

// Healing, mana, map time and run modifiers don't count as a reward, even when they help the
// player.
bool IsReward(MapEventEffectType type) {
  using Type = MapEventEffectType;
  return type == Type::AddExperienceToActiveParty || type == Type::AddResource ||
         type == Type::GiveItemToBag || type == Type::GiveLevelFitEquipments ||
         type == Type::GiveMissingBuildingMaterialsForLevel;
}

}  // namespace

bool MapEventEffectExecutor::CanAfford(const MapEventOptionData& option, std::string& reason) {
  if (!option.isPurchase) return true;
  // Prices are summed for each resource before the check. Two effects of 60 gold would each pass
  // with 100 in the wallet, but together they need 120 and are refused.
  std::map<ResourceType, int64_t> price;
  for (const MapEventEffectData& effect : option.effects)
    if (effect.effectType == MapEventEffectType::RemoveResource)
      price[effect.resourceType] += RoundToInt(effect.amount);
  for (const auto& [type, amount] : price)
    if (ResourceService::Require().Get(type) < amount)
      return Refuse(reason, fmt::format("{}不足。", ResourceDisplayName(type)));
  return true;
}

MapEventExecutionResult MapEventEffectExecutor::Execute(MapController& map, MapNodeEventRuntime event,
                                                        const MapEventOptionData& option) {
  std::vector<std::string> texts;
  bool gaveReward = false;
  // Effects run in their listed order, so a later one works on what an earlier one left behind.
  for (const MapEventEffectData& effect : option.effects) {
    std::string text = ExecuteEffect(map, event.nodeId, effect);
    // Also skips the reward flag, so a resource that could not be added doesn't count as a reward.
    if (text.empty()) continue;
    texts.push_back(std::move(text));
    gaveReward |= IsReward(effect.effectType);
  }
  return {TrimOr(option.resultText, Join(texts, "，")), gaveReward};
}
