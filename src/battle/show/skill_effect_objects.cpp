/*
 * Registers pools whose builders make the short bursts and the motorbike that projectile styles
 * can name. A burst is two objects: the outer one is left for the style to scale, while SkillBurst
 * animates the inner picture, so the two scales multiply. The burst runs on its own clock and
 * destroys the outer object at the end.
 */
#include "battle/show/skill_effect_objects.h"

#include "battle/show/battle_order.h"
#include "engine/core/clock.h"
#include "engine/draw/line.h"
#include "engine/draw/sprite.h"
#include "kit/obj_pools.h"

namespace {

// Grows and fades its picture, then destroys its object. The style sets the object's scale and the tint.
class SkillBurst : public Component {
 public:
  static constexpr float Seconds = 0.25f, StartScale = 0.4f;
  Ref<Sprite> picture;

 private:
  void OnUpdate() override {
    elapsed_ += Clock::Delta();
    const float age = Clamp01(elapsed_ / Seconds), left = 1 - age;
    // Fast at first: at half age the scale is 1 - 0.6 * 0.125 = 0.925, while the alpha is still
    // 0.875.
    picture->Object().SetLocalScale(Lerp(1.0f, StartScale, left * left * left));
    // Takes the sprite's current colour and replaces just the alpha, so a tint set from outside
    // stays.
    picture->SetTint(picture->Look().tint.WithAlpha(1 - age * age * age));
    if (age >= 1) Object().Destroy();
  }
  float elapsed_ = 0;
};

SceneObject& BuildSkillBurst(SceneObject& parent, const char* picture) {
  SceneObject& burst = parent.AddChild("SkillBurst");
  SceneObject& look = burst.AddChild("Picture");
  // Already small before the first update, so the burst never shows at full size first.
  look.SetLocalScale(SkillBurst::StartScale);
  burst.Add<SkillBurst>().picture = look.Add<Sprite>({.picture = picture, .order = BattleOrder::Effects + 1});
  return burst;
}

// Flipped: only enemies ride it, from right to left.
SceneObject& BuildMotorbike(SceneObject& parent) {
  const Color rust = Color::Hex(0xb5482f);
  SceneObject& bike = parent.AddChild("Motorbike");
  bike.Add<Sprite>({.picture = "effects/shot-motorbike", .order = BattleOrder::Effects, .flipX = true});
  bike.Add<Trail>({.time = 0.12f,
                   .startWidth = 0.3f,
                   .startColor = rust,
                   .endColor = rust.WithAlpha(0),
                   .order = BattleOrder::Effects - 1});
  return bike;
}

}  // namespace

void AddSkillEffectPools(ObjPools& pools) {
  // Static, because the builders below keep references to these entries and may run after this
  // function has returned.
  static constexpr struct {
    const char *tag, *picture;
  } Bursts[] = {{"BlastBurst", "effects/impact-blast"},   {"DustBurst", "effects/impact-dust"},
                {"HealBurst", "effects/impact-heal"},     {"HitBurst", "effects/fx-hit"},
                {"ShardsBurst", "effects/impact-shards"}, {"SparkBurst", "effects/impact-spark"},
                {"SplashBurst", "effects/impact-splash"}};
  // Templates never return to their pools, so none is made ahead.
  for (const auto& burst : Bursts)
    pools.AddPool({burst.tag, [&burst](SceneObject& parent) -> SceneObject& {
                     return BuildSkillBurst(parent, burst.picture);
                   }});
  pools.AddPool({"Motorbike", BuildMotorbike});
}
