/*
 * Checks ResourceService's rules for single changes, for direct sets and for batches. The
 * fixture's listener writes each change it is told of into a string, so the tests see both the new
 * balances and whether a refused or empty operation stayed silent.
 */
#include "basics/resources.h"

#include <gtest/gtest.h>

#include <utility>

#include "engine/core/scene.h"

namespace {

using enum ResourceType;

ResourceConfigSO Rules() {
  ResourceConfigSO config;
  // Each rule gives a type, its starting amount and its cap. The later rule for Gold wins, so it
  // starts at 40, and its cap of 0 means none. Diamond's negative start becomes 0, and its
  // negative cap doesn't limit it either.
  config.rules = {{Gold, 1, 5}, {Energy, 900, 1000}, {Diamond, -3, -1}, {Gold, 40, 0}};
  return config;
}

struct ResourceServiceTest : testing::Test {
  // Empties the record as it returns it, so each check sees just the changes since the last one.
  std::string Changes() { return std::exchange(changes, ""); }

  const ResourceConfigSO config = Rules();
  Scene scene;
  ResourceService& resources = scene.Root().Add<ResourceService>(&config);
  std::string changes;
  // Declared last and so destroyed first, while the string it writes to and the service it listens
  // to still exist.
  Subscription listener =
      resources.OnResourceChanged.Subscribe([this](ResourceType type, int64_t old, int64_t now) {
        changes += NameOf(type) + " " + std::to_string(old) + ">" + std::to_string(now) + ";";
      });
};

TEST_F(ResourceServiceTest, SpendsGainsAndRefuses) {
  const auto max = std::numeric_limits<int64_t>::max();
  // The rows run in order on one service, each from the balance the last one left. A gain of 0 is
  // still announced; a spend of 0 or less succeeds in silence. A negative gain takes away, but not
  // below zero.
  const struct {
    ResourceType type;
    int64_t amount;
    bool gain, works;
    const char* change;
  } steps[] = {
      {Energy, 200, true, false, ""},  // past the cap: refused whole
      {Energy, 100, true, true, "Energy 900>1000;"},
      {Energy, 0, true, true, "Energy 1000>1000;"},
      {Gold, 41, false, false, ""},
      {Gold, -5, false, true, ""},
      {Gold, 0, false, true, ""},
      {Gold, -10, true, true, "Gold 40>30;"},
      {Gold, -31, true, false, ""},
      {Gold, 30, false, true, "Gold 30>0;"},
      {Gold, 7, true, true, "Gold 0>7;"},
      {Gold, max, true, false, ""},  // overflows
      {Gold, max - 7, true, true, "Gold 7>9223372036854775807;"},
      {Token, 1, false, false, ""},
      {Token, std::numeric_limits<int64_t>::min(), true, false, ""},
      {Diamond, 5, true, true, "Diamond 0>5;"},
  };
  for (const auto& step : steps) {
    SCOPED_TRACE(NameOf(step.type) + " " + std::to_string(step.amount));
    EXPECT_EQ(step.gain ? resources.Add(step.type, step.amount, "")
                        : resources.TrySpend(step.type, step.amount, ""),
              step.works);
    EXPECT_EQ(Changes(), step.change);
  }
  // Set clamps where Add refuses: 5000 becomes the cap of 1000, which is already the balance, so
  // nothing is announced.
  resources.Set(Energy, 5000);
  EXPECT_EQ(Changes(), "");
  resources.Set(Energy, -7);
  EXPECT_EQ(Changes(), "Energy 1000>0;");
}

TEST_F(ResourceServiceTest, AppliesABatchAtomically) {
  EXPECT_FALSE(resources.TryApplyBatch({{Gold, -50}, {Diamond, 5}}, ""));
  // The gold alone would be fine, but 900 + 101 energy is past the cap, so neither is applied.
  EXPECT_FALSE(resources.TryApplyBatch({{Gold, -10}, {Energy, 101}}, ""));
  const auto max = std::numeric_limits<int64_t>::max();
  EXPECT_FALSE(resources.TryApplyBatch({{Gold, max}}, ""));
  // Here the sum of the entries overflows before any balance is involved.
  EXPECT_FALSE(resources.TryApplyBatch({{Token, max}, {Token, 1}}, ""));
  EXPECT_EQ(Changes(), "");
  EXPECT_TRUE(resources.TryApplyBatch({}, ""));
  // The two entries for Gold make one change of -15, and the Token entry of 0 isn't announced.
  EXPECT_TRUE(resources.TryApplyBatch({{Token, 0}, {Gold, -10}, {Diamond, 5}, {Gold, -5}}, ""));
  EXPECT_EQ(Changes(), "Gold 40>25;Diamond 0>5;");
  // Only the sum counts, in whatever order.
  EXPECT_TRUE(resources.TryApplyBatch({{Gold, -50}, {Gold, 30}}, ""));
  EXPECT_EQ(Changes(), "Gold 25>5;");
}

}  // namespace
