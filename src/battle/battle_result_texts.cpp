/*
 * Each function passes its bare name, without the namespace, to Unwritten and reads none of its
 * arguments. With no return statement, each depends on that call not coming back.
 */
#include "battle/battle_result_texts.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

namespace BattleResultTexts {

std::string Title(const BattleResultPanelContext& context) { Unwritten("Title"); }
std::string Description(const BattleResultPanelContext& context, bool tableShown) {
  Unwritten("Description");
}
std::string Statistic(float value) { Unwritten("Statistic"); }
std::string AdResult(AdRewardResult result) { Unwritten("AdResult"); }
int NormalizeFloorOption(int floor, const EndlessStartFloorSelectionContext& selection) {
  Unwritten("NormalizeFloorOption");
}

}  // namespace BattleResultTexts
