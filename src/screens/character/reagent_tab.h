#pragma once
#include <string>
#include <vector>

#include "economy/gold_prices.h"
#include "engine/data/settings.h"
#include "kit/moved_rows.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/character/character_reagent_slot_item_ui.h"

// One row for each reagent slot that the character's level has opened.
class ReagentTab {
 public:
  ReagentTab(CharacterAttributePanel& sheet, SceneObject& root);
  void Refresh();

 private:
  std::string ItemIdAt(int index) const;  // empty for a free slot
  CharacterReagentSlotItemUI::State StateOf(int index) const;
  bool TryClear(int index, std::string& reason) const;
  void OnClickClearReagentSlot(int index);
  void OnClickUpgradeReagentSlot(int index);

  const int clearGoldCost_ = Settings<GoldPrices>("GoldPrices").reagentClearGoldCost;
  CharacterAttributePanel& sheet_;
  std::vector<CharacterReagentSlotItemUI> rows_;
  MovedRows movedRows_;
  Ref<Label> noSlotsHint_;
};
