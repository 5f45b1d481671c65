/*
 * Both members only pass their own name to Unwritten. Creating a cell already gets there, because
 * OnCreate calls RefreshVisual(false).
 */
#include "map_screens/map_formation_cell.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapFormationCell::Initialize(int column, int row, BattleSide side) {
  Unwritten("MapFormationCell::Initialize");
}
void MapFormationCell::RefreshVisual(bool highlighted) { Unwritten("MapFormationCell::RefreshVisual"); }
