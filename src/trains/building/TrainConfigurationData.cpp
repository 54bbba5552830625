/*
 * Splits a number of coaches among the kinds in a package by their percentage shares.
 */
#include "trains/building/TrainConfigurationData.h"

#include <numeric>

DESCRIPTION(TrainConfigurationData, Component, percentage, typeTrain)

List<int> TrainConfigurationData::countsFor(int coaches) const {
  if (percentage.empty()) return {};
  auto singles = static_cast<int>(std::ranges::count(percentage, 1));
  List<int> counts;
  for (int share : percentage) {
    int count = share == 1 ? 1 : share * (coaches - singles) / 100;
    counts.add(count == 0 ? 1 : count);
  }
  int& largest = counts[std::ranges::max_element(percentage) - percentage.begin()];
  // With shares of 70 and 30, 5 coaches first give 3 and 1; the spare one makes it 4 and 1.
  largest += coaches - std::accumulate(counts.begin(), counts.end(), 0);
  for (int& count : counts) count = std::max(count, 0);
  return counts;
}
