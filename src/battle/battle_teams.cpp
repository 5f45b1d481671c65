/*
 * Builds both sides of a battle, starts and stops their controllers, and gives the bodies back
 * afterwards. BuildBattleTeams clears the previous battle, settles the party and layout, and sends
 * each fighter through Deploy to RegisterUnit, which summons use as well. RegisterUnit ties a
 * pooled body to a character, a unit, the tracker and a controller. The list of spawned objects
 * remembers the pool of each, so that cleanup can return it there; the controller list serves
 * BeginActing and StopActing.
 */
#include "battle/battle_teams.h"

#include <algorithm>
#include <utility>

#include "battle/battle_manager.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/show/battle_unit_summon_spawn_view.h"
#include "battle/show/character_hud.h"
#include "battle/units/battle_unit_controller.h"
#include "battle/units/battle_unit_motion.h"
#include "battle/units/character_base.h"
#include "characters/player_manager.h"
#include "engine/core/log.h"
#include "kit/obj_pools.h"

// Choosing the characters.

void BattleTeams::SetPendingMapParty(const CharacterList* players, int enemyLimit) {
  // Keeps a copy of the list, so the caller's may change afterwards. With a party the enemy limit
  // is held within 1 to 8, so 0 becomes 1 and 12 becomes 8; null drops the party and sets the
  // limit to 0.
  pendingPlayerParty.reset();
  if (players) pendingPlayerParty = *players;
  pendingEnemyLimit = players ? std::clamp(enemyLimit, 1, 8) : 0;
}
void BattleTeams::ClearPending() {
  pendingPlayerFormation.reset();
  pendingEnemyFormation.reset();
  SetPendingMapParty(nullptr, 0);
}
// Party and layout flag are set together in BuildBattleTeams, so they are dropped together here.
void BattleTeams::ResetCurrentBattlePartyOverride() {
  currentParty_.reset();
  manager_.grid.usesEightUnitLayout = false;
}

bool BattleTeams::CanRuntimeEnterBattle(const CharacterPtr& character) {
  return character && !character->IsSeriouslyInjured();
}

void BattleTeams::BuildBattleTeams() {
  // Comes first, so that the previous battle's bodies are back in their pools before new ones are
  // taken.
  CleanupSpawnedUnits();
  manager_.units.Clear();
  const BattleSettings& settings = manager_.settings;
  const bool isMapParty = pendingPlayerParty.has_value();
  // Must be set before the teams are built, because Deploy reads it to resolve the cells.
  manager_.grid.usesEightUnitLayout = isMapParty;
  currentParty_ = pendingPlayerParty;
  // A map party takes precedence over the roster. With neither, the current party stays empty and
  // the player's side gets no units.
  if (PlayerManager* roster = PlayerManager::Instance(); roster && !isMapParty)
    currentParty_ = roster->GetActivePartyCharacters(settings.playerTeamSize);

  // Shared by both builds, the player's side first, so that the placement of the enemies is given
  // the same set of cells.
  BattlePlacement::Cells occupied;
  BuildPlayerTeam(isMapParty ? 8 : settings.playerTeamSize, occupied);
  BuildEnemyTeam(isMapParty ? pendingEnemyLimit : settings.enemyTeamSize, occupied);
}

void BattleTeams::BuildPlayerTeam(int limit, BattlePlacement::Cells& occupied) {
  int placed = 0;
  // The index counts deployed members, not places in the party: if the second of three is injured,
  // the third gets index 1. It also advances when RegisterUnit returns null.
  for (const CharacterPtr& member : currentParty_.value_or(CharacterList{})) {
    if (placed >= limit) return;
    if (CanRuntimeEnterBattle(member))
      Deploy(member, BattleSide::Player, placed++, occupied);
    else if (manager_.settings.verboseLog)
      Log::Info("BattleManager", "跳过重伤队友，不生成战斗单位 -> {}", GetCharacterDisplayName(member.get()));
  }
}

void BattleTeams::BuildEnemyTeam(int limit, BattlePlacement::Cells& occupied) {
  const BattleSettings& settings = manager_.settings;
  // Enemies are not checked for serious injury, unlike the player's party.
  const int count = std::min(limit, int(enemies.size()));
  for (int i = 0; i < count; ++i) Deploy(enemies[size_t(i)], BattleSide::Enemy, i, occupied);
  if (count > 0 || !settings.autoGenerateTestEnemiesWhenEmpty) return;

  // A count of 0 or less gives one placeholder. Otherwise the limit applies: a count of 5 with a
  // limit of 3 gives 3.
  const int placeholders =
      settings.testEnemySpawnCount <= 0 ? 1 : std::min(settings.testEnemySpawnCount, limit);
  // A null character is allowed for enemies only; RegisterUnit then makes one from the body's
  // template and level.
  for (int i = 0; i < placeholders; ++i) Deploy(nullptr, BattleSide::Enemy, i, occupied);
  if (settings.verboseLog)
    Log::Info("BattleManager", "敌方配置为空，已自动生成 {} 个测试敌人。", placeholders);
}

void BattleTeams::Deploy(const CharacterPtr& character, BattleSide side, int index,
                         BattlePlacement::Cells& occupied) {
  const auto& formation = side == BattleSide::Player ? pendingPlayerFormation : pendingEnemyFormation;
  RegisterUnit(character, side,
               manager_.placement.ResolveInitialGridPosition(side, character.get(), index,
                                                             manager_.grid.usesEightUnitLayout,
                                                             formation ? &*formation : nullptr, occupied));
}

// Objects.

BattleUnitPtr BattleTeams::RegisterUnit(const CharacterPtr& character, BattleSide side, Vec2Int cell,
                                        bool isSummon, const std::string& summonOwnerId,
                                        const BattleUnitPtr& summonOwner) {
  const bool isPlayer = side == BattleSide::Player;
  if (isPlayer && !character) return nullptr;
  // Logs each step, so that a crash on a device can be located.
  auto log = [&, id = character ? character->CharacterId() : "null"](std::string_view step,
                                                                     std::string_view detail = {}) {
    Log::Info("BattleManager", "{} {}. Id={}{}", isPlayer ? "RegisterPlayerUnit" : "RegisterEnemyUnit", step,
              id, detail);
  };

  log("spawn begin");
  const BattleSettings& settings = manager_.settings;
  // The body is recorded for cleanup inside this call. A null return leaves the unit lists, the
  // tracker and the controllers untouched.
  CharacterBase* body = SpawnCharacterFromPool(isPlayer ? settings.playerPoolTag : settings.enemyPoolTag);
  if (!body) return nullptr;
  CharacterPtr model = character;
  if (!model) model = CharacterRuntime::Create(body->characterTemplate, {}, body->level);
  log("bind begin", ", Object=" + body->Object().Name());
  // Must precede SetUpBody, which reads the template through the body's runtime.
  body->BindRuntime(model);
  log("setup begin");
  SetUpBody(*body, isSummon);
  manager_.grid.PlaceCharacterAtGrid(*body, cell);
  log("activate begin");
  body->Activate();
  log("BeginBattleSession begin");
  model->BeginBattleSession();
  log("BeginBattleSession end");

  log("runtime create begin");
  BattleUnitPtr unit = BattleUnitRuntime::Create(model, side, cell, body, isSummon, summonOwnerId);
  manager_.units.Add(unit);
  manager_.tracker.Register(*unit, summonOwner.get());
  // A pooled object may still have the controller of an earlier battle, so one is added only if it
  // is missing. Initialize then receives the new unit in either case.
  auto& controller = body->Object().FindOrAdd<BattleUnitController>();
  controller.Initialize(manager_, unit);
  controllers_.emplace_back(controller);
  log("complete");
  return unit;
}

CharacterBase* BattleTeams::SpawnCharacterFromPool(const std::string& poolTag) {
  ObjPools* pools = ObjPools::Instance();
  if (!pools) {
    Log::Warning("BattleManager", "ObjPools.Instance 不存在，无法生成战斗单位。");
    return nullptr;
  }
  SceneObject* object = pools->GetPooledObject(poolTag);
  if (!object) {
    Log::Warning("BattleManager", "对象池中没有可用对象，Tag={}", poolTag);
    return nullptr;
  }
  object->SetActive(true);
  auto* body = object->Find<CharacterBase>();
  if (!body) {
    Log::Warning("BattleManager", "池对象缺少 CharacterBase，Tag={}, Name={}", poolTag, object->Name());
    // Returned at once and not recorded, because cleanup expects a CharacterBase on each recorded
    // object.
    pools->ReturnToPool(poolTag, *object);
    return nullptr;
  }
  spawned_.push_back({poolTag, *object});
  return body;
}

// HUD, motion and spawn view are optional, and a body without one skips that step. The spawn view
// is reset for ordinary units too, since the pooled body may have served a summon before.
void BattleTeams::SetUpBody(CharacterBase& body, bool isSummon) {
  if (CharacterHudBinder* hud = body.Hud()) hud->Initialize(body);
  if (BattleUnitMotion* motion = body.Motion()) {
    motion->ApplyMoveMotionConfig(body.Runtime()->Template());
    motion->SetEnabled(manager_.EnableBattleMotion());
  }
  if (BattleUnitSummonSpawnView* spawnView = body.SpawnView()) {
    spawnView->ResetVisual();
    spawnView->SetEnabled(isSummon);
  }
}

// A pooled object is inactive, which ends all routines of its components.
void BattleTeams::CleanupSpawnedUnits() {
  manager_.tracker.UnsubscribeAll();
  controllers_.clear();
  // The list is emptied before the loop starts, so SpawnedCount is already 0 meanwhile and a
  // second cleanup finds nothing to return twice. Objects that no longer exist are skipped.
  for (const auto& [poolTag, instance] : std::exchange(spawned_, {})) {
    if (!instance) continue;
    instance->Get<CharacterBase>().ReleaseRuntime();
    if (ObjPools* pools = ObjPools::Instance())
      pools->ReturnToPool(poolTag, *instance);
    else
      instance->Destroy();
  }
  BattleTemporaryObjectRegistry::CleanupAll();
}

// The battle's start and end. A hit can add units, so the lists may grow meanwhile.

void BattleTeams::ApplyVehicleStartEffects() {
  for (BattleSide side : {BattleSide::Player, BattleSide::Enemy})
    for (const BattleUnitPtr& unit : BattleUnitList(manager_.units.Of(side)))
      unit->character->ApplyVehicleBattleStartCataclysmStacks();
}

void BattleTeams::ApplyBattleStartEnvironmentDamage() {
  // Units that enter during the loop are not in the copy. BattleSummons::Enter applies the damage
  // to them itself, so they do not take it twice.
  for (const BattleUnitPtr& unit : BattleUnitList(manager_.units.player))
    ApplyBattleEnvironmentDamageToUnit(*unit);
}

void BattleTeams::ApplyBattleEnvironmentDamageToUnit(BattleUnitRuntime& unit) {
  const BattleStartDamage& hazard = manager_.startDamage;
  if (unit.side != BattleSide::Player || !unit.IsAlive() || (unit.isSummon && !hazard.hitsSummons)) return;
  // The percentage is a fraction: 200 maximum health at 0.1 gives 20 damage. The test below also
  // stops a result that is not a number.
  const float amount = unit.character->Stats().maxHealth.GetValue() * hazard.maxHealthPercent;
  if (!(amount > 0)) return;
  // Only the resistance that matches the hazard's type is ignored. A physical hazard with
  // ignoresResistance passes 1 for physical and 0 for magical.
  auto ignored = [&](DamageType type) {
    return hazard.ignoresResistance && hazard.type == type ? 1.0f : 0.0f;
  };
  // The source id joins the prefix and the map's name for the hazard, so "Fog" becomes
  // "MapHazard:Fog".
  unit.character->ReceiveDamage({.baseDamage = amount,
                                 .type = hazard.type,
                                 .critMultiplier = 1,
                                 .ignoreDodgeRatePercent = hazard.ignoresDodge ? 1.0f : 0.0f,
                                 .ignorePhysicalResistPercent = ignored(DamageType::Physical),
                                 .ignoreMagicalResistPercent = ignored(DamageType::Magical),
                                 .sourceKind = DamageSourceKind::Environment,
                                 .sourceId = BattleSource::MapHazardPrefix + hazard.sourceName});
}

void BattleTeams::BeginActing() {
  // The count is fixed at the start, so controllers added by the first actions are not started
  // here; Enter starts those when the battle is running. Access is by index because the list may
  // move in memory as it grows.
  for (size_t i = 0, count = controllers_.size(); i < count; ++i)
    if (controllers_[i]) controllers_[i]->BeginBattle();
}
void BattleTeams::StopActing() {
  // Here the size is read anew on each pass, so controllers added during the loop are stopped as
  // well.
  for (size_t i = 0; i < controllers_.size(); ++i)
    if (controllers_[i]) controllers_[i]->StopBattle();
}
