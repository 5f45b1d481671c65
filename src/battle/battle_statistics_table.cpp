/*
 * Each method passes its qualified name to Unwritten and reads none of its arguments, so no order
 * of calls matters here. RowCount has no return statement and relies on that call not coming back.
 */
#include "battle/battle_statistics_table.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// Takes the rewards by value, so a caller either copies its list or moves it in.
void BattleStatisticsTable::Show(const BattleDamageStatistics& statistics,
                                 std::vector<BattleExpRewardInfo> expRewards) {
  Unwritten("BattleStatisticsTable::Show");
}
int BattleStatisticsTable::RowCount() const { Unwritten("BattleStatisticsTable::RowCount"); }
void BattleStatisticsTable::OnCreate() { Unwritten("BattleStatisticsTable::OnCreate"); }
void BattleStatisticsTable::RefreshVisibleStatisticsPage() {
  Unwritten("BattleStatisticsTable::RefreshVisibleStatisticsPage");
}
void BattleStatisticsTable::AddCharacterRow(const BattleCharacterDamageStatistics& character, int index) {
  Unwritten("BattleStatisticsTable::AddCharacterRow");
}
void BattleStatisticsTable::AddCataclysmRow(const BattleCataclysmDamageStatistics& cataclysm, int index) {
  Unwritten("BattleStatisticsTable::AddCataclysmRow");
}
