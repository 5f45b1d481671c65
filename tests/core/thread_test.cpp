/*
 * Checks that work and task outcomes posted by other threads wait in a queue until the main thread
 * drains it, through a scene's step or directly, and that the role of main thread can move to
 * another thread at run time.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/core/task.h"

namespace {

TEST(MainThread, RunsWorkAndTaskOutcomesFromOtherThreads) {
  Scene scene;
  Log::Capture log;
  Task<int> login;
  int onMain = 0, later = 0;
  std::string outcome;
  login.Then([](const auto&) { throw std::runtime_error("a listener fails"); });
  login.Then([&](const Task<int>& task) { outcome = task.Failed() ? task.Failure() : "in"; });

  std::thread([&] {
    for (int i = 0; i < 100; ++i)
      App::RunOnMainThread([&] {
        onMain += App::OnMainThread();
        App::RunOnMainThread([&] { ++later; });
      });
    App::RunOnMainThread([] { throw std::runtime_error("work fails"); });
    login.Fail("no network");
    login.Succeed(1);  // too late
  }).join();

  EXPECT_FALSE(login.Done()) << "outcomes arrive with the frame";
  // Work queued while the queue is being drained waits for the next step, so `later` is still 0
  // after this one. The two errors are the throwing listener and the throwing work; neither keeps
  // the rest from running.
  scene.Step();
  EXPECT_EQ(onMain, 100);
  EXPECT_EQ(later, 0);
  EXPECT_EQ(outcome, "no network");
  EXPECT_TRUE(login.Failed());
  EXPECT_EQ(log.Count(Log::Level::Error), 2);
  scene.Step();
  EXPECT_EQ(later, 100);
}

TEST(MainThread, NeedNotBeTheThreadThatLoadedTheProgram) {
  std::thread([] {
    App::SetMainThread();
    EXPECT_TRUE(App::OnMainThread());
  }).join();
  Task<> task;
  task.Succeed();
  EXPECT_FALSE(task.Done()) << "queued for the main thread";
  // Takes the role back from the thread that has ended, so that this thread may drain the queue.
  App::SetMainThread();
  App::DrainMainThreadQueue();
  EXPECT_TRUE(task.Done());
}

}  // namespace
