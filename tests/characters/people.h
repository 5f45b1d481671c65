#pragma once
#include <string>
#include <vector>

#include "basics/game_progress.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"
#include "items/equipment/charm.h"
#include "items/equipment/equip_item_runtime.h"
#include "items/inventory_access.h"

// Templates and items with round numbers. Definitions must outlive the characters made from them.

// 100 health, 50 mana, 10 attack; never dodges or strikes critically, and doesn't grow.
inline CharacterStatTemplateSO PlainPerson(const std::string& id) {
  CharacterStatTemplateSO person;
  person.name = person.characterID = person.characterName = id;
  // Tests compare exact health after a hit, so chance must not decide the damage.
  person.baseCriticalRate = person.baseDodgeRate = 0;
  return person;
}

inline EquipmentData PlainPiece(const std::string& id, ItemSubType slot, std::vector<ItemStatBonus> bonuses) {
  EquipmentData piece;
  piece.name = piece.itemID = id;
  piece.itemType = ItemType::Equipment;
  piece.itemSubType = slot;
  piece.statBonuses = std::move(bonuses);
  return piece;
}
// Takes the address of its argument: pass a named piece, since a temporary would bind too and be
// gone after the statement.
inline EquipItemPtr Owned(const EquipmentData& piece) { return std::make_shared<EquipItemRuntime>(&piece); }

// An IGameProgress with a fixed level cap.
struct PhaseWithLevelCap : IGameProgress {
  explicit PhaseWithLevelCap(int cap) : cap(cap) { Provide(); }
  int CurrentLevelCap() const override { return cap; }
  bool IsGamePhaseUnlocked(int) const override { return true; }
  // Not const, so a test can raise the cap while characters already exist.
  int cap;
};

// An inventory that resolves item ids and holds no items.
struct KnownItems : IInventoryAccess {
  explicit KnownItems(std::vector<const ItemData*> items) : items(std::move(items)) { Provide(); }
  // The first match wins, ignoring case; an unknown id gives null. Entries are dereferenced
  // unchecked, so the list must not contain null.
  const ItemData* FindItemById(std::string_view itemId) const override {
    for (const ItemData* item : items)
      if (EqualsIgnoreCase(item->itemID, itemId)) return item;
    return nullptr;
  }
  int GetItemCount(const ItemData&) const override { return 0; }
  bool TryConsumeItem(const ItemData&, int) override { return false; }
  std::vector<const ItemData*> items;
};

inline ReagentItemData PlainReagent(const std::string& id, ItemStatBonus bonus) {
  ReagentItemData reagent;
  reagent.name = reagent.itemID = id;
  reagent.itemSubType = ItemSubType::ReagentFinished;
  reagent.statBonus = bonus;
  return reagent;
}
inline CharacterCharmData PlainCharm(CharacterCharmSlot slot, std::vector<ItemStatBonus> bonuses,
                                     const CharacterCharmSetSO* charmSet = nullptr) {
  CharacterCharmData charm;
  charm.targetSlot = slot;
  charm.statBonuses = std::move(bonuses);
  charm.charmSet = charmSet;
  return charm;
}
inline ItemPtr Owned(const ItemData& item, int count) { return std::make_shared<ItemRuntime>(&item, count); }
