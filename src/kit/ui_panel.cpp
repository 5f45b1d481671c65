#include "kit/ui_panel.h"

#include <cxxabi.h>

#include <cstdlib>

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

std::string UIPanel::ClassName() const {
  int status = 0;
  char* readable = abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &status);
  std::string name = status == 0 ? readable : typeid(*this).name();
  std::free(readable);
  return name;
}

void UIPanel::OnStart() {
  hasStarted_ = true;
  if (hideOnStart && !suppressHideOnStart_) Object().SetActive(false);
}

void UIPanel::EnsureBuilt() {
  if (built_) return;
  built_ = true;
  OnBuild();
}

void UIPanel::Open(const std::any& context) {
  bool wasOpen = IsOpen() && hasStarted_;
  if (!hasStarted_) suppressHideOnStart_ = true;
  EnsureBuilt();
  Object().SetActive(true);
  if (UIManager* manager = UIManager::Instance()) manager->NotifyPanelOpened(*this);
  if (!wasOpen) {
    closeAudioPlayedForCurrentOpen_ = false;
    if (DefaultUsePanelAudio()) UIAudio::PlayOpenPanel();
  }
  StopListening();
  OnOpen(context);
  AnyOpened().Raise(*this);
}

void UIPanel::Close() {
  if (!IsOpen()) return;
  PlayPanelCloseAudio();
  CompleteClose();
}

void UIPanel::PlayPanelCloseAudio() {
  if (closeAudioPlayedForCurrentOpen_ || !DefaultUsePanelAudio()) return;
  closeAudioPlayedForCurrentOpen_ = true;
  UIAudio::PlayClosePanel();
}

void UIPanel::CompleteClose() {
  if (!IsOpen()) return;
  AnyClosing().Raise(*this);
  if (built_) OnClose();  // one that was never opened has nothing to let go of
  if (UIManager* manager = UIManager::Instance()) manager->NotifyPanelClosed(*this);
  Object().SetActive(false);
  Closed.Raise(*this);
}

void UIPanel::RegisterSelf() {
  if (UIManager* manager = UIManager::Instance())
    manager->Registry().Register(*this);
  else
    Log::Error("UIPanel", "UIManager missing when registering panel: {}", ClassName());
}

void UIPanel::UnregisterSelf() {
  UIManager* manager = UIManager::Instance();
  if (!manager) return;
  manager->NotifyPanelClosed(*this);
  manager->Registry().Unregister(*this);
}
