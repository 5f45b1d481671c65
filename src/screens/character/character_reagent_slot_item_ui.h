#pragma once
#include <functional>
#include <string>

#include "items/item_data.h"
#include "kit/kit.h"

// The row of one reagent slot, with its buttons to upgrade and to clear.
class CharacterReagentSlotItemUI {
 public:
  struct State {
    std::string itemId;                        // blank: the slot is empty
    const ReagentItemData* reagent = nullptr;  // null when the id is unknown
    bool canClear = false, canAffordClear = false;
    int clearCostGold = 0;
    bool showUpgrade = false, canUpgrade = false;
  };

  CharacterReagentSlotItemUI(SceneObject& parent, int slotIndex, std::function<void()> onClear,
                             std::function<void()> onUpgrade);
  void Configure(const State& state) const;
  void SetVisible(bool visible) const { root_->SetActive(visible); }

 private:
  Ref<SceneObject> root_;
  Ref<Image> icon_;
  Ref<Label> name_, effect_;
  Ref<Button> clearButton_, upgradeButton_;
};
