/*
 * Builds one screen of sample widgets and a camp button that opens it. BuildWidgetGallery
 * registers the panel and adds the shortcut; OnBuild fills the panel group by group, roughly from
 * top to bottom. The groups sit at fixed coordinates of the panel, so one that grows or moves can
 * run into its neighbours. The samples hold constant data, and nothing here reads back what is
 * typed or chosen in them.
 */
#include "devtools/widget_gallery.h"

#include <fmt/format.h>

#include "engine/ui/layout.h"
#include "items/item_database.h"
#include "kit/kit.h"
#include "kit/ui_manager.h"

using kit::Frame;

void BuildWidgetGallery(UIManager& panels, SceneObject& camp) {
  AddPanel<WidgetGallery>(panels, UILayer::Base);
  // The callback looks the manager up when the button is pressed, so it holds no reference to the
  // one passed in.
  kit::AddButton(camp, "GalleryShortcut", RectTransform::At(840, 330, 200, 88),
                 {.text = "控件", .frame = Frame::ButtonSteel},
                 [] { UIManager::Require().Open<WidgetGallery>(); });
}

void WidgetGallery::OnBuild() {
  kit::AddBackground(Object());
  kit::AddScreenCloseButton(Object(), [this] { Close(); });
  kit::AddLabel(Object(), "Title", RectTransform::At(36, 46, 600, 76), "控件",
                {.size = 52, .align = TextAlign::Left, .shadow = true});
  AddButtons();
  AddTexts();
  AddInputs();
  AddList();
  AddPictures();
}

void WidgetGallery::AddButtons() {
  static constexpr struct {
    Frame frame;
    const char* text;
  } GalleryButtons[] = {{Frame::Button, "确认"},      {Frame::ButtonSteel, "返回"},
                        {Frame::ButtonBlue, "无尽"},  {Frame::ButtonGold, "领取"},
                        {Frame::ButtonOlive, "开启"}, {Frame::Button, "不可用"}};
  // At a pitch of 175 the buttons leave gaps of 10. The last starts at 20 + 175 * 5 = 895 and ends
  // at 1060, level with the right edge of the text frame. The loop count has to match the table.
  for (int i = 0; i < 6; ++i) {
    Button& button = kit::AddButton(
        Object(), "Button" + std::to_string(i), RectTransform::At(20 + 175 * float(i), 150, 165, 92),
        {.text = GalleryButtons[i].text, .size = 32, .frame = GalleryButtons[i].frame});
    // Only the last button is disabled. It shares its frame with the first, which shows both
    // states of the same frame.
    button.SetInteractable(i < 5);
  }
  kit::AddButton(Object(), "LargeButton", RectTransform::At(20, 262, 700, 136),
                 {.text = "探索", .size = 64, .scale = 1.5f, .sign = "menu/menu-maps", .signSize = 116});
  kit::AddTabBar(Object(), "Tabs", RectTransform::At(740, 290, 320, 88), {.texts = {"背包", "药箱"}});
}

void WidgetGallery::AddTexts() {
  // The labels are siblings of this frame, not its children, so they use panel coordinates and
  // don't move along with it.
  kit::AddFrame(Object(), "Texts", RectTransform::At(20, 418, 1040, 330), Frame::Inset);
  kit::AddLabel(Object(), "Wrapped", RectTransform::At(44, 436, 620, 150),
                "天黑前回来。<color=#F2B650>带不走的</"
                "color>，就不是你的。那一夜，所有信号都变成了噪音，电网、广播、导航一起哑了。",
                {.size = 28,
                 .align = TextAlign::Left,
                 .vertical = TextVerticalAlign::Top,
                 .bold = false,
                 .wrap = true});
  kit::AddLabel(Object(), "Line", RectTransform::At(44, 596, 620, 50), "每件东西都说得清自己有什么用",
                {.size = 32, .align = TextAlign::Left});
  // Sixteen full-width characters at size 52 take about 832, more than the 620 available, so the
  // label has to shrink to roughly 38, still above its minimum of 26.
  kit::AddLabel(Object(), "Shrunk", RectTransform::At(44, 656, 620, 60), "太长的标题会缩小到刚好放得下为止",
                {.size = 52, .align = TextAlign::Left, .minSize = 26});
  float y = 436;
  // Each box is 1.4 times its text size but y advances by only 1.22 times, so neighbouring boxes
  // overlap slightly. The last starts near 621 and ends near 711, inside the frame that ends at
  // 748. Sizes 52 and 64 also get an outline.
  for (float size : {26.0f, 32.0f, 42.0f, 52.0f, 64.0f}) {
    kit::AddLabel(Object(), "Size", RectTransform::At(690, y, 350, size * 1.4f),
                  fmt::format("{} 号清晰", size),
                  {.size = size, .align = TextAlign::Left, .outline = size > 50});
    y += size * 1.22f;
  }
}

void WidgetGallery::AddInputs() {
  Image& field = kit::AddFrame(Object(), "InputField", RectTransform::At(20, 768, 420, 92), Frame::Plate);
  kit::AddLabel(field.Object(), "Placeholder", RectTransform::Fill(24, 0, 24, 0), "输入名字…",
                {.color = kit::colors::Off, .align = TextAlign::Left});
  kit::AddLabel(field.Object(), "Text", RectTransform::Fill(24, 0, 24, 0), "", {.align = TextAlign::Left});
  field.Object().Add<InputField>(InputField::Options{.maxCharacters = 8});

  Image& toggle = kit::AddFrame(Object(), "Toggle", RectTransform::At(460, 768, 92, 92), Frame::Plate);
  kit::AddPicture(toggle.Object(), "Check", RectTransform::Centered(60, 60), "signs/sign-ticked");
  // The checkmark is given by the name of a child object, so it must match the name of the picture
  // above.
  toggle.Object().Add<Toggle>(Toggle::Options{.checkmark = "Check"}).SetIsOn(true);

  Image& dropdown =
      kit::AddFrame(Object(), "Dropdown", RectTransform::At(572, 768, 488, 92), Frame::PlateRust);
  kit::AddLabel(dropdown.Object(), "Text", RectTransform::Fill(24, 0, 24, 0), "", {.align = TextAlign::Left});
  auto& choice = dropdown.Object().Add<Dropdown>();
  choice.entries = {"普通", "困难", "噩梦"};
  // The entries are filled in before the value that selects one of them.
  choice.SetValueWithoutNotify(1);
}

void WidgetGallery::AddList() {
  kit::AddFrame(Object(), "List", RectTransform::At(20, 880, 500, 560), Frame::Inset);
  ScrollView& list = AddScrollView(Object(), "ScrollView", RectTransform::At(34, 894, 440, 532));
  list.Content().Add<StackLayout>(
      StackLayout::Options{.spacing = 8, .controlWidth = true, .expandWidth = true});
  list.Content().Add<SizeFitter>();
  // Twelve rows of 100 with gaps of 8 need 12 * 100 + 11 * 8 = 1288, more than the 532 of the
  // view, so there is something to scroll.
  for (int i = 1; i <= 12; ++i) {
    Image& row = kit::AddFrame(list.Content(), "Row", RectTransform::Centered(440, 100), Frame::Card);
    kit::AddLabel(row.Object(), "Text", RectTransform::Fill(24, 0, 24, 0), fmt::format("第 {} 项", i),
                  {.align = TextAlign::Left});
  }
  // The track belongs to the panel and stands to the right of the view, which ends at 34 + 440 =
  // 474, so it stays in place while the content scrolls.
  Image& track = kit::AddFrame(Object(), "ScrollBar", RectTransform::At(480, 894, 28, 532), Frame::BarBack);
  Image& handle =
      kit::AddColor(track.Object(), "Handle", RectTransform::Fill(4, 4, 4, 4), kit::colors::Quiet);
  auto& bar = track.Object().Add<ScrollBar>();
  bar.SetHandle(handle.Object());
  list.SetBar(bar);
}

void WidgetGallery::AddPictures() {
  float amounts[] = {1, 0.6f, 0.2f};
  Color colors[] = {kit::colors::Good, kit::colors::Elsewhere, kit::colors::Bad};
  // Amounts and colours are paired by index: full, 0.6 and 0.2.
  for (int i = 0; i < 3; ++i)
    kit::AddBar(Object(), "Bar", RectTransform::At(540, 880 + 52 * float(i), 520, 44), colors[i])
        .Set(amounts[i]);
  for (int i = 0; i < 5; ++i) {
    Image& cell = kit::AddFrame(Object(), "Rarity", RectTransform::At(540 + 105 * float(i), 1046, 100, 100),
                                Frame::CellItem);
    // The index is cast straight to Rarity, so the cells show the values 0 to 4 in order.
    cell.SetColor(RarityColor(Rarity(i)));
  }
  // Outline, flash and dissolve effects.
  for (int i = 0; i < 3; ++i) {
    Image& hero = kit::AddPortrait(
        Object(), "Portrait", RectTransform::At(540 + 177 * float(i), 1166, 166, 270), "people/hero-doctor");
    // Each portrait shows one effect, with the other two at zero so that they don't mix.
    hero.look.outline = i == 0 ? 8 : 0;
    hero.look.outlineColor = kit::colors::Gold;
    hero.effects.flashStrength = i == 1 ? 0.7f : 0;
    hero.effects.dissolveAmount = i == 2 ? 0.45f : 0;
  }
  kit::AddFrame(Object(), "Frames", RectTransform::At(20, 1460, 1040, 420), Frame::Panel, 1.5f);
  // Six frames at a pitch of 164 run from 56 to 56 + 5 * 164 + 150 = 1026, within the panel frame
  // that ends at 1060.
  float x = 56;
  for (Frame frame : {Frame::Inset, Frame::Plate, Frame::Tile, Frame::Card, Frame::CardEnemy, Frame::Slot}) {
    kit::AddFrame(Object(), "Frame", RectTransform::At(x, 1500, 150, 150), frame);
    x += 164;
  }
  kit::AddFrame(Object(), "TitlePlate", RectTransform::At(190, 1690, 700, 152), Frame::TitlePlate);
  // The text has the same rectangle as the plate but is not its child; move both together.
  kit::AddLabel(Object(), "PlateText", RectTransform::At(190, 1690, 700, 152), "胜利",
                {.size = 84, .color = kit::colors::Gold, .shadow = true});
}
