/*
 * Declares a panel built around one selected template: the view methods choose and draw it, and
 * Recruit and ExplainRefusal act on it. The tutorial uses the public methods to restrict closing
 * and to find the two buttons.
 */
#pragma once
#include <string>
#include <vector>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/ui/scroll.h"
#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"

// The recruit screen: the available characters with their prices, and details of the selected one.
class RecruitPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

  // For the tutorial.
  void SetTutorialRecruitMode(bool enabled);
  RectTransform* GetCloseButtonRect() const;
  RectTransform* GetPrimaryRecruitActionRect() const;

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  // Slides in from the top.
  Vec2 GetEnterStartPos(Vec2 openedPos, const RectTransform& rectangle) const override;
  Vec2 GetExitEndPos(Vec2 openedPos, const RectTransform& rectangle) const override;

 private:
  using Template = CharacterStatTemplateSO;
  void BuildDetail(SceneObject& content);
  void RefreshView();
  std::vector<const Template*> FindVisibleTemplates() const;
  void AddItem(const Template& person);
  void RefreshDetail();
  void Recruit();
  void ExplainRefusal();
  void ApplyTutorialState();

  // Not owned. RefreshView leaves it either null or pointing to a template in the visible list, so
  // code that uses it must handle null.
  const Template* selected_ = nullptr;
  Ref<ScrollView> list_;
  Ref<Label> emptyText_, name_, class_, description_, requirement_, cost_;
  Ref<Image> portrait_;
  Ref<Button> closeButton_, recruitButton_;
  // Opening the panel doesn't reset this; it holds until SetTutorialRecruitMode is called again.
  bool tutorialRecruitMode_ = false;
};
