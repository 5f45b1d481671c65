/*
 * Shows both teams on a grid, lets the units be dragged within their own half and starts a sandbox
 * battle from the result. OnOpen copies the context and RebuildPreview turns it into slots, each a
 * player or an enemy with its chip. From then on the chips' assigned cells are the only record of
 * the formation, and StartBattleFromPreview reads them back. Results go through NotifyCompletion,
 * which needs the context, so it has to run before the panel closes.
 */
#include "devtools/sandbox/debug_battle_preview_panel.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "devtools/debug_characters.h"
#include "devtools/sandbox/debug_battle_formation_unit_item.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

using Preview = DebugBattlePreviewPanel;
constexpr const char* PreviewLog = "DebugBattlePreview";

BattleSide SideOfColumn(int column) {
  return column > Preview::PlayerDeploymentSplitColumn ? BattleSide::Enemy : BattleSide::Player;
}

// The first free cell of the side; on a full side, units share the cells of its first column.
Vec2Int TakeFreeCell(BattleSide side, int index, BattlePlacement::Cells& occupied) {
  for (int row = 0; row < Preview::RowCount; ++row)
    for (int column = 0; column < Preview::ColumnCount; ++column)
      if (SideOfColumn(column) == side && occupied.insert({column, row}).second) return {column, row};
  // Reached when every cell of the side is taken. The index picks the row and is capped at the
  // last one, so with RowCount rows any later unit lands there.
  return {side == BattleSide::Player ? 0 : Preview::PlayerDeploymentSplitColumn + 1,
          std::min(index, Preview::RowCount - 1)};
}

// `enemy` is null for the player's side.
Vec2Int ResolveInitialPosition(const CharacterStatTemplateSO* enemy, int index,
                               BattlePlacement::Cells& occupied) {
  const BattleManager& battle = BattleManager::Require();
  const BattleSide side = enemy ? BattleSide::Enemy : BattleSide::Player;
  const Vec2Int cell = enemy ? battle.GetDefaultEnemyGridPositionForPreview(
                                   enemy->characterID, enemy->classId, enemy->enemyRank, index, occupied)
                             : battle.GetDefaultInitialGridPositionForPreview(side, index);
  // A player's default cell is claimed here, and only if it lies in the deployment area; one that
  // is already taken sends the unit to TakeFreeCell. For an enemy the occupied cells were handed
  // to the look-up above, so only the area is checked.
  const bool usable =
      battle.IsCellWithinDeploymentArea(side, cell) && (enemy || occupied.insert(cell).second);
  return usable ? cell : TakeFreeCell(side, index, occupied);
}

}  // namespace

DebugBattlePreviewPanel& DebugBattlePreviewPanel::OpenOrCreate(const DebugBattlePreviewContext& context) {
  // An existing panel is used again, and its OnOpen replaces the old context.
  auto* panel = FindPanel<DebugBattlePreviewPanel>();
  if (!panel) panel = &AddPanel<DebugBattlePreviewPanel>(UIManager::Require(), UILayer::Popup);
  OpenPanelInstance(panel, context);
  return *panel;
}

void DebugBattlePreviewPanel::OnBuild() {
  using RT = RectTransform;
  SceneObject& panel = Object();
  kit::AddBackground(panel);
  kit::AddLabel(panel, "Title", RT::At(30, 96, 900, 76), "Debug Battle Preview",
                {.size = 48, .align = TextAlign::Left, .shadow = true});
  kit::AddLabel(panel, "PlayerLabel", RT::At(30, 180, 400, 50), "Player",
                {.color = kit::colors::Good, .align = TextAlign::Left});
  kit::AddLabel(panel, "EnemyLabel", RT::At(650, 180, 400, 50), "Enemy",
                {.color = kit::colors::Bad, .align = TextAlign::Right});
  // Cells are stored row by row, so the first ColumnCount entries are the lowest row from left to
  // right. FindCell counts on this order.
  for (int row = 0; row < RowCount; ++row)  // row 0 is the lowest, as on the battlefield
    for (int column = 0; column < ColumnCount; ++column)
      cells_.emplace_back(AddMapFormationCell(
          panel, fmt::format("Cell_{}_{}", column, row),
          RT::At(20 + 174 * float(column), 240 + 214 * float(RowCount - 1 - row), 170, 210),
          {.gridPosition = {column, row}, .side = SideOfColumn(column)}));
  kit::LabelLook note = {
      .size = 28, .align = TextAlign::Left, .vertical = TextVerticalAlign::Top, .wrap = true};
  enemySummaryText_ = kit::AddLabel(panel, "EnemySummary", RT::At(30, 1330, 1020, 210), "", note);
  note.color = kit::colors::Gold;
  statusText_ = kit::AddLabel(panel, "Status", RT::At(30, 1550, 1020, 130), "", note);
  // Silent, because RequestStartBattleFromUi plays the click itself and is also reached without
  // the button's own event.
  startBattleButton_ = kit::AddButton(panel, "StartBattleButton", RT::AtBottom(400, 1730, 650, 120),
                                      {.text = "开始战斗", .size = 44, .scale = 1.5f, .silent = true},
                                      [this] { RequestStartBattleFromUi("ButtonClick"); });
  kit::AddButton(panel, "CloseButton", RT::AtBottom(30, 1730, 340, 120),
                 {.text = "关闭", .size = 44, .frame = kit::Frame::ButtonSteel, .scale = 1.5f},
                 [this] { Close(); });
}

void DebugBattlePreviewPanel::OnOpen(const std::any& context) {
  currentContext_.reset();
  // The cast yields null for a context of another type. The panel then opens with no data, and
  // RebuildPreview says so.
  if (const auto* given = std::any_cast<DebugBattlePreviewContext>(&context)) currentContext_ = *given;
  RebuildPreview();
}

void DebugBattlePreviewPanel::OnClose() {
  currentContext_.reset();
  ClearSlots();
}

// A release over the button counts even when the press began elsewhere.
void DebugBattlePreviewPanel::OnUpdate() {
  // A normal click can be seen here and by the button in the same frame; the frame check in
  // RequestStartBattleFromUi lets only one of them through.
  if (Pointer::ReleasedThisFrame() && startBattleButton_ && startBattleButton_->Interactable() &&
      RectOf(startBattleButton_->Object()).ContainsScreenPoint(Pointer::Position()))
    RequestStartBattleFromUi("ManualHitTest");
}

void DebugBattlePreviewPanel::RebuildPreview() {
  ClearSlots();
  if (!currentContext_) return statusText_->SetText("没有调试战斗数据。");
  // Each side has its own set of taken cells, kept just for this rebuild.
  BattlePlacement::Cells playerCells, enemyCells;
  int players = 0;
  // Only fit players are counted, so their indices have no gaps.
  for (const CharacterPtr& player : currentContext_->players)
    if (BattleTeams::CanRuntimeEnterBattle(player)) AddSlot({.player = player}, players++, playerCells);
  std::vector<std::string> enemies;
  // A copy, so that raising the level to 1 leaves the context as it was given.
  for (DebugBattleEnemySelection enemy : currentContext_->enemies) {
    if (!enemy.characterTemplate) continue;
    enemy.level = std::max(1, enemy.level);
    AddSlot({.enemy = enemy}, int(enemies.size()), enemyCells);
    enemies.push_back(fmt::format("{} Lv.{}", enemy.characterTemplate->characterID, enemy.level));
  }
  enemySummaryText_->SetText("敌人: " + (enemies.empty() ? "空" : Join(enemies, ", ")));
  startBattleButton_->SetInteractable(players > 0 && !enemies.empty());
  statusText_->SetText("拖拽双方单位调整站位。敌人等级在 F2 输入框设置，格式: E001:3, E002:5");
}

void DebugBattlePreviewPanel::AddSlot(Slot slot, int index, BattlePlacement::Cells& occupied) {
  // A slot holds either a player or an enemy, and a non-null player is what tells them apart here
  // and when the battle starts.
  const CharacterPtr& player = slot.player;
  const CharacterStatTemplateSO& person = player ? player->Template() : *slot.enemy.characterTemplate;
  MapFormationCell& cell = FindCell(player ? BattleSide::Player : BattleSide::Enemy,
                                    ResolveInitialPosition(slot.enemy.characterTemplate, index, occupied));
  // Side, index and id: the first enemy might be "E:0:E001". The index keeps several units of the
  // same template apart.
  const std::string unitId = fmt::format("{}:{}:{}", player ? 'P' : 'E', index, person.characterID);
  const std::string name =
      TrimOr(player ? player->CharacterName() : person.characterName, person.characterID);
  slot.chip = AddRect(cell.Object(), unitId).Add<DebugBattleFormationUnitItem>();
  slot.chip->Bind(*this, cell, person.characterPortrait,
                  fmt::format("{} Lv.{}", name, player ? player->Level() : slot.enemy.level));
  slots_.push_back(std::move(slot));
}

void DebugBattlePreviewPanel::ClearSlots() {
  ClearDragPreview();
  // slots_ is emptied before the chips are destroyed, so it never refers to a chip that is gone.
  for (const Slot& slot : std::exchange(slots_, {})) slot.chip->Object().Destroy();
}

// The side's first cell stands in for a position outside its half.
MapFormationCell& DebugBattlePreviewPanel::FindCell(BattleSide side, Vec2Int position) const {
  for (const auto& cell : cells_)
    if (cell->Side() == side && cell->GridPosition() == position) return *cell;
  // In the lowest row the index equals the column: 0 is the player's first cell, and the one after
  // the split column is the enemy's.
  return *cells_[side == BattleSide::Player ? 0 : PlayerDeploymentSplitColumn + 1];
}

MapFormationCell* DebugBattlePreviewPanel::FindDropCell(BattleSide side, Vec2 screen) const {
  for (const auto& cell : cells_)
    if (cell->Side() == side && RectOf(cell->Object()).ContainsScreenPoint(screen)) return cell.Get();
  return nullptr;
}

void DebugBattlePreviewPanel::UpdateUnitDrag(const DebugBattleFormationUnitItem& chip,
                                             const PointerEvent& event) {
  // The old highlight goes first, so at most one cell is lit, and none while the pointer is
  // outside the unit's own half.
  ClearDragPreview();
  highlightedCell_ = FindDropCell(chip.Side(), event.position);
  if (highlightedCell_) highlightedCell_->RefreshVisual(true);
}

bool DebugBattlePreviewPanel::EndUnitDrag(DebugBattleFormationUnitItem& chip, const PointerEvent& event) {
  MapFormationCell* cell = FindDropCell(chip.Side(), event.position);
  if (!cell) return false;
  const auto occupant =
      std::ranges::find_if(slots_, [&](const Slot& slot) { return &slot.chip->AssignedCell() == cell; });
  // The occupant has to move first, while the chip still reports its old cell. With A on (0,0)
  // dropped on B at (1,2), B goes to (0,0) and A to (1,2). In a shared cell only the first unit in
  // slots_ gives way, and a drop on the chip's own cell just centres it again.
  if (occupant != slots_.end()) occupant->chip->SetAssignedCell(chip.AssignedCell());
  chip.SetAssignedCell(*cell);
  return true;
}

void DebugBattlePreviewPanel::ClearDragPreview() {
  if (highlightedCell_) highlightedCell_->RefreshVisual(false);
  highlightedCell_ = {};
}

void DebugBattlePreviewPanel::RequestStartBattleFromUi(std::string_view source) {
  // Stores this frame and compares the previous one: two requests in frame 500 give one start, and
  // the next can come in frame 501.
  if (std::exchange(lastStartBattleRequestFrame_, Clock::Frame()) == Clock::Frame()) return;
  Log::Info(PreviewLog, "Start battle requested by {}", source);
  UIAudio::PlayClick();
  if (!currentContext_) {
    Log::Warning(PreviewLog, "StartBattle ignored: currentContext is null.");
    statusText_->SetText("启动失败：调试战斗数据已失效，请重新打开编排页面。");
  } else if (BattleManager::Require().IsBattleRunning()) {
    NotifyCompletion(false, "战斗已经开始。");
  } else {
    StartBattleFromPreview();
  }
}

void DebugBattlePreviewPanel::StartBattleFromPreview() {
  SandboxLineUp lineUp;
  for (const Slot& slot : slots_) {
    (slot.player ? lineUp.players : lineUp.enemies)
        .push_back(slot.player
                       ? slot.player
                       : DebugCharacters::CreateDebugRuntime(slot.enemy.characterTemplate, slot.enemy.level));
    (slot.player ? lineUp.playerCells : lineUp.enemyCells)
        .push_back(slot.chip->AssignedCell().GridPosition());
  }
  const size_t players = lineUp.players.size(), enemies = lineUp.enemies.size();
  if (players == 0 || enemies == 0) {
    const std::string text =
        fmt::format("调试战斗至少需要 1 名玩家和 1 名敌人。当前玩家={}, 敌人={}", players, enemies);
    Log::Warning(PreviewLog, "{}", text);
    return NotifyCompletion(false, text);
  }
  const bool dummies = currentContext_->isTrainingDummyBattle;
  const char* flag = dummies ? "True" : "False";
  // The two counts fill all six number fields, so the position fields report how many there are,
  // not where.
  Log::Info(
      PreviewLog,
      "StartBattle clicked. TrainingDummy={0}, PlayerSlots={1}, EnemySlots={2}, Players={1}, Enemies={2}, "
      "PlayerPositions={1}, EnemyPositions={2}",
      flag, players, enemies);
  BattleManager& battle = BattleManager::Require();
  // Applies to the next battle, so it must be set before the start.
  if (dummies) battle.SetNextBattleMaxDuration(DebugCharacters::TrainingDummyBattleDurationLimit);
  if (BattleModeController::Require().encounters.StartSandboxBattle(&lineUp)) {
    // Reported before Close, because OnClose drops the context that NotifyCompletion reads.
    NotifyCompletion(true, dummies ? "已按稻草人调试编队启动战斗，最长30秒。" : "已按调试编队启动战斗。");
    return Close();
  }
  // No battle took up the limit, so it is withdrawn; otherwise the next battle, of whatever kind,
  // would be cut to 30 seconds.
  if (dummies) battle.ClearNextBattleMaxDurationOverride();
  Log::Warning(PreviewLog, "StartDebugBattle returned false. TrainingDummy={}, Players={}, Enemies={}", flag,
               players, enemies);
  NotifyCompletion(false, fmt::format("启动调试战斗失败，请检查对象池或 BattleManager 配置。玩家={}, 敌人={}",
                                      players, enemies));
}

void DebugBattlePreviewPanel::NotifyCompletion(bool success, const std::string& message) {
  statusText_->SetText(message);
  // Works on a copy of the callback, which stays alive even if the call leads to the context being
  // reset. The context itself must be present; RequestStartBattleFromUi checks that.
  if (const auto completed = currentContext_->onBattleStartCompleted) completed(success, message);
}
