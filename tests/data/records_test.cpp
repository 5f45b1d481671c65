/*
 * Checks how records turn into JSON and back. FIELDS names the members that take part, in the
 * order in which ToJson writes them. A Save with members of many kinds goes through a whole round
 * trip, while the other tests feed hand-written JSON to probe defaults, errors and depth. FromJson
 * fills an object that exists already: members absent from the text keep their values, and on
 * failure it returns false with a reason and changes nothing.
 */
#include "engine/data/records.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <limits>

#include "engine/data/definitions.h"

namespace {

// Written as its number, so Angry becomes 5. A default other than 0 shows whether an absent key
// keeps the member or resets it.
enum class Mood { Calm, Angry = 5 };

struct Slot {
  std::string item;
  int count = 1;
  FIELDS(item, count)
};
struct Save {
  int64_t gold = 200;
  bool tutorial = true;
  Mood mood = Mood::Angry;
  float speed = 1.5f;
  double seconds = 0;
  std::string name = "无名";
  Vec2 place{1, 2};
  Vec2Int cell;
  Color tint;
  // The list in the JSON replaces this entry instead of being added to it: the round trip ends
  // with one slot, not two.
  std::vector<Slot> slots{{"Mat_001", 9}};
  std::vector<bool> seen;
  std::vector<std::vector<int>> grid;
  Slot hand;
  const Definition* weapon = nullptr;
  FIELDS(gold, tutorial, mood, speed, seconds, name, place, cell, tint, slots, seen, grid, hand, weapon)
};
// The record contains a list of its own type, so the input alone decides how deep reading
// recurses.
struct Nested {
  std::vector<Nested> inner;
  FIELDS(inner)
};

TEST(Records, WriteFieldsInOrderAndReadThemBackEqual) {
  Save save;
  save.gold = std::numeric_limits<int64_t>::min();
  // As a double this float is 0.10000000149..., yet the expected text is 0.1, so the digits have
  // to be chosen for the float.
  save.speed = 0.1f;
  // JSON has no notation for NaN or infinity; both are written as 0.0.
  save.seconds = std::nan("");
  save.name = "引\"号\n\xff";
  save.place.y = std::numeric_limits<float>::infinity();
  save.seen = {true, false};
  save.grid = {{1, 2}, {}};
  std::string json = Records::ToJson(save);
  EXPECT_EQ(json, R"({"gold":-9223372036854775808,"tutorial":true,"mood":5,"speed":0.1,"seconds":0.0,)"
                  R"("name":"引\"号\n�","place":{"x":1.0,"y":0.0},"cell":{"x":0,"y":0},)"
                  R"("tint":{"r":1.0,"g":1.0,"b":1.0,"a":1.0},"slots":[{"item":"Mat_001","count":9}],)"
                  R"("seen":[true,false],"grid":[[1,2],[]],"hand":{"item":"","count":1},"weapon":""})");

  Save read;
  std::string failure;
  ASSERT_TRUE(Records::FromJson(json, read, failure)) << failure;
  // The texts are compared because the records do differ: NaN and infinity came back as 0, and the
  // invalid byte as a replacement character.
  EXPECT_EQ(Records::ToJson(read), json);
}

// Nothing else in the text needs escaping, and `char` is unsigned on ARM.
TEST(Records, InvalidUtf8AloneIsReplacedToo) {
  Save save, read;
  save.name = "a\xff";
  std::string failure;
  ASSERT_TRUE(Records::FromJson(Records::ToJson(save), read, failure)) << failure;
  EXPECT_EQ(read.name, "a\uFFFD");
}

TEST(Records, FloatsReadBackEqual) {
  struct Number {
    float value = 0;
    FIELDS(value)
  };
  // The first value's shortest text changes when it is parsed through a double.
  std::vector<uint32_t> cases{0x15ae43fd, 1, 0x007fffff, 0x7f7fffff, 0x80000000};
  // The list above holds the smallest and largest subnormal, the largest finite value and negative
  // zero. This loop adds 257 values below infinity (0x7f800000), each step being slightly less
  // than one exponent (0x800000).
  for (uint32_t bits = 0x12345; bits < 0x7f800000; bits += 0x7f4321) cases.push_back(bits);
  for (uint32_t bits : cases) {
    Number number{std::bit_cast<float>(bits)}, read;
    std::string json = Records::ToJson(number), failure;
    ASSERT_TRUE(Records::FromJson(json, read, failure)) << json << failure;
    // Compares bits because -0.0 == 0.0 would hide a lost sign.
    EXPECT_EQ(std::bit_cast<uint32_t>(read.value), bits) << json;
  }
}

TEST(Records, AbsentKeysAndNullsKeepDefaults) {
  Save save;
  std::string failure;
  // The text starts with a UTF-8 byte order mark and contains an unknown key, and both are
  // accepted. 5.0 passes as a whole number, and a null in a list yields an element with its
  // defaults.
  ASSERT_TRUE(
      Records::FromJson("\xEF\xBB\xBF{\"later\": [{}], \"gold\": 5.0, \"name\": null, \"hand\": null,"
                        "\"grid\": null, \"slots\": [{}, null], \"weapon\": \"Gone\"}",
                        save, failure))
      << failure;
  EXPECT_EQ(save.gold, 5);
  EXPECT_EQ(save.name, "无名");
  EXPECT_EQ(save.mood, Mood::Angry);
  ASSERT_EQ(save.slots.size(), 2u);
  // The replaced slot had count 9, so an element reused in place would show 9 here.
  EXPECT_EQ(save.slots[0].count, 1) << "an item starts from its class's defaults, not from what it replaces";
}

TEST(Records, BadInputFailsWithItsPlaceAndChangesNothing) {
  // Each expected text is just the beginning of the message. The columns point one past the last
  // character when input ends early: {"gold": 1 has 10 characters and fails at 11. Among the
  // numbers, 9223372036854775808 is one above the largest int64_t, 4294967296 would become 0 if
  // cut to 32 bits, and 1e39 fits a double but not a float.
  const struct {
    std::string json, failure;
  } cases[] = {
      {"", "parse error at line 1, column 1"},
      {"{\"gold\": 1", "parse error at line 1, column 11"},
      {"{\"gold\": 1}}", "parse error at line 1, column 12"},
      {"{\"gold\": 1,\n\"name\": \"" + std::string(5000, 'x'), "parse error at line 2, column 5010"},
      {"{\"gold\": 1e999}", "number overflow"},
      {"[]", "a record expected, not array"},
      {R"({"gold": 7, "slots": [{}, {"count": "2"}]})",
       "slots[1].count: a whole number expected, not string"},
      {R"({"gold": 9223372036854775808})", "gold: number out of range"},
      {R"({"gold": 1e19})", "gold: number out of range"},
      {R"({"gold": 0.5})", "gold: a whole number expected"},
      {R"({"mood": 4294967296})", "mood: number out of range"},
      {R"({"speed": 1e39})", "speed: number out of range"},
      {R"({"tutorial": 1})", "tutorial: true or false expected, not number"},
      {R"({"hand": []})", "hand: a record expected, not array"},
      {R"({"seen": {}})", "seen: a list expected, not object"},
  };
  for (const auto& [json, expected] : cases) {
    Save save;
    std::string failure;
    EXPECT_FALSE(Records::FromJson(json, save, failure)) << json;
    EXPECT_TRUE(failure.starts_with(expected)) << failure;
    // One input holds a text of 5000 characters, so a message may not quote its input in full.
    EXPECT_LT(failure.size(), 250u);
    // In the case with slots[1], gold was a valid 7 before the error, so nothing may reach the
    // record until the whole text has been read.
    EXPECT_EQ(save.gold, 200);
  }
}

TEST(Records, DeepNestingFailsInsteadOfCrashing) {
  std::string json, failure;
  for (int i = 0; i < 100000; ++i) json += "{\"inner\":[";
  for (int i = 0; i < 100000; ++i) json += "]}";
  Nested nested;
  EXPECT_FALSE(Records::FromJson(json, nested, failure));
  EXPECT_NE(failure.find("nested too deeply"), std::string::npos) << failure;
  // A further key makes the parser copy the deep value.
  const std::string opening(100000, '[');
  // The record has no field "a", so the limit also has to cover values that are skipped.
  EXPECT_FALSE(
      Records::FromJson("{\"a\":" + opening + std::string(100000, ']') + ",\"b\":1}", nested, failure));
  // The text begins with an escaped quote. A depth count that took it for the end of the text
  // would count the 100000 brackets behind it.
  EXPECT_TRUE(Records::FromJson(R"({"a":"\")" + opening + "\"}", nested, failure)) << "brackets in a text";
}

}  // namespace
