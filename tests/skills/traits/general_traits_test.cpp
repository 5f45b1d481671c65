/*
 * Checks traits that act on basic attacks, on being hurt, or on the stats and choices of their
 * carrier. Chance is taken out of the tests by scripted draws or a critical rate of 1, so that
 * exact results can be expected. The stun cases go through the shortcuts of TraitField, the dual
 * shot plays a real battle in a SkillField, and the last test adds traits at run time and then
 * rebuilds the state.
 */
#include "skills/traits/before_cast/target_policy.h"
#include "skills/traits/general/basic_attack_stun.h"
#include "skills/traits/general/battle_behavior.h"
#include "skills/traits/general/character_stat.h"
#include "skills/traits/general/nearest_dual_shot.h"
#include "skills/traits/general/retaliate_stun.h"
#include "skills/traits/general/target_max_health_damage.h"
#include "skills/traits/trait_field.h"

namespace {

TEST(GeneralTraits, StunsNeedLuckAndARealHit) {
  const BasicAttackStunTraitSO onAttack;
  const RetaliateStunTraitSO onHurt;
  // The draws lie around the two chances: an attack stuns at 0.1 but not at 0.3, being hurt stuns
  // at 0.3 but not at 0.5. The dodged, killed and reflection rows use a lucky draw, so that only
  // their own condition can prevent the stun.
  const struct {
    const char* name;
    float draw;
    std::function<void(TraitField&)> act;
    bool stuns;
  } cases[] = {
      {"attack", 0.1f, [](TraitField& f) { f.Attack({.finalDamage = 5}); }, true},
      {"unlucky attack", 0.3f, [](TraitField& f) { f.Attack({.finalDamage = 5}); }, false},
      {"dodged attack", 0.1f, [](TraitField& f) { f.Attack({.isDodged = true}); }, false},
      {"hurt", 0.3f, [](TraitField& f) { f.Hurt(5); }, true},
      {"unlucky hurt", 0.5f, [](TraitField& f) { f.Hurt(5); }, false},
      {"killed", 0.3f, [](TraitField& f) { f.Hurt(5000); }, false},
      {"reflection", 0.3f,
       [](TraitField& f) {
         // Hurt has no way to mark damage as reflected, so this row builds the hit itself.
         f.carrier->ReceiveDamage({.baseDamage = 5, .isReflectedDamage = true, .sourceRuntime = f.enemy});
       },
       false},
  };
  for (const auto& c : cases) {
    TraitField field({&onAttack, &onHurt});
    // The script starts after the field is built, so that the setup can't use up the draw.
    const Random::Script draws({c.draw});
    c.act(field);
    EXPECT_EQ(field.enemy->IsStunned(), c.stuns) << c.name;
  }
}

TEST(GeneralTraits, AShotCrushesItsTargetAndAlsoHitsTheNearestOther) {
  const NearestDualBasicAttackTraitSO dual;
  const BasicAttackTargetMaxHealthDamageTraitSO crush;
  EquipmentData gun;
  gun.itemSubType = ItemSubType::Weapon;
  SkillField field;
  const CharacterPtr shooter = field.Player({2, 2}, [&](CharacterStatTemplateSO& person) {
    person.characterTraits = {&dual, &crush};
    person.defaultWeapon = &gun;
    person.baseAttackRange = 5;
    // A certain critical hit gives every shot at the nearest enemy the same damage, which is
    // compared exactly below.
    person.baseCriticalRate = 1;
  });
  // Counted in steps along the grid, the diagonal enemy and the one in the same row are both 2
  // cells from the shooter. The second shot is expected to go to the one in the same row.
  const CharacterPtr nearest = field.Enemy({3, 2}), diagonal = field.Enemy({3, 3}),
                     sameRow = field.Enemy({4, 2});
  field.Begin();
  field.LetAct(shooter);
  field.Run(4);
  // Without a hit the loop below would check nothing and the next comparison could pass as 0 = 0.
  ASSERT_FALSE(field.HitsOn(nearest).empty());
  for (const SkillField::Hit& hit : field.HitsOn(nearest)) EXPECT_EQ(hit.result.finalDamage, 50);
  EXPECT_EQ(field.HitsOn(sameRow).size(), field.HitsOn(nearest).size());
  EXPECT_EQ(field.Lost(diagonal), 0);
}

TEST(GeneralTraits, ARebuildKeepsTheTemplatesCopiesAndRemovesTheOthers) {
  const CharacterStatTraitSO strong;
  BattleBehaviorTraitSO shy;
  shy.addSkillCastChance = -0.25f;
  shy.overrideTargetPolicy = true;
  shy.targetPolicy = BattleTargetPolicy::Random;
  const PrimarySkillTargetPolicyTraitSO weakest;
  TraitField field({&strong});
  CharacterRuntime& hero = *field.carrier;
  const float chance = hero.CurrentSkillCastChance();
  // One more copy of the trait from the template raises the attack from 11 to 12, and two copies
  // of −0.25 lower the cast chance by 0.5.
  hero.RegisterTemporaryTraitDefinitions({&strong, &shy, &shy, &weakest}, "Test");
  EXPECT_EQ(hero.Stats().attack.GetValue(), 12);
  EXPECT_FLOAT_EQ(hero.CurrentSkillCastChance(), chance - 0.5f);
  EXPECT_EQ(hero.CurrentTargetPolicy(), BattleTargetPolicy::Random);
  EXPECT_EQ(hero.GetPrimarySkillTargetPolicy(), BattleTargetPolicy::LowestHealthPercent);
  // The rebuild drops what was registered at run time, so the attack returns to 11 and not to the
  // bare 10.
  hero.RebuildTraitState();
  EXPECT_EQ(hero.Stats().attack.GetValue(), 11);
  EXPECT_EQ(hero.CurrentSkillCastChance(), chance);
  EXPECT_EQ(hero.GetPrimarySkillTargetPolicy(), BattleTargetPolicy::FrontlineFirst);
}

}  // namespace
