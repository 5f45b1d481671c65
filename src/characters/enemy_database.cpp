/*
 * Looks up enemies and compositions and builds squads from them. A composition is turned into
 * members rule by rule: each rule filters its candidates, draws by weight and may roll a vehicle.
 * GenerateSquad tries the compositions of the right size first and falls back to a plain weighted
 * draw when none works out. The shared lists stay unchanged, because each draw works on a filtered
 * copy that it may shrink.
 */
#include "characters/enemy_database.h"

#include <algorithm>

#include "characters/character_runtime.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"

using TemplateList = EnemyDatabase::TemplateList;
using MemberList = std::vector<EnemySquadMemberResult>;

// Draws by weight; negative weights count as 0. Uniform when all weights are 0.
template <class T, class Weight>
static const T* PickWeighted(const std::vector<const T*>& candidates, Weight T::*weight) {
  // The null for an empty list is also what ends the composition loop in GenerateSquad.
  if (candidates.empty()) return nullptr;
  const auto weightOf = [&](const T* candidate) { return std::max(float(candidate->*weight), 0.0f); };
  float total = 0;
  for (const T* candidate : candidates) total += weightOf(candidate);
  if (total <= 0) return Random::Pick(candidates);

  const float draw = Random::Range(0.0f, total);
  const T* picked = nullptr;
  float sum = 0;
  for (const T* candidate : candidates) {
    // Skipping these keeps a draw of exactly 0 from picking a candidate of weight 0. With weights
    // 0, 1 and 3, a draw of 0.5 picks the second and 2.5 the third.
    if (weightOf(candidate) <= 0) continue;
    picked = candidate;
    sum += weightOf(candidate);
    if (draw <= sum) break;
  }
  return picked;
}

// Takes the list by value, so callers may erase from the result without touching the database.
template <class T>
static std::vector<const T*> WithoutMissing(std::vector<const T*> list) {
  std::erase(list, nullptr);
  return list;
}

int EnemySquadComposition::GetSquadSize() const {
  int size = 0;
  // A negative count adds nothing, in line with the generator, which skips such rules.
  for (const EnemySquadRankRule& rule : rules) size += std::max(rule.count, 0);
  return size;
}

const CharacterStatTemplateSO* EnemyDatabase::GetById(std::string_view characterId) const {
  if (IsBlank(characterId)) return nullptr;
  for (const CharacterStatTemplateSO* enemy : enemies)
    if (enemy && enemy->characterID == characterId) return enemy;
  return nullptr;
}

const EnemySquadComposition* EnemyDatabase::GetCompositionById(std::string_view id) const {
  if (IsBlank(id)) return nullptr;
  // The first entry that matches by id or name wins, so an earlier name match beats a later id
  // match. Case is ignored here, unlike in GetById.
  for (const EnemySquadComposition* composition : squadCompositions)
    if (composition && (EqualsIgnoreCase(composition->compositionId, id) ||
                        EqualsIgnoreCase(composition->compositionName, id)))
      return composition;
  return nullptr;
}

const CharacterStatTemplateSO* EnemyDatabase::GetRandomTemplate() const {
  return Random::Pick(WithoutMissing(enemies));
}

CharacterPtr EnemyDatabase::CreateRuntime(const CharacterStatTemplateSO* characterTemplate, int level,
                                          bool ignoreLevelCaps) const {
  if (!characterTemplate) return nullptr;
  const CharacterPtr enemy = CharacterRuntime::Create(characterTemplate, characterTemplate->characterName);
  // Both ways raise a level below 1 to 1.
  if (ignoreLevelCaps)
    enemy->ResetToLevelIgnoringCaps(std::max(level, 1));
  else
    enemy->ResetToLevel(std::max(level, 1));
  return enemy;
}

CharacterList EnemyDatabase::CreateRandomRuntimes(int count, bool unique, int level) const {
  TemplateList pool = WithoutMissing(enemies);
  CharacterList drawn;
  // Unique draws use up the pool copy, so the result can be shorter than count. Otherwise
  // templates may repeat, and only an empty database cuts the list short.
  while (int(drawn.size()) < count && !pool.empty())
    drawn.push_back(CreateRuntime(unique ? Random::Take(pool) : Random::Pick(pool), level));
  return drawn;
}

bool EnemyDatabase::TryGenerateSquadMembersByCompositionId(std::string_view compositionId,
                                                           MemberList& members,
                                                           const TemplateList* mapEnemyPool) const {
  return TryGenerateSquadMembersByComposition(GetCompositionById(compositionId), members, mapEnemyPool);
}

bool EnemyDatabase::TryGenerateSquadMembersByComposition(const EnemySquadComposition* composition,
                                                         MemberList& members,
                                                         const TemplateList* mapEnemyPool) const {
  members.clear();
  if (!composition || composition->GetSquadSize() <= 0) return false;
  // Shared by all rules of this squad, so that a later unique rule knows what earlier ones took.
  UsedIds usedIds;
  for (const EnemySquadRankRule& rule : composition->rules) {
    if (rule.count <= 0) continue;
    TemplateList candidates = CandidatesFor(rule, mapEnemyPool, usedIds);
    // One failing rule fails the whole composition. Three unique members need three candidates,
    // while three repeatable ones need just one; members added by earlier rules stay in the
    // output.
    if (candidates.empty() || (rule.unique && int(candidates.size()) < rule.count)) return false;
    for (int i = 0; i < rule.count; ++i) {
      EnemySquadMemberResult member;
      member.characterTemplate = PickWeighted(candidates, &CharacterStatTemplateSO::enemySpawnWeight);
      if (!member.characterTemplate) return false;  // the pool listed a template twice
      TryRollVehicle(rule, member);
      members.push_back(member);
      if (!rule.unique) continue;
      // The id keeps the template out of later unique rules, the erase keeps it out of this one.
      // Picks of rules that aren't unique are not recorded, so a later unique rule may draw them
      // again.
      usedIds.insert(member.characterTemplate->characterID);
      std::erase(candidates, member.characterTemplate);
    }
  }
  return true;
}

bool EnemyDatabase::TryGenerateSquadByCompositionId(std::string_view compositionId, TemplateList& templates,
                                                    const TemplateList* mapEnemyPool) const {
  return TryGenerateSquadByComposition(GetCompositionById(compositionId), templates, mapEnemyPool);
}

bool EnemyDatabase::TryGenerateSquadByComposition(const EnemySquadComposition* composition,
                                                  TemplateList& templates,
                                                  const TemplateList* mapEnemyPool) const {
  templates.clear();
  MemberList members;
  if (!TryGenerateSquadMembersByComposition(composition, members, mapEnemyPool)) return false;
  // Reached only on success, so a failure leaves templates empty. GenerateSquad relies on that
  // when it starts its fallback. Rolled vehicles are dropped on this route.
  for (const EnemySquadMemberResult& member : members) templates.push_back(member.characterTemplate);
  return true;
}

TemplateList EnemyDatabase::GenerateSquad(int squadSize, const TemplateList* mapEnemyPool,
                                          bool preferBossComposition) const {
  if (squadSize <= 0) return {};

  auto candidates = WithoutMissing(squadCompositions);
  // Only an exact match in size will do; a smaller composition is not filled up.
  std::erase_if(candidates,
                [&](const auto* composition) { return composition->GetSquadSize() != squadSize; });
  const auto hasNoBoss = [](const EnemySquadComposition* composition) {
    return std::ranges::none_of(composition->rules, [](const EnemySquadRankRule& rule) {
      return rule.rank == EnemyRank::Boss && rule.count > 0;
    });
  };
  // The preference narrows the choice only if some candidate has a boss. Otherwise the others stay
  // in play rather than leaving nothing to try.
  if (preferBossComposition && !std::ranges::all_of(candidates, hasNoBoss))
    std::erase_if(candidates, hasNoBoss);

  TemplateList squad;
  while (const auto* composition = PickWeighted(candidates, &EnemySquadComposition::selectionWeight)) {
    // Each composition gets one try, which is what makes the loop end. Those of weight 0 come up
    // only after the ones with positive weight have failed.
    std::erase(candidates, composition);
    if (TryGenerateSquadByComposition(composition, squad, mapEnemyPool)) return squad;
  }

  // The fallback ignores ranks and rules and takes each template at most once, so a pool of 3
  // gives at most 3 members for a squad of 5.
  TemplateList pool = WithoutMissing(mapEnemyPool ? *mapEnemyPool : enemies);
  while (int(squad.size()) < squadSize && !pool.empty()) {
    squad.push_back(PickWeighted(pool, &CharacterStatTemplateSO::enemySpawnWeight));
    std::erase(pool, squad.back());
  }
  return squad;
}

TemplateList EnemyDatabase::CandidatesFor(const EnemySquadRankRule& rule, const TemplateList* mapEnemyPool,
                                          const UsedIds& usedIds) const {
  std::set<std::string, LessIgnoreCase> wantedIds;
  for (const std::string& id : rule.characterIds)
    if (!IsBlank(id)) wantedIds.insert(Trim(id));

  // Listed ids are looked up among all enemies, so a rule can bring in one that the map's pool
  // lacks. Blank entries don't count as a list.
  TemplateList candidates = WithoutMissing(wantedIds.empty() && mapEnemyPool ? *mapEnemyPool : enemies);
  std::erase_if(candidates, [&](const CharacterStatTemplateSO* enemy) {
    // The rank must match even for an enemy listed by id.
    if (enemy->enemyRank != rule.rank) return true;
    if (!wantedIds.empty() && !wantedIds.contains(enemy->characterID)) return true;
    // Enemies with a blank id can't be told apart by it, so they are not excluded as used.
    return rule.unique && !IsBlank(enemy->characterID) && usedIds.contains(enemy->characterID);
  });
  return candidates;
}

void EnemyDatabase::TryRollVehicle(const EnemySquadRankRule& rule, EnemySquadMemberResult& member) {
  const auto fittingVariants = [&](const VehicleDefinitionSO* vehicle) {
    std::vector<const VehicleVariantEntry*> fitting;
    for (const VehicleVariantEntry& variant : vehicle->variants) {
      const auto& types = rule.vehicleCataclysmTypes;
      const bool fits = types.empty() || std::ranges::find(types, variant.cataclysmType) != types.end();
      if (fits && !IsBlank(variant.variantId)) fitting.push_back(&variant);
    }
    return fitting;
  };

  auto vehicles = WithoutMissing(rule.vehicleCandidates);
  // A rule without vehicles is normal and passes silently. Candidates without a usable variant are
  // logged, and the member is still kept, just without a vehicle.
  if (vehicles.empty()) return;
  std::erase_if(vehicles, [&](const auto* vehicle) { return fittingVariants(vehicle).empty(); });
  if (vehicles.empty()) {
    Log::Warning("EnemyDatabase", "Vehicle rule has no valid vehicle variants. rank={}", NameOf(rule.rank));
    return;
  }
  member.vehicle = Random::Pick(vehicles);
  // The vehicle is drawn before its variant, so having many variants doesn't make it likelier: of
  // two vehicles with 1 and 3 variants, each comes up half the time. The filter above ensures that
  // there is a variant to pick.
  member.vehicleVariantId = Random::Pick(fittingVariants(member.vehicle))->variantId;
  const int first = VehicleDefinitionSO::ClampLevel(rule.minVehicleLevel);
  const int second = VehicleDefinitionSO::ClampLevel(rule.maxVehicleLevel);
  // The two limits may come in either order: 5 and 2 give the same range as 2 and 5.
  member.vehicleLevel = Random::Range(std::min(first, second), std::max(first, second) + 1);
}
