/*
 * Declares the draggable chip that stands for one unit in the formation editor; it holds its owner
 * and its cell, both set by Bind, which must run before anything else is called.
 */
#pragma once
#include <string>

#include "engine/data/fields.h"
#include "engine/ui/pointer.h"
#include "map_screens/formation/map_formation_cell.h"

class DebugBattlePreviewPanel;

// A unit's chip in the sandbox's formation editor.
class DebugBattleFormationUnitItem : public Component, public IDragHandler {
 public:
  void Bind(DebugBattlePreviewPanel& owner, MapFormationCell& cell, const Picture& portrait,
            const std::string& text);

  // Not stored but read from the cell, so a chip belongs to whichever side its cell does.
  BattleSide Side() const { return assignedCell_->Side(); }
  MapFormationCell& AssignedCell() const { return *assignedCell_; }
  void SetAssignedCell(MapFormationCell& cell);

 private:
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

  Ref<DebugBattlePreviewPanel> owner_;
  Ref<MapFormationCell> assignedCell_;
};
