/*
 * Checks colours, curves and gradients, and the two global sources that tests can steer: the clock
 * and the random generator. The clock's state outlives a test, so the clock test resets it before
 * and after, and scripted rolls are confined to a block.
 */
#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "engine/core/color.h"
#include "engine/core/curve.h"
#include "engine/core/random.h"

namespace {

TEST(Color, HexAndHsvConversion) {
  EXPECT_EQ(Color::Parse("#ff8000"), Color::Hex(0xff8000));
  EXPECT_EQ(Color::Parse("#FF800033")->ToHex(true), "#FF800033");
  for (const char* wrong : {"", "ff8000", "#ff800", "#ff80zz", "#ff8000 "}) EXPECT_FALSE(Color::Parse(wrong));
  // Greys have no hue and black has no brightness either, yet they must survive the round trip.
  // 0xff0080 has its hue between blue and red, just before the hue wraps around to 0.
  for (uint32_t rgb : {0x000000u, 0x808080u, 0xff0000u, 0x12c4a7u, 0x4020ffu, 0xff0080u}) {
    Color color = Color::Hex(rgb);
    EXPECT_EQ(FromHsv(ToHsv(color)).ToHex(), color.ToHex());
  }
  EXPECT_NEAR(ToHsv(Color::Hex(0x0000ff)).h, 2 / 3.0f, 1e-6);
}

TEST(Curve, PassesItsKeysWithTheirSlopes) {
  Curve ease = Curve::EaseInOut(1, 10, 3, 20);
  EXPECT_EQ(ease.At(0), 10);
  EXPECT_FLOAT_EQ(ease.At(2), 15);
  // A straight line would already be at 11 here; the flat start holds the curve back.
  EXPECT_LT(ease.At(1.2f), 10.5f);
  EXPECT_EQ(ease.At(9), 20);
  EXPECT_FLOAT_EQ(Curve::Linear(0, 0, 2, 4).At(0.5f), 1);

  Gradient dusk{{{0.2f, Color::Black}, {0.6f, Color::White}}};
  EXPECT_EQ(dusk.At(0), Color::Black);
  // 0.3 is a quarter of the way from 0.2 to 0.6.
  EXPECT_NEAR(dusk.At(0.3f).r, 0.25f, 1e-6);
  EXPECT_EQ(dusk.At(1), Color::White);
}

TEST(Clock, ScalesFromTheNextFrame) {
  Clock::Reset();
  Clock::Advance(0.5f);
  Clock::SetScale(3);
  EXPECT_EQ(Clock::Delta(), 0.5f);
  Clock::Advance(0.5f);
  EXPECT_EQ(Clock::Delta(), 1.5f);
  // Half a second at scale 1 and another at scale 3 make 0.5 + 1.5.
  EXPECT_EQ(Clock::Now(), 2);
  EXPECT_EQ(Clock::RealNow(), 1);

  Clock::SetWall(Clock::Instant(std::chrono::milliseconds(1900000000250)));
  // The wall clock follows real time: it gains one second although the scale is still 3.
  Clock::Advance(1);
  EXPECT_EQ(Clock::UtcStamp(), "2030-03-17T17:46:41.2500000Z");
  Clock::Reset();
}

TEST(Random, IdentifiersAreFreshHexadecimalDigits) {
  const std::string id = Random::Identifier();
  EXPECT_EQ(id.size(), 32u);
  EXPECT_EQ(id.find_first_not_of("0123456789abcdef"), std::string::npos);
  EXPECT_NE(id, Random::Identifier());
}

TEST(Random, RangeBounds) {
  {
    Random::Script script({0, 0.7f, 1});
    EXPECT_EQ(Random::Range(5, 15), 5);
    EXPECT_EQ(Random::Range(5, 15), 12);
    EXPECT_EQ(Random::Range(5, 15), 14) << "the upper end is left out";
    // The three scripted rolls are used up by now; this line and both chances rely on the last
    // roll, 1, staying in force.
    EXPECT_EQ(Random::Range(5.0f, 15.0f), 15);
    EXPECT_TRUE(Random::Chance(1));
    EXPECT_FALSE(Random::Chance(0.99f));
  }
  EXPECT_EQ(Random::Range(3, 3), 3);
  bool seen[3] = {};
  for (int i = 0; i < 1000; ++i) seen[Random::Range(0, 3)] = true;
  EXPECT_TRUE(seen[0] && seen[1] && seen[2]);
}

}  // namespace
