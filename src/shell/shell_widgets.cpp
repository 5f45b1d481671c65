#include "shell/shell_widgets.h"

#include "shell/notification_panel.h"

void BuildShellWidgets([[maybe_unused]] SceneObject& baseLayerRoot, SceneObject& overlayLayerRoot) {
  AddPanel<NotificationPanel>(overlayLayerRoot, "NotificationPanel").layer = UILayer::Overlay;
}
