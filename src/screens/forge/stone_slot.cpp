/*
 * Provides the forge's input cell: builds it, decides what may be dropped in and plays the effect
 * for a used unit. Dragging and tapping come from the GridInteract on the same object, which asks
 * the slot's CanPickUp and CanReceive.
 */
#include "screens/forge/stone_slot.h"

#include "basics/refusal.h"
#include "engine/ui/canvas.h"
#include "items/equipment/upgrade_stone.h"
#include "items/item_database.h"
#include "kit/kit.h"
#include "screens/inventory/grid_interact.h"

StoneSlot& StoneSlot::Build(SceneObject& parent, Vec2 upperLeft) {
  using T = RectTransform;
  SceneObject& frame =
      kit::AddFrame(parent, "StoneSlotFrame", T::At(upperLeft.x, upperLeft.y, Item::TileSize, Item::TileSize),
                    kit::Frame::Slot)
          .Object();
  kit::AddPicture(frame, "Empty", T::Centered(80, 80), "ui/slot-stone");
  SceneObject& object = AddRect(frame, "StoneSlot", PlaceOf(0, 0, 1, 1));
  object.Add<GridInteract>();
  return object.Add<StoneSlot>();
}

bool StoneSlot::IsInput(const ItemData* item) {
  return dynamic_cast<const UpgradeStoneData*>(item) || dynamic_cast<const ForgingOreData*>(item);
}

// Another kind of item is refused with a reason; a locked slot refuses even a fitting one, but
// leaves `reason` untouched.
bool StoneSlot::CanReceive(const ItemPtr& item, std::string& reason) const {
  return IsInput(item->Data()) ? !locked : Refuse(reason, "只能放入升级石或暗物质。");
}

Motion StoneSlot::PlayConsumeEffect(const ItemData& consumed, float seconds) {
  constexpr float EndScale = 0.8f;
  using T = RectTransform;
  // The picture is a sibling of the slot, not one of its item views, and needs only the item's
  // data, so it can play after the stack has gone. It lets pointer hits through.
  const Ref<SceneObject> unit =
      AddRect(*Object().Parent(), "ConsumedUnit", T::Centered(Item::TileSize, Item::TileSize));
  unit->Add<CanvasGroup>(CanvasGroup::Options{.blocksHits = false});
  kit::AddFrame(*unit, "Ground", T::Fill(), kit::Frame::CellItem).SetColor(RarityColor(consumed.rarity));
  kit::AddPicture(*unit, "Icon", T::Fill(4, 4, 4, 4), consumed.itemIcon);
  const auto dissolve = [unit](float t) {
    // Halfway, `eased` is 0.5, which gives scale 1 - 0.2 * 0.5 = 0.9 and alpha 0.5. The dissolve
    // follows the plain `t`.
    const float eased = Eased(Ease::InOutQuad, t), scale = 1 - (1 - EndScale) * eased;
    for (Image* image : unit->FindAllInChildren<Image>(SceneObject::Which::All))
      image->effects.dissolveAmount = t;
    unit->Get<CanvasGroup>().options.alpha = 1 - eased;
    unit->SetLocalScale({scale, scale});
  };
  return Motions::Value(*unit, seconds, dissolve).Real().OnDone([unit] { unit->Destroy(); });
}
