#pragma once

class MapController;
struct TutorialSettingsSO;

// The map controller while the game is in map mode on the tutorial's map, else null. A battle leaves map
// mode.
MapController* EnteredTutorialMap();

// Adds the loot, the event and the encounter. Each fails on its own, with a warning.
void AddTutorialMapContent(MapController& map, const TutorialSettingsSO& settings);
