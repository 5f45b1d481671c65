/*
 * Checks looking up and drawing items on a small hand-made catalogue, then runs the shipped
 * content through a real inventory. The second part stores every definition, creates each one
 * repeatedly as a drop to check its random affixes, and finally fills the test inventories.
 */
#include <gtest/gtest.h>

#include "engine/core/random.h"
#include "inventory/depot.h"
#include "inventory/inventory_fillers.h"
#include "inventory/inventory_scene.h"
#include "support/content.h"

namespace {

TEST(Catalogue, FindsListedItems) {
  ItemData first = PlainItem("Ore", ItemType::Material), second = PlainItem("ORE", ItemType::Charm);
  ItemDatabaseSO database;
  ItemCatalogue catalogue;
  catalogue.itemDatabase = &database;
  // The null entry must be skipped by lookups and draws alike.
  catalogue.itemList = {nullptr, &second};
  EXPECT_EQ(catalogue.FindItemById("ore"), &second);
  database.items = {&first, &second};
  // Both ids match when case is ignored, and the database is searched before the list. Spaces are
  // not trimmed, so "ore " finds nothing.
  EXPECT_EQ(catalogue.FindItemById("ore"), &first);
  EXPECT_EQ(catalogue.FindItemById("ore "), nullptr);
  EXPECT_EQ(catalogue.FindItemById(""), nullptr);

  // Finished reagents never drop at random. That leaves no material to draw, and second as the
  // only possible result of an open draw.
  first.itemSubType = ItemSubType::ReagentFinished;
  EXPECT_FALSE(ItemCatalogue::IsRandomDropAllowed(&first, "park"));
  EXPECT_EQ(catalogue.GetRandomItem(ItemType::Material), nullptr);
  EXPECT_EQ(catalogue.GetRandomItem(), &second);
}

TEST(Catalogue, EveryShippedItemCanBeOwned) {
  EXPECT_TRUE(LoadContent().empty());
  Random::Seed(7);
  Scene scene;
  BuildInventoryManager(scene.Root());
  scene.Step();
  InventoryManager& inventory = *InventoryManager::Instance();
  int failed = 0;
  const int stored = InventoryFillers::DebugAddAllItemsToWarehouse(inventory, 0, failed);
  EXPECT_EQ(stored, int(inventory.catalogue.GetAllItemDefinitions().size()));
  EXPECT_EQ(failed, 0);

  int rolled = 0, marked = 0;
  // Affixes are rolled anew for each drop, so several rounds give the slot limit a fair chance to
  // be exceeded. The seed above keeps the result repeatable.
  for (int round = 0; round < 20; ++round)
    for (const ItemData* item : inventory.catalogue.GetAllItemDefinitions()) {
      const auto found = EquipItemRuntime::From(inventory.catalogue.CreateRuntimeForDrop(item));
      // Items that are not equipment give null here and have no affixes to check.
      if (!found) continue;
      EXPECT_LE(found->CurrentAffixCount(), found->MaxAffixCount()) << item->itemID;
      rolled += int(found->Affixes().size());
      marked += int(found->TraitAffixes().size());
      const auto plain =
          EquipItemRuntime::From(inventory.catalogue.CreateRuntimeFromDefinition(item, false, false));
      EXPECT_EQ(plain->CurrentAffixCount(), 0) << item->itemID;
    }
  EXPECT_GT(rolled, 100);
  EXPECT_GT(marked, 0);

  InventoryFillers::InitTestInventory(inventory);
  InventoryFillers::InitTestBagInventory(inventory);
  EXPECT_EQ(inventory.GetInventoryList(ItemType::Material)[2]->Items().size(), 2u);
  EXPECT_FALSE(inventory.BagInventoryData()->Items().empty());
}

}  // namespace
