#include "trip/loading/LoadRouteAssets.h"

DESCRIPTION(LoadRouteAssets, Component)
Sequence LoadRouteAssets::InstantiateObject(bool) {co_return;}
void LoadRouteAssets::UnloadScene() {}
void LoadRouteAssets::abandonTrip(const std::string&) {}
int LoadRouteAssets::LevelIndex() {return {};}
int LoadRouteAssets::MemorySetup() {return {};}
void LoadRouteAssets::PerformanceSetting() {}
void LoadRouteAssets::ChangeState() {}
void LoadRouteAssets::AnalyticsForNewSeason() {}
std::string LoadRouteAssets::ReturnSceneName() const {return {};}
bool LoadRouteAssets::IsAvailableRoute(const List<CityConnectionData>&, int) {return {};}
bool LoadRouteAssets::IsAvailableRoot(int) const {return {};}
bool LoadRouteAssets::IsAvailableRouteObject(int) const {return {};}
void LoadRouteAssets::RemoveUnwantedBenchData(int) {}
void LoadRouteAssets::RemoveUnwantedRouteObject() {}
void LoadRouteAssets::onStart() {}
Sequence LoadRouteAssets::startUp() {co_return;}
void LoadRouteAssets::InstantiateAbsentChapter() {}
void LoadRouteAssets::LoadedFromLocal(const DownloadResultDataNew&) {}
void LoadRouteAssets::AllCompleted() {}
Sequence LoadRouteAssets::UnLoadAllScene() {co_return;}
