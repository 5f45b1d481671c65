#pragma once
#include <functional>
#include <string>

#include "engine/anim/motion.h"
#include "kit/kit.h"

// One row of the forge's list: an affix with its clear button, or a free slot.
class EquipAffixRowUI : public Component {
 public:
  static constexpr float Pitch = 105;
  static EquipAffixRowUI& Build(SceneObject& list, int index, int clearGoldCost);

  // Without `onClear` the row shows a free slot.
  void Bind(std::string id, std::string text, std::function<void()> onClear);
  const std::string& BoundAffixId() const { return affixId_; }
  void SetVisible(bool visible) { Object().SetActive(visible); }
  void PlayReveal();

  float fadeDuration = 0.2f;

 private:
  Ref<SceneObject> affix_, freeSlot_;
  Ref<Label> affixText_;
  std::string affixId_;
  std::function<void()> onClickClear_;
  Motion reveal_;
};
