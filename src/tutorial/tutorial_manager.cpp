/*
 * Advances the tutorial and keeps the screens in line with its step. Recruiting, upgrades and map
 * changes move it on through events; other steps move on during a refresh, which OnUpdate runs
 * when something asked for it or the interval has passed. A refresh shows one of four things: the
 * completion message, nothing, free exploration or a guided step. Changes during play go through
 * SetCurrentStep, which notifies listeners and asks for another refresh, while loading writes the
 * fields directly and normalizes them afterwards.
 */
#include "tutorial/tutorial_manager.h"

#include <algorithm>
#include <utility>

#include "characters/player_manager.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_manager.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "shell/modes/battle_mode_controller.h"
#include "tutorial/tutorial_gating.h"
#include "tutorial/tutorial_items.h"
#include "tutorial/tutorial_map_content.h"
#include "tutorial/tutorial_map_hint_panel.h"
#include "tutorial/tutorial_overlay_panel.h"
#include "tutorial/tutorial_presenter.h"

namespace {

constexpr double CompletionMessageSeconds = 5;

const TutorialSettingsSO& OrDefaultSettings(const TutorialSettingsSO* settings) {
  // Static because the manager keeps a reference to its settings for its whole life. Settings
  // passed in must outlive it as well.
  static const TutorialSettingsSO defaults;
  return settings ? *settings : defaults;
}

// The reserved steps, which only a save can bring, count as OpenExplorePanel.
TutorialStepId EffectiveStep(TutorialStepId step) {
  // Relies on the order of the enum: a step inserted between these two would count as reserved.
  const bool reserved =
      step >= TutorialStepId::MoveToSearchNode && step <= TutorialStepId::EvacuateTutorialMap;
  return reserved ? TutorialStepId::OpenExplorePanel : step;
}

TutorialOverlayPanel& OverlayPanel() { return RequirePanel<TutorialOverlayPanel>(); }
TutorialMapHintPanel& MapHintPanel() { return RequirePanel<TutorialMapHintPanel>(); }

}  // namespace

TutorialManager::TutorialManager(const TutorialSettingsSO* settings)
    : settings_(OrDefaultSettings(settings)) {}

void TutorialManager::OnCreated() {
  ITutorialGuide::Provide();
  ITutorialProgress::Provide();
  IMapMoveGate::Provide();
  // Gives a new game its first step, as no save may be loaded.
  NormalizeStep();
}

void TutorialManager::OnEnable() {
  // A panel that opens or closes can change what the player should be pointed at, so the next
  // update refreshes without waiting for the interval.
  for (Event<UIPanel&>* changed : {&UIPanel::AnyOpened(), &UIPanel::AnyClosing()})
    Listen(*changed, [this](UIPanel&) { RequestPresentationRefresh(); });
  Listen(PlayerManager::Require().OnCharacterRecruited,
         [this](const CharacterPtr& recruited) { TryHandleRecruitCharacterCompleted(*recruited); });
  Listen(EquipUpgradePanel::AnyUpgradeSucceeded(),
         [this](const EquipItemPtr& equipment) { HandleUpgradeSucceeded(equipment.get()); });
  Listen(BattleModeController::Require().mapController->OnMapChanged,
         [this](const std::string& mapId) { HandleMapChanged(mapId); });
}

// Queries.

bool TutorialManager::IsTutorialInProgress() const {
  // The step is tested besides the flag because a save can hold a finished step with the flag
  // unset.
  return !tutorialCompleted_ && currentStep_ != TutorialStepId::None &&
         currentStep_ != TutorialStepId::Completed;
}

bool TutorialManager::IsTutorialPresentationVisible() const {
  // FindPanel lets a missing panel count as invisible, so this query can be asked before the
  // panels exist.
  const auto* overlay = FindPanel<TutorialOverlayPanel>();
  const auto* hint = FindPanel<TutorialMapHintPanel>();
  return (overlay && overlay->IsOverlayVisible()) || (hint && hint->IsOpen());
}

bool TutorialManager::IsRecruitCharacterStepActive() const {
  return currentStep_ == TutorialStepId::RecruitCharacter;
}

bool TutorialManager::ShouldRestrictRecruitSelection() const {
  return IsRecruitCharacterStepActive() && !IsBlank(RecruitTargetCharacterId());
}

bool TutorialManager::CanShowRecruitTemplate(const CharacterStatTemplateSO& characterTemplate) const {
  // The recruiting is done and the player should leave, so no template is offered.
  if (currentStep_ == TutorialStepId::CloseRecruitPanel) return false;
  return !ShouldRestrictRecruitSelection() || characterTemplate.characterID == RecruitTargetCharacterId();
}

bool TutorialManager::IsItemNeeded(std::string_view itemId) const {
  return ShouldShowMainBagWhenCharacterPanelOpens() &&
         (EqualsIgnoreCase(itemId, settings_.tutorialWeaponItemId) ||
          EqualsIgnoreCase(itemId, settings_.tutorialStoneItemId));
}

// Settles on an id once and keeps it: a recruited or saved one, else the configured target, else
// the first owned character. With none of these it stays blank and the next call tries again.
const std::string& TutorialManager::GetFocusCharacterId() {
  if (!IsBlank(tutorialFocusCharacterId_)) return tutorialFocusCharacterId_;
  const CharacterList& owned = PlayerManager::Require().PlayerCharacterList();
  if (!IsBlank(RecruitTargetCharacterId()))
    tutorialFocusCharacterId_ = RecruitTargetCharacterId();
  else if (!owned.empty())
    tutorialFocusCharacterId_ = owned.front()->CharacterId();
  return tutorialFocusCharacterId_;
}

// Transitions.

void TutorialManager::NormalizeStep() {
  // The flag wins over the step: a save with the flag set and the step ForgeWeapon ends up as
  // Completed. Switching the tutorial off in the settings has the same effect.
  tutorialCompleted_ |= !settings_.enableRecruitTutorial;
  if (tutorialCompleted_)
    currentStep_ = TutorialStepId::Completed;
  else if (currentStep_ == TutorialStepId::None)
    currentStep_ = TutorialStepId::RecruitCharacter;
}

void TutorialManager::SetCurrentStep(TutorialStepId nextStep) {
  // The field changes before the event, so listeners already read the new step. Setting the same
  // step again raises StateChanged but not StepChanged.
  if (std::exchange(currentStep_, nextStep) != nextStep) StepChanged.Raise(nextStep);
  StateChanged.Raise();
  RequestPresentationRefresh();
}

bool TutorialManager::TryHandleRecruitCharacterCompleted(const CharacterRuntime& recruited) {
  const std::string& id = recruited.CharacterId();
  if (!IsRecruitCharacterStepActive() || IsBlank(id)) return false;
  if (ShouldRestrictRecruitSelection() && id != RecruitTargetCharacterId()) return false;
  // Stored before the step changes, because listeners may ask for the focus character.
  tutorialFocusCharacterId_ = id;
  SetCurrentStep(TutorialStepId::CloseRecruitPanel);
  return true;
}

void TutorialManager::HandleUpgradeSucceeded(const EquipItemRuntime* equipment) {
  if (currentStep_ == TutorialStepId::ForgeWeapon &&
      TutorialItems::HasId(equipment, settings_.tutorialWeaponItemId))
    SetCurrentStep(TutorialStepId::CloseForgePanel);
}

void TutorialManager::HandleMapChanged(const std::string& mapId) {
  // Cleared at any map change, so that entering the tutorial's map again adds its content again.
  tutorialMapRuntimePrepared_ = false;
  // A reserved step from a save moves on here just like OpenExplorePanel.
  if (EffectiveStep(currentStep_) == TutorialStepId::OpenExplorePanel &&
      EqualsIgnoreCase(mapId, MapController::TutorialMapId))
    SetCurrentStep(TutorialStepId::TutorialMapFreeExplore);
}

void TutorialManager::CompleteWithoutSaving(bool showOverlayMessage) {
  tutorialCompleted_ = true;
  SetCurrentStep(TutorialStepId::Completed);
  ResetTutorialUiState(!showOverlayMessage);
  // The pending time also keeps refreshes running after completion. At a real time of 100 the
  // message stays until 105.
  if (showOverlayMessage && !IsBlank(settings_.tutorialCompletedOverlayText))
    completionOverlayHideAt_ = Clock::RealNow() + CompletionMessageSeconds;
}

void TutorialManager::CompleteTutorial(bool showOverlayMessage) {
  CompleteWithoutSaving(showOverlayMessage);
  if (settings_.autoSaveOnStepCompleted) SaveManager::Require().SaveCurrent();
}

void TutorialManager::ExitTutorialEarly() {
  // A finished tutorial is left alone; completing it again would raise the events and could save
  // once more.
  if (!tutorialCompleted_) CompleteTutorial(false);
}

// Saving and loading.

void TutorialManager::FillProgress(GameProgressSaveData& progress) const {
  progress.tutorialCurrentStep = int(currentStep_);
  progress.recruitTutorialCompleted = tutorialCompleted_;
  progress.tutorialFocusCharacterId = tutorialFocusCharacterId_;
  progress.tutorialForgeItemsGranted = tutorialForgeItemsGranted_;
}

void TutorialManager::LoadProgress(const GameProgressSaveData& progress) {
  currentStep_ = TutorialStepId(progress.tutorialCurrentStep);
  tutorialCompleted_ = progress.recruitTutorialCompleted;
  tutorialFocusCharacterId_ = progress.tutorialFocusCharacterId;
  tutorialForgeItemsGranted_ = progress.tutorialForgeItemsGranted;
  // A message still pending from before the load doesn't belong to the loaded progress.
  completionOverlayHideAt_.reset();
  NormalizeStep();
  // No refresh follows for a completed tutorial, so nothing else would release the screens.
  if (tutorialCompleted_) ResetTutorialUiState(true);
  StateChanged.Raise();
  RequestPresentationRefresh();
}

void TutorialManager::ReevaluateProgress() {
  if (!IsRecruitCharacterStepActive()) return;
  const PlayerManager& players = PlayerManager::Require();
  const bool ownsAny = !players.PlayerCharacterList().empty();
  // Without a configured target this is false, leaving the decision to the other setting.
  const bool ownsTarget =
      ShouldRestrictRecruitSelection() && players.IsOwnedCharacter(RecruitTargetCharacterId());
  if ((settings_.autoCompleteWhenAnyCharacterAlreadyOwned && ownsAny) ||
      (settings_.autoCompleteWhenTargetAlreadyOwned && ownsTarget))
    CompleteWithoutSaving(false);
}

// Presentation.

void TutorialManager::OnUpdate() {
  if (IsRefreshDue()) {
    // Cleared before the refresh: a step change inside it sets the flag again, and the new step is
    // then presented at the next update.
    presentationDirty_ = false;
    const float interval = settings_.fallbackPresentationRefreshInterval;
    // An interval of 0.002 becomes 0.01 seconds, while 0 or less makes a refresh due at every
    // update.
    nextRefreshAt_ = Clock::RealNow() + (interval > 0 ? std::max(interval, 0.01f) : 0);
    RefreshPresentation();
  }
  // Ad offers hide while the tutorial is visible, which also changes between steps.
  const bool visible = IsTutorialPresentationVisible();
  if (std::exchange(wasPresentationVisible_, visible) != visible) StateChanged.Raise();
}

bool TutorialManager::IsRefreshDue() const {
  // Once completed with no message left, even a requested refresh is ignored.
  if (tutorialCompleted_ && !completionOverlayHideAt_) return false;
  return presentationDirty_ || Clock::RealNow() >= nextRefreshAt_;
}

// The save is loaded before the login page hides.
bool TutorialManager::IsPresentationReady() const {
  if (!loginPage_)
    loginPage_ = Scene::Current()->Root().FindInChildren<LoginHomePage>(SceneObject::Which::All);
  // A scene without a login page counts as ready. Otherwise the page must be hidden and the player
  // logged in; being hidden alone isn't enough.
  return !loginPage_ || (!loginPage_->Object().ActiveInTree() && LoginService::IsLoggedIn());
}

void TutorialManager::RefreshPresentation() {
  // Must come first: the tutorial is no longer in progress by then, so the next check would hide
  // the message.
  if (ShowCompletionMessage()) return;
  if (!IsTutorialInProgress() || !IsPresentationReady()) return ResetTutorialUiState(true);
  if (currentStep_ == TutorialStepId::TutorialMapFreeExplore) return PresentFreeExploration();
  SkipImpossibleForging();
  // Reads the step again, since skipping the forge may just have changed it.
  PresentGuidedStep(EffectiveStep(currentStep_));
}

// A save made while the stone is consumed holds the forged weapon with the step before it. An open forge
// announces its success itself.
void TutorialManager::SkipImpossibleForging() {
  const bool forging =
      currentStep_ >= TutorialStepId::OpenWeaponDesc && currentStep_ <= TutorialStepId::ForgeWeapon;
  // CanForge is also false when the gold for the fee is missing, so a player who can't pay moves
  // on to equipping instead of getting stuck.
  if (forging && !EquipUpgradePanel::ActivePanel() &&
      !TutorialItems::CanForge(settings_.tutorialWeaponItemId))
    SetCurrentStep(TutorialStepId::EquipForgedWeapon);
}

bool TutorialManager::ShowCompletionMessage() {
  // When the time is up, the result is false and the same refresh goes on to hide the overlay.
  // After that no further refresh is due.
  if (completionOverlayHideAt_ && Clock::RealNow() >= *completionOverlayHideAt_)
    completionOverlayHideAt_.reset();
  if (completionOverlayHideAt_) OverlayPanel().ShowMessageOnly(settings_.tutorialCompletedOverlayText);
  return completionOverlayHideAt_.has_value();
}

void TutorialManager::PresentFreeExploration() {
  MapController* map = EnteredTutorialMap();
  // Without the entered map there is nothing left to explore, which ends the tutorial with its
  // message.
  if (!map) return CompleteTutorial(true);
  // The flag limits the content to one addition per map entry, although this runs at every
  // refresh.
  if (!std::exchange(tutorialMapRuntimePrepared_, true)) AddTutorialMapContent(*map, settings_);
  ReleaseTutorialGating();
  OverlayPanel().HideOverlay();
  MapHintPanel().ShowHint(settings_.tutorialMapHint);
}

void TutorialManager::PresentGuidedStep(TutorialStepId step) {
  MapHintPanel().HideHint();
  const TutorialPresenter presenter(settings_, GetFocusCharacterId());
  // Supplied before the cue is chosen, so that the presenter can already find the items.
  if (presenter.FocusSheet()) SupplyForgeItems(step);
  const std::optional<TutorialCue> cue = presenter.Present(step);
  // Without a cue the step stays as it is, but the screens are freed until a later refresh finds
  // one.
  if (!cue) return ResetTutorialUiState(true);
  if (cue->nextStep) SetCurrentStep(*cue->nextStep);
  // Without a target the previous hint stays until its control is gone.
  if (cue->target) OverlayPanel().ShowTarget(*cue->target, cue->tip, cue->backgroundInfo);
  // Uses the gates of the step just entered and treats it as having a target, so the sheet doesn't
  // unlock for a moment between two steps. The next refresh decides with the real target.
  ApplyTutorialGating(cue->nextStep.value_or(step), cue->target || cue->nextStep, settings_);
}

// Runs at every refresh of the sheet's steps, because the player can move the items at any of them.
void TutorialManager::SupplyForgeItems(TutorialStepId step) {
  if (!ShouldShowMainBagWhenCharacterPanelOpens()) return;
  const std::string &weaponId = settings_.tutorialWeaponItemId, &stoneId = settings_.tutorialStoneItemId;
  bool supplied = TutorialItems::SupplyToBag(weaponId);
  // The weapon goes first, then the stone, which isn't replaced after forging has used it up. The
  // |= runs SupplyStone even when the weapon was just supplied; || would skip it.
  if (step <= TutorialStepId::ForgeWeapon) supplied |= TutorialItems::SupplyStone(stoneId, weaponId);
  // Stays set once both items have been in the bag at the same time, even if one leaves later.
  tutorialForgeItemsGranted_ |= TutorialItems::IsInBag(weaponId) && TutorialItems::IsInBag(stoneId);
  if (supplied) StateChanged.Raise();
}

void TutorialManager::ResetTutorialUiState(bool hideOverlay) {
  ReleaseTutorialGating();
  MapHintPanel().HideHint();
  if (hideOverlay) OverlayPanel().HideOverlay();
}
