#pragma once
#include <functional>
#include <string>
#include <vector>

#include "battle/battle_placement.h"
#include "characters/character_runtime.h"
#include "engine/ui/widgets.h"
#include "kit/ui_panel.h"

class DebugBattleFormationUnitItem;
class MapFormationCell;

struct DebugBattleEnemySelection {
  const CharacterStatTemplateSO* characterTemplate = nullptr;
  int level = 1;
};

struct DebugBattlePreviewContext {
  CharacterList players;  // they fight themselves, not as copies
  std::vector<DebugBattleEnemySelection> enemies;
  std::function<void(bool success, const std::string& message)> onBattleStartCompleted;
  bool isTrainingDummyBattle = false;  // limits the battle's duration
};

// The formation editor of a sandbox battle: the units of both sides can be dragged within their half.
class DebugBattlePreviewPanel : public UIPanel {
 public:
  static constexpr int ColumnCount = 6, RowCount = 5, PlayerDeploymentSplitColumn = 2;

  static DebugBattlePreviewPanel& OpenOrCreate(const DebugBattlePreviewContext& context);
  bool BlocksWorldInput() const override { return true; }

  void RequestStartBattleFromUi(std::string_view source);  // at most one request a frame

  // For the chips.
  void UpdateUnitDrag(const DebugBattleFormationUnitItem& chip, const PointerEvent& event);
  bool EndUnitDrag(DebugBattleFormationUnitItem& chip, const PointerEvent& event);
  void ClearDragPreview();

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;
  void OnUpdate() override;

 private:
  struct Slot {
    CharacterPtr player;              // null for an enemy
    DebugBattleEnemySelection enemy;  // its model is made at the start
    Ref<DebugBattleFormationUnitItem> chip;
  };
  void RebuildPreview();
  void AddSlot(Slot slot, int index, BattlePlacement::Cells& occupied);
  void ClearSlots();
  MapFormationCell& FindCell(BattleSide side, Vec2Int position) const;
  MapFormationCell* FindDropCell(BattleSide side, Vec2 screen) const;
  void StartBattleFromPreview();
  void NotifyCompletion(bool success, const std::string& message);

  std::optional<DebugBattlePreviewContext> currentContext_;
  std::vector<Slot> slots_;
  std::vector<Ref<MapFormationCell>> cells_;  // row by row
  Ref<MapFormationCell> highlightedCell_;
  Ref<Button> startBattleButton_;
  Ref<Label> enemySummaryText_, statusText_;
  int64_t lastStartBattleRequestFrame_ = -1;
};
