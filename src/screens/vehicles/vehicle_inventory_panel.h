/*
 * Slides in a list of vehicles with a header, footer and detail page, to manage the vehicles or to
 * pick one for a character. OnOpen receives the mode as a context wrapped in std::any, and OnClose
 * resets it. Describe has the shape of the callback that VehicleListView takes: it turns a vehicle
 * into the Binding its row shows, and AddManagementActions extends such a binding.
 */
#pragma once
#include <functional>

#include "basics/character_types.h"
#include "kit/kit.h"
#include "kit/slide_animated_panel.h"
#include "screens/vehicles/vehicle_list_view.h"

struct VehicleInventoryPanelContext {
  bool selectionMode = false;
  CharacterPtr targetCharacter;
  std::function<void()> onVehicleChanged;  // after a successful equip or unequip
};

// The vehicle screen. Without a context it upgrades, disassembles and rerolls vehicles; in selection mode it
// chooses one character's vehicle. The filter is kept between openings.
class VehicleInventoryPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }
  void Refresh(bool preserveScrollPosition = true);
  RectTransform* GetCloseButtonRect() const { return kit::RectOrNull(closeButton_); }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  // Lets go of the character and the callback, so neither is held by a closed panel.
  void OnClose() override { context_ = {}; }

 private:
  // One value stands for both toggles, so disassembling and rerolling can't be on together.
  enum class SecondButton { None, Disassemble, Reroll };
  using Action = VehicleInventoryItemView::Action;

  void BuildHeader();
  void BuildFooter();
  void HandleLoaded();
  void ArrangeForMode();
  void RefreshHeader() const;
  void RefreshToggles() const;
  void ShowDetailPage(bool shown);
  void Toggle(SecondButton button);

  VehicleInventoryItemView::Binding Describe(const VehiclePtr& vehicle);
  void AddManagementActions(VehicleInventoryItemView::Binding& row);
  // The handler is a member function pointer; the four Handle...Vehicle methods share one
  // signature, so each of them fits.
  Action MakeAction(std::string label, void (VehicleInventoryPanel::*handle)(const VehicleRuntime&),
                    bool interactable);
  bool IsEquippedByTarget(const VehicleRuntime& vehicle) const;
  void HandleSelectVehicle(const VehicleRuntime& vehicle);
  void HandleUpgradeVehicle(const VehicleRuntime& vehicle);
  void HandleDisassembleVehicle(const VehicleRuntime& vehicle);
  void HandleRerollVehicleCataclysm(const VehicleRuntime& vehicle);

  VehicleInventoryPanelContext context_;
  SecondButton secondButton_ = SecondButton::None;
  bool suppressPanelRefresh_ = false;  // an action refreshes once, after all its events

  Ref<Label> titleText_, countText_, crystalCountText_;
  Ref<Button> closeButton_, detailButton_, disassembleToggle_, rerollToggle_;
  Ref<kit::TabBar> filters_;
  Ref<VehicleListView> list_;
  Ref<SceneObject> footer_, emptyMessage_, detailPage_;
};
