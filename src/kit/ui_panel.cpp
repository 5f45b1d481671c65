/*
 * Runs the life of a panel from registration through opening to closing. Open builds the content
 * if needed, activates the object and then hands the context to OnOpen; CompleteClose announces
 * the close, calls OnClose and deactivates the object. An Open that arrives in the middle of a
 * close is stored and carried out at its end.
 */
#include "kit/ui_panel.h"

#include <utility>

#include "engine/core/guarded.h"
#include "engine/core/log.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"

Event<UIPanel&>& UIPanel::AnyOpened() {
  static Event<UIPanel&> event;
  return event;
}

Event<UIPanel&>& UIPanel::AnyClosing() {
  static Event<UIPanel&> event;
  return event;
}

void UIPanel::OnStart() {
  hasStarted_ = true;
  // A panel opened before its start must stay visible, so Open sets the suppress flag.
  if (hideOnStart && !suppressHideOnStart_) Object().SetActive(false);
}

void UIPanel::EnsureBuilt() {
  if (built_) return;
  // Set before OnBuild, so a nested call does not build the content twice.
  built_ = true;
  OnBuild();
}

void UIPanel::Open(const std::any& context) {
  if (completingClose_) {
    deferredOpen_ = context;
    return;
  }
  // An Open made by a `Closed` listener drops the one stored during the close, so the later
  // request wins.
  deferredOpen_.reset();
  // Before its start a panel can be active without having been opened; it counts as closed, so its
  // first opening plays the sound.
  bool wasOpen = IsOpen() && hasStarted_;
  if (!hasStarted_) suppressHideOnStart_ = true;
  EnsureBuilt();
  Object().SetActive(true);
  if (UIManager* manager = UIManager::Instance()) manager->NotifyPanelOpened(*this);
  if (!wasOpen) {
    closeAudioPlayedForCurrentOpen_ = false;
    if (DefaultUsePanelAudio()) UIAudio::PlayOpenPanel();
  }
  // Ends what the previous OnOpen subscribed to, or showing a new context would leave double
  // listeners.
  StopListening();
  OnOpen(context);
  AnyOpened().Raise(*this);
}

void UIPanel::Close() {
  if (!IsOpen() || completingClose_) return;
  PlayPanelCloseAudio();
  CompleteClose();
}

void UIPanel::PlayPanelCloseAudio() {
  if (closeAudioPlayedForCurrentOpen_ || !DefaultUsePanelAudio()) return;
  closeAudioPlayedForCurrentOpen_ = true;
  UIAudio::PlayClosePanel();
}

void UIPanel::CompleteClose() {
  if (!IsOpen() || completingClose_) return;
  completingClose_ = true;
  AnyClosing().Raise(*this);
  if (built_) Guarded("UIPanel", [this] { OnClose(); });  // OnClose may rely on OnBuild
  if (UIManager* manager = UIManager::Instance()) manager->NotifyPanelClosed(*this);
  Object().SetActive(false);
  // Cleared before `Closed` is raised, so a listener can reopen the panel at once.
  completingClose_ = false;
  Closed.Raise(*this);
  if (const auto context = std::exchange(deferredOpen_, std::nullopt); context && !Destroyed())
    Open(*context);
}

void UIPanel::RegisterSelf() {
  if (UIManager* manager = UIManager::Instance())
    manager->Registry().Register(*this);
  else
    Log::Error("UIPanel", "UIManager missing when registering panel: {}", Log::NameOf(typeid(*this)));
}

void UIPanel::UnregisterSelf() {
  UIManager* manager = UIManager::Instance();
  if (!manager) return;
  manager->NotifyPanelClosed(*this);
  manager->Registry().Unregister(*this);
}
