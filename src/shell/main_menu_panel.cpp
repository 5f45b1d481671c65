#include "shell/main_menu_panel.h"

#include "engine/core/text.h"
#include "map_screens/maps_panel.h"
#include "screens/inventory/inventory_panel.h"
#include "screens/recruit_panel.h"
#include "screens/team_panel.h"
#include "shell/kit/kit.h"
#include "shell/ui_manager.h"

namespace {

// Opens the one panel of a class, when the scene has it.
template <class T>
struct Screen {
  static T* Panel() {
    return UIManager::HasInstance() ? UIManager::Instance()->Registry().TryGet<T>() : nullptr;
  }
  static bool Exists() { return Panel() != nullptr; }
  static void Open() { OpenPanelInstance(Panel()); }
};

struct Entrance {
  const char* name;
  const char* text;
  const char* icon;
  bool (*exists)();
  void (*open)();
};

template <class T>
Entrance To(const char* name, const char* text, const char* icon) {
  return {name, text, icon, &Screen<T>::Exists, &Screen<T>::Open};
}

// In the order in which they stand, six in a row.
const std::vector<Entrance>& Tiles() {
  static const std::vector<Entrance> tiles{
      To<TeamPanel>("TeamButton", "队伍", "menu/menu-team"),
      To<RecruitPanel>("RecruitButton", "招募", "menu/menu-recruit"),
      To<InventoryPanel>("InventoryButton", "背包", "menu/menu-inventory"),
      To<InventoryPanel>("WarehouseButton", "仓库", "menu/menu-warehouse"),
  };
  return tiles;
}

// On a dark tile: the icon over the name.
Button& AddTile(SceneObject& parent, const Entrance& entrance, const RectTransform::Options& place, Vec2 icon,
                float iconTop, float nameTop, float textSize) {
  Button& tile = kit::AddButton(parent, entrance.name, place, {.frame = kit::Frame::Tile}, entrance.open);
  tile.Object().FindDescendant("Text")->Destroy();
  kit::AddPicture(tile.Object(), "Icon",
                  RectTransform::At((place.size.x - icon.x) / 2, iconTop, icon.x, icon.y), entrance.icon);
  kit::AddLabel(tile.Object(), "Text", RectTransform::At(0, nameTop, place.size.x, 42), entrance.text,
                {.size = CountCharacters(entrance.text) > 3 ? 28.0f : textSize, .shadow = true});
  return tile;
}

}  // namespace

void MainMenuPanel::OnBuild() {
  kit::AddFrame(Object(), "Ground", RectTransform::AtBottom(-6, 1394, 1092, 580), kit::Frame::Panel);
  if (Screen<MapsPanel>::Exists())
    entries_.push_back({kit::AddButton(
        Object(), "MapsButton", RectTransform::AtBottom(20, 1412, 1040, 136),
        {.text = "探索", .size = 64, .scale = 1.5f, .sign = "menu/menu-maps", .signSize = 116},
        &Screen<MapsPanel>::Open)});

  int place = 0;
  for (const Entrance& entrance : Tiles()) {
    if (!entrance.exists()) continue;
    float x = 21 + 175 * float(place % 6), y = 1568 + 160 * float(place / 6);
    entries_.push_back(
        {AddTile(Object(), entrance, RectTransform::AtBottom(x, y, 163, 148), {83, 83}, 13, 100, 32)});
    ++place;
  }
}

Button* MainMenuPanel::Find(const char* name) const {
  for (const Entry& entry : entries_)
    if (entry.button && entry.button->Object().Name() == name) return entry.button.Get();
  return nullptr;
}

RectTransform* MainMenuPanel::GetRecruitEntryButtonRect() const {
  Button* button = Find("RecruitButton");
  if (!button) button = Find("TeamButton");
  return button ? &RectOf(button->Object()) : nullptr;
}

RectTransform* MainMenuPanel::GetMapsButtonRect() const {
  Button* button = Find("MapsButton");
  return button ? &RectOf(button->Object()) : nullptr;
}

void MainMenuPanel::SetTutorialEntryMode(TutorialEntryMode mode) {
  EnsureBuilt();
  if (mode != tutorialEntryMode_ && tutorialEntryMode_ == TutorialEntryMode::None)
    for (Entry& entry : entries_) entry.wasInteractable = entry.button->Interactable();
  tutorialEntryMode_ = mode;
  ApplyTutorialEntryState();
}

void MainMenuPanel::ApplyTutorialEntryState() {
  Button* recruit = Find("RecruitButton");
  if (!recruit) recruit = Find("TeamButton");
  Button* maps = Find("MapsButton");
  for (Entry& entry : entries_) {
    bool open = entry.wasInteractable;
    if (tutorialEntryMode_ == TutorialEntryMode::TeamOnly) open = open && entry.button == recruit;
    if (tutorialEntryMode_ == TutorialEntryMode::MapsOnly) open = entry.button == maps;
    entry.button->SetInteractable(open);
  }
}
