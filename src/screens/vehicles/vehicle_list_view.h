#pragma once
#include <functional>
#include <vector>

#include "screens/vehicles/vehicle_inventory_item_view.h"

// The scrolling list under the cataclysm summary. Only the rows in view exist, and they are reused, so its
// cost doesn't grow with the number of vehicles. It shares its object with the scroll view.
class VehicleListView : public Component {
 public:
  using Describe = std::function<VehicleInventoryItemView::Binding(const VehiclePtr&)>;
  explicit VehicleListView(Describe describe) : describe_(std::move(describe)) {}

  void Show(VehicleList vehicles, bool preserveScrollPosition);

 private:
  static constexpr int Unused = -1;
  struct Row {
    Ref<VehicleInventoryItemView> view;
    int index = Unused;  // in `vehicles_`
  };

  void OnCreate() override;
  void OnLateUpdate() override { BindVisibleRows(false); }
  void BindVisibleRows(bool rebind);
  Row& TakeUnusedRow();

  Describe describe_;
  VehicleList vehicles_;
  std::vector<Row> rows_;
};
