/*
 * Turns a station master's signal into the cloth's material and a pair of opposite animator flags.
 * StationMasterAction starts a sequence that hands the colour to StationMaster::signal.
 */
#include "stations/people/StationMasterPeople.h"

DESCRIPTION(StationMaster, Component, signalColors, mRenderer)
DESCRIPTION(StationMasterPeople, PeopleBehaviour)
DESCRIPTION(PlatformStationMaster, Component, startPoint, endPoint)

void StationMaster::ChangeColor(int index) { mRenderer->setMaterial(signalColors[index]); }

void StationMaster::signal(Animator& animator, bool raised, const std::string& colour) {
  if (raised) ChangeColor(colour == "red" ? 0 : 1);
  animator.set("flag", raised);
  animator.set("idle", !raised);
}

void StationMasterPeople::StationMasterAction(bool startAnim, const std::string& colour) {
  workersActionRoutine = start(StationMasterActionRoutine(startAnim, colour));
}

// Takes the colour by value: the sequence may outlive the string that its caller passed by
// reference.
Sequence StationMasterPeople::StationMasterActionRoutine(bool startAnim, std::string colour) {
  positionType = PositionType::CoolieIdle;
  stationMaster->signal(*controller, startAnim, colour);
  co_await nextFrame;
}
