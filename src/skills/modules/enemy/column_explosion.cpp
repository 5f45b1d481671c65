/*
 * Launches one projectile and, when it lands, shows impacts along a column and damages the living
 * opponents standing there. Act picks the target and the column, and the landing callback does the
 * rest with the values captured at launch.
 */
#include "skills/modules/enemy/column_explosion.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "battle/show/battle_show.h"
#include "battle/show/skill_projectile_view.h"
#include "skills/skill_hits.h"
#include "skills/unit_choice.h"

bool EnemyColumnExplosionSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const BattleUnitPtr primary = TargetAtImpact(context, caster);
  if (!primary) return false;
  // Copied before the launch, so a target that moves in flight does not shift the explosion.
  const int column = primary->GridPosition().x;
  Volley(context).Launch(primary->character, Shot(0, false), [=, this](SkillContext& cast) {
    ShowExplosion(column);
    HitColumn(cast, *caster, primary->character, column);
  });
  return true;
}

void EnemyColumnExplosionSkillModuleSO::ShowExplosion(int column) const {
  if (!BattleShow::Watched()) return;
  BattleShow::PlayOptionalSfx(explosionSfxId);
  const BattleManager& battle = BattleManager::Require();
  int firstRow = 0, lastRow = 0;
  battle.GetVisualRowRange(firstRow, lastRow);
  // Runs over the visual rows, both ends included, and skips cells outside the visual bounds.
  // Empty cells get an impact too.
  for (Vec2Int cell{column, firstRow}; cell.y <= lastRow; ++cell.y)
    if (battle.IsCellWithinVisualBounds(cell))
      SkillProjectileView::SpawnImpactVisual(projectileStyle, battle.GetWorldPositionForGridPosition(cell));
}

void EnemyColumnExplosionSkillModuleSO::HitColumn(SkillContext& context, const BattleUnitRuntime& caster,
                                                  const CharacterPtr& primary, int column) const {
  // A negative multiplier counts as 0.
  const float amount = context.ComputeFinalDamage() * std::max(columnDamageMultiplier, 0.0f);
  HitReport report;
  report.primaryTarget = primary;
  AddToRuntimeList(context, RuntimeKeyHitTargets);
  for (const BattleUnitPtr& unit : OpponentsOf(caster)) {
    if (!unit->IsAlive() || unit->GridPosition().x != column) continue;
    report.Deal(unit->character, BuildSkillHit(context, amount, damageType, "EnemyColumnExplosion"));
    AddToRuntimeList(context, RuntimeKeyHitTargets, unit->character);
  }
  report.Publish(context, damageType);
  // If the primary target escaped damage, for instance by leaving the column, damagedTarget is
  // cleared even though others may have been hit.
  if (!context.damagedPrimaryTarget) context.damagedTarget = nullptr;
}
