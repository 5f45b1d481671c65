#pragma once
#include <functional>
#include <string>

#include "engine/core/event.h"
#include "engine/core/vec.h"

// The application around the scene: screen, clipboard, the phone's signals, work from other threads.
namespace App {

extern Event<bool> Paused;  // true when the player leaves, false on return
extern Event<bool> FocusChanged;
extern Event<> Quitting;
void RequestQuit();
bool QuitRequested();

int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// In pixels; asked anew each frame.
Vec2Int ScreenSize();
void SetScreenSize(Vec2Int size);

std::string Clipboard();
void SetClipboard(const std::string& text);
// The window's way to the real clipboard; without one, texts stay in the game.
void ConnectClipboard(std::function<std::string()> read, std::function<void(const std::string&)> write);

bool DeveloperBuild();
void SetDeveloperBuild(bool developer);

// Any thread may queue work; each frame drains the queue on the main thread.
void RunOnMainThread(std::function<void()> work);
void DrainMainThreadQueue();
bool OnMainThread();

// Back to the state of a fresh process; for tests.
void Reset();

}  // namespace App
