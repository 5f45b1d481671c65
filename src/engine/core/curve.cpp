/*
 * Samples a keyed curve by cubic Hermite interpolation, and needs its keys in order of time.
 */
#include "engine/core/curve.h"

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  if (time <= keys.front().time) return keys.front().value;
  for (std::size_t i = 1; i < keys.size(); ++i) {
    const Key &a = keys[i - 1], &b = keys[i];
    if (time > b.time) continue;
    float width = b.time - a.time;
    if (width <= 0) return b.value;
    // Tangents are slopes over time, so they are multiplied by the width, as t runs from 0 to 1.
    // With flat tangents, t = 0.5 gives the mean of both values.
    float t = (time - a.time) / width, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * width * a.outTangent +
           (-2 * t3 + 3 * t2) * b.value + (t3 - t2) * width * b.inTangent;
  }
  return keys.back().value;
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
  // Equal slopes at both ends make the cubic a straight line.
  float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
  return {{{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}}};
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
  return {{{fromTime, fromValue, 0, 0}, {toTime, toValue, 0, 0}}};
}
