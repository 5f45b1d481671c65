/*
 * Turns save records into live characters and items, and live ones back into records. The
 * constructor indexes the current items and traits; the Build and Apply methods look saved ids up
 * in these maps and gather in one flag whether anything was skipped. A piece is built bare, then
 * gets its lock, slot and affixes; a character is created from its template, then receives gear,
 * charms, reagents and state. The Capture functions need no restorer.
 */
#include "persistence/save/save_restorer.h"

#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "items/equipment/charm.h"
#include "items/equipment/upgrade_stone.h"

// Lookups. The first registration of an id wins.

SaveRestorer::SaveRestorer(int saveVersion) : saveVersion_(saveVersion) {
  // Traits are gathered from what refers to them: character templates, equipment bonuses and
  // upgrade stone pools. A trait that none of these names can't be found later. The maps hold
  // plain pointers, so the definitions must outlive the restorer.
  for (const CharacterStatTemplateSO* source : PlayerManager::Require().sourcePlayerSOList)
    if (source) AddTraits(source->characterTraits);
  for (const ItemData* item : Definitions::All<ItemData>()) {
    items_.emplace(item->itemID, item);
    if (const auto* equipment = dynamic_cast<const EquipmentData*>(item)) AddTraits(equipment->traitBonuses);
    if (const auto* stone = dynamic_cast<const UpgradeStoneData*>(item)) AddTraits(stone->traitPool);
  }
}

void SaveRestorer::AddTraits(const std::vector<const CharacterTraitDefinitionSO*>& traits) {
  for (const CharacterTraitDefinitionSO* trait : traits)
    if (trait) traits_.emplace(trait->KeyName(), trait);
}

// The comparer ignores case, so "Sword_01" finds an item registered as "sword_01". Trait ids must
// match exactly.
const ItemData* SaveRestorer::FindItem(std::string_view itemId) const {
  const auto found = items_.find(itemId);
  return found == items_.end() ? nullptr : found->second;
}

const CharacterTraitDefinitionSO* SaveRestorer::FindTrait(std::string_view traitId) const {
  const auto found = traits_.find(traitId);
  return found == traits_.end() ? nullptr : found->second;
}

// Items.

void SaveRestorer::ApplySavedLockState(ItemRuntime& item, bool savedIsLocked) const {
  // An unlocked legendary from a version 1 save comes back locked; from version 2 on the saved
  // flag alone decides. Other rarities follow the flag in every version.
  const bool isLegendary = item.Data()->rarity == Rarity::Legendary;
  item.SetLocked(savedIsLocked || (isLegendary && saveVersion_ < ItemLockVersion));
}

void SaveRestorer::ApplyAffixes(EquipItemRuntime& piece, const std::vector<AffixSaveData>& affixes,
                                const std::vector<TraitAffixSaveData>& traitAffixes) const {
  const std::string& itemId = piece.Data()->itemID;
  std::string reason;
  // A refused affix is reported and the rest are still tried. The values are matched by position,
  // in another order than in CaptureAffixes, so a new field needs its right place in both lists.
  for (const AffixSaveData& saved : affixes)
    if (!piece.TryAddAffix(
            {saved.targetStat, saved.value, saved.modType, saved.tier, saved.affixId, saved.affixType},
            reason, true))
      Skip("Failed to restore affix on {}: {}", itemId, reason);
  for (const TraitAffixSaveData& saved : traitAffixes) {
    // A blank id is passed over without a warning and doesn't set SkippedAny.
    if (IsBlank(saved.traitId)) continue;
    const CharacterTraitDefinitionSO* trait = FindTrait(saved.traitId);
    if (!trait)
      Skip("Missing trait definition: {}", saved.traitId);
    else if (!piece.TryAddTraitAffix({trait, saved.affixId, saved.sourceKind}, reason))
      Skip("Failed to restore trait affix on {}: {}", itemId, reason);
  }
}

EquipItemPtr SaveRestorer::BuildEquipmentRuntime(const EquipmentSaveData& saved) const {
  if (IsBlank(saved.itemId)) return nullptr;
  // Also null when the id belongs to an item of another kind, which is then reported as missing.
  const auto* equipment = FindItemOf<EquipmentData>(saved.itemId);
  if (!equipment) {
    Skip("Missing equipment definition: {}", saved.itemId);
    return nullptr;
  }
  auto piece = std::make_shared<EquipItemRuntime>(equipment, saved.count);
  ApplySavedLockState(*piece, saved.isLocked);
  piece->RestoreForgedExtraAffixSlot(saved.hasForgedExtraAffixSlot);  // first, so that all affixes fit
  ApplyAffixes(*piece, saved.affixes, saved.traitAffixes);
  return piece;
}

// Characters.

void SaveRestorer::RestoreCharacterCharm(CharacterRuntime& character,
                                         const CharacterCharmSaveData& saved) const {
  if (IsBlank(saved.itemId)) return;
  const auto* definition = FindItemOf<CharacterCharmData>(saved.itemId);
  if (!definition) return Skip("Missing character charm: {}", saved.itemId);
  auto charm = std::make_shared<ItemRuntime>(definition, 1);
  ApplySavedLockState(*charm, saved.isLocked);
  std::string reason;
  if (!character.TryEquipCharm(charm, reason)) Skip("Invalid equipped charm {}: {}", saved.itemId, reason);
}

CharacterPtr SaveRestorer::BuildCharacterRuntime(const CharacterSaveData& saved) const {
  if (IsBlank(saved.characterId)) return nullptr;
  const CharacterStatTemplateSO* source = nullptr;
  if (!PlayerManager::Require().TryGetTemplateByCharacterId(saved.characterId, source)) {
    Skip("Missing character template: {}", saved.characterId);
    return nullptr;
  }
  std::vector<TeamSkill> teamSkills;
  for (const TeamSkillSaveData& skill : saved.teamSkills) teamSkills.push_back({skill.type, skill.value});
  // No saved skills means the template's own, not a character without any; a list with entries is
  // taken as it is.
  if (teamSkills.empty()) teamSkills = source->teamSkills;
  CharacterPtr character = CharacterRuntime::Create(
      source, IsBlank(saved.characterName) ? source->characterName : saved.characterName, 1, 0, 100,
      std::move(teamSkills));

  for (const EquipmentSaveData& piece : saved.equipments)
    if (const EquipItemPtr equipment = BuildEquipmentRuntime(piece)) character->AddEquipment(equipment);
  for (const CharacterCharmSaveData& charm : saved.equippedCharms) RestoreCharacterCharm(*character, charm);
  character->RestoreAppliedReagents(saved.appliedReagentItemIds);
  // Experience saved at the old level cap is dropped, so that it can't count towards the levels
  // added since. With the cap at 30, a version 2 character at level 30 with 500 experience gets 0,
  // while one at level 29 keeps its 500. From version 3 on both keep it.
  const bool heldBackAtCap =
      saveVersion_ < SecondPhaseCapVersion && saved.level >= IGameProgress::FirstPhaseLevelCap;
  character->RestorePersistentState(saved.level, heldBackAtCap ? 0 : saved.currentExperience,
                                    saved.experienceToNextLevel, saved.currentHealth, saved.currentMana,
                                    saved.isAlive, saved.recoveryState);
  character->RestorePrimarySkillLevel(saved.primarySkillLevel);
  return character;
}

// Capturing.

void CaptureAffixes(const EquipItemRuntime& piece, std::vector<AffixSaveData>& affixes,
                    std::vector<TraitAffixSaveData>& traitAffixes) {
  CaptureAffixes(piece.Affixes(), piece.TraitAffixes(), affixes, traitAffixes);
}

void CaptureAffixes(const std::vector<AffixRuntime>& rolled, const std::vector<TraitAffixRuntime>& traits,
                    std::vector<AffixSaveData>& affixes, std::vector<TraitAffixSaveData>& traitAffixes) {
  for (const AffixRuntime& affix : rolled)
    affixes.push_back(
        {affix.affixId, affix.affixType, affix.targetStat, affix.modType, affix.value, affix.tier});
  // Without a definition there is no key to save, so such an affix is left out. KeyName is also
  // the key under which AddTraits registers a trait, which lets ApplyAffixes find it again.
  for (const TraitAffixRuntime& affix : traits)
    if (affix.traitDefinition)
      traitAffixes.push_back({affix.affixId, affix.traitDefinition->KeyName(), affix.sourceKind});
}

// The vehicle's instance id is written here, but BuildCharacterRuntime doesn't read it: ApplyRides
// seats riders from the vehicle records. At the maximum level experience is saved as 0, whatever
// the character holds.
CharacterSaveData CaptureCharacter(const CharacterRuntime& character) {
  CharacterSaveData saved{.characterId = character.CharacterId(),
                          .characterName = character.CharacterName(),
                          .level = character.Level(),
                          .primarySkillLevel = character.PrimarySkillLevel(),
                          .currentExperience = character.IsMaxLevel() ? 0 : character.CurrentExperience(),
                          .experienceToNextLevel = character.ExperienceToNextLevel(),
                          .currentHealth = character.Stats().currentHealth,
                          .currentMana = character.Stats().currentMana,
                          .isAlive = character.IsAlive(),
                          .recoveryState = character.RecoveryState(),
                          .appliedReagentItemIds = character.AppliedReagentItemIds(),
                          .equippedVehicleInstanceId = character.EquippedVehicleInstanceId()};
  for (const TeamSkill& skill : character.TeamSkills()) saved.teamSkills.push_back({skill.type, skill.value});
  for (const EquipItemPtr& piece : character.Equipments()) {
    // The reference holds only until the next emplace_back, so each record is filled before
    // another is added.
    EquipmentSaveData& kept = saved.equipments.emplace_back();
    kept.itemId = piece->Data()->itemID;
    kept.count = piece->Count();
    kept.isLocked = piece->IsLocked();
    kept.hasForgedExtraAffixSlot = piece->HasForgedExtraAffixSlot();
    CaptureAffixes(*piece, kept.affixes, kept.traitAffixes);
  }
  for (const ItemPtr& charm : character.EquippedCharms())
    saved.equippedCharms.push_back({charm->Data()->itemID, charm->IsLocked()});
  return saved;
}
