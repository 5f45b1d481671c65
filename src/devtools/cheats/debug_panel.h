#pragma once
#include <string>
#include <vector>

#include "devtools/debug_characters.h"
#include "devtools/debug_widgets.h"

class CharacterBase;
struct MapEventDefinitionSO;
struct MapEventPoolSO;

// The cheat panel: commands that change the game's state for testing, and stat reports. Dormant until the
// scene calls EnsureCharacterStatTableUI, BindControls and SetVisible.
class DebugPanel : public Component {
 public:
  // Set by the scene.
  Ref<CharacterBase> targetCharacter;  // empty: the sheet's character, else any unit on the field
  DebugCharacters::TemplateList sourceEnemySOList;
  std::vector<const MapEventDefinitionSO*> mapEventDebugSequence;  // injected in turn
  const MapEventPoolSO* mapEventDebugPool = nullptr;               // used when the sequence is empty
  int addAllItemsExtraWarehousePages = 5;
  int debugEnemyCount = 3;  // random enemies, when sourceEnemySOList is empty
  bool uniqueRandomEnemy = true;
  int fallbackTableMaxLevel = 50;

  void EnsureCharacterStatTableUI();  // builds the controls once; the commands need them
  void BindControls();
  void SetVisible(bool visible);
  bool IsVisible() const { return Object().ActiveSelf(); }

  // Characters. A level change also grants the skill levels and the best equipment of that level.
  void OnClickApplyLevel();
  void OnClickLevelUp();  // the whole roster
  void OnClickLevelDown();
  void OnClickPlaySkillTelegraph();
  void OnClickRebuildDebugPlayers();
  void OnClickRebuildDebugEnemies();
  void OnClickActivateAllPlayerExclusiveTraits() {}

  // Items, collections and vehicles.
  void OnClickAddItem();
  void OnClickAddAllItemsToWarehouse();
  void OnClickAddAllCollectiblesToWarehouse();
  void OnClickCollectAllCollectibles();
  void OnClickClearAllCollectibles();
  void OnClickCancelCollectibleCollection();
  void OnClickAddNormalVehicle() { AddDebugVehicle("normal"); }
  void OnClickAddRadiationVehicle() { AddDebugVehicle("radiation"); }
  void OnClickAddPyroErosionVehicle() { AddDebugVehicle("pyro_erosion"); }
  void OnClickAddFrostbiteVehicle() { AddDebugVehicle("frostbite"); }
  void OnClickAddOssificationVehicle() { AddDebugVehicle("ossification"); }
  void OnClickAddWeatheringVehicle() { AddDebugVehicle("weathering"); }
  void OnClickAddAllVehicleVariants();

  // Reports.
  void OnClickPrintCharacterStatsTable();
  void OnClickPrintEnemyStatsTable();
  void OnClickPrintEnemySquads();

  // Maps.
  void OnClickCompleteAllMapQuests() {}
  void OnClickSetDailyBossChallengeLevel21();
  void RefreshMapEventDebugStatus();
  void OnClickInjectNextMapEvent();  // into the current node
  void OnClickOpenCurrentMapEvent();
  void OnClickClearCurrentMapEvent();
  void OnClickEndlessNextFloor() { AdvanceEndlessFloors(1); }
  void OnClickEndlessNextFiveFloors() { AdvanceEndlessFloors(5); }

 private:
  void OnCreate() override;
  CharacterBase* TryGetTarget() const;
  void SetTargetLevel(CharacterBase& target, int level);
  static void SyncDebugProgressionAndLoadout(CharacterRuntime& character);
  void Refresh();  // the level input and the character sheet
  void SaveAndRefresh();
  void AddDebugVehicle(const std::string& variantId);
  std::vector<const MapEventDefinitionSO*> ResolveMapEventDebugSequence() const;
  void RefuseMapEvent(const std::string& status, const std::string& warning);
  static void AdvanceEndlessFloors(int floorCount);
  void ShowProblem(const std::string& text);  // in the output and the log

  Ref<InputField> levelInput_, addItemIdInput_, cancelCollectibleCollectionItemIdInput_, characterIdInput_,
      vehicleIdInput_;
  Ref<DebugWidgets::Output> characterStatsTableText_;
  Ref<Label> mapEventDebugStatusText_;
  size_t mapEventDebugIndex_ = 0;
};

inline constexpr const char* DebugPanelLog = "DebugPanel";
