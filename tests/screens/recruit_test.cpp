/*
 * Recruits characters through the panel in a small scene with the real definitions, and checks the
 * list, the button texts, the gold and the messages. The fixture builds the resource, character
 * and economy managers before the panels that read them, then opens the recruit panel with exact
 * money. The tests change gold, buildings, party size or tutorial step from outside and expect the
 * open panel to follow.
 */
#include <gtest/gtest.h>

#include "basics/tutorial_guide.h"
#include "characters/characters_scene.h"
#include "economy/building_manager.h"
#include "economy/economy_scene.h"
#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "screens/team/recruit_panel.h"
#include "support/screen_test.h"

namespace {

// The shipped characters and buildings, with the gold for the first two.
struct Recruiting : ScreenTest {
  Recruiting() {
    scene.Load([this](SceneObject&) {
      root.AddChild("ResourceService").Add<ResourceService>();
      BuildCharacterManagers(root);
      BuildEconomyManagers(root);
      AddPanel<NotificationPanel>(panels, UILayer::Overlay);
      panel = AddPanel<RecruitPanel>(panels, UILayer::Base);
    });
    // Exactly the price of both, so that one charge too many would leave the second recruit
    // unaffordable and a missing one would leave gold over.
    purse().Set(ResourceType::Gold, CostOf("P_005") + CostOf("P_001"));
    panel->Open();
    Hold(0.5f);
  }
  static int CostOf(std::string_view id) {
    return Definitions::Find<CharacterStatTemplateSO>(id)->recruitCostGold;
  }
  ResourceService& purse() { return ResourceService::Require(); }
  // Works for a row, named after its character, and for the plate of the chosen character, since
  // both contain a button of the same name.
  Button& ButtonOf(const std::string& item) {
    return scene.FindObject(item)->FindDescendant("RecruitButton")->Get<Button>();
  }
  std::string Offer(const std::string& item) {
    return ButtonOf(item).Object().FindDescendant("Text")->Get<Label>().Text();
  }
  // "赤狼 白芷"
  std::string Listed() {
    // Names are taken in the order of the rows, so comparisons cover the sorting as well as the
    // selection.
    std::vector<std::string> names;
    for (SceneObject* item : panel->Object().FindDescendant("List")->Child(0).Children())
      names.push_back(item->FindChild("Name")->Get<Label>().Text());
    return Join(names, " ");
  }

  Ref<RecruitPanel> panel;
};

TEST_F(Recruiting, ChargesOnceAndReportsPartyOrReserve) {
  EXPECT_EQ(Listed(), "赤狼 白芷");
  Tap("#RecruitPanelItem_P_005/RecruitButton");
  EXPECT_EQ(purse().Get(ResourceType::Gold), CostOf("P_001"));
  EXPECT_TRUE(See("赤狼招募成功，已自动加入出战阵容。"));
  EXPECT_EQ(Listed(), "白芷");

  // The first recruit fills a party of one, which sends the next to the reserve. The plate has
  // moved on to the remaining candidate by itself.
  PlayerManager::Instance()->SetActivePartySize(1);
  Tap("#Plate/RecruitButton");
  EXPECT_EQ(purse().Get(ResourceType::Gold), 0);
  EXPECT_TRUE(See("白芷招募成功，已加入后备队伍。"));
  EXPECT_TRUE(See("当前没有可见的可招募角色。"));
  EXPECT_EQ(Offer("Plate"), "不可招募");
  EXPECT_FALSE(ButtonOf("Plate").Interactable());
  // The button is disabled, so the event of a refused click is raised directly to get its
  // explanation.
  ButtonOf("Plate").OnRefusedClick.Raise();
  Frame();
  EXPECT_TRUE(See("升级住所后，会有新的队员可以招募。"));
}

TEST_F(Recruiting, FollowsBuildingsAndGold) {
  std::string reason;
  // The new level of the building brings two more candidates into the open list.
  ASSERT_TRUE(BuildingManager::Instance()->TryUpgradeByAd("B_001", reason)) << reason;
  EXPECT_EQ(Listed(), "赤狼 白芷 铁山 灰鸦");
  EXPECT_EQ(Offer("RecruitPanelItem_P_004"), "金币不足。");

  Tap("#RecruitPanelItem_P_005/RecruitButton");
  // One gold short is the nearest amount that must be refused.
  purse().Set(ResourceType::Gold, CostOf("P_001") - 1);
  EXPECT_EQ(Offer("Plate"), "金币不足。");
  EXPECT_FALSE(ButtonOf("Plate").Interactable());
}

TEST_F(Recruiting, FollowsTutorialRestrictions) {
  struct Guide : ITutorialGuide {
    // The guide offers itself as the current one when constructed, so it has to exist before the
    // panel is opened for the tutorial.
    Guide() { Provide(); }
    TutorialStepId CurrentStep() const override { return step; }
    bool IsTutorialPresentationVisible() const override { return true; }
    bool IsRecruitCharacterStepActive() const override { return step == TutorialStepId::RecruitCharacter; }
    // During the recruit step one character is let through; in any other step nobody is, which
    // empties the list.
    bool CanShowRecruitTemplate(const CharacterStatTemplateSO& person) const override {
      return IsRecruitCharacterStepActive() && person.characterID == "P_005";
    }
    bool IsItemNeeded(std::string_view) const override { return false; }
    TutorialStepId step = TutorialStepId::RecruitCharacter;
  } guide;
  const auto canClose = [&] { return panel->GetCloseButtonRect()->Get<Button>().Interactable(); };
  // The mode is set before opening, and it keeps the close button disabled until a recruit has
  // been made.
  panel->SetTutorialRecruitMode(true);
  panel->Open();
  EXPECT_EQ(Listed(), "赤狼");
  EXPECT_FALSE(canClose());
  // The step advances before the tap, so the list rebuilt after the recruit already finds nobody
  // to show. 白芷 is still available, but hidden by the guide, hence the message about closing the
  // panel.
  guide.step = TutorialStepId::CloseRecruitPanel;
  Tap("#Plate/RecruitButton");
  panel->SetTutorialRecruitMode(false);
  EXPECT_EQ(TextOf("#EmptyText"), "招募已完成，请关闭面板继续教程。");
  EXPECT_TRUE(canClose());
  ButtonOf("Plate").OnRefusedClick.Raise();
  Frame();
  EXPECT_FALSE(See("升级住所后，会有新的队员可以招募。")) << "the tutorial hides one that needs no building";
}

}  // namespace
