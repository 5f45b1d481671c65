/*
 * Lays out an enemy's card and fills it with data. OnCreate makes the portrait and the empty
 * labels, which Bind then writes, so a card can be bound again. Level, name and rank come from the
 * encounter's enemy, portrait and class from its template, which may be null.
 */
#include "map_screens/formation/map_enemy_card_item.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/character_names.h"
#include "engine/core/text.h"
#include "kit/kit.h"

void MapEnemyCardItem::OnCreate() {
  SceneObject& card = Object();
  card.Add<Image>(kit::FrameLook(kit::Frame::CardEnemy)).look.catchesHits = false;
  portrait_ = kit::AddPortrait(card, "Portrait", RectTransform::At(6, 52, 180, 190), {});
  RectOf(portrait_->Object()).SetPlace(RectTransform::At(0, 4, 180, 180));
  rank_ = kit::AddLabel(card, "Rank", RectTransform::At(0, 13, 192, 40), "",
                        {.size = 28, .color = kit::colors::Gold});
  // The plate sits in the lower right corner of the portrait's area: 76 + 110 = 6 + 180 and 206 +
  // 36 = 52 + 190.
  SceneObject& plate = kit::AddColor(card, "LevelPlate", RectTransform::At(76, 206, 110, 36),
                                     kit::colors::Shadow.WithAlpha(0.8f))
                           .Object();
  level_ = kit::AddLabel(plate, "Level", RectTransform::Fill(), "", {.size = 26});
  name_ = kit::AddLabel(card, "Name", RectTransform::At(4, 250, 184, 48), "", {.size = 32, .minSize = 26});
  class_ = kit::AddLabel(card, "Class", RectTransform::At(0, 300, 192, 42), "",
                         {.size = 28, .color = kit::colors::Quiet, .bold = false});
}

void MapEnemyCardItem::Bind(const MapEncounterEnemyRuntime& enemy,
                            const CharacterStatTemplateSO* enemyTemplate) {
  // Without a template the card gets an empty picture and the class None, so it can still be
  // shown.
  portrait_->SetPicture(enemyTemplate ? enemyTemplate->characterPortrait : Picture());
  name_->SetText(IsBlank(enemy.characterName) ? "未知敌人" : enemy.characterName);
  class_->SetText(ClassDisplayName(enemyTemplate ? enemyTemplate->classId : CharacterClass::None, "未知"));
  level_->SetText(fmt::format("Lv.{}", std::max(enemy.level, 1)));
  rank_->SetText(GetRankDisplayName(enemy.rank));
}

std::string MapEnemyCardItem::GetRankDisplayName(EnemyRank rank) {
  // Ranks other than Boss and Elite all read as ordinary.
  return rank == EnemyRank::Boss ? "首领" : rank == EnemyRank::Elite ? "精英" : "普通";
}
