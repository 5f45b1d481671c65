/*
 * Checks the life of components, the object tree, singletons and event listening within a Scene.
 * Probe and Keeper write their callbacks to the shared trace, and Probe can also run a hook that
 * changes the scene from inside a callback. Tests build objects, call Step for a frame and compare
 * what Taken returns, so both the content and the order of callbacks matter. Several checks run
 * straight after a change, because some effects are immediate while others wait for the step.
 */
#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"

namespace {

using Which = SceneObject::Which;
using Trace = std::vector<std::string>;
// Shared by all tests here, so those that read it clear it first.
Trace trace;

// Empties the trace as it returns it, so each comparison covers only what happened since the last
// one.
Trace Taken() { return std::exchange(trace, {}); }

// Records each callback and runs the test's hook inside it.
class Probe : public Component {
 public:
  explicit Probe(std::string name, int order = 0) : name(std::move(name)), order(order) {}
  std::string name;
  int order;
  std::function<void()> onCreate, onStart, onUpdate, onDisable;

 private:
  // Writes the line before running the hook, so whatever the hook triggers appears after it.
  void Note(const char* step, const std::function<void()>& work = {}) {
    trace.push_back(name + " " + step);
    if (work) work();
  }
  int CreationOrder() const override { return order; }
  void OnCreate() override { Note("create", onCreate); }
  void OnEnable() override { Note("enable"); }
  void OnStart() override { Note("start", onStart); }
  void OnUpdate() override { Note("update", onUpdate); }
  void OnLateUpdate() override { Note("late"); }
  void OnDisable() override { Note("disable", onDisable); }
  void OnDestroy() override { Note("destroy"); }
};

class Keeper : public Singleton<Keeper> {
  void OnCreated() override { trace.push_back("keeper created"); }
  void OnDestroy() override { trace.push_back("keeper destroyed"); }
};

TEST(Life, CallbacksComeInOrder) {
  trace.clear();
  Scene scene;
  Subscription loaded = scene.Loaded.Subscribe([] { trace.push_back("loaded"); });
  SceneObject* sleeping = nullptr;
  scene.Load([&](SceneObject& root) {
    root.AddChild("Late").Add<Probe>("late", 100);
    SceneObject& first = root.AddChild("First");
    // Setting the hook after Add is in time only because creation waits until Load has finished
    // building. The component it adds is created and enabled at once, ahead of the enabling of the
    // others, and therefore also starts first.
    first.Add<Probe>("plain").onCreate = [&first] { first.Add<Probe>("added"); };
    // A lower order is created earlier, even if added later: -1000, then 0, then 100.
    first.Add<Probe>("early", -1000);
    sleeping = &root.AddInactiveChild("Sleeping");
    sleeping->Add<Probe>("sleeper");
    EXPECT_EQ(Taken(), Trace{}) << "callbacks wait for the end of building";
  });
  EXPECT_EQ(Taken(), (Trace{"early create", "plain create", "added create", "added enable", "late create",
                            "early enable", "plain enable", "late enable", "loaded"}));
  scene.Step();
  EXPECT_EQ(Taken(),
            (Trace{"added start", "early start", "plain start", "late start", "added update", "early update",
                   "plain update", "late update", "added late", "early late", "plain late", "late late"}));
  scene.Root().FindChild("Late")->Destroy();
  scene.Root().FindChild("First")->Destroy();
  scene.Step();
  // Drops what the two destroyed objects reported, leaving the sleeper as the only probe.
  trace.clear();

  // The first activation creates the component, and later ones merely enable it. Start waits for
  // the next step and happens once, as the last check below shows.
  sleeping->SetActive(true);
  EXPECT_EQ(Taken(), (Trace{"sleeper create", "sleeper enable"}));
  sleeping->SetActive(false);
  sleeping->SetActive(true);
  EXPECT_EQ(Taken(), (Trace{"sleeper disable", "sleeper enable"}));
  scene.Step();
  EXPECT_EQ(Taken(), (Trace{"sleeper start", "sleeper update", "sleeper late"}));

  Probe& sleeper = sleeping->Get<Probe>();
  sleeper.SetEnabled(false);
  scene.Step();
  EXPECT_EQ(Taken(), (Trace{"sleeper disable"}));
  sleeper.SetEnabled(true);
  scene.Step();
  EXPECT_EQ(Taken(), (Trace{"sleeper enable", "sleeper update", "sleeper late"}));
}

TEST(Life, DestroyedInsideItsOwnCallback) {
  trace.clear();
  Scene scene;
  SceneObject& panel = scene.Root().AddChild("Panel");
  SceneObject& button = panel.AddChild("Button");
  button.AddChild("Label").Add<Probe>("label");
  Probe& probe = button.Add<Probe>("button");
  Ref<SceneObject> label = button.FindChild("Label");
  int objects = scene.ObjectCount();
  // The object disappears from lookups and from its parent at once, while the component itself
  // must last until its callback is over.
  probe.onUpdate = [&] {
    button.Destroy();
    EXPECT_FALSE(label);
    EXPECT_EQ(panel.ChildCount(), 0);
    EXPECT_EQ(scene.FindAny<Probe>(Which::All), nullptr);
    EXPECT_EQ(&probe.Get<Probe>(), &probe) << "the rest of the callback still works";
    // Additions to a destroyed object never come to life: no "too late" appears in the trace.
    button.Add<Probe>("too late");
    button.AddChild("Too late").Add<Probe>("too late");
    throw std::runtime_error("a failure here ends this callback only");
  };
  probe.onDisable = [&] {
    EXPECT_EQ(&probe.Get<Probe>(), &probe);
    // Creating objects elsewhere still works during destruction. The smoke is created and enabled,
    // but doesn't start in the step already under way.
    panel.AddChild("Smoke").Add<Probe>("smoke");
  };
  trace.clear();
  Log::Capture log;
  scene.Step();
  EXPECT_EQ(Taken(),
            (Trace{"label start", "button start", "label update", "button update", "button disable",
                   "smoke create", "smoke enable", "button destroy", "label disable", "label destroy"}));
  EXPECT_TRUE(log.Contains("[Probe] a failure here ends this callback only"));
  // Button and label are gone and the smoke has come: -2 + 1 = -1.
  EXPECT_EQ(scene.ObjectCount(), objects - 1) << "two gone, the smoke is new";
}

TEST(Life, OneSingletonAtATime) {
  trace.clear();
  {
    Scene scene;
    EXPECT_FALSE(Keeper::HasInstance());
    SceneObject& first = scene.Root().AddChild("First");
    Keeper& keeper = first.Add<Keeper>();
    Ref<SceneObject> second = scene.Root().AddChild("Second");
    // The rejected instance leaves no line in the trace, neither for its creation nor for its end.
    second->Add<Keeper>();
    EXPECT_FALSE(second) << "the second instance destroys its object";
    scene.Step();
    EXPECT_EQ(Keeper::Instance(), &keeper);
    EXPECT_EQ(Taken(), Trace{"keeper created"});

    first.Destroy();
    EXPECT_FALSE(Keeper::HasInstance());
    // The old keeper gave up its place at once but reports its end only after this new one is
    // created. That late end must not clear the new instance.
    Keeper& next = Keeper::EnsureInstance();
    scene.Step();
    EXPECT_EQ(Keeper::Instance(), &next) << "destroying the old instance doesn't affect the new one";
    EXPECT_EQ(next.Object().Name(), "Keeper_Auto");
    EXPECT_EQ(Taken(), (Trace{"keeper created", "keeper destroyed"}));
  }
  // The end of the scene released the instance, so the next scene can have its own.
  EXPECT_FALSE(Keeper::HasInstance());
}

TEST(Tree, Lookups) {
  Scene scene;
  SceneObject& a = scene.Root().AddChild("A");
  SceneObject& hidden = a.AddInactiveChild("B");
  Probe& inHidden = hidden.AddChild("C").Add<Probe>("hidden");
  Probe& shown = a.AddChild("B").AddChild("D").Add<Probe>("shown");
  Probe& own = a.Add<Probe>("own");

  EXPECT_EQ(a.FindInChildren<Probe>(), &own);
  // The results follow the tree, not the order of adding: own was added last. The inactive B hides
  // everything below it unless Which::All is asked for.
  EXPECT_EQ(a.FindAllInChildren<Probe>(), (std::vector<Probe*>{&own, &shown}));
  EXPECT_EQ(scene.FindAll<Probe>(Which::All), (std::vector<Probe*>{&own, &inHidden, &shown}));
  EXPECT_EQ(hidden.FindInChildren<Probe>(), nullptr);
  // The search upwards begins with the object itself.
  EXPECT_EQ(shown.Object().FindInParents<Probe>(), &shown);
  EXPECT_EQ(shown.Object().Parent()->FindInParents<Probe>(), &own);
  EXPECT_EQ(scene.Root().FindChild("A/B/D"), &shown.Object()) << "the first B has no D";
  // A plain name is looked up among direct children only, whereas FindObject searches the whole
  // scene.
  EXPECT_EQ(scene.Root().FindChild("D"), nullptr);
  EXPECT_EQ(scene.FindObject("D"), &shown.Object());
}

TEST(Tree, MovesKeepOrderPlaceAndActivity) {
  trace.clear();
  Scene scene;
  SceneObject& from = scene.Root().AddChild("From", {10, 0});
  SceneObject& to = scene.Root().AddChild("To", {0, 5});
  to.SetLocalRotation(90);
  to.SetLocalScale(2);
  SceneObject& child = from.AddChild("Child", {1, 2});
  child.Add<Probe>("child");

  // The child stands at (10, 0) + (1, 2) = (11, 2). Its local values must change to cancel the new
  // parent's offset, 90 degree turn and doubled size.
  child.SetParent(to, SceneObject::Keep::World);
  EXPECT_NEAR(Distance(child.WorldPosition(), {11, 2}), 0, 1e-5);
  EXPECT_NEAR(child.WorldRotation(), 0, 1e-5);
  EXPECT_EQ(child.WorldScale(), (Vec2{1, 1}));
  child.SetParent(from);
  EXPECT_EQ(child.ChildCount() + from.ChildCount(), 1);
  from.SetParent(child);
  EXPECT_EQ(from.Parent(), &scene.Root()) << "an object can't become its own ancestor";

  SceneObject& last = from.AddChild("Last");
  last.SetAsFirstSibling();
  EXPECT_EQ(child.SiblingIndex(), 1);
  // An index past the end means the last place, here 1 of two children.
  last.SetSiblingIndex(99);
  EXPECT_EQ(last.SiblingIndex(), 1);

  trace.clear();
  SceneObject& closed = scene.Root().AddInactiveChild("Closed");
  // The child keeps its own active flag but stops working, since an ancestor is inactive.
  child.SetParent(closed);
  EXPECT_TRUE(child.ActiveSelf());
  EXPECT_FALSE(child.ActiveInTree());
  EXPECT_EQ(Taken(), Trace{"child disable"});
  closed.Destroy();
  Ref<SceneObject> homeless = last;
  last.SetParent(closed);
  EXPECT_FALSE(homeless) << "an object moved into a destroyed one is destroyed too";
}

class Counter : public Component {
 public:
  explicit Counter(Event<>& event, int& calls) : event_(event), calls_(calls) {}

 private:
  void OnEnable() override {
    // Listen ties the subscription to the component's working state, so there is no matching code
    // in OnDisable. Enabling again subscribes again.
    Listen(event_, [this] { ++calls_; });
  }
  Event<>& event_;
  int& calls_;
};

TEST(Listen, EndsAtOnceWhenTheComponentStopsWorking) {
  struct Case {
    const char* what;
    void (*change)(Counter&);
    int calls;
  } cases[] = {
      {"disabled", [](Counter& counter) { counter.SetEnabled(false); }, 0},
      {"parent deactivated", [](Counter& counter) { counter.Object().Parent()->SetActive(false); }, 0},
      {"parent destroyed", [](Counter& counter) { counter.Object().Parent()->Destroy(); }, 0},
      {"enabled again",
       [](Counter& counter) {
         counter.SetEnabled(false);
         counter.SetEnabled(true);
       },
       1},
  };
  for (const Case& test : cases) {
    // Declared before the scene, so the event outlives the component listening to it.
    Event<> event;
    int calls = 0;
    Scene scene;
    // The change comes right before the raise with no step between, so the listener must be
    // detached immediately. After disabling and enabling, one call shows that the old subscription
    // didn't remain beside the new one.
    test.change(scene.Root().AddChild("List").AddChild("Row").Add<Counter>(event, calls));
    event.Raise();
    EXPECT_EQ(calls, test.calls) << test.what;
  }
}

TEST(Life, AnEmptyRefOrMissingSingletonEndsOnlyTheCallback) {
  Scene scene;
  Log::Capture log;
  Ref<Keeper> keeper = scene.Root().AddChild("Manager").Add<Keeper>();
  EXPECT_EQ(&Keeper::Require(), keeper.Get());
  // Leaves the Ref empty and the singleton missing, so both accesses below fail inside their
  // listeners. The event logs each failure and goes on, and nothing but "last" is reached.
  keeper->Object().Destroy();

  Event<> event;
  std::string reached;
  event.Always([&] { reached += keeper->Object().Name(); });
  event.Always([&] { reached += Keeper::Require().Object().Name(); });
  event.Always([&] { reached += "last"; });
  event.Raise();
  EXPECT_EQ(reached, "last");
  EXPECT_EQ(log.Count(Log::Level::Error), 2);
  EXPECT_TRUE(log.Contains("Keeper")) << "the log names the missing class";
}

}  // namespace
