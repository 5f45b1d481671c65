/*
 * Keeps the owned characters, the active party and the last formation. The party is a list of
 * character ids into the roster, and party operations first call EnsureActivePartyInitialized,
 * which drops stale ids, seeds an empty party and enforces the size. Recruiting checks, creates,
 * pays and only then changes the roster. Roster changes are announced through events, while
 * changes to the party alone are not. Saved formations are filtered by ownership.
 */
#include "characters/player_manager.h"

#include <algorithm>

#include "basics/game_progress.h"
#include "basics/refusal.h"
#include "basics/resources.h"
#include "engine/core/text.h"

namespace {

// Gives -1 when nothing matches, which the callers test for with index < 0.
template <class List, class T>
int IndexOf(const List& list, const T& wanted) {
  const auto found = std::find(list.begin(), list.end(), wanted);
  return found == list.end() ? -1 : int(found - list.begin());
}

// True only for two different indices that both lie inside the list, so callers can use them
// without further checks.
template <class List>
bool AreTwoPlaces(const List& list, int first, int second) {
  const int count = int(list.size());
  return first != second && first >= 0 && second >= 0 && first < count && second < count;
}

int ClampPartySize(int size) {
  return std::clamp(size, PlayerManager::MinActivePartySize, PlayerManager::MaxActivePartySize);
}

}  // namespace

// Roster.

CharacterPtr PlayerManager::GetRuntimeByCharacterId(std::string_view id) const {
  if (IsBlank(id)) return nullptr;
  for (const CharacterPtr& character : roster_)
    if (character->CharacterId() == id) return character;
  return nullptr;
}

bool PlayerManager::IsOwnedTemplate(const CharacterStatTemplateSO* characterTemplate) const {
  return characterTemplate && IsOwnedCharacter(characterTemplate->characterID);
}

bool PlayerManager::TryGetTemplateByCharacterId(std::string_view id,
                                                const CharacterStatTemplateSO*& found) const {
  found = nullptr;
  if (IsBlank(id)) return false;
  // The test of found keeps the first match if an id occurs twice.
  for (const CharacterStatTemplateSO* source : sourcePlayerSOList)
    if (!found && source && source->characterID == id) found = source;
  return found != nullptr;
}

bool PlayerManager::TrySwapOwnedCharacterPositions(const CharacterPtr& a, const CharacterPtr& b) {
  // Characters are compared by pointer here, not by id. One that isn't in the roster gives -1, and
  // the swap is refused without an event.
  const int first = IndexOf(roster_, a), second = IndexOf(roster_, b);
  if (!AreTwoPlaces(roster_, first, second)) return false;
  std::swap(roster_[size_t(first)], roster_[size_t(second)]);
  OnOwnedCharactersChanged.Raise();
  return true;
}

bool PlayerManager::TryMoveOwnedCharacterToEnd(const CharacterPtr& character) {
  const int index = IndexOf(roster_, character);
  // A character already at the end counts as no change, so no event is raised.
  if (index < 0 || index + 1 == int(roster_.size())) return false;
  // Moves the character behind the others and keeps their order: moving A in A, B, C gives B, C,
  // A.
  std::rotate(roster_.begin() + index, roster_.begin() + index + 1, roster_.end());
  OnOwnedCharactersChanged.Raise();
  return true;
}

// Recruiting.

bool PlayerManager::HasReachedRecruitBuildingRequirement(
    const CharacterStatTemplateSO& characterTemplate) const {
  const std::string& building = characterTemplate.recruitRequiredBuildingId;
  if (IsBlank(building)) return true;
  const IBuildingLevels* buildings = IBuildingLevels::Current();
  // Without a building service the requirement counts as not met.
  return buildings && buildings->GetCurrentLevel(building) >= characterTemplate.recruitRequiredBuildingLevel;
}

bool PlayerManager::CanRecruit(const CharacterStatTemplateSO* characterTemplate, std::string& reason) const {
  const ResourceService* resources = ResourceService::Instance();
  // Cleared first, so it is empty when recruiting is possible. The checks run in order and the
  // first that fails gives the reason.
  reason.clear();
  if (!characterTemplate) return Refuse(reason, "角色模板为空。");
  if (!characterTemplate->isRecruitable) return Refuse(reason, "该角色当前不可招募。");
  if (IsOwnedTemplate(characterTemplate)) return Refuse(reason, "该角色已被招募。");
  if (!HasReachedRecruitBuildingRequirement(*characterTemplate))
    return Refuse(reason, characterTemplate->recruitRequiredBuildingId + "等级不足。");
  if (!resources) return Refuse(reason, "ResourceService 不存在。");
  return resources->CanAfford(ResourceType::Gold, characterTemplate->recruitCostGold) ||
         Refuse(reason, "金币不足。");
}

bool PlayerManager::TryRecruit(const CharacterStatTemplateSO* characterTemplate, std::string& reason,
                               CharacterPtr& recruited, bool& autoAddedToActiveParty) {
  // Both outputs are reset before the checks, so a refusal never leaves old values in them.
  recruited = nullptr;
  autoAddedToActiveParty = false;
  if (!CanRecruit(characterTemplate, reason)) return false;
  const CharacterStatTemplateSO& source = *characterTemplate;

  // Created before the payment, so that no refund is ever needed.
  CharacterPtr character =
      CharacterRuntime::Create(&source, source.DisplayName(), 1, 0, 100, source.teamSkills);
  // The payment can still fail after CanRecruit; the new character is then dropped and the roster
  // stays as it was.
  if (!ResourceService::Require().TrySpend(ResourceType::Gold, source.recruitCostGold,
                                           "Recruit:" + source.characterID))
    return Refuse(reason, "扣除金币失败。");
  // Has to come before the party step, which throws out ids that aren't owned.
  roster_.push_back(character);
  TryAddToActiveParty(character);  // no effect if the party check already added it
  recruited = character;
  // Asks the party instead of using the result above, which is false when an empty party was
  // seeded from the roster and already holds the newcomer.
  autoAddedToActiveParty = IsInActiveParty(character);
  // Raised after roster and party are both settled, so listeners see the finished state.
  OnCharacterRecruited.Raise(character);
  OnOwnedCharactersChanged.Raise();
  return true;
}

// The active party.

int PlayerManager::ActivePartySize() const { return ClampPartySize(activePartySize_); }

bool PlayerManager::SetActivePartySize(int size) {
  size = ClampPartySize(size);
  if (size == activePartySize_) return false;
  activePartySize_ = size;
  // Shrinking cuts members from the end. Growing leaves the new places free, since only an empty
  // party is filled.
  EnsureActivePartyInitialized();
  return true;
}

int PlayerManager::GetActivePartyIndex(const CharacterPtr& character) const {
  // A null character or a blank id counts as not in the party.
  return character && !IsBlank(character->CharacterId()) ? IndexOf(partyIds_, character->CharacterId()) : -1;
}

CharacterList PlayerManager::GetActivePartyCharacters(int maxCount) {
  EnsureActivePartyInitialized();
  CharacterList party;
  for (const std::string& id : partyIds_)
    if (int(party.size()) < maxCount) party.push_back(GetRuntimeByCharacterId(id));
  return party;
}

CharacterList PlayerManager::GetReserveCharacters() {
  EnsureActivePartyInitialized();
  CharacterList reserve;
  for (const CharacterPtr& character : roster_)
    if (!IsInActiveParty(character)) reserve.push_back(character);
  return reserve;
}

bool PlayerManager::TryAddToActiveParty(const CharacterPtr& character) {
  // The index is clamped to the current length, so this one means the end.
  return TryInsertToActiveParty(character, MaxActivePartySize);
}

bool PlayerManager::TryInsertToActiveParty(const CharacterPtr& character, int index) {
  EnsureActivePartyInitialized();
  if (!character || IsBlank(character->CharacterId()) || IsInActiveParty(character)) return false;
  const int count = int(partyIds_.size());
  // A full party refuses the newcomer; nobody is pushed out.
  if (count >= ActivePartySize()) return false;
  // An index outside the party is moved to the nearest end: 9 in a party of two inserts at 2.
  partyIds_.insert(partyIds_.begin() + std::clamp(index, 0, count), character->CharacterId());
  return true;
}

bool PlayerManager::TryRemoveFromActiveParty(const CharacterPtr& character) {
  EnsureActivePartyInitialized();
  const int index = GetActivePartyIndex(character);
  // The last member can't be removed. An empty party would be seeded from the roster again at the
  // next call anyway.
  if (index < 0 || partyIds_.size() <= 1) return false;
  partyIds_.erase(partyIds_.begin() + index);
  return true;
}

bool PlayerManager::TryMoveActivePartyMember(int fromIndex, int toIndex) {
  EnsureActivePartyInitialized();
  if (!AreTwoPlaces(partyIds_, fromIndex, toIndex)) return false;
  std::string id = std::move(partyIds_[size_t(fromIndex)]);
  partyIds_.erase(partyIds_.begin() + fromIndex);
  // toIndex is the place after the removal, hence the final one: moving 0 to 2 in A, B, C gives B,
  // C, A.
  partyIds_.insert(partyIds_.begin() + toIndex, std::move(id));
  return true;
}

bool PlayerManager::TrySwapActivePartyPositions(int firstIndex, int secondIndex) {
  EnsureActivePartyInitialized();
  if (!AreTwoPlaces(partyIds_, firstIndex, secondIndex)) return false;
  std::swap(partyIds_[size_t(firstIndex)], partyIds_[size_t(secondIndex)]);
  return true;
}

bool PlayerManager::TrySwapActivePartyMember(const CharacterPtr& active, const CharacterPtr& reserve) {
  EnsureActivePartyInitialized();
  const int slot = GetActivePartyIndex(active);
  // The newcomer must be owned, have an id and be outside the party, which also rules out passing
  // the same character twice.
  if (slot < 0 || IndexOf(roster_, reserve) < 0 || IsBlank(reserve->CharacterId()) ||
      IsInActiveParty(reserve))
    return false;
  const std::string reserveId = reserve->CharacterId();  // the arguments may be elements of the roster
  TrySwapOwnedCharacterPositions(active, reserve);       // announced while the party is still the old one
  partyIds_[size_t(slot)] = reserveId;
  return true;
}

void PlayerManager::EnsureActivePartyInitialized() {
  activePartySize_ = ClampPartySize(activePartySize_);
  // Noted before the filter, so a party that loses all its ids in this call isn't refilled until
  // the next one.
  const bool wasEmpty = partyIds_.empty();
  std::vector<std::string> party;
  const auto add = [&](const std::string& id) {
    // Drops ids no longer owned and repeats, keeping the first of each in order.
    if (IsOwnedCharacter(id) && IndexOf(party, id) < 0) party.push_back(id);
  };
  for (const std::string& id : partyIds_) add(id);
  // Seeds from the front of the roster: with a size of 3 and five owned characters, the first
  // three join.
  if (wasEmpty)
    for (size_t i = 0; i < roster_.size() && i < size_t(activePartySize_); ++i)
      add(roster_[i]->CharacterId());
  partyIds_ = std::move(party);
  TrimActivePartyToSize();
}

void PlayerManager::TrimActivePartyToSize() {
  // Cuts from the end, so the front members keep their places.
  if (int(partyIds_.size()) > ActivePartySize()) partyIds_.resize(size_t(ActivePartySize()));
}

// The last formation.

bool PlayerManager::TryGetSavedPlayerFormation(BattleFormationLayout& formation) const {
  // Filtered on reading, because the roster may differ from the one at the time of saving.
  formation = OwnedPart(savedFormation_);
  return formation.HasEntries();
}

bool PlayerManager::TryGetSavedPlayerPosition(std::string_view characterId, Vec2Int& cell) const {
  cell = {};
  return IsOwnedCharacter(characterId) && savedFormation_.TryGetPlayerPosition(characterId, cell);
}

void PlayerManager::SetSavedPlayerFormation(const BattleFormationLayout& formation) {
  // The new formation wins, and old entries fill in around it. If A stood at (0,0) and B at (1,0),
  // moving A to (2,0) keeps B, but moving A to (1,0) drops B, whose cell is taken.
  BattleFormationLayout merged = OwnedPart(formation);
  if (merged.HasEntries())
    for (const BattleFormationEntry& kept : savedFormation_.PlayerEntries())
      if (std::ranges::none_of(merged.PlayerEntries(), [&](const BattleFormationEntry& entry) {
            return entry.characterId == kept.characterId || entry.gridPosition == kept.gridPosition;
          }))
        merged.SetPlayerPosition(kept.characterId, kept.gridPosition);
  // A formation without an owned character skips the merge and so clears the saved one.
  savedFormation_ = merged;
}

BattleFormationLayout PlayerManager::OwnedPart(const BattleFormationLayout& formation) const {
  // Copies the player's side only; enemy entries don't get into the saved formation.
  BattleFormationLayout owned;
  for (const BattleFormationEntry& entry : formation.PlayerEntries())
    if (IsOwnedCharacter(entry.characterId)) owned.SetPlayerPosition(entry.characterId, entry.gridPosition);
  return owned;
}

void PlayerManager::LoadOwnedCharactersFromSave(CharacterList characters, int partySize,
                                                const std::vector<std::string>& partyIds) {
  // The roster goes in before the party ids, which are checked against it. The size may be out of
  // range here, since the next step clamps it.
  roster_ = std::move(characters);
  std::erase(roster_, nullptr);
  activePartySize_ = partySize;
  partyIds_ = partyIds;
  EnsureActivePartyInitialized();  // drops ids that aren't owned
  EnsureActivePartyInitialized();  // refills the party if that emptied it
  // Raised once, after the party is settled.
  OnOwnedCharactersChanged.Raise();
}
