/*
 * Each function passes its own name to Unwritten and does nothing else, so the card's character,
 * cell and drag flags keep the values they had. The names are plain literals and have to be
 * changed along with the functions.
 */
#include "map_screens/map_formation_unit_item.h"

#include "engine/core/unwritten.h"
#include "map_screens/map_formation_editor.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapFormationUnitItem::BindPlayer(MapFormationEditor& editor, const CharacterPtr& character) {
  Unwritten("MapFormationUnitItem::BindPlayer");
}
void MapFormationUnitItem::BindEnemy(const MapEncounterEnemyRuntime& enemy,
                                     const CharacterStatTemplateSO* enemyTemplate) {
  Unwritten("MapFormationUnitItem::BindEnemy");
}
// Has a result but no return after the call, so control must not come back from Unwritten. The
// pointer is not read, so null makes no difference here.
bool MapFormationUnitItem::IsSeriouslyInjured(const CharacterRuntime* character) {
  Unwritten("MapFormationUnitItem::IsSeriouslyInjured");
}
void MapFormationUnitItem::SetAssignedCell(MapFormationCell& cell) {
  Unwritten("MapFormationUnitItem::SetAssignedCell");
}
void MapFormationUnitItem::SetAssignedReserve(MapFormationCell& slot) {
  Unwritten("MapFormationUnitItem::SetAssignedReserve");
}
void MapFormationUnitItem::SnapBackToAssignedCell() {
  Unwritten("MapFormationUnitItem::SnapBackToAssignedCell");
}
// The drag handlers leave their pointer event unnamed, as nothing in them reads it.
void MapFormationUnitItem::OnBeginDrag(const PointerEvent&) {
  Unwritten("MapFormationUnitItem::OnBeginDrag");
}
void MapFormationUnitItem::OnDrag(const PointerEvent&) { Unwritten("MapFormationUnitItem::OnDrag"); }
void MapFormationUnitItem::OnEndDrag(const PointerEvent&) { Unwritten("MapFormationUnitItem::OnEndDrag"); }
void MapFormationUnitItem::OnLateUpdate() { Unwritten("MapFormationUnitItem::OnLateUpdate"); }
void MapFormationUnitItem::RefreshBars() { Unwritten("MapFormationUnitItem::RefreshBars"); }
// A free function, so its string carries no class prefix.
MapFormationUnitItem& BuildMapFormationUnit(SceneObject& parent) { Unwritten("BuildMapFormationUnit"); }
