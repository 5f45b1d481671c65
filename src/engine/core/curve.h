#pragma once
#include <cstddef>
#include <vector>

// A value over time: cubic between keys by their tangents, held outside.
struct Curve {
  struct Key {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;
  };
  std::vector<Key> keys;

  float At(float time) const;

  static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
  static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);  // flat tangents
};
