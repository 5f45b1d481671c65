/*
 * Declares the enemy card, whose fixed size the preview panel also uses for its list's height and
 * for centring; Bind relies on the parts OnCreate stores here.
 */
#pragma once
#include <string>

#include "characters/character_template.h"
#include "engine/ui/graphic.h"
#include "map/encounters/map_encounter.h"

// An enemy in the list above the formation.
class MapEnemyCardItem : public Component {
 public:
  static constexpr Vec2 Size{192, 360};

  void Bind(const MapEncounterEnemyRuntime& enemy, const CharacterStatTemplateSO* enemyTemplate);
  static std::string GetRankDisplayName(EnemyRank rank);

 private:
  void OnCreate() override;
  Ref<Image> portrait_;
  Ref<Label> rank_, level_, name_, class_;
};
