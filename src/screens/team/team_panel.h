#pragma once
#include <map>
#include <string>
#include <vector>

#include "characters/player_manager.h"
#include "engine/ui/pointer.h"
#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"

class HeroCard;

// The party screen: the party above, everybody else in the reserve below, a card each. Cards are dragged to
// rearrange them; party and roster are changed through PlayerManager only.
class TeamPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

  // What the button and the cards open; nothing happens without.
  Ref<UIPanel> recruitPanel, characterAttributePanel;

  // With fixed places a card stays where the player put it, whatever its turn in party or roster. Otherwise
  // cards lie in that order, and a drag changes it. Set it before the panel is opened.
  bool useFixedSlots = true;
  bool verboseSwapLog = true;  // logs each step of a drop
  float swapMoveDuration = 0.2f;  // of the card that makes room

  // For its cards.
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
    SceneObject* slot = nullptr;  // with fixed places
    HeroCard* card = nullptr;     // who lies there
  };

  Area BuildArea(SceneObject& frame, const char* slotName, int slotCount) const;
  void RefreshHeroCards();
  void ShowPeople(Area& area, const CharacterList& people, std::map<std::string, Ref<HeroCard>>& cards);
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
  Subscription rosterChanged_;
  Ref<Button> closeButton_, recruitButton_;
  bool isDropping_ = false, tutorialRecruitMode_ = false, tutorialCardOnlyMode_ = false;
};
