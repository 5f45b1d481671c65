#pragma once
#include "engine/core/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect_transform.h"

class ScrollBar;

// Scrolls its content behind a mask, by drag, inertia and wheel, clamped to its ends. A touch stops a
// coasting list without pressing the element under it.
class ScrollView : public Component, public IDragHandler, public IPointerScroll {
 public:
  struct Options {
    bool horizontal = false, vertical = true;
  };
  ScrollView() = default;
  explicit ScrollView(Options options) : options(options) {}
  Options options;

  SceneObject& Content() const { return *content_; }
  void SetContent(SceneObject& content) { content_ = &content; }
  void SetBar(ScrollBar& bar);

  float Offset() const;  // how far down (or right) it has moved, in units
  void SetOffset(float offset);
  void JumpToTop() { SetOffset(0); }
  void Stop() { speed_ = {}; }
  float MaxOffset() const;
  // Moves just far enough for this child to be seen.
  void Reveal(const RectTransform& child);

 private:
  bool CatchesPress(const PointerEvent&) override;
  bool WantsDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override;
  void OnPointerScroll(const PointerEvent& event) override;
  void OnLateUpdate() override;
  void OnDisable() override;
  const RectTransform& View() const;
  Vec2 Scrolled() const;  // right and down
  Vec2 Farthest() const;
  void ScrollTo(Vec2 place);
  void Coast(float seconds);
  void ShowOnBar();
  Ref<SceneObject> content_;
  Ref<ScrollBar> bar_;
  Subscription barMoved_;
  Vec2 speed_, lastScrolled_;
  bool dragging_ = false;
};

// A scroll view with its mask and an empty content as wide as itself, whose height the content's layout sets.
ScrollView& AddScrollView(SceneObject& parent, std::string name, const RectTransform::Options& place,
                          ScrollView::Options options = {});

// From bottom (0) to top (1); the handle's length is the share that is seen.
class ScrollBar : public Component, public IDragHandler, public IPointerDown {
 public:
  float Value() const { return value_; }
  void SetValue(float value);
  void SetValueWithoutNotify(float value);
  void SetSize(float share);
  void SetHandle(SceneObject& handle) { handle_ = &handle; }
  Event<float> Changed;

 private:
  void OnBeginDrag(const PointerEvent& event) override { Grab(event.pressPosition); }
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override {}
  void OnPointerDown(const PointerEvent& event) override;
  void Grab(Vec2 screen);
  float ShareAt(Vec2 screen) const;
  float HandleCenter() const { return value_ * (1 - size_) + size_ / 2; }
  void Show();
  Ref<SceneObject> handle_;
  float value_ = 1, size_ = 1;
  float grip_ = 0;  // where the handle was grabbed
};
