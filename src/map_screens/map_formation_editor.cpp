/*
 * Each member passes its own qualified name to Unwritten and does nothing else: no cell, unit,
 * layout or map data is read or changed here. The unused-parameter warning is switched off because
 * the parameters are named but not read. The names are plain literals, so renaming a member means
 * changing its string as well.
 */
#include "map_screens/map_formation_editor.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapFormationEditor::Build(MapController& map, const MapNodeEncounterRuntime& encounter) {
  Unwritten("MapFormationEditor::Build");
}
void MapFormationEditor::Clear() { Unwritten("MapFormationEditor::Clear"); }
// Like the other members with a result, this has no return after the call. Running off its end
// would be undefined behaviour, so control must not come back from Unwritten.
BattleFormationLayout MapFormationEditor::Layout() const { Unwritten("MapFormationEditor::Layout"); }
void MapFormationEditor::SaveFormation() const { Unwritten("MapFormationEditor::SaveFormation"); }
bool MapFormationEditor::CanEveryoneFight() const { Unwritten("MapFormationEditor::CanEveryoneFight"); }
void MapFormationEditor::UpdateFormationDrag(const PointerEvent& pointer) {
  Unwritten("MapFormationEditor::UpdateFormationDrag");
}
void MapFormationEditor::ClearFormationDragPreview() {
  Unwritten("MapFormationEditor::ClearFormationDragPreview");
}
// The set of occupied cells comes in by reference, so it is shared with the caller; this body
// leaves it untouched.
Vec2Int MapFormationEditor::ResolvePlayerCell(const MapController& map, const CharacterRuntime& character,
                                              int index, Cells& occupied) {
  Unwritten("MapFormationEditor::ResolvePlayerCell");
}
Vec2Int MapFormationEditor::ResolveEnemyCell(const MapController& map, const MapEncounterEnemyRuntime& enemy,
                                             int index, Cells& occupied) {
  Unwritten("MapFormationEditor::ResolveEnemyCell");
}
CharacterList MapFormationEditor::PreviewableParty(const MapController& map) {
  Unwritten("MapFormationEditor::PreviewableParty");
}
CharacterList MapFormationEditor::BenchParty() { Unwritten("MapFormationEditor::BenchParty"); }
void MapFormationEditor::OnCreate() { Unwritten("MapFormationEditor::OnCreate"); }
void MapFormationEditor::BuildReserve() { Unwritten("MapFormationEditor::BuildReserve"); }
MapFormationCell* MapFormationEditor::FindCell(BattleSide side, Vec2Int position) const {
  Unwritten("MapFormationEditor::FindCell");
}
MapFormationCell* MapFormationEditor::CellUnder(const PointerEvent& pointer) const {
  Unwritten("MapFormationEditor::CellUnder");
}
MapFormationCell* MapFormationEditor::SlotUnder(const PointerEvent& pointer) const {
  Unwritten("MapFormationEditor::SlotUnder");
}
MapFormationUnitItem* MapFormationEditor::UnitOn(const MapFormationCell& cell) const {
  Unwritten("MapFormationEditor::UnitOn");
}
