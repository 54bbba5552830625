/*
 * Readies a route's platforms and picks those that get crowds around the player's.
 */
#include "stations/people/PlatformCollection.h"

DESCRIPTION(PlatformCollection, Component, platforms)

void PlatformCollection::Init() {
  for (const Ref<PlatformPeople>& platform : platforms) platform->Init();
}

List<int> PlatformCollection::SelectPlatformsForPeople(int station_id, int platform_id) {
  List<int> numbers;
  for (const Ref<PlatformPeople>& platform : platforms) {
    if (platform->stationNumber != station_id) continue;
    numbers.add(platform->platformNumber);
    const bool isPlayers = platform->platformNumber == platform_id;
    platform->minPeoplePerPlatform = isPlayers ? 25 : 10;
    platform->maxPeoplePerPlatform = isPlayers ? 55 : 20;
  }
  std::ranges::sort(numbers);
  // An unknown number counts as the first. With platforms 1 to 4 and the player on 3, the index is
  // 2 and the result 2, 3, 4; on platform 1 it is 1, 2.
  const int players = std::max(numbers.indexOf(platform_id), 0);
  return List<int>(numbers.begin() + std::max(players - 1, 0),
                   numbers.begin() + std::min(players + 2, numbers.count()));
}
