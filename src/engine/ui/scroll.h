#pragma once
#include "engine/core/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect_transform.h"

class ScrollBar;

// Moves its content behind a mask: vertical, with inertia and wheel, kept within its ends.
class ScrollView : public Component, public IDragHandler, public IPointerScroll, public IPointerDown {
 public:
  struct Options {
    bool horizontal = false, vertical = true;
    float wheelStep = 80;
    bool inertia = true;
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
  bool WantsDrag(const PointerEvent&) override;
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent&) override;
  void OnEndDrag(const PointerEvent&) override;
  void OnPointerScroll(const PointerEvent&) override;
  void OnPointerDown(const PointerEvent&) override { Stop(); }
  void OnLateUpdate() override;
  Ref<SceneObject> content_;
  Ref<ScrollBar> bar_;
  Subscription barMoved_;
  Vec2 speed_;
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
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override {}
  void OnPointerDown(const PointerEvent& event) override { OnDrag(event); }
  void Show();
  Ref<SceneObject> handle_;
  float value_ = 1, size_ = 1;
};
