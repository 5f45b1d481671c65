#pragma once
#include <map>
#include <string>
#include <vector>

#include "characters/player_manager.h"
#include "engine/ui/pointer.h"
#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"

class HeroCard;

// The party screen: one card per character, the party above and the reserve below. Dragging a card changes
// party and roster, through PlayerManager only.
class TeamPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

  // Opened by the recruit button and by a tap on a card; both optional.
  Ref<UIPanel> recruitPanel, characterAttributePanel;

  // With fixed slots a card stays where it was dropped, regardless of party or roster order. Otherwise cards
  // follow that order and a drag changes it. Set before the panel is first opened.
  bool useFixedSlots = true;
  bool verboseSwapLog = true;     // logs each step of a drop
  float swapMoveDuration = 0.2f;  // of the displaced card

  // Called by HeroCard.
  void OnHeroCardClicked(const HeroCard& card);
  void OnHeroCardDragging(HeroCard& card, const PointerEvent& event);
  void OnHeroCardDragEnd(HeroCard& card, const PointerEvent& event);

  // For the tutorial.
  void SetTutorialRecruitMode(bool enabled);
  void SetTutorialCharacterCardOnlyMode(bool enabled);
  RectTransform* GetRecruitButtonRect() const;
  RectTransform* GetCloseButtonRect() const;
  RectTransform* GetHeroCardRect(std::string_view characterId) const;

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;

 private:
  struct Area {
    Ref<SceneObject> root;
    std::vector<SceneObject*> slots;
  };
  // Where a card was dropped.
  struct Place {
    bool inParty = false;
    SceneObject* slot = nullptr;  // only with fixed slots
    HeroCard* card = nullptr;     // the card under the pointer
  };

  Area BuildArea(SceneObject& frame, const char* slotName, int slotCount) const;
  void RefreshHeroCards();
  void ShowCharacters(Area& area, const CharacterList& people, std::map<std::string, Ref<HeroCard>>& cards);
  std::vector<SceneObject*> AssignSlots(const Area& area, const CharacterList& people);
  HeroCard* CardOf(std::string_view characterId) const;
  bool FindPlace(const HeroCard& dragged, Vec2 pointer, Place& place) const;
  bool MoveCharacter(const CharacterPtr& dragged, const SceneObject* from, const Place& to) const;
  void HandleOwnedCharactersChanged();
  void LogDropTarget(const Place& to, Vec2 pointer) const;
  void LogSwap(std::string_view message) const;
  void AnimateSwap(HeroCard& card, Vec2 from, const CharacterPtr& dragged);
  void Highlight(HeroCard* card);
  void ApplyTutorialState();

  Area party_, reserve_;
  std::map<std::string, SceneObject*, std::less<>> slotOf_;  // by character; kept while the panel lives
  Ref<HeroCard> carried_, highlighted_;
  Motion flight_;
  Ref<Button> closeButton_, recruitButton_;
  bool isDropping_ = false, tutorialRecruitMode_ = false, tutorialCardOnlyMode_ = false;
};
