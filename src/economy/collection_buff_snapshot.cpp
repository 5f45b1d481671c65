/*
 * Sums collectible effects by type and puts the sums on a character as stat modifiers. Add finds
 * the field for an effect through two tables, one for whole numbers and one for fractions. ApplyTo
 * turns the character sums into rows of stat, source id, value and kind, and replaces the
 * modifiers of those sources. The other sums are only stored here, for whoever reads the snapshot.
 */
#include "economy/collection_buff_snapshot.h"

#include "characters/character_runtime.h"
#include "engine/core/text.h"

namespace {

// Ties an effect type to the field that collects it. A pointer to a member of the base
// ExplorationBonuses converts to one of the snapshot, so inherited fields fit in the same table.
template <class T>
struct EffectSum {
  CollectibleEffectType effect;
  T CollectionBuffSnapshot::*field;
};

// These effects are read from intValue. An effect type listed in neither table adds nothing, so a
// new type needs a row in the table that matches its number.
constexpr EffectSum<int> WholeEffectSums[] = {
    {CollectibleEffectType::DropRarityTierOffset, &CollectionBuffSnapshot::dropRarityTierOffset},
    {CollectibleEffectType::ExtraEquipmentDropPerKill, &CollectionBuffSnapshot::extraEquipmentDropPerKill},
    {CollectibleEffectType::ExtraConsumableDropPerKill, &CollectionBuffSnapshot::extraConsumableDropPerKill},
    {CollectibleEffectType::MapNodeRevealRadiusBonus, &CollectionBuffSnapshot::mapNodeRevealRadiusBonus},
    {CollectibleEffectType::EquipmentRequiredLevelOffset,
     &CollectionBuffSnapshot::equipmentRequiredLevelOffset},
    {CollectibleEffectType::WarehousePageCountBonus, &CollectionBuffSnapshot::warehousePageBonus},
    {CollectibleEffectType::BagLevelBonus, &CollectionBuffSnapshot::bagLevelBonus},
    {CollectibleEffectType::PlayerPhysicalResistFlat, &CollectionBuffSnapshot::playerPhysicalResistFlat},
    {CollectibleEffectType::PlayerMagicResistFlat, &CollectionBuffSnapshot::playerMagicResistFlat},
    {CollectibleEffectType::PlayerMaxManaFlat, &CollectionBuffSnapshot::playerMaxManaFlat},
    {CollectibleEffectType::SearchExtraDropCount, &CollectionBuffSnapshot::searchExtraDropCount},
    {CollectibleEffectType::MapStartAmbushGraceSeconds, &CollectionBuffSnapshot::mapStartAmbushGraceSeconds},
    {CollectibleEffectType::BlackMarketDailyRefreshBonus,
     &CollectionBuffSnapshot::blackMarketDailyRefreshBonus},
};

// These effects are read from floatValue; a value of 0.05 means five percent.
constexpr EffectSum<float> FractionalEffectSums[] = {
    {CollectibleEffectType::PlayerAttackBasePercent, &CollectionBuffSnapshot::playerAttackBasePercent},
    {CollectibleEffectType::BattleExpPercent, &CollectionBuffSnapshot::battleExpPercent},
    {CollectibleEffectType::SearchExtraDropChance, &CollectionBuffSnapshot::searchExtraDropChance},
    {CollectibleEffectType::MapMoveSpeedPercent, &CollectionBuffSnapshot::mapMoveSpeedPercent},
    {CollectibleEffectType::SearchScanSpeedPercent, &CollectionBuffSnapshot::searchScanSpeedPercent},
    {CollectibleEffectType::MapExplorationTimePercent, &CollectionBuffSnapshot::mapExplorationTimePercent},
    {CollectibleEffectType::PlayerIntelligencePercent, &CollectionBuffSnapshot::playerIntelligencePercent},
    {CollectibleEffectType::PlayerMaxHealthPercent, &CollectionBuffSnapshot::playerMaxHealthPercent},
    {CollectibleEffectType::PlayerMaxManaPercent, &CollectionBuffSnapshot::playerMaxManaPercent},
    {CollectibleEffectType::PlayerDodgeRatePercent, &CollectionBuffSnapshot::playerDodgeRatePercent},
    {CollectibleEffectType::PlayerAttackSpeedPercent, &CollectionBuffSnapshot::playerAttackSpeedPercent},
    {CollectibleEffectType::PlayerCriticalRatePercent, &CollectionBuffSnapshot::playerCriticalRatePercent},
    {CollectibleEffectType::PlayerCriticalDamagePercent,
     &CollectionBuffSnapshot::playerCriticalDamagePercent},
    {CollectibleEffectType::ConsumableHealEffectPercent,
     &CollectionBuffSnapshot::consumableHealEffectPercent},
    {CollectibleEffectType::ConsumableManaEffectPercent,
     &CollectionBuffSnapshot::consumableManaEffectPercent},
    {CollectibleEffectType::BattleVictoryManaRestorePercent,
     &CollectionBuffSnapshot::battleVictoryManaRestorePercent},
    {CollectibleEffectType::BattleVictoryHealthRestorePercent,
     &CollectionBuffSnapshot::battleVictoryHealthRestorePercent},
};

// One modifier to be set on a character. The source id is also the key by which ApplyTo finds and
// removes the former modifier, so it must stay the same between calls and differ between rows of
// one stat.
struct CollectionStatSource {
  StatType stat;
  const char* sourceId;
  float value;
  StatModType kind;
};

// Dodge, critical rate and critical damage are fractions themselves, so their percents are added flat.
std::vector<CollectionStatSource> StatSourcesOf(const CollectionBuffSnapshot& sums) {
  using enum StatModType;
  // Sums of zero are listed too, since ApplyTo has to visit them to clear old modifiers. MaxMana
  // has two rows with separate ids, so handling the percent row leaves the flat one in place.
  return {
      {StatType::Attack, "Collection:PlayerAttackBasePercent", sums.playerAttackBasePercent, Percent},
      {StatType::PhysicalResist, "Collection:PlayerPhysicalResistFlat", float(sums.playerPhysicalResistFlat),
       Flat},
      {StatType::Intelligence, "Collection:PlayerIntelligencePercent", sums.playerIntelligencePercent,
       Percent},
      {StatType::MagicResist, "Collection:PlayerMagicResistFlat", float(sums.playerMagicResistFlat), Flat},
      {StatType::MaxHealth, "Collection:PlayerMaxHealthPercent", sums.playerMaxHealthPercent, Percent},
      {StatType::MaxMana, "Collection:PlayerMaxManaFlat", float(sums.playerMaxManaFlat), Flat},
      {StatType::MaxMana, "Collection:PlayerMaxManaPercent", sums.playerMaxManaPercent, Percent},
      {StatType::DodgeRate, "Collection:PlayerDodgeRatePercent", sums.playerDodgeRatePercent, Flat},
      {StatType::AttackSpeedMultiplier, "Collection:PlayerAttackSpeedPercent", sums.playerAttackSpeedPercent,
       Percent},
      {StatType::CriticalRate, "Collection:PlayerCriticalRatePercent", sums.playerCriticalRatePercent, Flat},
      {StatType::CriticalDamage, "Collection:PlayerCriticalDamagePercent", sums.playerCriticalDamagePercent,
       Flat},
  };
}

}  // namespace

// Adds to what is there, so the caller starts from an empty snapshot. Two effects of one whole
// type with 2 and 3 give 5; two fractions of 0.05 and 0.1 give 0.15. Whole sums go through
// SaturatingAdd rather than a plain addition, which could overflow.
void CollectionBuffSnapshot::Add(const CollectibleEffectEntry& effect) {
  for (const auto& [type, field] : WholeEffectSums)
    if (type == effect.effectType) this->*field = SaturatingAdd(this->*field, effect.intValue);
  for (const auto& [type, field] : FractionalEffectSums)
    if (type == effect.effectType) this->*field += effect.floatValue;
}

void CollectionBuffSnapshot::ApplyTo(CharacterRuntime& character) const {
  // The whole replacement runs in one callback, so removing and adding the modifiers counts as a
  // single change for the health and mana shares. A character at 50 of 100 health whose maximum
  // rises to 120 ends at 60.
  character.ApplyPassiveResourceRatioSync([&] {
    for (const CollectionStatSource& source : StatSourcesOf(*this)) {
      // The character must have every stat named in the rows.
      CharacterStat& stat = *character.Stats().GetStat(source.stat);
      // Removal comes before the test for zero. A bonus that falls from 0.1 to 0 is thereby taken
      // off, and applying the same snapshot twice doesn't stack.
      stat.RemoveAllModifiersFromSource(source.sourceId);
      if (Approximately(source.value, 0)) continue;
      stat.AddModifier({.value = source.value,
                        .type = source.kind,
                        .sourceType = StatModSourceType::Collection,
                        .sourceID = source.sourceId});
    }
  });
}
