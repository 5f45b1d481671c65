/*
 * Brings a dead carrier back after a delay. The damage hook marks the revival as pending and
 * starts a routine on the carrier's body. Either that routine or the hook before a battle escape
 * completes it, whichever comes first, and the pending state tells the later one that nothing is
 * left to do.
 */
#include "skills/traits/death/delayed_revive.h"

#include "battle/battle_manager.h"
#include "battle/units/character_base.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "skills/skill_targets.h"
#include "skills/timed_effects.h"

void DelayedReviveOnDeathTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&,
                                                    const DamageResult&) const {
  if (runtime.IsAlive() || runtime.IsPendingRevive() || runtime.HasTimedState(GetConsumedStateKey())) return;
  const CharacterPtr carrier = runtime.shared_from_this();
  CharacterBase* body = BodyOf(carrier);
  // Checked before any state is set, since without a routine the pending state could stay on.
  if (!body || !body->Working()) return;
  // With oncePerBattle off, the next death can start another revival.
  if (oncePerBattle) runtime.AddTimedState(GetConsumedStateKey(), TimedState::WholeBattle);
  runtime.AddTimedState(TimedState::PendingRevive, TimedState::WholeBattle);
  ShowStatus(runtime, pendingPopupText);
  body->StartRoutine(ReviveAfterDelay(carrier));
}

// The carrier is taken by value, so the routine keeps it alive across the wait.
Routine DelayedReviveOnDeathTraitSO::ReviveAfterDelay(CharacterPtr carrier) const {
  if (reviveDelaySeconds > 0) co_await Wait(reviveDelaySeconds);
  const BattleManager* battle = BattleManager::Instance();
  // The battle may have ended during the wait; then only the pending state is cleared.
  if (carrier->IsInBattleSession() && battle && battle->IsBattleRunning())
    TryCompletePendingRevive(*carrier);
  else
    carrier->RemoveTimedState(TimedState::PendingRevive);
}

bool DelayedReviveOnDeathTraitSO::TryCompletePendingRevive(CharacterRuntime& runtime) const {
  if (!runtime.IsPendingRevive()) return false;
  ICharacterView* view = runtime.OwnerCharacter();
  const bool revived = view && view->TryReviveInBattle(reviveHealthPercent, popupText);
  // Cleared whether or not the revival worked, and only after the attempt, so the carrier counts
  // as pending until then.
  runtime.RemoveTimedState(TimedState::PendingRevive);
  return revived;
}
