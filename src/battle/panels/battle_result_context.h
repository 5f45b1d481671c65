/*
 * Carries the data and callbacks for one opening of the result dialog. The dialog copies the whole
 * context when it opens, so later changes to the caller's copy have no effect on it.
 */
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "basics/ad_reward.h"
#include "battle/battle_rewards.h"
#include "battle/battle_statistics.h"

// For a win, Auto becomes BattleExperience if expRewards is set, otherwise Extraction. None leaves
// the description empty unless an override is given.
enum class BattleResultDescriptionMode { Auto, Extraction, BattleExperience, None };

struct EndlessStartFloorSelectionContext {
  int minimumFloor = 1, maximumFloor = 1;
  // Counted from minimumFloor, not from zero: with a minimum of 1 the choices are 1, 6, 11 and so
  // on.
  int floorInterval = 5;
  int initialFloor = 1;
  std::function<void(int floor)> confirmAction;
};

// What the result dialog shows and what its buttons do. Empty actions fall back on IBattleHost.
struct BattleResultPanelContext {
  BattleOutcome outcome = BattleOutcome::None;
  std::string overrideText;             // the title
  std::string descriptionOverrideText;  // the description
  BattleResultDescriptionMode descriptionMode = BattleResultDescriptionMode::Auto;
  // Set but empty differs from unset: an empty list still makes Auto choose the experience text.
  std::optional<std::vector<BattleExpRewardInfo>> expRewards;
  std::optional<BattleDamageStatistics> damageStatistics;
  std::optional<AdRewardOffer> adRewardOffer;
  std::string confirmButtonText = "确认";
  bool showBackToMainMenuButton = true;  // the second button needs both
  bool showSecondaryButton = false;
  bool preserveBagOnFailure = false;
  std::string backToMainMenuButtonText = "返回主页";
  // Matters only if neither the floor selection nor confirmAction supplies an action.
  bool suppressDefaultCloseBehavior = false;
  std::function<void()> confirmAction, secondaryAction;
  std::function<void(const AdRewardOffer&)> adRewardGrantedAction;
  std::optional<EndlessStartFloorSelectionContext> endlessStartFloorSelection;
  int64_t extractionStartBagValue = 0;
};
