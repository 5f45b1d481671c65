/*
 * Builds small inventory set-ups for tests: plain items, a scene with wallet, roster and
 * inventory, and a recorder of change events. The caller steps the scene for the first frame, so
 * settings can be changed before it.
 */
#pragma once
#include <deque>

#include "basics/resources.h"
#include "characters/people.h"
#include "characters/player_manager.h"
#include "engine/core/scene.h"
#include "inventory/inventory_manager.h"
#include "items/collection_bonuses.h"

inline ItemData PlainItem(const std::string& id, ItemType type, int width = 1, int height = 1) {
  ItemData item;
  item.name = item.itemID = id;
  item.itemType = type;
  item.width = width;
  item.height = height;
  return item;
}

// An inventory with a wallet and a roster, before its first frame.
struct Depot {
  // Replaces the whole roster; the ids start again at P_0.
  void Own(int people) {
    CharacterList characters;
    for (int i = 0; i < people; ++i) {
      templates.push_back(PlainPerson("P_" + std::to_string(i)));
      characters.push_back(CharacterRuntime::Create(&templates.back()));
    }
    roster.LoadOwnedCharactersFromSave(characters, 4, {});
  }

  // Characters are created from the address of their template. A deque keeps those addresses valid
  // as Own() appends more, which a vector would not.
  std::deque<CharacterStatTemplateSO> templates;
  Scene scene;
  ResourceService& purse = scene.Root().AddChild("Purse").Add<ResourceService>();
  PlayerManager& roster = scene.Root().AddChild("Roster").Add<PlayerManager>();
  InventoryManager& inventory = scene.Root().AddChild("Inventory").Add<InventoryManager>();
};

// Records an inventory's events in order: b(ag), m(edical bag), w(arehouse).
struct InventoryNews {
  explicit InventoryNews(InventoryManager& inventory)
      : bag(inventory.OnBagChanged.Subscribe([this] { heard += 'b'; })),
        medicalBag(inventory.OnPortableMedicalBagChanged.Subscribe([this] { heard += 'm'; })),
        warehouse(inventory.OnWarehouseChanged.Subscribe([this] { heard += 'w'; })) {}
  std::string Take() { return std::exchange(heard, {}); }

  // Declared before the subscriptions, so it outlives the handlers that write to it.
  std::string heard;
  Subscription bag, medicalBag, warehouse;
};
