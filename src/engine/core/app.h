#pragma once
#include <functional>
#include <string>

#include "engine/core/event.h"
#include "engine/core/vec.h"

// The application around the scene: screen size, clipboard, lifecycle events, work from other threads.
namespace App {

extern Event<bool> Paused;  // true on entering the background, false on return
extern Event<bool> FocusChanged;
extern Event<> Quitting;
void RequestQuit();
bool QuitRequested();

int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// In pixels; may change from frame to frame.
Vec2Int ScreenSize();
void SetScreenSize(Vec2Int size);

std::string Clipboard();  // the text set last
void SetClipboard(const std::string& text);
void ConnectClipboard(std::function<void(const std::string&)> write);  // to the system's

bool DeveloperBuild();
void SetDeveloperBuild(bool developer);

// Any thread may queue work; each frame drains the queue on the main thread.
void RunOnMainThread(std::function<void()> work);
void DrainMainThreadQueue();
bool OnMainThread();
// Makes the calling thread the main one. On a phone, main() doesn't run on the thread that loaded the
// program.
void SetMainThread();

// Back to the state of a fresh process; for tests.
void Reset();

}  // namespace App
