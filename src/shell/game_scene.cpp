#include "engine/draw/camera.h"
#include "engine/ui/canvas.h"
#include "shell/battle_mode_controller.h"
#include "shell/game.h"
#include "shell/obj_pools.h"
#include "shell/shell_widgets.h"
#include "shell/ui_manager.h"

namespace {

void BuildLayers(SceneObject& root, UIManager& manager) {
  SceneObject& canvas = AddOverlayCanvas(root, "Interface", 0);
  for (auto [layer, name] : {std::pair{UILayer::Base, "BaseLayer"}, {UILayer::Popup, "PopupLayer"},
                             {UILayer::Overlay, "OverlayLayer"}})
    manager.SetLayerRoot(layer, AddRect(canvas, name, RectTransform::Fill()));
}

}  // namespace

void BuildGameScene(SceneObject& root) {
  SceneObject& managers = root.AddChild("Managers");
  UIManager& panels = managers.AddChild("UIManager").Add<UIManager>();
  managers.AddChild("ObjPools").Add<ObjPools>();
  BuildLayers(root, panels);
}
