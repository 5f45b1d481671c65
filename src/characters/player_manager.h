#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "characters/character_runtime.h"
#include "characters/formation_layout.h"
#include "engine/core/event.h"
#include "engine/core/object.h"

// How the player has arranged the characters.
struct Lineup {
  CharacterList roster;               // in its order
  std::vector<std::string> partyIds;  // in party order
  BattleFormationLayout formation;    // the last one
};

// The player's characters: the roster, the active party drawn from it, and the last formation.
class PlayerManager : public Singleton<PlayerManager> {
 public:
  static constexpr int MinActivePartySize = 1;
  static constexpr int MaxActivePartySize = 4;

  // Filled by the scene.
  std::vector<const CharacterStatTemplateSO*> sourcePlayerSOList;

  Event<> OnOwnedCharactersChanged;
  Event<const CharacterPtr&> OnCharacterRecruited;  // just before the change of the roster is announced

  Lineup CurrentLineup() const { return {roster_, partyIds_, OwnedPart(savedFormation_)}; }
  void SetLineup(const Lineup& lineup) {
    LoadOwnedCharactersFromSave(lineup.roster, activePartySize_, lineup.partyIds);
    LoadSavedPlayerFormationFromSave(lineup.formation);
  }

  // Roster.
  const CharacterList& PlayerCharacterList() const { return roster_; }
  CharacterPtr GetRuntimeByCharacterId(std::string_view id) const;
  bool IsOwnedCharacter(std::string_view id) const { return GetRuntimeByCharacterId(id) != nullptr; }
  bool IsOwnedTemplate(const CharacterStatTemplateSO* characterTemplate) const;
  bool TryGetTemplateByCharacterId(std::string_view id, const CharacterStatTemplateSO*& found) const;
  bool TrySwapOwnedCharacterPositions(const CharacterPtr& a, const CharacterPtr& b);
  void SwapOwnedCharacterOrder(const CharacterPtr& a, const CharacterPtr& b) {
    TrySwapOwnedCharacterPositions(a, b);
  }
  bool TryMoveOwnedCharacterToEnd(const CharacterPtr& character);

  // Recruiting.
  bool HasReachedRecruitBuildingRequirement(const CharacterStatTemplateSO& characterTemplate) const;
  bool CanRecruit(const CharacterStatTemplateSO* characterTemplate, std::string& reason) const;
  bool TryRecruit(const CharacterStatTemplateSO* characterTemplate, std::string& reason,
                  CharacterPtr& recruited, bool& autoAddedToActiveParty);

  // The active party, as ids in party order. Its last member can't be removed.
  int ActivePartySize() const;
  bool SetActivePartySize(int size);
  const std::vector<std::string>& ActivePartyCharacterIds() const { return partyIds_; }
  bool IsInActiveParty(const CharacterPtr& character) const { return GetActivePartyIndex(character) >= 0; }
  int GetActivePartyIndex(const CharacterPtr& character) const;
  CharacterList GetActivePartyCharacters(int maxCount = MaxActivePartySize);
  CharacterList GetReserveCharacters();
  bool TryAddToActiveParty(const CharacterPtr& character);
  bool TryInsertToActiveParty(const CharacterPtr& character, int index);
  bool TryRemoveFromActiveParty(const CharacterPtr& character);
  bool TryMoveActivePartyMember(int fromIndex, int toIndex);
  bool TrySwapActivePartyPositions(int firstIndex, int secondIndex);
  bool TrySwapActivePartyMember(const CharacterPtr& active, const CharacterPtr& reserve);
  // Drops unowned and repeated ids; fills a party that was empty from the roster.
  void EnsureActivePartyInitialized();
  void TrimActivePartyToSize();

  // The last formation, with owned characters only.
  bool TryGetSavedPlayerFormation(BattleFormationLayout& formation) const;
  bool TryGetSavedPlayerPosition(std::string_view characterId, Vec2Int& cell) const;
  // Characters that the formation doesn't name keep their cells while these are free; an empty one clears
  // all.
  void SetSavedPlayerFormation(const BattleFormationLayout& formation);

  void LoadOwnedCharactersFromSave(CharacterList characters, int partySize,
                                   const std::vector<std::string>& partyIds);
  void LoadSavedPlayerFormationFromSave(const BattleFormationLayout& formation) {
    savedFormation_ = OwnedPart(formation);
  }

 protected:
  void OnCreated() override { EnsureActivePartyInitialized(); }
  void OnStart() override { EnsureActivePartyInitialized(); }

 private:
  BattleFormationLayout OwnedPart(const BattleFormationLayout& formation) const;

  CharacterList roster_;
  int activePartySize_ = MaxActivePartySize;
  std::vector<std::string> partyIds_;
  BattleFormationLayout savedFormation_;
};
