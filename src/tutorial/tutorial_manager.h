#pragma once
#include <optional>
#include <string>

#include "basics/tutorial_guide.h"
#include "characters/character_runtime.h"
#include "engine/core/object.h"
#include "map/map_services.h"
#include "persistence/save/tutorial_progress.h"
#include "shell/login_home_page.h"
#include "tutorial/tutorial_settings.h"

// The tutorial's step machine: recruit, forge, equip, then a first map. Most steps advance in a periodic
// refresh, which asks TutorialPresenter what to point at and locks the other controls.
class TutorialManager : public Singleton<TutorialManager>,
                        public ITutorialGuide,
                        public ITutorialProgress,
                        public IMapMoveGate {
 public:
  explicit TutorialManager(const TutorialSettingsSO* settings = nullptr);  // null: the defaults
  const TutorialSettingsSO& Settings() const { return settings_; }

  TutorialStepId CurrentStep() const override { return currentStep_; }
  bool IsTutorialCompleted() const { return tutorialCompleted_; }
  bool IsTutorialInProgress() const;
  bool IsTutorialPresentationVisible() const override;
  bool IsRecruitCharacterStepActive() const override;
  bool ShouldRestrictRecruitSelection() const;
  const std::string& RecruitTargetCharacterId() const { return settings_.recruitTargetCharacterId; }
  bool CanShowRecruitTemplate(const CharacterStatTemplateSO& characterTemplate) const override;
  bool IsItemNeeded(std::string_view itemId) const override;
  const std::string& GetFocusCharacterId();  // the character whose sheet the forge steps use
  // The tutorial's map is explored freely.
  bool CanMoveToTutorialMapNode(std::string_view, std::string_view, std::string_view) const override {
    return true;
  }

  Event<TutorialStepId> StepChanged;

  void SetCurrentStep(TutorialStepId nextStep);
  bool TryHandleRecruitCharacterCompleted(const CharacterRuntime& recruited);
  void CompleteTutorial(bool showOverlayMessage);
  void ExitTutorialEarly();
  void RequestPresentationRefresh() { presentationDirty_ = true; }

  void FillProgress(GameProgressSaveData& progress) const override;
  void LoadProgress(const GameProgressSaveData& progress) override;
  void ReevaluateProgress() override;

 protected:
  void OnCreated() override;
  void OnEnable() override;
  void OnUpdate() override;

 private:
  void NormalizeStep();
  void CompleteWithoutSaving(bool showOverlayMessage);
  void HandleUpgradeSucceeded(const EquipItemRuntime* equipment);
  void HandleMapChanged(const std::string& mapId);

  bool IsRefreshDue() const;
  bool IsPresentationReady() const;
  void RefreshPresentation();
  bool ShowCompletionMessage();
  void PresentFreeExploration();
  void SkipImpossibleForging();
  void PresentGuidedStep(TutorialStepId step);
  void SupplyForgeItems(TutorialStepId step);
  void ResetTutorialUiState(bool hideOverlay);

  const TutorialSettingsSO& settings_;
  mutable Ref<LoginHomePage> loginPage_;  // found once: the search walks the whole scene

  // Saved.
  TutorialStepId currentStep_ = TutorialStepId::None;
  bool tutorialCompleted_ = false, tutorialForgeItemsGranted_ = false;
  std::string tutorialFocusCharacterId_;

  bool presentationDirty_ = true, wasPresentationVisible_ = false, tutorialMapRuntimePrepared_ = false;
  double nextRefreshAt_ = 0;                       // real time
  std::optional<double> completionOverlayHideAt_;  // set while the completion message is pending
};
