/*
 * Adds the three battle panels, each under the root of its own UI layer. The popup and overlay
 * panels also get a matching layer value, while the HUD keeps its default.
 */
#include "battle/battle_hud_panel.h"
#include "battle/battle_result_panel.h"
#include "battle/battle_scene.h"
#include "battle/battle_start_prompt_panel.h"

void BuildBattlePanels(SceneObject& baseLayerRoot, SceneObject& popupLayerRoot,
                       SceneObject& overlayLayerRoot) {
  AddPanel<BattleHUDPanel>(baseLayerRoot, "BattleHUDPanel");
  AddPanel<BattleResultPanel>(popupLayerRoot, "BattleResultPanel").layer = UILayer::Popup;
  AddPanel<BattleStartPromptPanel>(overlayLayerRoot, "BattleStartPromptPanel").layer = UILayer::Overlay;
}
