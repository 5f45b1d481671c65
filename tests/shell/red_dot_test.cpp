/*
 * Checks when the red dots on the menu buttons light up and go out, by changing gold, roster or
 * counted ad views and then looking for the dot. A dot's condition is cached, so a change has to
 * come through a manager that announces it.
 */
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "persistence/save/save_manager.h"
#include "shell/red_dot_service.h"
#include "support/ad_test.h"

namespace {

using RedDots = AdTest;

TEST_F(RedDots, TheRecruitDotFollowsGoldAndRoster) {
  PlayerManager& players = PlayerManager::Require();
  const auto recruitEverybody = [&] {
    for (const CharacterStatTemplateSO* hero : players.sourcePlayerSOList) {
      std::string reason;
      CharacterPtr recruited;
      bool inParty = false;
      // Refusals are ignored: the loop recruits whoever can be had at the moment.
      players.TryRecruit(hero, reason, recruited, inParty);
    }
  };
  ResourceService& wallet = ResourceService::Require();
  wallet.Set(ResourceType::Gold, 0);
  EXPECT_TRUE(See("#RecruitButton/RedDot"));  // whoever has spent everything can still begin
  recruitEverybody();
  EXPECT_EQ(players.PlayerCharacterList().size(), 1u);
  EXPECT_FALSE(See("#RecruitButton/RedDot"));
  Gift("Gold", 100000);
  EXPECT_TRUE(See("#RecruitButton/RedDot"));

  recruitEverybody();
  // Plenty of gold is left, so the dot can only have gone out for want of anyone to recruit.
  ASSERT_GT(wallet.Get(ResourceType::Gold), 50000);
  EXPECT_FALSE(See("#RecruitButton/RedDot"));
}

TEST_F(RedDots, TheDailyDotLightsAtTheThirdAdAndAfterALoad) {
  EXPECT_FALSE(See("#RewardedAdDailyRewardButton/RedDot"));
  CountViews(3);
  SaveManager::Require().SaveCurrent();
  EXPECT_TRUE(See("#RewardedAdDailyRewardButton/RedDot"));
  Kill();
  EXPECT_TRUE(See("#RewardedAdDailyRewardButton/RedDot"));
}

TEST_F(RedDots, AConditionIsCachedUntilItsManagerAnnouncesAChange) {
  ASSERT_TRUE(See("#RecruitButton/RedDot"));
  // Emptying the list directly announces nothing, and stones do not concern this dot. Only the
  // gold brings a new evaluation.
  PlayerManager::Require().sourcePlayerSOList.clear();
  Gift("RefinedStone", 1);
  Hold(1);
  EXPECT_TRUE(See("#RecruitButton/RedDot"));
  Gift("Gold", 1);
  EXPECT_FALSE(See("#RecruitButton/RedDot"));
}

}  // namespace
