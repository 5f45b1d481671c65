#pragma once
#include <limits>
#include <string>

#include "characters/character_runtime.h"
#include "engine/ui/pointer.h"
#include "kit/kit.h"

class TeamPanel;

// The card of an owned character on the party screen. It keeps up with health and level by itself, opens the
// character's sheet when tapped and is carried to another place of the party or the reserve.
class HeroCard : public Component, public IPointerClick, public IDragHandler {
 public:
  static constexpr Vec2 Size{243, 476};

  explicit HeroCard(TeamPanel& panel) : panel_(panel) {}

  const CharacterPtr& Character() const { return character_; }
  void SetData(CharacterPtr character);
  void SetPreviewHighlighted(bool on);  // while another card is held over it

  // Off its place and above everything, where the pointer looks through it; and back to that place.
  void Lift();
  void PutBack();
  // The player keeps nothing in hand; the rest of the drag is ignored.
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

  // What the texts say, to write them only when something has changed.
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
