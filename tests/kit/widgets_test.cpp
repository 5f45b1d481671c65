/*
 * Tests the reusable widgets: object pools, notifications, gain texts and the width adapter. The
 * pool tests change an object, return it and take it out again to see what was reset. The
 * notification tests push messages and read the labels after some scene time, in one continuous
 * run, so each step depends on the time spent before it. ShellWidgets builds the real shell
 * widgets into the panels of ScreenTest.
 */
#include <gtest/gtest.h>

#include "engine/anim/motion.h"
#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/draw/particles.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "kit/floating_gain_text.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/obj_pools.h"
#include "kit/screen_width_adapter.h"
#include "kit/ui_manager.h"
#include "shell/shell_scene.h"
#include "support/screen_test.h"

namespace {

// The position is deliberately not zero, so a reset to the initial transform can be told from a
// reset to the origin.
SceneObject& BuildShot(SceneObject& parent) { return parent.AddChild("Shot", {1, 2}); }

TEST(ObjPools, HandOutObjectsWithTheirInitialTransform) {
  Scene scene;
  Log::Capture log;
  ObjPools& pools = scene.Root().AddChild("Pools").Add<ObjPools>();
  pools.AddPool({"Broken", nullptr, 3});
  pools.AddPool({"Shot", BuildShot, 1});
  pools.AddPool({"Shot", BuildShot, 1});
  pools.AddPool({"Later", BuildShot, 1});
  // One error is for the pool without a builder, the other for the repeated "Shot" tag. Neither
  // stops "Later" from being added.
  EXPECT_EQ(log.Count(Log::Level::Error), 2);
  EXPECT_EQ(pools.GetPooledObject("Broken"), nullptr);
  EXPECT_NE(pools.GetPooledObject("Later"), nullptr);

  SceneObject* first = pools.GetPooledObject("Shot");
  SceneObject* second = pools.GetPooledObject("Shot");
  ASSERT_NE(first, nullptr);
  ASSERT_NE(second, nullptr) << "an empty pool makes another";
  first->SetParent(scene.Root());
  first->SetActive(true);
  first->SetLocalPosition({9, 9});
  first->SetLocalScale(3);
  pools.ReturnToPool("Shot", *first);
  // The second return must be ignored. Otherwise the object would be queued twice and handed to
  // two users at once.
  pools.ReturnToPool("Shot", *first);
  EXPECT_FALSE(first->ActiveSelf());

  EXPECT_EQ(pools.GetPooledObject("Shot"), first);
  EXPECT_EQ(first->Parent(), &pools.Object());
  EXPECT_EQ(first->LocalPosition(), Vec2(1, 2));
  EXPECT_EQ(first->LocalScale(), Vec2(1, 1));
  EXPECT_NE(pools.GetPooledObject("Shot"), first) << "returned twice, handed out once";

  // The reference turns empty when its object is destroyed, which is what happens to an object
  // returned to an unknown pool.
  Ref<SceneObject> stray = *second;
  pools.ReturnToPool("Unknown", *second);
  EXPECT_FALSE(stray);
}

TEST(ObjPools, AReturnedObjectLosesItsMotions) {
  Scene scene;
  ObjPools& pools = scene.Root().AddChild("Pools").Add<ObjPools>();
  pools.AddPool({"Shot", BuildShot, 1});
  SceneObject &shot = *pools.GetPooledObject("Shot"), &glow = shot.AddChild("Glow");
  SceneObject& other = scene.Root().AddChild("Other");
  int done = 0;
  const auto count = [&] { ++done; };
  // OnEnd also runs when a motion is cut short, so returning the shot calls ReturnToPool again
  // from inside. OnDone is for motions that finish, which is why the counter must stay at 0.
  Motions::MoveLocal(shot, {9, 9}, 1).OnDone(count).OnEnd([&] { pools.ReturnToPool("Shot", shot); });
  Motions::Fade(glow.Add<CanvasGroup>(), 0, 1).OnDone(count);
  // The scaling is over after 0.1 seconds, but the pause keeps the sequence unfinished when the
  // shot is returned at 0.5.
  Motions::Sequence({Motions::Scale(glow, 2, 0.1f), Motions::Pause(1)}).OnDone(count);
  // Only the part that moves the shot may be dropped; the other object still has to reach its
  // target.
  Motions::Together({Motions::Rotate(shot, 90, 1), Motions::MoveLocal(other, {5, 5}, 1)});
  scene.Run(0.5f);

  pools.ReturnToPool("Shot", shot);
  ASSERT_EQ(pools.GetPooledObject("Shot"), &shot);
  EXPECT_NE(pools.GetPooledObject("Shot"), &shot) << "its OnEnd didn't queue it twice";
  // Runs beyond the end of all the motions, so one that survived would move the shot or raise the
  // counter.
  scene.Run(1);
  EXPECT_EQ(done, 0);
  EXPECT_EQ(shot.LocalPosition(), Vec2(1, 2));
  EXPECT_EQ(shot.LocalRotation(), 0);
  EXPECT_EQ(other.LocalPosition(), Vec2(5, 5));
}

TEST(ObjPools, EffectsReturnByThemselves) {
  Scene scene;
  ObjPools& pools = scene.Root().AddChild("Pools").Add<ObjPools>();
  pools.AddPool({"Impact", [](SceneObject& parent) -> SceneObject& {
                   SceneObject& impact = parent.AddChild("Impact");
                   // The burst ends early but its particles live 0.4 to 0.5 seconds. At 0.3 the
                   // effect must remain, and by 0.8 it has gone back.
                   impact.AddChild("Sparks").Add<Particles>(
                       Particles::Options{.burst = 5, .duration = 0.1f, .minLife = 0.4f, .maxLife = 0.5f});
                   impact.Add<PooledParticleAutoReturn>();
                   return impact;
                 }});
  SceneObject* impact = pools.GetPooledObject("Impact");
  impact->SetParent(scene.Root());
  impact->SetActive(true);
  // The tag tells the effect which pool to return to.
  impact->Get<PooledParticleAutoReturn>().Begin("Impact");
  scene.Run(0.3f);
  EXPECT_TRUE(impact->ActiveSelf()) << "its sparks still fly";
  scene.Run(0.5f);
  EXPECT_FALSE(impact->ActiveSelf());
  EXPECT_EQ(pools.GetPooledObject("Impact"), impact);
}

struct ShellWidgets : ScreenTest {
  ShellWidgets() {
    scene.Load([this](SceneObject&) { BuildShellWidgets(panels); });
  }
};

std::string ShownMessages(const UIPanel& panel) {
  std::string shown;
  // Joins the labels in order, so one comparison covers the number, order and text of the
  // messages.
  for (const Label* label : panel.Object().FindAllInChildren<Label>()) shown += label->Text();
  return shown;
}

TEST_F(ShellWidgets, SevenMessagesAtOnceShowFiveThenTheOthers) {
  auto& panel = panels.Registry().Get<NotificationPanel>();
  // Before its first frame: opening it keeps it from hiding itself.
  for (const char* message : {"1", " 2 ", "3", "   ", "4", "5", "6", "7"}) NotificationPanel::Push(message);
  scene.Run(2);
  // " 2 " is trimmed and the blank message is dropped, which leaves seven. Five fill the panel,
  // and the last two follow when those have expired.
  EXPECT_EQ(ShownMessages(panel), "12345");
  scene.Run(1);
  EXPECT_EQ(ShownMessages(panel), "67");
  scene.Run(3);
  EXPECT_FALSE(panel.IsOpen());

  for (int i = 0; i < 7; ++i) NotificationPanel::Push("old");
  panel.Close();
  NotificationPanel::Push("new");
  // Closing discards the messages on display as well as those waiting, so no "old" returns with
  // the new one.
  EXPECT_EQ(ShownMessages(panel), "new");

  Subscription closing = UIPanel::AnyClosing().Subscribe([&](UIPanel&) {
    // Unsubscribes first so that this happens once; otherwise "late" would push another copy of
    // itself when it closes.
    closing = {};
    NotificationPanel::Push("late");
  });
  scene.Run(3);
  // A message pushed while the panel is closing must open it again instead of being lost with the
  // old ones.
  EXPECT_EQ(ShownMessages(panel), "late");
}

TEST_F(ShellWidgets, AnImportantMessageIsNeitherDelayedNorHidden) {
  auto& panel = panels.Registry().Get<NotificationPanel>();
  AddRect(*panels.GetLayerRoot(UILayer::Base), "Screen", RectTransform::Fill()).Add<MessagesAboveTitle>();
  for (const char* message : {"1", "2", "3", "4", "5", "6"}) NotificationPanel::Push(message);
  NotificationPanel::PushImportant("!");
  NotificationPanel::Push("7");
  for (int frame = 0; frame < 2; ++frame) {
    scene.Run(1);
    // The important message is on display at the first check despite the six before it. It keeps
    // its place in the second as well, and the 7 pushed after it has to wait.
    EXPECT_EQ(ShownMessages(panel), "5!");
  }
  scene.Run(1);
  EXPECT_EQ(ShownMessages(panel), "7");
}

TEST_F(ShellWidgets, AMessageShrinksForAScreenWithLittleMarginAndStaysSoWhenItCloses) {
  SceneObject& screen = AddRect(*panels.GetLayerRoot(UILayer::Base), "Screen", RectTransform::Fill());
  NotificationPanel::Push("成功撤离");
  scene.Step();
  // Looks the toast up at each call, so a toast that has been replaced isn't measured through an
  // old reference.
  const auto height = [&] { return RectOf(*scene.FindObject("Toast")).ScreenRect().size.y; };
  const float usual = height();
  screen.Add<MessagesAboveTitle>();
  scene.Step();
  const float low = height();
  EXPECT_LT(low, usual * 0.6f);
  screen.SetActive(false);
  scene.Step();
  // The screen with the title is gone, but the message on display keeps its size rather than
  // jumping while it can be read. The next message is laid out anew and gets the usual height.
  EXPECT_EQ(height(), low);
  NotificationPanel::Push("营地");
  scene.Step();
  EXPECT_EQ(height(), usual);
  EXPECT_EQ(ShownMessages(panels.Registry().Get<NotificationPanel>()), "营地");
}

TEST_F(ShellWidgets, AMessageStaysWhenAnotherTitleLiesUnderItsScreen) {
  App::SetScreenSize({1080, 2400});
  SceneObject& base = *panels.GetLayerRoot(UILayer::Base);
  AddRect(base, "Team", RectTransform::Fill()).Add<MessagesAboveTitle>();
  SceneObject& recruits = AddRect(base, "Recruits", RectTransform::Fill());
  // Both screens have a title, in different places. When this one is hidden, the title of "Team"
  // becomes the one that counts, and the message must not move there.
  recruits.Add<MessagesAboveTitle>(MessagesAboveTitle::Title::AtUpperEnd);
  NotificationPanel::Push("招募成功");
  scene.Step();
  const auto place = [&] { return RectOf(*scene.FindObject("Toast")).ScreenRect().min; };
  const Vec2 before = place();
  recruits.SetActive(false);
  scene.Step();
  EXPECT_EQ(place(), before);
}

TEST_F(ShellWidgets, AGainTextRisesAndReturnsToItsPool) {
  SceneObject* gain = pools.GetPooledObject(FloatingGainText::PoolTag);
  gain->SetParent(canvas);
  RectOf(*gain).SetPosition({10, 100});
  gain->SetActive(true);
  gain->Get<FloatingGainText>().Play("+120");
  scene.Run(0.5f);
  // Halfway through, the text has risen from 100 to above 110 and has begun to fade.
  EXPECT_GT(RectOf(*gain).Position().y, 110);
  EXPECT_LT(gain->Get<CanvasGroup>().options.alpha, 0.9f);
  scene.Run(0.5f);
  EXPECT_EQ(gain->Parent(), &pools.Object());
  EXPECT_FALSE(gain->ActiveSelf());
  // Back in the pool its position is the initial zero, not the one set above, so the next user
  // starts afresh.
  EXPECT_EQ(RectOf(*gain).Position(), Vec2());
}

TEST(ScreenWidthAdapter, ScalesWithinItsBoundsAndNeverTwice) {
  // Removes a screen size that an earlier test may have set.
  App::Reset();
  Scene scene;
  SceneObject& map = scene.Root().AddChild("Map");
  map.SetLocalScale(2);
  map.Add<ScreenWidthAdapter>();
  struct Case {
    Vec2Int screen;
    // The factor is the screen's aspect ratio divided by that of 1080 x 1920, kept within 0.85 and
    // 1.2. For 1080 x 2000 it is 0.54 / 0.5625 = 0.96; 1080 x 2400 would give 0.8 and is raised to
    // 0.85.
    float factor;
  } cases[] = {{{1080, 2400}, 0.85f}, {{1536, 2048}, 1.2f}, {{1080, 1920}, 1}, {{1080, 2000}, 0.96f}};
  for (const Case& entry : cases) {
    App::SetScreenSize(entry.screen);
    scene.Step();
    // One adapter goes through all the sizes, and each factor applies to the original scale of 2.
    // If they were multiplied together, the third case would not come back to exactly 2.
    EXPECT_FLOAT_EQ(map.LocalScale().x, 2 * entry.factor) << entry.screen.y;
  }
}

}  // namespace
