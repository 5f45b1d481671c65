#include "screens/inventory/grid_interact.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void GridInteract::OnPointerEnter(const PointerEvent&) { Unwritten("GridInteract::OnPointerEnter"); }
void GridInteract::OnPointerExit(const PointerEvent&) { Unwritten("GridInteract::OnPointerExit"); }
void GridInteract::OnPointerClick(const PointerEvent& event) { Unwritten("GridInteract::OnPointerClick"); }
bool GridInteract::WantsDrag(const PointerEvent& event) { Unwritten("GridInteract::WantsDrag"); }
void GridInteract::OnBeginDrag(const PointerEvent& event) { Unwritten("GridInteract::OnBeginDrag"); }
void GridInteract::OnEndDrag(const PointerEvent& event) { Unwritten("GridInteract::OnEndDrag"); }
void GridInteract::OnDisable() { Unwritten("GridInteract::OnDisable"); }
