#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "characters/character_runtime.h"
#include "kit/slide_animated_panel.h"
#include "screens/inventory/item_grid_host.h"

class EquipSlot;
class Item;
class ItemGrid;

struct CharacterAttributePanelContext {
  std::optional<CharacterList> characters;  // the browse list; none: all owned characters
  int startIndex = 0;
  bool readOnly = false;
};

// The character sheet: one character's stats, skill, reagents, charms and equipment above the inventory.
// Opens with a CharacterAttributePanelContext, with a CharacterPtr, or without a context on the character
// shown last.
class CharacterAttributePanel : public SlideAnimatedPanel, public IItemPopupHost {
 public:
  CharacterAttributePanel();
  ~CharacterAttributePanel() override;
  static CharacterAttributePanel* ActivePanel();  // null unless it is open and shows a character
  bool BlocksWorldInput() const override { return true; }

  const CharacterPtr& Character() const { return character_; }  // may be null
  // For expeditions: only the bags are shown, and vehicle, skill, reagents and charms can't be changed.
  // Equipment and quick recovery still work.
  bool IsReadOnlyMode() const override { return readOnlyMode_; }

  // Refreshing.
  void FlashAttributePanel();  // header, bars and vehicle
  void FlashEquipPanel();      // fills the equipment and charm slots from the character
  void NotifyWeaponChanged();  // everything
  void RefreshAfterConsumableUse() { NotifyWeaponChanged(); }
  void RefreshAfterEquipmentChanged() { NotifyWeaponChanged(); }
  // These refresh the sheet if it shows this character.
  static void RefreshOpenPanelForCharacter(const CharacterRuntime* character);
  static void RefreshOpenPanelsForEquipmentChange(const CharacterRuntime* character) {
    RefreshOpenPanelForCharacter(character);
  }

  // Equipment and double taps. A refusal changes nothing.
  bool CanEquip(const EquipItemRuntime* equipment, std::string& reason) const;
  static bool TryNotifyEquipBlocked(const std::string& reason);  // true when a toast was shown
  EquipSlot* GetEquipSlotBySubType(ItemSubType subType) const;
  bool TryQuickEquipFromStorageGrid(ItemGrid& sourceGrid, Item& sourceItem);
  bool TryUseReagentFromStorageGrid(ItemGrid& sourceGrid, Item& sourceItem);
  bool TryQuickMoveFromEquipSlot(EquipSlot& sourceSlot, Item& equippedItem);

  // For the tutorial.
  void SetTutorialCloseLocked(bool locked);
  RectTransform* GetCloseButtonRect() const;
  void ShowMainBagSilently();
  Item* FindBagItemViewByItemId(std::string_view itemId) const;

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnLateUpdate() override;

 private:
  struct Sections;
  void ListenToChanges();
  void ApplyContext(const CharacterAttributePanelContext& context);
  void ResolveCharactersInRoster();
  const CharacterList& BrowsableCharacters() const;
  void Browse(int step);
  void RefreshTabs();
  bool TryQuickMove(ItemGrid& grid, Item& item);

  std::unique_ptr<Sections> sections_;  // null until the first opening
  CharacterPtr character_;
  std::optional<CharacterList> browseCharacters_;
  bool readOnlyMode_ = false, tutorialCloseLocked_ = false;
  bool tabsStale_ = false;  // gold or stored items changed
};
