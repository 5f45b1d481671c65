#include "map_screens/map_desc_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

RectTransform* MapDescPanel::GetEnterMapButtonRect() const {
  Unwritten("MapDescPanel::GetEnterMapButtonRect");
}
Vec2 MapDescPanel::PlaceBeside(const Rect& source, const Rect& container, Vec2 panelSize, float gap,
                               Vec2 margin) {
  Unwritten("MapDescPanel::PlaceBeside");
}
void MapDescPanel::OnBuild() { Unwritten("MapDescPanel::OnBuild"); }
void MapDescPanel::OnOpen(const std::any& context) { Unwritten("MapDescPanel::OnOpen"); }
void MapDescPanel::BuildDifficultyButtons() { Unwritten("MapDescPanel::BuildDifficultyButtons"); }
int MapDescPanel::ChooseInitialDifficulty() const { Unwritten("MapDescPanel::ChooseInitialDifficulty"); }
bool MapDescPanel::IsSelectable(int index) const { Unwritten("MapDescPanel::IsSelectable"); }
void MapDescPanel::SelectDifficulty(int index) { Unwritten("MapDescPanel::SelectDifficulty"); }
std::string MapDescPanel::BuildDropText(const MapDifficultyInfo& difficulty) const {
  Unwritten("MapDescPanel::BuildDropText");
}
std::string MapDescPanel::BuildRarityPreview() const { Unwritten("MapDescPanel::BuildRarityPreview"); }
bool MapDescPanel::CanPartyEnter(std::string& reason) const { Unwritten("MapDescPanel::CanPartyEnter"); }
void MapDescPanel::EnterCurrentMap() { Unwritten("MapDescPanel::EnterCurrentMap"); }
