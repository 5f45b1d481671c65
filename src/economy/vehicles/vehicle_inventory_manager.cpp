/*
 * Holds the list of owned vehicles and carries out adding, removing, equipping, upgrading,
 * disassembling and rerolling on it. The paid operations and disassembly first run their Can
 * method, then move the currency, and only then change the list or the vehicle, so a refused
 * transaction leaves both alone. The rider is recorded on the vehicle, while the character gets
 * its own vehicle data through SetVehicleInstance; the two must be kept in step whenever variant
 * or level changes. OnVehiclesChanged is raised after the change is complete, so listeners see the
 * final state.
 */
#include "economy/vehicles/vehicle_inventory_manager.h"

#include "basics/refusal.h"
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/core/random.h"
#include "engine/core/text.h"

namespace {

constexpr const char* NoSuchVehicle = "载具不存在。";
constexpr const char* NoVehicleDefinition = "载具配置不存在。";
constexpr const char* NoWallet = "资源服务不存在。";

// The new id isn't compared with those already owned, so uniqueness rests on Random::Identifier
// alone.
std::string GenerateInstanceId() { return "vehicle_" + Random::Identifier(); }

// `action` completes the refusal: "分解" or "移除".
bool CanDisposeOf(const VehicleRuntime* vehicle, const std::string& action, std::string& reason) {
  reason.clear();
  // Null is tested first because the later checks read the vehicle. One that is both locked and
  // equipped is reported as locked.
  if (!vehicle) return Refuse(reason, NoSuchVehicle);
  if (vehicle->isLocked) return Refuse(reason, "载具已锁定，无法" + action + "。");
  if (vehicle->IsEquipped()) return Refuse(reason, "载具已装备，无法" + action + "。");
  return true;
}

// Only asks whether the amount could be paid; nothing is spent or reserved. A missing wallet gets
// its own message, apart from the caller's `lacking` text.
bool WalletCovers(ResourceType type, int64_t amount, const char* lacking, std::string& reason) {
  const ResourceService* wallet = ResourceService::Instance();
  if (!wallet) return Refuse(reason, NoWallet);
  return wallet->CanAfford(type, amount) || Refuse(reason, lacking);
}

// The first variant of each cataclysm other than the current one.
std::vector<const VehicleVariantEntry*> RerollCandidates(const VehicleDefinitionSO& definition,
                                                         std::string_view variantId) {
  std::vector<const VehicleVariantEntry*> candidates;
  // Starting with the current cataclysm keeps it out of the result, and each accepted one is
  // added, so repeats are skipped. If the current one is A and the variants are A, B, B, C, the
  // result is the first B and C, which makes several variants of one cataclysm count as a single
  // choice.
  std::vector taken{definition.GetCataclysmType(variantId)};
  for (const VehicleVariantEntry& variant : definition.variants) {
    if (!variant.HasCataclysm() || IsBlank(variant.variantId) ||
        std::ranges::count(taken, variant.cataclysmType))
      continue;
    taken.push_back(variant.cataclysmType);
    // Points into the definition's own variant list, so the result is valid only while that list
    // is unchanged.
    candidates.push_back(&variant);
  }
  return candidates;
}

}  // namespace

// Owning.

VehiclePtr VehicleInventoryManager::GetVehicle(std::string_view instanceId) const {
  // Ids must match exactly, including case. The result shares ownership, so a vehicle stays alive
  // for the caller even after it is erased from the list.
  const auto found = std::ranges::find(ownedVehicles_, instanceId, &VehicleRuntime::instanceId);
  return found == ownedVehicles_.end() ? nullptr : *found;
}

// Null covers three cases: no vehicle, no database, and an id the database doesn't know.
const VehicleDefinitionSO* VehicleInventoryManager::TryGetDefinition(const VehicleRuntime* vehicle) const {
  return vehicle && vehicleDatabase_ ? vehicleDatabase_->GetById(vehicle->vehicleId) : nullptr;
}

VehiclePtr VehicleInventoryManager::AddVehicle(const VehicleDefinitionSO* definition,
                                               std::string_view variantId, int level) {
  // Checked before anything is built, so a refused vehicle raises no event.
  if (!definition || IsFull()) return nullptr;
  // The variant is stored as resolved, not as requested, and the VehicleRuntime constructor raises
  // a level below 1 to 1.
  const auto vehicle = std::make_shared<VehicleRuntime>(GenerateInstanceId(), definition->vehicleId,
                                                        definition->ResolveVariantId(variantId), level);
  ownedVehicles_.push_back(vehicle);
  OnVehiclesChanged.Raise();
  return vehicle;
}

VehiclePtr VehicleInventoryManager::AddVehicle(std::string_view vehicleId, std::string_view variantId,
                                               int level) {
  // Without a database or a matching id this passes a null definition, which the other overload
  // turns into a null result.
  return AddVehicle(vehicleDatabase_ ? vehicleDatabase_->GetById(vehicleId) : nullptr, variantId, level);
}

bool VehicleInventoryManager::TryRemoveVehicle(std::string_view instanceId, std::string& reason) {
  const VehiclePtr vehicle = GetVehicle(instanceId);
  if (!CanDisposeOf(vehicle.get(), "移除", reason)) return false;
  // Erases by pointer identity. `vehicle` is a separate shared pointer, not a reference into the
  // list, so it stays valid while the elements shift.
  std::erase(ownedVehicles_, vehicle);
  OnVehiclesChanged.Raise();
  return true;
}

// Riding.

bool VehicleInventoryManager::TryEquipVehicle(std::string_view instanceId, CharacterRuntime* character,
                                              std::string& reason) {
  reason.clear();
  if (!character || IsBlank(character->CharacterId())) return Refuse(reason, "角色不存在。");
  const VehiclePtr vehicle = GetVehicle(instanceId);
  if (!vehicle) return Refuse(reason, NoSuchVehicle);
  const VehicleDefinitionSO* definition = TryGetDefinition(vehicle.get());
  if (!definition) return Refuse(reason, NoVehicleDefinition);
  // A vehicle already ridden by this same character passes, which lets a repeated equip refresh
  // the character's data.
  if (vehicle->IsEquipped() && vehicle->equippedCharacterId != character->CharacterId())
    return Refuse(reason, "该载具已被其他角色装备。");
  // Frees whatever the character rode before, so that one character has one vehicle. It has to
  // come before the new rider id is written, or it would clear that as well. Null leaves the
  // character alone, since SetVehicleInstance below replaces its data, and false avoids a second
  // event for the same change.
  UnequipCharacter(character->CharacterId(), nullptr, false);
  // Variant and level are brought up to date on the vehicle first, so the character receives the
  // same values that the inventory keeps.
  vehicle->variantId = definition->ResolveVariantId(vehicle->variantId);
  vehicle->level = vehicle->ClampedLevel();
  vehicle->equippedCharacterId = character->CharacterId();
  character->SetVehicleInstance(definition, vehicle->variantId, vehicle->instanceId, vehicle->level);
  OnVehiclesChanged.Raise();
  return true;
}

// `characterId` is a copy on purpose: a caller may pass a vehicle's own equippedCharacterId, which
// the loop clears while it is still comparing.
bool VehicleInventoryManager::UnequipCharacter(std::string characterId, CharacterRuntime* character,
                                               bool notifyChanged) {
  if (IsBlank(characterId)) return false;
  bool changed = false;
  // Goes through the whole list instead of stopping at the first match, because loaded data can
  // name the same rider on several vehicles.
  for (const VehiclePtr& vehicle : ownedVehicles_) {
    if (vehicle->equippedCharacterId != characterId) continue;
    vehicle->equippedCharacterId.clear();
    changed = true;
  }
  // Happens even when no owned vehicle matched, so a character with leftover vehicle data is
  // cleared too; the result still reports only changes to the list.
  if (character) character->ClearVehicle();
  if (changed && notifyChanged) OnVehiclesChanged.Raise();
  return changed;
}

std::string VehicleInventoryManager::GetEquippedVehicleInstanceId(std::string_view characterId) const {
  const auto found = std::ranges::find(ownedVehicles_, characterId, &VehicleRuntime::equippedCharacterId);
  // The blank test matters because idle vehicles have a cleared rider id: an empty `characterId`
  // would otherwise find the first idle vehicle and return its id.
  return IsBlank(characterId) || found == ownedVehicles_.end() ? "" : (*found)->instanceId;
}

// Copies the vehicle's present variant and level to its rider. Call it after changing either one;
// it does nothing for an idle vehicle or when the rider has no runtime.
void VehicleInventoryManager::RefreshEquippedVehicleRuntime(const VehicleRuntime& vehicle) const {
  if (!vehicle.IsEquipped()) return;
  if (const CharacterPtr rider =
          PlayerManager::Require().GetRuntimeByCharacterId(vehicle.equippedCharacterId))
    rider->SetVehicleInstance(TryGetDefinition(&vehicle), vehicle.variantId, vehicle.instanceId,
                              vehicle.level);
}

// Upgrading.

VehicleList VehicleInventoryManager::FindUpgradeMaterials(const VehicleRuntime& target, int maxCount) const {
  // Dereferenced without a check, so the caller must know that the target has a definition.
  // CanUpgradeVehicle establishes this before it calls.
  const VehicleDefinitionSO& definition = *TryGetDefinition(&target);
  // Both sides are compared as resolved variants, so copies stored under different ids still match
  // if those resolve to the same one.
  const std::string variantId = definition.ResolveVariantId(target.variantId);
  VehicleList materials;
  for (const VehiclePtr& copy : ownedVehicles_) {
    // Stops at the number needed, which means the oldest matching copies are used: with three
    // available and two needed, the third is kept. A `maxCount` of 0 gives an empty list.
    if (int(materials.size()) >= maxCount) break;
    if (copy->vehicleId == target.vehicleId && copy->level <= 1 && !copy->isLocked && !copy->IsEquipped() &&
        copy->instanceId != target.instanceId && definition.ResolveVariantId(copy->variantId) == variantId)
      materials.push_back(copy);
  }
  return materials;
}

bool VehicleInventoryManager::CanUpgradeVehicle(std::string_view instanceId, std::string& reason,
                                                int64_t& refinedStoneCost, int& materialCount) const {
  reason.clear();
  // Cleared first so that refusals before the costs are worked out leave 0 in both outputs.
  refinedStoneCost = materialCount = 0;
  const VehiclePtr vehicle = GetVehicle(instanceId);
  if (!vehicle) return Refuse(reason, NoSuchVehicle);
  const VehicleDefinitionSO* definition = TryGetDefinition(vehicle.get());
  if (!definition) return Refuse(reason, NoVehicleDefinition);
  if (vehicle->level >= VehicleDefinitionSO::MaxLevel) return Refuse(reason, "载具已满级。");
  // Cost and material count are looked up by the level being reached, not the present one: a level
  // 3 vehicle asks for the figures of level 4.
  const int targetLevel = vehicle->ClampedLevel() + 1;
  refinedStoneCost = definition->GetUpgradeRefinedStoneCost(vehicle->variantId, targetLevel);
  materialCount = definition->GetUpgradeMaterialCount(targetLevel);
  if (!WalletCovers(ResourceType::RefinedStone, refinedStoneCost, "精石不足。", reason)) return false;
  // The search never returns more than `materialCount`, so an equal size means there are enough
  // copies.
  return int(FindUpgradeMaterials(*vehicle, materialCount).size()) == materialCount ||
         Refuse(reason, "同类型1级载具不足。");
}

bool VehicleInventoryManager::TryUpgradeVehicle(std::string_view instanceId, std::string& reason) {
  int64_t cost = 0;
  int materialCount = 0;
  if (!CanUpgradeVehicle(instanceId, reason, cost, materialCount)) return false;
  const VehiclePtr vehicle = GetVehicle(instanceId);
  // Collected before the payment with the same limit as in the check. The target excludes itself
  // by instance id, so it can't be consumed for its own upgrade.
  const VehicleList materials = FindUpgradeMaterials(*vehicle, materialCount);
  // The last step that can refuse. Copies are erased and the level raised only once the stone is
  // paid.
  if (!ResourceService::Require().TrySpend(ResourceType::RefinedStone, cost,
                                           "VehicleUpgrade:" + vehicle->instanceId))
    return Refuse(reason, "扣除精石失败。");
  for (const VehiclePtr& material : materials) std::erase(ownedVehicles_, material);
  vehicle->level = vehicle->ClampedLevel() + 1;
  // Must follow the level change, or a rider would be given the old level again.
  RefreshEquippedVehicleRuntime(*vehicle);
  OnVehiclesChanged.Raise();
  return true;
}

// Disassembling.

bool VehicleInventoryManager::CanDisassembleVehicle(std::string_view instanceId, std::string& reason,
                                                    int64_t& rewardAmount) const {
  // Stays 0 if the vehicle can't be disposed of or has no definition. The wallet isn't looked at
  // here, so success doesn't promise that the reward can be credited.
  rewardAmount = 0;
  const VehiclePtr vehicle = GetVehicle(instanceId);
  if (!CanDisposeOf(vehicle.get(), "分解", reason)) return false;
  const VehicleDefinitionSO* definition = TryGetDefinition(vehicle.get());
  if (!definition) return Refuse(reason, NoVehicleDefinition);
  rewardAmount = definition->GetDisassembleRefinedStoneReward(vehicle->variantId, vehicle->level);
  return true;
}

bool VehicleInventoryManager::TryDisassembleVehicle(std::string_view instanceId, std::string& reason,
                                                    int64_t& rewardAmount) {
  if (!CanDisassembleVehicle(instanceId, reason, rewardAmount)) return false;
  const VehiclePtr vehicle = GetVehicle(instanceId);
  // Uses Instance and a null check, not Require, because CanDisassembleVehicle doesn't establish
  // that a wallet exists.
  ResourceService* wallet = ResourceService::Instance();
  if (!wallet) return Refuse(reason, NoWallet);
  // The reward is credited before the vehicle is erased, so a refused credit costs the player
  // nothing. `rewardAmount` keeps the computed value in that case. No rider needs updating, as an
  // equipped vehicle was refused earlier.
  if (!wallet->Add(ResourceType::RefinedStone, rewardAmount, "VehicleDisassemble:" + vehicle->instanceId))
    return Refuse(reason, "精石增加失败。");
  std::erase(ownedVehicles_, vehicle);
  OnVehiclesChanged.Raise();
  return true;
}

// Rerolling.

bool VehicleInventoryManager::CanRerollVehicleCataclysm(std::string_view instanceId,
                                                        std::string& reason) const {
  reason.clear();
  const VehiclePtr vehicle = GetVehicle(instanceId);
  if (!vehicle) return Refuse(reason, NoSuchVehicle);
  if (vehicle->isLocked) return Refuse(reason, "载具已锁定，无法转灾厄。");
  // Being equipped is no obstacle, unlike for removal or disassembly; TryRerollVehicleCataclysm
  // passes the new variant on to the rider.
  if (vehicle->level > 1) return Refuse(reason, "只有1级载具可以转灾厄。");
  const VehicleDefinitionSO* definition = TryGetDefinition(vehicle.get());
  if (!definition) return Refuse(reason, NoVehicleDefinition);
  // Besides explaining the refusal, this guarantees that the random pick in
  // TryRerollVehicleCataclysm has at least one candidate.
  if (RerollCandidates(*definition, vehicle->variantId).empty())
    return Refuse(reason, "没有可转换的其他灾厄属性。");
  return WalletCovers(ResourceType::Gold, CataclysmRerollGoldCost, "金币不足。", reason);
}

bool VehicleInventoryManager::TryRerollVehicleCataclysm(std::string_view instanceId, std::string& reason,
                                                        CataclysmType& previousType,
                                                        CataclysmType& nextType) {
  // Both outputs are None after any refusal, including a failed payment.
  previousType = nextType = CataclysmType::None;
  if (!CanRerollVehicleCataclysm(instanceId, reason)) return false;
  const VehiclePtr vehicle = GetVehicle(instanceId);
  if (!ResourceService::Require().TrySpend(ResourceType::Gold, CataclysmRerollGoldCost,
                                           "VehicleCataclysmReroll:" + vehicle->instanceId))
    return Refuse(reason, "金币不足。");
  const VehicleDefinitionSO& definition = *TryGetDefinition(vehicle.get());
  // The candidate list is a temporary, but the entry it points to belongs to the definition, so
  // `next` remains valid after this line.
  const VehicleVariantEntry& next = *Random::Pick(RerollCandidates(definition, vehicle->variantId));
  // Has to be read before variantId is overwritten below; afterwards it would give the new
  // cataclysm.
  previousType = definition.GetCataclysmType(vehicle->variantId);
  nextType = next.cataclysmType;
  vehicle->variantId = next.variantId;
  RefreshEquippedVehicleRuntime(*vehicle);
  OnVehiclesChanged.Raise();
  return true;
}

// Saving.

VehicleInventorySaveData VehicleInventoryManager::CaptureSaveData() const {
  // Saves the clamped level without changing the vehicle itself. List order is kept, so the age
  // order survives a save and load.
  VehicleInventorySaveData data;
  for (const VehiclePtr& vehicle : ownedVehicles_)
    data.ownedVehicles.push_back({vehicle->instanceId, vehicle->vehicleId, vehicle->variantId,
                                  vehicle->ClampedLevel(), vehicle->isLocked, vehicle->equippedCharacterId});
  return data;
}

void VehicleInventoryManager::LoadFromSaveData(const VehicleInventorySaveData& saveData) {
  VehicleList vehicles;
  for (const VehicleRuntimeSaveData& saved : saveData.ownedVehicles) {
    // A record without a vehicle id is dropped, while one with a blank instance id is kept and
    // gets a new id in LoadOwnedVehicles.
    if (IsBlank(saved.vehicleId)) continue;
    vehicles.push_back(
        std::make_shared<VehicleRuntime>(saved.instanceId, saved.vehicleId, saved.variantId, saved.level));
    // The constructor takes neither the lock nor the rider, so both are set on the element just
    // added.
    vehicles.back()->isLocked = saved.isLocked;
    vehicles.back()->equippedCharacterId = saved.equippedCharacterId;
  }
  LoadOwnedVehicles(std::move(vehicles));
}

// The list comes by value, so even a copy of OwnedVehicles() survives the clear below. Riders
// named on the vehicles are kept as they are.
void VehicleInventoryManager::LoadOwnedVehicles(VehicleList vehicles) {
  ownedVehicles_.clear();
  for (VehiclePtr& vehicle : vehicles) {
    // IsFull looks at the list being rebuilt, so the limit applies to accepted vehicles: of 103
    // valid ones the first 100 stay, and null pointers use up no place.
    if (!vehicle || IsFull()) continue;
    if (IsBlank(vehicle->instanceId)) vehicle->instanceId = GenerateInstanceId();
    // Brings loaded levels into range here, since the VehicleRuntime constructor enforces only the
    // minimum of 1.
    vehicle->level = vehicle->ClampedLevel();
    ownedVehicles_.push_back(std::move(vehicle));
  }
  OnVehiclesChanged.Raise();
}
