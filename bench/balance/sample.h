/*
 * Keeps every measured value and works out each statistic from the full list when asked.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <numeric>
#include <vector>

// Measured values. All statistics of an empty sample are 0.
class Sample {
 public:
  void Add(double value) { values_.push_back(value); }
  int Count() const { return int(values_.size()); }
  // The divisor is at least 1, so an empty sample gives 0.
  double Mean() const { return std::reduce(values_.begin(), values_.end()) / std::max(Count(), 1); }
  int Percent() const { return int(std::lround(100 * Mean())); }  // of shares, or of yes and no
  double Median() const { return Percentile(50); }

  double Percentile(int percent) const {
    std::vector<double> sorted = values_;
    std::ranges::sort(sorted);
    // The index is rounded down: the median of ten values is sorted[9 * 50 / 100], the fifth
    // smallest.
    return sorted.empty() ? 0 : sorted[(sorted.size() - 1) * size_t(percent) / 100];
  }
  int CountBetween(double lowest, double highest) const {
    return int(
        std::ranges::count_if(values_, [&](double value) { return value >= lowest && value <= highest; }));
  }

 private:
  std::vector<double> values_;
};
