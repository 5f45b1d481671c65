/*
 * Keeps the application's state in one struct, beside a queue of work for the main thread. Only
 * the queue and the main thread's id are synchronised between threads. RunOnMainThread fills the
 * queue, and DrainMainThreadQueue empties it one batch at a time.
 */
#include "engine/core/app.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/guarded.h"

namespace App {

Event<bool> Paused;
Event<bool> FocusChanged;
Event<> Quitting;

namespace {
struct State {
  bool quit = false, developer = false;
  int frameRate = 60;
  Vec2Int screen{1080, 1920};
  std::string clipboard;
  std::function<void(const std::string&)> writeClipboard;
};
State state;
std::mutex queueLock;
std::vector<std::function<void()>> queue;
std::atomic<std::thread::id> mainThread = std::this_thread::get_id();
}  // namespace

void RequestQuit() { state.quit = true; }
bool QuitRequested() { return state.quit; }
int TargetFrameRate() { return state.frameRate; }
void SetTargetFrameRate(int framesPerSecond) { state.frameRate = framesPerSecond; }
Vec2Int ScreenSize() { return state.screen; }
void SetScreenSize(Vec2Int size) { state.screen = size; }

std::string Clipboard() { return state.clipboard; }
void SetClipboard(const std::string& text) {
  state.clipboard = text;
  if (state.writeClipboard) state.writeClipboard(text);
}
void ConnectClipboard(std::function<void(const std::string&)> write) {
  state.writeClipboard = std::move(write);
}

bool DeveloperBuild() { return state.developer; }
void SetDeveloperBuild(bool developer) { state.developer = developer; }

void RunOnMainThread(std::function<void()> work) {
  std::lock_guard guard(queueLock);
  queue.push_back(std::move(work));
}
void DrainMainThreadQueue() {
  std::vector<std::function<void()>> batch;
  {
    std::lock_guard guard(queueLock);
    // Taking the batch out lets it run without the lock. Work that queues more work would
    // otherwise deadlock; what it adds waits for the next drain.
    batch.swap(queue);
  }
  // A failing item is logged, and the rest still runs.
  for (const auto& work : batch) Guarded("App", work);
}
bool OnMainThread() { return std::this_thread::get_id() == mainThread.load(); }
void SetMainThread() { mainThread = std::this_thread::get_id(); }

void Reset() {
  state = {};
  Paused.Clear();
  FocusChanged.Clear();
  Quitting.Clear();
  // Declared before the guard, so it is destroyed after the unlock: destructors of captured
  // objects may then queue work without a deadlock.
  std::vector<std::function<void()>> dropped;
  std::lock_guard guard(queueLock);
  dropped.swap(queue);
}

}  // namespace App
