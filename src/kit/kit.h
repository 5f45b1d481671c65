#pragma once
#include <functional>
#include <string>

#include "engine/ui/graphic.h"
#include "engine/ui/scroll.h"
#include "engine/ui/widgets.h"

// The pieces that all screens are made of: frames, texts, buttons, bars. Places are in canvas units,
// for example RectTransform::At(x, y, width, height) from the upper left corner.
namespace kit {

namespace colors {
inline constexpr Color Text = Color::Hex(0xf0e4cd), Quiet = Color::Hex(0xa9b3bd), Gold = Color::Hex(0xf2b650),
                       Good = Color::Hex(0x8fcf74), Bad = Color::Hex(0xff7a63),
                       Elsewhere = Color::Hex(0x79c7c9), Off = Color::Hex(0x6d7884),
                       OnChosenTab = Color::Hex(0x2b1c0c), Shadow = Color::Hex(0x0f1114),
                       Outline = Color::Hex(0x15171b), Divider = Color::Hex(0x4a535e);
}

// A picture that stretches, but for its border.
struct Frame {
  const char* picture;
  float sides = 20, ends = 20;  // the border's width, and its height at top and bottom
  Painter::Border Border() const { return {sides, ends, sides, ends}; }

  static const Frame Button, ButtonSteel, ButtonBlue, ButtonGold, ButtonOlive, ButtonOff, Tab, TabChosen;
  static const Frame Panel, Popup, Inset, Plate, PlateRust, Tile, Card, CardEnemy, CardUnit, Slab;
  static const Frame Slot, CellItem, BarBack, Toast, TitlePlate, Tip;
  static const Frame Chosen;     // corners around the selected element
  static const Frame Highlight;  // around the tutorial's target
};
inline constexpr Frame Frame::Button{"ui/button"}, Frame::ButtonSteel{"ui/button-steel"},
    Frame::ButtonBlue{"ui/button-blue"}, Frame::ButtonGold{"ui/button-gold"},
    Frame::ButtonOlive{"ui/button-olive"}, Frame::ButtonOff{"ui/button-off"}, Frame::Tab{"ui/tab"},
    Frame::TabChosen{"ui/tab-chosen"}, Frame::Panel{"ui/panel", 28, 28}, Frame::Popup{"ui/popup", 44, 44},
    Frame::Inset{"ui/inset"}, Frame::Plate{"ui/plate"}, Frame::PlateRust{"ui/plate-rust"},
    Frame::Tile{"ui/tile"}, Frame::Card{"ui/card"}, Frame::CardEnemy{"ui/card-enemy"},
    Frame::CardUnit{"ui/card-unit"}, Frame::Slab{"ui/slab"}, Frame::Slot{"ui/slot", 16, 16},
    Frame::CellItem{"ui/cell-item", 16, 16}, Frame::BarBack{"ui/bar-back", 16, 16},
    Frame::Toast{"ui/toast", 24}, Frame::TitlePlate{"ui/title-plate", 70}, Frame::Tip{"ui/tip"},
    Frame::Chosen{"ui/frame-chosen", 40, 40}, Frame::Highlight{"ui/highlight", 42, 42};

using Place = RectTransform::Options;

// `scale` 1.5 is for buttons at least 110 high, dialogs and the battle's grid.
Image::Options FrameLook(Frame frame, float scale = 1);
Image& AddFrame(SceneObject& parent, std::string name, const Place& place, Frame frame, float scale = 1);
void SetFrame(Image& image, Frame frame);  // keeps its scale
Image& AddPicture(SceneObject& parent, std::string name, const Place& place, Picture picture,
                  bool keepAspect = true);
// Covers a whole screen, whatever its shape, and catches the taps that nothing on it takes.
Image& AddBackground(SceneObject& parent, Picture picture = "scenes/scene-wall");
// The wall behind a screen that is 1920 high and stands on the lower edge, and the object for its content.
// A taller display shows the skyline above the wall.
SceneObject& AddWallContent(SceneObject& panel, std::string name = "Content");
void PreloadBackground(const Picture& picture = "scenes/scene-wall");
Image& AddColor(SceneObject& parent, std::string name, const Place& place, Color color);

struct LabelLook {
  float size = 32;
  Color color = colors::Text;
  TextAlign align = TextAlign::Center;
  TextVerticalAlign vertical = TextVerticalAlign::Middle;
  bool bold = true;
  bool shadow = false;   // titles and labels on buttons, tabs and bars
  bool outline = false;  // for text over pictures
  bool wrap = false;
  float minSize = 0;  // long text shrinks to this size instead of being cut
  float lineSpacing = 1;
};
Label& AddLabel(SceneObject& parent, std::string name, const Place& place, std::string text,
                const LabelLook& look = {});
// A wrapping label that scrolls when it is longer than `place`.
Label& AddScrollingText(SceneObject& parent, const std::string& name, const Place& place);
void SetTextSize(Label& label, float size);
std::string Colored(std::string_view text, Color color);  // as part of a label's text

struct ButtonLook {
  std::string text;
  float size = 36;
  Frame frame = Frame::Button;
  float scale = 1;  // of the frame
  Picture sign;     // an icon left of the text; both are centred together
  float signSize = 44;
  bool signAfterText = false;
  Color color = colors::Text;
  bool silent = false;    // no click sound: for buttons whose action plays its own
  bool quick = false;     // as in Button::Options: for previous, next and the like
  bool isSwitch = false;  // as there: for a button that turns something on and off
};
// The label's object is called "Text", the sign's "Sign".
Button& AddButton(SceneObject& parent, std::string name, const Place& place, const ButtonLook& look,
                  std::function<void()> clicked = {});
void SetButtonText(Button& button, const std::string& text);
Label& LabelOf(const Button& button);  // it must have one
// For an action that refuses with a reason: a tap on the grey button runs it too, and so tells the reason.
void RunWhileGrey(Button& button);
// For the tutorial's pointer. Null before the button is built; the second also while it is hidden.
RectTransform* RectOrNull(const Ref<Button>& button);
RectTransform* ShownRectOrNull(const Ref<Button>& button);
// For previous and next buttons: wraps at both ends. `count` must be positive.
constexpr int WrapIndex(int index, int count) { return (index % count + count) % count; }
// The steel button with the cross.
Button& AddCloseButton(SceneObject& parent, const Place& place, std::function<void()> clicked,
                       bool silent = false);

// The parts that full screens share. The content is 1080 × 1920 and stays at the bottom of a taller screen.
SceneObject& AddScreenContent(SceneObject& parent, std::string name = "Content");
Label& AddScreenTitle(SceneObject& parent, std::string text, float width = 500);
Button& AddScreenCloseButton(SceneObject& parent, std::function<void()> clicked);

// Darkens everything behind a dialog and catches its taps. Fades as the dialog slides away.
Image& AddVeil(SceneObject& parent);

// A short scale-up for an element that appears or changes abruptly.
void PopIn(SceneObject& object);

// A bar whose fill lies `inset` inside its back.
struct Bar {
  Ref<Image> fill;
  void Set(float amount) const;
};
Bar AddBar(SceneObject& parent, std::string name, const Place& place, Color color, float inset = 6);

// A row or column of tabs; one is chosen.
class TabBar : public Component {
 public:
  struct Options {
    std::vector<std::string> texts;
    std::vector<Picture> signs;  // as many as texts, or none; some may be empty
    bool vertical = false;
    float gap = 4, textSize = 32, signSize = 50;
    bool silentWhenChosen = false;  // a tap on the chosen tab plays no click
  };
  explicit TabBar(Options options) : options_(std::move(options)) {}
  int Chosen() const { return chosen_; }
  void Choose(int index);  // doesn't raise Tapped
  int TabCount() const { return int(options_.texts.size()); }
  void ShowFirstTabs(int count);  // they share the whole bar
  Button& Tab(int index) const;
  Event<int> Tapped;  // the player chose a different tab

 private:
  void OnCreate() override;
  Place TabPlace(int index, int count) const;
  void AddCaption(SceneObject& tab, size_t index) const;
  Options options_;
  std::vector<Ref<Button>> tabs_;
  int chosen_ = 0;
};
TabBar& AddTabBar(SceneObject& parent, std::string name, const Place& place, TabBar::Options options);

// A picture aligned to the bottom of its field, over the dusk backdrop, masked to the field.
Image& AddPortrait(SceneObject& parent, std::string name, const Place& place, Picture picture);

}  // namespace kit
