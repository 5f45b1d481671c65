/*
 * Turns equipment, default weapon, charms and reagents into stat modifiers, tagged by source so
 * that they can be taken off again. Putting on and taking off run inside the owner's
 * ApplyPassiveResourceRatioSync, which rescales health and mana around the change. Equipment and
 * charms are held as objects, reagents as item ids that are looked up in the inventory again when
 * their modifiers are rebuilt. A rebuild on fresh stats must add the worn things first and the
 * reagents once the final level is reached, because the level decides how many reagent slots there
 * are.
 */
#include "characters/character_gear.h"

#include <algorithm>

#include "basics/refusal.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"
#include "items/equipment/charm.h"
#include "items/equipment/equip_item_runtime.h"
#include "items/inventory_access.h"

void AddModifiersFromBonuses(CharacterStats& stats, const std::vector<ItemStatBonus>& bonuses,
                             const std::string& sourceId, StatModSourceType sourceType) {
  // Modifiers are taken off by their source id, so one under a blank id could not be told apart
  // later.
  if (IsBlank(sourceId)) return;
  for (const ItemStatBonus& bonus : bonuses)
    if (CharacterStat* stat = stats.GetStat(bonus.targetStat))
      stat->AddModifier(
          {.value = bonus.value, .type = bonus.statModType, .sourceType = sourceType, .sourceID = sourceId});
}

// Equipment.

void CharacterGear::AddEquipment(const std::shared_ptr<EquipItemRuntime>& equipment) {
  if (!equipment || !equipment->EquipData()) return;
  const auto piece = equipment;  // the reference may point into the list that changes below
  owner_.ApplyPassiveResourceRatioSync([&] {
    const EquipmentData& data = *piece->EquipData();
    // Must come before AddModifiers: the old piece may have the same itemID, and removing by that
    // id afterwards would strip the new modifiers too.
    TakeOff(data.itemSubType);
    // Asked after TakeOff and before push_back, while no weapon is worn. Once the new weapon is in
    // the list, ActiveDefaultWeapon returns null and the default weapon's bonuses would stay
    // beside the new ones.
    if (const EquipmentData* defaultWeapon = ActiveDefaultWeapon();
        defaultWeapon && data.itemSubType == ItemSubType::Weapon)
      owner_.Stats().RemoveAllModifiersFromSource(DefaultWeaponSourceId(*defaultWeapon));
    equipments_.push_back(piece);
    AddModifiers(*piece);
    // Runs inside the callback, so that a maximum changed by the traits is covered by the
    // rescaling too.
    owner_.RebuildTraitState();
  });
}

// Works by subtype, not by identity: whatever piece of that subtype is worn comes off, even if it
// is not the one passed in.
void CharacterGear::RemoveEquipmentWithSameType(const EquipItemRuntime& equipment) {
  if (!equipment.EquipData()) return;
  // The subtype is copied into the callback because TakeOff may release the last reference to the
  // piece that the parameter refers to.
  owner_.ApplyPassiveResourceRatioSync([this, subType = equipment.EquipData()->itemSubType] {
    TakeOff(subType);
    // With the worn weapon gone, the default weapon counts again. It does not refill, as the
    // surrounding sync sets health and mana.
    if (subType == ItemSubType::Weapon) ApplyDefaultWeaponModifiersIfNeeded(false);
    owner_.RebuildTraitState();
  });
}

bool CharacterGear::RefreshEquippedRuntime(const std::shared_ptr<EquipItemRuntime>& equipment) {
  if (!equipment || !equipment->EquipData()) return false;
  // Compares pointers, so another runtime object of the same item is not accepted.
  if (std::ranges::find(equipments_, equipment) == equipments_.end()) return false;
  owner_.ApplyPassiveResourceRatioSync([&] {
    // Removes the old bonuses first, otherwise the piece would count twice.
    owner_.Stats().RemoveAllModifiersFromSource(equipment->EquipData()->itemID);
    AddModifiers(*equipment);
    owner_.RebuildTraitState();
  });
  return true;
}

// Drops the pieces of the subtype and their modifiers in one pass. AddEquipment lets in only
// pieces with data, so the data is read without a check.
void CharacterGear::TakeOff(ItemSubType subType) {
  std::erase_if(equipments_, [&](const auto& worn) {
    if (worn->EquipData()->itemSubType != subType) return false;
    owner_.Stats().RemoveAllModifiersFromSource(worn->EquipData()->itemID);
    return true;
  });
}

void CharacterGear::AddModifiers(const EquipItemRuntime& equipment) {
  AddModifiersFromBonuses(owner_.Stats(), equipment.GetAllBonuses(), equipment.EquipData()->itemID,
                          StatModSourceType::Equipment);
}

const EquipmentData* CharacterGear::WornWeapon() const {
  for (const auto& worn : equipments_)
    if (worn->EquipData()->itemSubType == ItemSubType::Weapon) return worn->EquipData();
  return nullptr;
}

// The template's item counts only if it really has the weapon subtype.
const EquipmentData* CharacterGear::ActiveDefaultWeapon() const {
  const EquipmentData* weapon = owner_.Template().defaultWeapon;
  return weapon && weapon->itemSubType == ItemSubType::Weapon && !WornWeapon() ? weapon : nullptr;
}

// The prefix keeps these modifiers apart from those of a worn copy of the same item, which are
// filed under the bare itemID.
std::string CharacterGear::DefaultWeaponSourceId(const EquipmentData& weapon) {
  return SourceId::DefaultWeaponPrefix + weapon.itemID;
}

void CharacterGear::ApplyDefaultWeaponModifiersIfNeeded(bool refill) {
  const EquipmentData* weapon = ActiveDefaultWeapon();
  if (!weapon) return;
  const std::string sourceId = DefaultWeaponSourceId(*weapon);
  // Makes repeated calls harmless: the bonuses are replaced, not stacked.
  owner_.Stats().RemoveAllModifiersFromSource(sourceId);
  AddModifiersFromBonuses(owner_.Stats(), weapon->statBonuses, sourceId, StatModSourceType::Equipment);
  if (refill) owner_.Stats().Refill();
}

// Charms.

namespace {
// Null for a missing item or one whose data is not a charm. TryEquipCharm checks this, so the
// loops over charms_ use the result directly.
const CharacterCharmData* CharmData(const ItemPtr& item) {
  return item ? dynamic_cast<const CharacterCharmData*>(item->Data()) : nullptr;
}
}  // namespace

ItemPtr CharacterGear::GetEquippedCharm(CharacterCharmSlot slot) const {
  for (const ItemPtr& charm : charms_)
    if (CharmData(charm)->targetSlot == slot) return charm;
  return nullptr;
}

bool CharacterGear::TryEquipCharm(const ItemPtr& charm, std::string& reason) {
  const CharacterCharmData* data = CharmData(charm);
  if (!data || charm->Count() != 1) return Refuse(reason, "徽章数据无效，或徽章不是单件物品。");
  // An occupied shape is refused rather than swapped, which keeps one charm per shape.
  if (GetEquippedCharm(data->targetSlot)) return Refuse(reason, "该形状位置已有徽章，请先取下。");
  owner_.ApplyPassiveResourceRatioSync([&] {
    charms_.push_back(charm);
    RefreshCharmBonuses();
  });
  reason.clear();
  return true;
}

bool CharacterGear::TryRemoveCharm(CharacterCharmSlot slot, ItemPtr& removedCharm) {
  // Also holds a reference to the charm, so it outlives its removal from the list. It is null when
  // the shape is empty.
  removedCharm = GetEquippedCharm(slot);
  if (!removedCharm) return false;
  owner_.ApplyPassiveResourceRatioSync([&] {
    std::erase(charms_, removedCharm);
    RefreshCharmBonuses();
  });
  return true;
}

// Charm modifiers share one source id and are rebuilt together, since a single charm can change
// which set tiers are active.
void CharacterGear::RefreshCharmBonuses() {
  CharacterStats& stats = owner_.Stats();
  const auto add = [&](const std::vector<ItemStatBonus>& bonuses) {
    AddModifiersFromBonuses(stats, bonuses, SourceId::Charm, StatModSourceType::Charm);
  };
  stats.RemoveAllModifiersFromSource(SourceId::Charm);
  for (const ItemPtr& charm : charms_) add(CharmData(charm)->statBonuses);
  // The active tiers of a set add up: with two active, the bonuses of both are added.
  for (const auto& [charmSet, pieces] : CharacterCharmService::CountSets(charms_))
    for (const CharacterCharmSetTier* tier : charmSet->GetActiveTiers(pieces)) add(tier->statBonuses);
  charmSetDamageReduction_ = CharacterCharmService::GetCumulativeFinalDamageReduction(charms_);
  charmCriticalRateCapBonus_ = CharacterCharmService::GetCumulativeCriticalRateCapBonus(charms_);
  charmCriticalDamageCapBonus_ = CharacterCharmService::GetCumulativeCriticalDamageCapBonus(charms_);
}

// Reagents.

namespace {

constexpr int LevelsPerReagentSlot = 5, MaxReagentSlotCount = 6;

// The same trimmed id is stored in the slot and later used for the inventory lookup.
std::string ReagentId(const ReagentItemData& reagent) {
  return Trim(IsBlank(reagent.itemID) ? reagent.name : reagent.itemID);
}

// Empty for a usable reagent.
const char* WhyUnusable(const ReagentItemData* reagent) {
  if (!reagent || !reagent->IsFinishedReagent()) return "该物品不是成品试剂。";
  if (!reagent->HasValidStatBonus()) return "该试剂未配置有效属性。";
  if (ReagentId(*reagent).empty()) return "试剂缺少物品ID。";
  return "";
}

}  // namespace

int CharacterGear::MaxReagentSlots() const {
  // Integer division gives one slot per five full levels: none at level 4, two at level 14, six
  // from level 30 on.
  return std::min(owner_.Level() / LevelsPerReagentSlot, MaxReagentSlotCount);
}

// The reason doubles as the verdict: it is empty exactly when the reagent may be applied.
bool CharacterGear::CanApplyReagent(const ReagentItemData* reagent, std::string& reason) const {
  reason = WhyUnusable(reagent);
  if (!reason.empty()) return false;
  if (MaxReagentSlots() == 0)
    reason = "角色达到5级后可使用第一个试剂。";
  else if (int(reagentItemIds_.size()) >= MaxReagentSlots())
    reason = "该角色试剂槽已满。";
  return reason.empty();
}

bool CharacterGear::TryApplyReagent(const ReagentItemData* reagent, std::string& reason) {
  if (!CanApplyReagent(reagent, reason)) return false;
  // The id must be stored first, because AddReagentModifier reads it back from the slot to build
  // the source id.
  reagentItemIds_.push_back(ReagentId(*reagent));
  owner_.ApplyPassiveResourceRatioSync([&] { AddReagentModifier(*reagent, reagentItemIds_.size() - 1); });
  return true;
}

bool CharacterGear::HasReagentAt(int index, std::string& reason) const {
  const bool found = index >= 0 && index < int(reagentItemIds_.size());
  reason = found ? "" : "试剂槽位无效。";
  return found;
}

bool CharacterGear::TryRemoveAppliedReagentAt(int index, std::string& reason) {
  if (!HasReagentAt(index, reason)) return false;
  reagentItemIds_.erase(reagentItemIds_.begin() + index);
  // Later reagents have moved down a slot, and the slot is part of their source ids. Removing slot
  // 0 turns slot 2 into slot 1, so they are all added anew.
  RebuildReagentModifiers();
  return true;
}

// The slot limit is not checked, since a replacement leaves the number of reagents unchanged.
bool CharacterGear::CanReplaceAppliedReagentAt(int index, const ReagentItemData* reagent,
                                               std::string& reason) const {
  if (!HasReagentAt(index, reason)) return false;
  reason = WhyUnusable(reagent);
  return reason.empty();
}

bool CharacterGear::TryReplaceAppliedReagentAt(int index, const ReagentItemData* reagent,
                                               std::string& reason) {
  if (!CanReplaceAppliedReagentAt(index, reagent, reason)) return false;
  reagentItemIds_[size_t(index)] = ReagentId(*reagent);
  RebuildReagentModifiers();
  return true;
}

// Stores ids only; their modifiers come with the next rebuild, which also cuts the list to the
// slots of the level. Blank ids are skipped, so later ones move up.
void CharacterGear::RestoreAppliedReagents(const std::vector<std::string>& ids) {
  std::vector<std::string> restored;
  for (const std::string& id : ids)
    if (!IsBlank(id)) restored.push_back(Trim(id));
  reagentItemIds_ = std::move(restored);
}

void CharacterGear::RebuildReagentModifiers() {
  owner_.ApplyPassiveResourceRatioSync([this] {
    // Removes by type, because the slots in the old source ids may no longer match the list.
    owner_.Stats().RemoveModifiersBySourceTypeUnclamped(StatModSourceType::Reagent);
    AddReagentModifiers();
  });
}

// Unknown item ids keep their slots and add no modifier.
void CharacterGear::AddReagentModifiers() {
  const IInventoryAccess* inventory = IInventoryAccess::Current();
  // Without an inventory the ids stay in their slots but give no bonuses.
  if (!inventory) return;
  for (size_t slot = 0; slot < reagentItemIds_.size(); ++slot) {
    const ReagentItemData* reagent = AsFinishedReagent(inventory->FindItemById(reagentItemIds_[slot]));
    if (reagent && reagent->HasValidStatBonus()) AddReagentModifier(*reagent, slot);
  }
}

// Slot and item id together form the source, so the same reagent in slots 0 and 1 counts as two
// sources.
void CharacterGear::AddReagentModifier(const ReagentItemData& reagent, size_t slot) {
  AddModifiersFromBonuses(owner_.Stats(), {reagent.statBonus},
                          SourceId::ReagentPrefix + std::to_string(slot) + ":" + reagentItemIds_[slot],
                          StatModSourceType::Reagent);
}

// Rebuilds.

void CharacterGear::AddWornModifiers() {
  for (const auto& worn : equipments_) AddModifiers(*worn);
  RefreshCharmBonuses();
}

void CharacterGear::DropExcessReagentsAndAddModifiers() {
  // Cuts from the end, for good: six reagents at level 12 leave the first two.
  if (int(reagentItemIds_.size()) > MaxReagentSlots()) reagentItemIds_.resize(size_t(MaxReagentSlots()));
  AddReagentModifiers();
}
