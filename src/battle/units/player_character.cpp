/*
 * Adds log lines for activation, deactivation and team commands to the common body. The base class
 * acts first, so each line follows the actual change.
 */
#include "battle/units/player_character.h"

#include "engine/core/log.h"

void PlayerCharacter::Activate() {
  CharacterBase::Activate();
  Log::Info("PlayerCharacter", "{} 已被激活为当前控制角色", DisplayName());
}

void PlayerCharacter::Deactivate() {
  CharacterBase::Deactivate();
  Log::Info("PlayerCharacter", "{} 已被停用", DisplayName());
}

void PlayerCharacter::ReceiveTeamCommand(std::string_view command) const {
  Log::Info("PlayerCharacter", "{} 收到团队指令: {}", DisplayName(), command);
}
