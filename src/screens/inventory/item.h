#pragma once
#include "engine/anim/motion.h"
#include "engine/core/event.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "items/item_runtime.h"
#include "kit/obj_pools.h"

// What one stack looks like, over as many cells as it covers: its picture on the ground of its rarity, the
// level that it asks for, and the signs for locked, marked and chosen. Texts and signs stay upright when it
// is turned. It catches no hits: its grid does.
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

  // Carried, it may be turned before its stack is.
  bool Rotated() const { return rotated_; }
  void SetRotated(bool rotated);
  int Width() const;  // in cells, as shown
  int Height() const;

  // While a search hasn't revealed it, it shows nothing but its size, and no popup.
  bool Covered() const { return covered_; }
  void SetCovered(bool covered);
  void SetMultiSelectState(bool visible, bool selected);
  void SetFaded(bool faded);  // it is being carried elsewhere
  void SetPlace(const RectTransform::Options& place, bool glide);
  void Settle() { way_.Complete(); }  // at the end of its way

  void ResetForPool() override;
  void RestoreFromPool() override {}

 private:
  void OnEnable() override;
  void OnDisable() override;
  void RefreshMark();
  void Layout();
  Parts parts_;
  ItemPtr item_;
  bool rotated_ = false, covered_ = false, multiSelectVisible_ = false;
  Subscription markChanged_, marksReloaded_;
  Motion way_;
};
