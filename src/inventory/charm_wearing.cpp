/*
 * Moves one charm between the inventory's grids and a character. The character's side is changed
 * first, and that step is reversed when the inventory's side fails.
 */
#include "inventory/charm_wearing.h"

#include "basics/refusal.h"
#include "inventory/inventory_manager.h"

namespace CharacterCharmService {

bool TryEquip(InventoryManager& inventory, const ItemPtr& source, CharacterRuntime& character,
              std::string& reason) {
  if (!source || !source->Grid()) return Refuse(reason, "未找到待装备的徽章。");
  // Equips one unit; the rest of the stack stays in its grid.
  auto charm = std::make_shared<ItemRuntime>(source->Data(), 1);
  // The new unit is built from the item's data alone, so the lock has to be carried over.
  charm->SetLocked(source->IsLocked());
  if (!character.TryEquipCharm(charm, reason)) return false;
  if (inventory.TryConsumeRuntime(source, 1)) {
    reason.clear();
    return true;
  }
  ItemPtr taken;
  // The charm sits in the slot its data names, so emptying that slot undoes the equip.
  character.TryRemoveCharm(static_cast<const CharacterCharmData*>(charm->Data())->targetSlot, taken);
  return Refuse(reason, "徽章扣除失败。");
}

bool TryUnequip(InventoryManager& inventory, CharacterRuntime& character, CharacterCharmSlot slot,
                std::string& reason) {
  ItemPtr charm;
  if (!character.TryRemoveCharm(slot, charm)) return Refuse(reason, "该形状位置没有徽章。");
  reason.clear();
  if (inventory.TryStoreInBag(charm) || inventory.TryStoreInWarehouse(charm)) return true;
  // The charm returns to the slot just emptied; this text is dropped because the player is told
  // about the missing space.
  std::string refusal;
  character.TryEquipCharm(charm, refusal);
  return Refuse(reason, "背包和徽章仓库没有空位。");
}

}  // namespace CharacterCharmService
