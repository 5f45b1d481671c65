#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"

// The hub of the base: one button for each of its screens. Buttons of screens that the game doesn't have
// don't appear.
class MainMenuPanel : public SlideAnimatedPanel {
 public:
  // What the tutorial leaves open.
  enum class TutorialEntryMode { None = 0, TeamOnly = 1, MapsOnly = 2 };
  void SetTutorialEntryMode(TutorialEntryMode mode);

  RectTransform* GetRecruitEntryButtonRect() const;  // the team's button when there is none for recruiting
  RectTransform* GetMapsButtonRect() const;

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override { rosterChanged_ = {}; }

 private:
  void BuildTiles();
  void BuildAnnouncementButton();
  void ShowWhatComesFirst();
  Button* Find(const char* name) const;
  void ApplyTutorialEntryState();

  struct Entry {
    Ref<Button> button;
    bool wasInteractable = true;  // before the tutorial locked it
  };
  std::vector<Entry> entries_;
  Subscription rosterChanged_;
  TutorialEntryMode tutorialEntryMode_ = TutorialEntryMode::None;
};
