#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "basics/resources.h"
#include "economy/tools/tool_definition.h"
#include "items/item_data.h"

enum class RewardedAdRewardContentType { Resource, Item, Tool };
ENUM_NAMES(RewardedAdRewardContentType, Resource, Item, Tool)

enum class RewardedAdItemGrantMode { FixedSingle, GrantAllConfiguredItems, RandomSingleFromConfiguredItems };
ENUM_NAMES(RewardedAdItemGrantMode, FixedSingle, GrantAllConfiguredItems, RandomSingleFromConfiguredItems)

struct RewardedAdItemRewardEntry {
  const ItemData* itemData = nullptr;
  int itemCount = 1;

  FIELDS(itemData, itemCount)
};
using RewardedAdItemRewards = std::vector<RewardedAdItemRewardEntry>;

// What a shared ad offer pays: currency, items or tools. Widgets and claims keep copies, so a definition made
// at run time needs no owner.
struct RewardedAdRewardDefinition : Definition {
  static constexpr const char* DefaultButtonText = "观看广告领取";

  std::string rewardId;  // blank: the definition's name
  std::string buttonText = DefaultButtonText;
  std::string descriptionText;  // blank: built from the reward
  RewardedAdRewardContentType rewardType = RewardedAdRewardContentType::Resource;
  ResourceType resourceType = ResourceType::Gold;
  int64_t resourceAmount = 1;
  RewardedAdItemGrantMode itemGrantMode = RewardedAdItemGrantMode::FixedSingle;
  const ItemData* itemData = nullptr;
  int itemCount = 1;
  RewardedAdItemRewards additionalItemRewards;
  const ToolResourceDefinitionSO* toolDefinition = nullptr;
  int toolCount = 1;

  std::string RewardId() const;
  std::string ButtonText() const;
  std::string DescriptionText() const;
  bool IsRandomItemChoice() const;

  // The main item, then the further ones; only entries with an item and a positive count.
  RewardedAdItemRewards BuildConfiguredItemRewards() const;
  // Empty without an item or a positive count.
  std::optional<RewardedAdRewardDefinition> CreateRuntimeSingleItemRewardDefinition(const ItemData* item,
                                                                                    int count) const;
  // Empty without a tool or a positive count.
  static std::optional<RewardedAdRewardDefinition> CreateRuntimeToolRewardDefinition(
      std::string rewardId, std::string buttonText, std::string descriptionText,
      const ToolResourceDefinitionSO* tool, int count);
  std::string DescribeTools() const;  // "2 个 高级地笼"; empty without a tool or a positive count

  FIELDS(rewardId, buttonText, descriptionText, rewardType, resourceType, resourceAmount, itemGrantMode,
         itemData, itemCount, additionalItemRewards, toolDefinition, toolCount)
};

// "2 个 响石、1 个 回声石"
std::string DescribeItemRewards(const RewardedAdItemRewards& entries);
