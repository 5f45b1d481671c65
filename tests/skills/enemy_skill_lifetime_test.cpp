/*
 * Casts the skill of each enemy in the loaded content that has one and isn't recruitable, then
 * checks that no hit, temporary object or stat modifier outlives the battle.
 */
#include "battle/show/battle_temporary_objects.h"
#include "skills/skill_field.h"
#include "support/content.h"

namespace {

// Each enemy's skill is cut off just after its impact step, with projectiles, hooks and ticks under way.
TEST(EnemySkills, LeaveNothingBehindWhenTheCasterDiesOrTheBattleEnds) {
  LoadContent();
  for (const CharacterStatTemplateSO* enemy : Definitions::All<CharacterStatTemplateSO>()) {
    if (enemy->isRecruitable || !enemy->primarySkillConfig.definition) continue;
    for (const bool casterDies : {true, false}) {
      SCOPED_TRACE(fmt::format("{}, caster dies: {}", enemy->name, casterDies));
      SkillField field;
      const CharacterPtr caster = field.Add(BattleSide::Enemy, {5, 2}, CharacterRuntime::Create(enemy));
      const CharacterList others{field.Enemy({5, 4}), field.Player({0, 2}), field.Player({1, 1})};
      field.Begin();
      // Caster and ally are below half health, so skills that wait for a wounded unit have
      // something to do.
      field.SetHealth(caster, 0.4f);
      field.SetHealth(others[0], 0.4f);
      field.Cast(caster);
      // The extra 0.05 seconds carry the cast just past its windup.
      field.Run(caster->ResolvePrimarySkill().windupTime + 0.05f);
      if (casterDies) {
        field.Kill(caster);
        field.Run(1);
      }
      field.battle.StopBattle();
      // Hits made before the stop are legitimate; once they are cleared, only later ones can fail
      // the check.
      field.hits.clear();
      field.Run(5);
      EXPECT_TRUE(field.hits.empty());
      EXPECT_EQ(BattleTemporaryObjectRegistry::Count(), 0);
      for (const CharacterPtr& other : others) {
        EXPECT_TRUE(other->Stats().physicalResist.StatModifiers().empty());
        EXPECT_TRUE(other->Stats().attackSpeedMultiplier.StatModifiers().empty());
      }
    }
  }
}

}  // namespace
