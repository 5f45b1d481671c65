#pragma once
#include <functional>
#include <string>

#include "engine/ui/scroll.h"
#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"
#include "map_screens/formation/map_enemy_card_item.h"
#include "map_screens/formation/map_formation_editor.h"

struct MapEnemyPreviewContext {
  Ref<MapController> mapController;
  std::string encounterId;
  std::function<void(const std::string& encounterId, const BattleFormationLayout& formation)>
      onChallengeRequested;
  std::function<void(const std::string& encounterId)> onEscapeRequested;
  bool showEscapeButton = false;
  std::string challengeButtonText = "战斗", escapeButtonText = "逃跑";
  bool showCloseButton = true;
};

// Shows an encounter's enemies and the formation before a battle. The context's callbacks start the battle
// and close the panel. Node input is blocked while it is open.
class MapEnemyPreviewPanel : public SlideAnimatedPanel {
 public:
  static MapEnemyPreviewPanel* ActivePanel();     // the scene's panel, open or not; null without one
  RectTransform* GetChallengeButtonRect() const;  // for the tutorial; null while hidden

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;

 private:
  void RebuildEnemyCards(const MapNodeEncounterRuntime* encounter);
  void RefreshButtons();
  void OnClickChallenge();
  void OnClickEscape();

  MapEnemyPreviewContext context_;
  Ref<ScrollView> cardList_;
  int enemyCount_ = 0;
  Ref<MapFormationEditor> editor_;
  Ref<Button> challengeButton_, escapeButton_, closeButton_;
};
