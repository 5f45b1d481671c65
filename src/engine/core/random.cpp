/*
 * Serves numeric draws from one engine shared by the whole program, or from the current Script
 * while one exists. Scripts nest through outer_, so they must be destroyed in reverse order of
 * creation. Identifier uses neither source.
 */
#include "engine/core/random.h"

#include <fmt/format.h>

#include <algorithm>

namespace Random {
namespace {
std::mt19937_64 engine{std::random_device{}()};
Script* script = nullptr;

double Fraction() {
  if (script) return script->Next();
  // 0 and 1 are both possible.
  return double(engine() >> 11) / double((uint64_t(1) << 53) - 1);
}
}  // namespace

void Seed(uint64_t seed) { engine.seed(seed); }

int Range(int min, int maxExclusive) {
  if (maxExclusive <= min) return min;
  int64_t width = int64_t(maxExclusive) - min;
  // A fraction of 1 would land on the excluded maximum, hence the clamp: for Range(0, 4), 0.5
  // gives 2, while 1 gives 4, cut to 3.
  if (script) return int(min + std::min(int64_t(script->Next() * float(width)), width - 1));
  return int(min + int64_t(engine() % uint64_t(width)));
}

float Range(float min, float max) { return float(min + (double(max) - min) * Fraction()); }

std::string Identifier() {
  static std::random_device device;
  std::string digits;
  for (int word = 0; word < 4; ++word) digits += fmt::format("{:08x}", uint32_t(device()));
  return digits;
}

Script::Script(std::vector<float> fractions) : fractions_(std::move(fractions)), outer_(script) {
  script = this;
}
Script::~Script() { script = outer_; }
float Script::Next() {
  if (fractions_.empty()) return 0;
  size_t index = std::min(next_++, fractions_.size() - 1);
  return fractions_[index];
}

}  // namespace Random
