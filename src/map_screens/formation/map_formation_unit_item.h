#pragma once
#include <string>

#include "characters/character_template.h"
#include "engine/anim/motion.h"
#include "engine/ui/pointer.h"
#include "map/encounters/map_encounter.h"
#include "map_screens/formation/map_formation_cell.h"

class Label;
class MapFormationEditor;

// A unit's card on the grid or the bench. Player cards can be dragged; a card whose drop the editor refuses
// returns to its cell.
class MapFormationUnitItem : public Component, public IDragHandler {
 public:
  void BindPlayer(MapFormationEditor& editor, const CharacterPtr& character);
  void BindEnemy(const MapEncounterEnemyRuntime& enemy, const CharacterStatTemplateSO* enemyTemplate);

  const CharacterPtr& Character() const { return character_; }  // null for an enemy
  bool IsDraggable() const { return draggable_; }

  MapFormationCell* AssignedCell() const { return assignedCell_.Get(); }
  bool IsInReserve() const { return assignedCell_ && assignedCell_->OnBench(); }
  void SetAssignedCell(MapFormationCell& cell);
  void SnapBackToAssignedCell() { SetAssignedCell(*assignedCell_); }

 private:
  void OnCreate() override;
  bool WantsDrag(const PointerEvent&) override { return draggable_; }
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnLateUpdate() override { RefreshBars(); }  // tracks health and mana
  void Show(const Picture& portrait, const std::string& name, Color ground, bool isInjured);
  void RefreshEndlessRemainingBattles();
  void RefreshBars();

  Ref<MapFormationEditor> editor_;
  CharacterPtr character_;
  Ref<MapFormationCell> assignedCell_;
  Motion moveMotion_;  // the move to assignedCell_
  bool draggable_ = false;
  Ref<Image> ground_, portrait_, plate_, health_, mana_;
  Ref<Label> name_, remaining_;
};
MapFormationUnitItem& AddMapFormationUnit(MapFormationCell& cell, const std::string& characterId);
