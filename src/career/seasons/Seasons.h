// The seasons in two words, for the menu's season screens.
#pragma once

#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "platform/assets/AssetFiles.h"

namespace seasons {

inline SeasonCareerData& progress() { return *MainController::seasonCareerData; }
inline const List<Ref<SeasonChapter>>& all() { return MainController::seasonInfo->seasonChapters; }
inline const SeasonDetails& details(int season) { return all()[season]->seasonDetails; }

// stand-in: until the game has its map page, a season on the map is played from the line of its levels.
inline bool hasMapPage() { return readAssetBytes("scenes/map.json").has_value(); }

}  // namespace seasons
