/*
 * Builds the sheet's top widgets once in the constructor; later calls only change their content.
 * Show fills in the portrait and the identity texts and ends with ShowBars, which can also be
 * called alone when just the numbers move. Each bar update passes through Set, whose result tells
 * whether the visible text differs, and ShowBars combines those results for its caller.
 */
#include "screens/character/sheet_header.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/character_names.h"
#include "engine/core/text.h"
#include "screens/character/sheet_texts.h"

namespace {

// Blank names are skipped: the template's name comes first, then the character's own, and the id
// is the last resort.
const std::string& SheetName(const CharacterRuntime& character) {
  if (!IsBlank(character.Template().characterName)) return character.Template().characterName;
  return IsBlank(character.CharacterName()) ? character.CharacterId() : character.CharacterName();
}

// A null character still gets the text for class None, without a level. Level 0 is shown as
// "Lv.1".
std::string ClassAndLevelText(const CharacterRuntime* character) {
  const std::string className = SheetTexts::Highlighted(
      ClassDisplayName(character ? character->Template().classId : CharacterClass::None));
  return character ? fmt::format("{}  Lv.{}", className, std::max(character->Level(), 1)) : className;
}

}  // namespace

SheetHeader::SheetHeader(SceneObject& content) {
  using T = RectTransform;
  kit::AddFrame(content, "PortraitFrame", T::At(20, 36, 276, 276), kit::Frame::Inset);
  portrait_ = kit::AddPortrait(content, "Portrait", T::At(28, 44, 260, 260), {});

  SceneObject& title = AddRect(content, "Identity", T::At(320, 34, 420, 108));
  title_ = {title,
            kit::AddLabel(title, "Name", T::At(0, 0, 420, 64), "",
                          {.size = 52, .align = TextAlign::Left, .shadow = true}),
            kit::AddLabel(title, "ClassAndLevel", T::At(0, 64, 420, 44), "", {.align = TextAlign::Left})};
  // The strip covers the lowest 78 units of the portrait: 226 + 78 = 304, which is also 44 + 260.
  SceneObject& caption =
      kit::AddColor(content, "Caption", T::At(28, 226, 260, 78), kit::colors::Shadow.WithAlpha(0.72f))
          .Object();
  caption_ = {caption, kit::AddLabel(caption, "Name", T::At(0, 0, 260, 44), ""),
              kit::AddLabel(caption, "ClassAndLevel", T::At(0, 40, 260, 36), "", {.size = 26})};

  healthBar_ = AddResourceBar(content, 0, "health");
  manaBar_ = AddResourceBar(content, 1, "mana");
  expBar_ = AddResourceBar(content, 2, "exp");
}

SheetHeader::ResourceBarUI SheetHeader::AddResourceBar(SceneObject& content, int row,
                                                       const std::string& name) {
  // Rows are 55 apart and bars 50 high, so 5 units stay free between them; row 2 starts at 149 +
  // 110 = 259.
  const float top = 149 + 55 * float(row);
  kit::AddPicture(content, "Sign_" + name, RectTransform::At(318, top + 2, 46, 46), "signs/sign-" + name);
  const kit::Bar bar =
      kit::AddBar(content, "Bar_" + name, RectTransform::At(374, top, 686, 50), Color::White);
  bar.fill->SetPicture("ui/bar-" + name);
  // The label is a sibling of the fill, not its child, so it spans the parent's rectangle however
  // far the bar is filled.
  return {bar, kit::AddLabel(*bar.fill->Object().Parent(), "Text", RectTransform::Fill(), "",
                             {.size = 28, .color = Color::White, .shadow = true})};
}

void SheetHeader::Show(const CharacterRuntime* character, bool besideClock) {
  const Picture portrait = character ? character->Template().characterPortrait : Picture();
  portrait_->SetPicture(portrait);
  portrait_->SetEnabled(bool(portrait));
  title_.root->SetActive(!besideClock);
  caption_.root->SetActive(besideClock);
  // Only the visible block receives texts. The other keeps its old ones, so switching
  // `besideClock` has to go through Show.
  const Identity& identity = besideClock ? caption_ : title_;
  identity.name->SetText(character ? SheetName(*character) : "");
  identity.classAndLevel->SetText(ClassAndLevelText(character));
  ShowBars(character);
}

bool SheetHeader::ShowBars(const CharacterRuntime* character) {
  // `|=` evaluates its right side even when `changed` is already true; `||` would leave the
  // remaining bars without an update.
  bool changed = false;
  if (!character) {
    for (const ResourceBarUI* bar : {&healthBar_, &manaBar_, &expBar_}) changed |= bar->SetValues(0, 0);
    return changed;
  }
  const CharacterStats& stats = character->Stats();
  changed |= healthBar_.SetValues(stats.currentHealth, stats.maxHealth.GetValue());
  changed |= manaBar_.SetValues(stats.currentMana, stats.maxMana.GetValue());
  // Experience is capped at the requirement: 130 of 100 reads "100/100". At the effective maximum
  // level the bar is full and shows a fixed word.
  const int needed = character->ExperienceToNextLevel();
  changed |= character->IsAtEffectiveMaxLevel()
                 ? expBar_.Set(1, "满级")
                 : expBar_.SetValues(float(std::min(character->CurrentExperience(), needed)), float(needed));
  return changed;
}

// Negative values become 0, and a maximum of 0 gives an empty bar instead of a division by zero.
// 45 of 60 gives a fill of 0.75 and the text "45/60".
bool SheetHeader::ResourceBarUI::SetValues(float current, float maximum) const {
  current = std::max(current, 0.0f);
  maximum = std::max(maximum, 0.0f);
  return Set(maximum > 0 ? current / maximum : 0,
             fmt::format("{}/{}", RoundToInt(current), RoundToInt(maximum)));
}

bool SheetHeader::ResourceBarUI::Set(float fill, const std::string& text) const {
  // Set before the text is compared: going from 45.4 to 45.3 moves the fill, yet the rounded text
  // stays the same and the result is false.
  bar.Set(fill);
  if (text == valueText->Text()) return false;
  valueText->SetText(text);
  return true;
}
