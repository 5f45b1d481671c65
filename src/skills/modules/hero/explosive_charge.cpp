/*
 * Throws a charge at one opponent and, when it lands, damages the opponents standing in a cross of
 * cells. Act remembers the cell aimed at and launches; on arrival the callback shows the flashes
 * first and then applies the damage. Both steps get their shape from BuildExplosionCells, each
 * with its own centre. Bonuses stored in the context can lengthen the arms, add diagonal cells and
 * raise the damage.
 */
#include "skills/modules/hero/explosive_charge.h"

#include <algorithm>
#include <utility>

#include "battle/battle_manager.h"
#include "battle/show/battle_show.h"
#include "battle/show/skill_projectile_view.h"
#include "skills/skill_hits.h"
#include "skills/unit_choice.h"

bool ExplosiveChargeSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const BattleUnitPtr primary = TargetAtImpact(context, caster);
  if (!primary) return false;
  context.skipDefaultImpact = true;
  const SkillShot shot = Shot(0, false);
  // Copied before the launch, because the target's position may differ when the charge lands.
  const Vec2Int aimedAt = primary->GridPosition();
  const bool flies = Volley(context).Launch(primary->character, shot, [=, this](SkillContext& cast) {
    SpawnExplosionVisuals(cast, aimedAt);
    ApplyExplosion(cast, *caster, *primary);
  });
  // A charge in flight counts as a success at once. Otherwise the cast succeeds only if the
  // context already holds an executed damage result.
  return flies || context.hasExecutedDamageResult;
}

std::vector<Vec2Int> ExplosiveChargeSkillModuleSO::BuildExplosionCells(const SkillContext& context,
                                                                       Vec2Int center) const {
  std::vector<Vec2Int> cells{center};
  // An arm length of 1 gives 5 cells and 2 gives 9. Zero or less leaves only the centre.
  const int armLength = baseCrossRange + std::max(StoredOr(context, RuntimeKeyCrossRangeBonus, 0), 0);
  for (int i = 1; i <= armLength; ++i)
    for (const Vec2Int step : {Vec2Int{i, 0}, {-i, 0}, {0, i}, {0, -i}}) cells.push_back(center + step);
  // Adds the four cells touching the centre's corners, however long the arms are. Cells may lie
  // off the board; the visuals filter them by bounds, and the damage only compares them with unit
  // positions.
  if (StoredOr(context, RuntimeKeyIncludeDiagonals, false))
    for (const Vec2Int step : {Vec2Int{1, 1}, {1, -1}, {-1, 1}, {-1, -1}}) cells.push_back(center + step);
  return cells;
}

float ExplosiveChargeSkillModuleSO::DamageMultiplier(const SkillContext& context, bool isCenter) const {
  const Name key = isCenter ? RuntimeKeyCenterDamageMultiplierAdd : RuntimeKeySplashDamageMultiplierAdd;
  // The bonus is added to the multiplier, not multiplied with it: a splash of 0.7 with a bonus of
  // 0.2 gives 0.9. A negative bonus is ignored.
  const float bonus = std::max(StoredOr(context, key, 0.0f), 0.0f);
  return std::max((isCenter ? centerDamageMultiplier : splashDamageMultiplier) + bonus, 0.0f);
}

void ExplosiveChargeSkillModuleSO::SpawnExplosionVisuals(const SkillContext& context, Vec2Int center) const {
  BattleShow::PlayOptionalSfx(explosionSfxId);
  // Without a style there are no flashes, but the sound has already been requested.
  if (!projectileStyle) return;
  const BattleManager& battle = BattleManager::Require();
  for (const Vec2Int cell : BuildExplosionCells(context, center))
    if (battle.IsCellWithinVisualBounds(cell))
      SkillProjectileView::SpawnImpactVisual(projectileStyle, battle.GetWorldPositionForGridPosition(cell));
}

void ExplosiveChargeSkillModuleSO::ApplyExplosion(SkillContext& context, const BattleUnitRuntime& caster,
                                                  const BattleUnitRuntime& primary) const {
  // The target's cell at landing, which may not be the one the flashes use.
  const Vec2Int center = primary.GridPosition();
  const std::vector<Vec2Int> cells = BuildExplosionCells(context, center);
  // Fixed before the first hit, which may move or add units.
  std::vector<std::pair<BattleUnitPtr, float>> victims;
  // The primary target gets no special treatment: it is found like the other opponents, and its
  // place at the centre gives it the centre multiplier.
  for (const BattleUnitPtr& unit : OpponentsOf(caster))
    if (std::ranges::count(cells, unit->GridPosition()) > 0)
      victims.emplace_back(unit, DamageMultiplier(context, unit->GridPosition() == center));

  HitReport report;
  report.primaryTarget = primary.character;
  AddToRuntimeList(context, RuntimeKeyHitTargets);
  for (const auto& [unit, multiplier] : victims) {
    // An earlier hit of this explosion may have led to this unit's death.
    if (!unit->IsAlive()) continue;
    const DamageInfo hit =
        BuildSkillHit(context, multiplier * context.ComputeFinalDamage(), damageType, "ExplosiveCharge");
    context.RecordPrimaryImpactTarget(unit->character, report.Deal(unit->character, hit));
    AddToRuntimeList(context, RuntimeKeyHitTargets, unit->character);
  }
  report.Publish(context, damageType);
  // If only splash victims were damaged, the context ends with no damaged target rather than one
  // of them.
  if (!context.damagedPrimaryTarget) context.damagedTarget = nullptr;
}
