// Porters, vendors, cleaners, guards and the leaders of families: they keep walking between far-apart spots.
#pragma once

#include "stations/people/PeopleBehaviour.h"

class WorkingPeople : public PeopleBehaviour {
 public:
  SequenceHandle workersActionRoutine;

  void StartPeopleAction() override;
  void StopPeopleAction() override;
  Sequence WorkersActionRoutine(Ref<PlatformPeople> platform);

  DESCRIBED(WorkingPeople)
};
