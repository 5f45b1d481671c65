#include "battle/show/battle_temporary_objects.h"

#include <gtest/gtest.h>

#include "engine/core/scene.h"
#include "kit/obj_pools.h"

namespace {

using Registry = BattleTemporaryObjectRegistry;

TEST(BattleTemporaryObjects, NothingStaysBehindAndNothingIsTakenAwayTwice) {
  Scene scene;
  ObjPools& pools = ObjPools::EnsureInstance();
  pools.AddPool({"Shot", [](SceneObject& parent) -> SceneObject& { return parent.AddChild("Shot"); }, 1});
  auto take = [&]() -> SceneObject& {
    SceneObject& shot = *pools.GetPooledObject("Shot");
    Registry::TrackPoolReturnOnBattleEnd(&shot, "Shot");
    shot.SetActive(true);
    return shot;
  };

  // An object that was released isn't touched again, even when it is reused elsewhere.
  SceneObject& shot = take();
  pools.ReturnToPool("Shot", shot);
  EXPECT_EQ(Registry::Count(), 0);
  pools.GetPooledObject("Shot")->SetActive(true);
  Registry::CleanupAll();
  EXPECT_TRUE(shot.ActiveSelf());
  pools.ReturnToPool("Shot", shot);

  // Taken and tracked anew it goes back; the last word about an object counts.
  EXPECT_EQ(&take(), &shot);
  Ref<SceneObject> rope = scene.Root().AddChild("Rope"), spark = scene.Root().AddChild("Spark");
  Registry::TrackDestroyOnBattleEnd(rope.Get());
  Registry::TrackDestroyOnBattleEnd(spark.Get());
  Registry::TrackPoolReturnOnBattleEnd(spark.Get(), "");
  EXPECT_EQ(Registry::Count(), 3);
  Registry::CleanupAll();
  Registry::CleanupAll();
  EXPECT_EQ(Registry::Count(), 0);
  EXPECT_FALSE(shot.ActiveSelf());
  EXPECT_FALSE(rope);
  ASSERT_TRUE(spark);
  EXPECT_FALSE(spark->ActiveSelf());
}

}  // namespace
