/*
 * Building, opening, closing and resetting the panel each consist of one call that passes the
 * method's qualified name to Unwritten; OnOpen doesn't read its context.
 */
#include "battle/battle_start_prompt_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleStartPromptPanel::OnBuild() { Unwritten("BattleStartPromptPanel::OnBuild"); }
void BattleStartPromptPanel::OnOpen(const std::any& context) { Unwritten("BattleStartPromptPanel::OnOpen"); }
void BattleStartPromptPanel::OnClose() { Unwritten("BattleStartPromptPanel::OnClose"); }
void BattleStartPromptPanel::ResetVisualState() { Unwritten("BattleStartPromptPanel::ResetVisualState"); }
