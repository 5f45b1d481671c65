/*
 * Builds one side's page of battle statistics from rows of cells, and builds it anew whenever the
 * data or the side changes. Show stores the data and returns to the player's side, the toggle
 * flips side_, and both end in RefreshVisibleStatisticsPage. That clears the scroll content, then
 * adds the header, the side label, the characters and last the cataclysms. Header and rows place
 * their cells by the same Column shares, so headings stay above their values. FullHeight reads the
 * stored statistics, so it needs Show to have run first.
 */
#include "battle/panels/battle_statistics_table.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "battle/panels/battle_result_texts.h"
#include "battle/show/character_hud.h"
#include "engine/core/text.h"
#include "engine/ui/layout.h"
#include "kit/kit.h"

namespace {

// Where the columns lie in a row, as shares of its width.
struct Column {
  const char* name;
  const char* heading;
  // Shares of the row's width, counted from its left edge. An enemy span left at zero keeps the
  // column off the enemy's page.
  struct Span {
    float from, to;
  } player, enemy;
};
constexpr Column Damage{"Damage", "伤害", {0.15f, 0.37f}, {0.18f, 0.50f}};
constexpr Column Taken{"DamageTaken", "承伤", {0.38f, 0.59f}, {0.51f, 0.78f}};
constexpr Column Healing{"Healing", "治疗", {0.60f, 0.78f}, {0.79f, 0.99f}};
constexpr Column Experience{"Experience", "经验", {0.79f, 0.99f}, {}};  // only the player's side gains any

constexpr Color PhysicalColor = Color::Hex(0xa3472f), ChemicalColor = Color::Hex(0x567f3f),
                HealingColor = Color::Hex(0x3f8a80), LevelUpColor = Color::Hex(0xb37a1f);

// The stack layout and FullHeight both use the gap, so a change here keeps the computed height in
// step with the rows.
constexpr float RowHeight = 108, RowGap = 7;

Color CataclysmColor(CataclysmType type) {
  switch (type) {
    case CataclysmType::Radiation:
      return Color::Hex(0x57c72e);
    case CataclysmType::PyroErosion:
      return Color::Hex(0xeb521f);
    case CataclysmType::Frostbite:
      return Color::Hex(0x3dade6);
    case CataclysmType::Ossification:
      return Color::Hex(0xb8ad94);
    case CataclysmType::Weathering:
      return Color::Hex(0x8cb8c7);
    case CataclysmType::None:
      break;
  }
  return Color::Hex(0x404047);
}

// Stretches over the parent's full height, less the margin at top and bottom: a margin of 7 leaves
// 108 - 14 = 94 of a row.
RectTransform::Options Between(float from, float to, float margin = 0) {
  return {.anchorMin = {from, 0}, .anchorMax = {to, 1}, .size = {0, -2 * margin}};
}
RectTransform::Options PlaceOf(const Column& column, BattleSide side, float margin = 0) {
  const Column::Span& span = side == BattleSide::Player ? column.player : column.enemy;
  return Between(span.from, span.to, margin);
}

SceneObject& AddLine(SceneObject& page, std::string name, float height, Color color) {
  SceneObject& line = kit::AddColor(page, std::move(name), {}, color).Object();
  line.Add<LayoutElement>({.preferred = {-1, height}});
  return line;
}

// Odd rows are lighter. The index runs on from characters to cataclysms, so the stripes do not
// break between them.
SceneObject& AddRow(SceneObject& page, const std::string& name, int index) {
  return AddLine(page, "StatisticsRow_" + name, RowHeight, Color::Hex(index % 2 ? 0x1f242a : 0x15181c));
}

// The icon sits left of the first column. That column starts at 0.18 on the enemy's page instead
// of 0.15, so the middle shifts right with it.
SceneObject& AddIconGround(SceneObject& row, BattleSide side, Color color) {
  const float middle = side == BattleSide::Player ? 0.07f : 0.085f;
  return kit::AddColor(row, "IconBackground",
                       RectTransform::Anchored({middle, 0.5f}, {0.5f, 0.5f}, {}, {90, 90}), color)
      .Object();
}

// Returns the cell so that callers can put bars behind the value or recolour the ground.
SceneObject& AddCell(SceneObject& row, const Column& column, BattleSide side, const std::string& value,
                     float size = 36) {
  SceneObject& cell =
      kit::AddColor(row, column.name, PlaceOf(column, side, 7), Color::Black.WithAlpha(0.6f)).Object();
  kit::AddLabel(cell, "Value", RectTransform::Fill(), value,
                {.size = size, .color = Color::White, .outline = true});
  return cell;
}

// As first sibling the bar is drawn behind the value, which was added before it. An empty span
// adds nothing, as for the chemical bar from 1 to 1 when all damage is physical.
void AddBar(SceneObject& cell, const char* name, float from, float to, Color color) {
  if (to > from) kit::AddColor(cell, name, Between(from, to), color).Object().SetAsFirstSibling();
}

// The bars show the split, not the amount: a physical ratio of 0.7 fills 0 to 0.7, and the
// chemical bar takes the rest up to 1. Without damage there is nothing to split, so the cell stays
// bare.
void AddDamageCell(SceneObject& row, const Column& column, BattleSide side,
                   const BattleDamageBreakdown& damage) {
  SceneObject& cell = AddCell(row, column, side, BattleResultTexts::Statistic(damage.TotalDamage()));
  if (damage.TotalDamage() <= 0) return;
  AddBar(cell, "Physical", 0, damage.PhysicalRatio(), PhysicalColor);
  AddBar(cell, "Chemical", damage.PhysicalRatio(), 1, ChemicalColor);
}

// Healing has no parts, so any amount above 0 fills the whole cell.
void AddHealingCell(SceneObject& row, BattleSide side, float healing) {
  SceneObject& cell = AddCell(row, Healing, side, BattleResultTexts::Statistic(healing));
  if (healing > 0) AddBar(cell, "HealingFill", 0, 1, HealingColor);
}

using Rewards = std::vector<BattleExpRewardInfo>;

// Each member is listed once: by its id, else by its name.
std::optional<BattleExpRewardInfo> TakeReward(Rewards& unlisted,
                                              const BattleCharacterDamageStatistics& character) {
  // A blank id is skipped, else two members without ids would count as the same one.
  auto found = std::ranges::find_if(unlisted, [&](const BattleExpRewardInfo& reward) {
    return !IsBlank(reward.characterId) && reward.characterId == character.characterId;
  });
  if (found == unlisted.end())
    found = std::ranges::find(unlisted, character.characterName, &BattleExpRewardInfo::characterName);
  if (found == unlisted.end()) return {};
  // Copied before the erase, which invalidates the iterator. Since a taken reward leaves the list,
  // two characters of the same name get one reward each, in list order.
  const BattleExpRewardInfo reward = *found;
  unlisted.erase(found);
  return reward;
}

// A character without a reward shows the text for 0. A rise from level 3 to 5 adds a second line
// naming level 5, in smaller type so that both lines fit, on a ground of its own colour.
void AddExperienceCell(SceneObject& row, const std::optional<BattleExpRewardInfo>& reward) {
  std::string value = "+" + BattleResultTexts::Statistic(reward ? float(reward->grantedExp) : 0);
  if (!reward || reward->levelAfter <= reward->levelBefore) {
    AddCell(row, Experience, BattleSide::Player, value);
    return;
  }
  value += fmt::format("\n升级至{}级", reward->levelAfter);
  AddCell(row, Experience, BattleSide::Player, value, 28).Get<Image>().SetColor(LevelUpColor);
}

void AddHeader(SceneObject& page, BattleSide side) {
  SceneObject& header = AddLine(page, "StatisticsHeader", 61, Color::Hex(0x0a0d12));
  for (const Column& column : {Damage, Taken, Healing, Experience})
    if (side == BattleSide::Player || column.enemy.to > 0)
      kit::AddLabel(header, column.name, PlaceOf(column, side), column.heading,
                    {.size = 36, .color = kit::colors::Quiet});
}

void AddSideLabel(SceneObject& page, BattleSide side) {
  const bool isPlayer = side == BattleSide::Player;
  const std::string name = isPlayer ? "我方" : "敌方";
  SceneObject& line = AddLine(page, "Side_" + name, 50, Color::Hex(isPlayer ? 0x3f7482 : 0x8c3f28));
  kit::AddLabel(line, "Label", RectTransform::Fill(22, 0, 22, 0), name,
                {.size = 36, .align = TextAlign::Left});
}

// `unlisted` is shared by all rows of a page and shrinks as the player's characters take their
// rewards; enemy rows leave it alone.
void AddCharacterRow(SceneObject& page, const BattleCharacterDamageStatistics& character, int index,
                     Rewards& unlisted) {
  SceneObject& row = AddRow(page, character.characterName, index);
  SceneObject& icon = AddIconGround(row, character.side, Color::Hex(0x39424c));
  if (character.portrait)
    kit::AddPicture(icon, "Portrait", RectTransform::Fill(4, 4, 4, 4), character.portrait);
  AddDamageCell(row, Damage, character.side, character.damageDealt);
  AddDamageCell(row, Taken, character.side, character.damageTaken);
  AddHealingCell(row, character.side, character.effectiveHealing);
  if (character.side == BattleSide::Player) AddExperienceCell(row, TakeReward(unlisted, character));
}

// Only the damage dealt comes from the record; the other two cells are filled with zeros to keep
// the columns complete. The record is not asked for its side, so the caller passes it.
void AddCataclysmRow(SceneObject& page, const BattleCataclysmDamageStatistics& cataclysm, BattleSide side,
                     int index) {
  const std::string letter = CataclysmBadge::Of(cataclysm.type).letter;
  SceneObject& row = AddRow(page, letter, index);
  kit::AddLabel(AddIconGround(row, side, CataclysmColor(cataclysm.type)), "CataclysmText",
                RectTransform::Fill(), letter.empty() ? "灾" : letter,
                {.size = 42, .color = Color::White, .outline = true});
  AddDamageCell(row, Damage, side, cataclysm.damage);
  AddDamageCell(row, Taken, side, {});
  AddHealingCell(row, side, 0);
}

}  // namespace

void BattleStatisticsTable::OnCreate() {
  page_ = AddScrollView(Object(), "BattleStatisticsGeneratedView", RectTransform::Fill(17, 94, 17, 15));
  page_->Content().Add<StackLayout>(
      {.spacing = RowGap, .controlWidth = true, .controlHeight = true, .expandWidth = true});

  sideToggle_ = kit::AddButton(Object(), "BattleStatisticsSideToggleButton",
                               RectTransform::Anchored({0.5f, 1}, {0.5f, 0.5f}, {0, -45.5f}, {288, 61}),
                               {.isSwitch = true}, [this] {
                                 side_ = Opposite(side_);
                                 RefreshVisibleStatisticsPage();
                               });
  // A clear area that catches touches 14 beyond the button above and below, which makes 61 + 28 =
  // 89 high.
  kit::AddColor(sideToggle_->Object(), "Touch", RectTransform::Fill(0, -14, 0, -14), Color::Clear)
      .look.catchesHits = true;
}

void BattleStatisticsTable::Show(const BattleDamageStatistics& statistics,
                                 std::vector<BattleExpRewardInfo> expRewards) {
  statistics_ = statistics;
  expRewards_ = std::move(expRewards);
  side_ = BattleSide::Player;
  RefreshVisibleStatisticsPage();
}

// Takes the side with more rows, so the height holds for both pages and need not change with the
// toggle. Five players with one cataclysm against four enemies give 6 rows: 261 + 115 * 6 = 951.
float BattleStatisticsTable::FullHeight() const {
  const auto enemies = size_t(std::ranges::count(statistics_.characterStatistics, BattleSide::Enemy,
                                                 &BattleCharacterDamageStatistics::side));
  const size_t players = statistics_.characterStatistics.size() - enemies;
  const size_t rows = std::max(players + statistics_.playerCataclysmStatistics.size(),
                               enemies + statistics_.enemyCataclysmStatistics.size());
  return 261 + (RowHeight + RowGap) * float(rows);
}

void BattleStatisticsTable::RefreshVisibleStatisticsPage() {
  const bool isPlayer = side_ == BattleSide::Player;
  // The button names the side it leads to, not the one on show.
  kit::SetButtonText(*sideToggle_, isPlayer ? "查看敌方" : "查看我方");
  kit::SetFrame(sideToggle_->Get<Image>(), isPlayer ? kit::Frame::Button : kit::Frame::ButtonBlue);

  SceneObject& page = page_->Content();
  page.DestroyChildren();
  AddHeader(page, side_);
  AddSideLabel(page, side_);
  int index = 0;
  // A fresh copy for each page, because TakeReward erases from it; with the stored list, the
  // rewards would be gone on the next return to the player's page.
  Rewards unlisted = expRewards_;
  for (const BattleCharacterDamageStatistics& character : statistics_.characterStatistics)
    if (character.side == side_) AddCharacterRow(page, character, index++, unlisted);
  for (const BattleCataclysmDamageStatistics& cataclysm :
       isPlayer ? statistics_.playerCataclysmStatistics : statistics_.enemyCataclysmStatistics)
    AddCataclysmRow(page, cataclysm, side_, index++);
  // The new rows are laid out before the jump, so that the scroll position is set against the new
  // content.
  RebuildLayout(page);
  page_->JumpToTop();
}
