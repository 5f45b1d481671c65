/*
 * Puts the developer tools into the scene. The screenshot component is added in every build; the
 * widget gallery, the overlay with the launcher buttons and the two panels follow only in a
 * developer build. Each panel gets its data at once but builds its controls on the first tap of
 * its launcher.
 */
#include "devtools/devtools_scene.h"

#include "devtools/cheats/debug_panel.h"
#include "devtools/sandbox/battle_debug_panel.h"
#include "devtools/screenshot_capture.h"
#include "devtools/widget_gallery.h"
#include "engine/core/app.h"
#include "engine/ui/canvas.h"
#include "kit/ui_manager.h"
#include "map/events/map_event_definition.h"

namespace {

constexpr int LauncherOrder = 90;  // above the panels, below the login page

// Filters a local list, so the shared definitions stay whole. The test is for a capital E: "E001"
// stays, "e001" goes.
DebugCharacters::TemplateList TestEnemies() {
  DebugCharacters::TemplateList enemies = Definitions::All<CharacterStatTemplateSO>();
  std::erase_if(enemies, [](const auto* person) { return !person->characterID.starts_with('E'); });
  return enemies;
}

// Adds a dormant panel and the button that toggles it. The first tap builds and binds its controls.
template <class Panel>
Panel& AddDeveloperPanel(UIManager& panels, const kit::Place& place, SceneObject& launchers, float x,
                         const char* text, void (Panel::*ensureUi)()) {
  const std::string name = Log::NameOf(typeid(Panel));
  Panel& panel = AddRect(*panels.GetLayerRoot(UILayer::Popup), name, place).template Add<Panel>();
  panel.sourceEnemySOList = TestEnemies();
  kit::AddButton(launchers, name + "Button", RectTransform::At(x, 8, 88, 88),
                 {.text = text, .size = 26, .frame = kit::Frame::ButtonSteel},
                 [panel = Ref(&panel), ensureUi, bound = false]() mutable {
                   // The panel is toggled before its controls are built, so on the first tap
                   // EnsureUi already runs on a visible panel.
                   panel->SetVisible(!panel->IsVisible());
                   // Each button's handler keeps its own flag. The exchange returns false once, so
                   // building and binding happen on the first tap and later taps only toggle.
                   if (std::exchange(bound, true)) return;
                   (panel.Get()->*ensureUi)();
                   panel->BindControls();
                 });
  return panel;
}

}  // namespace

void BuildDevTools(SceneObject& root, UIManager& panels, SceneObject& camp) {
  root.AddChild("ScreenshotCapture").Add<ScreenshotCapture>();
  if (!App::DeveloperBuild()) return;
  BuildWidgetGallery(panels, camp);
  SceneObject& launchers = AddOverlayCanvas(root, "DeveloperButtons", LauncherOrder);
  launchers.Add<CanvasGroup>({.alpha = 0.75f});
  AddDeveloperPanel(panels, RectTransform::At(0, 0, 1080, 584), launchers, 784, "沙盒",
                    &BattleDebugPanel::EnsureUi);
  DebugPanel& cheats = AddDeveloperPanel(panels, RectTransform::Fill(), launchers, 876, "作弊",
                                         &DebugPanel::EnsureCharacterStatTableUI);
  // Set before any tap can happen, so the sequence is there when the panel builds its controls.
  cheats.mapEventDebugSequence = Definitions::All<MapEventDefinitionSO>();
}
