/*
 * Draws the character's vehicle in a frame that is itself the button, and opens the vehicle panel
 * in selection mode on a tap. The constructor only builds empty widgets; Refresh fills them from
 * the sheet's current character. The panel is given a callback that leads back to the sheet, which
 * is how a change there reaches this screen.
 */
#include "screens/character/vehicle_slot.h"

#include "basics/character_names.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "screens/vehicles/vehicle_inventory_panel.h"

namespace {

// An id without a matching variant is shown with the name for type None.
std::string VehicleInfoText(const VehicleDefinitionSO& vehicle, const std::string& variantId) {
  const VehicleVariantEntry* variant = vehicle.GetVariant(variantId);
  return vehicle.DisplayName() + "  " +
         CataclysmDisplayName(variant ? variant->cataclysmType : CataclysmType::None);
}

}  // namespace

VehicleSlot::VehicleSlot(CharacterAttributePanel& sheet, SceneObject& content) : sheet_(sheet) {
  using T = RectTransform;
  SceneObject& root =
      kit::AddFrame(content, "VehicleButton", T::At(20, 1088, 428, 132), kit::Frame::Inset).Object();
  kit::AddPicture(root, "Ground", T::Fill(8, 8, 8, 8), "scenes/scene-road", false);
  picture_ = kit::AddPicture(root, "Picture", T::At(18, 6, 120, 120), {});
  infoText_ = kit::AddLabel(root, "Info", T::At(146, 8, 270, 116), "", {.outline = true, .minSize = 26});
  changeHint_ = kit::AddLabel(root, "Hint", T::Fill(), "点击切换", {.outline = true});
  button_ = root.Add<Button>();
  button_->OnClick.Always([this] {
    UIAudio::PlayClick();
    OnClickEquippedVehicleButton();
  });
}

void VehicleSlot::Refresh() {
  const CharacterPtr& character = sheet_.Character();
  // The button sits on the frame's object, so this hides the whole slot when there is no
  // character.
  button_->Object().SetActive(character != nullptr);
  if (!character) return;
  const VehicleDefinitionSO* vehicle = character->Vehicle();
  const std::string& variantId = character->CurrentVehicleVariantId();
  // A silhouette marks the empty slot, as in the equipment slots.
  const Picture picture = vehicle ? vehicle->GetBattleSprite(variantId) : "vehicles/vehicle-scooter";
  picture_->SetPicture(picture);
  picture_->SetColor(vehicle ? Color::White : Color::Black.WithAlpha(0.6f));
  // A vehicle may have no sprite for this variant; its image is then switched off.
  picture_->SetEnabled(bool(picture));
  infoText_->SetText(vehicle ? VehicleInfoText(*vehicle, variantId) : "");
  changeHint_->Object().SetActive(!vehicle);
}

// The button stays enabled on a read-only sheet, so that a tap says why nothing changes.
void VehicleSlot::OnClickEquippedVehicleButton() {
  if (sheet_.IsReadOnlyMode()) return NotificationPanel::PushRefusal("当前界面不可更换载具。");
  if (!FindPanel<VehicleInventoryPanel>()) return NotificationPanel::Push("未找到载具列表面板。");
  // The callback may outlive the sheet, so it holds a Ref and tests it before use; a captured
  // `this` could not be tested.
  const auto refreshSheet = [sheet = Ref<CharacterAttributePanel>(sheet_)] {
    if (sheet) sheet->RefreshAfterEquipmentChanged();
  };
  UIManager::Require().Open<VehicleInventoryPanel>(VehicleInventoryPanelContext{
      .selectionMode = true, .targetCharacter = sheet_.Character(), .onVehicleChanged = refreshSheet});
}
