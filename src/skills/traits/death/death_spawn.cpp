/*
 * Makes a carrier burst when damage kills it and puts new units on its side of the battle. The
 * damage hook detects the death, marks it and calls TrySpawn, which settles the place, shows the
 * explosion and adds one unit per template. Other code may record a different place beforehand
 * with SetSpawnOrigin. That record is used up by the burst or erased when the battle ends.
 */
#include "skills/traits/death/death_spawn.h"

#include <fmt/format.h>
#include <algorithm>
#include <string>
#include "battle/battle_manager.h"
#include "battle/show/battle_show.h"
#include "battle/show/skill_projectile_view.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "engine/core/text.h"
#include "skills/per_caster.h"
#include "skills/skill_targets.h"

// Kept outside the trait, whose hooks are const and receive the character they act for as an
// argument.
static const PerCaster<SpawnOriginContext> SpawnOriginsByRuntime{};

void EnemyDeathSpawnTraitSO::SetSpawnOrigin(const CharacterRuntime& runtime, Vec2Int gridPosition,
                                            Vec2 worldPosition) {
  // Only a carrier's entry is erased when the battle ends.
  const bool isCarrier =
      std::ranges::any_of(runtime.TraitEntries(), [](const CharacterTraitRuntimeEntry& entry) {
        // An inactive entry doesn't make a carrier. The cast gives null for a null definition and
        // also accepts derived traits.
        return entry.isActive && dynamic_cast<const EnemyDeathSpawnTraitSO*>(entry.definition);
      });
  // A later call replaces an earlier one, so the last place set before the death counts.
  if (isCarrier) SpawnOriginsByRuntime.Of(runtime) = {gridPosition, worldPosition};
}

// Takes the world position from the grid cell; with no battle running it is a default Vec2.
void EnemyDeathSpawnTraitSO::SetSpawnOrigin(const CharacterRuntime& runtime, Vec2Int gridPosition) {
  const BattleManager* battle = BattleManager::Instance();
  SetSpawnOrigin(runtime, gridPosition,
                 battle ? battle->GetWorldPositionForGridPosition(gridPosition) : Vec2());
}

void EnemyDeathSpawnTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&,
                                               const DamageResult&) const {
  // The hook also runs for damage that the carrier survives. The mark lasts the whole battle, so a
  // carrier that is revived and dies again doesn't burst twice.
  if (runtime.IsAlive() || runtime.HasTimedState(TriggeredStateKey)) return;
  // Set before TrySpawn, so further damage to the dead carrier during the burst can't start
  // another.
  runtime.AddTimedState(TriggeredStateKey, TimedState::WholeBattle);
  runtime.AddTimedState(TimedState::InstantDeathVisualHidden, TimedState::WholeBattle);
  TrySpawn(runtime.shared_from_this());
}

void EnemyDeathSpawnTraitSO::OnBattleEnded(CharacterRuntime& runtime) const {
  SpawnOriginsByRuntime.Erase(runtime);
}

void EnemyDeathSpawnTraitSO::TrySpawn(const CharacterPtr& owner) const {
  const BattleUnitPtr unit = UnitOf(owner);
  BattleManager* battle = BattleManager::Instance();
  // The mark is already set here, so a burst that stops for lack of a unit or battle isn't tried
  // again.
  if (!unit || !battle) return;
  const ICharacterView& view = *owner->OwnerCharacter();
  // The fallback is where the carrier stands now, with the grid cell nearest to that spot.
  const SpawnOriginContext origin = ConsumeSpawnOrigin(
      *owner, {battle->GetNearestGridPositionForWorldPosition(view.WorldPosition()), view.WorldPosition()});
  PlayExplosion(origin.worldPosition);
  for (const CharacterStatTemplateSO* spawnTemplate : spawnTemplates) {
    // An empty slot in the list is skipped and the other templates still spawn.
    if (!spawnTemplate) continue;
    battle->TryAddSummonUnitNearGridPosition(CreateSpawnRuntime(*spawnTemplate, owner), unit->side,
                                             BuildSummonOwnerId(*owner), origin.gridPosition,
                                             origin.worldPosition, maxNearbySpawnRadius, unit,
                                             spawnAnimationDurationMultiplier);
  }
}

// Reads the recorded place once and forgets it, or returns the fallback if none was recorded.
SpawnOriginContext EnemyDeathSpawnTraitSO::ConsumeSpawnOrigin(const CharacterRuntime& owner,
                                                              SpawnOriginContext fallback) {
  const SpawnOriginContext* recorded = SpawnOriginsByRuntime.Find(owner);
  // Copied before the erase, because the pointer leads into the store that is about to lose the
  // entry.
  const SpawnOriginContext origin = recorded ? *recorded : fallback;
  SpawnOriginsByRuntime.Erase(owner);
  return origin;
}

void EnemyDeathSpawnTraitSO::PlayExplosion(Vec2 worldPosition) const {
  SkillProjectileView::SpawnImpactVisual(explosionStyle, worldPosition);
  BattleShow::PlayOptionalSfx(explosionSfxId);
}

CharacterPtr EnemyDeathSpawnTraitSO::CreateSpawnRuntime(const CharacterStatTemplateSO& spawnTemplate,
                                                        const CharacterPtr& owner) const {
  const CharacterPtr spawn = CharacterRuntime::Create(&spawnTemplate, spawnTemplate.characterName);
  // An owner level below 1 counts as 1. With scaling off, the spawn keeps the level it was created
  // with.
  if (scaleToOwnerLevel) spawn->ResetToLevel(std::max(owner->Level(), 1));
  if (bindSpawnOwner) spawn->BindSummonOwner(owner);
  return spawn;
}

std::string EnemyDeathSpawnTraitSO::BuildSummonOwnerId(const CharacterRuntime& owner) const {
  // A blank prefix falls back to the default, so instance 12 gives "DeathSpawn:12". The number
  // separates the spawns of two carriers.
  return fmt::format("{}:{}", IsBlank(summonOwnerIdPrefix) ? "DeathSpawn" : summonOwnerIdPrefix,
                     owner.InstanceNumber());
}
