#pragma once
#include <string>

#include "basics/damage.h"
#include "battle/show/damage_text_popup.h"
#include "engine/core/object.h"

class CharacterBase;

// What a character shows of hits and heals: a flash, rising numbers and words, sparks of healing.
class HitFeedback {
 public:
  explicit HitFeedback(CharacterBase& character) : character_(character) {}

  bool enableHitFlash = true;
  Color hitFlashColor;
  float hitFlashDuration = 0.08f;
  std::string damagePopupPoolTag = "DamageText";
  Vec2 damagePopupOffset;
  float statusPopupLift = 0;             // words start this much above the numbers, in lanes of their own
  float damagePopupRecentWindow = 0.3f;  // closer ones spread over three lanes
  float damagePopupHorizontalSpread = 0.22f;
  float damagePopupHorizontalMove = 0.28f;
  float damagePopupVerticalMove = 1;
  std::string healImpactPoolTag = "HealImpact";
  Vec2 healImpactOffset{0, 0.35f};
  float healImpactRecentWindow = 0.12f;

  void PlayHitFlash();
  void ShowDamagePopup(const DamageResult& result);
  void ShowStatusPopup(const std::string& content);
  void TryPlayHealImpact(float appliedHealing);
  void Reset();  // the picture in its own colours

  // A pooled effect on the character that returns by itself. False outside a battle.
  bool PlayPooledEffect(const std::string& poolTag, Vec2 offset);

 private:
  Routine FadeFlash();
  void Popup(std::string content, DamagePopupType type, DamageType damageType);
  int AllocateDamagePopupSequence(DamagePopupType type);
  static float GetDamagePopupLane(int sequence);

  CharacterBase& character_;
  RoutineHandle flash_;
  struct RecentPopups {
    double lastTime = -999;
    int count = 0;
  } recentNumbers_, recentWords_;
  double lastHealImpactTime_ = -999;
};
