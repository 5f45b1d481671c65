/*
 * Builds the panel's widgets and connects its buttons to commands. One table drives both steps:
 * EnsureCharacterStatTableUI creates a button for each row of it, and BindControls later finds the
 * same buttons by name and attaches their member functions. The scene must therefore build before
 * it binds. The panel starts hidden and disabled, and showing it also brings the event status up
 * to date.
 */
#include <functional>

#include "devtools/cheats/debug_panel.h"

namespace {

using Cheats = DebugPanel;

// The controls stand in a grid of five columns.
kit::Place CheatSlot(int row, int column) {
  // Columns are 209 apart and controls 204 wide, which leaves a gap of 5. Column 3 starts at 20 +
  // 627 = 647, and column 4 ends at 856 + 204 = 1060.
  return RectTransform::At(20 + 209 * float(column), 104 + DebugWidgets::RowPitch * float(row), 204,
                           DebugWidgets::ControlHeight);
}

// Each name is both the created object's name and the key for binding, so it must be unique among
// the panel's children. Two buttons must not share a row and column. Column 0 of rows 0, 2, 3, 4
// and 8 belongs to the text inputs, and row 7 has no buttons.
constexpr struct {
  int row, column;
  const char *name, *text;
  void (Cheats::*command)();
} CheatButtons[] = {
    {0, 1, "ApplyLevelButton_Auto", "设置等级", &Cheats::OnClickApplyLevel},
    {0, 2, "LevelDownButton_Auto", "等级-1", &Cheats::OnClickLevelDown},
    {0, 3, "LevelUpButton_Auto", "全员等级+1", &Cheats::OnClickLevelUp},
    {0, 4, "PlaySkillTelegraphButton_Auto", "预览起手特效", &Cheats::OnClickPlaySkillTelegraph},
    {1, 0, "RebuildDebugPlayersButton_Auto", "重建测试玩家", &Cheats::OnClickRebuildDebugPlayers},
    {1, 1, "RebuildDebugEnemiesButton_Auto", "重建测试敌人", &Cheats::OnClickRebuildDebugEnemies},
    {1, 2, "ActivateAllPlayerExclusiveTraitsButton_Auto", "四件装备附专属",
     &Cheats::OnClickActivateAllPlayerExclusiveTraits},
    {1, 3, "CompleteAllMapQuestsButton_Auto", "完成全部任务", &Cheats::OnClickCompleteAllMapQuests},
    {1, 4, "SetDailyBossChallengeLevel21Button_Auto", "复战设为Lv21",
     &Cheats::OnClickSetDailyBossChallengeLevel21},
    {2, 1, "AddItemButton_Auto", "添加物品", &Cheats::OnClickAddItem},
    {2, 2, "AddAllItemsToWarehouseButton_Auto", "全部物品", &Cheats::OnClickAddAllItemsToWarehouse},
    {2, 3, "AddAllCollectiblesToWarehouseButton_Auto", "收藏品+1",
     &Cheats::OnClickAddAllCollectiblesToWarehouse},
    {3, 1, "CancelCollectibleCollectionButton_Auto", "取消指定收藏",
     &Cheats::OnClickCancelCollectibleCollection},
    {3, 2, "CollectAllCollectiblesButton_Auto", "全收藏Buff", &Cheats::OnClickCollectAllCollectibles},
    {3, 3, "ClearAllCollectiblesButton_Auto", "取消全部收藏", &Cheats::OnClickClearAllCollectibles},
    {4, 1, "AddNormalVehicleButton_Auto", "普通", &Cheats::OnClickAddNormalVehicle},
    {4, 2, "AddRadiationVehicleButton_Auto", "辐射", &Cheats::OnClickAddRadiationVehicle},
    {4, 3, "AddPyroErosionVehicleButton_Auto", "炎蚀", &Cheats::OnClickAddPyroErosionVehicle},
    {4, 4, "AddFrostbiteVehicleButton_Auto", "极寒", &Cheats::OnClickAddFrostbiteVehicle},
    {5, 1, "AddOssificationVehicleButton_Auto", "骨化", &Cheats::OnClickAddOssificationVehicle},
    {5, 2, "AddWeatheringVehicleButton_Auto", "风化", &Cheats::OnClickAddWeatheringVehicle},
    {5, 3, "AddAllVehicleVariantsButton_Auto", "全部载具", &Cheats::OnClickAddAllVehicleVariants},
    {6, 0, "MapEventNextButton_Auto", "下一事件", &Cheats::OnClickInjectNextMapEvent},
    {6, 1, "MapEventOpenButton_Auto", "打开事件", &Cheats::OnClickOpenCurrentMapEvent},
    {6, 2, "MapEventClearButton_Auto", "清除事件", &Cheats::OnClickClearCurrentMapEvent},
    {6, 3, "EndlessNextFloorButton_Auto", "无尽下一关", &Cheats::OnClickEndlessNextFloor},
    {6, 4, "EndlessNextFiveFloorsButton_Auto", "无尽下5关", &Cheats::OnClickEndlessNextFiveFloors},
    {8, 1, "PrintEnemyStatsButton_Auto", "打印敌人属性", &Cheats::OnClickPrintEnemyStatsTable},
    {8, 2, "PrintCharacterStatsButton_Auto", "打印属性表", &Cheats::OnClickPrintCharacterStatsTable},
    {8, 3, "PrintEnemySquadsButton_Auto", "打印敌队", &Cheats::OnClickPrintEnemySquads},
};

}  // namespace

void DebugPanel::OnCreate() {
  // Works before any control exists, because hiding returns before the status label is touched.
  SetVisible(false);
  SetEnabled(false);
}

void DebugPanel::SetVisible(bool visible) {
  Object().SetActive(visible);
  if (!visible) return;
  // Moved behind its siblings in order each time it is shown, since others may have been added
  // meanwhile.
  Object().SetAsLastSibling();
  // The label is empty until the controls are built, so showing the panel earlier just skips the
  // status.
  if (mapEventDebugStatusText_) RefreshMapEventDebugStatus();
}

void DebugPanel::EnsureCharacterStatTableUI() {
  using namespace DebugWidgets;
  constexpr float TableWidth = 1900;
  // The output box is the last widget created, so its presence means that the build is complete; a
  // repeated call adds no duplicates.
  if (characterStatsTableText_) return;
  SceneObject& root = Object();
  AddFrame(root, "作弊面板", "改动会写入真实存档；重建测试玩家会丢弃现有角色和装备。",
           [this] { SetVisible(false); });
  levelInput_ = AddInput(root, "LevelInput_Auto", CheatSlot(0, 0), "等级");
  addItemIdInput_ = AddInput(root, "AddItemIdInput_Auto", CheatSlot(2, 0), "物品ID");
  cancelCollectibleCollectionItemIdInput_ =
      AddInput(root, "CancelCollectibleCollectionItemIdInput_Auto", CheatSlot(3, 0), "收藏品ID");
  vehicleIdInput_ = AddInput(root, "VehicleIdInput_Auto", CheatSlot(4, 0), "载具ID");
  vehicleIdInput_->SetText("VH_001");
  characterIdInput_ = AddInput(root, "CharacterIdInput_Auto", CheatSlot(8, 0), "输入角色ID");
  // These buttons do nothing yet; their commands are attached in BindControls.
  for (const auto& button : CheatButtons)
    AddButton(root, button.name, CheatSlot(button.row, button.column), button.text);
  mapEventDebugStatusText_ =
      kit::AddLabel(root, "MapEventDebugStatusText_Auto", RectTransform::At(30, 762, 1020, 88),
                    "地图事件调试", {.size = 28, .align = TextAlign::Left, .wrap = true});
  characterStatsTableText_ =
      Output::Add(root, "CharacterStatsTableText_Auto", RectTransform::Fill(20, 954, 20, 20), TableWidth);
  characterStatsTableText_->SetText("输入角色ID后点击“打印属性表”。");
}

// Needs the finished controls: the lookup result is used without a check, so a table name with no
// matching child would break here.
void DebugPanel::BindControls() {
  // Binding this to the member pointer gives a callback without arguments. It holds a raw pointer
  // to the panel, which is sound as the buttons are children of the panel's own object.
  for (const auto& button : CheatButtons)
    Object().FindChild(button.name)->Get<Button>().OnClick.Always(std::bind_front(button.command, this));
}
