#pragma once
#include <any>
#include <optional>
#include <typeinfo>

#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/ui/rect_transform.h"

// Where a panel is drawn: each layer lies above the one before.
enum class UILayer { Base = 0, Popup = 1, Overlay = 2 };

// The base of every screen and dialog. A panel is in the scene from the start, registers under its class, and
// is opened and closed by class from anywhere, with a context that says what to show. Its content is built at
// its first opening, which keeps the game's start short.
//
// To make one: derive, build the content in OnBuild, read the context and Listen in OnOpen, release models in
// OnClose, and add it in its folder's scene function with AddPanel.
class UIPanel : public Component {
 public:
  UILayer Layer() const { return layer; }
  bool IsOpen() const { return Object().ActiveSelf(); }
  RectTransform& Rectangle() const { return RectOf(Object()); }

  // Taps on the map and on buildings don't pass while such a panel is open.
  virtual bool BlocksWorldInput() const { return false; }
  virtual bool DefaultUsePanelAudio() const { return true; }

  // Opening an open panel shows the new context. From `AnyClosing` or OnClose, Close is ignored and Open
  // takes effect once the close is complete.
  virtual void Open(const std::any& context = {});
  virtual void Close();
  virtual void OnFocus() {}
  virtual void OnBlur() {}

  Event<UIPanel&> Closed;
  // Raised for every panel; the tutorial and item popups listen. `AnyClosing` is raised while the panel is
  // still active.
  static Event<UIPanel&>& AnyOpened();
  static Event<UIPanel&>& AnyClosing();

  const std::type_info& Type() const { return typeid(*this); }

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
  bool IsCompletingClose() const { return completingClose_; }
  void RegisterSelf();
  void UnregisterSelf();
  void PreventHideOnStart() { suppressHideOnStart_ = true; }

 private:
  bool built_ = false, hasStarted_ = false, suppressHideOnStart_ = false;
  bool closeAudioPlayedForCurrentOpen_ = false, completingClose_ = false;
  std::optional<std::any> deferredOpen_;  // the context of an Open during CompleteClose
};

// The context as a T, or null. A context that is neither empty, a T nor one of `Others` is logged as an
// error.
template <class T, class... Others>
const T* ContextAs(const std::any& context) {
  const std::type_info& given = context.type();
  if (context.has_value() && given != typeid(T) && (... && (given != typeid(Others))))
    Log::Error("UIPanel", "Unexpected context: {} instead of {}", Log::NameOf(given), Log::NameOf(typeid(T)));
  return std::any_cast<T>(&context);
}
