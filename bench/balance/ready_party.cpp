/*
 * Turns a level and a list of looted maps into a roster that can fight at once. OnArrival and
 * Settled work out the Means for a map, and MakeRoster spends them: it creates the heroes with
 * their skill, hands them to the player manager, rolls equipment map by map, then adds stones,
 * charms, reagents and a vehicle hero by hero. Equipment has to come before the stones, which go
 * into whatever is worn by then. The managers and the collection service must already exist, and
 * many choices draw on the shared random generator.
 */
#include "balance/ready_party.h"

#include <algorithm>

#include "balance/playground.h"
#include "balance/strength.h"
#include "characters/player_manager.h"
#include "economy/collection_buff_service.h"
#include "engine/core/random.h"
#include "inventory/inventory_manager.h"

namespace {

// The map and the ones before it, `count` at most.
std::vector<const MapProfile*> MapsUpTo(const MapProfile& map, int count) {
  static const std::vector<const MapProfile*> maps = MapsInOrder();
  // Compares addresses, so the map must be one of the objects that MapsInOrder returns, not a
  // copy.
  const auto end = std::ranges::find(maps, &map) + 1;
  // For the third map and a count of 5 this takes min(5, 3) = 3 maps and so doesn't reach before
  // the first.
  return {end - std::min<ptrdiff_t>(count, end - maps.begin()), end};
}

// As much as the careful player of `balance game` owns at that level.
Means MeansAt(int level, std::vector<const MapProfile*> lootedMaps) {
  // Whole-number division makes steps: level 30 gives min(8, 6) = 6 charms, 4 reagents, vehicle
  // level 1 and collection level 2. A level past the first phase's cap brings ten extra pieces per
  // map.
  return {.level = level,
          .lootedMaps = std::move(lootedMaps),
          .piecesPerMap = std::max(level, 6) + 10 * std::max(level - IGameProgress::FirstPhaseLevelCap, 0),
          .charms = std::clamp((level - 10) * 2 / 5, 0, 6),
          .reagents = std::clamp((level - 20) * 2 / 5, 0, 6),
          .vehicleLevel = level / 29,
          .collectionLevel = level / 14};
}

void WearBestFinds(const CharacterList& roster, const MapProfile& map, int piecesPerHero) {
  const MapDropTableSO* table = map.actionRule->searchDropTable;
  for (int left = piecesPerHero * int(roster.size()); table && left > 0; --left) {
    // An empty roll still uses up one of the pieces.
    const auto drop = table->TryRollDrop(0, {ItemType::Equipment, map.mapId, true});
    const EquipItemPtr piece =
        drop ? EquipItemRuntime::From(MapSearch::CreateSearchRuntime(drop->item)) : nullptr;
    // The first hero asked changes with `left`: with four heroes and 7 left the order is 3, 0, 1,
    // 2. Otherwise hero 0 would have first pick of every find.
    for (size_t i = 0; piece && i < roster.size(); ++i) {
      CharacterRuntime& hero = *roster[(i + size_t(left)) % roster.size()];
      // The level is checked first because PutOnIfBetter already equips. The first hero who gains
      // takes the piece; what he wore before isn't offered to the others.
      if (piece->GetEffectiveRequiredLevel(0) <= hero.Level() && PutOnIfBetter(hero, piece)) break;
    }
  }
}

// In every free slot.
void UseStones(CharacterRuntime& hero) {
  std::string reason;
  // Walks a copy, so the loop doesn't depend on what the refresh does to the hero's own list.
  for (const EquipItemPtr& piece : std::vector(hero.Equipments())) {
    const auto* stone =
        Definitions::Find<UpgradeStoneData>(piece->Data()->rarity >= Rarity::Rare ? "St_003" : "St_001");
    // Adds affixes until the piece refuses one.
    while (piece->TryAddAffixFromStone(stone, hero.Template().classId, reason)) {
    }
    hero.RefreshEquippedRuntime(piece);
  }
}

// A newcomer saves for heroes first; later the highest level is still too dear.
void LearnSkill(CharacterRuntime& hero) {
  constexpr int FirstLevel = 12;
  // Upgrades until refused, which finds the highest level without knowing it; the step after the
  // loop goes one back.
  while (hero.Level() >= FirstLevel && hero.TryUpgradePrimarySkillLevel()) {
  }
  hero.RestorePrimarySkillLevel(hero.PrimarySkillLevel() - 1);
}

// Random ones in the first slots.
void WearCharms(CharacterRuntime& hero, const Means& means) {
  std::vector<const CharacterCharmData*> charms = Definitions::All<CharacterCharmData>();
  // The slot check below keeps the first charm met for a slot, so the shuffle decides which one is
  // worn.
  Random::Shuffle(charms);
  std::string reason;
  for (const CharacterCharmData* charm : charms)
    if (int(charm->targetSlot) < means.charms && !hero.GetEquippedCharm(charm->targetSlot))
      hero.TryEquipCharm(MapSearch::CreateSearchRuntime(charm), reason);
}

// Health and the hero's main stat in turn.
void DrinkReagents(CharacterRuntime& hero, const Means& means) {
  const bool isCaster = hero.Template().baseIntelligence > hero.Template().baseAttack;
  const StatType wanted[] = {StatType::MaxHealth, isCaster ? StatType::Intelligence : StatType::Attack};
  std::string reason;
  // Three reagents mean health, main stat, health.
  for (int i = 0; i < means.reagents; ++i)
    for (const ReagentItemData* reagent : Definitions::All<ReagentItemData>())
      if (reagent->itemSubType == ItemSubType::ReagentFinished && reagent->rarity == Rarity::Rare &&
          reagent->statBonus.targetStat == wanted[i % 2])
        hero.TryApplyReagent(reagent, reason);
}

void Mount(CharacterRuntime& hero, const Means& means) {
  if (means.vehicleLevel == 0) return;
  hero.SetVehicle(Random::Pick(Definitions::All<VehicleDefinitionSO>()), {}, means.vehicleLevel);
}

void FillCollection(const Means& means) {
  std::vector<CollectedItemRecord> records;
  for (const BuildingMaterialItemData* item : Definitions::All<BuildingMaterialItemData>())
    if (means.collectionLevel > 0 && item->isCollectible)
      records.push_back({item->itemID, means.collectionLevel});
  // Also called with an empty list, when the collection level is 0.
  CollectionBuffService::Require().LoadCollectedItems(std::move(records));
}

}  // namespace

Means Means::OnArrival(const MapProfile& map) {
  std::vector<const MapProfile*> maps = MapsUpTo(map, 5);
  // Drops the map itself, which leaves four earlier ones at most and none for the first map.
  maps.pop_back();
  return MeansAt(map.actionRule->MinEnemyLevel(), std::move(maps));
}

Means Means::Settled(const MapProfile& map) {
  constexpr int FirstSlowLevel = 26;  // from here a level takes longer than a land's search
  const int highest = map.actionRule->MaxEnemyLevel();
  // A map that ends at level 20 is settled at 21, one that ends at 30 stays at 30. Its own finds
  // count here, unlike on arrival.
  return MeansAt(highest < FirstSlowLevel ? highest + 1 : highest, MapsUpTo(map, 5));
}

EnemyDatabase::TemplateList HeroesAtLevel(int level) {
  EnemyDatabase::TemplateList heroes = PlayerManager::Require().sourcePlayerSOList;
  std::ranges::sort(heroes, {}, &CharacterStatTemplateSO::recruitSortOrder);
  // Level 13 gives four heroes and level 14 six. The list must hold at least that many, or resize
  // would pad it.
  heroes.resize(level < 5 ? 2 : level < 14 ? 4 : level < 24 ? 6 : heroes.size());
  return heroes;
}

CharacterList MakeRoster(const EnemyDatabase::TemplateList& heroes, const Means& means) {
  CharacterList roster;
  for (const CharacterStatTemplateSO* hero : heroes) {
    roster.push_back(EnemyDatabase::Require().CreateRuntime(hero, means.level));
    LearnSkill(*roster.back());
  }
  PlayerManager::Require().LoadOwnedCharactersFromSave(roster, PlayerManager::MaxActivePartySize, {});
  FillCollection(means);
  for (const MapProfile* map : means.lootedMaps) WearBestFinds(roster, *map, means.piecesPerMap);
  for (const CharacterPtr& hero : roster) {
    UseStones(*hero);
    WearCharms(*hero, means);
    DrinkReagents(*hero, means);
    Mount(*hero, means);
    // Comes last, since gear, charms and reagents can raise the maximum that is filled up here.
    hero->Stats().Refill();
  }
  return roster;
}
