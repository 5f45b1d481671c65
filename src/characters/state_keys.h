#pragma once
#include "engine/core/name.h"

// Keys of the timed states that rules, skills and traits keep on characters.
namespace TimedState {

inline const Name Taunt = "TimedState.Taunt";                // enemies must target this unit
inline const Name DamageImmune = "TimedState.DamageImmune";  // hits are not applied
// Death is shown where the unit stands, without the return to its cell.
inline const Name InstantDeathVisualHidden = "TimedState.InstantDeathVisualHidden";
inline const Name IgnoreHitMotion = "TimedState.IgnoreHitMotion";  // no hit reactions while moving
inline const Name Stunned = "TimedState.Stunned";                  // the unit doesn't act
inline const Name PendingRevive = "TimedState.PendingRevive";      // death is shown as a pending revive
inline const Name GuardianProtection = "GuardianProtection.Active";

// Longer than any battle: marks something as used up until the battle ends.
inline constexpr float WholeBattle = 99999;

}  // namespace TimedState

// Source ids of stat modifiers and traits.
namespace SourceId {

inline constexpr const char* TemplateTraits = "TemplateTraits";
inline constexpr const char* TemporaryTraits = "TemporaryTraits";
inline constexpr const char* EquipmentMarkPrefix = "EquipmentMark:";
inline constexpr const char* DefaultWeaponPrefix = "TemplateDefaultWeapon:";
inline constexpr const char* Charm = "CharacterCharm";
inline constexpr const char* ReagentPrefix = "Reagent:";
inline constexpr const char* VehiclePrefix = "Vehicle:";

}  // namespace SourceId
