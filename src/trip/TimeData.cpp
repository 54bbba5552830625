#include "trip/TimeData.h"

DESCRIPTION(TimeData, Component)
void TimeData::Initalize() {}
void TimeData::TimeController(bool, bool, bool) {}
std::string TimeData::clockText(float) {return {};}
Sequence TimeData::run() {co_return;}
void TimeData::tick() {}
