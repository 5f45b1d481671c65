/*
 * Compares the numbers in trait descriptions with the traits' own fields. For each trait a field
 * visitor gathers the numbers it meets, in the forms a text may use, and each number that the
 * regex finds in the description must be among them. A description without numbers passes.
 */
#include <cmath>
#include <regex>
#include <set>

#include <gtest/gtest.h>
#include "basics/trait_definition.h"
#include "skills/modules/hero/explosive_charge.h"
#include "skills/traits/tuning/cast_parameter_traits.h"
#include "support/content.h"

namespace {

// Collects every number among a definition's fields.
class NumberCollector : public FieldVisitor {
 public:
  std::set<int> hundredths;
  // Whole hundredths make the comparison exact: 0.15 becomes 15 and 12.5 becomes 1250. The sign is
  // dropped, as the regex reads none either.
  void Add(double value) { hundredths.insert(int(std::lround(std::abs(value) * 100))); }

 private:
  bool EnterField(const char*) override { return true; }
  void LeaveField() override {}
  bool BeginRecord() override { return true; }
  void EndRecord() override {}
  bool Reads() const override { return false; }
  // Returning the given length leaves the list at its size, so that its items are visited.
  int BeginList(int length) override { return length; }
  bool EnterItem(int) override { return true; }
  void LeaveItem() override {}
  void EndList() override {}
  void Value(bool&) override {}
  void Value(int32_t& value) override { Add(value); }
  void Value(int64_t& value) override { Add(double(value)); }
  // A text may give a factor as it is, as a percentage or as the change it makes: 0.7 adds 0.7, 70
  // and 30, and 1.3 adds 1.3, 130 and 30.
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

TEST(TraitTexts, NameOnlyFiguresOfTheTrait) {
  LoadContent();
  const std::regex number(R"(\d+(\.\d+)?)");
  for (const auto* trait : Definitions::All<CharacterTraitDefinitionSO>()) {
    NumberCollector known;
    // VisitFields needs a trait that is not const, but the collector assigns to none of the
    // values, so the definition stays as it was.
    const_cast<CharacterTraitDefinitionSO*>(trait)->VisitFields(known);
    if (const auto* splash = dynamic_cast<const ExplosiveChargeSplashDamageTraitSO*>(trait)) {
      // For example, an addition of 0.1 to a base of 0.5 allows the text to say 20. The base comes
      // from the first such module in the content; at() throws if there is none.
      const float base = Definitions::All<ExplosiveChargeSkillModuleSO>().at(0)->splashDamageMultiplier;
      known.Add(splash->splashDamageMultiplierAdd / base *
                100);  // the text says by how much the splash grows
    }
    const std::string& text = trait->description;
    for (std::sregex_iterator at(text.begin(), text.end(), number), end; at != end; ++at)
      EXPECT_TRUE(known.hundredths.contains(int(std::lround(std::stod(at->str()) * 100))))
          << trait->name << " says " << at->str() << ": " << text;
  }
}

}  // namespace
