/*
 * Builds the pictures for one floor of the route once, then repaints them for whichever floor they
 * are bound to. AddTo creates the parts around the ledge, and Bind must follow before they show a
 * floor. Bind derives the state from the floor numbers and picks the tints and the visible parts
 * from it.
 */
#include "map_screens/endless/endless_floor_node_view.h"

#include <fmt/format.h>

#include <algorithm>

#include "kit/kit.h"

// By EndlessFloorNodeState.
static constexpr struct {
  Color ledge, door, number;
} FloorTints[] = {{Color::Hex(0x59a6a6), Color::Hex(0x8c8c8c), kit::colors::Quiet},
                  {Color::Hex(0x59e6ff), Color::Hex(0xffffff), kit::colors::Text},
                  {Color::Hex(0x595959), Color::Hex(0xb3b3b3), kit::colors::Quiet}};

EndlessFloorNodeView& EndlessFloorNodeView::AddTo(SceneObject& route) {
  SceneObject& floor =
      AddRect(route, "EndlessFloor", RectTransform::Anchored({0.5f, 1}, {0.5f, 0.5f}, {}, Size));
  // x and y run from the middle of the ledge to a part's upper left corner. The door's -224
  // becomes 50 - 224 = -174, so its foot is at -174 + 180 = 6, just inside the ledge; the taller
  // gate ends at 6 too.
  const auto fromMiddle = [](float x, float y, float width, float height) {
    return RectTransform::At(Size.x / 2 + x, Size.y / 2 + y, width, height);
  };
  auto& view = floor.Add<EndlessFloorNodeView>();
  view.halo_ = kit::AddPicture(floor, "Halo", fromMiddle(-300, -370, 600, 600), "effects/fx-halo");
  view.halo_->SetColor(Color::Hex(0x59e6ff));
  view.halo_->look.color.a = 0.6f;
  view.door_ = kit::AddPicture(floor, "Door", fromMiddle(-140, -224, 280, 180), "nodes/floor-door");
  view.gate_ = kit::AddPicture(floor, "Gate", fromMiddle(-140, -244, 280, 200), "nodes/floor-gate");
  view.ledge_ = kit::AddPicture(floor, "Ledge", RectTransform::Fill(), "nodes/floor-ledge");
  view.floorText_ =
      kit::AddLabel(floor, "Text", fromMiddle(-97, -22, 194, 56), "", {.size = 36, .minSize = 26});
  view.tick_ = kit::AddPicture(floor, "Tick", fromMiddle(-32, -144, 64, 64), "signs/sign-ticked");
  view.party_ = kit::AddPicture(floor, "Party", fromMiddle(-196, -222, 192, 192), "nodes/party-token");
  return view;
}

void EndlessFloorNodeView::Bind(int floor, int currentFloor, int bossFloorInterval) {
  using enum EndlessFloorNodeState;
  floor_ = std::max(floor, 1);
  // An interval of 0 or less means no boss floors and keeps the remainder from dividing by zero.
  // With 5, floors 5 and 10 are boss floors.
  isBossFloor_ = bossFloorInterval > 0 && floor_ % bossFloorInterval == 0;
  state_ = floor_ < currentFloor ? Cleared : floor_ == currentFloor ? Current : Upcoming;

  const auto& tints = FloorTints[int(state_)];
  floorText_->SetText(fmt::format("第{}层", floor_));
  floorText_->SetColor(tints.number);
  ledge_->SetColor(tints.ledge);
  (isBossFloor_ ? gate_ : door_)->SetColor(tints.door);
  // Parts are switched off as well as on, because a reused view still shows its previous floor.
  door_->Object().SetActive(!isBossFloor_);
  gate_->Object().SetActive(isBossFloor_);
  tick_->Object().SetActive(state_ == Cleared);
  halo_->Object().SetActive(state_ == Current);
  party_->Object().SetActive(state_ == Current);
}
