#include "screens/inventory/inventory_highlight.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void InventoryHighlight::Show(ItemGrid& grid, Vec2Int cell, int width, int height,
                              InventoryHighlightState state) {
  Unwritten("InventoryHighlight::Show");
}
void InventoryHighlight::Hide() { Unwritten("InventoryHighlight::Hide"); }
