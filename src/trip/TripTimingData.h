// The timetable: arrival and departure hours for the stops of the trip to play. Hours are not wrapped at 24.
#pragma once

#include "platform/platform.h"

class CityClass;

class TripTimingData {
 public:
  // Writes the times of every stop that is not skipped, for a trip that starts at that hour.
  void TraverseTimeTravelCity(float timerValue);
  // Moves the departure from that stop, and everything after it: whoever drives at the limits arrives on time, some
  // minutes early. The departure may be moved as often as boarding takes longer.
  static void DepartAt(int stop, float hour);
  // Moves the arrival at that stop, and everything after it.
  static void Delay(int stop, float hours);

  // The length of the connection between two neighbours; 0 when there is none.
  static float GetNextStationDistance(Ref<CityClass> currentCityClass, Ref<CityClass> nextCityClass);
  // The package id of the engine that pulls the train into a stop.
  static int GetEngineId(int index);
  // The departure from the nearest earlier stop that is not skipped; 0 when there is none.
  static float DepartureTimer(int index);
  // The hours allowed for a leg, including the allowance for its skipped stops.
  static float CalculateGameTime(float totalDistance, float topSpeed, float skipStationValue);
};
