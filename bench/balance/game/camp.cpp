/*
 * Plays a player's stay in the camp between two runs, mostly through the game's managers and, for
 * skills and forging, through its real panels. Visit fixes the order of a stay, and SetOut treats
 * the party and packs for the next run. Heroes are usually served by strength, so the strongest
 * gets the first choice. Gold is spent only above savings_, and operations are charged to the
 * session's clock through TakeTime.
 */
#include "balance/game/camp.h"

#include <algorithm>

#include "balance/game/belongings.h"
#include "balance/strength.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "economy/character_reagent_service.h"
#include "economy/collection_buff_service.h"
#include "economy/market/black_market_manager.h"
#include "economy/reagent_crafting_service.h"
#include "economy/tools/tool_resource_manager.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "inventory/charm_wearing.h"
#include "items/collection_bonuses.h"
#include "items/equipment/charm.h"
#include "items/equipment/upgrade_stone.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/forge/equip_upgrade_panel.h"

namespace {

// The allowance for the camp's menus: a base for looking around, and more for everything done.
constexpr float SecondsPerVisit = 40, SecondsPerOperation = 3;

// Units of one item.
constexpr int MedicineToKeep = 12, StonesToKeep = 4, RawMaterialsToKeep = 12;
constexpr int ReagentMaterialsToKeep = 6, CageMaterialsToKeep = 2, CagesToKeep = 2;

// Whether a hero would wear the piece within that many levels.
bool WillBeWorn(const ItemPtr& item, int levelsAhead) {
  // The hero's own maximum caps the look ahead: at level 10 with a maximum of 12, three levels
  // ahead means 12. SellTheRest looks ahead to keep a piece, while Wants passes 0 and so buys only
  // what can be worn now.
  const auto piece = std::dynamic_pointer_cast<EquipItemRuntime>(item);
  return piece && std::ranges::any_of(HeroesByStrength(), [&](const CharacterPtr& hero) {
           return GetEffectiveRequiredLevel(*piece) <=
                      std::min(hero->Level() + levelsAhead, hero->EffectiveMaxLevel()) &&
                  Prefers(*hero, piece);
         });
}

bool IsCageMaterial(const ItemData& item) {
  for (const ToolCraftRecipeSO* recipe : ToolResourceManager::Require().CraftRecipes())
    for (const ToolCraftMaterialCost& cost : recipe->materialCosts)
      if (cost.material == &item) return true;
  return false;
}

// `kept` units of the same item are already set aside.
bool IsWorthKeeping(const ItemPtr& item, int kept) {
  // `kept` is compared before the item's own units are added, so the last stack may go past the
  // limit.
  constexpr int LevelsToGrow = 3;
  const ItemData& what = *item->Data();
  if (const BuildingMaterialItemData* collectible = AsCollectible(&what)) {
    const int level = CollectionBuffService::Require().GetCollectionLevel(what.itemID);
    // HasFullParty counts as 1 or 0 here: one of a new collectible is kept once the party is full
    // and none before. Three are kept while a collected one can still rise, and none at its
    // maximum.
    return level < collectible->GetCollectibleMaxLevel() && kept < (level > 0 ? 3 : HasFullParty());
  }
  switch (what.itemType) {
    case ItemType::BuildingMaterial:
      // MissingForBuildings has the stock already taken off, so it is added back to get the full
      // need. If buildings need 8 and 10 are stored, -2 + 10 keeps 8, and two more when cages use
      // the material.
      return kept < MissingForBuildings(what) +
                        InventoryManager::Require().GetMaterialWarehouseItemCount(what) +
                        (HasFullParty() && IsCageMaterial(what) ? CageMaterialsToKeep : 0);
    case ItemType::Equipment:
      return WillBeWorn(item, LevelsToGrow);
    case ItemType::Reagent:
      return HasFullParty() && kept < ReagentMaterialsToKeep;
    case ItemType::Material:
      // Raw materials have a larger limit than the other things of this type, such as upgrade
      // stones.
      return dynamic_cast<const MaterialItemData*>(&what) ? kept < RawMaterialsToKeep : kept < StonesToKeep;
    case ItemType::Consumable:
      return IsMedicine(*item) && kept < MedicineToKeep;
    // Other types are sold, charms among them. That is why Visit lets the heroes put charms on
    // before it sells.
    default:
      return false;
  }
}

CharacterAttributePanel& OpenSheet(Session& session, const CharacterPtr& hero) {
  auto& sheet = UIManager::Require().Open<CharacterAttributePanel>(hero);
  // The sheet slides in, and its buttons are pressed only once it rests.
  session.WaitUntil([&] { return !sheet.IsSliding(); }, "the character sheet");
  return sheet;
}

}  // namespace

CharacterList HeroesByStrength() {
  CharacterList heroes = PlayerManager::Require().PlayerCharacterList();
  std::ranges::stable_sort(heroes, std::greater(), [](const CharacterPtr& hero) { return Strength(*hero); });
  return heroes;
}

void LineUp(const CharacterList& party) {
  // One row for each place in the order of health, so the party may have at most four heroes.
  constexpr int Rows[] = {2, 1, 3, 0};
  constexpr float WeakShare = 0.6f;
  PlayerManager& players = PlayerManager::Require();
  // Missing heroes join while there is room and otherwise take the place of a member who isn't
  // wanted. The loop after this one removes the unwanted who are left.
  for (const CharacterPtr& hero : party) {
    if (players.IsInActiveParty(hero) || players.TryAddToActiveParty(hero)) continue;
    for (const CharacterPtr& member : players.GetActivePartyCharacters())
      if (std::ranges::count(party, member) == 0 && players.TrySwapActivePartyMember(member, hero)) break;
  }
  for (const CharacterPtr& member : players.GetActivePartyCharacters())
    if (std::ranges::count(party, member) == 0) players.TryRemoveFromActiveParty(member);

  const auto health = [](const CharacterPtr& hero) { return hero->Stats().maxHealth.GetValue(); };
  CharacterList byHealth = party;
  std::ranges::stable_sort(byHealth, std::greater(), health);
  BattleFormationLayout formation;
  for (size_t i = 0; i < byHealth.size(); ++i) {
    // With 1000 as the best health, a hero of 550 is below 600 and gets 0 as the first coordinate,
    // one of 700 gets 1, and the healthiest gets 2.
    const bool isWeak = health(byHealth[i]) < WeakShare * health(byHealth.front());
    formation.SetPlayerPosition(byHealth[i]->CharacterId(), {i == 0 ? 2 : isWeak ? 0 : 1, Rows[i]});
  }
  players.SetSavedPlayerFormation(formation);
}

bool Camp::Visit(int64_t savings) {
  // The part of the gold that this visit mustn't touch.
  savings_ = savings;
  steppedForward_ = false;
  session_.Wait(SecondsPerVisit);
  // First, because the later steps look for things in the warehouse.
  Unpack();
  Collect();
  // Before the sale, so that what a hero would wear is worn by then.
  Outfit();
  SellTheRest();
  Spend();
  // Again, for what Spend has bought and for heroes who have just joined.
  Collect();
  Outfit();
  BrewReagents();
  CraftCages();
  // Last, so that stones go into the gear that the heroes will set out with.
  for (const CharacterPtr& hero : HeroesByStrength()) Forge(hero);
  // Dress and Build set this, so it tells whether anyone got new gear or a building rose.
  return steppedForward_;
}

// Takes the result of an attempt directly, so that refused operations cost no time.
void Camp::TakeTime(bool acted) {
  if (acted) session_.Wait(SecondsPerOperation);
}

// Storing and wearing.

void Camp::Unpack() {
  for (const ItemPtr& item : ItemsIn(Bags())) InventoryManager::Require().TryStoreInWarehouse(item);
  InventoryManager::Require().TrySellAllBagItems(true);  // what found no place
}

void Camp::Collect() {
  std::vector<ItemPtr> items = Stored(ItemType::BuildingMaterial);
  // The rarest are offered to the collection first.
  std::ranges::stable_sort(items, std::greater(), [](const ItemPtr& item) { return item->Data()->rarity; });
  std::string reason;
  for (const ItemPtr& item : items)
    if (item->Grid() && AsCollectible(item->Data()))
      TakeTime(InventoryManager::Require().TryCollectFromWarehouse(item, reason));
}

void Camp::Outfit() {
  // Before the heroes choose, so that Mount compares the vehicles as upgraded.
  UpgradeVehicles();
  for (const CharacterPtr& hero : HeroesByStrength()) {
    Dress(*hero);
    WearCharms(*hero);
    Mount(*hero);
  }
}

void Camp::Dress(CharacterRuntime& hero) {
  const auto stow = [](const ItemPtr& item) { return InventoryManager::Require().TryStoreInWarehouse(item); };
  // The list is made anew for each hero, so a piece that a stronger hero took off can go to a
  // weaker one in the same round.
  for (const ItemPtr& item : Stored(ItemType::Equipment)) {
    ItemPtr takenOff;
    if (!WouldWear(hero, item) || !TryWear(hero, item, stow, takenOff)) continue;
    steppedForward_ = true;
    TakeTime();
  }
}

// A rarer charm replaces a plainer one.
void Camp::WearCharms(CharacterRuntime& hero) {
  InventoryManager& inventory = InventoryManager::Require();
  std::string reason;
  for (const ItemPtr& item : Stored(ItemType::Charm)) {
    const CharacterCharmSlot slot = static_cast<const CharacterCharmData*>(item->Data())->targetSlot;
    const ItemPtr worn = hero.GetEquippedCharm(slot);
    // Price decides, and at equal price the worn charm stays. It has to come off before the slot
    // can take the new one.
    if (worn && (worn->Data()->price >= item->Data()->price ||
                 !CharacterCharmService::TryUnequip(inventory, hero, slot, reason)))
      continue;
    if (worn) inventory.TryStoreInWarehouse(worn);
    TakeTime(CharacterCharmService::TryEquip(inventory, item, hero, reason));
  }
}

// Finds the best vehicle by trying: the hero mounts each free one and his strength is measured.
// With 100 now and 90, 120 and 110 on trial, he ends on the third and is put back on the second.
void Camp::Mount(CharacterRuntime& hero) {
  VehicleInventoryManager& garage = VehicleInventoryManager::Require();
  std::string reason, best = hero.EquippedVehicleInstanceId();
  const std::string before = best;
  float bestStrength = Strength(hero);
  // A copy of the list, since the garage is changed during the loop.
  for (const VehiclePtr& vehicle : VehicleList(garage.OwnedVehicles())) {
    if (vehicle->IsEquipped() || !garage.TryEquipVehicle(vehicle->instanceId, &hero, reason)) continue;
    // A hero on foot takes the first vehicle he can mount, even if it adds no strength.
    if (!best.empty() && Strength(hero) <= bestStrength) continue;
    best = vehicle->instanceId;
    bestStrength = Strength(hero);
  }
  if (hero.EquippedVehicleInstanceId() != best) garage.TryEquipVehicle(best, &hero, reason);
  // The trials are free; time is taken only when he ends on another vehicle than before.
  TakeTime(best != before);
}

// Idle vehicles that are no copy of a ridden one become refined stone.
void Camp::UpgradeVehicles() {
  VehicleInventoryManager& garage = VehicleInventoryManager::Require();
  // A copy, because dismantling shrinks the garage.
  const VehicleList vehicles = garage.OwnedVehicles();
  std::string reason;
  for (const VehiclePtr& vehicle : vehicles)
    if (vehicle->IsEquipped()) TakeTime(garage.TryUpgradeVehicle(vehicle->instanceId, reason));
  // Room for two vehicles for each hero in the game, recruited or not.
  const size_t enough = 2 * PlayerManager::Require().sourcePlayerSOList.size();
  for (const VehiclePtr& idle : vehicles) {
    // A ridden vehicle matches itself, so this spares it along with its idle copies.
    const bool isCopy = std::ranges::any_of(vehicles, [&](const VehiclePtr& other) {
      return other->IsEquipped() && other->vehicleId == idle->vehicleId &&
             other->variantId == idle->variantId;
    });
    int64_t stones = 0;
    // The size is read anew each time, so dismantling stops as soon as the garage is down to the
    // limit.
    if (!isCopy && garage.OwnedVehicles().size() > enough)
      TakeTime(garage.TryDisassembleVehicle(idle->instanceId, reason, stones));
  }
}

// Crafting.

void Camp::BrewReagents() {
  const CharacterList heroes = HeroesByStrength();
  std::string reason;
  const auto drink = [&](const ItemPtr& bottle) {
    // Offers the bottle to the heroes in turn until one can drink it.
    return std::ranges::any_of(heroes, [&](const CharacterPtr& hero) {
      return CharacterReagentService::TryUseReagentFromGrid(bottle->Grid(), bottle, hero.get(), reason);
    });
  };
  for (const CharacterPtr& hero : heroes)
    for (int slot = 0; slot < std::ssize(hero->AppliedReagentItemIds()); ++slot)
      TakeTime(CharacterReagentService::TryUpgradeAppliedReagent(hero.get(), slot, reason));
  // Each recipe is tried once a visit.
  for (const ReagentCraftRecipe& recipe : ReagentCraftingService::Recipes())
    TakeTime(ReagentCraftingService::TryCraft(&recipe, reason));
  // Listed after the crafting, so fresh bottles are drunk in the same visit.
  for (const ItemPtr& item : Stored(ItemType::Reagent))
    if (item->Data()->itemSubType == ItemSubType::ReagentFinished) TakeTime(drink(item));
}

// Only the plain cages, which cost no collectibles, and not from materials that a building waits for.
void Camp::CraftCages() {
  ToolResourceManager& tools = ToolResourceManager::Require();
  std::string reason;
  for (const ToolCraftRecipeSO* recipe : tools.CraftRecipes()) {
    // What buildings need is off limits: with a surplus of 3, a cost of 2 gives -3 + 2 = -1 and is
    // fine, while a cost of 4 gives 1 and rules the recipe out.
    const bool isSpare = std::ranges::all_of(recipe->materialCosts, [](const ToolCraftMaterialCost& cost) {
      return cost.material && MissingForBuildings(*cost.material) + cost.count <= 0;
    });
    // At most one of each kind is made in a visit, until two are in stock.
    if (isSpare && tools.GetQuantity(recipe->outputTool) < CagesToKeep)
      TakeTime(tools.TryCraft(recipe, reason));
  }
}

// Selling and spending.

void Camp::SellTheRest() {
  std::vector<ItemPtr> items;
  for (const ItemType type : WarehouseTypes) std::ranges::copy(Stored(type), std::back_inserter(items));
  // Payments are taken out of the list, so they are neither sold nor promised to a second quest,
  // and they don't use up the limits below.
  for (const MapQuestDefinitionSO* quest : OpenQuests())
    for (const ItemPtr& payment : PaymentFor(*quest, items)) std::erase(items, payment);
  ItemSelection surplus;
  // Units set aside of each item. With a limit of 6 and stacks of 4, the first two stacks stay, at
  // 0 and 4, and the third is sold at 8.
  std::map<const ItemData*, int> kept;
  for (const ItemPtr& item : items)
    if (IsWorthKeeping(item, kept[item->Data()]))
      kept[item->Data()] += item->Count();
    else
      surplus.insert(item);
  InventoryManager::Require().TrySellWarehouseItems(surplus, true);
  session_.Wait(float(surplus.size()));  // a second to judge each
}

// While the player saves for a hero or his house, other things may cost only a part of the gold.
bool Camp::CanSpare(int64_t cost) const {
  // With 1000 gold and 100 saved, a party that isn't full may pay up to 300, a full one with
  // heroes left to recruit 450, and one that has them all 900.
  const int share = !HasFullParty() ? 3 : NextHero() ? 2 : 1;
  return cost * share <= Gold() - savings_;
}

void Camp::Spend() {
  constexpr int RefreshesPerVisit = 3, RefreshesAffordable = 30;
  BlackMarketManager& market = BlackMarketManager::Require();
  std::string reason;
  // After each success the inner loop starts over with Recruit, so a hero comes before a building,
  // a building before the market, and skills come last. When nothing more is possible, the offers
  // are refreshed, up to three times.
  for (int refreshes = 0;; ++refreshes) {
    const auto learn = [this](const CharacterPtr& hero) { return Learn(hero); };
    while (Recruit() || Build() || Shop() || std::ranges::any_of(HeroesByStrength(), learn)) TakeTime();
    // At a price of 10, a refresh needs 300 gold that CanSpare would release, so it doesn't eat
    // into small savings.
    if (refreshes == RefreshesPerVisit || !CanSpare(RefreshesAffordable * market.RefreshCostGold()) ||
        !market.TryRefresh(reason))
      return;
    session_.Wait(3 * SecondsPerOperation);
  }
}

bool Camp::Recruit() {
  const CharacterStatTemplateSO* hero = NextHero();
  std::string reason;
  CharacterPtr recruited;
  bool joined = false;
  // Measured against all gold above the savings, without CanSpare, because the other spending is
  // held back for this.
  return hero && hero->recruitCostGold <= Gold() - savings_ &&
         PlayerManager::Require().TryRecruit(hero, reason, recruited, joined);
}

bool Camp::Build() {
  BuildingManager& buildings = BuildingManager::Require();
  const CharacterStatTemplateSO* hero = NextHero();
  const bool heroWaits = hero && !PlayerManager::Require().HasReachedRecruitBuildingRequirement(*hero);
  std::string reason;
  for (const BuildingDefinitionSO* building : buildings.GetDefinitionsSnapshot()) {
    const BuildingLevelConfig* next = buildings.TryGetNextLevelConfig(building->buildingId);
    if (!next) continue;
    // The house that the next hero waits for may take all the gold above the savings; other
    // buildings get only the share that CanSpare allows.
    const bool isAffordable =
        heroWaits && next == NextHouse() ? next->goldCost <= Gold() - savings_ : CanSpare(next->goldCost);
    // One level at a time, so that Spend can look for a recruit again before the next one.
    if (isAffordable && buildings.TryUpgrade(building->buildingId, reason)) return steppedForward_ = true;
  }
  return false;
}

bool Camp::Learn(const CharacterPtr& hero) {
  int cost = 0, level = 0;
  // These conditions have to cover what the button needs. The result is true whatever the press
  // does, and Spend repeats as long as it is true.
  if (!hero->TryGetPrimarySkillUpgradeRequirement(cost, level) || hero->Level() < level || !CanSpare(cost))
    return false;
  CharacterAttributePanel& sheet = OpenSheet(session_, hero);
  // Matches the label of the skills tab as the game shows it. The tab has to be in front before
  // the button is pressed.
  session_.Tap("技能");
  Session::Press(sheet, "SkillUpgradeButton");
  session_.Close(sheet);
  return true;
}

bool Camp::Wants(const BlackMarketOffer& offer) const {
  constexpr float MedicineInLives = 6;  // healing in stock, as a multiple of the strongest hero's health
  const ItemData* what = BlackMarketManager::TryGetItem(offer);
  if (!what || offer.soldOut) return false;
  // Like the house itself, its materials may use all the gold above the savings.
  if (IsMissingForHouse(*what)) return offer.priceGold <= Gold() - savings_;
  if (!CanSpare(offer.priceGold)) return false;
  // Made only to judge the offer, since effects and gear are read from a runtime item.
  const ItemPtr item = BlackMarketManager::CreateRuntimeForOffer(offer, *what);
  switch (offer.category) {
    case BlackMarketCategory::BuildingMaterial:
      // The factors here multiply the share in CanSpare. Gear at 100 for a full party that still
      // lacks heroes needs 100 * 4 * 2 = 800 gold above the savings.
      return HasFullParty() && CanSpare(2 * offer.priceGold) && MissingForBuildings(*what) > 0;
    case BlackMarketCategory::Consumable:
      // With 500 health for the strongest hero, medicine is bought while the stock heals less than
      // 3000. The roster mustn't be empty.
      return EffectOf(*item, ConsumableEffectType::Heal) > 0 &&
             StockOf(ConsumableEffectType::Heal) <
                 MedicineInLives * HeroesByStrength().front()->Stats().maxHealth.GetValue();
    case BlackMarketCategory::Equipment:
      return CanSpare(4 * offer.priceGold) && WillBeWorn(item, 0);
    case BlackMarketCategory::UpgradeStone:
      // Luxuries, which wait until all heroes are recruited and are bought only while fewer than
      // three are owned.
      return !NextHero() && what->rarity >= Rarity::Epic && CanSpare(8 * offer.priceGold) &&
             InventoryManager::Require().GetItemCount(*what) < 3;
    case BlackMarketCategory::ReagentMaterial:
      return !NextHero() && CanSpare(8 * offer.priceGold) &&
             InventoryManager::Require().GetItemCount(*what) < ReagentMaterialsToKeep / 2;
  }
  return false;
}

bool Camp::Shop() {
  BlackMarketManager& market = BlackMarketManager::Require();
  market.EnsureOffers();
  std::string reason;
  // Goes through a copy, as a purchase changes the market. It ends at the first purchase, so that
  // Spend weighs heroes and buildings again before the next.
  for (const BlackMarketOfferPtr& offer : BlackMarketOffers(market.Offers())) {
    if (!Wants(*offer) || !market.TryBuy(offer, reason)) continue;
    // Worn at once, so that the next offer is compared with this piece and not with the old one.
    if (offer->category == BlackMarketCategory::Equipment)
      for (const CharacterPtr& hero : HeroesByStrength()) Dress(*hero);
    return true;
  }
  return false;
}

// Gives each worn piece with a free affix slot the best stone that fits, or an ore when its slots are full.
void Camp::Forge(const CharacterPtr& hero) {
  EquipUpgradePanel& forge = *FindPanel<EquipUpgradePanel>();
  // Ore and stones exclude each other: ore needs full slots and a piece of at least epic rarity
  // without an extra slot, while a stone needs a free slot. A stone may be at most one step rarer
  // than the piece.
  const auto fits = [&](const EquipItemRuntime& piece, const ItemData* input) {
    if (dynamic_cast<const ForgingOreData*>(input))
      return !piece.CanAddAffix() && !piece.HasForgedExtraAffixSlot() && piece.Data()->rarity >= Rarity::Epic;
    const auto* stone = dynamic_cast<const UpgradeStoneData*>(input);
    std::string reason;
    return stone && piece.CanAddAffix() && int(stone->rarity) <= int(piece.Data()->rarity) + 1 &&
           stone->CanUseOnClass(hero->Template().classId) &&
           stone->CanUseOnEquipment(piece.EquipData(), reason);
  };
  std::vector<ItemPtr> inputs = Stored(ItemType::Material);
  // By price, so the dearest stone that fits goes in first, into the first piece it suits.
  std::ranges::stable_sort(inputs, std::greater(), [](const ItemPtr& item) { return item->Data()->price; });
  // A copy of the list, so that forging can't disturb the loop.
  for (const EquipItemPtr& piece : std::vector(hero->Equipments())) {
    for (const ItemPtr& input : inputs) {
      // A used input has no grid any more and is skipped for the other pieces. The fit is checked
      // anew for each input, so one piece can take several stones and, once full, an ore that
      // comes later in the list.
      if (!input->Grid() || !fits(*piece, input->Data()) || !CanSpare(2 * forge.prices.upgradeGoldCost))
        continue;
      // Opened only when there is something to forge, so a hero without suitable stones costs no
      // time here.
      if (!Shown<CharacterAttributePanel>()) OpenSheet(session_, hero);
      if (!forge.IsOpen()) forge.Open(EquipUpgradePanelContext{.equipRuntime = piece});
      // The panel takes stones from the bag, not from the warehouse.
      InventoryManager::Require().TryStoreInBag(input);
      if (forge.TryLoadStoneFromBag(input->Data()->itemID)) Session::Press(forge, "UpgradeButton");
      TakeTime();
      if (input->Grid()) session_.Close(forge);  // refused: closing returns it to the warehouse
    }
    // The panel was opened for this piece, so the next one needs it opened anew.
    session_.Close(forge);
  }
  session_.Close(*FindPanel<CharacterAttributePanel>());
}

// Leaving.

void Camp::SetOut(const CharacterList& party, const MapProfile* map) {
  using enum ConsumableEffectType;
  InventoryManager& inventory = InventoryManager::Require();
  // The wounded are treated from the warehouse before anything is packed, which leaves the packed
  // medicine for the run. Each unit takes a second.
  session_.Wait(float(Treat(party, inventory.GetInventoryList(ItemType::Consumable))));
  // Without a map there is nobody to pay. The stock is read anew for each quest, so what is packed
  // for one isn't counted for the next.
  for (const MapQuestDefinitionSO* quest : map ? OpenQuests(map) : QuestDefinitionList())
    for (const ItemType type : WarehouseTypes)
      if (const auto payment = PaymentFor(*quest, Stored(type)); !payment.empty())
        for (const ItemPtr& item : payment) inventory.TryStoreInBag(item);

  // The endless floors give medicine but little else, so it may fill half the bag too.
  int bagCells = map ? 0 : inventory.BagInventoryData()->Width() * inventory.BagInventoryData()->Height() / 2;
  const auto packStrongest = [&](ConsumableEffectType type) {
    const std::vector<ItemPtr> stock = Stored(ItemType::Consumable);
    const auto best =
        std::ranges::max_element(stock, {}, [&](const ItemPtr& item) { return EffectOf(*item, type); });
    // The largest effect is 0 when the stock holds nothing of this kind.
    if (best == stock.end() || EffectOf(**best, type) == 0) return false;
    // On a map bagCells starts at 0, so any item makes it negative and only the medical bag is
    // filled. For the endless floors a bag of 8 by 6 gives 24 cells. Once below zero it stays
    // there, and the main bag takes no more.
    return inventory.TryStoreInPortableMedicalBag(*best) ||
           ((bagCells -= (*best)->Width() * (*best)->Height()) >= 0 && inventory.TryStoreInBag(*best));
  };
  // A round asks for five healing items, one that revives and one for mana, and rounds repeat
  // until one packs nothing. Each success takes an item out of the warehouse, so this ends.
  for (bool packed = true; packed;) {
    packed = false;
    for (const ConsumableEffectType type :
         {Heal, Heal, RecoverFromSeriousInjury, Heal, RestoreMana, Heal, Heal})
      packed |= packStrongest(type);
  }
  TakeTime();
}
