/*
 * Passes the concrete enemy module types to Definitions in a single call. The types come from the
 * headers included here, some of which supply more than one, such as heal_ally.h and
 * heal_or_strike.h.
 */
#include "skills/modules/enemy/enemy_modules.h"

#include "skills/modules/enemy/attack_speed_buff.h"
#include "skills/modules/enemy/boss_emergency_regen.h"
#include "skills/modules/enemy/column_explosion.h"
#include "skills/modules/enemy/dual_chemical_strike.h"
#include "skills/modules/enemy/dual_command.h"
#include "skills/modules/enemy/farthest_column_pull.h"
#include "skills/modules/enemy/farthest_dual_chemical_spear.h"
#include "skills/modules/enemy/heal_ally.h"
#include "skills/modules/enemy/heal_or_strike.h"
#include "skills/modules/enemy/motorcycle_charge.h"
#include "skills/modules/enemy/nearest_dual_attack.h"
#include "skills/modules/enemy/nearest_dual_basic_attack.h"
#include "skills/modules/enemy/nearest_dual_hex.h"
#include "skills/modules/enemy/random_grenade_barrage.h"

void RegisterEnemySkillModules() {
  // A new module needs its header included above and its type in this list. Shared bases such as
  // EnemyVolleyModuleSO, EnemyHealerModuleSO and EnemyHealOrStrikeModuleSO stay out; only the
  // types derived from them are named. Here the list is in alphabetical order, which makes a
  // missing entry easy to spot.
  Definitions::Register<BossEmergencyRegenSkillModuleSO, EnemyAttackSpeedBuffSkillModuleSO,
                        EnemyColumnExplosionSkillModuleSO, EnemyDualChemicalStrikeSkillModuleSO,
                        EnemyDualHealAllySkillModuleSO, EnemyDualTargetConditionalMedicSkillModuleSO,
                        EnemyDungeonBossCommandSkillModuleSO, EnemyFarthestColumnPullSkillModuleSO,
                        EnemyFarthestDualChemicalSpearSkillModuleSO, EnemyHealAllySkillModuleSO,
                        EnemyJdDualCommandSkillModuleSO, EnemyMotorcycleChargeSkillModuleSO,
                        EnemyMultiTargetAttackSpeedBuffSkillModuleSO, EnemyNearestDualAttackSkillModuleSO,
                        EnemyNearestDualBasicAttackSkillModuleSO, EnemyNearestDualHexSkillModuleSO,
                        EnemyRandomGrenadeBarrageSkillModuleSO>();
}
