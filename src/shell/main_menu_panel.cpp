/*
 * Builds the camp menu's buttons and turns a press into an open screen. OnBuild lays out two wide
 * buttons, a grid of tiles read from a constant table and two corner buttons, and records each of
 * them in entries_. A press runs an Open method, which for most screens finds the panel by type
 * and opens it. The tutorial lock and the lookups by name both work on entries_, so the buttons
 * must be built before either has any effect.
 */
#include "shell/main_menu_panel.h"

#include "engine/core/text.h"
#include "engine/draw/preload_picture.h"
#include "kit/kit.h"
#include "kit/red_dot_view.h"
#include "kit/ui_manager.h"
#include "map_screens/maps_panel.h"
#include "map_screens/quest_panel.h"
#include "screens/ads/rewarded_ad_daily_reward_panel.h"
#include "screens/camp/building_collection_panel.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/crafting/reagent_crafting_panel.h"
#include "screens/crafting/tool_crafting_panel.h"
#include "screens/inventory/inventory_panel.h"
#include "screens/market/black_market_panel.h"
#include "screens/team/recruit_panel.h"
#include "screens/team/team_panel.h"
#include "screens/vehicles/vehicle_inventory_panel.h"
#include "shell/announcement.h"
#include "shell/modes/battle_mode_controller.h"
#include "shell/settings_panel.h"

namespace {

struct MenuTile {
  const char* name;
  const char* text;
  const char* icon;
  // A member pointer needs no menu object, so the table can stay constexpr; AddTile joins it with
  // a menu to form the click handler.
  void (MainMenuPanel::*open)();
  RedDotType dot = RedDotType::None;
};

// In display order.
constexpr MenuTile MenuTiles[] = {
    {"TeamButton", "队伍", "menu/menu-team", &MainMenuPanel::OpenTeam},
    {"CharacterButton", "角色", "menu/menu-character", &MainMenuPanel::OpenCharacter},
    {"RecruitButton", "招募", "menu/menu-recruit", &MainMenuPanel::OpenRecruit, RedDotType::RecruitAvailable},
    {"InventoryButton", "背包", "menu/menu-inventory", &MainMenuPanel::OpenInventory},
    {"WarehouseButton", "仓库", "menu/menu-warehouse", &MainMenuPanel::OpenWarehouse},
    {"VehicleInventoryButton", "载具", "menu/menu-vehicle", &MainMenuPanel::OpenVehicleInventory},
    {"BuildingButton", "建筑", "menu/menu-building", &MainMenuPanel::OpenBuildingCollection,
     RedDotType::BuildingUpgradeable},
    {"ReagentCraftingButton", "试剂", "menu/menu-reagent", &MainMenuPanel::OpenReagentCrafting},
    {"ToolCraftingButton", "工具", "menu/menu-tool", &MainMenuPanel::OpenToolCrafting},
    {"BlackMarketButton", "黑市", "menu/menu-black-market", &MainMenuPanel::OpenBlackMarket,
     RedDotType::BlackMarketAutoRefreshed},
    {"QuestButton", "任务", "menu/menu-quest", &MainMenuPanel::OpenQuest},
    {"RewardedAdDailyRewardButton", "每日奖励", "menu/menu-daily-reward",
     &MainMenuPanel::OpenRewardedAdDailyRewardPanel, RedDotType::RewardedAdDailyRewardAvailable},
};

constexpr Vec2 TileSize{163, 148};

// The corner places the tile in the menu, while icon, caption and dot are placed relative to the
// tile and move along with it.
Button& AddTile(MainMenuPanel& menu, const MenuTile& entry, Vec2 corner) {
  using T = RectTransform;
  // The handler copies the member pointer but holds the menu by reference, so the menu must live
  // as long as the tile, which is created under the menu's own object.
  Button& tile = kit::AddButton(
      menu.Object(), entry.name, T::AtBottom(corner.x, corner.y, TileSize.x, TileSize.y),
      {.frame = kit::Frame::Tile, .silent = true}, [&menu, open = entry.open] { (menu.*open)(); });
  // The tile's own caption goes below the icon and reuses the name "Text", so the one that came
  // with the button is removed first. The result is used unchecked: this relies on AddButton
  // making that child even without a text option.
  tile.Object().FindDescendant("Text")->Destroy();
  kit::AddPicture(tile.Object(), "Icon", T::At(40, 13, 83, 83), entry.icon);
  // Captions of more than three characters get the smaller size: "每日奖励" has four and takes 28,
  // "黑市" has two and takes 32. Counting bytes would not do, as each of these characters takes
  // three in UTF-8.
  kit::AddLabel(tile.Object(), "Text", T::At(0, 100, TileSize.x, 42), entry.text,
                {.size = CountCharacters(entry.text) > 3 ? 28.0f : 32.0f, .shadow = true});
  if (entry.dot != RedDotType::None) AddRedDot(tile.Object(), "RedDot", {TileSize.x - 32, -10}, entry.dot);
  return tile;
}

}  // namespace

void MainMenuPanel::OpenInventory() { OpenPanelInstance(FindPanel<InventoryPanel>()); }
void MainMenuPanel::OpenBuildingCollection() { OpenPanelInstance(FindPanel<BuildingCollectionPanel>()); }
void MainMenuPanel::OpenBlackMarket() { OpenPanelInstance(FindPanel<BlackMarketPanel>()); }
void MainMenuPanel::OpenQuest() { OpenPanelInstance(FindPanel<QuestPanel>()); }
void MainMenuPanel::OpenTeam() { OpenPanelInstance(FindPanel<TeamPanel>()); }
void MainMenuPanel::OpenCharacter() { OpenPanelInstance(FindPanel<CharacterAttributePanel>()); }
void MainMenuPanel::OpenRecruit() { OpenPanelInstance(FindPanel<RecruitPanel>()); }
void MainMenuPanel::OpenVehicleInventory() { OpenPanelInstance(FindPanel<VehicleInventoryPanel>()); }
void MainMenuPanel::OpenReagentCrafting() { OpenPanelInstance(FindPanel<ReagentCraftingPanel>()); }
void MainMenuPanel::OpenToolCrafting() { OpenPanelInstance(FindPanel<ToolCraftingPanel>()); }
void MainMenuPanel::OpenRewardedAdDailyRewardPanel() {
  OpenPanelInstance(FindPanel<RewardedAdDailyRewardPanel>());
}
void MainMenuPanel::OpenSettings() { OpenPanelInstance(FindPanel<SettingsPanel>()); }
// Goes through the controller instead of opening a panel here, because the controller's entry code
// chooses between the entry dialog and its lock.
void MainMenuPanel::OpenEndlessMode() { BattleModeController::Require().OpenEndlessModePanel(); }
void MainMenuPanel::OpenAnnouncement() { ShowAnnouncement(); }
void MainMenuPanel::CloseInventory() { UIManager::Require().Close<InventoryPanel>(); }
void MainMenuPanel::CloseReagentCrafting() { UIManager::Require().Close<ReagentCraftingPanel>(); }
void MainMenuPanel::CloseToolCrafting() { UIManager::Require().Close<ToolCraftingPanel>(); }
void MainMenuPanel::CloseCharacter() { UIManager::Require().Close<CharacterAttributePanel>(); }
void MainMenuPanel::EnterMapById(const std::string& mapId) {
  BattleModeController::Require().EnterMap(mapId);
}

void MainMenuPanel::OpenMaps() { OpenPanelInstance(FindPanel<MapsPanel>()); }

// Each button made here or in the helpers must end up in entries_. One left out could not be found
// by name and would stay clickable while the tutorial locks the rest.
void MainMenuPanel::OnBuild() {
  kit::AddFrame(Object(), "Ground", RectTransform::AtBottom(-6, 1394, 1092, 580), kit::Frame::Panel);
  entries_.push_back({kit::AddButton(
      Object(), "MapsButton", RectTransform::AtBottom(20, 1412, 620, 136),
      {.text = "探索", .size = 64, .scale = 1.5f, .sign = "menu/menu-maps", .signSize = 116, .silent = true},
      [this] { OpenMaps(); })});
  entries_.push_back(
      {kit::AddButton(Object(), "EndlessModeButton", RectTransform::AtBottom(656, 1412, 404, 136),
                      {.text = "无限",
                       .size = 52,
                       .frame = kit::Frame::ButtonBlue,
                       .scale = 1.5f,
                       .sign = "menu/menu-endless",
                       .signSize = 96,
                       .silent = true},
                      [this] { OpenEndlessMode(); })});
  BuildTiles();
  AddCornerButton("AnnouncementButton", "公告", "menu/menu-announcement", 144,
                  &MainMenuPanel::OpenAnnouncement);
  AddCornerButton("SettingsButton", "设置", "menu/menu-settings", 24, &MainMenuPanel::OpenSettings);
}

// Fills the grid row by row. Index 7, the reagent tile, gives column 1 and row 1, so its corner is
// (21 + 175, 1568 + 160) = (196, 1728). With tiles of 163 by 148, the step leaves a gap of 12 both
// ways.
void MainMenuPanel::BuildTiles() {
  constexpr size_t Columns = 6;
  constexpr Vec2 First{21, 1568}, Step{175, 160};
  // Twelve entries fill both rows exactly. A thirteenth would start at 1568 + 2 * 160 = 1888 and
  // end at 2036, beyond the ground frame's end at 1394 + 580 = 1974.
  static_assert(std::size(MenuTiles) <= 2 * Columns, "A third row would lie below the screen.");
  for (size_t i = 0; i < std::size(MenuTiles); ++i)
    entries_.push_back(
        {AddTile(*this, MenuTiles[i], First + Step * Vec2{float(i % Columns), float(i / Columns)})});
}

// The right argument is the distance from the panel's right edge. Settings at 24 is 108 wide and
// so reaches 132; the announcement button at 144 leaves a gap of 12. Changing the width means
// changing these distances too.
void MainMenuPanel::AddCornerButton(const char* name, const char* text, const char* icon, float right,
                                    void (MainMenuPanel::*open)()) {
  const RectTransform::Options place = RectTransform::Anchored({1, 1}, {1, 1}, {-right, -20}, {108, 116});
  Button& button = kit::AddButton(Object(), name, place, {.frame = kit::Frame::Tile, .silent = true},
                                  [this, open] { (this->*open)(); });
  button.Object().FindDescendant("Text")->Destroy();
  kit::AddPicture(button.Object(), "Icon", RectTransform::At(24, 9, 60, 60), icon);
  kit::AddLabel(button.Object(), "Text", RectTransform::At(0, 70, 108, 38), text, {.size = 26});
  entries_.push_back({button});
}

// Preloading is requested on each opening, after the base class has handled its part.
void MainMenuPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  PreloadScreens();
}

void MainMenuPanel::PreloadScreens() {
  for (const char* scene : {"scenes/scene-shaft", "scenes/scene-cabinet", "scenes/scene-market",
                            "scenes/scene-workshop", "scenes/scene-land"})
    PreloadPicture(scene);
  PreloadPicture("scenes/scene-dusk-wide", 1024);
  kit::PreloadBackground();
}

// An unknown name gives null, and so does any name before OnBuild has filled entries_.
Button* MainMenuPanel::Find(const char* name) const {
  for (const Entry& entry : entries_)
    if (entry.button && entry.button->Object().Name() == name) return entry.button.Get();
  return nullptr;
}

RectTransform* MainMenuPanel::FindRect(const char* name) const {
  Button* button = Find(name);
  return button ? &RectOf(button->Object()) : nullptr;
}

void MainMenuPanel::SetTutorialEntryMode(TutorialEntryMode mode) {
  // Repeating the current mode changes nothing, so a button whose state was altered in the
  // meantime is not reset.
  if (mode == tutorialEntryMode_) return;
  // The snapshot and the lock both walk entries_; on an unbuilt menu they would touch nothing, and
  // the buttons built later would come up unlocked.
  EnsureBuilt();
  // The snapshot is taken only when leaving None. On a switch from TeamOnly to MapsOnly the
  // buttons are already locked, and recording them again would make the lock permanent once None
  // returns.
  if (tutorialEntryMode_ == TutorialEntryMode::None)
    for (Entry& entry : entries_) entry.wasInteractable = entry.button->Interactable();
  tutorialEntryMode_ = mode;
  ApplyTutorialEntryState();
}

// Computes each button's state from the snapshot, not from its present state, so modes can follow
// one another in any order. With None no condition applies and the snapshot is restored as it was.
void MainMenuPanel::ApplyTutorialEntryState() {
  Button *team = Find("TeamButton"), *recruit = Find("RecruitButton"), *maps = Find("MapsButton");
  for (Entry& entry : entries_) {
    bool open = entry.wasInteractable;
    if (tutorialEntryMode_ == TutorialEntryMode::RecruitOnly) open = open && entry.button == recruit;
    if (tutorialEntryMode_ == TutorialEntryMode::TeamOnly) open = open && entry.button == team;
    // Does not consult the snapshot, unlike the two modes above: the maps button is enabled here
    // even if it was disabled before the lock.
    if (tutorialEntryMode_ == TutorialEntryMode::MapsOnly) open = entry.button == maps;
    entry.button->SetInteractable(open);
  }
}
