/*
 * Makes the decisions of a simulated player, from what to carry on a run to how to spend the
 * evening in the camp. ChooseMap picks the destination, Pack and Treat serve during the run,
 * ComeHome records a defeat, and Evening empties the bag, equips the heroes, sells the surplus and
 * spends the gold. Worth and the helpers around it decide what stays in the bag, and some of them
 * also decide what is sold. Gold and items live in the game's own managers, so every choice here
 * changes the state that the next one sees.
 */
#include "balance/player.h"

#include <algorithm>

#include "balance/playground.h"
#include "balance/strength.h"
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "engine/core/log.h"
#include "inventory/item_stock.h"
#include "items/collection_bonuses.h"
#include "items/consumable_data.h"
#include "items/equipment/charm.h"
#include "items/equipment/upgrade_stone.h"

namespace {

int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }
// Gold that may be spent freely while saving for something else.
bool IsSmallChange(int64_t cost) { return cost * 2 <= Gold(); }

// Zero for anything that doesn't heal, so callers also use this to tell medicine from other goods.
float Healing(const ItemRuntime& item) {
  float sum = 0;
  if (const auto* consumable = dynamic_cast<const ConsumableItemData*>(item.Data()))
    for (const ConsumableEffectEntry& effect : consumable->effects)
      if (effect.effectType == ConsumableEffectType::Heal) sum += effect.value;
  return sum;
}

}  // namespace

Player::Player() : inventory_(InventoryManager::Require()) {
  // Takes every hero that can be recruited at the start, so the first run has a party; these
  // milestones get day 0.
  while (Recruit()) {
  }
}

static float PartyStrength() {
  float sum = 0;
  for (const CharacterPtr& hero : PlayerManager::Require().GetActivePartyCharacters()) sum += Strength(*hero);
  return sum;
}

const MapProfile& Player::ChooseMap() const {
  static const std::vector<const MapProfile*> maps = MapsInOrder();
  constexpr float MuchStronger = 1.15f;
  const float level = AverageLevel(PlayerManager::Require().GetActivePartyCharacters());
  // The maps are sorted by enemy level, so the last one that passes is the hardest suitable one.
  // If none passes, the first is used, even after a defeat there. A defeat at strength 100 closes
  // a map until the party exceeds 115.
  const MapProfile* chosen = maps.front();
  for (const MapProfile* map : maps) {
    const auto beaten = beatenWith_.find(map);
    if (float(map->actionRule->MinEnemyLevel()) <= level &&
        (beaten == beatenWith_.end() || PartyStrength() > MuchStronger * beaten->second))
      chosen = map;
  }
  return *chosen;
}

void Player::ComeHome(const MapProfile& from, bool beaten) {
  // The key is the profile's address, so this must be the same object that ChooseMap returned, not
  // a copy. A later defeat on the map replaces the earlier strength.
  if (beaten) beatenWith_[&from] = PartyStrength();
}

// Item valuation.

bool Player::WantsToWear(const ItemRuntime& item, int levelsAhead) const {
  const auto* equipment = dynamic_cast<const EquipItemRuntime*>(&item);
  if (!equipment) return false;
  // The comparison uses a trial piece with the same affixes, so the item itself stays as it is.
  const auto piece = std::make_shared<EquipItemRuntime>(item.Data());
  piece->ApplyCopiedAffixes(equipment->Affixes(), equipment->TraitAffixes(), true);
  return std::ranges::any_of(PlayerManager::Require().PlayerCharacterList(), [&](const CharacterPtr& hero) {
    return GetEffectiveRequiredLevel(item) <= hero->Level() + levelsAhead && IsBetter(*hero, piece);
  });
}

const BuildingLevelConfig* Player::NextHouse() const {
  // Null also when the building has no further level to offer.
  const CharacterStatTemplateSO* hero = NextHero();
  return hero ? BuildingManager::Require().TryGetNextLevelConfig(hero->recruitRequiredBuildingId) : nullptr;
}

// The amount still missing for the next level of every building.
int Player::StillNeeded(const ItemData& material) const {
  // The result is negative when the warehouse holds more than needed: costs of 3 and 5 against a
  // stock of 10 give -2. SellTheRest relies on that to learn the surplus.
  const BuildingManager& buildings = BuildingManager::Require();
  int needed = 0;
  for (const BuildingDefinitionSO* building : buildings.GetDefinitionsSnapshot())
    if (const BuildingLevelConfig* next = buildings.TryGetNextLevelConfig(building->buildingId))
      for (const BuildingUpgradeMaterialCost& cost : next->materialCosts)
        if (cost.item == &material) needed += cost.count;
  return needed - inventory_.GetMaterialWarehouseItemCount(material);
}

// Whether the building that unlocks the next hero needs the item.
bool Player::IsForTheHouse(const ItemRuntime& item) const {
  const BuildingLevelConfig* house = NextHouse();
  if (!house) return false;
  const InventoryGridData* bag = inventory_.BagInventoryData().get();
  // An item already in the bag must not count as stock, or it would make itself look unneeded.
  // With 10 wanted, 6 in the warehouse and this stack of 5 in the bag, only 6 are counted and the
  // stack is still needed.
  const int own = item.Grid() == bag ? item.Count() : 0;
  for (const BuildingUpgradeMaterialCost& cost : house->materialCosts)
    if (cost.item == item.Data())
      return inventory_.GetMaterialWarehouseItemCount(*cost.item) + inventory_.GetBagItemCount(*cost.item) -
                 own <
             cost.count;
  // Raw materials are measured by what they contribute, not by count: 2 units worth 3 each take 6
  // off the stock. A material that contributes nothing to a kind is never needed for it.
  const auto* raw = dynamic_cast<const MaterialItemData*>(item.Data());
  return raw &&
         std::ranges::any_of(house->materialRequirements, [&](const BuildingMaterialRequirement& wanted) {
           const int worth = raw->GetContribution(wanted.materialKind);
           const int rest = inventory_.GetWarehouseMaterialAmount(wanted.materialKind) +
                            ItemStock::MaterialAmount({inventory_.BagInventoryData()}, wanted.materialKind) -
                            own * worth;
           return worth > 0 && rest < wanted.requiredAmount;
         });
}

float Player::Worth(const ItemRuntime& item) const {
  const ItemData& what = *item.Data();
  const float price = float(std::max(what.price, 1) * item.Count());
  // Pack compares worth per cell, so the bonus grows with the size: a 2 by 3 item priced 10 is
  // worth 610, and even large goods for the house keep over 100 per cell. The order of these tests
  // matters, as an item takes the first value that fits.
  if (IsForTheHouse(item)) return 100 * float(what.width * what.height) + price;
  if (what.itemType == ItemType::Equipment && WantsToWear(item, 1)) return 200 + 3 * price;
  if (what.itemType == ItemType::BuildingMaterial && StillNeeded(what) > 0) return 2 * price;
  return Healing(item) > 0 ? 30 + 2 * price : price;
}

// The bag.

static bool Store(InventoryManager& inventory, const ItemPtr& item) {
  if (inventory.TryStoreInPortableMedicalBag(item) || inventory.TryStoreInBag(item)) return true;
  InventoryGridData& bag = *inventory.BagInventoryData();
  // As a last resort, looks for room with height and width swapped and puts the item there turned.
  const auto lying = bag.FindSpace(item->Height(), item->Width());
  return lying && InventoryGridData::TryMove({{item, &bag, lying->x, lying->y, !item->Rotated()}});
}

void Player::Pack(const ItemPtr& item) {
  if (Store(inventory_, item)) return;
  const auto density = [this](const ItemPtr& thing) {
    return Worth(*thing) / float(thing->Width() * thing->Height());
  };
  // A copy, because dropping items changes the grid's own list.
  std::vector<ItemPtr> carried = inventory_.BagInventoryData()->Items();
  std::ranges::sort(carried, {}, density);
  // The dropped items together may not be worth more than the new one: a budget of 50 covers items
  // of 20 and 25, but not another of 10. An item at least as dense as the newcomer also ends the
  // search, since those after it are no sparser.
  float budget = Worth(*item);
  for (const ItemPtr& least : carried) {
    budget -= Worth(*least);
    if (budget < 0 || density(least) >= density(item)) return;
    inventory_.BagInventoryData()->RemoveItemData(least);
    if (Store(inventory_, item)) return;
  }
}

void Player::Treat(const GridList& grids) {
  for (const GridPtr& grid : grids)
    for (const ItemPtr& item : std::vector(grid->Items())) {
      const float healing = Healing(*item);
      // An item leaves its grid with its last unit, which ends the loop for a used-up stack.
      while (healing > 0 && item->Grid()) {
        const CharacterPtr* patient = nullptr;
        // At least four fifths of the healing must be of use: an item that heals 50 needs a hero
        // missing more than 40. Raising the bar with each candidate finds the one missing most.
        float most = 0.8f * healing;
        for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList()) {
          const float missing = hero->Stats().maxHealth.GetValue() - hero->Stats().currentHealth;
          if (hero->IsAlive() && missing > most) patient = &hero, most = missing;
        }
        if (!patient) break;
        (*patient)->Heal(healing);
        grid->TakeUnits(item, 1);
      }
    }
}

// Spending in the camp.

void Player::Evening(int day) {
  // The order matters: the bag goes to the warehouse first because dressing, improving and selling
  // look for items there. Selling follows dressing, so useful gear is worn before the rest is
  // judged, and it comes before the spending that needs its gold.
  const Log::Capture quiet;
  day_ = day;
  int failed = 0;
  inventory_.TryStoreAllBagItemsToWarehouse(failed);
  // Whatever the regular storing left in the bag is moved one by one.
  for (const ItemPtr& item : std::vector(inventory_.BagInventoryData()->Items()))
    inventory_.KeepInWarehouse(item);
  while (Recruit() || Learn()) {
  }
  for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList())
    Dress(*hero), Improve(*hero);
  SellTheRest();
  const CharacterStatTemplateSO* next = NextHero();
  bool spent = true;
  // One purchase can make another possible, so passes repeat until one buys nothing.
  while (spent) {
    spent = Recruit() || (next && Build(next->recruitRequiredBuildingId, true)) || Learn();
    for (const BuildingDefinitionSO* building : BuildingManager::Require().GetDefinitionsSnapshot())
      spent = Build(building->buildingId, false) || spent;
  }
  // Comes after the sale, so only the medicine that was kept is used.
  Treat(inventory_.GetInventoryList(ItemType::Consumable));
}

void Player::Dress(CharacterRuntime& hero) {
  for (const GridPtr& page : inventory_.GetInventoryList(ItemType::Equipment))
    for (const ItemPtr& item : std::vector(page->Items())) {
      const EquipItemPtr piece = EquipItemRuntime::From(item);
      if (!piece || GetEffectiveRequiredLevel(*piece) > hero.Level()) continue;
      // The worn piece must be looked up before the new one takes its place, or it couldn't be
      // returned to the warehouse.
      const EquipItemPtr worn = WornInPlaceOf(hero, *piece);
      if (!PutOnIfBetter(hero, piece)) continue;
      page->RemoveItemData(item);
      if (worn) inventory_.KeepInWarehouse(worn);
    }
  for (const GridPtr& page : inventory_.GetInventoryList(ItemType::Charm))
    for (const ItemPtr& item : std::vector(page->Items())) {
      std::string reason;
      const auto* charm = dynamic_cast<const CharacterCharmData*>(item->Data());
      // Charms only fill empty slots; a worn one is never replaced.
      if (charm && !hero.gear.GetEquippedCharm(charm->targetSlot) && hero.gear.TryEquipCharm(item, reason))
        page->RemoveItemData(item);
    }
}

// Applies upgrade stones to equipped gear with a free affix slot.
void Player::Improve(CharacterRuntime& hero) {
  constexpr int UpgradePrice = 100;  // gold per upgrade
  for (const GridPtr& page : inventory_.GetInventoryList(ItemType::Material))
    for (const ItemPtr& item : std::vector(page->Items()))
      for (const EquipItemPtr& piece : std::vector(hero.Equipments())) {
        std::string reason;
        const auto* stone = dynamic_cast<const UpgradeStoneData*>(item->Data());
        // Four times the price must be small change, so an upgrade for 100 needs 800 gold in hand.
        // Gold is checked first because adding the affix already changes the piece.
        if (!stone || !IsSmallChange(4 * UpgradePrice) ||
            !piece->TryAddAffixFromStone(stone, hero.Template().classId, reason))
          continue;
        ResourceService::Require().TrySpend(ResourceType::Gold, UpgradePrice, "Stone");
        hero.gear.RefreshEquippedRuntime(piece);
        page->TakeUnits(item, 1);
        // The unit is spent on this piece, so the search goes on with the next stack.
        break;
      }
}

void Player::SellTheRest() {
  constexpr int BandagesToKeep = 12;
  ItemSelection surplus;
  int bandages = 0;
  std::map<const ItemData*, int> spare;
  const auto isSpare = [&](const ItemPtr& item) {
    // Stacks are kept or sold whole: of two stacks of 8, the first stays and the second, which
    // brings the total to 16, is sold.
    if (Healing(*item) > 0) return (bandages += item->Count()) > BandagesToKeep;
    // Raw materials are never sold.
    if (dynamic_cast<const MaterialItemData*>(item->Data())) return false;
    // Gear is kept if a hero could use it within three levels; other goods that reach this line
    // are sold.
    if (item->Data()->itemType != ItemType::BuildingMaterial) return !WantsToWear(*item, 3);
    // Counts down from the surplus: with 10 to spare, one stack of 6 leaves 4 and is sold, while a
    // second would leave -2 and is kept.
    int& left = spare.try_emplace(item->Data(), -StillNeeded(*item->Data())).first->second;
    return (left -= item->Count()) >= 0;
  };
  for (const ItemType type : WarehouseTypes)
    for (const GridPtr& page : inventory_.GetInventoryList(type))
      for (const ItemPtr& item : page->Items())
        if (isSpare(item)) surplus.insert(item);
  // Selling waits until all pages have been read, so the lists don't change during the loops.
  income_ += inventory_.TrySellWarehouseItems(surplus, true).totalGold;
}

const CharacterStatTemplateSO* Player::NextHero() const {
  const PlayerManager& players = PlayerManager::Require();
  // The lowest sort order among heroes not yet owned; null once all are owned.
  const CharacterStatTemplateSO* next = nullptr;
  for (const CharacterStatTemplateSO* hero : players.sourcePlayerSOList)
    if (!players.IsOwnedTemplate(hero) && (!next || hero->recruitSortOrder < next->recruitSortOrder))
      next = hero;
  return next;
}

void Player::Note(const std::string& step) {
  ++steps_;
  // Keeps the day of the first time, so a second hero reaching the same lesson adds a step but no
  // new date.
  dayOf.try_emplace(step, day_);
}

bool Player::Recruit() {
  std::string reason;
  CharacterPtr recruited;
  bool joined = false;
  if (!PlayerManager::Require().TryRecruit(NextHero(), reason, recruited, joined)) return false;
  // Counted after joining, so the third hero owned is noted as "hero 3".
  Note("hero " + std::to_string(PlayerManager::Require().PlayerCharacterList().size()));
  return true;
}

bool Player::Build(const std::string& buildingId, bool saveForIt) {
  BuildingManager& buildings = BuildingManager::Require();
  const BuildingLevelConfig* next = buildings.TryGetNextLevelConfig(buildingId);
  std::string reason;
  // At a cost of 600 and with 1000 gold, only a building being saved for is bought; others may
  // take at most half the gold.
  if (!next || (!saveForIt && !IsSmallChange(next->goldCost)) || !buildings.TryUpgrade(buildingId, reason))
    return false;
  Note(buildings.TryGetDefinition(buildingId)->displayName + " " + std::to_string(next->level));
  return true;
}

bool Player::Learn() {
  for (const CharacterPtr& hero : PlayerManager::Require().GetActivePartyCharacters()) {
    // The cost is read before the upgrade, because afterwards the requirement would be that of the
    // following level.
    int cost = 0, level = 0;
    if (!hero->CanUpgradePrimarySkill() || !hero->TryGetPrimarySkillUpgradeRequirement(cost, level) ||
        !IsSmallChange(cost) || !hero->TryUpgradePrimarySkillLevel())
      continue;
    // The upgrade itself came first; the small change test has made sure the gold is there.
    ResourceService::Require().TrySpend(ResourceType::Gold, cost, "Lesson");
    Note("lesson " + std::to_string(hero->PrimarySkillLevel()));
    // One lesson per call, so the gold is weighed anew before the next.
    return true;
  }
  return false;
}
