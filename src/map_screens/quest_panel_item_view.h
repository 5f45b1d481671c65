#pragma once
#include "engine/ui/graphic.h"
#include "map/quests/map_quest_views.h"

// One row of the quest log: an open quest, a finished one, or the daily boss.
class QuestPanelItemView : public Component {
 public:
  static QuestPanelItemView& Build(SceneObject& list);
  void Bind(const MapQuestListEntryViewModel& entry);
  void Hide() { Object().SetActive(false); }

 private:
  Ref<Image> sign_;
  Ref<Label> titleText_, descriptionText_, statusText_;
};
