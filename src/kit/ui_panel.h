#pragma once
#include <any>
#include <string>
#include <typeindex>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/ui/rect_transform.h"

// Where a panel is drawn: each layer lies above the one before.
enum class UILayer { Base = 0, Popup = 1, Overlay = 2 };

// Every screen and dialog. It stands in the scene from the start, registers under its class and is opened and
// closed by class from anywhere, with a context that tells it what to show. Its content is built when it is
// opened for the first time, so that the game starts at once.
//
// To make one: derive, build the content in OnBuild, read the context in OnOpen, let go in OnClose, and add
// it in its room's scene function with AddPanel.
class UIPanel : public Component {
 public:
  UILayer Layer() const { return layer; }
  bool IsOpen() const { return Object().ActiveSelf(); }
  RectTransform& Rectangle() const { return RectOf(Object()); }

  // Taps on the map and on buildings don't pass while such a panel is open.
  virtual bool BlocksWorldInput() const { return false; }
  virtual bool DefaultUsePanelAudio() const { return true; }

  // Opening an open panel shows the new context.
  virtual void Open(const std::any& context = {});
  virtual void Close();
  virtual void OnFocus() {}
  virtual void OnBlur() {}

  Event<UIPanel&> Closed;
  // For those who follow all panels: the tutorial, a popup that belongs to a panel's item. `AnyClosing` comes
  // while the panel is still active.
  static Event<UIPanel&>& AnyOpened();
  static Event<UIPanel&>& AnyClosing();

  std::type_index Type() const { return typeid(*this); }
  std::string ClassName() const;

  UILayer layer = UILayer::Base;
  bool hideOnStart = true;

 protected:
  virtual void OnBuild() {}
  virtual void OnOpen(const std::any& context) { (void)context; }
  virtual void OnClose() {}

  void OnCreate() override { RegisterSelf(); }
  void OnStart() override;
  void OnDestroy() override { UnregisterSelf(); }

  void EnsureBuilt();
  void PlayPanelCloseAudio();
  void CompleteClose();
  void RegisterSelf();
  void UnregisterSelf();
  void PreventHideOnStart() { suppressHideOnStart_ = true; }

 private:
  bool built_ = false, hasStarted_ = false, suppressHideOnStart_ = false;
  bool closeAudioPlayedForCurrentOpen_ = false;
};

// The context of a given type, or null.
template <class T>
const T* ContextAs(const std::any& context) {
  return std::any_cast<T>(&context);
}

// A panel under its layer's root, its object named after the class as players' journeys do.
template <class T>
T& AddPanel(SceneObject& parent, std::string name,
            const RectTransform::Options& place = RectTransform::Fill()) {
  return AddRect(parent, std::move(name), place).Add<T>();
}
