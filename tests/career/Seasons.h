// The story as it is once every level is built.
#pragma once

#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"

inline void offerAllLevels() {
  for (const Ref<SeasonChapter>& chapter : MainController::seasonInfo->seasonChapters) {
    chapter->seasonDetails.isAvailable = true;
    for (const Ref<SeasonChapterLevel>& level : chapter->seasonChapterLevels)
      level->availableState = AvailableState::available;
  }
  MainController::seasonCareerData->Init();
}
