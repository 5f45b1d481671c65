#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "items/equipment/affix_pool.h"
#include "items/equipment/equipment_data.h"
#include "items/item_runtime.h"

struct UpgradeStoneData;

enum class TraitAffixSourceKind { Unknown, UpgradeStone, EquipmentMark, Debug };
ENUM_NAMES(TraitAffixSourceKind, Unknown, UpgradeStone, EquipmentMark, Debug)

// One affix on a piece. A blank id is replaced by a fresh one when the affix is added.
struct AffixRuntime {
  StatType targetStat = StatType::MaxHealth;
  float value = 0;  // a fraction for percents
  StatModType modType = StatModType::Flat;
  int tier = 1;
  std::string affixId;
  EquipmentAffixType affixType = EquipmentAffixType::StatBonus;

  // Empty for a level reduction.
  std::optional<ItemStatBonus> ToStatBonus() const {
    if (affixType != EquipmentAffixType::StatBonus) return std::nullopt;
    return ItemStatBonus{targetStat, value, modType};
  }
};

struct TraitAffixRuntime {
  const CharacterTraitDefinitionSO* traitDefinition = nullptr;
  std::string affixId;
  TraitAffixSourceKind sourceKind = TraitAffixSourceKind::Unknown;
};

// An owned piece of equipment with its own affixes. Affixes and trait affixes share one set of slots.
class EquipItemRuntime : public ItemRuntime {
 public:
  static constexpr float DropAffixFillChance = 0.5f;
  static constexpr int HighTierLegendaryAffixRequiredLevel = 41;

  EquipItemRuntime(const ItemData* data, int count = 1) : ItemRuntime(data, count) {}
  // The same object if it already is one, a copy for a plain equipment stack, otherwise null.
  static std::shared_ptr<EquipItemRuntime> From(const ItemPtr& item);

  const EquipmentData* EquipData() const { return dynamic_cast<const EquipmentData*>(Data()); }
  const std::vector<AffixRuntime>& Affixes() const { return affixes_; }
  const std::vector<TraitAffixRuntime>& TraitAffixes() const { return traitAffixes_; }

  // Slots.
  static int GetMaxAffixCount(const EquipmentData* equipment);
  static int GetMaxAffixCountByRarity(Rarity rarity);
  int MaxAffixCount() const;
  int CurrentAffixCount() const { return int(affixes_.size() + traitAffixes_.size()); }
  bool CanAddAffix() const { return EquipData() && CurrentAffixCount() < MaxAffixCount(); }
  bool HasForgedExtraAffixSlot() const { return hasForgedExtraAffixSlot_; }
  bool TryForgeExtraAffixSlot(std::string& reason);
  void RestoreForgedExtraAffixSlot(bool forged) { hasForgedExtraAffixSlot_ = forged; }

  // Adding and removing.
  bool TryAddAffix(AffixRuntime affix, std::string& reason, bool allowRepeatedStat = false);
  bool TryAddTraitAffix(TraitAffixRuntime traitAffix, std::string& reason);
  bool DebugForceAddTraitAffix(TraitAffixRuntime traitAffix, std::string& reason);  // ignores the slot limit
  bool TryAddAffixFromStone(const UpgradeStoneData* stone, CharacterClass targetClass, std::string& reason);
  bool TryRemoveAffix(std::string_view affixId);  // the last one of that id
  bool TryRemoveAffix(StatType targetStat);
  bool TryRemoveTraitAffix(std::string_view affixId);
  // By position, since ids can repeat. They return the removed entry; the index must exist.
  AffixRuntime RemoveAffixAt(size_t index);
  TraitAffixRuntime RemoveTraitAffixAt(size_t index);
  void ClearAffixes();
  // Copies affixes from another piece, an offer or a save, including repeated stats.
  void ApplyCopiedAffixes(const std::vector<AffixRuntime>& affixes,
                          const std::vector<TraitAffixRuntime>& traits, bool clearExisting);

  // Rolls affixes for a new piece; returns the number added.
  int RollAffixes(const AffixPoolSO* pool, bool clearExisting, bool fillAllSlots);
  static float NormalizeRolledAffixValue(const AffixDefinition& definition, float value);
  static bool ShouldKeepDecimalAffixValue(StatType type, StatModType modType);
  static bool IsRatioLikeStat(StatType type);

  // Effects on the wearer.
  std::vector<ItemStatBonus> GetAllBonuses() const;
  std::vector<const CharacterTraitDefinitionSO*> GetAllTraitDefinitions() const;
  int RequiredLevelReduction() const;
  int GetEffectiveRequiredLevel(int globalOffset) const;

 private:
  std::vector<AffixRuntime> affixes_;
  std::vector<TraitAffixRuntime> traitAffixes_;
  bool hasForgedExtraAffixSlot_ = false;
};
using EquipItemPtr = std::shared_ptr<EquipItemRuntime>;
