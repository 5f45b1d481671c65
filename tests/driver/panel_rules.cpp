/*
 * Compares the panels that are active in the scene with a table that says in which modes each may
 * be open and which others it may cover. Check reads the current mode once, then walks through the
 * layers and tests each panel that isn't sliding out against its own row and against the panels
 * accepted before it. What remains goes to CheckMap, which compares the map's state with the mode
 * and the open panels. Nothing is remembered between calls, so each answer describes the scene as
 * it stands. The first broken rule ends the check, and its text is the result.
 */
#include "driver/panel_rules.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/ui/pointer.h"
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map_screens/map_node_action_panel.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

// One bit for each mode, so that a row can permit several: InCamp | OnMap is 3, and a battle (4)
// shares no bit with it.
enum ModeBits { InCamp = 1, OnMap = 2, InBattle = 4, InEndless = 8, InAnyMode = 15 };

enum class PanelKind {
  Fixture,  // may be open with any other panel
  Window,   // excludes every other Window and Screen, except those it lies `over`
  Screen,   // a Window that no tap passes, anywhere on the display
};

struct PanelRule {
  std::string_view className;
  int modes;
  PanelKind kind;
  std::string_view over = {};  // class names, separated by blanks; "*" for all
};

// `over` isn't followed from row to row. EquipUpgradePanel may lie over CharacterAttributePanel,
// which may lie over TeamPanel, yet it must name TeamPanel too, because with all three open each
// pair is tested by itself.
constexpr PanelRule PanelTable[] = {
    {"NotificationPanel", InAnyMode, PanelKind::Fixture},
    {"TutorialOverlayPanel", InAnyMode, PanelKind::Fixture},
    {"TutorialMapHintPanel", InAnyMode, PanelKind::Fixture},
    {"DebugBattlePreviewPanel", InAnyMode, PanelKind::Screen, "*"},
    {"ItemDescPanel", InCamp | OnMap | InEndless, PanelKind::Fixture},
    {"BattleResultPanel", InAnyMode, PanelKind::Window, "*"},

    {"MainMenuPanel", InCamp, PanelKind::Fixture},
    {"ResourcePanel", InCamp, PanelKind::Fixture},
    {"BlackMarketPanel", InCamp, PanelKind::Screen},
    {"BuildingCollectionPanel", InCamp, PanelKind::Screen},
    {"InventoryPanel", InCamp, PanelKind::Screen},
    {"MapsPanel", InCamp, PanelKind::Screen},
    {"MapDescPanel", InCamp, PanelKind::Window, "MapsPanel"},
    {"QuestPanel", InCamp, PanelKind::Screen},
    {"ReagentCraftingPanel", InCamp, PanelKind::Screen},
    {"RecruitPanel", InCamp, PanelKind::Screen, "TeamPanel"},
    {"RewardedAdDailyRewardPanel", InCamp, PanelKind::Screen},
    {"SettingsPanel", InCamp, PanelKind::Screen},
    {"TeamPanel", InCamp, PanelKind::Screen},
    {"ToolCraftingPanel", InCamp, PanelKind::Screen},
    {"VehicleInventoryPanel", InCamp, PanelKind::Screen, "CharacterAttributePanel TeamPanel"},
    {"WidgetGallery", InCamp, PanelKind::Screen},

    {"CharacterAttributePanel", InCamp | OnMap | InEndless, PanelKind::Screen, "TeamPanel"},
    {"EquipUpgradePanel", InCamp | OnMap | InEndless, PanelKind::Screen,
     "CharacterAttributePanel TeamPanel InventoryPanel MapNodeSearchLootPanel"},
    {"MapEnemyPreviewPanel", OnMap | InEndless, PanelKind::Screen},
    {"MapBeastTrapPanel", OnMap, PanelKind::Screen},
    {"MapEventPanel", OnMap, PanelKind::Screen},
    {"MapNodeSearchLootPanel", OnMap | InEndless, PanelKind::Screen},

    {"EndlessModePanel", InEndless, PanelKind::Fixture},

    {"BattleHUDPanel", InBattle, PanelKind::Fixture},
    {"BattleStartPromptPanel", InBattle, PanelKind::Fixture},
};

// Null if the table has no such row. Otherwise the pointer leads into the constant table, so
// callers may keep it.
const PanelRule* RuleOf(std::string_view className) {
  const auto rule = std::ranges::find(PanelTable, className, &PanelRule::className);
  return rule == std::end(PanelTable) ? nullptr : rule;
}

// Compares whole names, so a class whose name is merely part of a listed one doesn't match. The
// "*" works only as the entire text, not as one name among others.
bool LiesOver(const PanelRule& upper, const PanelRule& lower) {
  return upper.over == "*" || std::ranges::count(Split(upper.over, ' '), lower.className) > 0;
}

// Permission in one direction is enough, since the order in which two panels are met says nothing
// about which was meant to lie on top.
bool ExcludeEachOther(const PanelRule& a, const PanelRule& b) {
  return a.kind != PanelKind::Fixture && b.kind != PanelKind::Fixture && !LiesOver(a, b) && !LiesOver(b, a);
}

// Every panel is a direct child of its layer's root, and its object is named after its class.
std::vector<const UIPanel*> ActivePanels() {
  std::vector<const UIPanel*> panels;
  for (UILayer layer : {UILayer::Base, UILayer::Popup, UILayer::Overlay}) {
    const SceneObject& root = *UIManager::Require().GetLayerRoot(layer);
    for (int i = 0; i < root.ChildCount(); ++i)
      if (root.Child(i).ActiveSelf())
        if (const auto* panel = root.Child(i).Find<UIPanel>()) panels.push_back(panel);
  }
  return panels;
}

// Panels of other types have no slide, so they count as open until they are inactive.
bool IsSlidingOut(const UIPanel& panel) {
  const auto* sliding = dynamic_cast<const SlideAnimatedPanel*>(&panel);
  return sliding && sliding->IsClosing();
}

// Gives exactly one bit. A battle is asked for first, so it decides the mode even if another
// question would also be answered with yes.
std::pair<int, const char*> CurrentMode() {
  const BattleModeController& modes = BattleModeController::Require();
  if (modes.IsInBattleMode()) return {InBattle, "in a battle"};
  if (modes.IsInMapMode()) return {OnMap, "on a map"};
  if (modes.IsInEndlessMode()) return {InEndless, "in an endless run"};
  return {InCamp, "in the camp"};
}

// Tries two opposite corners of the display. During a slide, the panel's tap catcher must be there.
bool CatchesEveryTap(const UIPanel& panel) {
  // On a display of 1080 x 1920, odd frames test (2, 2) and even ones (1078, 1918). A gap at one
  // corner can therefore go unnoticed for a frame, and a single call doesn't prove that both are
  // covered.
  const Vec2Int size = App::ScreenSize();
  const auto isOwn = [&](const SceneObject* hit) { return hit->IsChildOf(panel.Object()); };
  // One corner a frame: this search is the largest share of the monkey's time.
  const Vec2 corner = Clock::Frame() % 2 ? Vec2{2, 2} : Vec2{float(size.x - 2), float(size.y - 2)};
  // The panel's own catcher may be anywhere among the hits, not just on top, because a permitted
  // panel may lie over it.
  return std::ranges::any_of(Pointer::HitsAt(corner), isOwn);
}

std::string CheckMap(const std::vector<const PanelRule*>& open) {
  const BattleModeController& modes = BattleModeController::Require();
  const MapController& map = *modes.mapController;
  const SceneObject* bar = MapNodeActionPanel::Require().Object().FindDescendant("Bar");
  // The bar is looked up apart from the table because it is a part inside a panel, and the table
  // knows only whole panels.
  if (bar && bar->ActiveInTree() && !(CurrentMode().first & (OnMap | InEndless)))
    return fmt::format("the map's action bar is shown {}", CurrentMode().second);
  if (modes.IsInBattleMode() && map.IsMoving()) return "the party walks during a battle";
  // Asks IsOpen and not `open`, so a result that is still sliding out counts as shown.
  if (map.IsResolvingMapResult() && !PanelRules::IsOpen("BattleResultPanel"))
    return "the map is finished, but no result is shown";
  for (const PanelRule* rule : open)
    if (map.IsMapPaused() && rule->kind == PanelKind::Screen)
      return fmt::format("the map is paused behind {}", rule->className);
  return "";
}

}  // namespace

std::vector<std::string> PanelRules::AllPanels() {
  std::vector<std::string> names;
  for (const PanelRule& rule : PanelTable) names.emplace_back(rule.className);
  return names;
}

std::vector<std::string> PanelRules::OpenPanels() {
  std::vector<std::string> names;
  for (const UIPanel* panel : ActivePanels())
    if (!IsSlidingOut(*panel)) names.push_back(panel->Object().Name());
  return names;
}

bool PanelRules::IsOpen(std::string_view className) {
  return std::ranges::any_of(ActivePanels(),
                             [&](const UIPanel* panel) { return panel->Object().Name() == className; });
}

// Must see every open panel in one call: each is compared with those already in `open`, which
// covers every pair once.
std::string PanelRules::Check() {
  const auto [mode, where] = CurrentMode();
  std::vector<const PanelRule*> open;
  for (const UIPanel* panel : ActivePanels()) {
    // A panel on its way out may overlap with its successor for some frames, so it is spared all
    // rules, including the one about modes.
    if (IsSlidingOut(*panel)) continue;
    const std::string& name = panel->Object().Name();
    const PanelRule* rule = RuleOf(name);
    // A missing row is a fault in itself. Otherwise a new panel would go unchecked without anyone
    // noticing.
    if (!rule) return name + " has no row in tests/driver/panel_rules.cpp";
    if (!(rule->modes & mode)) return fmt::format("{} is open {}", name, where);
    for (const PanelRule* other : open)
      if (ExcludeEachOther(*rule, *other))
        return fmt::format("{} and {} are open together", other->className, name);
    if (rule->kind == PanelKind::Screen && !CatchesEveryTap(*panel)) return "taps pass beside " + name;
    open.push_back(rule);
  }
  return CheckMap(open);
}
