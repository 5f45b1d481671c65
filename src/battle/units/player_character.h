#pragma once
#include <string_view>

#include "battle/units/character_base.h"

// The body of a unit on the player's side.
class PlayerCharacter : public CharacterBase {
 public:
  void Activate() override;
  void Deactivate() override;
  void ReceiveTeamCommand(std::string_view command) const;  // only logs it
};
