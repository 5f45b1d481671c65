#pragma once
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "engine/core/color.h"
#include "engine/core/object.h"

struct DamagePopupRequest {
  std::string content;
  DamagePopupType popupType = DamagePopupType::NormalDamage;
  DamageType damageType = DamageType::Physical;
  Vec2 worldPosition;
  Vec2 moveOffset;  // zero: the popup's own
};

// A number or word that rises over a character, fades, and returns to its pool.
// A new one pushes those that it would cover upward.
class DamageTextPopup : public Component {
 public:
  std::string poolTag = "DamageText";
  float duration = 0.8f;
  Vec2 moveOffset{0, 1};

  void Play(const DamagePopupRequest& request);

  struct Style {
    Color color;
    float scale = 1, duration = 1;
  };
  static Style GetStyle(DamagePopupType popupType, DamageType damageType);

 private:
  void OnDisable() override;
  Routine Rise(Vec2 offset, float seconds);
  Rect GlyphBounds() const;
  float ShiftIntoView(Vec2 offset) const;  // sideways, so that the whole rise is visible
  void PushUpCovered(const std::vector<DamageTextPopup*>& popups) const;

  RoutineHandle routine_;
  Vec2 start_;
  Vec2 baseScale_{1, 1};
  bool hasBaseScale_ = false;
};
