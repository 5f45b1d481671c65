#pragma once
#include <any>
#include <map>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/log.h"
#include "kit/ui_panel.h"

// Finds panels by their class; one of each.
class UIPanelRegistry {
 public:
  void Register(UIPanel& panel);
  void Unregister(UIPanel& panel);
  UIPanel* TryGet(const std::type_info& type) const;  // null when there is none, or it was destroyed
  UIPanel& Get(const std::type_info& type) const;     // throws "Panel not registered: …"
  template <class T>
  T* TryGet() const {
    return static_cast<T*>(TryGet(typeid(T)));
  }
  template <class T>
  T& Get() const {
    return static_cast<T&>(Get(typeid(T)));
  }

 private:
  std::unordered_map<std::type_index, Ref<UIPanel>> panels_;
};

// Opens, closes and focuses panels; tracks the open panels that block taps on the world.
class UIManager : public Singleton<UIManager> {
 public:
  template <class T>
  T& Open(const std::any& context = {}, bool focus = true) {
    return static_cast<T&>(Open(typeid(T), context, focus));
  }
  UIPanel& Open(const std::type_info& type, const std::any& context, bool focus);
  template <class T>
  void Close() {
    Close(typeid(T));
  }
  void Close(const std::type_info& type);
  void Focus(UIPanel* panel);
  template <class T>
  void Focus() {
    Focus(registry_.TryGet<T>());
  }

  UIPanelRegistry& Registry() { return registry_; }
  SceneObject* GetLayerRoot(UILayer layer) const;
  // Moves the panel under its layer's root, where it keeps its local layout.
  void PlaceUnderLayerRoot(UIPanel& panel);
  void SetLayerRoot(UILayer layer, SceneObject& root) { roots_[layer] = &root; }

  void NotifyPanelOpened(UIPanel& panel);
  void NotifyPanelClosed(UIPanel& panel);
  bool IsWorldInputBlocked(const UIPanel* except = nullptr) const;

 protected:
  int CreationOrder() const override { return -1000; }

 private:
  UIPanelRegistry registry_;
  std::map<UILayer, Ref<SceneObject>> roots_;
  std::map<UILayer, Ref<UIPanel>> focusedByLayer_;
  std::vector<Ref<UIPanel>> worldInputBlockingPanels_;
};

// Adds the canvas of the panels, with a root for each layer, and returns it.
SceneObject& BuildPanelLayers(SceneObject& parent, UIManager& panels);

// Adds a panel under its layer's root. Its object is named after the class, which is how journeys find it.
template <class T>
T& AddPanel(UIManager& panels, UILayer layer, const RectTransform::Options& place = RectTransform::Fill()) {
  T& panel = AddRect(*panels.GetLayerRoot(layer), Log::NameOf(typeid(T)), place).template Add<T>();
  panel.layer = layer;
  return panel;
}

// The panel of a class, or null when the scene has none.
template <class T>
T* FindPanel() {
  UIManager* manager = UIManager::Instance();
  return manager ? manager->Registry().TryGet<T>() : nullptr;
}

// The same for a panel that must exist; throws without it.
template <class T>
T& RequirePanel() {
  return UIManager::Require().Registry().Get<T>();
}

// UIManager::IsWorldInputBlocked, and false in a scene without panels.
inline bool IsWorldBlockedByPanel(const UIPanel* except = nullptr) {
  const UIManager* manager = UIManager::Instance();
  return manager && manager->IsWorldInputBlocked(except);
}

// UIManager::Open<T> is the rule. This is the exception for the mode controller and the main menu: it opens a
// panel on top of its layer but leaves the record of focused panels alone, and ignores a missing panel.
void OpenPanelInstance(UIPanel* panel, const std::any& context = {});
