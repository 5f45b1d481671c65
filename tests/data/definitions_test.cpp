/*
 * Writes small JSON files into a temporary asset folder, loads them, and checks the resulting
 * objects and error messages. Tool gathers fields of many kinds, and Saw adds inheritance. The
 * order of the messages shows the loader's passes: files are read one after another, then
 * references are resolved across them, and complaints from OnLoaded come last. Definitions and the
 * asset folder are global, so the fixture sets them up and clears them around each test.
 */
#include "engine/data/definitions.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/data/files.h"
#include "engine/data/settings.h"
#include "support/temp_folder.h"

namespace {

enum class Metal { Tin, Iron };
ENUM_NAMES(Metal, Tin, Iron)

struct Shape {
  Vec2Int size{1, 1};
  std::vector<Vec2Int> cells;
  FIELDS(size, cells)
};

struct Tool : Definition {
  // The initial values matter to the tests: a definition keeps them for fields that are absent,
  // null or wrong.
  std::string title = "tool";
  Metal metal = Metal::Iron;
  float weight = 1.5f;
  Vec2 grip;
  Color tint;
  Gradient glow;
  Curve swing;
  Picture icon;
  Sound noise;
  Shape shape;
  std::vector<const Tool*> parts;
  const Tool* spare = nullptr;
  FIELDS(title, metal, weight, grip, tint, glow, swing, icon, noise, shape, parts, spare)
  void OnLoaded(const std::function<void(std::string)>& complain) override {
    if (weight < 0) complain("weight below zero");
  }
};
struct Saw : Tool {
  int teeth = 20;
  // Builds on Tool's fields, so an entry of class Saw may set those of both.
  FIELDS_AFTER(Tool, teeth)
};

class DefinitionsTest : public testing::Test {
 protected:
  DefinitionsTest() {
    Definitions::Clear();
    Definitions::Register<Tool, Saw>();
    Files::SetAssetFolder(folder.Path());
    // Definitions refer to this picture as "tools/axe", its path below "pictures" without the
    // extension.
    Put("pictures/tools/axe.svg", "<svg/>");
  }
  // This body runs before the member `folder` is destroyed, so the asset folder is reset while the
  // temporary one still exists.
  ~DefinitionsTest() override {
    Definitions::Clear();
    Files::SetAssetFolder("");
  }
  void Put(const std::string& path, const std::string& content) {
    // ASSERT needs a function that returns void, so the constructor can use it just through Put. A
    // failure leaves Put, not its caller.
    std::string failure;
    ASSERT_TRUE(Files::Write(Files::Asset(path), content, failure)) << failure;
  }
  static std::vector<std::string> Load() { return Definitions::Load(Files::Asset("definitions")); }

  TempFolder folder;
};

TEST_F(DefinitionsTest, ReadsEveryFormAndResolvesReferencesAcrossFiles) {
  // Axe writes its cells both as an array and as a record, and refers to itself and to an entry of
  // the next file. Saw overrides the class given for the file.
  Put("definitions/a/tools.json", R"({"class": "Tool", "definitions": {
    "Axe": {"title": "斧头", "metal": "Tin", "weight": 2, "grip": [1, 0.5], "tint": "#FF000080",
            "glow": [[0, "#000000"], [1, "#FFFFFF"]], "swing": [[0, 0], [1, 2], [2, 2, 0, 0]],
            "icon": "tools/axe", "shape": {"cells": [[0, 1], {"x": 2, "y": 3}]},
            "parts": ["Saw", null, "Handle"], "spare": "Axe"},
    "Saw": {"class": "Saw", "teeth": 7, "title": null, "spare": ""}}})");
  // This second "Saw" is a plain Tool, so both may exist, but a reference to a Tool of that name
  // fits either.
  Put("definitions/b.json", R"({"class": "Tool", "definitions": {"Handle": {}, "Saw": {}}})");
  auto errors = Load();
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_EQ(errors[0], "a/tools.json: Axe.parts[0]: \"Saw\" could be several definitions");

  const Tool* axe = Definitions::Find<Tool>("Axe");
  const Saw* saw = Definitions::Find<Saw>("Saw");
  ASSERT_TRUE(axe && saw);
  EXPECT_EQ(axe->name, "Axe");
  EXPECT_EQ(axe->title, "斧头");
  EXPECT_EQ(axe->metal, Metal::Tin);
  EXPECT_EQ(axe->grip, (Vec2{1, 0.5f}));
  EXPECT_EQ(axe->tint.ToHex(true), "#FF000080");
  EXPECT_EQ(axe->glow.At(0.5f), (Color{0.5f, 0.5f, 0.5f, 1}));
  EXPECT_FLOAT_EQ(axe->swing.At(0.25f), 0.5f) << "keys without tangents are joined by straight lines";
  EXPECT_EQ(axe->icon.path, "tools/axe");
  EXPECT_EQ(axe->shape.size, (Vec2Int{1, 1}));
  EXPECT_EQ(axe->shape.cells, (std::vector<Vec2Int>{{0, 1}, {2, 3}}));
  // The ambiguous and the null reference keep their places as nullptr, so "Handle" stays third.
  EXPECT_EQ(axe->parts, (std::vector<const Tool*>{nullptr, nullptr, Definitions::Find<Tool>("Handle")}));
  EXPECT_EQ(axe->spare, axe);
  EXPECT_EQ(saw->teeth, 7);
  EXPECT_EQ(saw->title, "tool");
  EXPECT_EQ(saw->spare, nullptr);

  EXPECT_EQ(Definitions::Find<Tool>("axe"), nullptr);
  EXPECT_EQ(Definitions::Find<Saw>("Axe"), nullptr);
  auto all = Definitions::All<Tool>();
  // Axe, Handle and both Saws: asking for Tool includes the classes derived from it.
  ASSERT_EQ(all.size(), 4u);
  EXPECT_EQ(all[0], axe);
  EXPECT_EQ(all[1], saw);
}

TEST_F(DefinitionsTest, AVariantTakesTheFieldsItLacksFromAnEarlierEntry) {
  // A variant inherits the class as well: Heavy is a Saw with 7 teeth and a weight of 9, and Fine
  // takes that weight but sets 40 teeth. Early fails because Saw comes after it.
  Put("definitions/tools.json", R"({"class": "Tool", "definitions": {
    "Early": {"like": "Saw"},
    "Saw": {"class": "Saw", "teeth": 7, "weight": 2},
    "Heavy": {"like": "Saw", "weight": 9},
    "Fine": {"like": "Heavy", "teeth": 40}}})");
  EXPECT_EQ(Load(), std::vector<std::string>{
                        "tools.json: Early: \"like\" must name an earlier definition of this file"});
  const Saw* fine = Definitions::Find<Saw>("Fine");
  ASSERT_TRUE(fine);
  EXPECT_EQ(fine->teeth, 40);
  EXPECT_EQ(fine->weight, 9);
  // Heavy's weight of 9 must not reach back into the entry it was taken from.
  EXPECT_EQ(Definitions::Find<Saw>("Saw")->weight, 2);
}

TEST_F(DefinitionsTest, MissingSettingsAreReportedUnlessThereIsNoContent) {
  const Log::Capture log;
  // Nothing is loaded yet, so a default Tool comes back without an error.
  EXPECT_EQ(Settings<Tool>("Axe").weight, 1.5f);
  EXPECT_EQ(log.Count(Log::Level::Error), 0);
  Put("definitions/tools.json", R"({"class": "Tool", "definitions": {"Axe": {"weight": 3}}})");
  Load();
  EXPECT_EQ(Settings<Tool>("Axe").weight, 3);
  // "Axe" exists but isn't a Saw. Once there is content, that is an error, and the defaults stand
  // in.
  EXPECT_EQ(Settings<Saw>("Axe").weight, 1.5f);
  EXPECT_EQ(log.Count(Log::Level::Error), 1);
}

TEST_F(DefinitionsTest, ReportsAllMistakesAtOnceAndKeepsTheRest) {
  Put("definitions/broken.json", "{\"class\": \"Tool\",\n \"definitions\": {,}}");
  Put("definitions/odd.json", R"({"class": "Tool"})");
  // F repeats keys at two depths, which is a mistake; the repeated "A" among its parts isn't.
  Put("definitions/tools.json", R"({"class": "Tool", "definitions": {
    "A": {"tittle": "x", "metal": "Lead", "weight": "heavy", "grip": [1], "tint": "red",
          "swing": [[1, 0], [0, 0]], "icon": "axe", "noise": "bang", "shape": {"cells": [[0, 1.5]], "x": 1},
          "parts": ["Nothing"], "spare": 3},
    "B": {"class": "Spoon"},
    "C": {},
    "D": 5,
    "C": {"title": "second"},
    "F": {"weight": 1, "shape": {"cells": [], "cells": []}, "parts": ["A", "A"], "weight": 2}}})");
  // C is a Tool in both files and is therefore refused, unlike two definitions of one name whose
  // classes differ.
  Put("definitions/tools2.json", R"({"class": "Tool", "definitions": {"C": {}, "E": {"weight": -1}}})");

  std::string report;
  // Joined into one string, the messages are checked for their order too: a file's repeated keys
  // come first, then wrong values in the order of FIELDS, with unknown fields at the end of their
  // record.
  for (const std::string& error : Load()) report += error + "\n";
  EXPECT_EQ(
      report,
      R"(broken.json: parse error at line 2, column 18: syntax error while parsing object key - unexpected ','; expected string literal
odd.json: a file looks like {"class": "…", "definitions": {…}}
tools.json: C: stands there twice
tools.json: F.shape.cells: stands there twice
tools.json: F.weight: stands there twice
tools.json: A.metal: "Lead" is none of Tin, Iron
tools.json: A.weight: a number expected, not string
tools.json: A.grip: 2 numbers expected
tools.json: A.tint: a colour is written #RRGGBB or #RRGGBBAA
tools.json: A.swing[1]: keys must be in the order of time
tools.json: A.icon: there is no picture "axe"
tools.json: A.noise: there is no sound "bang"
tools.json: A.shape.cells[0][1]: a whole number expected
tools.json: A.shape: there is no field "x"
tools.json: A.spare: a name expected, not number
tools.json: A: there is no field "tittle"
tools.json: B: there is no class "Spoon"
tools.json: D: a record expected, not number
tools2.json: C: there is another Tool of this name
tools.json: A.parts[0]: there is no definition "Nothing"
tools2.json: E: weight below zero
)");
  // A mistake costs the field it is in, not the whole definition.
  ASSERT_TRUE(Definitions::Find<Tool>("A"));
  EXPECT_EQ(Definitions::Find<Tool>("A")->weight, 1.5f);
  EXPECT_EQ(Definitions::Find<Tool>("A")->icon.path, "");
}

}  // namespace
