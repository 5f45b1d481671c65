#pragma once
#include <vector>

#include "battle/battle_rewards.h"
#include "battle/battle_statistics.h"
#include "engine/ui/widgets.h"

// Who did what in a battle, one side a page.
class BattleStatisticsTable : public Component {
 public:
  void Show(const BattleDamageStatistics& statistics, std::vector<BattleExpRewardInfo> expRewards);
  int RowCount() const;  // of the longer side, for the height

 private:
  void OnCreate() override;
  void RefreshVisibleStatisticsPage();
  void AddCharacterRow(const BattleCharacterDamageStatistics& character, int index);
  void AddCataclysmRow(const BattleCataclysmDamageStatistics& cataclysm, int index);

  BattleDamageStatistics statistics_;
  std::vector<BattleExpRewardInfo> expRewards_;
  BattleSide side_ = BattleSide::Player;
  Ref<SceneObject> content_;
  Ref<Button> sideToggle_;
};
