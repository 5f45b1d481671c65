#pragma once
#include <string>

#include "engine/core/object.h"

// Objects that belong to a battle, but to none of its units: shots, ropes, impacts. Whatever is still there
// when the battle ends is removed.
class BattleTemporaryObjectRegistry {
 public:
  static void TrackDestroyOnBattleEnd(SceneObject* target);
  static void TrackPoolReturnOnBattleEnd(SceneObject* target, const std::string& poolTag);
  static void CleanupAll();
  static int Count();
};

// A new child of the scene's root, destroyed at the battle's end at the latest.
SceneObject& AddTemporaryBattleObject(std::string name, Vec2 place = {});
// An active pooled effect at a world position, returned at the battle's end at the latest. Null in an
// unwatched battle and without such a pool.
SceneObject* TakePooledBattleEffect(const std::string& poolTag, Vec2 place);

// The mark on a tracked object. It leaves the registry when its object is switched off or destroyed, and must
// be set anew when a pooled one is taken again.
class BattleTemporaryObjectHandle : public Component {
 public:
  enum class CleanupMode { Destroy, ReturnToPool };
  static void Configure(SceneObject* target, CleanupMode mode, const std::string& poolTag);
  void CleanupImmediately();

 private:
  void OnDisable() override;
  CleanupMode mode_ = CleanupMode::Destroy;
  std::string poolTag_;
};
