#include "screens/inventory/warehouse_selection.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void WarehouseSelection::Enter() { Unwritten("WarehouseSelection::Enter"); }
void WarehouseSelection::Leave() { Unwritten("WarehouseSelection::Leave"); }
void WarehouseSelection::Toggle(const ItemPtr& item) { Unwritten("WarehouseSelection::Toggle"); }
void WarehouseSelection::ToggleCurrentPage() { Unwritten("WarehouseSelection::ToggleCurrentPage"); }
bool WarehouseSelection::CurrentPageSelected() const { Unwritten("WarehouseSelection::CurrentPageSelected"); }
void WarehouseSelection::Recount() { Unwritten("WarehouseSelection::Recount"); }
void WarehouseSelection::ShowTicks() { Unwritten("WarehouseSelection::ShowTicks"); }
