/*
 * Declares the records that make up a save, from GameSaveData at the root down to single affixes.
 * They hold plain values and ids rather than pointers to definitions, so loading has to look up
 * items and traits again and cope with ones that are gone. Each struct names its members a second
 * time in FIELDS, so a new member has to be added in both places. The capture functions fill the
 * lists by appending, which works on a freshly made GameSaveData.
 */
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "basics/game_progress.h"
#include "basics/resources.h"
#include "economy/building_manager.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "items/equipment/equip_item_runtime.h"

// The save format. Field names are the keys; initial values are the defaults for keys that an older save
// lacks. Never rename or reuse a field; enumerations are stored as numbers.

struct SaveAccountData {
  std::string provider, userId;  // both empty for a guest
  std::string bindingHash;       // the account that may load it

  FIELDS(provider, userId, bindingHash)
};

struct ResourceSaveData {
  ResourceType type = ResourceType::Gold;
  int64_t amount = 0;

  FIELDS(type, amount)
};

struct TeamSkillSaveData {
  TeamSkillType type = TeamSkillType::Business;
  float value = 0;

  FIELDS(type, value)
};

// Shared by equipped items, inventory stacks and black market offers, so a change here affects all
// three.
struct AffixSaveData {
  std::string affixId;  // blank: gets a new one
  EquipmentAffixType affixType = EquipmentAffixType::StatBonus;
  StatType targetStat = StatType::MaxHealth;
  StatModType modType = StatModType::Flat;
  float value = 0;
  int tier = 1;

  FIELDS(affixId, affixType, targetStat, modType, value, tier)
};

struct TraitAffixSaveData {
  std::string affixId;  // blank: gets a new one
  // Resolved to a definition on load; for a black market offer, an affix whose trait no longer
  // exists is left out.
  std::string traitId;
  TraitAffixSourceKind sourceKind = TraitAffixSourceKind::Unknown;

  FIELDS(affixId, traitId, sourceKind)
};

// An equipped item.
struct EquipmentSaveData {
  std::string itemId;
  int count = 1;
  bool isLocked = false;
  // Must be restored before the affixes, or the one in the extra slot may not fit.
  bool hasForgedExtraAffixSlot = false;
  std::vector<AffixSaveData> affixes;
  std::vector<TraitAffixSaveData> traitAffixes;

  FIELDS(itemId, count, isLocked, hasForgedExtraAffixSlot, affixes, traitAffixes)
};

struct CharacterCharmSaveData {
  std::string itemId;
  bool isLocked = false;

  FIELDS(itemId, isLocked)
};

struct CharacterSaveData {
  std::string characterId;
  std::string characterName;  // blank: the template's
  int level = 1;
  int primarySkillLevel = 0;
  int currentExperience = 0;
  int experienceToNextLevel = 100;
  float currentHealth = 0, currentMana = 0;
  bool isAlive = true;
  CharacterRecoveryState recoveryState = CharacterRecoveryState::Normal;
  std::vector<TeamSkillSaveData> teamSkills;  // none: the template's
  std::vector<EquipmentSaveData> equipments;
  std::vector<CharacterCharmSaveData> equippedCharms;
  std::vector<std::string> appliedReagentItemIds;
  // Changing only this id wouldn't move a vehicle to another character.
  std::string equippedVehicleInstanceId;  // informational; the vehicle records hold the assignment

  FIELDS(characterId, characterName, level, primarySkillLevel, currentExperience, experienceToNextLevel,
         currentHealth, currentMana, isAlive, recoveryState, teamSkills, equipments, equippedCharms,
         appliedReagentItemIds, equippedVehicleInstanceId)
};

struct PlayerFormationEntrySaveData {
  std::string characterId;
  int column = 0, row = 0;

  FIELDS(characterId, column, row)
};

struct ActivePartySaveData {
  int activePartySize = 4;
  std::vector<std::string> activePartyCharacterIds;
  std::vector<PlayerFormationEntrySaveData> playerFormationEntries;

  FIELDS(activePartySize, activePartyCharacterIds, playerFormationEntries)
};

struct ItemMarkSourceSaveData {
  // On load, the sources of records with the same item id are merged.
  std::string itemId;
  std::vector<std::string> sourceIds;

  FIELDS(itemId, sourceIds)
};

// A stack and its grid position. Only equipment has affixes.
struct InventoryItemSaveData {
  std::string itemId;
  int count = 1;
  bool isLocked = false;
  bool hasForgedExtraAffixSlot = false;
  bool rotated = false;
  // Both are -1 for the forge's stones, which have no cell. An item whose cell is refused on load
  // gets the first free one, and goes to the warehouse if its page has none.
  int x = 0, y = 0;
  std::vector<AffixSaveData> affixes;
  std::vector<TraitAffixSaveData> traitAffixes;

  FIELDS(itemId, count, isLocked, hasForgedExtraAffixSlot, rotated, x, y, affixes, traitAffixes)
};

struct InventoryPageSaveData {
  // A bag missing from the save gets this 1 by 1, which loading enlarges to the current bag size.
  // Sides below 1 or above 64 are replaced on load.
  int width = 1, height = 1;
  std::vector<InventoryItemSaveData> items;

  FIELDS(width, height, items)
};

struct InventorySaveData {
  std::vector<std::string> markedItemIds;  // counts only in saves without mark sources
  // Written as true even when nothing is marked, so that an empty source list isn't taken for an
  // older save, whose marks come from markedItemIds.
  bool hasItemMarkSourceData = false;
  std::vector<ItemMarkSourceSaveData> itemMarkSources;
  InventoryPageSaveData bag, portableMedicalBag;
  // One list for each warehouse type. A new type needs a list here, a purchased count in
  // GameProgressSaveData and a row in the table in inventory_save.cpp that links the two.
  std::vector<InventoryPageSaveData> consumablePages, equipmentPages, materialPages, buildingMaterialPages,
      questItemPages, miscellaneousPages, reagentPages, charmPages;

  FIELDS(markedItemIds, hasItemMarkSourceData, itemMarkSources, bag, portableMedicalBag, consumablePages,
         equipmentPages, materialPages, buildingMaterialPages, questItemPages, miscellaneousPages,
         reagentPages, charmPages)
};

struct CollectionItemSaveData {
  std::string itemId;
  int level = 1;

  FIELDS(itemId, level)
};

struct BlackMarketOfferSaveData {
  std::string offerId;  // blank: gets a new one
  std::string itemId;
  // The number of a BlackMarketCategory, converted by a cast in both directions.
  int category = 0;  // of the shop
  // Anything below 1 loads as 0 and sold out.
  int count = 1;
  int priceGold = 0;
  bool soldOut = false;
  bool rollEquipmentAffixes = true;
  // Stored apart from the affix lists, so an offer with empty lists can still be told to have been
  // rolled.
  bool hasPreRolledEquipmentData = false;
  std::vector<AffixSaveData> equipmentAffixes;
  std::vector<TraitAffixSaveData> equipmentTraitAffixes;

  FIELDS(offerId, itemId, category, count, priceGold, soldOut, rollEquipmentAffixes,
         hasPreRolledEquipmentData, equipmentAffixes, equipmentTraitAffixes)
};

struct MapQuestProgressSaveData {
  std::string questId;
  MapQuestProgressState state = MapQuestProgressState::NotStarted;  // NotStarted is never written

  FIELDS(questId, state)
};

// The difficulty chosen last on an entry of the map list.
struct MapDescSelectionSaveData {
  // A record with either id blank is dropped on load. Both ids are needed, since the choice is
  // looked up by the entry and answered with the selected map.
  std::string entryMapId, selectedMapId;

  FIELDS(entryMapId, selectedMapId)
};

// Dates are local, "2031-04-09".
struct GameProgressSaveData {
  // Loading raises this to at least 1, and to 2 if the final dungeon's boss is already defeated.
  int gamePhase = 1;
  int bestExtractedBagValue = 0;
  int bestEndlessReachedFloor = 0;
  // 0 until a start is recorded; after that at least 1.
  int lastEndlessStartFloor = 0;
  int mapSearchLootPickupRarityFilterIndex = 0;

  int rewardedAdTodayCount = 0;
  int rewardedAdTotalCount = 0;
  std::string rewardedAdCountDate;
  // The values add up, so 5 is 1 + 4: tiers 3 and 10 are claimed and tier 5 is open.
  int rewardedAdDailyRewardClaimMask = 0;  // 1: tier 3, 2: tier 5, 4: tier 10
  int rewardedAdDailyItemClaimMask = 0;    // 1: slot 1, 2: slot 2
  int rewardedAdMapExpBonusRemainingMapEntries = 0;
  float rewardedAdMapExpBonusPercent = 0;
  // A signed 32-bit Unix time in seconds would overflow in 2038, which 64 bits avoid.
  int64_t rewardedAdSharedOfferLastClaimUnixTime = 0;

  int battleSpeedLevel = 1;

  // The refresh fields are restored even when the offers below are ignored.
  int blackMarketMapEntriesSinceAutoRefresh = 0;
  bool blackMarketHasUnviewedAutoRefresh = false;
  int blackMarketManualRefreshCount = 0;
  std::string blackMarketManualRefreshDate;
  bool hasBlackMarketOfferState = false;  // the offers are ignored when false
  std::vector<BlackMarketOfferSaveData> blackMarketOffers;

  // These counts go to the record of purchases. They don't decide how many pages are loaded: that
  // follows from the page lists in InventorySaveData.
  int consumableWarehousePurchasedPageCount = 0;
  int equipmentWarehousePurchasedPageCount = 0;
  int materialWarehousePurchasedPageCount = 0;
  int buildingMaterialWarehousePurchasedPageCount = 0;
  int questItemWarehousePurchasedPageCount = 0;
  int miscellaneousWarehousePurchasedPageCount = 0;
  int reagentWarehousePurchasedPageCount = 0;
  int charmWarehousePurchasedPageCount = 0;

  int tutorialCurrentStep = 0;
  bool recruitTutorialCompleted = false;
  std::string tutorialFocusCharacterId;
  bool tutorialForgeItemsGranted = false;

  // Quest ids are compared trimmed and without case, so two records that differ only in that
  // become one on load, with the later state.
  std::vector<MapQuestProgressSaveData> mapQuestProgresses;
  std::vector<MapDescSelectionSaveData> mapDescSelections;

  // The attempts, refills and active bosses belong to this date. DailyBossCounters keeps them
  // together as one day's record, while the level and the two snapshot lists stand outside it.
  std::string dailyBossChallengeDate;
  int dailyBossChallengeAttemptsUsed = 0;
  int dailyBossChallengeAdRefillCount = 0;
  int dailyBossChallengeLevel = 1;  // to 30
  // This list and the boss pool below form one snapshot, which needs ids in both.
  std::vector<std::string> dailyBossChallengePrerequisiteQuestIds;
  std::vector<std::string> dailyBossChallengeBossPoolSnapshotIds;
  std::vector<std::string> dailyBossChallengeActiveBossIds;

  FIELDS(gamePhase, bestExtractedBagValue, bestEndlessReachedFloor, lastEndlessStartFloor,
         mapSearchLootPickupRarityFilterIndex, rewardedAdTodayCount, rewardedAdTotalCount,
         rewardedAdCountDate, rewardedAdDailyRewardClaimMask, rewardedAdDailyItemClaimMask,
         rewardedAdMapExpBonusRemainingMapEntries, rewardedAdMapExpBonusPercent,
         rewardedAdSharedOfferLastClaimUnixTime, battleSpeedLevel, blackMarketMapEntriesSinceAutoRefresh,
         blackMarketHasUnviewedAutoRefresh, blackMarketManualRefreshCount, blackMarketManualRefreshDate,
         hasBlackMarketOfferState, blackMarketOffers, consumableWarehousePurchasedPageCount,
         equipmentWarehousePurchasedPageCount, materialWarehousePurchasedPageCount,
         buildingMaterialWarehousePurchasedPageCount, questItemWarehousePurchasedPageCount,
         miscellaneousWarehousePurchasedPageCount, reagentWarehousePurchasedPageCount,
         charmWarehousePurchasedPageCount, tutorialCurrentStep, recruitTutorialCompleted,
         tutorialFocusCharacterId, tutorialForgeItemsGranted, mapQuestProgresses, mapDescSelections,
         dailyBossChallengeDate, dailyBossChallengeAttemptsUsed, dailyBossChallengeAdRefillCount,
         dailyBossChallengeLevel, dailyBossChallengePrerequisiteQuestIds,
         dailyBossChallengeBossPoolSnapshotIds, dailyBossChallengeActiveBossIds)
};

using BuildingSaveData = BuildingRuntimeData;  // saved unchanged

struct GameSaveData {
  // Separate from the version in SaveEnvelopeData, which belongs to the encrypted wrapper and can
  // be read without decrypting.
  int saveVersion = 1;
  std::string saveTimeUtc;  // informational
  SaveAccountData account;
  std::vector<ResourceSaveData> resources;
  std::vector<CharacterSaveData> characters;  // in roster order
  ActivePartySaveData activeParty;
  InventorySaveData inventory;
  // The types of vehicles, tools and buildings come from the economy headers included above, so
  // renaming a field there changes the save format too.
  VehicleInventorySaveData vehicles;
  std::vector<ToolResourceSaveData> tools;
  std::vector<BuildingSaveData> buildings;
  std::vector<CollectionItemSaveData> collections;
  GameProgressSaveData progress;

  FIELDS(saveVersion, saveTimeUtc, account, resources, characters, activeParty, inventory, vehicles, tools,
         buildings, collections, progress)
};
