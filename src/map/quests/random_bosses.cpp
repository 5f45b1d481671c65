/*
 * Rolls a map's random boss rules, puts the resulting encounters on their nodes, and turns a
 * victory into a cataclysm vehicle. The reward settings are copied from the rule onto the
 * encounter when it spawns, so the victory handler works from the encounter and needs no rule. The
 * prize goes into the run's claimed vehicles, the same list that trapped beasts use, rather than
 * straight to the inventory.
 */
#include "map/quests/random_bosses.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "map/encounters/cataclysm_variants.h"
#include "map/quests/map_quests.h"

namespace {

void ApplyRandomBossRewardConfig(MapNodeEncounterRuntime& encounter, const MapRandomBossEncounterRule& rule) {
  encounter.grantCataclysmVehicleReward = rule.grantCataclysmVehicleReward;
  encounter.cataclysmVehicleRewardLevel = rule.VehicleRewardLevel();
  encounter.cataclysmVehicleRewardCandidates = rule.vehicleRewardCandidates;
  // Null candidates go out here, so a list holding nothing but nulls counts as empty and the pick
  // falls back to the database.
  std::erase(encounter.cataclysmVehicleRewardCandidates, nullptr);
  encounter.cataclysmVehicleRewardTypes = rule.vehicleRewardCataclysmTypes;
  std::erase(encounter.cataclysmVehicleRewardTypes, CataclysmType::None);
}

VehicleVariantChoice PickRandomBossCataclysmVehicleReward(const MapNodeEncounterRuntime& encounter,
                                                          const VehicleDatabaseSO* database) {
  const auto& own = encounter.cataclysmVehicleRewardCandidates;
  // The encounter's own candidates win; the whole database serves only when there are none.
  // Without either, the pick gets an empty list.
  return PickCataclysmVariant(own.empty() && database ? database->vehicles : own,
                              encounter.cataclysmVehicleRewardTypes);
}

std::string BuildVehicleRewardDisplayName(const VehicleDefinitionSO& vehicle,
                                          const VehicleVariantEntry& variant) {
  const std::string name = TrimOr(vehicle.vehicleName, "载具");
  return IsBlank(variant.displayName) ? name : name + " / " + variant.displayName;
}

}  // namespace

void RandomBosses::EnsureRandomBossEncounters() {
  if (!run_.rule) return;
  for (const MapRandomBossEncounterRule& rule : run_.rule->randomBossEncounterRules) {
    if (!rule.enabled || IsBlank(rule.squadId) || !run_.graph.Contains(rule.nodeId)) continue;
    // A second call rolls again, but a boss still standing on the node with the same squad blocks
    // a duplicate. A cleared one doesn't.
    if (Random::Chance(rule.SpawnChance()) && !HasRandomBossEncounter(rule.nodeId, rule.squadId)) Spawn(rule);
  }
}

void RandomBosses::Spawn(const MapRandomBossEncounterRule& rule) {
  const EncounterPtr boss =
      encounters_.TryCreateEncounterFromComposition(rule.nodeId, rule.squadId, rule.buttonText);
  // Leaving here means that a squad without enemies is neither added nor reveals its node.
  if (!boss || boss->enemies.empty()) {
    if (settings_.verboseLog)
      Log::Warning("MapController", "Random boss squad generation failed. nodeId={}, squadId={}", rule.nodeId,
                   rule.squadId);
    return;
  }
  // The flag and the rewards are set before the encounter is added, since the duplicate check and
  // the victory handler both read them.
  boss->isRandomBossEncounter = true;
  ApplyRandomBossRewardConfig(*boss, rule);
  encounters_.Add(boss);
  if (rule.revealNodeOnSpawn) MapQuests::RevealQuestBossNode(run_, rule.nodeId);
}

bool RandomBosses::HasRandomBossEncounter(std::string_view nodeId, std::string_view squadId) const {
  return std::ranges::any_of(encounters_.GetNodeEncounters(nodeId), [squadId](const EncounterPtr& encounter) {
    return encounter->isRandomBossEncounter && !encounter->cleared && encounter->squadId == squadId;
  });
}

bool RandomBosses::HasGeneratedRandomBossEncounter(std::string_view nodeId) const {
  return std::ranges::any_of(encounters_.GetNodeEncounters(nodeId),
                             [](const EncounterPtr& encounter) { return encounter->isRandomBossEncounter; });
}

std::string RandomBosses::HandleRandomBossEncounterVictory(std::string_view encounterId) {
  const EncounterPtr& boss = encounters_.TryGetEncounter(encounterId);
  // The granted flag is what makes a repeated victory call return an empty text instead of a
  // second vehicle.
  if (!boss || !boss->isRandomBossEncounter || !boss->grantCataclysmVehicleReward ||
      boss->randomBossVehicleRewardGranted)
    return "";
  const auto [vehicle, variant] =
      PickRandomBossCataclysmVehicleReward(*boss, settings_.rewardVehicleDatabase);
  // Only the vehicle is tested, so the pick must supply a variant along with it. The granted flag
  // is still unset here, so a failed pick can be tried again.
  if (!vehicle) {
    Log::Warning("MapController", "Random boss cataclysm vehicle reward failed. encounterId={}", encounterId);
    return "";
  }
  boss->randomBossVehicleRewardGranted = true;
  const int level = boss->cataclysmVehicleRewardLevel;
  auto reward = MapBeastTrapCapturedVehicle::Of(*vehicle, *variant);
  // Of() leaves level 1 and the label for trapped beasts, so both are replaced for a boss's
  // vehicle.
  reward.level = level;
  reward.sourceLabel = "灾变载具";
  run_.claimedBeastTrapVehicles.push_back(std::move(reward));
  return fmt::format("击败首领，发现{}级灾变载具：{}，成功撤离后带回", level,
                     BuildVehicleRewardDisplayName(*vehicle, *variant));
}
