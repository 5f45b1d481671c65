/*
 * Builds widgets by adding a child rectangle to a parent and hanging components on it, then mostly
 * returns the component so that the caller can adjust it. Larger pieces are put together from
 * smaller ones: a background from a picture, a veil from a colour, a portrait from two pictures in
 * a masked field. StyleOf and FrameLook turn the kit's short descriptions into the engine's
 * options. Labels are found again by object name, so "Text" ties AddButton and TabBar to
 * SetButtonText and LabelOf.
 */
#include "kit/kit.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/anim/motion.h"
#include "engine/core/app.h"
#include "engine/draw/picture_info.h"
#include "engine/draw/preload_picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "kit/sound/ui_audio.h"

namespace kit {
namespace {

TextStyle StyleOf(const LabelLook& look) {
  TextStyle style;
  style.size = look.size;
  style.color = look.color;
  style.align = look.align;
  style.vertical = look.vertical;
  style.bold = look.bold;
  style.wrap = look.wrap;
  style.minSize = look.minSize;
  style.lineSpacing = look.lineSpacing;
  // Text that may neither wrap nor shrink is cut with an ellipsis; with wrap or a minSize it has
  // another way to fit.
  style.ellipsis = !look.wrap && look.minSize <= 0;
  if (look.shadow) style.shadow = {0, -3};
  if (look.outline) style.outline = 0.17f;
  return style;
}

}  // namespace

Image::Options FrameLook(Frame frame, float scale) {
  return {
      .picture = frame.picture, .mode = Image::Mode::Sliced, .border = frame.Border(), .borderScale = scale};
}

Image& AddFrame(SceneObject& parent, std::string name, const Place& place, Frame frame, float scale) {
  return AddRect(parent, std::move(name), place).Add<Image>(FrameLook(frame, scale));
}

// Mode and scale are left alone, so the image must already be sliced, as FrameLook makes it.
void SetFrame(Image& image, Frame frame) {
  image.look.picture = frame.picture;
  image.look.border = frame.Border();
}

Image& AddPicture(SceneObject& parent, std::string name, const Place& place, Picture picture,
                  bool keepAspect) {
  Image::Options look{.picture = std::move(picture), .catchesHits = false, .keepAspect = keepAspect};
  return AddRect(parent, std::move(name), place).Add<Image>(std::move(look));
}

// The larger of the two ratios makes both sides reach. A 1080 × 1920 picture on a 1080 × 2160
// screen has ratios 1 and 1.125, so it becomes 1215 × 2160 and juts out at the sides. Neither side
// of the picture may be zero.
static Vec2 SizeToCover(Vec2 screen, const Picture& picture) {
  const Vec2 size = PictureSize(picture);
  return size * std::max(screen.x / size.x, screen.y / size.y);
}

namespace {

// Keeps a picture just large enough to cover this object's rectangle.
class CoveringPicture : public Component, public IRectListener {
 public:
  explicit CoveringPicture(Image& image) : image_(image) {}

  // The size is taken from this object, the area, and given to its child; the image may be gone by
  // then, hence the check.
  void OnRectChanged() override {
    if (image_) RectOf(image_->Object()).SetSize(SizeToCover(RectOf(Object()).Size(), image_->look.picture));
  }

 private:
  Ref<Image> image_;
};

// Shows its view only while this object's rectangle is high enough for a picture.
class Skyline : public Component, public IRectListener {
 public:
  explicit Skyline(SceneObject& view) : view_(view) {}

  // This component sits on the gap and switches the view inside it, so its own object stays active
  // while the view is hidden.
  void OnRectChanged() override {
    if (view_) view_->SetActive(RectOf(Object()).Size().y >= MinHeight);
  }

 private:
  static constexpr float MinHeight = 120;
  Ref<SceneObject> view_;
};

}  // namespace

void PreloadBackground(const Picture& picture) {
  const Vec2Int pixels = App::ScreenSize();
  // The canvas is 1080 units wide, so its height follows from the display's shape: 1440 × 3200
  // pixels give 1080 × 2400 units. The width passed on is the one that AddBackground would give
  // the picture there.
  PreloadPicture(picture, SizeToCover({1080, 1080 * float(pixels.y) / float(pixels.x)}, picture).x);
}

Image& AddBackground(SceneObject& parent, Picture picture) {
  SceneObject& area = AddRect(parent, "Background", RectTransform::Fill());
  Image& image = AddPicture(area, "Picture", {}, std::move(picture));
  // AddPicture lets taps through; a background has to stop them.
  image.look.catchesHits = true;
  // Called by hand once, so that the picture has its covering size before the rectangle changes
  // for the first time.
  area.Add<CoveringPicture>(image).OnRectChanged();
  return image;
}

SceneObject& AddWallContent(SceneObject& panel, std::string name) {
  AddBackground(panel);
  // The gap is what remains above the lowest 1920 units. It has no height on a 1920 display, and
  // its view appears from 2040 on, when the gap reaches MinHeight.
  SceneObject& gap = AddRect(panel, "Skyline", RectTransform::Fill(0, 0, 0, 1920));
  SceneObject& view = AddRect(gap, "View", RectTransform::Fill());
  // The covering picture is usually larger than the gap in one direction, and the mask cuts off
  // what juts out.
  view.Add<RectMask>();
  AddBackground(view, "scenes/scene-dusk-wide");
  AddColor(view, "CopingOutline", RectTransform::AtBottom(0, 0, 1080, 34, 34), colors::Outline);
  // Drawn over the outline, of which 6 units stay visible above and below: 34 - 22 = 12.
  AddColor(view, "Coping", RectTransform::AtBottom(0, 6, 1080, 22, 34), Color::Hex(0x525b66));
  gap.Add<Skyline>(view).OnRectChanged();
  return AddScreenContent(panel, std::move(name));
}

Image& AddColor(SceneObject& parent, std::string name, const Place& place, Color color) {
  return AddRect(parent, std::move(name), place)
      .Add<Image>(Image::Options{.color = color, .catchesHits = false});
}

Label& AddLabel(SceneObject& parent, std::string name, const Place& place, std::string text,
                const LabelLook& look) {
  return AddRect(parent, std::move(name), place).Add<Label>(Label::Options{std::move(text), StyleOf(look)});
}

Label& AddScrollingText(SceneObject& parent, const std::string& name, const Place& place) {
  SceneObject& content = AddScrollView(parent, name + "View", place).Content();
  // The layout sets the label's height from its text, so the content can outgrow the view and
  // scroll.
  content.Add<StackLayout>(StackLayout::Options{.controlHeight = true});
  return AddLabel(content, name, RectTransform::At(0, 0, place.size.x, place.size.y), "",
                  {.size = 28,
                   .align = TextAlign::Left,
                   .vertical = TextVerticalAlign::Top,
                   .bold = false,
                   .wrap = true});
}

void SetTextSize(Label& label, float size) {
  // Works on a copy of the whole style, so that colour, alignment and the rest survive the change.
  TextStyle style = label.Style();
  style.size = size;
  label.SetStyle(style);
}

std::string Colored(std::string_view text, Color color) {
  return fmt::format("<color={}>{}</color>", color.ToHex(), text);
}

Button& AddButton(SceneObject& parent, std::string name, const Place& place, const ButtonLook& look,
                  std::function<void()> clicked) {
  SceneObject& object = AddRect(parent, std::move(name), place);
  object.Add<Image>(FrameLook(look.frame, look.scale));
  LabelLook text{.size = look.size, .color = look.color, .shadow = true};
  // With a sign, both parts go into a row that centres them; without one, the text fills the
  // button. A sign without text creates no "Text" object: SetButtonText then does nothing, and
  // LabelOf must not be called.
  if (look.sign) {
    SceneObject& row = AddRect(object, "Row", RectTransform::Fill(12, 4, 12, 4));
    SceneObject& sign = AddRect(row, "Sign", RectTransform::Centered(look.signSize, look.signSize));
    sign.Add<Image>(Image::Options{.picture = look.sign, .catchesHits = false, .keepAspect = true});
    sign.Add<LayoutElement>(LayoutElement::Options{.preferred = {look.signSize, look.signSize}});
    if (!look.text.empty())
      AddLabel(row, "Text", RectTransform::Centered(100, look.size * 1.5f), look.text, text);
    // The row places its children in sibling order, so moving the sign to the end puts it right of
    // the text.
    if (look.signAfterText) sign.SetAsLastSibling();
    row.Add<StackLayout>(StackLayout::Options{.vertical = false,
                                              .spacing = look.signSize > 80 ? 24.0f : 14.0f,
                                              .align = {0.5f, 0.5f},
                                              .controlWidth = true,
                                              .controlHeight = true});
  } else {
    // Long text shrinks down to 26, but a look that is smaller from the start keeps its size: 36
    // may shrink to 26, 20 stays 20.
    text.minSize = std::min(look.size, 26.0f);
    AddLabel(object, "Text", RectTransform::Fill(14, 4, 14, 4), look.text, text);
  }
  Button& button = object.Add<Button>(Button::Options{.offPicture = Frame::ButtonOff.picture,
                                                      .offAlpha = 0.5f,
                                                      .quick = look.quick,
                                                      .isSwitch = look.isSwitch});
  // The sound comes before the action. An empty `clicked` is allowed and must be skipped, since
  // calling an empty std::function throws.
  button.OnClick.Always([clicked = std::move(clicked), silent = look.silent] {
    if (!silent) UIAudio::PlayClick();
    if (clicked) clicked();
  });
  return button;
}

void SetButtonText(Button& button, const std::string& text) {
  if (SceneObject* label = button.Object().FindDescendant("Text")) label->Get<Label>().SetText(text);
}

Label& LabelOf(const Button& button) { return button.Object().FindDescendant("Text")->Get<Label>(); }

void RunWhileGrey(Button& button) {
  // Raising OnClick runs all its listeners, the click sound included. The handler belongs to the
  // button's own event, so the captured reference doesn't outlive the button.
  button.OnRefusedClick.Always([&button] { button.OnClick.Raise(); });
}

RectTransform* RectOrNull(const Ref<Button>& button) { return button ? &RectOf(button->Object()) : nullptr; }

RectTransform* ShownRectOrNull(const Ref<Button>& button) {
  // ActiveInTree also notices a hidden parent, not just a hidden button.
  return button && button->Object().ActiveInTree() ? &RectOf(button->Object()) : nullptr;
}

Button& AddCloseButton(SceneObject& parent, const Place& place, std::function<void()> clicked, bool silent) {
  return AddButton(
      parent, "CloseButton", place,
      {.frame = Frame::ButtonSteel, .sign = "signs/sign-close", .signSize = 60, .silent = silent},
      std::move(clicked));
}

SceneObject& AddScreenContent(SceneObject& parent, std::string name) {
  return AddRect(parent, std::move(name), RectTransform::AtBottom(0, 0, 1080, 1920));
}

Label& AddScreenTitle(SceneObject& parent, std::string text, float width) {
  // The label neither wraps nor shrinks, so a title wider than `width` ends in an ellipsis.
  return AddLabel(parent, "Title", RectTransform::At(36, 40, width, 88), std::move(text),
                  {.size = 64, .align = TextAlign::Left, .shadow = true});
}

Button& AddScreenCloseButton(SceneObject& parent, std::function<void()> clicked) {
  Button& button = AddCloseButton(parent, RectTransform::At(968, 36, 92, 92), std::move(clicked));
  button.look.onlyLeadsBack = true;
  return button;
}

namespace {

// Takes its darkness from the position of its parent, the dialog, which must rest at x = 0.
// Nothing has to tell the veil when a slide begins or ends.
class Veil : public Component {
  // A dialog that is about to slide in still lies at its place of rest.
  void OnEnable() override { Get<Image>().SetColor(Color::Clear); }
  void OnLateUpdate() override {
    const RectTransform& dialog = RectOf(*Object().Parent());
    // The share of its own width by which the dialog is displaced. At 540 of 1080 it is 0.5, and
    // the alpha is 0.36. The lower limit of 1 avoids a division by zero while the dialog has no
    // width.
    const float away = std::abs(dialog.Position().x) / std::max(dialog.Size().x, 1.0f);
    Get<Image>().SetColor(colors::Shadow.WithAlpha(0.72f * (1 - Clamp01(away))));
  }
};

}  // namespace

Image& AddVeil(SceneObject& parent) {
  // The veil is a child of the dialog and so has the dialog's size as its base; 2000 units more on
  // each side take it beyond the screen's edges.
  Image& veil = AddColor(parent, "Veil", RectTransform::Fill(-2000, -2000, -2000, -2000), Color::Clear);
  veil.look.catchesHits = true;
  veil.Object().Add<Veil>();
  return veil;
}

void PopIn(SceneObject& object) {
  // Set at once, so that a repeated call starts again from 0.9. OutBack goes slightly beyond 1
  // before it settles.
  object.SetLocalScale({0.9f, 0.9f});
  Motions::Scale(object, 1, 0.18f).With(Ease::OutBack).Real();
}

// Amounts outside 0 to 1 show an empty or a full bar, and a bar that was never built or is gone is
// ignored.
void Bar::Set(float amount) const {
  if (fill) fill->SetAmount(Clamp01(amount));
}

Bar AddBar(SceneObject& parent, std::string name, const Place& place, Color color, float inset) {
  Image& back = AddFrame(parent, std::move(name), place, Frame::BarBack);
  back.look.catchesHits = false;
  Image& fill = AddColor(back.Object(), "Fill", RectTransform::Fill(inset, inset, inset, inset), color);
  // Filled mode shows a part of the picture in place of resizing it, so the inset stays the same
  // at any amount.
  fill.look.mode = Image::Mode::Filled;
  return {fill};
}

Place TabBar::TabPlace(int index, int count) const {
  const Vec2 size = RectOf(Object()).Size();
  // One gap is added to the length because the last tab has none after it. Four tabs with gap 4 on
  // a length of 996 get a step of 250: each is 246 long, and the last ends at 750 + 246 = 996.
  // `count` must not be zero.
  const float step = ((options_.vertical ? size.y : size.x) + options_.gap) / float(count);
  return options_.vertical ? RectTransform::At(0, step * float(index), size.x, step - options_.gap)
                           : RectTransform::At(step * float(index), 0, step - options_.gap, size.y);
}

// Sign and text begin at the left in a column, and are centred together in a row.
void TabBar::AddCaption(SceneObject& tab, size_t index) const {
  const std::string& text = options_.texts[index];
  LabelLook look{.size = options_.textSize, .shadow = true, .minSize = 26};
  if (options_.signs.empty() || !options_.signs[index]) {
    AddLabel(tab, "Text", RectTransform::Fill(8, 0, 8, 10), text, look);
    return;
  }
  look.align = TextAlign::Left;
  const float sign = options_.signSize, signRoom = sign * 1.2f;
  // What sign and text leave free. In a tab 300 wide, a sign of 50 takes 60 with its distance and
  // a text of 100 leaves 140, so the sign begins at 70. When little or nothing is left, the margin
  // stays 8 and the text shrinks.
  const float spare = RectOf(tab).Size().x - signRoom - TextLayout::Measure(text, StyleOf(look)).x;
  const float left = options_.vertical ? 14 : std::max(spare / 2, 8.0f);
  AddPicture(tab, "Sign", RectTransform::Anchored({0, 0.5f}, {0, 0.5f}, {left, 5}, {sign, sign}),
             options_.signs[index]);
  AddLabel(tab, "Text", RectTransform::Fill(left + signRoom, 0, 4, 10), text, look);
}

void TabBar::OnCreate() {
  for (int i = 0; i < TabCount(); ++i) {
    SceneObject& tab = AddRect(Object(), "Tab" + std::to_string(i), TabPlace(i, TabCount()));
    tab.Add<Image>(FrameLook(Frame::Tab));
    AddCaption(tab, size_t(i));
    Button& button = tab.Add<Button>({.quick = true});
    button.OnClick.Always([this, i] {
      // A tap on the chosen tab ends after the sound. For another one, Choose comes before Tapped,
      // so that listeners already read the new index from Chosen.
      if (i != chosen_ || !options_.silentWhenChosen) UIAudio::PlayClick();
      if (i == chosen_) return;
      Choose(i);
      Tapped.Raise(i);
    });
    tabs_.emplace_back(button);
  }
  // Gives the first tab its chosen look; until here all tabs look alike.
  Choose(chosen_);
}

// Also works before the tabs exist: the index is kept, and OnCreate applies it.
void TabBar::Choose(int index) {
  chosen_ = index;
  for (size_t i = 0; i < tabs_.size(); ++i) {
    bool chosen = int(i) == index;
    SetFrame(tabs_[i]->Get<Image>(), chosen ? Frame::TabChosen : Frame::Tab);
    Label& label = LabelOf(*tabs_[i]);
    // Only colour and shadow differ between the two looks; the copy keeps the size and alignment
    // from AddCaption.
    TextStyle style = label.Style();
    style.color = chosen ? colors::OnChosenTab : colors::Text;
    style.shadow = chosen ? Vec2{} : Vec2{0, -3};
    label.SetStyle(style);
  }
}

void TabBar::ShowFirstTabs(int count) {
  // More than there are means all. With 0 every tab is hidden and TabPlace isn't called, so
  // nothing is divided by zero. The choice doesn't change, even if its tab is hidden.
  count = std::min(count, TabCount());
  for (int i = 0; i < TabCount(); ++i) {
    Tab(i).Object().SetActive(i < count);
    if (i < count) RectOf(Tab(i).Object()).SetPlace(TabPlace(i, count));
  }
}

Button& TabBar::Tab(int index) const { return *tabs_[size_t(index)]; }

TabBar& AddTabBar(SceneObject& parent, std::string name, const Place& place, TabBar::Options options) {
  return AddRect(parent, std::move(name), place).Add<TabBar>(std::move(options));
}

Image& AddPortrait(SceneObject& parent, std::string name, const Place& place, Picture picture) {
  SceneObject& field = AddRect(parent, std::move(name), place);
  field.Add<RectMask>();
  const Vec2 size = RectOf(field).Size(), dusk = SizeToCover(size, "scenes/scene-dusk");
  AddPicture(field, "Dusk", RectTransform::Centered(dusk.x, dusk.y), "scenes/scene-dusk");
  // The picture gets a square as wide or high as the field's longer side, standing on the middle
  // of its lower edge. In a field of 300 × 400 it is 400 × 400, and the mask cuts 50 off at each
  // side.
  float side = std::max(size.x, size.y);
  return AddPicture(field, "Picture", RectTransform::Anchored({0.5f, 0}, {0.5f, 0}, {}, {side, side}),
                    std::move(picture));
}

}  // namespace kit
