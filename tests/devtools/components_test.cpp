/*
 * Runs small components on one object in a scene of its own. Tests add the component, let time
 * pass with Hold or send pointer input, then judge it by its public members, the object's position
 * or the captured log.
 */
#include "battle/units/character_base.h"
#include "devtools/components/movement_system.h"
#include "devtools/components/player.h"
#include "devtools/components/test_components.h"
#include "devtools/components/ui_debug_raycast_logger.h"
#include "devtools/debug_characters.h"
#include "engine/draw/camera.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "support/screen_test.h"

namespace {

struct SmallComponents : ScreenTest {
  Camera& camera = root.AddChild("Camera").Add<Camera>();
  SceneObject& object = root.AddChild("Object");
  Log::Capture log;
};

TEST_F(SmallComponents, PlayerCarriesExperienceOverSeveralLevels) {
  const CharacterStatTemplateSO person;
  Player& player = object.Add<Player>(&person);
  // One call pays for more than one level and leaves 0 over; the next level then costs 225.
  player.AddExperience(250);
  EXPECT_EQ(std::tuple(player.level, player.currentExperience, player.experienceToNextLevel),
            std::tuple(3, 0, 225));
  EXPECT_EQ(player.stats->currentHealth, person.baseMaxHealth + 40);
}

TEST_F(SmallComponents, MovementEntersOnceAndIgnoresASecondMove) {
  object.Add<CharacterBase>().BindRuntime(
      DebugCharacters::CreateDebugRuntime(&DebugCharacters::TrainingDummyTemplate()));
  auto& movement = object.Add<MovementSystem>();
  movement.EnterScene({3, 0});
  // The entrance starts 10 units left of its target, and half of it is done after 0.75 seconds.
  EXPECT_NEAR(object.WorldPosition().x, -7, 0.001);
  Hold(0.75f);
  EXPECT_NEAR(movement.GetMovementProgress(), 0.5, 0.05);
  // Called in the middle of the entrance, this must not divert it: the object still ends at {3,
  // 0}. The second EnterScene is refused with a log message.
  movement.SetPositionByIndex(2, 10, 0);
  Hold(3);
  movement.EnterScene({9, 9});
  EXPECT_TRUE(log.Contains("已经在场景内"));
  EXPECT_EQ(object.WorldPosition(), (Vec2{3, 0}));
}

TEST_F(SmallComponents, TweenedObjectIsDraggedWithoutAJump) {
  object.Add<TweenTest>();
  object.Add<ClickArea>();
  object.Add<test1>();
  Hold(2.2f);
  // The drag moves by (-2, -3). The object ends at {0, -1} and not under the pointer at {0.3, -1},
  // so the offset of 0.3 at the grab is kept.
  driver.Drag(camera.ToScreen({2.3f, 2}), camera.ToScreen({0.3f, -1}));
  EXPECT_LT(Distance(object.WorldPosition(), {0, -1}), 0.02f);
}

TEST_F(SmallComponents, RaycastLoggerListsTheTopmostHits) {
  // The limit shortens the list, not the count: both images are hit, but just the later one, which
  // lies on top, is named.
  object.Add<UIDebugRaycastLogger>().maxResults = 1;
  for (const char* name : {"Lower", "Upper"}) AddRect(canvas, name, RectTransform::Fill()).Add<Image>();
  Tap("@500,500");
  EXPECT_TRUE(log.Contains("Hit Count: 2"));
  EXPECT_TRUE(log.Contains("path=Interface/Upper"));
  EXPECT_FALSE(log.Contains("Lower"));
}

}  // namespace
