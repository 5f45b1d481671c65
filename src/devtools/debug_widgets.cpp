/*
 * Builds the controls that the developer panels share out of the kit's frames and labels. The
 * button, input and dropdown helpers fix a look and return the new component, while AddFrame
 * dresses a whole panel. Output is the only part that keeps state: Output::Add creates its scroll
 * view and label, and SetText then measures each new text and sizes the scrolled content to fit.
 */
#include "devtools/debug_widgets.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/text.h"

namespace DebugWidgets {
namespace {

constexpr float OutputPadding = 10;
constexpr kit::LabelLook FieldText = {.size = 28, .align = TextAlign::Left, .minSize = 26};

// Turns each tab into a position tag that counts from the start of the line, so columns line up
// whatever the width of the text before them. The count starts again at each newline: "a\tb\tc"
// becomes "a<pos=6%>b<pos=12%>c".
std::string AlignColumns(const std::string& text) {
  constexpr int ColumnPercent = 6;
  std::string aligned;
  int column = 0;
  for (char c : text) {
    if (c == '\n') column = 0;
    if (c == '\t')
      aligned += fmt::format("<pos={}%>", ++column * ColumnPercent);
    else
      aligned += c;
  }
  return aligned;
}

}  // namespace

Button& AddButton(SceneObject& parent, std::string name, const kit::Place& place, std::string text) {
  return kit::AddButton(parent, std::move(name), place,
                        {.text = std::move(text), .size = 28, .frame = kit::Frame::ButtonBlue});
}

InputField& AddInput(SceneObject& parent, std::string name, const kit::Place& place,
                     std::string placeholder) {
  SceneObject& field = kit::AddFrame(parent, std::move(name), place, kit::Frame::Plate).Object();
  kit::AddLabel(field, "Placeholder", RectTransform::Fill(20, 0, 20, 0), std::move(placeholder), FieldText)
      .SetColor(kit::colors::Off);
  kit::AddLabel(field, "Text", RectTransform::Fill(20, 0, 20, 0), "", FieldText);
  return field.Add<InputField>();
}

Dropdown& AddDropdown(SceneObject& parent, std::string name, const kit::Place& place) {
  SceneObject& field = kit::AddFrame(parent, std::move(name), place, kit::Frame::PlateRust).Object();
  kit::AddLabel(field, "Text", RectTransform::Fill(16, 0, 16, 0), "",
                {.size = 26, .align = TextAlign::Left, .wrap = true});
  return field.Add<Dropdown>();
}

void AddFrame(SceneObject& parent, std::string title, std::string warning, std::function<void()> closed) {
  AddRect(parent, "Background", RectTransform::Fill()).Add<Image>({.color = Color::Hex(0x141a24, 0.97f)});
  kit::AddLabel(parent, "Title", RectTransform::At(20, 6, 756, 52), std::move(title),
                {.size = 34, .align = TextAlign::Left, .minSize = 26});
  kit::AddLabel(parent, "Warning", RectTransform::At(20, 58, 756, 40), std::move(warning),
                {.size = 26, .color = kit::colors::Bad, .align = TextAlign::Left});
  kit::AddCloseButton(parent, RectTransform::At(972, 8, 88, 88), std::move(closed));
}

Output& Output::Add(SceneObject& parent, std::string name, const kit::Place& place, float textWidth) {
  SceneObject& frame = kit::AddFrame(parent, std::move(name), place, kit::Frame::Inset).Object();
  auto& output = frame.Add<Output>();
  output.textWidth_ = textWidth;
  // Sideways scrolling is on only when a positive width was asked for; otherwise the text wraps to
  // the view.
  output.view_ =
      AddScrollView(frame, "Scroll", RectTransform::Fill(8, 8, 8, 8), {.horizontal = textWidth > 0});
  output.label_ = kit::AddLabel(output.view_->Content(), "Text", RectTransform::Fill(), "",
                                {.size = 26,
                                 .align = TextAlign::Left,
                                 .vertical = TextVerticalAlign::Top,
                                 .bold = false,
                                 .wrap = true});
  return output;
}

void Output::SetText(const std::string& text) {
  const Vec2 view = RectOf(view_->Object()).Size();
  // The widest of the three wins. A view 835 wide with no asked width gives 835 - 20 = 815, and
  // the 1 keeps the width positive while the view has no size yet.
  const float width = std::max({textWidth_, view.x - 2 * OutputPadding, 1.0f});
  // The text must be in the label before PreferredSize is read below, or the height would be that
  // of the previous text.
  label_->SetText(AlignColumns(text));
  RectTransform& rect = RectOf(label_->Object());
  rect.SetPlace(
      RectTransform::At(OutputPadding, OutputPadding, width, 1));  // the height depends on the width
  const float height = label_->PreferredSize().y;
  rect.SetPlace(RectTransform::At(OutputPadding, OutputPadding, width, height));
  view_->Stop();
  // The content is pinned to the top left corner with no offset, which brings the view back to the
  // top. It is never lower than the view: a text 100 high in a view of 166 gives 166, one of 300
  // gives 320.
  RectOf(view_->Content())
      .SetPlace(RectTransform::Anchored(
          {0, 1}, {0, 1}, {}, {width + 2 * OutputPadding, std::max(view.y, height + 2 * OutputPadding)}));
}

}  // namespace DebugWidgets
