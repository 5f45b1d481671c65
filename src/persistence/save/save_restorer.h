#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "characters/character_runtime.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "persistence/save/save_data.h"

// Builds runtime objects from a save's untrusted records: ids are looked up in the current content, unknown
// ones are skipped with a warning, and older versions are migrated.
class SaveRestorer {
 public:
  static constexpr int ItemLockVersion = 2;        // before it nothing was locked
  static constexpr int SecondPhaseCapVersion = 3;  // before it levels ended at 30

  explicit SaveRestorer(int saveVersion);

  const ItemData* FindItem(std::string_view itemId) const;  // without case
  template <class T>
  const T* FindItemOf(std::string_view itemId) const {
    return dynamic_cast<const T*>(FindItem(itemId));
  }
  const CharacterTraitDefinitionSO* FindTrait(std::string_view traitId) const;

  CharacterPtr BuildCharacterRuntime(const CharacterSaveData& saved) const;
  EquipItemPtr BuildEquipmentRuntime(const EquipmentSaveData& saved) const;
  void ApplySavedLockState(ItemRuntime& item, bool savedIsLocked) const;
  // Repeated stats included: upgrade stones may have added them.
  void ApplyAffixes(EquipItemRuntime& piece, const std::vector<AffixSaveData>& affixes,
                    const std::vector<TraitAffixSaveData>& traitAffixes) const;

  // Call it for every saved entry that is left out: it logs the warning, and a copy of the file is kept.
  template <class... Args>
  void Skip(fmt::format_string<Args...> warning, Args&&... args) const {
    skippedAny_ = true;
    Log::Warning("SaveManager", warning, std::forward<Args>(args)...);
  }
  bool SkippedAny() const { return skippedAny_; }

 private:
  void AddTraits(const std::vector<const CharacterTraitDefinitionSO*>& traits);
  void RestoreCharacterCharm(CharacterRuntime& character, const CharacterCharmSaveData& saved) const;

  int saveVersion_;
  mutable bool skippedAny_ = false;
  std::map<std::string, const ItemData*, LessIgnoreCase> items_;
  std::map<std::string, const CharacterTraitDefinitionSO*, std::less<>> traits_;
};

// The reverse direction: runtime objects to save records.
CharacterSaveData CaptureCharacter(const CharacterRuntime& character);
void CaptureAffixes(const EquipItemRuntime& piece, std::vector<AffixSaveData>& affixes,
                    std::vector<TraitAffixSaveData>& traitAffixes);
void CaptureAffixes(const std::vector<AffixRuntime>& rolled, const std::vector<TraitAffixRuntime>& traits,
                    std::vector<AffixSaveData>& affixes, std::vector<TraitAffixSaveData>& traitAffixes);
