/*
 * Lets a unit's chip be dragged between the cells of the formation editor. The chip moves itself
 * and hands each drag event to its owner, which highlights cells and decides about the drop. Until
 * a drop is accepted assignedCell_ keeps the old cell, which is where a failed drag returns to.
 */
#include "devtools/sandbox/debug_battle_formation_unit_item.h"

#include "devtools/sandbox/debug_battle_preview_panel.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"

void DebugBattleFormationUnitItem::Bind(DebugBattlePreviewPanel& owner, MapFormationCell& cell,
                                        const Picture& portrait, const std::string& text) {
  owner_ = owner;
  // Must come before the colour is chosen below, since Side() reads the assigned cell.
  SetAssignedCell(cell);
  SceneObject& chip = Object();
  chip.Add<CanvasGroup>();
  chip.Add<Image>(kit::FrameLook(kit::Frame::CardUnit, 1.5f))
      .SetColor(Color::Hex(Side() == BattleSide::Player ? 0x458a75 : 0x9e4a4a, 0.96f));
  if (portrait) kit::AddPicture(chip, "Portrait", RectTransform::Fill(8, 6, 8, 76), portrait);
  kit::AddLabel(chip, "Name", RectTransform::Fill(2, 0, 2, 4), text,
                {.size = 26, .vertical = TextVerticalAlign::Bottom, .outline = true, .wrap = true});
}

void DebugBattleFormationUnitItem::SetAssignedCell(MapFormationCell& cell) {
  assignedCell_ = cell;
  Object().SetParent(cell.Object());
  RectOf(Object()).SetPlace(RectTransform::Centered(160, 200));
}

void DebugBattleFormationUnitItem::OnBeginDrag(const PointerEvent&) {
  // Leaves the cell for the panel and becomes its last child, so the chip is drawn above all cells
  // while its place on screen stays the same.
  Object().SetParent(owner_->Object(), SceneObject::Keep::World);
  Object().SetAsLastSibling();
  Get<CanvasGroup>().options = {.alpha = 0.88f, .blocksHits = false};
}

void DebugBattleFormationUnitItem::OnDrag(const PointerEvent& event) {
  Object().SetWorldPosition(Object().WorldPosition() + event.delta);
  owner_->UpdateUnitDrag(*this, event);
}

void DebugBattleFormationUnitItem::OnEndDrag(const PointerEvent& event) {
  Get<CanvasGroup>().options = {};
  // After an accepted drop the owner has already assigned the new cell. A cancelled or refused one
  // puts the chip back.
  if (event.cancelled || !owner_->EndUnitDrag(*this, event)) SetAssignedCell(*assignedCell_);
  owner_->ClearDragPreview();
}
