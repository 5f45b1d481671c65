#pragma once
#include <set>
#include <vector>

#include "characters/formation_layout.h"
#include "engine/core/event.h"
#include "map/map_controller.h"
#include "map_screens/map_formation_unit_item.h"

// Both halves of the battle's grid, with everybody where the battle will put them. The player moves his own;
// in an endless run also between party and bench. Each change is kept at once.
class MapFormationEditor : public Component {
 public:
  static constexpr int PlayerDeploymentSplitColumn = 2;  // the enemy's side lies beyond
  static constexpr int ReserveSlotCount = 6;

  void Build(const MapController& map, const MapNodeEncounterRuntime* encounter);
  void Clear();
  BattleFormationLayout Layout() const;  // the player's, as it stands
  void SaveFormation() const;
  bool CanEveryoneFight() const;  // in the endless run that is on; outside of one, yes
  Event<> Changed;

  // For the cards that are being dragged. A refused drop is false.
  void UpdateFormationDrag(const PointerEvent& pointer) { Highlight(CellUnder(pointer)); }
  bool EndFormationDrag(MapFormationUnitItem& unit, const PointerEvent& pointer);
  void ClearFormationDragPreview() { Highlight(nullptr); }

  // Where units stand at first. The chosen cell is added to the occupied ones.
  using Cells = std::set<Vec2Int>;
  static Vec2Int ResolvePlayerCell(const MapController& map, const CharacterRuntime& character, int index,
                                   Cells& occupied);
  static Vec2Int ResolveEnemyCell(const MapController& map, const MapEncounterEnemyRuntime& enemy, int index,
                                  Cells& occupied);

 private:
  void OnCreate() override;
  void AddPlayerUnit(const CharacterPtr& character, MapFormationCell& cell);
  void BuildReserve();
  MapFormationCell& FindCell(BattleSide side, Vec2Int position) const;  // the side's first when there is none
  MapFormationCell* CellUnder(const PointerEvent& pointer) const;       // where the player's may land
  MapFormationUnitItem* UnitOn(const MapFormationCell& cell) const;
  void Highlight(MapFormationCell* cell);

  Ref<SceneObject> bench_;
  std::vector<Ref<MapFormationCell>> cells_;  // of the grid, then of the bench
  std::vector<Ref<MapFormationUnitItem>> units_;
  Ref<MapFormationCell> lit_;
};
