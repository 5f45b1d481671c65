#pragma once
#include <string>

#include "characters/character_template.h"
#include "engine/ui/pointer.h"
#include "map/map_encounter.h"
#include "map_screens/map_formation_cell.h"

class MapFormationEditor;

// The card of somebody who stands on the grid or sits on the bench. The player's can be dragged; the editor
// says where they may land, and a refused one goes back.
class MapFormationUnitItem : public Component, public IDragHandler {
 public:
  void BindPlayer(MapFormationEditor& editor, const CharacterPtr& character);
  void BindEnemy(const MapEncounterEnemyRuntime& enemy, const CharacterStatTemplateSO* enemyTemplate);
  static bool IsSeriouslyInjured(const CharacterRuntime* character);  // can't fight

  const std::string& CharacterId() const { return characterId_; }
  const CharacterPtr& Character() const { return character_; }  // null for an enemy
  bool IsDraggable() const { return draggable_; }

  MapFormationCell* AssignedCell() const { return assignedCell_.Get(); }
  bool IsInReserve() const { return assignedCell_ && inReserve_; }
  void SetAssignedCell(MapFormationCell& cell);  // keeps its size
  void SetAssignedReserve(MapFormationCell& slot);
  void SnapBackToAssignedCell();

 private:
  bool WantsDrag(const PointerEvent&) override { return draggable_; }
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent&) override;
  void OnEndDrag(const PointerEvent&) override;
  void OnLateUpdate() override;  // the bars follow the character
  void RefreshBars();

  Ref<MapFormationEditor> editor_;
  CharacterPtr character_;
  std::string characterId_;
  Ref<MapFormationCell> assignedCell_;
  bool inReserve_ = false, draggable_ = false, dragging_ = false;
};
MapFormationUnitItem& BuildMapFormationUnit(SceneObject& parent);
