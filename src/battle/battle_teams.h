#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/battle_placement.h"
#include "battle/battle_types.h"
#include "characters/formation_layout.h"
#include "engine/core/object.h"

class BattleManager;
class BattleUnitController;
class CharacterBase;

// Brings characters onto the field and takes their objects off it again.
class BattleTeams {
 public:
  explicit BattleTeams(BattleManager& manager) : manager_(manager) {}

  // Input of the next battle. All but the enemies is used for one preparation only.
  CharacterList enemies;
  std::optional<BattleFormationLayout> pendingPlayerFormation, pendingEnemyFormation;
  std::optional<CharacterList> pendingPlayerParty;  // selects the layout for up to eight a side
  int pendingEnemyLimit = 0;
  void SetPendingMapParty(const CharacterList* players, int enemyLimit);
  void ClearPending();

  // The party of the present battle, while there is one. BattleGrid knows its layout.
  const std::optional<CharacterList>& CurrentParty() const { return currentParty_; }
  void ResetCurrentBattlePartyOverride();

  void BuildBattleTeams();
  // Null when the pool gives no object.
  BattleUnitPtr RegisterUnit(const CharacterPtr& character, BattleSide side, Vec2Int cell,
                             bool isSummon = false, const std::string& summonOwnerId = {},
                             const BattleUnitPtr& summonOwner = nullptr);
  static bool CanRuntimeEnterBattle(const CharacterPtr& character);

  // What begins with the battle.
  void ApplyVehicleStartEffects();
  void ApplyBattleStartEnvironmentDamage();
  void ApplyBattleEnvironmentDamageToUnit(BattleUnitRuntime& unit);

  void BeginActing();
  void StopActing();
  // Returns all bodies to the pools and removes temporary objects. The unit lists stay until the next battle;
  // their characters are without a body.
  void CleanupSpawnedUnits();
  int SpawnedCount() const { return int(spawned_.size()); }

 private:
  struct SpawnedUnitRecord {
    std::string poolTag;
    Ref<SceneObject> instance;
  };
  CharacterBase* SpawnCharacterFromPool(const std::string& poolTag);
  void BuildPlayerTeam(int limit, BattlePlacement::Cells& occupied);
  void BuildEnemyTeam(int limit, BattlePlacement::Cells& occupied);
  void Deploy(const CharacterPtr& character, BattleSide side, int index, BattlePlacement::Cells& occupied);
  void SetUpBody(CharacterBase& body, bool isSummon);

  BattleManager& manager_;
  std::optional<CharacterList> currentParty_;
  std::vector<SpawnedUnitRecord> spawned_;
  std::vector<Ref<BattleUnitController>> controllers_;
};
