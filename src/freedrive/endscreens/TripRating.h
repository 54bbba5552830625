// How the end screen judges a trip and words its figures.
#pragma once

#include <string>

namespace tripRating {

enum class Grade { green, orange, yellow, red };

// Up to the first share of the possible score, in percent, a trip earns no star; from each of the others on, one more.
inline constexpr int starShares[] = {20, 55, 83};
int stars(float score, int possibleScore);  // 0 to 3
Grade accuracy(float metres);               // from the stop mark
Grade timing(float dueHour, float reachedHour);

std::string failureReason();                             // of the last trip; empty where the trip itself did not fail
std::string ticketsText(int passengers, int stopCount);  // a plausible number by chance when nobody was counted
int TotalTimeDataMin(float t);                           // whole minutes, also beyond an hour
int TotalTimeDataSeconds(float t);                       // the seconds left over
std::string durationText(float seconds);                 // "62m 5s"

}  // namespace tripRating
