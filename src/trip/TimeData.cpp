#include "trip/TimeData.h"

#include "core/start/MainController.h"
#include "presentation/weather/WeatherInitialiser.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

DESCRIPTION(TimeData, Component)

namespace {

constexpr float hoursPerTick = 0.016f;
constexpr float secondsPerTick = 4;

TextData& hudClock() { return hud().slot(TextTypes::time); }

}  // namespace

void TimeData::Initalize() { hudClock().value->text = clockText(plan().timer); }

void TimeData::TimeController(bool isStopped, bool isrender, bool isPause) {
  if (isPause)
    isTimer = !isStopped;
  else if (!isrender)
    messages().AgendaTaskController(isArrival);
}

std::string TimeData::clockText(float hour) {
  int minutes = static_cast<int>(hour * 60.0 + 0.001);  // 8 + 20 / 60 is just short of 08:20 in single precision
  return padded(minutes / 60 % 24, 2) + ":" + padded(minutes % 60, 2);
}

float TimeData::secondsToPlay(float hours) { return hours / hoursPerTick * secondsPerTick; }

Sequence TimeData::run() {
  for (;;) {
    bool runs = isTimer && engineRuns();
    if (runs) tick();
    co_await seconds(runs ? secondsPerTick : 1);
  }
}

void TimeData::tick() {
  const InputController& hub = stage::hub();
  float& hour = plan().timer;
  hour += hoursPerTick;
  hudClock().value->text = "<b>" + clockText(hour) + "</b>";
  hudClock().unit->text = hub.messageSystem->MessageSystemFunctions->StationTimerMessage(isArrival);
  if (hub.weatherInitialiser) hub.weatherInitialiser->timeInit(TimeSpan::ofHours(hour), false);
  if (hour >= 24) {
    trip().wholeTimer += 1;
    hour = 0;
  }
}
