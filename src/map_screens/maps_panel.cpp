#include "map_screens/maps_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapsPanel::SetTutorialOnlyMapMode(bool enabled, const std::string& mapId, const std::string& mapName,
                                       const std::string& description, const std::string& recommendedLevel) {
  Unwritten("MapsPanel::SetTutorialOnlyMapMode");
}
RectTransform* MapsPanel::GetTutorialEntryButtonRect() const {
  Unwritten("MapsPanel::GetTutorialEntryButtonRect");
}
void MapsPanel::OnBuild() { Unwritten("MapsPanel::OnBuild"); }
void MapsPanel::OnOpen(const std::any& context) { Unwritten("MapsPanel::OnOpen"); }
void MapsPanel::OnClose() { Unwritten("MapsPanel::OnClose"); }
void MapsPanel::BindButtons() { Unwritten("MapsPanel::BindButtons"); }
void MapsPanel::OpenDescription(const MapButtonEntry& entry) { Unwritten("MapsPanel::OpenDescription"); }
void MapsPanel::OpenTutorialDescription() { Unwritten("MapsPanel::OpenTutorialDescription"); }
