/*
 * Follows panels through opening, focus, closing and destruction by having them write down their
 * callbacks. Noted adds this record to any panel class; Shop slides and blocks input to the world,
 * while Hint closes without sliding and blocks nothing. The tests let scene time pass and then
 * compare the collected notes, so the order of the callbacks is checked as well as their number.
 */
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"
#include "support/screen_test.h"

namespace {

// Records its callbacks.
template <class Base>
class Noted : public Base {
 public:
  std::string notes;
  std::function<void()> onClose;
  void OnFocus() override { notes += "focus "; }
  void OnBlur() override { notes += "blur "; }
  // Empties the notes as it returns them, so each check sees only what happened since the last
  // one.
  std::string Take() { return std::exchange(notes, {}); }

 protected:
  void OnBuild() override { notes += "build "; }
  void OnOpen(const std::any& context) override {
    Base::OnOpen(context);
    const int* number = ContextAs<int>(context);
    notes += number ? "open" + std::to_string(*number) + " " : "open ";
  }
  void OnClose() override {
    // The note comes before the callback, so whatever onClose triggers is listed after "close ".
    notes += "close ";
    if (onClose) onClose();
  }
};
class Shop : public Noted<SlideAnimatedPanel> {
 public:
  bool BlocksWorldInput() const override { return true; }
};
class Hint : public Noted<UIPanel> {};

struct Panels : ScreenTest {
  Shop* shop = &AddPanel<Shop>(panels, UILayer::Base);
  Hint* hint = &AddPanel<Hint>(panels, UILayer::Base);
};

TEST(PanelRegistry, TakesPanelsThatPrecedeTheManagerInTheScene) {
  Scene scene;
  scene.Load([](SceneObject& root) {
    // The panel is added before any manager exists, so the manager has to pick it up when it
    // arrives.
    AddRect(root, "Hint", RectTransform::Fill()).Add<Hint>();
    root.AddChild("UIManager").Add<UIManager>();
  });
  EXPECT_NE(FindPanel<Hint>(), nullptr);
}

TEST_F(Panels, OpenAndCloseByTheirClass) {
  panels.Open<Hint>(7);  // before its first frame: it stays open
  scene.Step();
  EXPECT_TRUE(hint->IsOpen());
  EXPECT_FALSE(shop->IsOpen());
  EXPECT_EQ(hint->Take(), "build open7 focus ");

  panels.Open<Shop>();
  EXPECT_EQ(hint->Take(), "blur ");
  EXPECT_TRUE(panels.IsWorldInputBlocked());
  panels.Open<Shop>(8);  // an open one shows the new context
  EXPECT_EQ(shop->Take(), "build open focus open8 focus ");

  panels.Close<Shop>();
  // The repeated close falls into the slide and must not add a second "blur close" to the notes.
  panels.Close<Shop>();
  EXPECT_TRUE(shop->IsOpen()) << "it slides out first";
  // Input stays blocked until the slide is over, not just until the close is requested.
  EXPECT_TRUE(panels.IsWorldInputBlocked());
  scene.Run(0.5f);
  EXPECT_FALSE(shop->IsOpen());
  EXPECT_FALSE(panels.IsWorldInputBlocked());
  EXPECT_EQ(shop->Take(), "blur close ");
}

TEST_F(Panels, OpeningWhileSlidingOutCancelsTheClose) {
  scene.Step();
  panels.Open<Shop>();
  scene.Run(0.5f);
  // Taken after the slide in has ended, as the place to which the interrupted slide must return.
  Vec2 rest = shop->Rectangle().Position();
  panels.Close<Shop>();
  scene.Run(0.1f);
  EXPECT_TRUE(shop->IsSliding());
  panels.Open<Shop>();
  scene.Run(0.5f);
  EXPECT_TRUE(shop->IsOpen());
  EXPECT_FALSE(shop->IsSliding());
  EXPECT_EQ(shop->Rectangle().Position(), rest);
  // There is no "close " here: the slide out never finished. The blur came when the close began,
  // so the panel gets focus again.
  EXPECT_EQ(shop->Take(), "build open focus blur open focus ");
}

TEST_F(Panels, CloseIsIgnoredAndOpenDeferredWhileAPanelCloses) {
  // Generic because Hint and Shop share no type that has the notes. Each goes through four cases:
  // closing or reopening, from AnyClosing or from OnClose.
  const auto check = [&](auto& panel) {
    for (const bool fromOnClose : {false, true}) {
      for (const bool reopen : {false, true}) {
        SCOPED_TRACE(testing::Message()
                     << panel.Object().Name() << (fromOnClose ? ", OnClose" : ", AnyClosing"));
        panel.Open();
        Hold(0.5f);
        panel.Take();
        // Runs in the middle of closing. A further close must change nothing, and an open has to
        // wait until the current close is complete.
        const std::function<void()> interfere = [&] { reopen ? panel.Open(9) : panel.Close(); };
        const Subscription closing = UIPanel::AnyClosing().Subscribe([&](UIPanel&) {
          if (!fromOnClose) interfere();
        });
        const Subscription closed = panel.Closed.Subscribe([&](UIPanel&) { panel.notes += "closed "; });
        panel.onClose = fromOnClose ? interfere : nullptr;
        panel.Close();
        Hold(1);
        panel.onClose = nullptr;
        // "open9" after "closed" shows that the reopening waits for the Closed subscribers. There
        // is no focus or blur, since the panel is opened directly and not through the manager.
        EXPECT_EQ(panel.Take(), reopen ? "close closed open9 " : "close closed ");
        EXPECT_EQ(panel.IsOpen(), reopen);
        EXPECT_EQ(panels.IsWorldInputBlocked(), reopen && panel.BlocksWorldInput());
        EXPECT_EQ(panel.Rectangle().Position(), Vec2());
      }
    }
  };
  check(*hint);
  check(*shop);
}

TEST_F(Panels, AContextOfAnUnexpectedTypeIsAnError) {
  Log::Capture log;
  panels.Open<Hint>();
  // Listing float as an accepted type avoids the error, but the result is still null because the
  // pointer is for int.
  EXPECT_EQ((ContextAs<int, float>(1.5f)), nullptr);
  EXPECT_EQ(log.Count(Log::Level::Error), 0);
  panels.Open<Hint>(1.5f);
  EXPECT_TRUE(log.Contains("Unexpected context: float instead of int"));
}

TEST_F(Panels, ADestroyedPanelIsMissing) {
  scene.Step();
  panels.Open<Shop>();
  shop->Object().Destroy();
  // The panel was open and blocking when it was destroyed, so the block has to go with it.
  EXPECT_FALSE(panels.IsWorldInputBlocked());
  EXPECT_EQ(panels.Registry().TryGet<Shop>(), nullptr);
  EXPECT_THROW(panels.Open<Shop>(), std::out_of_range);
  // Unlike opening, closing a missing panel is expected not to throw.
  panels.Close<Shop>();
}

}  // namespace
