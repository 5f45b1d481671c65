/*
 * Draws the two explanations of the cataclysms, a summary plate for the top of the list and a
 * detail page, and tells which colour and sign belong to a type. Both drawings and both lookups
 * read one constant table, so a changed entry shows in each of them. The numbers in the rule texts
 * are formatted from the constants of the code that owns the rules. Nothing is remembered between
 * calls: each Add function puts new objects under the parent it is given.
 */
#include "screens/vehicles/cataclysm_guide.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/cataclysm.h"
#include "basics/character_names.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/text.h"

namespace CataclysmGuide {
namespace {

using T = RectTransform;

struct Look {
  CataclysmType type;
  const char* sign;
  Color color;
  Vec2 disc;  // its centre on the detail page
  const char* effect;
};
// Each counters the next.
constexpr Look Looks[] = {
    {CataclysmType::Radiation, "signs/sign-radiation", Color::Hex(0xa8d64a), {540, 468}, "每秒造成伤害"},
    {CataclysmType::Ossification,
     "signs/sign-ossification",
     Color::Hex(0xe6dcc0),
     {726, 603},
     "提高免伤，满层触发短暂无敌"},
    {CataclysmType::Weathering, "signs/sign-weathering", Color::Hex(0xcdb080), {655, 823}, "降低闪避和抗性"},
    {CataclysmType::PyroErosion,
     "signs/sign-pyro-erosion",
     Color::Hex(0xff8a4d),
     {425, 823},
     "降低治疗效果，满层后爆发伤害"},
    {CataclysmType::Frostbite,
     "signs/sign-frostbite",
     Color::Hex(0x7fd0f0),
     {354, 603},
     "降低攻击速度，满层后冻结目标"},
};

// The y is the top of the heading on the detail page; the text starts 52 below it.
struct Rule {
  float y;
  const char* heading;
  std::string text;
};
std::vector<Rule> Rules() {
  using namespace CataclysmResolver;
  using Vehicle = VehicleDefinitionSO;
  // Turns a damage factor into a signed change: 1.25 gives 25 and 0.8 gives -20, which the format
  // {:+} prints as +25 and -20. Rounding matters because 0.8f - 1 is not exactly -0.2.
  const auto percent = [](float multiplier) { return RoundToInt((multiplier - 1) * 100); };
  return {
      {936, "灾厄",
       fmt::format("命中就叠灾厄，等级越高叠得越多。\n骨化只叠自己；其余叠对方，开局、定时的敌我都叠。\n"
                   "克制对方或只有自己带灾厄：伤害 {:+}%，反之 {:+}%。",
                   percent(AdvantageDamageMultiplier), percent(DisadvantageDamageMultiplier))},
      {1158, "升级",
       fmt::format("最高{}级。消耗晶石，和同种同灾厄的空闲1级载具：\n升2级要{}辆，升3级要{}辆。",
                   Vehicle::MaxLevel, Vehicle::GetUpgradeMaterialCount(2),
                   Vehicle::GetUpgradeMaterialCount(3))},
      {1334, "分解", "空闲且未锁定的载具可以拆成晶石。"},
      {1464, "转灾厄",
       fmt::format("1级载具花{}金币，随机换一种灾厄，普通的也行。",
                   VehicleInventoryManager::CataclysmRerollGoldCost)},
  };
}

// Null for a type without an entry, such as None, so callers need a fallback. The pointer leads
// into the constant table and stays valid.
const Look* LookOf(CataclysmType type) {
  const auto look = std::ranges::find(Looks, type, &Look::type);
  return look == std::end(Looks) ? nullptr : look;
}

std::string ColoredName(const Look& look) {
  return kit::Colored(CataclysmDisplayName(look.type), look.color);
}

void AddRing(SceneObject& page) {
  kit::AddPicture(page, "Ring", T::At(280, 404, 520, 484), "scenes/scene-cataclysm-ring");
  for (const Look& look : Looks) {
    // Sign and name are placed around the disc's centre. For Radiation at 540, 468 the sign starts
    // at 514, 424 and the name at 490, 471.
    kit::AddPicture(page, "Sign", T::At(look.disc.x - 26, look.disc.y - 44, 52, 52), look.sign);
    kit::AddLabel(page, "Name", T::At(look.disc.x - 50, look.disc.y + 3, 100, 42),
                  CataclysmDisplayName(look.type), {.size = 28, .color = look.color});
  }
  // The box is centred on 540, 664, which is the mean of the five disc centres.
  kit::AddLabel(page, "Counters", T::At(440, 632, 200, 64), "克制", {.size = 42, .color = kit::colors::Gold});
}

}  // namespace

Color ColorOf(CataclysmType type) { return LookOf(type) ? LookOf(type)->color : kit::colors::Quiet; }
Picture SignOf(CataclysmType type) { return LookOf(type) ? Picture(LookOf(type)->sign) : Picture(); }

void AddSummary(SceneObject& list) {
  SceneObject& plate =
      kit::AddFrame(list, "CataclysmDescription", T::At(0, 0, 1040, SummaryHeight), kit::Frame::Plate)
          .Object();
  std::string order = "克制顺序：";
  // Five rows of 38 fit: the last starts at 228 and its label ends at 270, within the height of
  // 284. A sixth would end at 308, so a longer table needs a higher plate.
  float y = 76;
  for (const Look& look : Looks) {
    order += ColoredName(look) + " > ";
    kit::AddPicture(plate, "Sign", T::At(28, y + 4, 34, 34), look.sign);
    kit::AddLabel(plate, "Effect", T::At(74, y, 940, 42), ColoredName(look) + "：" + look.effect,
                  {.size = 28, .align = TextAlign::Left, .bold = false});
    y += 38;
  }
  // Added after the loop, which collects the names. Repeating the first name closes the circle of
  // counters.
  kit::AddLabel(plate, "Order", T::At(28, 14, 984, 52), order + ColoredName(Looks[0]),
                {.align = TextAlign::Left});
  kit::AddColor(plate, "Line", T::At(28, 70, 984, 3), kit::colors::Divider);
}

// The close button only calls the given function; hiding the page is up to the caller, who gets
// the page back for that.
SceneObject& AddDetailPage(SceneObject& panel, std::function<void()> closed) {
  SceneObject& page = AddRect(panel, "DetailPage", T::Centered(1080, 1920));
  kit::AddVeil(page);
  kit::AddFrame(page, "Frame", T::At(60, 260, 960, 1520), kit::Frame::Panel, 1.5f);
  kit::AddLabel(page, "Title", T::At(60, 282, 960, 84), "载具与灾厄", {.size = 52, .shadow = true});
  kit::AddFrame(page, "Body", T::At(100, 376, 880, 1224), kit::Frame::Inset);
  AddRing(page);
  kit::AddColor(page, "Line", T::At(136, 908, 808, 3), kit::colors::Divider);
  for (const Rule& rule : Rules()) {
    kit::AddLabel(page, "Heading", T::At(136, rule.y, 808, 54), rule.heading,
                  {.size = 36, .color = kit::colors::Gold, .align = TextAlign::Left});
    kit::AddLabel(
        page, "Rule", T::At(136, rule.y + 52, 808, 144), rule.text,
        {.align = TextAlign::Left, .vertical = TextVerticalAlign::Top, .bold = false, .wrap = true});
  }
  kit::AddButton(page, "CloseButton", T::At(324, 1628, 432, 112),
                 {.text = "关闭", .frame = kit::Frame::ButtonSteel, .scale = 1.5f}, std::move(closed));
  return page;
}

}  // namespace CataclysmGuide
