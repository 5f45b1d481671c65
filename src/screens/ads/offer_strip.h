#pragma once
#include <functional>
#include <string>

#include "kit/kit.h"

struct ItemData;
struct RewardedAdRewardDefinition;

// The previous and next buttons of an offer with several rewards.
class OfferArrows {
 public:
  void Build(SceneObject& area, const std::function<void(int step)>& stepped);
  void Show(bool shown, bool interactable) const;

 private:
  Ref<Button> previous_, next_;
};

// The look of one ad offer: the reward's picture, its description and the claim button.
class OfferStrip {
 public:
  static constexpr float Height = 130;
  static constexpr float CardHeight = 236;  // from this height on, the button lies below the reward

  void Build(SceneObject& parent, std::string name, const kit::Place& place, std::function<void()> claimed);
  SceneObject& Object() const { return *object_; }
  SceneObject& ArrowArea() const { return *arrowArea_; }  // everything left of the claim button
  Button& ClaimButton() const { return *claim_; }

  // `offerLabel` decides the button's width, which stays the same while the button shows other labels.
  void Arrange(bool withArrows, const std::string& offerLabel) const;
  void ShowItem(const ItemData* item, const std::string& description) const;
  void ShowReward(const RewardedAdRewardDefinition* reward) const;
  void ShowClaim(const std::string& label, bool interactable) const;

 private:
  void ArrangeAsCard() const;
  void ShowIcon(const Picture& picture, kit::Frame frame, Color color) const;

  Ref<SceneObject> object_, arrowArea_;
  Ref<Image> cell_, icon_;
  Ref<Label> description_;
  Ref<Button> claim_;
};
