#pragma once
#include "kit/kit.h"
#include "screens/character/character_attribute_panel.h"

// Shows the character's vehicle; a tap opens the vehicle list to change it.
class VehicleSlot {
 public:
  VehicleSlot(CharacterAttributePanel& sheet, SceneObject& content);
  void Refresh();

 private:
  void OnClickEquippedVehicleButton();

  CharacterAttributePanel& sheet_;
  Ref<Button> button_;
  Ref<Image> picture_;
  Ref<Label> infoText_, changeHint_;
};
