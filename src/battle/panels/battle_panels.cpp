/*
 * Registers the three battle panels with the manager, each on its own layer: HUD on Base, result
 * on Popup, start prompt on Overlay.
 */
#include "battle/battle_scene.h"
#include "battle/panels/battle_hud_panel.h"
#include "battle/panels/battle_result_panel.h"
#include "battle/panels/battle_start_prompt_panel.h"

void BuildBattlePanels(UIManager& panels) {
  AddPanel<BattleHUDPanel>(panels, UILayer::Base);
  AddPanel<BattleResultPanel>(panels, UILayer::Popup);
  AddPanel<BattleStartPromptPanel>(panels, UILayer::Overlay);
}
