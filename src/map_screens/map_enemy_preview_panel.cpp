/*
 * Each member hands its own qualified name to Unwritten and does nothing else, so no panel state
 * is read or changed here. The names are plain literals: renaming a member means changing its
 * string too.
 */
#include "map_screens/map_enemy_preview_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// There is no return after the call, so control must not come back from Unwritten.
RectTransform* MapEnemyPreviewPanel::GetChallengeButtonRect() const {
  Unwritten("MapEnemyPreviewPanel::GetChallengeButtonRect");
}
void MapEnemyPreviewPanel::OnBuild() { Unwritten("MapEnemyPreviewPanel::OnBuild"); }
void MapEnemyPreviewPanel::OnOpen(const std::any& context) { Unwritten("MapEnemyPreviewPanel::OnOpen"); }
void MapEnemyPreviewPanel::OnClose() { Unwritten("MapEnemyPreviewPanel::OnClose"); }
void MapEnemyPreviewPanel::RebuildEnemyCards() { Unwritten("MapEnemyPreviewPanel::RebuildEnemyCards"); }
void MapEnemyPreviewPanel::RefreshButtons() { Unwritten("MapEnemyPreviewPanel::RefreshButtons"); }
void MapEnemyPreviewPanel::OnClickChallenge() { Unwritten("MapEnemyPreviewPanel::OnClickChallenge"); }
void MapEnemyPreviewPanel::OnClickEscape() { Unwritten("MapEnemyPreviewPanel::OnClickEscape"); }
