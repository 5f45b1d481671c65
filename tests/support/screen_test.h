#pragma once
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "kit/obj_pools.h"
#include "kit/ui_manager.h"
#include "support/rig.h"

// Adds the interface, the pools, and a UIManager with its layer roots to a fixture that has a `scene`, such
// as Depot or Arena. A test adds the managers and panels it needs; a table of cases makes one rig a row.
template <class Fixture>
struct ScreenRigWith : Rig, Fixture {
  template <class... Args>
  explicit ScreenRigWith(const Args&... args) : Fixture(args...) {
    InstallInterface(this->scene);
  }

  SceneObject& root = this->scene.Root();
  UIManager& panels = root.AddChild("UIManager").Add<UIManager>();
  ObjPools& pools = ObjPools::HasInstance() ? ObjPools::Require() : root.AddChild("ObjPools").Add<ObjPools>();
  SceneObject& canvas = BuildPanelLayers(root, panels);
};

struct EmptyScene {
  Scene scene;
};
using ScreenRig = ScreenRigWith<EmptyScene>;

//   struct Recruiting : ScreenTest {
//     Recruiting() {
//       BuildCharacterManagers(root);
//       AddPanel<RecruitPanel>(panels, UILayer::Base).Open();
//     }
//   };
//   TEST_F(Recruiting, RefusesWithoutGold) { Tap("#RecruitButton"); EXPECT_TRUE(See("金币不足。")); }
struct ScreenTest : testing::Test, ScreenRig {};
