/*
 * Saves the current screen as a time-stamped PNG in the data folder when F12 is pressed, then logs
 * the path or the reason for failure.
 */
#include "devtools/screenshot_capture.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/draw/screen.h"
#include "engine/ui/pointer.h"

void ScreenshotCapture::OnUpdate() {
  if (Keys::PressedThisFrame(Key::F12)) Capture();
}

void ScreenshotCapture::Capture() {
  const std::string path = Files::InDataFolder("screenshot_" + Clock::LocalCompact() + ".png");
  Screen* screen = Screen::Current();
  // Preset for the case without a screen, where the condition below stops before any later step
  // runs.
  std::string failure = "no screen is open";
  if (screen && Files::MakeFolder(Files::DataFolder(), failure) && screen->SavePng(path, failure))
    Log::Info("ScreenshotCapture", "截图已保存: {}", path);
  else
    Log::Warning("ScreenshotCapture", "截图失败: {}", failure);
}
