#pragma once
#include <string>
#include <vector>

#include "items/building_material_data.h"
#include "kit/kit.h"

// One collectible's slot: a silhouette until it is collected, then its picture and level.
class UICollectItem : public Component {
 public:
  static UICollectItem& Create(SceneObject& parent, std::string name, const kit::Place& place);

  const BuildingMaterialItemData* BoundItem() const { return item_; }
  void Bind(const BuildingMaterialItemData& item, int collectionLevel, bool chosen);
  void Clear();

 private:
  const BuildingMaterialItemData* item_ = nullptr;
  Ref<Image> icon_;
  Ref<SceneObject> lockMask_, chosenFrame_;
  Ref<Label> levelText_;
};

// The upper half of a building's panel: its collectibles, and the effects of the selected one.
class CollectionCabinet {
 public:
  void Build(SceneObject& parent);
  void ClearSelection() { selected_ = nullptr; }
  void Show(ItemSubType subType);

  Event<UICollectItem&> SlotClicked;

 private:
  void ShowDetail(const BuildingMaterialItemData* item);

  std::vector<Ref<UICollectItem>> slots_;
  Ref<Label> detailNameText_, detailEffectText_;
  const BuildingMaterialItemData* selected_ = nullptr;
};
