#include "characters/player_manager.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

CharacterPtr PlayerManager::GetRuntimeByCharacterId(std::string_view id) const {
  Unwritten("PlayerManager::GetRuntimeByCharacterId");
}
bool PlayerManager::IsOwnedTemplate(const CharacterStatTemplateSO* characterTemplate) const {
  Unwritten("PlayerManager::IsOwnedTemplate");
}
bool PlayerManager::TryGetTemplateByCharacterId(std::string_view id,
                                                const CharacterStatTemplateSO*& found) const {
  Unwritten("PlayerManager::TryGetTemplateByCharacterId");
}
bool PlayerManager::TrySwapOwnedCharacterPositions(const CharacterPtr& a, const CharacterPtr& b) {
  Unwritten("PlayerManager::TrySwapOwnedCharacterPositions");
}
bool PlayerManager::TryMoveOwnedCharacterToEnd(const CharacterPtr& character) {
  Unwritten("PlayerManager::TryMoveOwnedCharacterToEnd");
}
bool PlayerManager::HasReachedRecruitBuildingRequirement(
    const CharacterStatTemplateSO& characterTemplate) const {
  Unwritten("PlayerManager::HasReachedRecruitBuildingRequirement");
}
bool PlayerManager::CanRecruit(const CharacterStatTemplateSO* characterTemplate, std::string& reason) const {
  Unwritten("PlayerManager::CanRecruit");
}
bool PlayerManager::TryRecruit(const CharacterStatTemplateSO* characterTemplate, std::string& reason,
                               CharacterPtr& recruited, bool& autoAddedToActiveParty) {
  Unwritten("PlayerManager::TryRecruit");
}
int PlayerManager::ActivePartySize() const { Unwritten("PlayerManager::ActivePartySize"); }
bool PlayerManager::SetActivePartySize(int size) { Unwritten("PlayerManager::SetActivePartySize"); }
int PlayerManager::GetActivePartyIndex(const CharacterPtr& character) const {
  Unwritten("PlayerManager::GetActivePartyIndex");
}
CharacterList PlayerManager::GetActivePartyCharacters(int maxCount) {
  Unwritten("PlayerManager::GetActivePartyCharacters");
}
CharacterList PlayerManager::GetReserveCharacters() { Unwritten("PlayerManager::GetReserveCharacters"); }
bool PlayerManager::TryAddToActiveParty(const CharacterPtr& character) {
  Unwritten("PlayerManager::TryAddToActiveParty");
}
bool PlayerManager::TryInsertToActiveParty(const CharacterPtr& character, int index) {
  Unwritten("PlayerManager::TryInsertToActiveParty");
}
bool PlayerManager::TryRemoveFromActiveParty(const CharacterPtr& character) {
  Unwritten("PlayerManager::TryRemoveFromActiveParty");
}
bool PlayerManager::TryMoveActivePartyMember(int fromIndex, int toIndex) {
  Unwritten("PlayerManager::TryMoveActivePartyMember");
}
bool PlayerManager::TrySwapActivePartyPositions(int firstIndex, int secondIndex) {
  Unwritten("PlayerManager::TrySwapActivePartyPositions");
}
bool PlayerManager::TrySwapActivePartyMember(const CharacterPtr& active, const CharacterPtr& reserve) {
  Unwritten("PlayerManager::TrySwapActivePartyMember");
}
void PlayerManager::EnsureActivePartyInitialized() {
  Unwritten("PlayerManager::EnsureActivePartyInitialized");
}
bool PlayerManager::TryGetSavedPlayerFormation(BattleFormationLayout& formation) const {
  Unwritten("PlayerManager::TryGetSavedPlayerFormation");
}
bool PlayerManager::TryGetSavedPlayerPosition(std::string_view characterId, Vec2Int& cell) const {
  Unwritten("PlayerManager::TryGetSavedPlayerPosition");
}
void PlayerManager::SetSavedPlayerFormation(const BattleFormationLayout& formation) {
  Unwritten("PlayerManager::SetSavedPlayerFormation");
}
void PlayerManager::LoadOwnedCharactersFromSave(CharacterList characters, int partySize,
                                                const std::vector<std::string>& partyIds) {
  Unwritten("PlayerManager::LoadOwnedCharactersFromSave");
}
BattleFormationLayout PlayerManager::OwnedPart(const BattleFormationLayout& formation) const {
  Unwritten("PlayerManager::OwnedPart");
}
