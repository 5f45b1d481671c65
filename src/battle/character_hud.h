#pragma once
#include "characters/cataclysm.h"
#include "engine/data/fields.h"
#include "engine/draw/renderable.h"

class CharacterBase;
class CharacterRuntime;

// Draws a unit's bars and badges in one go: health, mana, the vehicle's badge on the left, the cataclysm's on
// the right.
class CharacterHudView : public Renderable {
 public:
  void SetBars(float health, float mana);  // shares
  void SetBattleBadges(const CharacterRuntime& character);

  Rect WorldBounds() const override;
  void Paint(Painter& painter) const override;

 private:
  float health_ = 1, mana_ = 1;
  Picture vehicleBadge_;
  CataclysmType cataclysm_ = CataclysmType::None;
};

// Keeps the bars above their character, upright, and their values true.
class CharacterHudBinder : public Component {
 public:
  Vec2 worldOffset{0, 0.98f};  // the middle of the plate, from that of the cell

  void Initialize(CharacterBase& target);
  void SetHudVisible(bool visible);

 private:
  void OnLateUpdate() override;
  void OnDisable() override;
  Ref<CharacterBase> target_;
  Ref<CharacterHudView> view_;
};
