#pragma once
#include <vector>

#include "battle/battle_rewards.h"
#include "battle/battle_statistics.h"
#include "engine/ui/scroll.h"
#include "engine/ui/widgets.h"

// Damage, healing and experience of each character, one page per side.
class BattleStatisticsTable : public Component {
 public:
  void Show(const BattleDamageStatistics& statistics, std::vector<BattleExpRewardInfo> expRewards);
  float FullHeight() const;  // with all rows of the longer side

 private:
  void OnCreate() override;
  void RefreshVisibleStatisticsPage();

  BattleDamageStatistics statistics_;
  std::vector<BattleExpRewardInfo> expRewards_;
  BattleSide side_ = BattleSide::Player;
  Ref<ScrollView> page_;
  Ref<Button> sideToggle_;
};
