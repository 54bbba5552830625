// The trip's timetable.
#pragma once

// stand-in: the trip's start will compute arrivals and departures here
class TripTimingData {};
