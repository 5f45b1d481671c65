/*
 * Connects a charm slot to the character: CanReceive decides whether an item fits, and the other
 * methods read, equip or remove the charm under this slot's type.
 */
#include "screens/character/character_charm_slot_ui.h"

#include "engine/core/log.h"
#include "items/equipment/charm.h"

// The chain stops at the first refusal, so targetSlot is read only after the cast has succeeded.
// An empty reason means accepted.
bool CharacterCharmSlotUI::CanReceive(const ItemPtr& item, std::string& reason) const {
  const auto* charm = dynamic_cast<const CharacterCharmData*>(item->Data());
  reason.clear();
  if (Sheet().IsReadOnlyMode())
    reason = "当前角色界面为只读状态。";
  else if (!Sheet().Character())
    reason = "未找到角色。";
  else if (!charm || item->Count() != 1)
    reason = "只能放入单件徽章。";
  else if (charm->targetSlot != slotType_)
    reason = "徽章形状与槽位不匹配。";
  return reason.empty();
}

ItemPtr CharacterCharmSlotUI::WornBy(const CharacterRuntime& character) const {
  return character.GetEquippedCharm(slotType_);
}

void CharacterCharmSlotUI::PutOn(CharacterRuntime& character, const ItemPtr& item) const {
  if (std::string reason; !character.TryEquipCharm(item, reason))
    Log::Error("CharacterCharmSlotUI", "An accepted charm was refused: {}", reason);
}

void CharacterCharmSlotUI::TakeOff(CharacterRuntime& character, const ItemPtr&) const {
  ItemPtr removed;
  character.TryRemoveCharm(slotType_, removed);
}
