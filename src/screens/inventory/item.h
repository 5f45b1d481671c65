#pragma once
#include "engine/anim/motion.h"
#include "engine/core/event.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "items/item_runtime.h"
#include "kit/obj_pools.h"

// The view of one stack: icon, rarity background, required level, and lock, mark and selection signs. Texts
// and signs stay upright when it is rotated. Its grid handles pointer hits.
class Item : public Component, public IPooledObjectResettable {
 public:
  static constexpr const char* PoolTag = "Item";
  static constexpr float TileSize = 100;
  struct Parts {
    Ref<Image> ground, icon;
    Ref<Label> requiredLevel, count;
    Ref<Image> lockSign, markSign, checkBox;
    Ref<CanvasGroup> group;
  };
  explicit Item(Parts parts) : parts_(std::move(parts)) {}
  static SceneObject& Build(SceneObject& parent);                // for the pool
  static Item* Spawn(SceneObject& parent, const ItemPtr& item);  // null without the pool
  void Release();

  const ItemPtr& Runtime() const { return item_; }
  void Bind(const ItemPtr& item);
  void RefreshVisuals();  // after its lock, count or level changed

  // During a drag the view's rotation may differ from the stack's.
  bool Rotated() const { return rotated_; }
  void SetRotated(bool rotated);
  int Width() const;  // in cells, as shown
  int Height() const;

  // A covered item (not yet revealed by a search) shows only its size and has no popup.
  bool Covered() const { return covered_; }
  void SetCovered(bool covered);
  void SetMultiSelectState(bool visible, bool selected);
  void SetFaded(bool faded);  // while its ghost is dragged
  void SetPlace(const RectTransform::Options& place, bool glide);
  void Settle() { glide_.Complete(); }  // completes a running glide

  void ResetForPool() override;
  void RestoreFromPool() override {}

 private:
  void OnEnable() override;
  void RefreshMark();
  void Layout();
  Parts parts_;
  ItemPtr item_;
  bool rotated_ = false, covered_ = false, multiSelectVisible_ = false;
  Motion glide_;
};
