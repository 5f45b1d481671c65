/*
 * Paints a unit's health and mana, its rider's portrait and its cataclysm's letter around one
 * plate. The binder makes the view as a child of the unit, and in its late update places it, turns
 * it upright and hands it the current values. Paint works only from what was stored then and asks
 * the character nothing.
 */
#include "battle/show/character_hud.h"

#include <algorithm>
#include <array>

#include "battle/show/battle_order.h"
#include "battle/show/battle_show.h"
#include "battle/units/character_base.h"
#include "engine/draw/painter.h"

namespace {

// In picture units, around the middle of the plate.
constexpr Rect Plate{{-46, -15}, {92, 30}};
// Bar and shine share their top edge, as -1 + 13 and 8 + 4 are both 12. They are painted with the
// same share and so end at the same point on the right.
constexpr Rect HealthBar{{-43, -1}, {86, 13}}, HealthShine{{-43, 8}, {86, 4}};
constexpr Rect ManaBar{{-43, -12}, {86, 8}}, ManaShine{{-43, -7}, {86, 3}};
// Both frames keep a gap of 2 from the plate, which reaches from -46 to 46.
constexpr Rect RiderFrame{{-84, -18}, {36, 36}}, CataclysmFrame{{48, -18}, {36, 36}};
constexpr float FrameWidth = 3;
constexpr Color Dark = Color::Hex(0x15171b), RiderGround = Color::Hex(0xebe6c7);

void PaintRect(Painter& painter, const Rect& area, Color color) { painter.Image({}, area, {color}); }

void PaintShare(Painter& painter, Rect area, float share, Color color) {
  // Only the width shrinks, so a bar empties from the right: half health leaves 43 of 86 units.
  area.size.x *= share;
  if (share > 0) PaintRect(painter, area, color);
}

// A rectangle without its corners.
void PaintPlate(Painter& painter, const Rect& area, float cut, Color color) {
  const float left = area.min.x, bottom = area.min.y, right = area.Max().x, top = area.Max().y;
  // The eight points run around the shape, starting at the left end of the bottom edge.
  const Vec2 rim[] = {{left + cut, bottom}, {right - cut, bottom}, {right, bottom + cut},
                      {right, top - cut},   {right - cut, top},    {left + cut, top},
                      {left, top - cut},    {left, bottom + cut}};
  std::array<Painter::Vertex, 12> corners;
  // Three quads of four corners each: the bottom strip, the middle across the full width, and the
  // top strip.
  std::ranges::transform(std::array{7, 0, 1, 2, 7, 2, 3, 6, 6, 3, 4, 5}, corners.begin(), [&](int corner) {
    return Painter::Vertex{rim[corner], color};
  });
  painter.Quads(corners);
}

// Returns the area within the border for the caller to paint in: a frame of 36 leaves 30 on each
// side.
Rect PaintFrame(Painter& painter, const Rect& frame, Color ground) {
  const Rect inside{frame.min + Vec2{FrameWidth, FrameWidth},
                    frame.size - Vec2{2 * FrameWidth, 2 * FrameWidth}};
  PaintPlate(painter, frame, 5, Dark);
  PaintPlate(painter, inside, 2, ground);
  return inside;
}

// Shows only the head: a whole figure would be too small to recognise.
void PaintHead(Painter& painter, const Picture& figure, const Rect& area) {
  constexpr float PortraitSize = 58;
  constexpr Vec2 HeadCenter{0.5f, 0.68f};
  painter.PushClip(area);
  // Shifts the figure so that its head point lies at the area's centre. The figure's 58 units
  // exceed the area, and the clip cuts off the rest.
  painter.Image(figure, {area.Center() - HeadCenter * PortraitSize, {PortraitSize, PortraitSize}}, {});
  painter.PopClip();
}

}  // namespace

CataclysmBadge CataclysmBadge::Of(CataclysmType type) {
  switch (type) {
    case CataclysmType::None:
      return {};
    case CataclysmType::Radiation:
      return {"辐", Color::Hex(0x75ff33)};
    case CataclysmType::PyroErosion:
      return {"炎", Color::Hex(0xff5214)};
    case CataclysmType::Frostbite:
      return {"冰", Color::Hex(0x57dbff)};
    case CataclysmType::Ossification:
      return {"骨", Color::Hex(0xdbcc9e)};
    case CataclysmType::Weathering:
      return {"风", Color::Hex(0xd1e047)};
  }
  return {};
}

void CharacterHudView::SetBars(float health, float mana) {
  // PaintShare multiplies widths by these shares, so values outside 0 to 1 would draw past the
  // plate or backwards.
  health_ = Clamp01(health);
  mana_ = Clamp01(mana);
}

void CharacterHudView::SetBattleBadges(const CharacterRuntime& character) {
  rider_ = character.GetBadgeSprite();
  const CataclysmSourceSnapshot source = character.GetEffectiveCataclysmSource();
  const CataclysmType type = source.IsValid() ? source.type : CataclysmType::None;
  // This runs with each update of the bars, so the letter is laid out again only when the type
  // changes. The rider is stored before this return and stays current.
  if (type == cataclysm_) return;
  cataclysm_ = type;
  letter_ = TextLayout::Make(CataclysmBadge::Of(type).letter,
                             {.size = 26, .outline = 0.14f, .wrap = false, .rich = false}, {});
}

void CharacterHudView::Paint(Painter& painter) const {
  // Scales picture units down to world units for everything up to PopPlace.
  painter.PushPlace(ToWorld() * Affine::Of({}, 0, Vec2{1, 1} / BattleShow::PictureUnits));
  PaintPlate(painter, Plate, 3, Dark);
  PaintShare(painter, HealthBar, health_, Color::Hex(0x5fc04a));
  PaintShare(painter, HealthShine, health_, Color::Hex(0xa4e487));
  PaintShare(painter, ManaBar, mana_, Color::Hex(0x3f86d8));
  PaintShare(painter, ManaShine, mana_, Color::Hex(0x8cc0f4));
  // The frame is an argument and therefore painted before the head that goes on top of it.
  if (rider_) PaintHead(painter, rider_, PaintFrame(painter, RiderFrame, RiderGround));
  if (cataclysm_ != CataclysmType::None) {
    PaintFrame(painter, CataclysmFrame, CataclysmBadge::Of(cataclysm_).ground);
    painter.Text(letter_, CataclysmFrame.Center());
  }
  painter.PopPlace();
}

void CharacterHudBinder::Initialize(CharacterBase& target) {
  target_ = target;
  // A second call only changes the target and keeps the view.
  if (!view_) {
    view_ = Object().AddChild("CharacterHud", worldOffset).Add<CharacterHudView>();
    view_->SetOrder(BattleOrder::Bars);
  }
  SetHudVisible(true);
}

void CharacterHudBinder::SetHudVisible(bool visible) {
  SetEnabled(visible);
  if (view_) view_->SetVisible(visible);
}

void CharacterHudBinder::OnLateUpdate() {
  if (!BattleShow::Watched() || !target_ || !target_->Runtime() || !view_) return;
  SceneObject& bars = view_->Object();
  // Set in world space, because as a child of the unit the view would otherwise swing around it
  // when the unit turns.
  bars.SetWorldPosition(Object().WorldPosition() + worldOffset);
  bars.SetLocalRotation(-Object().LocalRotation());
  const CharacterRuntime& character = *target_->Runtime();
  const CharacterStats& stats = character.Stats();
  const float maxMana = stats.maxMana.GetValue();
  // The lower limit of 1 prevents a division by zero; a unit without mana shows an empty bar.
  view_->SetBars(stats.currentHealth / std::max(stats.maxHealth.GetValue(), 1.0f),
                 maxMana > 0 ? stats.currentMana / maxMana : 0);
  view_->SetBattleBadges(character);
}
