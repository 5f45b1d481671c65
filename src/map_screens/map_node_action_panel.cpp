/*
 * Fills a bar at the bottom of the map with a grid of buttons for a node's actions and reports
 * clicks to the handler given to Show. Show builds the bar on first use, then replaces the handler
 * and the buttons, fits the height and slides the bar in if it was hidden. The controller and the
 * team handler may be set before or after that: they are stored at once and applied as soon as the
 * bar exists. RefreshInteractivity derives what can be clicked from the controller's pause state.
 */
#include "map_screens/map_node_action_panel.h"

#include <algorithm>

#include "engine/anim/motion.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/sound/ui_audio.h"
#include "map/map_controller.h"

namespace {

constexpr int Columns = 4;
constexpr float BarBottom = 28;
// 256 by 236 with the gap of 12. Four columns take 4 * 256 - 12 = 1012, just the bar's width of
// 1056 less 22 on each side.
constexpr Vec2 Step = MapNodeActionButton::Size + Vec2{12, 12};

struct ActionLook {
  MapNodeActionType type;
  const char* defaultText;  // as definitions write it; `label` is shown instead
  const char *label, *picture;
};
// A type without a row here falls back to its NameOf text and the default picture.
constexpr ActionLook ActionLooks[] = {
    {MapNodeActionType::Search, "Search", "搜索", "nodes/action-search"},
    {MapNodeActionType::KnownEnemy, "Known Enemy", "敌人", "nodes/action-enemy"},
    {MapNodeActionType::RandomEvent, "Random Event", "事件", "nodes/action-event"},
    {MapNodeActionType::Evacuate, "Evacuate", "撤离", "nodes/action-evac"},
    {MapNodeActionType::Quest, "Quest", "委托", "nodes/action-quest"},
    {MapNodeActionType::BeastTrap, "Beast Trap", "捕兽点", "nodes/action-trap-ground"},
};

const ActionLook* FindActionLook(MapNodeActionType type) {
  const ActionLook* look = std::ranges::find(ActionLooks, type, &ActionLook::type);
  // The search gives the end of the table for an unknown type; callers get null instead.
  return look == std::end(ActionLooks) ? nullptr : look;
}

}  // namespace

// One action.

void MapNodeActionButton::Bind(const std::string& text, bool interactable, Picture background,
                               std::function<void()> onClick) {
  // Has to be compared before the picture is moved into the image below.
  const bool isSpent =
      background == Picture("nodes/action-searched") || background == Picture("nodes/action-loot-opened");
  Object().Add<Image>(Image::Options{.picture = std::move(background)});
  kit::AddLabel(Object(), "Text", RectTransform::At(8, 163, 228, 54), text,
                {.size = CountCharacters(text) < 6 ? 32.0f : 28.0f,
                 .color = isSpent ? kit::colors::Quiet : kit::colors::Text,
                 .shadow = true,
                 .minSize = 26});
  // SetInteractable fetches both the image and the button, so both must have been added before the
  // call at the end.
  Object().Add<Button>(Button::Options{.offAlpha = 0.5f}).OnClick.Always([clicked = std::move(onClick)] {
    UIAudio::PlayClick();
    if (clicked) clicked();
  });
  SetInteractable(interactable);
}

void MapNodeActionButton::SetInteractable(bool interactable) {
  // White leaves the picture's colours as they are; the grey darkens it.
  Get<Image>().SetColor(interactable ? Color::White : Color::Hex(0x808080));
  Get<Button>().SetInteractable(interactable);
}

// The bar.

void MapNodeActionPanel::BuildBar() {
  // The bar is built once, and later calls keep it with its buttons.
  if (bar_) return;
  // Anchored at the bottom, so more rows grow it upward.
  SceneObject& bar = kit::AddFrame(Object(), "Bar",
                                   RectTransform::Anchored({0.5f, 0}, {0.5f, 0}, {0, BarBottom}, {1056, 380}),
                                   kit::Frame::Panel)
                         .Object();
  bar_ = bar;
  const auto steel = [](const char* text, Picture sign) {
    return kit::ButtonLook{
        .text = text, .frame = kit::Frame::ButtonSteel, .sign = std::move(sign), .signSize = 68};
  };
  teamButton_ = kit::AddButton(bar, "TeamButton", RectTransform::At(22, 24, 236, 92),
                               steel("队伍", "menu/menu-team"), [this] {
                                 // The handler is looked up at the click, so one set after the bar
                                 // was built works too.
                                 if (teamClickHandler_) teamClickHandler_();
                               });
  kit::ButtonLook pause = steel("暂停", {});
  pause.isSwitch = true;
  pauseButton_ = kit::AddButton(bar, "PauseButton", RectTransform::At(722, 24, 208, 92), pause, [this] {
    if (mapController_) mapController_->ToggleMapPaused();
  });
  closeButton_ = kit::AddCloseButton(bar, RectTransform::At(942, 24, 92, 92), [this] {
    UIAudio::PlayClosePanel();
    Hide();
  });
  buttonRoot_ = AddRect(bar, "Actions", RectTransform::Fill(22, 132, 22, 24));
  // Starts hidden, so the first Show finds it inactive and plays the slide.
  bar.SetActive(false);
}

void MapNodeActionPanel::Show(const MapNodeActionList& actionConfigs,
                              std::function<void(const MapNodeActionConfig&)> onActionClicked) {
  // Must come first, because RebuildButtons uses the bar and the button root without checking
  // them.
  BuildBar();
  actionClickHandler_ = std::move(onActionClicked);
  RebuildButtons(actionConfigs);
  // Also applies the team handler and the pause state, which may have been set before the bar
  // existed.
  SetButtonsVisible(true);
  // Only a hidden bar slides in; a visible one just changes its contents. The start depends on the
  // height RebuildButtons has set: one row is 380 high, so it rises from -380 to 28.
  if (!bar_->ActiveSelf()) {
    RectTransform& rect = RectOf(*bar_);
    rect.SetPosition({0, -rect.Size().y});
    Motions::MoveAnchored(rect, {0, BarBottom}, 0.2f).With(Ease::OutCubic).Real();
  }
  bar_->SetActive(true);
}

void MapNodeActionPanel::Hide() {
  if (bar_) bar_->SetActive(false);
}

void MapNodeActionPanel::RebuildButtons(const MapNodeActionList& actionConfigs) {
  buttonRoot_->DestroyChildren();
  // The entries refer to the buttons just destroyed, so they go together.
  entries_.clear();
  if (actionConfigs.empty())
    Log::Warning("MapNodeActionPanel", "RebuildButtons produced 0 buttons: actionConfigs is empty.");
  // Rounds up to whole rows: 4 actions need 1 and 5 need 2. An empty list still keeps the height
  // of one row.
  const int count = int(actionConfigs.size()), rows = std::max((count + Columns - 1) / Columns, 1);
  // The 144 is 132 above the grid and 24 below it, less the gap of 12 that Step counts after the
  // last row. Two rows give 616.
  RectOf(*bar_).SetSize({1056, 144 + Step.y * float(rows)});
  for (int i = 0; i < count; ++i) {
    const MapNodeActionConfig& action = actionConfigs[size_t(i)];
    // Integer division gives the row: the sixth action, i = 5, lands in column 1 of row 1, at 256,
    // 236.
    const Vec2 corner = Step * Vec2{float(i % Columns), float(i / Columns)};
    auto& button = AddRect(*buttonRoot_, "Action_" + NameOf(action.actionType),
                           RectTransform::At(corner.x, corner.y, MapNodeActionButton::Size.x,
                                             MapNodeActionButton::Size.y))
                       .Add<MapNodeActionButton>();
    button.Bind(GetActionDisplayLabel(action), action.enabledByDefault, GetButtonSprite(action),
                [this, action] {
                  // Runs a copy, because a handler that calls Show would replace the stored
                  // function while it is still running.
                  if (const auto handler = actionClickHandler_) handler(action);
                });
    // Only a beast trap that was opened once gets this. A finished search or loot is told apart by
    // its picture and quieter label.
    const bool isUsedTrap = action.actionType == MapNodeActionType::BeastTrap && action.openedOnce;
    if (isUsedTrap) kit::RunWhileGrey(button.Get<Button>());
    // The action is kept with its button, since later refreshes need enabledByDefault and
    // GetActionButtonRect compares its type and texts.
    entries_.push_back({button, action});
  }
}

void MapNodeActionPanel::SetButtonsVisible(bool visible) {
  if (!bar_) return;
  // Hides the action grid and the team button only; the bar itself stays, with its pause and close
  // buttons.
  buttonRoot_->SetActive(visible);
  teamButton_->Object().SetActive(visible && teamClickHandler_);
  RefreshInteractivity();
}

void MapNodeActionPanel::SetTeamButtonHandler(std::function<void()> onTeamClicked) {
  teamClickHandler_ = std::move(onTeamClicked);
  if (!bar_) return;
  teamButton_->Object().SetActive(bool(teamClickHandler_));
  RefreshInteractivity();
}

void MapNodeActionPanel::BindMapController(MapController* controller) {
  mapController_ = controller;
  // Both are emptied first, so that passing null leaves no subscription to the previous
  // controller.
  pauseChanged_ = {};
  mapChanged_ = {};
  if (controller) {
    pauseChanged_ = controller->OnMapPauseChanged.Subscribe([this](bool) { RefreshInteractivity(); });
    mapChanged_ = controller->OnMapChanged.Subscribe([this](const std::string&) { RefreshInteractivity(); });
  }
  RefreshInteractivity();
}

// Without a controller the map counts as running.
bool MapNodeActionPanel::IsMapPaused() const { return mapController_ && mapController_->IsMapPaused(); }

void MapNodeActionPanel::RefreshInteractivity() {
  if (!bar_) return;
  const bool paused = IsMapPaused();
  // Resuming doesn't enable everything: an action that is off by default stays off.
  for (const Entry& entry : entries_)
    if (entry.button) entry.button->SetInteractable(!paused && entry.action.enabledByDefault);
  // The pause button is left out, because it is the way to resume.
  teamButton_->SetInteractable(!paused);
  closeButton_->SetInteractable(!paused);
  RefreshPauseButton();
}

void MapNodeActionPanel::RefreshPauseButton() {
  const bool canPause =
      mapController_ && mapController_->IsBuilt() && !mapController_->IsResolvingMapResult();
  pauseButton_->Object().SetActive(canPause);
  kit::SetButtonText(*pauseButton_, IsMapPaused() ? "恢复" : "暂停");
}

RectTransform* MapNodeActionPanel::GetActionButtonRect(MapNodeActionType type, std::string_view payload,
                                                       std::string_view buttonText) const {
  // The first match wins. Texts are compared exactly with those in the action, not with the label
  // on the button, so a search is found by "Search" and not by its translation.
  for (const auto& [button, action] : entries_)
    if (button && action.actionType == type && (IsBlank(payload) || action.payload == payload) &&
        (IsBlank(buttonText) || action.buttonText == buttonText))
      return &RectOf(button->Object());
  return nullptr;
}

RectTransform* MapNodeActionPanel::GetTeamButtonRect() const { return kit::ShownRectOrNull(teamButton_); }

// Labels and pictures.

std::string MapNodeActionPanel::GetActionDisplayLabel(const MapNodeActionConfig& action) {
  // Trimmed for the comparisons only: " Known Enemy " still gets its translated label, while a
  // text that matches nothing is returned with its spaces.
  const std::string text = Trim(action.buttonText);
  if (text.empty()) return GetActionTypeDisplayName(action.actionType);
  if (text == MapNodeActionConfig::EncounterLootText) return "战利品";
  // Compares the text alone, so a default text is translated whatever the action's type.
  for (const ActionLook& look : ActionLooks)
    if (text == look.defaultText) return look.label;
  return action.buttonText;
}

std::string MapNodeActionPanel::GetActionTypeDisplayName(MapNodeActionType type) {
  const ActionLook* look = FindActionLook(type);
  return look ? look->label : NameOf(type);
}

Picture MapNodeActionPanel::GetButtonSprite(const MapNodeActionConfig& action) {
  // Loot is a search as well, so it must be tested before the plain search. In the same way the
  // water trap comes before the table, whose row for traps has the ground picture.
  if (IsSearchLootAction(action)) return action.openedOnce ? "nodes/action-loot-opened" : "nodes/action-loot";
  if (action.actionType == MapNodeActionType::Search && action.openedOnce) return "nodes/action-searched";
  if (IsWaterBeastTrapAction(action)) return "nodes/action-trap-water";
  const ActionLook* look = FindActionLook(action.actionType);
  return look ? look->picture : "nodes/action-default";
}

bool MapNodeActionPanel::IsSearchLootAction(const MapNodeActionConfig& action) {
  return action.actionType == MapNodeActionType::Search &&
         Trim(action.buttonText) == MapNodeActionConfig::EncounterLootText;
}

bool MapNodeActionPanel::IsWaterBeastTrapAction(const MapNodeActionConfig& action) {
  if (action.actionType != MapNodeActionType::BeastTrap) return false;
  MapBeastTrapHabitat habitat;
  // The habitat is read only after it has been parsed. A payload that can't be parsed counts as
  // not water and leads to the ground picture.
  return TryParseBeastTrapHabitat(action.payload, habitat) && habitat == MapBeastTrapHabitat::Water;
}
