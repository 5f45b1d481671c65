/*
 * Starts the whole game on the rig's data folder, and starts it again on the same folder for
 * Restart and Kill.
 */
#include "support/game_test.h"

#include "engine/core/app.h"

GameRig::GameRig(Options options) : options_(options) { Start(); }

void GameRig::Start() {
  // The old scene goes first, while the process state it may use still exists.
  stage_.reset();
  ResetProcessState();
  App::SetDeveloperBuild(options_.developer);
  stage_.emplace(DataFolder(), "");
  Hold(0.1f);
  if (options_.logIn) LogIn();
}

void GameRig::LogIn() {
  Tap("TapTap 登录");
  Hold(0.5f);
  if (CanTap("同意")) Tap("同意");
  for (int i = 0; i < 100 && See("#LoginHomePage"); ++i) Hold(0.1f);
  EXPECT_FALSE(See("#LoginHomePage")) << "the login didn't end";
  Hold(0.2f);
  if (!options_.tutorial && See("退出教程")) Tap("退出教程");
  Hold(1);
}

void GameRig::Gift(const std::string& what, int count) {
  std::string reason;
  EXPECT_TRUE(stage_->Gift(what, count, reason)) << what << ": " << reason;
}

void GameRig::Restart() {
  // Only Restart raises this, so a kill keeps just what was saved before.
  App::Quitting.Raise();
  Start();
}

void GameRig::Kill() { Start(); }
