#pragma once
#include <memory>

#include "map/encounters/map_encounters.h"

// Generates the open floor of an endless run: a map of one node with one encounter.
class EndlessFloors {
 public:
  using TemplateList = EnemyDatabase::TemplateList;

  EndlessFloors(MapRun& run, const MapSettings& settings, MapEncounters& encounters)
      : run_(run), settings_(settings.endlessMode), encounters_(encounters) {}

  // Makes the floor the run's map, ready to be built. False, with nothing changed, when it can have no
  // enemies.
  bool TrySelectFloor(int floor, const MapActionRuleSO* fallbackRule);
  void BuildEndlessNodeEncounters();
  void ReleaseRuntimeEndlessMapDefinition();  // forgets the floor's run too, which points into it

  bool AreAllEndlessNodesCleared() const;
  EncounterPtr TryGetCurrentEndlessEncounter() const;  // the first that isn't cleared, or null

  TemplateList BuildEndlessEnemyPool(bool normalNode, const MapActionRuleSO* rule) const;
  TemplateList RollEndlessEnemySquad(bool isBossFloor) const;

 private:
  std::unique_ptr<MapDefinitionSO> BuildEndlessRuntimeMapDefinition(int floor) const;
  void DrawInto(TemplateList& squad, int size, TemplateList candidates) const;
  MapEncounterEnemyRuntime CreateEnemy(const CharacterStatTemplateSO& source, int nodeIndex) const;

  MapRun& run_;
  const EndlessModeSettings& settings_;
  MapEncounters& encounters_;
  std::unique_ptr<MapDefinitionSO> runtimeEndlessMapDefinition_;
};
