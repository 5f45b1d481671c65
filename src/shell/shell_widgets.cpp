#include "shell/shell_widgets.h"

#include "shell/floating_gain_text.h"
#include "shell/notification_panel.h"
#include "shell/resource_panel.h"

void BuildShellWidgets(SceneObject& baseLayerRoot, SceneObject& overlayLayerRoot) {
  AddPanel<ResourcePanel>(baseLayerRoot, "ResourcePanel", RectTransform::At(0, 0, 600, 140));
  AddPanel<NotificationPanel>(overlayLayerRoot, "NotificationPanel").layer = UILayer::Overlay;
  ObjPools::EnsureInstance().AddPool({FloatingGainText::PoolTag, BuildFloatingGainText, 2});
}
