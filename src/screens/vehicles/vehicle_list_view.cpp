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

}  // namespace

void VehicleListView::OnCreate() {
  SceneObject& content = Get<ScrollView>().Content();
  content.Get<SizeFitter>().options.height = false;
  CataclysmGuide::AddSummary(content);
}

void VehicleListView::Show(VehicleList vehicles, bool preserveScrollPosition) {
  vehicles_ = std::move(vehicles);
  ScrollView& scroll = Get<ScrollView>();
  const float offset = preserveScrollPosition ? scroll.Offset() : 0;
  RectOf(scroll.Content()).SetSizeDelta({0, RowTop(int(vehicles_.size()))});
  scroll.Stop();
  scroll.SetOffset(offset);
  BindVisibleRows(true);
}

void VehicleListView::BindVisibleRows(bool rebind) {
  const float top = Get<ScrollView>().Offset() - FirstRowTop;
  const int first = std::max(0, FloorToInt(top / RowStep));
  const int end = std::min(int(vehicles_.size()), CeilToInt((top + RectOf(Object()).Size().y) / RowStep));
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

VehicleListView::Row& VehicleListView::TakeUnusedRow() {
  if (const auto unused = std::ranges::find(rows_, Unused, &Row::index); unused != rows_.end())
    return *unused;
  rows_.push_back({AddRect(Get<ScrollView>().Content(), "Vehicle").Add<VehicleInventoryItemView>()});
  return rows_.back();
}
