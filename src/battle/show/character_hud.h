#pragma once
#include "basics/cataclysm.h"
#include "engine/data/fields.h"
#include "engine/draw/renderable.h"
#include "engine/draw/text_layout.h"

class CharacterBase;
class CharacterRuntime;

// The letter and background of a cataclysm's badge; empty for none.
struct CataclysmBadge {
  const char* letter = "";
  Color ground = Color::Clear;

  static CataclysmBadge Of(CataclysmType type);
};

// Draws a unit's bars and badges in one go: health, mana, the rider of a vehicle on the left, the cataclysm
// on the right.
class CharacterHudView : public Renderable {
 public:
  void SetBars(float health, float mana);  // shares
  void SetBattleBadges(const CharacterRuntime& character);

  float Health() const { return health_; }
  float Mana() const { return mana_; }
  const Picture& RiderBadge() const { return rider_; }
  CataclysmType Cataclysm() const { return cataclysm_; }

  void Paint(Painter& painter) const override;

 private:
  float health_ = 1, mana_ = 1;
  Picture rider_;
  CataclysmType cataclysm_ = CataclysmType::None;
  TextLayout letter_;
};

// Keeps the bars upright above their character, and their values current.
class CharacterHudBinder : public Component {
 public:
  Vec2 worldOffset{0, 0.98f};  // the middle of the plate, from that of the cell

  void Initialize(CharacterBase& target);
  void SetHudVisible(bool visible);

 private:
  void OnLateUpdate() override;
  Ref<CharacterBase> target_;
  Ref<CharacterHudView> view_;
};
