#pragma once
#include "engine/core/scene.h"
#include "kit/obj_pools.h"
#include "kit/ui_manager.h"
#include "support/rig.h"

// A scene with the game's content, the pools, and a UIManager with its layer roots; a test adds the managers
// and panels it needs. A table of cases makes one ScreenRig a row.
struct ScreenRig : Rig {
  ScreenRig();

  Scene scene;
  SceneObject& root = scene.Root();
  UIManager& panels = root.AddChild("UIManager").Add<UIManager>();
  ObjPools& pools = root.AddChild("ObjPools").Add<ObjPools>();
  SceneObject& canvas = BuildPanelLayers(root, panels);
};

//   struct Recruiting : ScreenTest {
//     Recruiting() {
//       BuildCharacterManagers(root);
//       AddPanel<RecruitPanel>(panels, UILayer::Base).Open();
//     }
//   };
//   TEST_F(Recruiting, RefusesWithoutGold) { Tap("#RecruitButton"); EXPECT_TRUE(See("金币不足。")); }
struct ScreenTest : testing::Test, ScreenRig {};
