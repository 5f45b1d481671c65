/*
 * Tracks the objects that must not outlive a battle, so that CleanupAll can destroy them or return
 * them to their pools. Configure lists an object's handle, and OnDisable takes it off again, so an
 * object that ends early drops out by itself.
 */
#include "battle/show/battle_temporary_objects.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "battle/show/battle_show.h"
#include "kit/obj_pools.h"

// Few enough for a linear search. Objects destroyed elsewhere read as missing.
static std::vector<Ref<BattleTemporaryObjectHandle>> active;

void BattleTemporaryObjectRegistry::TrackDestroyOnBattleEnd(SceneObject* target) {
  BattleTemporaryObjectHandle::Configure(target, BattleTemporaryObjectHandle::CleanupMode::Destroy, {});
}
void BattleTemporaryObjectRegistry::TrackPoolReturnOnBattleEnd(SceneObject* target,
                                                               const std::string& poolTag) {
  BattleTemporaryObjectHandle::Configure(target, BattleTemporaryObjectHandle::CleanupMode::ReturnToPool,
                                         poolTag);
}

// Removing one may end others, or track new ones.
void BattleTemporaryObjectRegistry::CleanupAll() {
  // The list is emptied before the walk, so the erasing in OnDisable cannot disturb the loop.
  // Objects tracked meanwhile enter the new list and stay.
  for (const auto& handle : std::exchange(active, {}))
    if (handle) handle->CleanupImmediately();
}

int BattleTemporaryObjectRegistry::Count() {
  return int(std::ranges::count_if(active, [](const auto& handle) { return bool(handle); }));
}

SceneObject& AddTemporaryBattleObject(std::string name, Vec2 place) {
  SceneObject& object = CurrentRoot()->AddChild(std::move(name), place);
  BattleTemporaryObjectRegistry::TrackDestroyOnBattleEnd(&object);
  return object;
}

SceneObject* TakePooledBattleEffect(const std::string& poolTag, Vec2 place) {
  ObjPools* pools = ObjPools::Instance();
  SceneObject* effect = pools && BattleShow::Watched() ? pools->GetPooledObject(poolTag) : nullptr;
  if (!effect) return nullptr;
  BattleTemporaryObjectRegistry::TrackPoolReturnOnBattleEnd(effect, poolTag);
  // Placed before it is activated, so whatever runs on activation finds it at its new place.
  effect->SetWorldPosition(place);
  effect->SetActive(true);
  return effect;
}

void BattleTemporaryObjectHandle::Configure(SceneObject* target, CleanupMode mode,
                                            const std::string& poolTag) {
  if (!target) return;
  // An object has one handle, so configuring it again replaces mode and tag. Its old entry is
  // erased first to keep it listed once, along with entries whose objects are gone.
  auto& handle = target->FindOrAdd<BattleTemporaryObjectHandle>();
  handle.mode_ = mode;
  handle.poolTag_ = poolTag;
  std::erase_if(active, [&](const auto& other) { return !other || other == &handle; });
  active.emplace_back(handle);
}

void BattleTemporaryObjectHandle::CleanupImmediately() {
  // Leaves the list at once, whenever the disabling itself happens; a later second call finds
  // nothing to erase.
  OnDisable();
  if (mode_ == CleanupMode::Destroy)
    Object().Destroy();
  else
    ObjPools::Release(poolTag_, Object());
}

void BattleTemporaryObjectHandle::OnDisable() {
  std::erase_if(active, [this](const auto& handle) { return handle == this; });
}
