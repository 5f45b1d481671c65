/*
 * Keeps the panels by class and opens, closes and focuses them. Opening looks the panel up, places
 * it under its layer's root, opens it and then gives it focus. Focus is recorded per layer, so a
 * popup that gains it does not blur the panel below. Panels report their own opening and closing
 * through the Notify methods, and the list kept there decides whether world input is blocked.
 */
#include "kit/ui_manager.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/ui/canvas.h"

void UIPanelRegistry::Register(UIPanel& panel) {
  // The key is the object's dynamic class, so a derived panel is not found under its base class.
  Ref<UIPanel>& entry = panels_[typeid(panel)];
  if (entry && entry != &panel)
    Log::Warning("UIPanelRegistry", "Duplicate panel type registered, replaced: {}",
                 Log::NameOf(typeid(panel)));
  entry = &panel;
}

void UIPanelRegistry::Unregister(UIPanel& panel) {
  auto entry = panels_.find(typeid(panel));
  // An empty entry is this panel, already marked destroyed; a live one may be its replacement.
  if (entry != panels_.end() && (!entry->second || entry->second == &panel)) panels_.erase(entry);
}

UIPanel* UIPanelRegistry::TryGet(const std::type_info& type) const {
  auto entry = panels_.find(type);
  return entry == panels_.end() ? nullptr : entry->second.Get();
}

UIPanel& UIPanelRegistry::Get(const std::type_info& type) const {
  UIPanel* panel = TryGet(type);
  if (!panel) throw std::out_of_range("Panel not registered: " + Log::NameOf(type));
  return *panel;
}

UIPanel& UIManager::Open(const std::type_info& type, const std::any& context, bool focus) {
  UIPanel& panel = registry_.Get(type);
  PlaceUnderLayerRoot(panel);
  panel.Open(context);
  if (focus) Focus(&panel);
  return panel;
}

void UIManager::Close(const std::type_info& type) {
  UIPanel* panel = registry_.TryGet(type);
  if (!panel) return;
  auto focused = focusedByLayer_.find(panel->Layer());
  if (focused != focusedByLayer_.end() && focused->second == panel) {
    // The record goes before OnBlur runs, so code called from there no longer finds this panel as
    // the focused one.
    focusedByLayer_.erase(focused);
    panel->OnBlur();
  }
  panel->Close();
}

void UIManager::Focus(UIPanel* panel) {
  if (!panel) return;
  Ref<UIPanel>& focused = focusedByLayer_[panel->Layer()];
  // Focusing the focused panel again skips OnBlur but still brings it to the front and calls
  // OnFocus.
  if (focused && focused != panel) focused->OnBlur();
  focused = panel;
  panel->Object().SetAsLastSibling();
  panel->OnFocus();
}

SceneObject* UIManager::GetLayerRoot(UILayer layer) const {
  auto root = roots_.find(layer);
  return root == roots_.end() ? nullptr : root->second.Get();
}

void UIManager::PlaceUnderLayerRoot(UIPanel& panel) {
  SceneObject* root = GetLayerRoot(panel.Layer());
  if (!root || panel.Object().Parent() == root) return;
  panel.Object().SetParent(*root);
  panel.Rectangle().Refresh();
}

void UIManager::NotifyPanelOpened(UIPanel& panel) {
  // A panel reports again when it is opened while open, hence the search for an existing entry.
  if (!panel.BlocksWorldInput() ||
      std::ranges::find(worldInputBlockingPanels_, &panel) != worldInputBlockingPanels_.end())
    return;
  worldInputBlockingPanels_.emplace_back(panel);
}

void UIManager::NotifyPanelClosed(UIPanel& panel) {
  // Also clears out entries whose panel was destroyed. A panel that is not in the list is no
  // error, which matters because UnregisterSelf calls this for closed panels too.
  std::erase_if(worldInputBlockingPanels_, [&](const auto& entry) { return !entry || entry == &panel; });
}

bool UIManager::IsWorldInputBlocked(const UIPanel* except) const {
  // A panel passed as `except` does not count, so it can ask whether some other panel blocks
  // input.
  return std::ranges::any_of(worldInputBlockingPanels_,
                             [except](const auto& entry) { return entry && entry != except; });
}

SceneObject& BuildPanelLayers(SceneObject& parent, UIManager& panels) {
  SceneObject& canvas = AddOverlayCanvas(parent, "Interface", 0);
  for (auto [layer, name] : {std::pair{UILayer::Base, "BaseLayer"},
                             {UILayer::Popup, "PopupLayer"},
                             {UILayer::Overlay, "OverlayLayer"}})
    panels.SetLayerRoot(layer, AddRect(canvas, name, RectTransform::Fill()));
  return canvas;
}

void OpenPanelInstance(UIPanel* panel, const std::any& context) {
  if (!panel) return;
  // Placed first, since SetAsLastSibling below orders the panel among the children of its current
  // parent.
  if (UIManager* manager = UIManager::Instance()) manager->PlaceUnderLayerRoot(*panel);
  panel->Open(context);
  panel->Object().SetAsLastSibling();
  panel->OnFocus();
}
