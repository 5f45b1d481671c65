/*
 * Works out from the configured fields what an ad offer says and which items it can pay. A text
 * that is set wins over a generated one; generated item texts start from
 * BuildConfiguredItemRewards, the same list the grant uses, so both see the same entries. The
 * CreateRuntime methods return whole definitions by value, which can be claimed like configured
 * ones.
 */
#include "persistence/ads/rewarded_ad_reward_definition.h"

#include <fmt/format.h>

#include "engine/core/text.h"

namespace {

std::string DescribeCurrencyReward(const RewardedAdRewardDefinition& reward) {
  const char* name = ResourceDisplayName(reward.resourceType);
  // An amount of 5 gives "奖励 5 个" and the name, an amount of 0 the name alone.
  return reward.resourceAmount > 0 ? fmt::format("奖励 {} 个 {}", reward.resourceAmount, name) : name;
}

std::string DescribeItemReward(const RewardedAdRewardDefinition& reward) {
  RewardedAdItemRewards entries = reward.BuildConfiguredItemRewards();
  // Must precede resize(1), which would turn an empty list into one entry without an item, and
  // DescribeItemRewards dereferences itemData.
  if (entries.empty()) return "奖励物品";
  if (reward.itemGrantMode == RewardedAdItemGrantMode::FixedSingle) entries.resize(1);
  // A single remaining entry is no choice, so it reads as a plain reward even in random mode.
  const bool isChoice = reward.IsRandomItemChoice() && entries.size() > 1;
  return (isChoice ? "随机奖励以下之一: " : "奖励 ") + DescribeItemRewards(entries);
}

}  // namespace

std::string DescribeItemRewards(const RewardedAdItemRewards& entries) {
  std::vector<std::string> texts;
  for (const RewardedAdItemRewardEntry& entry : entries)
    texts.push_back(fmt::format("{} 个 {}", entry.itemCount, entry.itemData->DisplayName()));
  return Join(texts, "、");
}

std::string RewardedAdRewardDefinition::RewardId() const { return TrimOr(rewardId, name); }

std::string RewardedAdRewardDefinition::ButtonText() const { return TrimOr(buttonText, DefaultButtonText); }

std::string RewardedAdRewardDefinition::DescriptionText() const {
  if (!IsBlank(descriptionText)) return Trim(descriptionText);
  if (rewardType == RewardedAdRewardContentType::Item) return DescribeItemReward(*this);
  if (rewardType == RewardedAdRewardContentType::Tool)
    return DescribeTools().empty() ? "奖励工具" : "奖励 " + DescribeTools();
  return DescribeCurrencyReward(*this);
}

bool RewardedAdRewardDefinition::IsRandomItemChoice() const {
  return rewardType == RewardedAdRewardContentType::Item &&
         itemGrantMode == RewardedAdItemGrantMode::RandomSingleFromConfiguredItems;
}

RewardedAdItemRewards RewardedAdRewardDefinition::BuildConfiguredItemRewards() const {
  RewardedAdItemRewards entries{{itemData, itemCount}};
  entries.insert(entries.end(), additionalItemRewards.begin(), additionalItemRewards.end());
  // Filtering after joining lets the first valid further entry move up when the main item is
  // unset; FixedSingle then pays that one.
  std::erase_if(entries, [](const auto& entry) { return !entry.itemData || entry.itemCount <= 0; });
  return entries;
}

std::optional<RewardedAdRewardDefinition> RewardedAdRewardDefinition::CreateRuntimeSingleItemRewardDefinition(
    const ItemData* item, int count) const {
  if (!item || count <= 0) return std::nullopt;
  // The description stays blank, so the text is built from the single item and not copied from the
  // source offer.
  RewardedAdRewardDefinition single;
  single.name = name + "_Runtime_" + item->itemID;
  // Keeps the source's id, so the ad is requested for the same offer; only the name tells the two
  // apart.
  single.rewardId = RewardId();
  single.buttonText = ButtonText();
  single.rewardType = RewardedAdRewardContentType::Item;
  single.resourceType = resourceType;
  single.resourceAmount = resourceAmount;
  single.itemData = item;
  single.itemCount = count;
  return single;
}

std::optional<RewardedAdRewardDefinition> RewardedAdRewardDefinition::CreateRuntimeToolRewardDefinition(
    std::string rewardId, std::string buttonText, std::string descriptionText,
    const ToolResourceDefinitionSO* tool, int count) {
  if (!tool || count <= 0) return std::nullopt;
  RewardedAdRewardDefinition reward;
  // Reads the parameter before the next line moves it away.
  reward.name = TrimOr(rewardId, "RuntimeToolReward");
  reward.rewardId = std::move(rewardId);
  reward.buttonText = std::move(buttonText);
  reward.descriptionText = std::move(descriptionText);
  reward.rewardType = RewardedAdRewardContentType::Tool;
  // Both default to 1; a tool reward carries its quantity in toolCount alone.
  reward.resourceAmount = reward.itemCount = 0;
  reward.toolDefinition = tool;
  reward.toolCount = count;
  return reward;
}

std::string RewardedAdRewardDefinition::DescribeTools() const {
  if (!toolDefinition || toolCount <= 0) return "";
  return fmt::format("{} 个 {}", toolCount, TrimOr(toolDefinition->DisplayName(), "工具"));
}
