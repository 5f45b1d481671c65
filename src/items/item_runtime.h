#pragma once
#include <memory>

#include "items/item_data.h"

// An owned stack of one item.
class ItemRuntime {
 public:
  // Legendary stacks start locked when the player's settings say so.
  ItemRuntime(const ItemData* data, int count);
  virtual ~ItemRuntime() = default;

  const ItemData* Data() const { return data_; }
  int Count() const { return count_; }
  void SetCount(int count) { count_ = count < 1 ? 1 : count; }

  bool IsLocked() const { return isLocked_; }
  void SetLocked(bool locked) { isLocked_ = locked; }
  void ToggleLocked() { isLocked_ = !isLocked_; }

  // Its place in the grid that holds it.
  int GridX() const { return gridX_; }
  int GridY() const { return gridY_; }
  void SetGridPosition(int x, int y) { gridX_ = x, gridY_ = y; }
  bool Rotated() const { return rotated_; }
  void SetRotated(bool rotated) { rotated_ = rotated; }
  void Rotate() { rotated_ = !rotated_; }
  int Width() const { return rotated_ ? data_->height : data_->width; }
  int Height() const { return rotated_ ? data_->width : data_->height; }

 private:
  const ItemData* data_;
  int count_;
  bool rotated_ = false, isLocked_;
  int gridX_ = 0, gridY_ = 0;
};
using ItemPtr = std::shared_ptr<ItemRuntime>;
