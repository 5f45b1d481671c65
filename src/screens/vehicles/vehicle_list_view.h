#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "screens/vehicles/vehicle_inventory_item_view.h"

// The scrolling list under the cataclysm summary. Only the rows in view exist, and they are reused, so its
// cost doesn't grow with the number of vehicles. It shares its object with the scroll view.
class VehicleListView : public Component {
 public:
  using Describe = std::function<VehicleInventoryItemView::Binding(const VehiclePtr&)>;
  explicit VehicleListView(Describe describe) : describe_(std::move(describe)) {}

  // With `keepPlaces` nothing in view moves, and new vehicles follow at the end: a second tap on the same
  // spot must never upgrade or disassemble another vehicle. One that is gone stays until it is out of view.
  void Show(const VehicleList& vehicles, bool keepPlaces);
  bool IsEmpty() const { return vehicles_.empty(); }

 private:
  static constexpr int Unused = -1;
  struct Row {
    Ref<VehicleInventoryItemView> view;
    int index = Unused;  // in `vehicles_`
  };

  void OnCreate() override;
  void OnLateUpdate() override { BindVisibleRows(false); }
  std::pair<int, int> VisibleRows() const;  // the first, and the one after the last
  float DropGoneOutOfView();                // returns the height that was above the view
  void BindVisibleRows(bool rebind);
  Row& TakeUnusedRow();

  Describe describe_;
  VehicleList vehicles_;
  std::vector<Row> rows_;
};
