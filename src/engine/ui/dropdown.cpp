/*
 * Shows a list of entries on an overlay canvas of its own and keeps the index of the chosen one.
 * Opening builds a clear full-screen button with a scrolling list in front of it, so a click
 * beside the list closes it. A click on an entry closes the list and then sets the value, which is
 * clamped, written to the label and announced only if it differs.
 */
#include <algorithm>

#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "engine/ui/widgets.h"

namespace {

constexpr int ListOrder = 6000;     // above every other canvas
constexpr float ScreenMargin = 20;  // to the screen's border

SceneObject& AddPlainEntry(SceneObject& list, const std::string& text, bool chosen) {
  SceneObject& entry = AddRect(list, text);
  entry.Add<Image>({.color = Color::Hex(chosen ? 0x4a5561 : 0x2b3138)});
  AddRect(entry, "Text", RectTransform::Fill(16, 0, 16, 0)).Add<Label>({.text = text});
  return entry;
}

// Opens below the dropdown, or above it if there is more space; its height is limited to that space.
RectTransform::Options ListPlace(const RectTransform& dropdown, const RectTransform& screen, float length) {
  // Corner 0 serves as the lower left and corner 2 as the upper right, both converted to the
  // screen's local units, in which `length` is compared as well.
  std::array<Vec2, 4> corners = dropdown.WorldCorners();
  Vec2 low = screen.ScreenToLocal(corners[0]), high = screen.ScreenToLocal(corners[2]);
  float below = low.y - screen.LocalRect().min.y - ScreenMargin,
        above = screen.LocalRect().Max().y - high.y - ScreenMargin;
  // With length 400, below 300 and above 500, 300 < 400, so the list opens upwards at its full
  // height. With length 900, below 600 and above 500, 600 >= 500 opens it downwards, cut to 600,
  // and the rest is scrolled.
  bool down = below >= std::min(length, above);
  float height = std::min(length, down ? below : above);
  float middle = down ? low.y - height / 2 : high.y + height / 2;
  return RectTransform::Centered(high.x - low.x, height, {(low.x + high.x) / 2, middle});
}

}  // namespace

void Dropdown::Open() {
  if (list_ || entries.empty() || !InteractableInTree(Object())) return;
  SceneObject& canvas = AddOverlayCanvas(GetScene().Root(), "DropdownList", ListOrder);
  list_ = canvas;
  SceneObject& around = AddRect(canvas, "Around", RectTransform::Fill());
  around.Add<Image>({.color = Color::Clear});
  // The list hangs under the scene's root, not under the dropdown, so the dropdown may be gone
  // when this is clicked; hence the checked reference.
  around.Add<Button>().OnClick.Always([self = Ref(this)] {
    if (self) self->Close();
  });
  float length = entryHeight * float(entries.size());
  ScrollView& view = AddScrollView(canvas, "List", ListPlace(Get<RectTransform>(), RectOf(canvas), length));
  view.Content().Add<StackLayout>();
  for (int i = 0; i < int(entries.size()); ++i) AddEntry(view.Content(), i);
  // Reveal needs the entries at their final places, and queued layouts are settled only later in
  // the frame.
  RebuildLayout(view.Object());
  view.Reveal(RectOf(view.Content().Child(value_)));
}

void Dropdown::AddEntry(SceneObject& list, int index) {
  const std::string& text = entries[size_t(index)];
  bool chosen = index == value_;
  SceneObject& entry = buildEntry ? buildEntry(list, text, chosen) : AddPlainEntry(list, text, chosen);
  RectOf(entry).SetSize({RectOf(list).Size().x, entryHeight});
  // An entry from `buildEntry` may bring its own button, which is then used instead of a second
  // one.
  entry.FindOrAdd<Button>().OnClick.Always([self = Ref(this), index] {
    if (!self) return;
    // Closing comes first, so listeners of Changed run after the list was told to go.
    self->Close();
    self->SetValue(index);
  });
}

void Dropdown::Close() {
  if (list_) list_->Destroy();
}

void Dropdown::SetValue(int value) {
  int before = value_;
  SetValueWithoutNotify(value);
  // The comparison follows the clamping: with three entries and value 2, setting 7 gives 2 again
  // and raises nothing.
  if (value_ != before) Changed.Raise(value_);
}

void Dropdown::SetValueWithoutNotify(int value) {
  // Without entries the upper bound would be -1, below the lower one, which std::clamp doesn't
  // allow; the inner max makes the value 0.
  value_ = std::clamp(value, 0, std::max(0, int(entries.size()) - 1));
  Show();
}

void Dropdown::Show() {
  Label* label = Object().FindInChildren<Label>(SceneObject::Which::All);
  if (label) label->SetText(entries.empty() ? "" : entries[size_t(value_)]);
}
