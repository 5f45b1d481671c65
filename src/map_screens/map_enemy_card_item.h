/*
 * Declares the card component for one enemy, filled by Bind from the encounter's data and a stat
 * template. The two name lookups are static, so they need no card.
 */
#pragma once
#include <string>

#include "characters/character_template.h"
#include "engine/ui/widgets.h"
#include "map/map_encounter.h"

// An enemy in the list above the formation.
class MapEnemyCardItem : public Component {
 public:
  void Bind(const MapEncounterEnemyRuntime& enemy, const CharacterStatTemplateSO* enemyTemplate);
  static std::string GetRankDisplayName(EnemyRank rank);
  static std::string GetClassDisplayName(CharacterClass characterClass);
};
MapEnemyCardItem& BuildMapEnemyCard(SceneObject& parent);
