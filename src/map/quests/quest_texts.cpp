/*
 * Builds what the player reads about quests: the NPC's dialog and the rows of the quest log. The
 * dialog joins the quest's own description with its requirement and the current progress, which
 * QuestRequirements measures from the bag and the run. The log row gets no run, so it names the
 * task without counting progress. Nothing here changes a quest; the dialog's buttons only carry an
 * action for the caller to perform. Blank names and summaries mostly fall back to a general word.
 */
#include "map/quests/quest_texts.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "economy/reagent_crafting_service.h"
#include "engine/core/text.h"
#include "map/quests/quest_requirements.h"

namespace QuestTexts {
namespace {

using State = MapQuestProgressState;
using Type = MapQuestRequirementType;
using TextRow = std::pair<std::string_view, std::string_view>;

// For profiles without a display name.
constexpr TextRow MapNames[] = {{"jiaowai1", "野外"}, {"jiaowai2", "近郊二"}, {"cunluo1", "村落"},
                                {"cunluo2", "桥头"},  {"gyy1", "工业区"},     {"gyy2", "辐射区"},
                                {"jd1", "军事基地"},  {"jmq1", "生活区"},     {"jmq2", "生活区深处"},
                                {"6city", "中心城"},  {"6city8", "末日广场"}, {"7dixiacheng1", "地下城"},
                                {"Park2", "公园"},    {"endless", "无限模式"}};

// The key must match exactly, including case. A key that isn't in the table gives `otherwise`, so
// an unknown map shows its id.
std::string LookUp(std::span<const TextRow> table, std::string_view key, std::string_view otherwise) {
  const auto row = std::ranges::find(table, key, &TextRow::first);
  return std::string(row == table.end() ? otherwise : row->second);
}

// The first name that isn't blank wins: display name, then item id, then name key. A null item
// gets the general word, so callers needn't check.
std::string ResolveQuestItemDisplayName(const ItemData* item) {
  if (item)
    for (const std::string& name : {item->DisplayName(), item->itemID, item->itemNameKey})
      if (!IsBlank(name)) return name;
  return "物品";
}

std::string GetQuestEquipmentSubTypeDisplayName(ItemSubType subType) {
  // The position is the numeric value of the ItemSubType, so the texts must stay in the enum's
  // order. Values from 7 on are named by NameOf.
  constexpr const char* Slots[] = {"装备", "武器", "头盔", "护甲", "背包", "腰带", "饰品"};
  return size_t(subType) < std::size(Slots) ? Slots[size_t(subType)] : std::string(NameOf(subType));
}

std::string DescribeEquipment(const MapQuestRequirementData& wanted) {
  std::string text = GetQuestEquipmentSubTypeDisplayName(wanted.equipmentSubType);
  if (wanted.maxEffectiveRequiredLevel > 0)
    text += fmt::format("，实际等级 <= {}", wanted.maxEffectiveRequiredLevel);
  // Only minimums that are set appear. They are rounded for display, while the check compares the
  // unrounded value; the defence figure stands for Defense and PhysicalResist together.
  if (wanted.minimumMaxMana > 0) text += fmt::format("，能量 >= {}", RoundToInt(wanted.minimumMaxMana));
  if (wanted.minimumDefense > 0) text += fmt::format("，防御 >= {}", RoundToInt(wanted.minimumDefense));
  return text;
}

// Things of several kinds may match, so the player must see which will be gone.
std::string DescribePayment(const MapQuestRequirementData& wanted) {
  std::vector<std::pair<const ItemData*, int>> kinds;  // one may lie in several stacks
  for (const auto& [stack, units] : QuestRequirements::Payment(wanted)) {
    // Merges stacks by their data, in the order of payment: 3 and 2 units of one item are shown as
    // x5.
    const auto known = std::ranges::find(kinds, stack->Data(), &std::pair<const ItemData*, int>::first);
    if (known == kinds.end())
      kinds.emplace_back(stack->Data(), units);
    else
      known->second += units;
  }
  std::vector<std::string> names;
  for (const auto& [item, units] : kinds)
    names.push_back(ResolveQuestItemDisplayName(item) + (units > 1 ? fmt::format(" x{}", units) : ""));
  // Payment is empty while the bag holds too little, so nothing is promised until the quest can be
  // paid.
  return names.empty() ? "" : "，交出: " + Join(names, "、");
}

std::string BuildQuestDescription(const MapQuestDefinitionSO& quest, State state, const MapRun& run) {
  std::string text = state == State::NotStarted ? quest.offerDescription : quest.acceptedDescription;
  // A requirement without a text, such as type None, adds neither the heading nor a progress line.
  // Every state after NotStarted uses the accepted description.
  if (const std::string need = BuildQuestRequirementText(quest.requirement); !need.empty())
    text += "\n\n需求: " + need + "\n" + BuildQuestRequirementProgressText(quest.requirement, run);
  return text;
}

// What finishing the quest has unlocked; blank for nothing.
std::string DescribeUnlocked(const MapQuestDefinitionSO& quest) {
  // A recipe that the quest unlocks goes before its written summary. Only the first match is
  // named, by its first ingredient, so a recipe tied to a quest must have at least one.
  for (const ReagentCraftRecipe& recipe : ReagentCraftingService::UpgradeRecipes())
    if (recipe.unlockQuestId == quest.QuestId())
      return ResolveQuestItemDisplayName(
                 ReagentCraftingService::ResolveItem(recipe.ingredients.front().itemId)) +
             "可升级";
  return quest.completedSummary;
}

std::string DescribeTask(const MapQuestDefinitionSO& quest, State state) {
  // The log doesn't list quests in NotStarted, so Accepted is the earliest state that it passes
  // here.
  if (state == State::Accepted) return "提供" + BuildQuestRequirementText(quest.requirement);
  const bool hasBoss = quest.HasQuestBossReward();
  if (state == State::BossUnlocked && hasBoss) return "击败首领";
  // Any other state is described by what the quest has unlocked; if that is blank, by the beaten
  // boss or a plain note of completion.
  return TrimOr(DescribeUnlocked(quest), hasBoss ? "击败首领" : "已完成");
}

}  // namespace

std::string BuildQuestRequirementText(const MapQuestRequirementData& requirement) {
  const int count = requirement.ItemCount();
  // Built for all types, also those without an item; the name lookup copes with null.
  const std::string items = fmt::format("{} x{}", ResolveQuestItemDisplayName(requirement.itemData), count);
  switch (requirement.requirementType) {
    case Type::SpecificItem:
      return QuestRequirements::IsAnyColorCrystalRequirement(requirement)
                 ? fmt::format("{}个水晶，不限颜色", count)
                 : items;
    case Type::EquipmentFilter:
      return DescribeEquipment(requirement);
    case Type::CollectibleItemCount:
      return fmt::format("可收藏物品 x{}", count);
    case Type::PrerequisiteQuestBossesDefeated:
      return TrimOr(requirement.prerequisiteQuestSummary, "击败前置委托首领");
    case Type::MapSessionItemCount:
      return "本地图收集 " + items;
    case Type::Gold:
      return fmt::format("金币 {}", requirement.GoldAmount());
    case Type::ClearedNodes:
      // The written summary is preferred; without one the text gives just the number of listed
      // nodes.
      return TrimOr(requirement.clearedNodesSummary,
                    fmt::format("清理指定节点敌人 x{}", requirement.clearedNodeIds.size()));
    case Type::None:
      break;
  }
  return "";
}

std::string BuildQuestRequirementProgressText(const MapQuestRequirementData& requirement, const MapRun& run) {
  const QuestRequirements::Progress progress = QuestRequirements::Measure(requirement, run);
  // `owned` isn't capped, so 7 items for a need of 5 read "7/5".
  const std::string share = fmt::format("{}/{}", progress.owned, progress.required);
  switch (requirement.requirementType) {
    case Type::SpecificItem:
      // Only the crystal case accepts several kinds of item, so only there must the text name what
      // will be taken. For any other SpecificItem the share says enough.
      return "背包内: " + share +
             (QuestRequirements::IsAnyColorCrystalRequirement(requirement) ? DescribePayment(requirement)
                                                                           : "");
    case Type::CollectibleItemCount:
      return "背包内: " + share + DescribePayment(requirement);
    case Type::EquipmentFilter:
      // One piece is enough, so the number of fitting pieces stands without a required count.
      return fmt::format("符合条件: {} 件", progress.owned) + DescribePayment(requirement);
    case Type::PrerequisiteQuestBossesDefeated:
      return "已击败: " + share;
    case Type::MapSessionItemCount:
      return "本地图: " + share;
    case Type::Gold:
      return "金币: " + share;
    case Type::ClearedNodes:
      return "已清理: " + share;
    case Type::None:
      break;
  }
  return "";
}

MapQuestPanelViewModel BuildQuestDialog(const MapQuestRuntime& quest, const MapRun& run) {
  using Action = MapQuestPrimaryAction;
  const MapQuestDefinitionSO& definition = *quest.definition;
  const State state = definition.ProgressState();
  // The run's flag covers a quest that was submitted while its boss is still alive: its saved
  // state is BossUnlocked, yet the NPC already shows the completed text.
  const bool completed = state == State::BossDefeated || quest.showCompletedDialogueThisRun;
  const std::string title = definition.NpcName();
  const std::string text =
      completed ? definition.completedDescription : BuildQuestDescription(definition, state, run);
  // Nothing is left to accept or hand in, so there is a single button. A boss that was unlocked on
  // accepting also ends here, with the accepted description.
  if (completed || state == State::BossUnlocked)
    return {title, text, "离开", "", Action::Close, Action::None};
  if (state == State::NotStarted) return {title, text, "接受委托", "离开", Action::Accept, Action::Close};
  // Only Accepted remains here. The button is offered even when the requirement isn't met;
  // TrySubmitNodeQuest then gives the refusal.
  return {title, text, "提交", "离开", Action::Submit, Action::Close};
}

std::string ResolveQuestMapDisplayName(const MapProfile& profile, const MapQuestDefinitionSO& definition) {
  if (!IsBlank(profile.displayName)) return Trim(profile.displayName);
  const std::string id = Trim(profile.mapId);
  // Without a name or an id, the quest's title minus one general word serves as the map's name.
  // That may leave nothing, which the log row replaces with a general word for a map.
  return id.empty() ? Trim(Replace(definition.QuestTitle(), "委托", "")) : LookUp(MapNames, id, id);
}

MapQuestListEntryViewModel BuildQuestListEntryViewModel(const MapProfile& profile,
                                                        const MapQuestDefinitionSO& definition, State state,
                                                        int sourceOrder) {
  // A quest whose payment is made but whose boss still lives counts as in progress.
  const bool completed = state == State::BossDefeated;
  return {
      .questId = definition.QuestId(),
      .title = definition.QuestTitle(),
      .description = fmt::format("[{}] {}", TrimOr(ResolveQuestMapDisplayName(profile, definition), "地图"),
                                 DescribeTask(definition, state)),
      .statusText = completed ? "已完成" : "进行中",
      .progressState = state,
      .isCompleted = completed,
      .sourceOrder = sourceOrder};
}

}  // namespace QuestTexts
