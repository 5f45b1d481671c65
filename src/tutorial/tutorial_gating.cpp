/*
 * Turns a tutorial step into a set of switches and writes them to the panels that the player could
 * wander off to. The step is first mapped to a plain value, then adjusted for a missing target,
 * then written out as a whole. Releasing writes the default set by the same path, so no record of
 * earlier locks is needed.
 */
#include "tutorial/tutorial_gating.h"

#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map_screens/maps_panel.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/team/recruit_panel.h"
#include "screens/team/team_panel.h"
#include "shell/main_menu_panel.h"
#include "tutorial/tutorial_settings.h"

namespace {

using MenuEntry = MainMenuPanel::TutorialEntryMode;

// The defaults lock nothing, so a step names just the gates it closes.
struct Gates {
  MenuEntry menu = MenuEntry::None;
  bool recruitOnly = false, cardOnly = false, sheetLocked = false, tutorialMapOnly = false;
};

Gates GatesOf(TutorialStepId step) {
  using enum TutorialStepId;
  switch (step) {
    case RecruitCharacter:
      return {.menu = MenuEntry::RecruitOnly, .recruitOnly = true};
    case CloseRecruitPanel:
      return {.menu = MenuEntry::RecruitOnly};
    case OpenCharacterPanel:
      return {.menu = MenuEntry::TeamOnly, .cardOnly = true};
    case OpenWeaponDesc:
    case OpenForgePanel:
    case ForgeWeapon:
    case CloseForgePanel:
    case EquipForgedWeapon:
      return {.menu = MenuEntry::TeamOnly, .cardOnly = true, .sheetLocked = true};
    case CloseCharacterPanel:
    case CloseTeamPanel:
      return {.menu = MenuEntry::TeamOnly};
    case OpenExplorePanel:
      return {.menu = MenuEntry::MapsOnly, .tutorialMapOnly = true};
    // Steps without a case of their own leave the screens open.
    default:
      return {};
  }
}

// Writes every gate, including the open ones: this is what undoes the locks of the step before. A
// new gate must be written here too, or it would stay closed after its step.
void SetGates(const Gates& gates, const TutorialSettingsSO& settings) {
  RequirePanel<MainMenuPanel>().SetTutorialEntryMode(gates.menu);
  RequirePanel<RecruitPanel>().SetTutorialRecruitMode(gates.recruitOnly);
  RequirePanel<TeamPanel>().SetTutorialRecruitMode(gates.recruitOnly);
  RequirePanel<TeamPanel>().SetTutorialCharacterCardOnlyMode(gates.cardOnly);
  RequirePanel<MapsPanel>().SetTutorialOnlyMapMode(gates.tutorialMapOnly, MapController::TutorialMapId,
                                                   settings.tutorialMapName, settings.tutorialMapDescription,
                                                   settings.tutorialMapRecommendedLevel);
  RequirePanel<CharacterAttributePanel>().SetTutorialCloseLocked(gates.sheetLocked);
}

}  // namespace

void ApplyTutorialGating(TutorialStepId step, bool hasTarget, const TutorialSettingsSO& settings) {
  Gates gates = GatesOf(step);
  // Only the sheet's lock depends on the target. ForgeWeapon without one still limits the menu and
  // the cards.
  gates.sheetLocked &= hasTarget;
  SetGates(gates, settings);
}

// The default settings merely fill the map's texts, which are passed along with that gate switched
// off.
void ReleaseTutorialGating() { SetGates({}, {}); }
