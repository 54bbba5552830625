// The railway's shared enumerations: directions, stop states, platform types, signal aspects and station codes.
#pragma once

#include "platform/platform.h"

// Along a track's spline: forward is the direction of increasing distance.
ENUM(Direction, backward, forward)
inline Direction opposite(Direction direction) {
  return direction == Direction::forward ? Direction::backward : Direction::forward;
}
ENUM(StopState, none, skip, rotate, change)
ENUM(TrainState, none, couple, deCouple, Assign)
// The stages of the player's leg at which waiting AI trains are released.
ENUM(PlayerTrainStatus, PathFound, TrainStart, TrainApproaching)
ENUM(StationType, Both, Passenger, Goods)
ENUM(AvailableState, available, notAvailable)
ENUM(LongStation, LongStation, none)

ENUM(StateName, Tamil_Nadu, Karnataka, Maharashtra, Andhra_Pradesh, Gujarat, Madhya_Pradesh, Rajasthan, Uttar_Pradesh,
     Haryana, Delhi, Odisha, Jharkhand, West_Bengal, Jammu_Kashmir)
ENUM(States, AllStates, TamilNadu, Karnataka, AndhraPradesh, Maharastra, Gujarat, MadhyaPradesh, Rajasthan,
     UttarPradesh, Haryana, Delhi)

ENUM(Stations,
     // the stations of the routes
     MAS, BZA, AJJ, VN, SBC, ATP, SUR, PUNE, BCT, BL, ST, BH, BRC, GDA, DHD, RTM, ANND, ADI, KOTA, SWM, MTJ, JP, AGC,
     PWL, NZM, NDLS, VSKP, BBS, TATA, KGP, ASN, HWH,
     // the places of the stories
     W_BAHL, W_HRSB, W_QG, W_ANT, W_ATPA, W_SINA, W_ARM, W_IN, W_SOUT, S_BAHL, S_HRSB, S_QG, S_ANT, S_ATPA, S_SINA,
     S_CEM, S_DAM, S_CricketBatFactory, S_WOOD)

// How a train leaves one city or platform and reaches the next.
struct MapDirection {
  Direction leave_Direction = Direction::backward, reach_Direction = Direction::backward;
  std::string text() const {
    return "leaveDir: " + nameOf(leave_Direction) + "\t reachDir: " + nameOf(reach_Direction);
  }
  DESCRIBED_RECORD
};
