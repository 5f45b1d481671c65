/*
 * Holds the editor's members for ending a drag and for moves between grid and bench. Each passes
 * its qualified name to Unwritten and leaves the unit and the target cell untouched. None has a
 * return after the call, so control must not come back from it.
 */
#include "map_screens/map_formation_editor.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool MapFormationEditor::EndFormationDrag(MapFormationUnitItem& unit, const PointerEvent& pointer) {
  Unwritten("MapFormationEditor::EndFormationDrag");
}
bool MapFormationEditor::MoveOnGrid(MapFormationUnitItem& unit, MapFormationCell& target) {
  Unwritten("MapFormationEditor::MoveOnGrid");
}
bool MapFormationEditor::MoveFromBenchToGrid(MapFormationUnitItem& unit, MapFormationCell& target) {
  Unwritten("MapFormationEditor::MoveFromBenchToGrid");
}
bool MapFormationEditor::MoveBetweenSlots(MapFormationUnitItem& unit, MapFormationCell& target) {
  Unwritten("MapFormationEditor::MoveBetweenSlots");
}
bool MapFormationEditor::MoveFromGridToBench(MapFormationUnitItem& unit, MapFormationCell& target) {
  Unwritten("MapFormationEditor::MoveFromGridToBench");
}
