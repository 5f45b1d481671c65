#pragma once
#include <string>

#include "battle/panels/battle_result_context.h"

// The texts of the result dialog.
namespace BattleResultTexts {

std::string Title(const BattleResultPanelContext& context);
// `tableShown`: the statistics table shows the experience. An extraction that beats the record is stored.
std::string Description(const BattleResultPanelContext& context, bool tableShown);
std::string Statistic(float value);  // "1.2K"

// Lowered to the next floor that is offered.
int NormalizeFloorOption(int floor, const EndlessStartFloorSelectionContext& selection);

}  // namespace BattleResultTexts
