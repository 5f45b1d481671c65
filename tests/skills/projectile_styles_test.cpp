/*
 * Checks each projectile style in the content: its prefab, impact and pool tag names are empty or
 * known to the object pools, and a projectile spawned with it leaves no object in the scene a
 * second later.
 */
#include "battle/show/battle_temporary_objects.h"
#include "battle/show/skill_projectile_view.h"
#include "kit/obj_pools.h"
#include "skills/skill_field.h"
#include "support/content.h"

namespace {

// An unknown template name would fall back to the plain look without a message.
TEST(ProjectileStyles, NameExistingTemplatesAndLeaveNothingBehind) {
  LoadContent();
  SkillField field;
  const auto styles = Definitions::All<SkillProjectileStyleSO>();
  ASSERT_FALSE(styles.empty());
  for (const SkillProjectileStyleSO* style : styles) {
    SCOPED_TRACE(style->name);
    for (const std::string& name : {style->projectilePrefab, style->impactPrefab, style->impactPoolTag})
      EXPECT_TRUE(name.empty() || ObjPools::Require().GetPooledObject(name)) << name;

    // Counted after the pool lookups, so that only what the spawn adds is compared.
    const int objects = field.scene.ObjectCount();
    SkillProjectileView::Spawn(style, {}, {3, 0});
    field.Run(1);
    EXPECT_EQ(field.scene.ObjectCount(), objects);
  }
}

}  // namespace
