#pragma once
#include <string>
#include <vector>
#include "basics/trait_definition.h"
#include "characters/abilities/skill_projectile_style.h"
#include "characters/character_template.h"
#include "engine/core/name.h"
#include "engine/core/vec.h"

struct SpawnOriginContext {
  Vec2Int gridPosition;
  Vec2 worldPosition;
};

// The carrier bursts at its first death in a battle and leaves new units of its side around the spot.
struct EnemyDeathSpawnTraitSO : CharacterTraitDefinitionSO {
  static inline const Name TriggeredStateKey = "EnemyDeathSpawn.Triggered";

  std::vector<const CharacterStatTemplateSO*> spawnTemplates;  // one unit each
  bool scaleToOwnerLevel = true;
  bool bindSpawnOwner = true;
  int maxNearbySpawnRadius = 2;
  float spawnAnimationDurationMultiplier = 2;
  std::string summonOwnerIdPrefix = "DeathSpawn";
  const SkillProjectileStyleSO* explosionStyle = nullptr;
  std::string explosionSfxId = "sfx_skill_p005_explosion";

  // Moves the burst away from the carrier's own cell, for this battle. Ignored for other characters.
  static void SetSpawnOrigin(const CharacterRuntime& runtime, Vec2Int gridPosition, Vec2 worldPosition);
  static void SetSpawnOrigin(const CharacterRuntime& runtime, Vec2Int gridPosition);

  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&, const DamageResult&) const override;
  void OnBattleEnded(CharacterRuntime& runtime) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, spawnTemplates, scaleToOwnerLevel, bindSpawnOwner,
               maxNearbySpawnRadius, spawnAnimationDurationMultiplier, summonOwnerIdPrefix, explosionStyle,
               explosionSfxId)

 private:
  void TrySpawn(const CharacterPtr& owner) const;
  static SpawnOriginContext ConsumeSpawnOrigin(const CharacterRuntime& owner, SpawnOriginContext fallback);
  void PlayExplosion(Vec2 worldPosition) const;
  CharacterPtr CreateSpawnRuntime(const CharacterStatTemplateSO& spawnTemplate,
                                  const CharacterPtr& owner) const;
  std::string BuildSummonOwnerId(const CharacterRuntime& owner) const;
};
