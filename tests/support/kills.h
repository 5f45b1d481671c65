#pragma once
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <functional>

#include "persistence/save/save_manager.h"

// A child process repeats the action until it is killed after the given time.
inline void KillDuring(const std::function<bool()>& work, unsigned microseconds) {
  const pid_t child = fork();
  ASSERT_GE(child, 0);
  if (child == 0) {
    while (work()) continue;
    _exit(1);
  }
  usleep(microseconds);
  kill(child, SIGKILL);
  int status = 0;
  waitpid(child, &status, 0);
  ASSERT_TRUE(WIFSIGNALED(status)) << "it stopped by itself";
}

// How much to stretch the waits before a kill on a slow or busy machine: 1 while a child needs under 20 ms
// for a save.
inline unsigned Slowness(SaveManager& saves) {
  const auto start = std::chrono::steady_clock::now();
  const pid_t child = fork();
  if (child == 0) _exit(saves.SaveForAccount("taptap", "timing") ? 0 : 1);
  waitpid(child, nullptr, 0);
  return 1 + unsigned((std::chrono::steady_clock::now() - start) / std::chrono::milliseconds(20));
}
