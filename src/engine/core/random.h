#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <random>
#include <string>
#include <vector>

// The game's only random source. Tests seed it or script its draws.
namespace Random {

void Seed(uint64_t seed);

int Range(int min, int maxExclusive);  // min when the range is empty
float Range(float min, float max);     // both ends included
inline float Value() { return Range(0.0f, 1.0f); }
// Succeeds when the draw is at most the chance.
inline bool Chance(float chance) { return Value() <= chance; }

// 128 bits as 32 lowercase hexadecimal digits. Independent of seed and script, so that ids never repeat.
std::string Identifier();

template <class T>
void Shuffle(std::vector<T>& list) {
  for (size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[size_t(Range(0, int(i)))]);
}

// Returns T() for an empty list.
template <class T>
T Pick(const std::vector<T>& list) {
  return list.empty() ? T() : list[size_t(Range(0, int(list.size())))];
}

// Removes and returns one entry; the list must not be empty.
template <class T>
T Take(std::vector<T>& list) {
  const auto picked = list.begin() + Range(0, int(list.size()));
  T entry = std::move(*picked);
  list.erase(picked);
  return entry;
}

// Integer weights; entries of weight 0 or less are never picked. Null if the total is 0 or overflows.
template <class T, class Weight>
const T* PickByWeight(const std::vector<T>& list, Weight weightOf) {
  std::vector<int> weights;
  int total = 0;
  for (const T& entry : list) {
    weights.push_back(std::max(0, std::invoke(weightOf, entry)));
    if (__builtin_add_overflow(total, weights.back(), &total)) return nullptr;
  }
  if (total == 0) return nullptr;
  size_t picked = 0;
  for (int left = Range(0, total); left >= weights[picked]; ++picked) left -= weights[picked];
  return &list[picked];
}

// While it exists, draws come from the script, as fractions from 0 to 1 of the requested range;
// when it is used up, the last value repeats.
class Script {
 public:
  explicit Script(std::vector<float> fractions);
  ~Script();
  Script(const Script&) = delete;
  Script& operator=(const Script&) = delete;
  size_t Used() const { return next_; }
  float Next();

 private:
  std::vector<float> fractions_;
  size_t next_ = 0;
  Script* outer_;
};

}  // namespace Random
