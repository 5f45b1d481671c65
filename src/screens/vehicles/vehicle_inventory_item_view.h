#pragma once
#include <array>
#include <functional>
#include <optional>
#include <string>

#include "economy/vehicles/vehicle_inventory_manager.h"
#include "kit/kit.h"

// One row of the vehicle list. It decides nothing: it shows what is bound and forwards taps with its vehicle.
class VehicleInventoryItemView : public Component {
 public:
  static constexpr float Height = 272;

  struct Action {
    std::string label;
    std::function<void(const VehicleRuntime&)> run;
    bool interactable = true;
  };
  // A button without an action is hidden. `select` excludes the others; `disassemble` excludes `reroll`.
  struct Binding {
    VehiclePtr runtime;
    const VehicleDefinitionSO* definition = nullptr;  // null for an unknown vehicle
    std::string equippedDisplayText;
    bool equippedByCurrentCharacter = false;
    bool isGone = false;  // used for an upgrade or disassembled
    std::optional<Action> select, upgrade, disassemble, reroll;
  };

  void Bind(Binding binding);  // needs a vehicle
  void Clear();                // also hides the row

 private:
  void OnCreate() override;
  void BuildPicture();
  void BuildHeadline();
  void BuildButtons();
  void ShowPicture() const;
  void ShowTexts() const;
  void ShowButtons() const;

  Binding bound_;
  Ref<Image> iconBackground_, vehicleIcon_, variantSign_;
  Ref<Label> nameText_, levelText_, variantText_, equippedText_, skillDescriptionText_;
  Ref<SceneObject> lockedRoot_;
  std::array<Ref<Button>, 4> buttons_;  // in the order of the actions
};

// The definition's name, else the vehicle's id.
std::string VehicleDisplayName(const VehicleRuntime& vehicle, const VehicleDefinitionSO* definition);
// Starts rasterising the picture that a row will show.
void PreloadVehicleIcon(const VehicleRuntime& vehicle, const VehicleDefinitionSO* definition);
