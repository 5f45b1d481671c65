/*
 * Holds the appearance and flight settings of a skill's projectile as plain data, with defaults
 * for most of its numbers. The FIELDS list repeats the members by name, so adding or renaming one
 * means changing both places.
 */
#pragma once
#include "engine/data/definitions.h"

// How a skill's projectile looks and flies.
struct SkillProjectileStyleSO : Definition {
  std::string projectilePrefab;  // names of the objects to build; empty: the plain look below
  std::string impactPrefab;
  std::string impactPoolTag;
  Picture fallbackSprite;
  Color bodyColor, trailColor, impactColor;
  float bodyLength = 0.2f;
  float bodyThickness = 0.05f;
  int sortingOrder = 250;
  bool runtimeTrailEnabled = true;
  float trailTime = 0.12f;
  float trailStartWidthMultiplier = 0.95f;
  float trailEndWidth = 0.01f;
  float speed = 10;  // world units per second
  // At the default speed of 10, 0.12 seconds covers 1.2 world units and the 0.45 below covers 4.5.
  float minFlightDuration = 0.12f;
  float maxFlightDuration = 0.45f;
  float arcHeight = 0.2f;
  Curve travelCurve = Curve::Linear(0, 0, 1, 1);
  // Starts and ends at 0 and reaches 1 halfway, so a height scaled by it vanishes at both ends of
  // the path.
  Curve arcCurve{{{0, 0, 0, 0}, {0.5f, 1, 0, 0}, {1, 0, 0, 0}}};
  bool rotateAlongPath = true;
  float spinAngleAmplitude = 0;  // degrees
  float impactScale = 0.4f;

  FIELDS(projectilePrefab, impactPrefab, impactPoolTag, fallbackSprite, bodyColor, trailColor, impactColor,
         bodyLength, bodyThickness, sortingOrder, runtimeTrailEnabled, trailTime, trailStartWidthMultiplier,
         trailEndWidth, speed, minFlightDuration, maxFlightDuration, arcHeight, travelCurve, arcCurve,
         rotateAlongPath, spinAngleAmplitude, impactScale)
};
