#pragma once
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/service.h"

struct CharacterStatTemplateSO;

// The tutorial's steps. Saves store the numeric values.
enum class TutorialStepId {
  None = 0,
  RecruitCharacter = 1,
  CloseRecruitPanel = 2,
  OpenCharacterPanel = 3,
  OpenWeaponDesc = 4,
  OpenForgePanel = 5,
  ForgeWeapon = 6,
  CloseForgePanel = 70,
  EquipForgedWeapon = 7,
  CloseCharacterPanel = 8,
  CloseTeamPanel = 9,
  OpenExplorePanel = 10,
  TutorialMapFreeExplore = 30,
  // Reserved: no transition leads to these.
  MoveToSearchNode = 11,
  SearchTutorialLoot = 12,
  CloseSearchLootPanel = 13,
  EquipSearchedLoot = 14,
  CloseMapCharacterPanel = 15,
  MoveToEventNode = 16,
  ResolveRevealEvent = 17,
  MoveToEnemyNode = 18,
  FightTutorialEnemy = 19,
  MoveToEvacNode = 20,
  EvacuateTutorialMap = 21,
  Completed = 999
};

// The tutorial's interface for screens. Without a provider nothing is locked.
class ITutorialGuide : public Service<ITutorialGuide> {
 public:
  virtual ~ITutorialGuide() = default;
  virtual TutorialStepId CurrentStep() const = 0;
  virtual bool IsTutorialPresentationVisible() const = 0;
  virtual bool IsRecruitCharacterStepActive() const = 0;
  virtual bool CanShowRecruitTemplate(const CharacterStatTemplateSO& characterTemplate) const = 0;
  // The tutorial replaces such an item when it is gone, so selling it would pay without limit.
  virtual bool IsItemNeeded(std::string_view itemId) const = 0;

  Event<> StateChanged;

  static bool IsPresenting() { return Current() && Current()->IsTutorialPresentationVisible(); }
  // The steps that point at the weapon in the bag.
  bool ShouldShowMainBagWhenCharacterPanelOpens() const {
    const TutorialStepId step = CurrentStep();
    return step == TutorialStepId::CloseForgePanel ||
           (step >= TutorialStepId::OpenCharacterPanel && step <= TutorialStepId::EquipForgedWeapon);
  }
  static bool IsAt(TutorialStepId step) { return Current() && Current()->CurrentStep() == step; }
};
