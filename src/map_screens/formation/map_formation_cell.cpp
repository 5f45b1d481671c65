/*
 * Tints a cell by its side and by whether it is the drop target. AddMapFormationCell creates the
 * frame first, because the new component's OnCreate already colours the Image on the same object.
 */
#include "map_screens/formation/map_formation_cell.h"

#include "kit/kit.h"

void MapFormationCell::RefreshVisual(bool highlighted) {
  const bool isPlayers = options_.side == BattleSide::Player;
  Get<Image>().SetColor(highlighted ? Color::Hex(isPlayers ? 0x57b894 : 0xc25c5c, 0.95f)
                                    : Color::Hex(isPlayers ? 0x4a7a70 : 0x82504a, 0.62f));
}

MapFormationCell& AddMapFormationCell(SceneObject& parent, std::string name,
                                      const RectTransform::Options& place,
                                      MapFormationCell::Options options) {
  return kit::AddFrame(parent, std::move(name), place, kit::Frame::Slab, 1.5f)
      .Object()
      .Add<MapFormationCell>(options);
}
