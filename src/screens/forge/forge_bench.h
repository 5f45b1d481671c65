#pragma once
#include <functional>
#include <string>
#include <vector>

#include "items/equipment/equip_item_runtime.h"
#include "screens/forge/equip_affix_row_ui.h"

// An affix or trait affix by its position on the piece: ids can repeat.
struct AffixEntry {
  bool isTrait = false;
  size_t index = 0;
  std::string id;
};

// The forge's display: the piece, its affix rows and the line that names the loaded input.
class ForgeBench {
 public:
  ForgeBench(SceneObject& content, int clearGoldCost, std::function<void(const AffixEntry&)> onClear);

  void ShowPiece(const EquipItemRuntime* piece);
  // The last row with `revealId` types its text in.
  void ShowAffixes(const EquipItemRuntime* piece, const std::string& revealId = {});
  void ShowInput(const ItemData* input);

 private:
  EquipAffixRowUI& Row(size_t index);

  int clearGoldCost_;
  std::function<void(const AffixEntry&)> onClear_;
  Ref<Image> equipGround_, equipIcon_;
  Ref<Label> equipNameText_, equipBasicText_, stoneInfoText_;
  Ref<SceneObject> affixListRoot_;
  std::vector<Ref<EquipAffixRowUI>> rows_;
  Motion stoneInfoReveal_;
};
