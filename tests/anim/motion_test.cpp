/*
 * Checks motions by stepping a scene by hand in frames of chosen length. The tests start motions
 * through the Motions factories, advance time with Step or Run, and then read the object's
 * transform and, in many cases, the notes, in which Noted records the order of the callbacks.
 * "done" stands for arrival and comes right before "end"; a motion that is stopped or replaced
 * gets "end" alone.
 */
#include "engine/anim/motion.h"

#include <gtest/gtest.h>

#include <fmt/format.h>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace {

class MotionTest : public testing::Test {
 protected:
  // The time scale belongs to Clock rather than to the scene, so it is reset on both sides;
  // otherwise a test that sets it to 0 would freeze scaled motions in the next one.
  void SetUp() override { Clock::SetScale(1); }
  void TearDown() override { Clock::SetScale(1); }

  // Notes how a motion ends: "a done, a end".
  Motion Noted(const std::string& name, Motion motion) {
    // The name is captured by value because the callbacks run long after Noted has returned.
    return motion.OnDone([this, name] { Note(name + " done"); }).OnEnd([this, name] { Note(name + " end"); });
  }
  void Note(const std::string& line) { notes += (notes.empty() ? "" : ", ") + line; }

  Scene scene;
  // Initialised from the scene, which therefore has to be declared before it.
  SceneObject& object = scene.Root().AddChild("Thing");
  // Members are destroyed in reverse order, so this string goes before the scene. A callback run
  // by the scene's destruction would write into a dead string; the end of
  // EndsBeforeItsTargetIsFreed checks that none runs then.
  std::string notes;
};

TEST_F(MotionTest, ArrivesExactlyAndOnTime) {
  Vec2 goal{0.1f, -0.7f};
  // OutBack overshoots on its way, and the goal is compared with ==, so the last step has to leave
  // exactly the goal and not a nearly equal interpolated value.
  Motion move = Noted("move", Motions::Move(object, goal, 0.3f).With(Ease::OutBack));
  scene.Run(0.2f, 0.1f);
  EXPECT_TRUE(move.Running());
  scene.Step(0.1f);
  EXPECT_FALSE(move.Running());
  EXPECT_EQ(object.LocalPosition(), goal);
  EXPECT_EQ(notes, "move done, move end");
}

TEST_F(MotionTest, ZeroLengthIsDoneInTheNextStepEvenAtTimeScaleZero) {
  Clock::SetScale(0);
  scene.Step();
  // Noted attaches its callbacks after the factory has returned, so even a motion of length 0 has
  // to wait for the next step to report its end.
  Noted("zero", Motions::Scale(object, 2, 0));
  // At scale 0 the scaled rotation stays at 0 degrees, while Real() makes the other motion follow
  // real time and finish within the second.
  Motion slow = Motions::Rotate(object, 90, 1), real = Motions::MoveLocal(object, {1, 0}, 1).Real();
  EXPECT_EQ(notes, "");
  scene.Run(1);
  EXPECT_EQ(notes, "zero done, zero end");
  EXPECT_EQ(object.LocalRotation(), 0);
  EXPECT_FALSE(real.Running());
  EXPECT_TRUE(slow.Running());
}

TEST_F(MotionTest, SequencesNestAndLoseNoTimeBetweenSteps) {
  // 10 × 0.025 s, a pause and two side by side, in frames of 0.1 s that fit none of the steps.
  std::vector<Motion> steps;
  for (int i = 1; i <= 10; ++i) steps.push_back(Motions::MoveLocal(object, {float(i), 0}, 0.025f));
  steps.push_back(Motions::Pause(0.05f));
  steps.push_back(Motions::Together({Noted("turn", Motions::Rotate(object, 90, 0.1f)),
                                     Motions::Sequence({Motions::Scale(object, 2, 0.1f),
                                                        Noted("scale", Motions::Scale(object, 1, 0.1f))})}));
  Motion all = Noted("all", Motions::Sequence(std::move(steps)));
  // In 0.2 s fit eight steps of 0.025 s, so x is 8. If each frame began just one new step, x would
  // be 2.
  scene.Run(0.2f, 0.1f);
  EXPECT_NEAR(object.LocalPosition().x, 8, 1e-3);
  // Now at 0.4 s: the moves took 0.25 s and the pause lasted until 0.3 s, so the turn has just
  // ended and the first scaling has reached 2. The way back to 1 takes the last 0.1 s.
  scene.Run(0.2f, 0.1f);
  EXPECT_EQ(notes, "turn done, turn end");
  EXPECT_NEAR(object.LocalScale().x, 2, 1e-3);
  scene.Step(0.1f);
  EXPECT_EQ(notes, "turn done, turn end, scale done, scale end, all done, all end");
  EXPECT_EQ(Motions::RunningCount(), 0);
}

TEST_F(MotionTest, ANewMotionReplacesTheOldOneOfItsKind) {
  Motion current;
  auto start = [&](const std::string& name, float x) {
    // Clears whatever handle is current when the motion ends. The old motion therefore has to end
    // inside MoveLocal, before the new handle is assigned here.
    current = Noted(name, Motions::MoveLocal(object, {x, 0}, 1)).OnEnd([&] { current = {}; });
  };
  Motion turn = Motions::Rotate(object, 90, 1);
  start("old", 10);
  scene.Run(0.5f, 0.1f);
  start("new", 0);
  EXPECT_EQ(notes, "old end");
  EXPECT_TRUE(current.Running()) << "the end of the old motion cleared the new one's handle";
  EXPECT_TRUE(turn.Running());
  scene.Step(0.1f);
  // The old motion had gone from 0 to 5 in half of its second; the new one covers a tenth of the
  // way from 5 back to 0, which gives 4.5.
  EXPECT_NEAR(object.LocalPosition().x, 4.5f, 1e-3) << "continues from the old motion's value";
}

TEST_F(MotionTest, AReplacedStepEndsItsSequenceButNotItsNeighbours) {
  SceneObject& other = scene.Root().AddChild("Other");
  Motion pulse =
      Noted("pulse", Motions::Sequence({Motions::Scale(object, 2, 0.5f), Motions::Scale(object, 1, 0.5f)}));
  Motion pair = Noted("pair", Motions::Together({Motions::MoveLocal(object, {5, 0}, 0.5f),
                                                 Motions::MoveLocal(other, {5, 0}, 0.5f)}));
  scene.Step(0.1f);
  // Displaces the step of the pulse that is running. The whole sequence ends with it, without
  // "done", since its second step would otherwise start later and pull the scale to 1.
  Motions::Scale(object, 3, 0.1f);
  // Displaces one half of the pair. The other half goes on for its 0.5 s, and the pair still
  // counts as done.
  Motions::MoveLocal(object, {0, 0}, 0.1f);
  EXPECT_EQ(notes, "pulse end");
  scene.Run(1, 0.1f);
  EXPECT_EQ(object.LocalScale().x, 3);
  EXPECT_EQ(object.LocalPosition().x, 0);
  EXPECT_EQ(other.LocalPosition().x, 5);
  EXPECT_EQ(notes, "pulse end, pair done, pair end");
}

TEST_F(MotionTest, StopStaysAndCompleteJumps) {
  Motion stopped = Noted("stopped", Motions::MoveLocal(object, {10, 0}, 1));
  Motion completed =
      Noted("completed", Motions::Sequence({Motions::Scale(object, 5, 1), Motions::Scale(object, 3, 1)}));
  scene.Step(0.5f);
  stopped.Stop();
  // Completing a sequence goes through to its last step, so the scale is 3 and not the 5 of the
  // step that was running.
  completed.Complete();
  EXPECT_NEAR(object.LocalPosition().x, 5, 1e-3);
  EXPECT_EQ(object.LocalScale().x, 3);
  EXPECT_EQ(notes, "stopped end, completed done, completed end");
}

TEST_F(MotionTest, GoesOnWhileItsTargetIsInactive) {
  Motions::MoveLocal(object, {1, 0}, 0.1f);
  object.SetActive(false);
  scene.Run(0.2f);
  EXPECT_EQ(object.LocalPosition().x, 1);
}

TEST_F(MotionTest, ElementsOfTheInterfaceMoveAndFade) {
  SceneObject& panel = AddRect(scene.Root(), "Panel", RectTransform::Centered(100, 100));
  auto& group = panel.Add<CanvasGroup>({.alpha = 0});
  // Still running when MoveAnchored starts below. Unless it is displaced, it goes on pulling the
  // panel towards 500, 500.
  Motions::MoveLocal(panel, {500, 500}, 1);
  scene.Step(0.1f);
  Motions::Together({Motions::MoveAnchored(RectOf(panel), {40, 0}, 0.2f), Motions::Fade(group, 1, 0.2f)});
  EXPECT_EQ(Motions::RunningCount(), 1) << "all kinds of movement share one channel";
  scene.Run(0.2f, 0.1f);
  EXPECT_EQ(RectOf(panel).Position(), (Vec2{40, 0}));
  EXPECT_EQ(group.options.alpha, 1);
}

// Its callbacks use the component that started it, so they must run before that is freed, whenever in the
// frame it is destroyed.
class Restless : public Component {
 public:
  explicit Restless(std::string& notes) : notes_(notes) {}
  void OnCreate() override {
    // The test destroys the object during the pause of 5 s, so the "e" comes from the destruction.
    // The sequence has to end with the target of its second step although that step hasn't begun.
    Motions::Sequence({Motions::Pause(5), Motions::Scale(Object(), 2, 1)}).OnEnd([this] { notes_ += "e"; });
  }
  void OnDestroy() override {
    notes_ += "d";
    // Destroys another object from inside a destruction, so the second one's motion has to be
    // ended while the first is being cleaned up.
    if (victim) victim->Destroy();
  }
  Ref<SceneObject> victim;

 private:
  std::string& notes_;
};

TEST_F(MotionTest, EndsBeforeItsTargetIsFreed) {
  std::string log;
  SceneObject& first = scene.Root().AddChild("First");
  SceneObject& second = scene.Root().AddChild("Second");
  first.Add<Restless>(log).victim = &second;
  second.Add<Restless>(log);
  scene.Step();
  first.Destroy();
  scene.Step();
  // Each "e" comes before the "d" of its own object: first the pair of the first object, then that
  // of its victim.
  EXPECT_EQ(log, "eded") << "the second is destroyed by the first one's end";
  EXPECT_EQ(Motions::RunningCount(), 0);

  log.clear();
  {
    // Lives in an inner block so that it is destroyed while the log can still be read.
    Scene other;
    other.Root().AddChild("Last").Add<Restless>(log);
    other.Step();
  }
  EXPECT_EQ(log, "d") << "no callbacks run when the scene is destroyed";
}

TEST_F(MotionTest, AFailingCallbackEndsOnlyItself) {
  Log::Capture log;
  Motions::Value(object, 1, [](float) { throw std::runtime_error("broken"); });
  Motions::MoveLocal(object, {1, 0}, 0.1f).OnDone([] { throw std::runtime_error("broken too"); });
  Noted("good", Motions::Scale(object, 2, 0.1f));
  scene.Run(0.2f);
  EXPECT_EQ(notes, "good done, good end");
  // One error for each motion. The first would fail again in each frame of its second if its first
  // failure didn't end it.
  EXPECT_EQ(log.Count(Log::Level::Error), 2);
  EXPECT_EQ(Motions::RunningCount(), 0);
}

}  // namespace
