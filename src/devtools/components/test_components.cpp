/*
 * Small components for trying the engine: a two-second move, and dragging that follows the pointer
 * from press to release.
 */
#include "devtools/components/test_components.h"

#include "engine/anim/motion.h"
#include "engine/draw/camera.h"
#include "engine/ui/pointer.h"

static Vec2 PointerInWorld() {
  const Camera* camera = Camera::Main();
  return camera ? camera->ToWorld(Pointer::Position()) : Vec2{};
}

void TweenTest::OnStart() { Motions::Move(Object(), {2, 2}, 2); }

void test1::OnEnable() {
  isDragging_ = false;
  Listen(Get<ClickArea>().OnPress, [this] {
    // Keeps the grabbed spot under the pointer; without it the object's origin would jump there.
    offset_ = Object().WorldPosition() - PointerInWorld();
    isDragging_ = true;
  });
  Listen(Get<ClickArea>().OnRelease, [this] { isDragging_ = false; });
}

void test1::OnUpdate() {
  if (isDragging_) Object().SetWorldPosition(PointerInWorld() + offset_);
}
