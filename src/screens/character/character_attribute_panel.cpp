/*
 * Builds the character sheet and keeps its sections in step with one current character,
 * character_. OnBuild creates the sections, OnOpen chooses the character and mode from the
 * context, and Browse steps through the given list or, without one, the owned characters. Larger
 * changes redraw everything through NotifyWeaponChanged, while gold and storage events just set
 * tabsStale_, which OnLateUpdate settles once per frame. Double taps in the inventory enter
 * through TryQuickMove, which equips, unequips or uses a reagent. Methods callable before the
 * first opening check sections_ for null.
 */
#include "screens/character/character_attribute_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/resources.h"
#include "basics/tutorial_guide.h"
#include "characters/player_manager.h"
#include "economy/character_reagent_service.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/text.h"
#include "inventory/consumable_use_service.h"
#include "items/collection_bonuses.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/character/attribute_tab.h"
#include "screens/character/charm_tab.h"
#include "screens/character/equip_slot.h"
#include "screens/character/reagent_tab.h"
#include "screens/character/sheet_header.h"
#include "screens/character/sheet_inventory.h"
#include "screens/character/skill_tab.h"
#include "screens/character/vehicle_slot.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "screens/inventory/inventory_controller.h"
#include "screens/inventory/item_transfer.h"
#include "screens/item_popup/item_desc_panel.h"

// Members are initialized in the order of their declaration, not of the initializer list. The tab
// bar and body must therefore stay declared above the tabs, since AddTab adds to body and the
// skill tab takes the tab bar's object.
struct CharacterAttributePanel::Sections {
  Sections(CharacterAttributePanel& sheet, SceneObject& content)
      : header(content),
        equipSlots(AddEquipSlots(content, sheet)),
        vehicle(sheet, content),
        tabBar(kit::AddTabBar(content, "SheetTabs", RectTransform::At(460, 332, 600, 92),
                              {.texts = {"属性", "技能", "试剂", "徽章"}})),
        body(kit::AddFrame(content, "Body", RectTransform::At(460, 432, 600, 788), kit::Frame::Panel)
                 .Object()),
        attributes(sheet, AddTab("AttributeTab")),
        skill(sheet, AddTab("SkillTab"), tabBar.Object()),
        reagents(sheet, AddTab("ReagentTab")),
        charms(sheet, AddTab("CharmTab")),
        inventory(AddSheetInventory(content)) {}

  // The order of these calls sets the child index in body, and ShowTab relies on it matching the
  // captions: 0 attributes, 1 skill, 2 reagents, 3 charms. A new tab needs its caption and its
  // member at the same position.
  SceneObject& AddTab(const char* name) { return AddRect(body, name, RectTransform::Fill()); }
  void ShowTab(int index) {
    tabBar.Choose(index);
    for (int i = 0; i < tabBar.TabCount(); ++i) body.Child(i).SetActive(i == index);
  }

  SheetHeader header;
  std::vector<Ref<EquipSlot>> equipSlots;
  VehicleSlot vehicle;
  kit::TabBar& tabBar;
  SceneObject& body;  // has one child for each tab
  AttributeTab attributes;
  SkillTab skill;
  ReagentTab reagents;
  CharmTab charms;
  InventoryViewController& inventory;
  Ref<Button> closeButton;
};

// Defined here and not in the header, because unique_ptr needs the complete Sections type to
// destroy it.
CharacterAttributePanel::CharacterAttributePanel() = default;
CharacterAttributePanel::~CharacterAttributePanel() = default;

CharacterAttributePanel* CharacterAttributePanel::ActivePanel() {
  auto* sheet = FindPanel<CharacterAttributePanel>();
  return sheet && sheet->IsOpen() && sheet->Character() ? sheet : nullptr;
}

// Building and opening.

void CharacterAttributePanel::OnBuild() {
  Object().Add<MessagesAboveTitle>();
  SceneObject& content = kit::AddWallContent(Object());
  sections_ = std::make_unique<Sections>(*this, content);
  const auto addArrow = [&](const char* name, float x, const char* sign, int step) {
    kit::AddButton(content, name, RectTransform::At(x, 36, 92, 92),
                   {.frame = kit::Frame::ButtonSteel, .sign = sign, .signSize = 60, .quick = true},
                   [this, step] { Browse(step); });
  };
  addArrow("PreviousButton", 752, "signs/sign-previous", -1);
  addArrow("NextButton", 852, "signs/sign-next", 1);
  sections_->closeButton = kit::AddScreenCloseButton(content, [this] { Close(); });
  // Applies a lock that was requested before the sheet was built, when there was no button to
  // disable.
  SetTutorialCloseLocked(tutorialCloseLocked_);
  sections_->inventory.quickMove = [this](ItemGrid& grid, Item& item) { return TryQuickMove(grid, item); };
}

void CharacterAttributePanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  ListenToChanges();
  // The panel keeps its state between openings, so an earlier read-only expedition must not carry
  // over. Only ApplyContext can turn the mode on again, which is why the inventory is told about
  // it after the context is handled.
  readOnlyMode_ = false;
  if (const auto* given = ContextAs<CharacterAttributePanelContext, CharacterPtr>(context)) {
    ApplyContext(*given);
  } else if (const auto* character = std::any_cast<CharacterPtr>(&context)) {
    browseCharacters_.reset();
    character_ = *character;
  } else {
    browseCharacters_.reset();  // the last run's party would hide reserves and new recruits
    ResolveCharactersInRoster();
  }
  sections_->inventory.SetBagOnlyMode(readOnlyMode_);
  sections_->inventory.SetBagTotalValueVisible(readOnlyMode_);
  const ITutorialGuide* guide = ITutorialGuide::Current();
  if (guide && guide->ShouldShowMainBagWhenCharacterPanelOpens()) ShowMainBagSilently();
  sections_->ShowTab(0);
  // Comes last, when character and mode are settled, and fills all sections. It also clears a
  // tabsStale_ left from before.
  NotifyWeaponChanged();
}

void CharacterAttributePanel::ListenToChanges() {
  Listen(sections_->tabBar.Tapped, [this](int tab) { sections_->ShowTab(tab); });
  // Only marks the tabs, so several events in one frame cost one refresh. The |= keeps a mark set
  // earlier when a resource other than gold changes.
  Listen(ResourceService::Require().OnResourceChanged,
         [this](ResourceType type, int64_t, int64_t) { tabsStale_ |= type == ResourceType::Gold; });
  InventoryManager& inventory = InventoryManager::Require();
  for (Event<>* changed :
       {&inventory.OnBagChanged, &inventory.OnPortableMedicalBagChanged, &inventory.OnWarehouseChanged})
    Listen(*changed, [this] { tabsStale_ = true; });
  if (ICollectionBonuses* collection = ICollectionBonuses::Current())
    Listen(collection->OnCollectionChanged, [this] { NotifyWeaponChanged(); });
  // Collection, vehicle and load events redraw the whole sheet at once, since they can affect more
  // than the tabs.
  Listen(VehicleInventoryManager::Require().OnVehiclesChanged, [this] { RefreshAfterEquipmentChanged(); });
  // Characters must be looked up again before the redraw, or the sheet would show the objects from
  // before the load.
  Listen(SaveManager::Require().LoadCompleted, [this] {
    ResolveCharactersInRoster();
    NotifyWeaponChanged();
  });
}

// Browsing.

void CharacterAttributePanel::ApplyContext(const CharacterAttributePanelContext& context) {
  browseCharacters_ = context.characters;
  readOnlyMode_ = context.readOnly;
  // Read after browseCharacters_ is set, so a context without a list falls back to the owned
  // characters.
  const CharacterList& list = BrowsableCharacters();
  // An index out of range shows the nearest end: with three characters, 5 becomes 2 and -1 becomes
  // 0. The empty list is handled first because clamp needs an upper bound that isn't below the
  // lower one.
  character_ = list.empty() ? nullptr : list[size_t(std::clamp(context.startIndex, 0, int(list.size()) - 1))];
}

// A load replaces every character; changes to the old objects would never be saved.
void CharacterAttributePanel::ResolveCharactersInRoster() {
  const PlayerManager& players = PlayerManager::Require();
  // Finds today's object by the id of the old one; gives null for a null input or when the lookup
  // finds nothing.
  const auto current = [&](const CharacterPtr& old) {
    return old ? players.GetRuntimeByCharacterId(old->CharacterId()) : nullptr;
  };
  // Replaces the list's entries in place and then drops those not found, so A, B, C without B
  // becomes A, C in the same order. A list left empty is discarded, and browsing returns to the
  // owned characters.
  if (browseCharacters_) {
    std::ranges::transform(*browseCharacters_, browseCharacters_->begin(), current);
    std::erase(*browseCharacters_, nullptr);
    if (browseCharacters_->empty()) browseCharacters_.reset();
  }
  character_ = current(character_);
  // When the shown character is gone, the first owned one takes its place. With no owned
  // characters it stays null.
  if (!character_ && !players.PlayerCharacterList().empty())
    character_ = players.PlayerCharacterList().front();
}

// Returns a reference, not a copy, so don't hold it across a change of browseCharacters_ or of the
// roster.
const CharacterList& CharacterAttributePanel::BrowsableCharacters() const {
  return browseCharacters_ ? *browseCharacters_ : PlayerManager::Require().PlayerCharacterList();
}

void CharacterAttributePanel::Browse(int step) {
  // Ends a running drag before the slots switch to another character's items.
  InventoryController::Require().CancelActiveDrag();
  const CharacterList& list = BrowsableCharacters();
  if (list.empty()) return;
  const int count = int(list.size()), shown = int(std::ranges::find(list, character_) - list.begin());
  // find returns the end when the character isn't in the list, which makes shown equal to count
  // and leads to the first entry. Otherwise the step wraps: from index 2 of 3, a step of 1 asks
  // WrapIndex for 3.
  character_ = list[size_t(shown == count ? 0 : kit::WrapIndex(shown + step, count))];
  NotifyWeaponChanged();
}

// Refreshing.

void CharacterAttributePanel::FlashAttributePanel() {
  if (!sections_) return;
  sections_->header.Show(character_.get(), readOnlyMode_);
  sections_->vehicle.Refresh();
}

void CharacterAttributePanel::FlashEquipPanel() {
  if (!sections_) return;
  for (const Ref<EquipSlot>& slot : sections_->equipSlots) slot->RefreshFromCharacter();
  sections_->charms.Refresh();
}

// Leaves out the charm tab, which FlashEquipPanel refreshes along with the equipment slots. Gold
// and stored items matter to these three, for instance for the price of clearing a reagent or the
// quick recovery buttons.
void CharacterAttributePanel::RefreshTabs() {
  tabsStale_ = false;
  if (!sections_) return;
  sections_->attributes.Refresh();
  sections_->skill.Refresh();
  sections_->reagents.Refresh();
}

void CharacterAttributePanel::NotifyWeaponChanged() {
  ItemDescPanel::HideIfHostedBy(*this);  // its buttons depend on the character
  FlashEquipPanel();
  FlashAttributePanel();
  RefreshTabs();
}

// Health and mana change without an event, for example when mana regenerates on a map.
void CharacterAttributePanel::OnLateUpdate() {
  if (!sections_) return;
  // Called before the test, not inside it, so the bars are updated each frame even when tabsStale_
  // alone would call for a refresh. A changed bar also refreshes the tabs, as quick recovery can
  // become possible or pointless.
  const bool barsChanged = sections_->header.ShowBars(character_.get());
  if (barsChanged || tabsStale_) RefreshTabs();
}

void CharacterAttributePanel::RefreshOpenPanelForCharacter(const CharacterRuntime* character) {
  auto* sheet = FindPanel<CharacterAttributePanel>();
  // Compares objects, not ids. The null test comes first so that a null argument doesn't match a
  // sheet without a character.
  if (character && sheet && sheet->character_.get() == character) sheet->NotifyWeaponChanged();
}

// Equipment and double taps.

bool CharacterAttributePanel::CanEquip(const EquipItemRuntime* equipment, std::string& reason) const {
  reason.clear();
  if (!equipment || !equipment->EquipData())
    reason = "装备数据无效。";
  else if (!character_)
    reason = "未找到角色。";
  else if (const int required = GetEffectiveRequiredLevel(*equipment); character_->Level() < required)
    reason = fmt::format("角色等级不足，需要{}级。", required);
  return reason.empty();
}

bool CharacterAttributePanel::TryNotifyEquipBlocked(const std::string& reason) {
  if (IsBlank(reason)) return false;
  NotificationPanel::PushRefusal(reason);
  return NotificationPanel::HasInstance();
}

EquipSlot* CharacterAttributePanel::GetEquipSlotBySubType(ItemSubType subType) const {
  if (!sections_) return nullptr;
  for (const Ref<EquipSlot>& slot : sections_->equipSlots)
    if (slot->SubType() == subType) return slot.Get();
  return nullptr;
}

// Decides by source first, since a worn piece is equipment too and would otherwise be equipped
// again instead of taken off. Items that are neither equipment nor finished reagents return false
// without a message.
bool CharacterAttributePanel::TryQuickMove(ItemGrid& grid, Item& item) {
  if (auto* slot = dynamic_cast<EquipSlot*>(&grid)) return TryQuickMoveFromEquipSlot(*slot, item);
  const ItemData& data = *item.Runtime()->Data();
  if (data.itemType == ItemType::Equipment) return TryQuickEquipFromStorageGrid(grid, item);
  return data.itemSubType == ItemSubType::ReagentFinished && TryUseReagentFromStorageGrid(grid, item);
}

bool CharacterAttributePanel::TryQuickEquipFromStorageGrid(ItemGrid& sourceGrid, Item& sourceItem) {
  const auto piece = std::dynamic_pointer_cast<EquipItemRuntime>(sourceItem.Runtime());
  // Null when the item is no equipment or no slot takes its kind; both end the attempt silently.
  EquipSlot* slot = piece ? GetEquipSlotBySubType(piece->Data()->itemSubType) : nullptr;
  if (!slot) return false;
  std::string reason;
  // CanEquip runs first and fills the reason on refusal. If it passes but the transfer fails, the
  // reason is still empty, and the message below then tells that the replaced piece doesn't fit in
  // the old place.
  if (CanEquip(piece.get(), reason) && ItemTransfer(sourceGrid, *slot, piece).TryCommit()) {
    if (EquipUpgradePanel* forge = EquipUpgradePanel::ActivePanel()) forge->Close();
    return true;
  }
  TryNotifyEquipBlocked(reason.empty() ? "原位置放不下换下的装备，请拖到装备栏。" : reason);
  return false;
}

bool CharacterAttributePanel::TryUseReagentFromStorageGrid(ItemGrid& sourceGrid, Item& sourceItem) {
  // Keeps the item alive past the use, because its name is needed for the message afterwards.
  const ItemPtr bottles = sourceItem.Runtime();
  // This text stands for read-only mode, where the service isn't called. Otherwise the service
  // receives the string and can replace it with its own reason.
  std::string reason = "当前界面不可使用试剂。";
  if (readOnlyMode_ || !CharacterReagentService::TryUseReagentFromGrid(sourceGrid.GridData().get(), bottles,
                                                                       character_.get(), reason)) {
    NotificationPanel::PushRefusal(reason);
    return false;
  }
  UIAudio::PlayJingle(ConsumableUsedSound);
  NotificationPanel::Push(bottles->Data()->DisplayName() + "已使用。");
  RefreshAfterConsumableUse();
  return true;
}

bool CharacterAttributePanel::TryQuickMoveFromEquipSlot(EquipSlot& sourceSlot, Item& equippedItem) {
  // The target is the inventory page on show, so the same piece may be refused on one page and
  // accepted on another.
  ItemGrid& store = *sections_->inventory.GetCurrentPrimaryGrid();
  if (ItemTransfer(sourceSlot, store, equippedItem.Runtime()).TryCommit()) return true;
  TryNotifyEquipBlocked("当前页放不下卸下的装备。");  // full, or for another type of item
  return false;
}

// For the tutorial.

void CharacterAttributePanel::SetTutorialCloseLocked(bool locked) {
  // Stored even before the sheet is built; OnBuild applies it later.
  tutorialCloseLocked_ = locked;
  if (sections_) sections_->closeButton->SetInteractable(!locked);
}

RectTransform* CharacterAttributePanel::GetCloseButtonRect() const {
  return sections_ ? &RectOf(sections_->closeButton->Object()) : nullptr;
}

void CharacterAttributePanel::ShowMainBagSilently() {
  if (sections_) sections_->inventory.SelectPortableContainerSilently(PortableContainerKind::MainBag);
}

// Gives the view of the first item with this id, ignoring case. Null means that the sheet isn't
// built, the bag has no grid data, or nothing matches.
Item* CharacterAttributePanel::FindBagItemViewByItemId(std::string_view itemId) const {
  ItemGrid* bag = sections_ ? sections_->inventory.GetBagGrid() : nullptr;
  if (!bag || !bag->GridData()) return nullptr;
  for (const ItemPtr& item : bag->GridData()->Items())
    if (EqualsIgnoreCase(item->Data()->itemID, itemId)) return bag->FindView(item);
  return nullptr;
}
