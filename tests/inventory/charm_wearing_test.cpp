/*
 * Moves charms between the inventory and a character through CharacterCharmService, once with room
 * to put them back and once without. A refusal must leave the stack or the worn charm as it was.
 */
#include <gtest/gtest.h>

#include "inventory/charm_wearing.h"
#include "inventory/depot.h"
#include "items/equipment/charm.h"

namespace {

CharacterCharmData Badge(int width = 1, int height = 1) {
  CharacterCharmData badge;
  badge.name = badge.itemID = "Badge";
  badge.width = width;
  badge.height = height;
  badge.targetSlot = CharacterCharmSlot::Star;
  return badge;
}

TEST(CharmWearing, EquipsOneUnitAndReturnsItOnUnequip) {
  Depot depot;
  depot.Own(1);
  depot.scene.Step();
  CharacterRuntime& wearer = *depot.roster.PlayerCharacterList()[0];
  const CharacterCharmData badge = Badge();
  auto stack = std::make_shared<ItemRuntime>(&badge, 3);
  stack->SetLocked(true);
  ASSERT_TRUE(depot.inventory.TryStoreInBag(stack));

  std::string reason;
  // One unit leaves the stack (3 to 2), and the worn unit keeps the stack's lock. The slot is then
  // taken, so a second try costs no unit; unequipping brings the total back to 3.
  EXPECT_TRUE(CharacterCharmService::TryEquip(depot.inventory, stack, wearer, reason)) << reason;
  EXPECT_EQ(stack->Count(), 2);
  ASSERT_TRUE(wearer.GetEquippedCharm(CharacterCharmSlot::Star));
  EXPECT_TRUE(wearer.GetEquippedCharm(CharacterCharmSlot::Star)->IsLocked());

  EXPECT_FALSE(CharacterCharmService::TryEquip(depot.inventory, stack, wearer, reason));
  EXPECT_EQ(reason, "该形状位置已有徽章，请先取下。");
  EXPECT_EQ(stack->Count(), 2);

  EXPECT_TRUE(CharacterCharmService::TryUnequip(depot.inventory, wearer, CharacterCharmSlot::Star, reason));
  EXPECT_EQ(depot.inventory.GetItemCount(badge), 3);
  EXPECT_FALSE(CharacterCharmService::TryUnequip(depot.inventory, wearer, CharacterCharmSlot::Star, reason));
  EXPECT_EQ(reason, "该形状位置没有徽章。");
}

TEST(CharmWearing, StaysEquippedWithoutFreeSpace) {
  Depot depot;
  depot.Own(1);
  depot.scene.Step();
  CharacterRuntime& wearer = *depot.roster.PlayerCharacterList()[0];
  const CharacterCharmData huge = Badge(90, 90);
  std::string reason;
  // Put on directly, without the service, because 90x90 cells would not fit the bag. For the same
  // reason it cannot come off: neither the bag nor a charm page has room.
  ASSERT_TRUE(wearer.TryEquipCharm(std::make_shared<ItemRuntime>(&huge, 1), reason)) << reason;
  EXPECT_FALSE(CharacterCharmService::TryUnequip(depot.inventory, wearer, CharacterCharmSlot::Star, reason));
  EXPECT_EQ(reason, "背包和徽章仓库没有空位。");
  EXPECT_TRUE(wearer.GetEquippedCharm(CharacterCharmSlot::Star));
}

}  // namespace
