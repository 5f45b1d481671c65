#pragma once
#include "engine/core/event.h"
#include "engine/ui/graphic.h"
#include "items/item_runtime.h"
#include "shell/obj_pools.h"

// What one stack looks like, over as many cells as it covers: its picture on the ground of its rarity, the
// level that it asks for, and the signs for locked, marked and chosen. Texts and signs stay upright when it
// is turned. It catches no hits: its grid does.
class Item : public Component, public IPooledObjectResettable {
 public:
  static constexpr const char* PoolTag = "Item";
  static constexpr float TileSize = 100;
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

  void SetDetailsVisible(bool visible);  // off while a search hasn't revealed it
  void SetMultiSelectState(bool visible, bool selected);
  void SetFaded(bool faded);  // it is being carried elsewhere

  void ResetForPool() override;
  void RestoreFromPool() override;

 private:
  void OnEnable() override;
  void OnDisable() override;
  void FollowMarks();
  void Layout();
  ItemPtr item_;
  bool rotated_ = false, detailsVisible_ = true, multiSelectVisible_ = false;
  Ref<Image> ground_, icon_;
  Ref<Label> requiredLevel_, count_;
  Ref<SceneObject> lockSign_, markSign_, checkBox_;
  Subscription markChanged_, marksReloaded_;
};
