#include "shell/modes/endless_attrition.h"

#include <algorithm>

#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "shell/modes/map_returns.h"

namespace {

// The snapshots are in the squad's order, but may have summons between them.
void CaptureEndlessEnemyResources(MapNodeEncounterRuntime& encounter,
                                  const std::vector<BattleEnemyResourceSnapshot>& snapshots) {
  auto next = snapshots.begin();
  for (MapEncounterEnemyRuntime& enemy : encounter.enemies) {
    if (enemy.defeatedInEndlessBattle) continue;
    next = std::ranges::find(next, snapshots.end(), enemy.characterId,
                             &BattleEnemyResourceSnapshot::characterId);
    if (next == snapshots.end()) return;
    enemy.hasEndlessBattleState = true;
    enemy.defeatedInEndlessBattle = !next->isAlive;
    enemy.endlessCurrentHealth = std::max(next->currentHealth, 0.0f);
    enemy.endlessCurrentMana = std::max(next->currentMana, 0.0f);
    ++next;
  }
}

// Summons can win a battle after the whole squad has died. A floor without enemies could never be
// fought again, so the squad's last member stays, with 1 health.
void KeepOneEnemyAlive(MapNodeEncounterRuntime& encounter) {
  auto& enemies = encounter.enemies;
  if (enemies.empty() || !std::ranges::all_of(enemies, &MapEncounterEnemyRuntime::defeatedInEndlessBattle))
    return;
  enemies.back().defeatedInEndlessBattle = false;
  enemies.back().endlessCurrentHealth = 1;
}

}  // namespace

void CarryOverEndlessEnemies(MapNodeEncounterRuntime& encounter,
                             const std::vector<BattleEnemyResourceSnapshot>& snapshots) {
  CaptureEndlessEnemyResources(encounter, snapshots);
  KeepOneEnemyAlive(encounter);
}

void RecoverHealth(const CharacterList& characters, float fraction) {
  for (const CharacterPtr& member : characters) {
    const float health = Clamp01(fraction) * member->Stats().maxHealth.GetValue();
    if (health > 0) HealOrRevive(member, health, "EndlessReserveRecovery");
  }
}

void RestoreAllOwnedCharactersToFull() {
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList()) {
    character->RecoverFromSeriousInjury(character->Stats().maxHealth.GetValue());
    character->Stats().Refill();
    character->RefreshRecoveryState();
  }
}
