/*
 * Keeps a long vehicle list scrolling with a small pool of row views. Show merges the given
 * vehicles into `vehicles_`, sizes the content and rebinds; after that every late update compares
 * the scroll offset with the rows and moves views that left the window to the indexes that entered
 * it. A row's position follows from its index alone, so the list must not change without a rebind.
 */
#include "screens/vehicles/vehicle_list_view.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/text.h"
#include "engine/ui/layout.h"
#include "screens/vehicles/cataclysm_guide.h"

namespace {

constexpr float ItemSpacing = 8, FirstRowTop = CataclysmGuide::SummaryHeight + ItemSpacing,
                RowStep = VehicleInventoryItemView::Height + ItemSpacing;

float RowTop(int index) { return FirstRowTop + RowStep * float(index); }

bool IsGone(const VehiclePtr& vehicle) {
  return !VehicleInventoryManager::Require().GetVehicle(vehicle->instanceId);
}

}  // namespace

void VehicleListView::OnCreate() {
  SceneObject& content = Get<ScrollView>().Content();
  // Show sets the content height from the number of vehicles, so the fitter must leave it alone.
  content.Get<SizeFitter>().options.height = false;
  CataclysmGuide::AddSummary(content);
}

void VehicleListView::Show(const VehicleList& vehicles, bool keepPlaces) {
  ScrollView& scroll = Get<ScrollView>();
  // Removing rows above the view moves the rest up; taking their height off the offset keeps the
  // visible ones in place.
  const float offset = keepPlaces ? scroll.Offset() - DropGoneOutOfView() : 0;
  if (!keepPlaces || std::ranges::all_of(vehicles_, IsGone)) vehicles_.clear();
  for (const VehiclePtr& vehicle : vehicles)
    if (std::ranges::count(vehicles_, vehicle) == 0) vehicles_.push_back(vehicle);
  // The place where one more row would begin is also the height of everything before it.
  RectOf(scroll.Content()).SetSizeDelta({0, RowTop(int(vehicles_.size()))});
  scroll.Stop();
  scroll.SetOffset(offset);
  BindVisibleRows(true);
}

std::pair<int, int> VehicleListView::VisibleRows() const {
  const float top = Get<ScrollView>().Offset() - FirstRowTop, bottom = top + RectOf(Object()).Size().y;
  const int count = int(vehicles_.size());
  // Half-open range, clamped because the summary or the end of the list may be in view. If RowStep
  // were 100, a view from 150 to 400 would give rows 1, 2 and 3, returned as {1, 4}.
  return {std::clamp(FloorToInt(top / RowStep), 0, count), std::clamp(CeilToInt(bottom / RowStep), 0, count)};
}

float VehicleListView::DropGoneOutOfView() {
  const auto [first, end] = VisibleRows();
  // The rows below go first: erasing above would shift the list and make `end` point at the wrong
  // vehicle.
  const auto below = std::ranges::remove_if(vehicles_.begin() + end, vehicles_.end(), IsGone);
  vehicles_.erase(below.begin(), below.end());
  const auto above = std::ranges::remove_if(vehicles_.begin(), vehicles_.begin() + first, IsGone);
  const float height = RowStep * float(above.size());
  vehicles_.erase(above.begin(), above.end());
  return height;
}

void VehicleListView::BindVisibleRows(bool rebind) {
  const auto [first, end] = VisibleRows();
  // Releasing comes before taking, so a view that just scrolled out can serve a row that scrolls
  // in.
  for (Row& row : rows_) {
    if (row.index == Unused) continue;
    if (row.index < first || row.index >= end) {
      row.index = Unused;
      row.view->Clear();
    } else if (rebind) {
      row.view->Bind(describe_(vehicles_[size_t(row.index)]));
    }
  }
  for (int index = first; index < end; ++index) {
    if (std::ranges::count(rows_, index, &Row::index) > 0) continue;
    Row& row = TakeUnusedRow();
    row.index = index;
    row.view->Object().SetName(fmt::format("Vehicle{}", index));
    RectOf(row.view->Object())
        .SetPlace(RectTransform::At(0, RowTop(index), 1040, VehicleInventoryItemView::Height));
    row.view->Bind(describe_(vehicles_[size_t(index)]));
  }
}

// The reference lasts until the next call, as push_back may move the rows. The caller must set the
// index, or the row still counts as unused.
VehicleListView::Row& VehicleListView::TakeUnusedRow() {
  if (const auto unused = std::ranges::find(rows_, Unused, &Row::index); unused != rows_.end())
    return *unused;
  rows_.push_back({AddRect(Get<ScrollView>().Content(), "Vehicle").Add<VehicleInventoryItemView>()});
  return rows_.back();
}
