#pragma once
#include <vector>

#include "engine/core/object.h"

// Scales objects by how much wider or narrower the screen is than the reference, within bounds.
class ScreenWidthAdapter : public Component {
 public:
  struct Options {
    std::vector<Ref<SceneObject>> targetRoots;  // empty: its own object
    Vec2 reference{1080, 1920};
    bool uniformScale = true;  // false scales only the width
    Vec2 scaleClamp{0.85f, 1.2f};
  };
  ScreenWidthAdapter() = default;
  explicit ScreenWidthAdapter(Options options) : options_(std::move(options)) {}

  static float GetSafeAspect(float width, float height) { return height > 0 ? width / height : 1; }

 private:
  void OnCreate() override;
  void OnEnable() override { Apply(); }
  void OnUpdate() override;
  void Apply();

  struct Target {
    Ref<SceneObject> object;
    Vec2 baseScale;
  };
  Options options_;
  std::vector<Target> targets_;
  Vec2Int appliedTo_;
};
