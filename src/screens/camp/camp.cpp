/*
 * Lays out the camp on its own canvas: sky, ground, then one BuildingView for each building
 * definition, in a grid two wide.
 */
#include "screens/camp/camp.h"

#include "engine/ui/canvas.h"
#include "kit/kit.h"
#include "screens/camp/building_view.h"

SceneObject& BuildCamp(SceneObject& root) {
  SceneObject& camp = AddOverlayCanvas(root, "Camp", -10);
  kit::AddColor(camp, "Sky", RectTransform::Fill(), Color::Hex(0x20262d));
  kit::AddPicture(camp, "Ground", RectTransform::AtBottom(0, 0, 1080, 1440), "scenes/scene-camp");
  int place = 0;
  for (const auto* building : Definitions::All<BuildingDefinitionSO>()) {
    // Even places go left, odd ones right, and each pair is 367 higher: place 3 lands at x 598, y
    // 224 + 367 = 591.
    const float x = place % 2 ? 598 : 26, y = 224 + 367 * float(place / 2);
    AddRect(camp, "Building_" + building->buildingId, RectTransform::AtBottom(x, y, 456, 378))
        .Add<BuildingView>(*building);
    ++place;
  }
  return camp;
}
