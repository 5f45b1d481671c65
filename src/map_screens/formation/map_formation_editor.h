#pragma once
#include <set>
#include <vector>

#include "characters/formation_layout.h"
#include "engine/core/event.h"
#include "map/map_controller.h"
#include "map_screens/formation/map_formation_unit_item.h"

// Shows both sides of the battle grid with every unit on its starting cell. The player drags party cards
// between cells and, in an endless run, to and from the bench. Each change is saved at once.
class MapFormationEditor : public Component {
 public:
  static constexpr int PlayerDeploymentSplitColumn = 2;  // the player's last column
  static constexpr int ReserveSlotCount = 6;
  static constexpr const char* ExhaustedText = "有队员已无法连续战斗，请更换上场角色";

  void Build(const MapController& map, const MapNodeEncounterRuntime* encounter);
  void Clear();
  BattleFormationLayout Layout() const;  // the player's current formation
  void SaveFormation() const;
  bool CanEveryoneFight() const;  // always true outside an endless run
  bool HasSubstitute() const;     // on the bench, ready to fight
  Event<> Changed;

  // Called by the dragged card. EndFormationDrag returns false for a refused drop.
  void UpdateFormationDrag(const PointerEvent& pointer) { Highlight(CellUnder(pointer)); }
  bool EndFormationDrag(MapFormationUnitItem& unit, const PointerEvent& pointer);
  void ClearFormationDragPreview() { Highlight(nullptr); }

  // Initial cells. Each adds the chosen cell to `occupied`.
  using Cells = std::set<Vec2Int>;
  static Vec2Int ResolvePlayerCell(const MapController& map, const CharacterRuntime& character, int index,
                                   Cells& occupied);
  static Vec2Int ResolveEnemyCell(const MapController& map, const MapEncounterEnemyRuntime& enemy, int index,
                                  Cells& occupied);

 private:
  void OnCreate() override;
  void AddPlayerUnit(const CharacterPtr& character, MapFormationCell& cell);
  void BuildReserve();
  MapFormationCell& FindCell(BattleSide side, Vec2Int position) const;  // falls back to the side's first cell
  MapFormationCell* CellUnder(const PointerEvent& pointer) const;       // player cells and bench slots only
  MapFormationUnitItem* UnitOn(const MapFormationCell& cell) const;
  void Highlight(MapFormationCell* cell);

  Ref<SceneObject> bench_;
  std::vector<Ref<MapFormationCell>> cells_;  // grid cells, then bench slots
  std::vector<Ref<MapFormationUnitItem>> units_;
  Ref<MapFormationCell> lit_;
};
