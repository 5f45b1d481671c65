/*
 * Each function here only passes its own name to Unwritten and ignores its parameters. The three
 * that should return a value have no return statement, so they depend on that call not returning.
 */
#include "map_screens/map_enemy_card_item.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapEnemyCardItem::Bind(const MapEncounterEnemyRuntime& enemy,
                            const CharacterStatTemplateSO* enemyTemplate) {
  Unwritten("MapEnemyCardItem::Bind");
}
std::string MapEnemyCardItem::GetRankDisplayName(EnemyRank rank) {
  Unwritten("MapEnemyCardItem::GetRankDisplayName");
}
std::string MapEnemyCardItem::GetClassDisplayName(CharacterClass characterClass) {
  Unwritten("MapEnemyCardItem::GetClassDisplayName");
}
MapEnemyCardItem& BuildMapEnemyCard(SceneObject& parent) { Unwritten("BuildMapEnemyCard"); }
