#pragma once
#include <optional>
#include <string>

#include "basics/tutorial_guide.h"

class CharacterAttributePanel;
class RectTransform;
struct TutorialSettingsSO;

// What a step asks for now: a control to point at, the next step, or neither while screens change.
struct TutorialCue {
  RectTransform* target = nullptr;
  std::string tip, backgroundInfo;
  std::optional<TutorialStepId> nextStep;
};

// Reads the open screens and finds a step's cue. Lives for one refresh.
class TutorialPresenter {
 public:
  TutorialPresenter(const TutorialSettingsSO& settings, std::string focusCharacterId);

  std::optional<TutorialCue> Present(TutorialStepId step) const;  // empty for a step that isn't guided
  CharacterAttributePanel* FocusSheet() const;                    // null unless open on the focus character

 private:
  TutorialCue PresentWayBack(TutorialStepId step) const;
  TutorialCue PresentRecruit() const;
  TutorialCue PresentWayToSheet() const;
  TutorialCue PresentOnSheet(TutorialStepId step, CharacterAttributePanel& sheet) const;
  TutorialCue PresentForging(TutorialStepId step, CharacterAttributePanel& sheet) const;
  TutorialCue PresentWayToMap() const;
  TutorialCue PointAtWeapon(CharacterAttributePanel& sheet, const std::string& tip) const;

  const TutorialSettingsSO& settings_;
  std::string focusCharacterId_;
};
