#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"

namespace {

// Writes down what happens to it.
template <class Base>
class Noted : public Base {
 public:
  std::string notes;
  void OnFocus() override { notes += "focus "; }
  void OnBlur() override { notes += "blur "; }
  std::string Take() { return std::exchange(notes, {}); }

 protected:
  void OnBuild() override { notes += "build "; }
  void OnOpen(const std::any& context) override {
    Base::OnOpen(context);
    const int* number = ContextAs<int>(context);
    notes += number ? "open" + std::to_string(*number) + " " : "open ";
  }
  void OnClose() override { notes += "close "; }
};
class Shop : public Noted<SlideAnimatedPanel> {
 public:
  bool BlocksWorldInput() const override { return true; }
};
class Hint : public Noted<UIPanel> {};

struct Stage {
  Scene scene;
  UIManager* manager = nullptr;
  Shop* shop = nullptr;
  Hint* hint = nullptr;

  Stage() {
    InstallInterface(scene);
    scene.Load([&](SceneObject& root) {
      SceneObject& canvas = AddOverlayCanvas(root, "Interface", 0);
      // Panels register although they stand before their manager in the scene.
      shop = &AddPanel<Shop>(canvas, "Shop");
      hint = &AddPanel<Hint>(canvas, "Hint");
      manager = &root.AddChild("UIManager").Add<UIManager>();
      manager->SetLayerRoot(UILayer::Base, AddRect(canvas, "Base", RectTransform::Fill()));
    });
  }
};

TEST(Panels, OpenAndCloseByTheirClass) {
  Stage stage;
  stage.manager->Open<Hint>(7);  // before its first frame: it stays open
  stage.scene.Step();
  EXPECT_TRUE(stage.hint->IsOpen());
  EXPECT_FALSE(stage.shop->IsOpen());
  EXPECT_EQ(stage.hint->Take(), "build open7 focus ");

  stage.manager->Open<Shop>();
  EXPECT_EQ(stage.hint->Take(), "blur ");
  EXPECT_TRUE(stage.manager->IsWorldInputBlocked());
  stage.manager->Open<Shop>(8);  // an open one shows the new context
  EXPECT_EQ(stage.shop->Take(), "build open focus open8 focus ");

  stage.manager->Close<Shop>();
  stage.manager->Close<Shop>();
  EXPECT_TRUE(stage.shop->IsOpen()) << "it slides out first";
  EXPECT_TRUE(stage.manager->IsWorldInputBlocked());
  stage.scene.Run(0.5f);
  EXPECT_FALSE(stage.shop->IsOpen());
  EXPECT_FALSE(stage.manager->IsWorldInputBlocked());
  EXPECT_EQ(stage.shop->Take(), "blur close ");
}

TEST(Panels, OpeningWhileSlidingOutTakesTheCloseBack) {
  Stage stage;
  stage.scene.Step();
  stage.manager->Open<Shop>();
  stage.scene.Run(0.5f);
  Vec2 rest = stage.shop->Rectangle().Position();
  stage.manager->Close<Shop>();
  stage.scene.Run(0.1f);
  EXPECT_FALSE(InteractableInTree(stage.shop->Object())) << "its buttons are over";
  stage.manager->Open<Shop>();
  stage.scene.Run(0.5f);
  EXPECT_TRUE(stage.shop->IsOpen());
  EXPECT_TRUE(InteractableInTree(stage.shop->Object()));
  EXPECT_EQ(stage.shop->Rectangle().Position(), rest);
  EXPECT_EQ(stage.shop->Take(), "build open focus blur open focus ");
}

TEST(Panels, ADestroyedPanelIsMissing) {
  Stage stage;
  stage.scene.Step();
  stage.manager->Open<Shop>();
  stage.shop->Object().Destroy();
  EXPECT_FALSE(stage.manager->IsWorldInputBlocked());
  EXPECT_EQ(stage.manager->Registry().TryGet<Shop>(), nullptr);
  EXPECT_THROW(stage.manager->Open<Shop>(), std::out_of_range);
  stage.manager->Close<Shop>();
}

}  // namespace
