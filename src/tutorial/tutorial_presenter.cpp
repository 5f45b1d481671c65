/*
 * Works out from the open screens what a tutorial step should show now. Present first looks for a
 * screen that must be closed, then lets the step choose a helper, whose cue holds a control to
 * point at or a step to move to, or is empty. Candidates are listed from the deepest screen
 * outwards, so the hint follows the player in and back out. No step is changed here: moving on is
 * left to the caller. The one effect on the screens is that the character sheet may be switched to
 * its main bag.
 */
#include "tutorial/tutorial_presenter.h"

#include <initializer_list>
#include <utility>

#include "engine/core/text.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "map_screens/map_desc_panel.h"
#include "map_screens/maps_panel.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/character/equip_slot.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "screens/inventory/item.h"
#include "screens/item_popup/item_desc_panel.h"
#include "screens/team/recruit_panel.h"
#include "screens/team/team_panel.h"
#include "screens/vehicles/vehicle_inventory_panel.h"
#include "shell/main_menu_panel.h"
#include "tutorial/tutorial_items.h"
#include "tutorial/tutorial_map_content.h"
#include "tutorial/tutorial_settings.h"

namespace {

TutorialCue GoTo(TutorialStepId step) { return {.nextStep = step}; }

// The first cue whose control is active; those of closed panels are not.
TutorialCue FirstShown(std::initializer_list<TutorialCue> cues) {
  // Order is priority. A null target is skipped, so callers can pass one for a candidate that
  // doesn't apply.
  for (const TutorialCue& cue : cues)
    if (cue.target && cue.target->Object().ActiveInTree()) return cue;
  // Neither a target nor a next step: nothing can be pointed at yet, and the step stays.
  return {};
}

// The close button is active only while its panel shows, so its absence means the step is done. A
// panel that was closed early is thus passed over without a hint.
template <class Panel>
TutorialCue CloseThenGoTo(const std::string& tip, TutorialStepId next) {
  const TutorialCue cue = FirstShown({{RequirePanel<Panel>().GetCloseButtonRect(), tip}});
  return cue.target ? cue : GoTo(next);
}

}  // namespace

TutorialPresenter::TutorialPresenter(const TutorialSettingsSO& settings, std::string focusCharacterId)
    : settings_(settings), focusCharacterId_(std::move(focusCharacterId)) {}

CharacterAttributePanel* TutorialPresenter::FocusSheet() const {
  auto& sheet = RequirePanel<CharacterAttributePanel>();
  // A sheet without a character counts as not showing the focus, which also lets callers use
  // Character() on the result.
  const bool showsFocus = sheet.Character() && sheet.Character()->CharacterId() == focusCharacterId_;
  return sheet.IsOpen() && showsFocus ? &sheet : nullptr;
}

std::optional<TutorialCue> TutorialPresenter::Present(TutorialStepId step) const {
  using enum TutorialStepId;
  // Comes before the step's own cue, since a covering screen would hide the control that cue
  // points at. Only a target counts here; an empty cue falls through to the switch.
  if (const TutorialCue back = PresentWayBack(step); back.target) return back;
  switch (step) {
    case RecruitCharacter:
      return PresentRecruit();
    case CloseRecruitPanel:
      return CloseThenGoTo<RecruitPanel>(settings_.closeRecruitTipText, OpenCharacterPanel);
    case OpenCharacterPanel:
      return FocusSheet() ? GoTo(OpenWeaponDesc) : PresentWayToSheet();
    case OpenWeaponDesc:
    case OpenForgePanel:
    case ForgeWeapon:
    case CloseForgePanel:
    case EquipForgedWeapon:
      // These steps need the focus character's sheet. If it is closed or shows someone else, the
      // hint leads back to it and the step is kept.
      return FocusSheet() ? PresentOnSheet(step, *FocusSheet()) : PresentWayToSheet();
    case CloseCharacterPanel:
      return CloseThenGoTo<CharacterAttributePanel>(settings_.closeCharacterPanelTipText, CloseTeamPanel);
    case CloseTeamPanel:
      return CloseThenGoTo<TeamPanel>(settings_.closeTeamPanelTipText, OpenExplorePanel);
    case OpenExplorePanel:
      return EnteredTutorialMap() ? GoTo(TutorialMapFreeExplore) : PresentWayToMap();
    default:
      // Differs from an empty cue, which belongs to a guided step that has nothing to show at the
      // moment.
      return std::nullopt;
  }
}

// The screens that the gating leaves reachable and that cover the step's control.
TutorialCue TutorialPresenter::PresentWayBack(TutorialStepId step) const {
  // The recruit panel is in the way only when the team panel is to be closed. In RecruitCharacter
  // it is the screen to use, and CloseRecruitPanel points at its close button itself.
  const bool coversTeam = step == TutorialStepId::CloseTeamPanel;
  return FirstShown(
      {{RequirePanel<VehicleInventoryPanel>().GetCloseButtonRect(), settings_.closeVehiclePanelTipText},
       {coversTeam ? RequirePanel<RecruitPanel>().GetCloseButtonRect() : nullptr,
        settings_.closeRecruitTipText}});
}

TutorialCue TutorialPresenter::PresentRecruit() const {
  const std::string& teamTip = settings_.teamRecruitMenuTipText;
  // With the recruit panel open its own button wins, then the team panel's, then the main menu's.
  // Only the last brings the background text.
  return FirstShown(
      {{RequirePanel<RecruitPanel>().GetPrimaryRecruitActionRect(), settings_.recruitPanelTipText},
       {RequirePanel<TeamPanel>().GetRecruitButtonRect(),
        IsBlank(teamTip) ? settings_.recruitMenuTipText : teamTip},
       {RequirePanel<MainMenuPanel>().GetRecruitEntryButtonRect(), settings_.recruitMenuTipText,
        settings_.recruitStepBackgroundInfoText}});
}

TutorialCue TutorialPresenter::PresentWayToSheet() const {
  return FirstShown(
      {{RequirePanel<TeamPanel>().GetHeroCardRect(focusCharacterId_), settings_.openCharacterCardTipText},
       {RequirePanel<MainMenuPanel>().GetTeamButtonRect(), settings_.openCharacterMenuTipText}});
}

TutorialCue TutorialPresenter::PresentOnSheet(TutorialStepId step, CharacterAttributePanel& sheet) const {
  using enum TutorialStepId;
  // Tested before the forge checks below, which would otherwise send this step back to itself.
  if (step == CloseForgePanel)
    return CloseThenGoTo<EquipUpgradePanel>(settings_.closeForgePanelTipText, EquipForgedWeapon);
  if (step != EquipForgedWeapon) return PresentForging(step, sheet);
  // A forge opened again while equipping returns the tutorial to the closing step, which leads
  // here again once the forge is shut.
  if (EquipUpgradePanel::ActivePanel()) return GoTo(CloseForgePanel);
  // Judged by what is worn, not by how it got there, so a weapon equipped ahead of time completes
  // the step at once.
  if (TutorialItems::IsWornBy(*sheet.Character(), settings_.tutorialWeaponItemId))
    return GoTo(CloseCharacterPanel);
  return PointAtWeapon(sheet, settings_.equipWeaponTipText);
}

// Weapon, popup, forge: the furthest that is open decides, so going back brings the earlier hint back.
TutorialCue TutorialPresenter::PresentForging(TutorialStepId step, CharacterAttributePanel& sheet) const {
  using enum TutorialStepId;
  const std::string& weaponId = settings_.tutorialWeaponItemId;
  if (const EquipUpgradePanel* forge = EquipUpgradePanel::ActivePanel()) {
    // The forge is open on another item, so the hint asks to close it and the step doesn't move.
    if (!forge->IsShowingEquipItemId(weaponId))
      return {forge->GetCloseButtonRect(), settings_.closeForgePanelTipText};
    // Any earlier step jumps straight to ForgeWeapon, even OpenWeaponDesc; asked again with that
    // step, this points at the upgrade button.
    if (step != ForgeWeapon) return GoTo(ForgeWeapon);
    return {forge->GetUpgradeButtonRect(), settings_.forgeWeaponTipText};
  }
  // A popup for another item is ignored, and the hint stays on the weapon.
  if (const ItemDescPanel* popup = ItemDescPanel::ActivePanel(); popup && popup->IsShowingItemId(weaponId)) {
    if (step == OpenWeaponDesc) return GoTo(OpenForgePanel);
    // Serves OpenForgePanel, and ForgeWeapon too when the forge was closed again. If the popup's
    // button isn't active, the search goes on to the weapon itself.
    const TutorialCue cue = FirstShown({{popup->GetUpgradeButtonRect(), settings_.openForgePanelTipText}});
    if (cue.target) return cue;
  }
  // A double tap in place of a tap has equipped it early.
  const Item* worn = sheet.GetEquipSlotBySubType(ItemSubType::Weapon)->Object().FindInChildren<Item>();
  if (worn && TutorialItems::HasId(worn->Runtime().get(), weaponId))
    return {&RectOf(worn->Object()), settings_.openWornWeaponDescTipText};
  return PointAtWeapon(sheet, settings_.openWeaponDescTipText);
}

TutorialCue TutorialPresenter::PointAtWeapon(CharacterAttributePanel& sheet, const std::string& tip) const {
  const std::string& weaponId = settings_.tutorialWeaponItemId;
  // A lambda because the search runs twice: the item's view has to be fetched anew after the bag
  // is switched.
  const auto find = [&] {
    const Item* view = sheet.FindBagItemViewByItemId(weaponId);
    return FirstShown({{view ? &RectOf(view->Object()) : nullptr, tip}});
  };
  // Switching redraws the grids, so it is done only when the weapon is out of sight.
  if (!find().target && TutorialItems::IsInBag(weaponId)) sheet.ShowMainBagSilently();
  // The cue is still empty if the weapon isn't in the bag or its view isn't active yet.
  return find();
}

TutorialCue TutorialPresenter::PresentWayToMap() const {
  const auto& description = RequirePanel<MapDescPanel>();
  // The description may be open on another map, whose enter button would lead to the wrong place.
  // Then the hint falls back to the tutorial's entry in the map list.
  const bool describesIt = EqualsIgnoreCase(description.CurrentMapId(), MapController::TutorialMapId);
  return FirstShown(
      {{describesIt ? description.GetEnterMapButtonRect() : nullptr, settings_.enterTutorialMapTipText},
       {RequirePanel<MapsPanel>().GetTutorialEntryButtonRect(), settings_.openTutorialMapTipText},
       {RequirePanel<MainMenuPanel>().GetMapsButtonRect(), settings_.openExploreTipText}});
}
