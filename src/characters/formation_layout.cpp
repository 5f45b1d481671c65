#include "characters/formation_layout.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleFormationLayout::Set(std::vector<BattleFormationEntry>& entries, std::string_view characterId,
                                Vec2Int cell) {
  Unwritten("BattleFormationLayout::Set");
}
bool BattleFormationLayout::TryGet(const std::vector<BattleFormationEntry>& entries,
                                   std::string_view characterId, Vec2Int& cell) {
  Unwritten("BattleFormationLayout::TryGet");
}
