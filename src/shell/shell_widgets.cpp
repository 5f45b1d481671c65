/*
 * Adds the currency bar to the base layer and notifications to the overlay, and registers the pool
 * of gain texts.
 */
#include "shell/shell_widgets.h"

#include "kit/floating_gain_text.h"
#include "kit/notification_panel.h"
#include "shell/resource_panel.h"

void BuildShellWidgets(UIManager& panels) {
  AddPanel<ResourcePanel>(panels, UILayer::Base, RectTransform::At(0, 0, 600, 140));
  AddPanel<NotificationPanel>(panels, UILayer::Overlay);
  ObjPools::EnsureInstance().AddPool({FloatingGainText::PoolTag, BuildFloatingGainText, 2});
}
