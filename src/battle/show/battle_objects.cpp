/*
 * Assembles units, shot effects, impacts and damage numbers from components, and registers their
 * builders with the object pools. AddBattlePools ties each builder to a tag, and code such as
 * BattleShootView later asks for objects by that tag. Both kinds of unit share BuildBody and
 * differ in body type, name and facing. Sprite sizes are given in picture units and turned into
 * world units by PictureUnit.
 */
#include "battle/show/battle_objects.h"

#include "battle/show/battle_order.h"
#include "battle/show/battle_shoot_view.h"
#include "battle/show/battle_show.h"
#include "battle/show/battle_unit_death_view.h"
#include "battle/show/battle_unit_summon_spawn_view.h"
#include "battle/show/character_hud.h"
#include "battle/show/damage_text_popup.h"
#include "battle/show/skill_effect_objects.h"
#include "battle/units/battle_unit_motion.h"
#include "battle/units/enemy_character.h"
#include "battle/units/player_character.h"
#include "engine/anim/motion.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite.h"
#include "engine/draw/world_text.h"
#include "kit/obj_pools.h"

// 96 picture units make one world unit, so a unit's picture of 180 is 1.875 wide.
static constexpr float PictureUnit = 1 / BattleShow::PictureUnits;

// The template of an unbound body, and of default enemies.
static const CharacterStatTemplateSO& Dummy() {
  // Made on the first call and kept until the program ends, so the pointers that bodies hold to it
  // stay valid.
  static const CharacterStatTemplateSO dummy = [] {
    CharacterStatTemplateSO person;
    person.name = person.characterID = "Dummy";
    person.characterName = "稻草人";
    person.characterPortrait = Picture("people/enemy-scarecrow");
    return person;
  }();
  return dummy;
}

// `forward` is 1 for a unit that faces right and -1 for one that faces left. The unit stays
// inactive until its components and fields are set, so nothing that runs on activation meets a
// half-built body.
template <class Body>
static SceneObject& BuildBody(SceneObject& parent, const char* name, float forward) {
  SceneObject& unit = parent.AddInactiveChild(name);
  auto& picture = unit.AddChild("Picture").Add<Sprite>(
      {.order = BattleOrder::Units, .size = Vec2{180, 180} * PictureUnit});
  unit.Add<BattleUnitMotion>();
  // The muzzle lies 76 / 96, about 0.79 units, from the middle, on the side the unit faces.
  unit.Add<BattleShootView>().muzzleOffset = {76 * PictureUnit * forward, 0};
  unit.Add<BattleUnitDeathView>().dissolveRenderers = {picture};
  unit.Add<BattleUnitSummonSpawnView>();
  unit.Add<CharacterHudBinder>();
  auto& body = unit.Add<Body>();
  // Stands in until another template is bound, so the pointer is set from the start.
  body.characterTemplate = &Dummy();
  body.facesLeft = forward < 0;
  // Numbers rise between the bars and the row above, side by side when they follow quickly.
  body.feedback.damagePopupOffset = {0, 1.35f};
  body.feedback.statusPopupLift = 0.08f;
  body.feedback.damagePopupVerticalMove = 0.4f;
  body.feedback.damagePopupHorizontalSpread = 0.65f;
  body.feedback.damagePopupHorizontalMove = 0.1f;
  body.feedback.healImpactOffset = {};
  unit.SetActive(true);
  return unit;
}
SceneObject& BuildPlayerCharacter(SceneObject& parent) {
  return BuildBody<PlayerCharacter>(parent, "PlayerCharacter", 1);
}
SceneObject& BuildEnemyCharacter(SceneObject& parent) {
  return BuildBody<EnemyCharacter>(parent, "EnemyCharacter", -1);
}

SceneObject& BuildBulletTracer(SceneObject& parent) {
  SceneObject& tracer = parent.AddChild("BulletTracer");
  // The pivot lies near the right end, so the object's position marks the tip and the tail trails
  // behind. That tail is 0.95 * 150 / 96, about 1.48 units, close to the TracerLength by which
  // BattleShootView scales it.
  tracer.Add<Sprite>({.picture = "effects/fx-tracer",
                      .order = BattleOrder::Effects,
                      .size = Vec2{150, 30} * PictureUnit,
                      .pivot = {0.95f, 0.5f}});
  return tracer;
}

// Scales an impact up each time it is shown.
class ImpactPop : public Component {
  // Runs on each activation. The scale is set back to 0.7 first, since a reused object may still
  // have the 1.25 at which its last showing ended.
  void OnEnable() override {
    Object().SetLocalScale(0.7f);
    Motions::Scale(Object(), 1.25f, 0.12f).With(Ease::OutQuad);
  }
};

SceneObject& BuildHitImpact(SceneObject& parent) {
  SceneObject& impact = parent.AddChild("HitImpact");
  impact.Add<ImpactPop>();
  // One step above the other effects, so the flash covers the tracer that arrives there.
  impact.Add<Sprite>(
      {.picture = "effects/fx-hit", .order = BattleOrder::Effects + 1, .size = Vec2{76, 76} * PictureUnit});
  return impact;
}

SceneObject& BuildDamageText(SceneObject& parent) {
  SceneObject& popup = parent.AddChild("DamageText");
  // The text is laid out in picture units and the whole object scaled down: size 48 becomes half a
  // world unit.
  popup.SetLocalScale(PictureUnit);
  popup.Add<WorldText>(
      {.style = {.size = 48, .outline = 0.25f, .rich = false}, .order = BattleOrder::Numbers});
  popup.Add<DamageTextPopup>();
  return popup;
}

// A single particle whose lower and upper bounds are equal, so each showing looks alike: 160 / 96,
// about 1.67 units in size, moving 0.5 * 0.6 = 0.3 units in its life. It does not play on
// activation, so whoever takes it must start it.
SceneObject& BuildHealImpact(SceneObject& parent) {
  SceneObject& impact = parent.AddChild("HealImpact");
  impact.Add<Particles>({.picture = "effects/fx-heal",
                         .burst = 1,
                         .duration = 0.1f,
                         .playOnEnable = false,
                         .minLife = 0.6f,
                         .maxLife = 0.6f,
                         .minSpeed = 0.5f,
                         .maxSpeed = 0.5f,
                         .spread = 0,
                         .radius = 0,
                         .minSize = 160 * PictureUnit,
                         .maxSize = 160 * PictureUnit,
                         .endSize = 1,
                         .order = BattleOrder::Effects});
  return impact;
}

// Bounds that differ make the 14 streaks scatter unevenly. Sizes here are world units already,
// without PictureUnit. Like the heal impact, it has to be started by its user.
SceneObject& BuildFrostbiteFreezeImpact(SceneObject& parent) {
  SceneObject& impact = parent.AddChild("FrostbiteFreezeImpact");
  const Color ice = Color::Hex(0x7fd0f0);
  impact.Add<Particles>({.picture = "effects/fx-streak",
                         .burst = 14,
                         .duration = 0.1f,
                         .playOnEnable = false,
                         .minLife = 0.3f,
                         .maxLife = 0.6f,
                         .minSpeed = 1,
                         .maxSpeed = 2.5f,
                         .radius = 0.3f,
                         .minSize = 0.12f,
                         .maxSize = 0.3f,
                         .gravity = 3,
                         .spin = 200,
                         .startColor = {.mode = StartColor::Mode::TwoColors, .color = ice},
                         .order = BattleOrder::Effects});
  return impact;
}

// The tags are a contract with the code that takes the objects: "BulletTracer" and "HitImpact",
// for example, are the default tags in BattleShootView. Renaming one here means renaming it there
// too.
void AddBattlePools() {
  ObjPools& pools = ObjPools::EnsureInstance();
  pools.AddPool({"PlayerCharacter", BuildPlayerCharacter, 8});
  pools.AddPool({"EnemyCharacter", BuildEnemyCharacter, 8});
  pools.AddPool({"BulletTracer", BuildBulletTracer, 16});
  pools.AddPool({"HitImpact", BuildHitImpact, 16});
  pools.AddPool({"DamageText", BuildDamageText, 32});
  pools.AddPool({"HealImpact", BuildHealImpact, 8});
  pools.AddPool({"FrostbiteFreezeImpact", BuildFrostbiteFreezeImpact, 4});
  AddSkillEffectPools(pools);
}
