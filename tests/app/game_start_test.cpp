/*
 * Checks by the gold that a restart keeps what was gained while a kill falls back to the last
 * save, and that an open screen covers the camp's buttons.
 */
#include "basics/resources.h"
#include "support/game_test.h"

namespace {

using GameStart = GameTest;

TEST_F(GameStart, QuittingAtTheCampSavesAndAKillDoesNot) {
  const auto gold = [] { return ResourceService::Require().Get(ResourceType::Gold); };
  const int atFirst = gold();
  Gift("Gold", 70);
  Restart();
  EXPECT_EQ(gold(), atFirst + 70);
  ResourceService::Require().Set(ResourceType::Gold, 1);
  Kill();
  EXPECT_EQ(gold(), atFirst + 70);

  Tap("#RecruitButton");
  WaitFor("#RecruitPanel");
  Hold(1);
  EXPECT_FALSE(CanTap("#TeamButton")) << "the open screen covers the camp";
}

}  // namespace
