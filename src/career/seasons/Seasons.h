// The seasons in two words, for the menu's season screens.
#pragma once

#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"

namespace seasons {

inline SeasonCareerData& progress() { return *MainController::seasonCareerData; }
inline const List<Ref<SeasonChapter>>& all() { return MainController::seasonInfo->seasonChapters; }
inline const SeasonDetails& details(int season) { return all()[season]->seasonDetails; }

}  // namespace seasons
