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

// The mark on such an object. It leaves the registry when its object is switched off or destroyed, and must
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
