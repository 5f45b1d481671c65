/*
 * Declares the camp menu panel, whose Open and Close methods can be called by its own buttons and
 * by other code alike. The buttons are kept in one list, which serves the tutorial in two ways:
 * the lock enables or disables them, and the rect getters find the one to point at. Both depend on
 * the button names given at build time.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"

// The camp's menu: one button per screen.
class MainMenuPanel : public SlideAnimatedPanel {
 public:
  void OpenInventory();
  void OpenWarehouse() { OpenInventory(); }  // one panel shows bag and warehouse
  void OpenBuildingCollection();
  void OpenBlackMarket();
  void OpenQuest();
  void OpenTeam();
  void OpenCharacter();
  void OpenRecruit();
  void OpenVehicleInventory();
  void OpenReagentCrafting();
  void OpenToolCrafting();
  void OpenMaps();
  void OpenEndlessMode();
  void OpenRewardedAdDailyRewardPanel();
  void OpenSettings();
  void OpenAnnouncement();
  void CloseInventory();
  void CloseWarehouse() { CloseInventory(); }
  void CloseReagentCrafting();
  void CloseToolCrafting();
  void CloseCharacter();
  void EnterMapById(const std::string& mapId);
  // Loads the large pictures of the screens that the menu opens.
  static void PreloadScreens();

  // The one button that the tutorial leaves enabled.
  enum class TutorialEntryMode { None = 0, TeamOnly = 1, MapsOnly = 2, RecruitOnly = 3 };
  // May go straight from one locked mode to another; None gives every button back the state it had
  // before the first lock.
  void SetTutorialEntryMode(TutorialEntryMode mode);
  // Passing false selects None whatever the current mode is, so it lifts a TeamOnly or MapsOnly
  // lock as well.
  void SetTutorialRecruitOnlyMode(bool enabled) {
    SetTutorialEntryMode(enabled ? TutorialEntryMode::RecruitOnly : TutorialEntryMode::None);
  }

  // Null until the menu has been built, as for the two getters below.
  RectTransform* GetRecruitEntryButtonRect() const { return FindRect("RecruitButton"); }
  RectTransform* GetTeamButtonRect() const { return FindRect("TeamButton"); }
  RectTransform* GetMapsButtonRect() const { return FindRect("MapsButton"); }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  void BuildTiles();
  void AddCornerButton(const char* name, const char* text, const char* icon, float right,
                       void (MainMenuPanel::*open)());
  Button* Find(const char* name) const;
  RectTransform* FindRect(const char* name) const;
  void ApplyTutorialEntryState();

  struct Entry {
    Ref<Button> button;
    bool wasInteractable = true;  // before the tutorial locked it
  };
  std::vector<Entry> entries_;
  TutorialEntryMode tutorialEntryMode_ = TutorialEntryMode::None;
};
