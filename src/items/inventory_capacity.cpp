/*
 * Defines InventoryCapacity's functions for levels, sizes and page counts. Each body consists of
 * one call to Unwritten with the function's qualified name, and neither parameters nor members are
 * read, so nothing here depends on the object's state.
 */
#include "items/inventory_capacity.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int InventoryCapacity::ResolveCurrentBagLevel() const {
  // No return statement follows, here or in the other functions with a result. Control must not
  // come back from the call, since running off the end of such a function is undefined behavior.
  Unwritten("InventoryCapacity::ResolveCurrentBagLevel");
}
int InventoryCapacity::ResolveCurrentPortableMedicalBagLevel() const {
  Unwritten("InventoryCapacity::ResolveCurrentPortableMedicalBagLevel");
}
Vec2Int InventoryCapacity::GetCurrentBagSize() const { Unwritten("InventoryCapacity::GetCurrentBagSize"); }
Vec2Int InventoryCapacity::GetCurrentPortableMedicalBagSize() const {
  Unwritten("InventoryCapacity::GetCurrentPortableMedicalBagSize");
}
int InventoryCapacity::GetEffectiveWarehousePageCount(ItemType type) const {
  Unwritten("InventoryCapacity::GetEffectiveWarehousePageCount");
}
bool InventoryCapacity::IsWarehouseBuilding(std::string_view buildingId) const {
  Unwritten("InventoryCapacity::IsWarehouseBuilding");
}
void InventoryCapacity::CaptureInitialOwnedCharacterCountIfNeeded() {
  Unwritten("InventoryCapacity::CaptureInitialOwnedCharacterCountIfNeeded");
}
int InventoryCapacity::ResolveContainerLevel(int baseLevel, int maxLevel, int extraLevels) const {
  Unwritten("InventoryCapacity::ResolveContainerLevel");
}
Vec2Int InventoryCapacity::ResolveContainerSize(const std::vector<BagLevelLayout>& layouts, int level) {
  Unwritten("InventoryCapacity::ResolveContainerSize");
}
