#include "stations/people/PlatformPeople.h"

#include "stations/people/CommonPeople.h"

RECORD_DESCRIPTION(BenchInfo, bench, checkPoint, sitPoint)
DESCRIPTION(PlatformPeople, Component, peoplePositions, benchInfos)

void PlatformPeople::onStart() {
  for (const Ref<CommonPeople>& person : object().findAllBelow<CommonPeople>()) {
    person->currentPlatform = this;
    person->location = Location::InPlatform;
    person->occupiedPosition = person->object().position();
    person->StartPeopleAction();
  }
}
