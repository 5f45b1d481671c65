/*
 * Loads the game's content and checks that the numbers written in its texts occur among the fields
 * of the definitions they describe. Each test lets a NumberCollector walk the fields through
 * VisitFields, removes parts of the text that have no field where needed, and hands the rest to
 * ExpectFigures. A value that is tuned without its text then fails with the owner's name and the
 * number.
 */
#include <cmath>
#include <regex>
#include <set>

#include <gtest/gtest.h>
#include "basics/trait_definition.h"
#include "characters/abilities/skill_definition.h"
#include "map/events/map_event_definition.h"
#include "skills/modules/hero/explosive_charge.h"
#include "skills/traits/tuning/cast_parameter_traits.h"
#include "support/content.h"

namespace {

// Collects every number among a definition's fields.
class NumberCollector : public FieldVisitor {
 public:
  // Whole hundredths compare exactly where floats would not. Signs are dropped, because a text
  // says "20 less" for a field of -0.2.
  std::set<int> hundredths;
  void Add(double value) { hundredths.insert(int(std::lround(std::abs(value) * 100))); }

 private:
  bool EnterField(const char*) override { return true; }
  void LeaveField() override {}
  bool BeginRecord() override { return true; }
  void EndRecord() override {}
  // The visitor writes nothing through the references it gets, and the const_casts in the tests
  // rely on that.
  bool Reads() const override { return false; }
  int BeginList(int length) override { return length; }
  bool EnterItem(int) override { return true; }
  void LeaveItem() override {}
  void EndList() override {}
  void Value(bool&) override {}
  void Value(int32_t& value) override { Add(value); }
  void Value(int64_t& value) override { Add(double(value)); }
  // A float may be written as it is, as a percentage or as the change from 1: 1.2 adds 1.2, 120
  // and 20, and 0.8 adds 0.8, 80 and 20.
  void Value(float& value) override { Add(value), Add(value * 100), Add(std::abs(1 - value) * 100); }
  void Value(double& value) override { Add(value); }
  void Value(std::string&) override {}
  void Value(Color&) override {}
  void Value(Vec2&) override {}
  void Value(Vec2Int&) override {}
  void Value(Gradient&) override {}
  void Value(Curve&) override {}
  void Value(Picture&) override {}
  void Value(Sound&) override {}
  void EnumValue(int&, std::span<const EnumName>) override {}
  void Value(const Reference&) override {}
};

// The two empty groups give Digits the same three groups as Numerals, so ExpectFigures can read
// groups 2 and 3 with either.
const std::regex Digits("([0-9][0-9.]*)()()"),
    Numerals("([0-9][0-9.]*)|(两|三|四|五|六|七|八|九)(成|折)?|半");

// Expects each number of the text, "20", "两", "半" or "七成", among the figures.
void ExpectFigures(const std::string& owner, const std::string& text, const NumberCollector& known,
                   const std::regex& number = Numerals) {
  static const std::string digits = "两三四五六七八九";
  for (std::sregex_iterator at(text.begin(), text.end(), number), end; at != end; ++at) {
    const std::smatch& found = *at;
    // Stands for "半", a half, which matches without filling a group.
    double value = 50;
    if (found[1].matched) value = std::stod(found[1]);
    // Each numeral takes three bytes in UTF-8 and the string starts at two, so "七" at byte 15
    // gives 15 / 3 + 2 = 7, and "七成" gives 70.
    if (found[2].length()) value = double(digits.find(found[2]) / 3 + 2) * (found[3].matched ? 10 : 1);
    if (found.prefix().str().ends_with("自己和最近的")) ++value;  // the fields count the caster too
    EXPECT_TRUE(known.hundredths.contains(int(std::lround(value * 100))))
        << owner << " says " << found.str() << ": " << text;
  }
}

TEST(ContentTexts, NameOnlyFiguresOfTheTrait) {
  LoadContent();
  // Phrases with counts that no field holds. They are cut out before the search.
  const std::regex fixedCounts("两种抗性|斜角上的四格");
  for (const auto* trait : Definitions::All<CharacterTraitDefinitionSO>()) {
    NumberCollector known;
    const_cast<CharacterTraitDefinitionSO*>(trait)->VisitFields(known);
    if (const auto* splash = dynamic_cast<const ExplosiveChargeSplashDamageTraitSO*>(trait)) {
      const float base = Definitions::All<ExplosiveChargeSkillModuleSO>().at(0)->splashDamageMultiplier;
      // Adding 0.1 to a base of 0.5, for example, is a growth of 20 percent, a number that neither
      // field holds by itself.
      known.Add(splash->splashDamageMultiplierAdd / base *
                100);  // the text says by how much the splash grows
    }
    ExpectFigures(trait->name, std::regex_replace(trait->description, fixedCounts, ""), known);
  }
}

TEST(ContentTexts, NameOnlyFiguresOfTheSkill) {
  LoadContent();
  // The names of placeholders may contain digits, which would be taken for figures.
  const std::regex token("\\{\\w+\\}");
  for (const auto* skill : Definitions::All<SkillDefinitionSO>()) {
    NumberCollector known;
    // One description covers all modules of the skill, so their numbers are pooled.
    for (const SkillModuleSO* module : skill->modules) const_cast<SkillModuleSO*>(module)->VisitFields(known);
    ExpectFigures(skill->name, std::regex_replace(skill->descriptionTemplate, token, ""), known);
  }
}

TEST(ContentTexts, NameOnlyFiguresOfTheEvent) {
  LoadContent();
  for (const auto* event : Definitions::All<MapEventDefinitionSO>())
    for (MapEventOptionData option : event->options) {
      NumberCollector known;
      // The option is a copy, so no const_cast is needed to visit it.
      option.VisitFields(known);
      // Digits leaves out the Chinese numerals, so number words in an event's prose are not
      // checked.
      ExpectFigures(event->name, option.buttonText + option.resultText, known, Digits);
    }
}

}  // namespace
