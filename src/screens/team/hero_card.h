#pragma once
#include <limits>
#include <string>

#include "characters/character_runtime.h"
#include "engine/ui/pointer.h"
#include "kit/kit.h"

class TeamPanel;

// An owned character's card on the party screen. It refreshes when health or level change, opens the
// character sheet on a tap, and can be dragged to another slot.
class HeroCard : public Component, public IPointerClick, public IDragHandler {
 public:
  static constexpr Vec2 Size{243, 476};

  explicit HeroCard(TeamPanel& panel) : panel_(panel) {}

  const CharacterPtr& Character() const { return character_; }
  void SetData(CharacterPtr character);
  void SetPreviewHighlighted(bool on);  // while another card is dragged over it

  // Lift draws the card on top and makes it ignore hits; PutBack returns it to its slot.
  void Lift();
  void PutBack();
  // Puts the card back and ignores the rest of the drag.
  void AbandonDrag();

 private:
  void OnCreate() override;
  void OnEnable() override { RefreshCard(); }
  void OnLateUpdate() override;
  void OnPointerClick(const PointerEvent&) override;
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void RefreshCard();

  // The displayed values, kept to skip unchanged refreshes.
  struct Shown {
    std::string characterId;
    float health = 0, maxHealth = 0;
    int level = 0;
    CharacterRecoveryState state = CharacterRecoveryState::Normal;
    bool SameAs(const Shown& other) const;
  };
  Shown Now() const;

  TeamPanel& panel_;
  CharacterPtr character_;
  Shown shown_;
  Ref<Image> frame_, portrait_;
  Ref<Label> name_, level_, class_, state_, health_;
  kit::Bar healthBar_;
  Ref<SceneObject> home_;
  int homeIndex_ = 0;
  bool isDragging_ = false;
};
