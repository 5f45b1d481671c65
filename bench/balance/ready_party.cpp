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
  const auto end = std::ranges::find(maps, &map) + 1;
  return {end - std::min<ptrdiff_t>(count, end - maps.begin()), end};
}

// The extras come with the level: stones from 10, reagents from 15, a vehicle from 20, a collection from 25.
Means MeansAt(int level, std::vector<const MapProfile*> lootedMaps) {
  return {.level = level,
          .lootedMaps = std::move(lootedMaps),
          .stonesPerPiece = level < 10 ? 0 : 1 + level / 35,
          .reagents = std::max(level - 5, 0) / 10,
          .vehicleLevel = level / 20,
          .collectionLevel = level < 25 ? 0 : 1};
}

void WearBestFinds(const CharacterList& roster, const MapProfile& map, int piecesPerHero) {
  const MapDropTableSO* table = map.actionRule->searchDropTable;
  for (int left = piecesPerHero * int(roster.size()); table && left > 0; --left) {
    const auto drop = table->TryRollDrop(0, {ItemType::Equipment, map.mapId, true});
    const EquipItemPtr piece =
        drop ? EquipItemRuntime::From(MapSearch::CreateSearchRuntime(drop->item)) : nullptr;
    for (size_t i = 0; piece && i < roster.size(); ++i) {
      CharacterRuntime& hero = *roster[(i + size_t(left)) % roster.size()];
      if (piece->GetEffectiveRequiredLevel(0) <= hero.Level() && PutOnIfBetter(hero, piece)) break;
    }
  }
}

void UseStones(CharacterRuntime& hero, const Means& means) {
  const auto* stone = Definitions::Find<UpgradeStoneData>("St_002");
  std::string reason;
  for (const EquipItemPtr& piece : std::vector(hero.Equipments())) {
    for (int i = 0; i < means.stonesPerPiece; ++i)
      piece->TryAddAffixFromStone(stone, hero.Template().classId, reason);
    hero.RefreshEquippedRuntime(piece);
  }
}

// Health and the hero's main stat in turn.
void DrinkReagents(CharacterRuntime& hero, const Means& means) {
  const bool isCaster = hero.Template().baseIntelligence > hero.Template().baseAttack;
  const StatType wanted[] = {StatType::MaxHealth, isCaster ? StatType::Intelligence : StatType::Attack};
  std::string reason;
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
  CollectionBuffService::Require().LoadCollectedItems(std::move(records));
}

}  // namespace

Means Means::OnArrival(const MapProfile& map) {
  std::vector<const MapProfile*> maps = MapsUpTo(map, 3);
  maps.pop_back();
  return MeansAt(map.actionRule->MinEnemyLevel(), std::move(maps));
}

Means Means::Settled(const MapProfile& map) {
  return MeansAt(map.actionRule->MaxEnemyLevel() + 1, MapsUpTo(map, 3));
}

EnemyDatabase::TemplateList HeroesAtLevel(int level) {
  EnemyDatabase::TemplateList heroes = PlayerManager::Require().sourcePlayerSOList;
  std::ranges::sort(heroes, {}, &CharacterStatTemplateSO::recruitSortOrder);
  heroes.resize(level < 5 ? 2 : level < 14 ? 4 : level < 24 ? 6 : heroes.size());
  return heroes;
}

CharacterList MakeRoster(const EnemyDatabase::TemplateList& heroes, const Means& means) {
  CharacterList roster;
  for (const CharacterStatTemplateSO* hero : heroes) {
    roster.push_back(EnemyDatabase::Require().CreateRuntime(hero, means.level));
    while (roster.back()->TryUpgradePrimarySkillLevel()) {
    }
  }
  PlayerManager::Require().LoadOwnedCharactersFromSave(roster, PlayerManager::MaxActivePartySize, {});
  FillCollection(means);
  for (const MapProfile* map : means.lootedMaps) WearBestFinds(roster, *map, means.piecesPerMap);
  for (const CharacterPtr& hero : roster) {
    UseStones(*hero, means);
    DrinkReagents(*hero, means);
    Mount(*hero, means);
    hero->Stats().Refill();
  }
  return roster;
}
