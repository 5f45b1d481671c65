/*
 * Chooses and formats the words of the result dialog from its context. Title and Description let
 * an override win, then go by outcome; Description also resolves the mode to pick the experience
 * or the extraction text. Building the extraction text can update the stored best value, so
 * Description is not a pure query. NormalizeFloorOption gives the dialog its one rule for which
 * start floors exist.
 */
#include "battle/panels/battle_result_texts.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/extraction_record.h"
#include "engine/core/text.h"
#include "items/carried_items.h"

namespace {

std::string Compact(int64_t value) { return FormatCompactNumber(value, "0.#"); }
// Formats the magnitude and puts the sign in front: -1500 becomes "-" followed by the compact form
// of 1500.
std::string SignedCompact(int64_t value) { return value < 0 ? "-" + Compact(-value) : Compact(value); }

// Writes one line per reward. A blank name becomes "角色", negative experience counts as 0, and the
// level is mentioned only if it rose. An empty list gives the sentence for no experience.
std::string ExperienceText(const std::vector<BattleExpRewardInfo>& rewards) {
  std::vector<std::string> lines;
  for (const BattleExpRewardInfo& reward : rewards) {
    std::string line =
        fmt::format("{} 获得 {} 经验", IsBlank(reward.characterName) ? "角色" : reward.characterName,
                    std::max(0, reward.grantedExp));
    if (reward.levelAfter > reward.levelBefore) line += fmt::format("，升级到{}级", reward.levelAfter);
    lines.push_back(std::move(line));
  }
  return lines.empty() ? "本场战斗未获得经验" : Join(lines, "\n");
}

// With a start of 200, a bag of 500 and a best of 400, it shows 500 - 200 = 300 and a best of 500,
// then submits 500 to the record. A negative start counts as 0, but the difference may be negative
// if the bag lost value.
std::string ExtractionText(int64_t startValue) {
  const int64_t start = std::max<int64_t>(0, startValue), total = CurrentBagValue();
  auto* record = IExtractionRecord::Current();
  const int64_t best = record ? record->BestExtractedBagValue() : 0;
  std::string text = fmt::format("带出背包价值: {} - {} = {}\n历史最高: {}", Compact(total), Compact(start),
                                 SignedCompact(total - start), Compact(std::max(best, total)));
  // A bag that only equals the best is not announced as a record.
  if (best < total) {
    if (record) record->TrySetBestExtractedBagValue(total);
    text += "\n已突破最高带出价值记录";
  }
  return text;
}

// Auto is resolved only for a win. For other outcomes it passes through unchanged, and Description
// picks the loss text without needing it resolved.
BattleResultDescriptionMode ResolvedMode(const BattleResultPanelContext& context) {
  using enum BattleResultDescriptionMode;
  if (context.descriptionMode != Auto || context.outcome != BattleOutcome::PlayerWin)
    return context.descriptionMode;
  return context.expRewards ? BattleExperience : Extraction;
}

}  // namespace

namespace BattleResultTexts {

std::string Title(const BattleResultPanelContext& context) {
  if (!IsBlank(context.overrideText)) return context.overrideText;
  switch (context.outcome) {
    case BattleOutcome::PlayerWin:
      return "胜利";
    case BattleOutcome::EnemyWin:
    case BattleOutcome::Draw:
      return "失败";
    case BattleOutcome::None:
      break;
  }
  return "战斗结束";
}

std::string Description(const BattleResultPanelContext& context, bool tableShown) {
  using enum BattleResultDescriptionMode;
  if (!IsBlank(context.descriptionOverrideText)) return context.descriptionOverrideText;
  const BattleResultDescriptionMode mode = ResolvedMode(context);
  if (mode == None || context.outcome == BattleOutcome::None) return {};
  // The order matters: with the table shown, the experience mode yields no text whatever the
  // outcome, because this comes before the loss text. The remaining defeats and draws then get the
  // bag warning, and only wins reach the last two texts.
  if (tableShown && mode == BattleExperience) return {};
  if (context.outcome != BattleOutcome::PlayerWin)
    return "背包价值: " + Compact(CurrentBagValue()) + "\n背包中的物品会丢失";
  if (mode == BattleExperience)
    return ExperienceText(context.expRewards.value_or(std::vector<BattleExpRewardInfo>{}));
  return ExtractionText(context.extractionStartBagValue);
}

// Negative values are shown as 0, and fractions are rounded before the compact form is made.
std::string Statistic(float value) { return Compact(RoundToInt(std::max(0.0f, value))); }

int NormalizeFloorOption(int floor, const EndlessStartFloorSelectionContext& selection) {
  // Raises the maximum to at least the minimum, because std::clamp requires its bounds in order.
  // The step below is at least 1, which rules out a division by zero.
  const int lowest = std::max(1, selection.minimumFloor), highest = std::max(lowest, selection.maximumFloor);
  const int step = std::max(1, selection.floorInterval);
  // Integer division rounds down to a whole number of steps above the lowest floor. With 1 to 20
  // and a step of 5, floor 14 gives (14 - 1) / 5 * 5 = 10, so 11; floor 20 gives 16, as the
  // maximum is offered only if it falls on a step.
  return lowest + (std::clamp(floor, lowest, highest) - lowest) / step * step;
}

}  // namespace BattleResultTexts
