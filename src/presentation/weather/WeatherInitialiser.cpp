#include "presentation/weather/WeatherInitialiser.h"

DESCRIPTION(WeatherInitialiser, Component)
void WeatherInitialiser::WeatherCalled() {}
void WeatherInitialiser::FogSetting() {}
void WeatherInitialiser::WeatherChanged(WeatherPreset) {}
void WeatherInitialiser::timeInit(TimeSpan, bool) {}
void WeatherInitialiser::SetSeason(int) {}
void WeatherInitialiser::SetTimeProgress(int) {}
Sequence WeatherInitialiser::SkyBoxUpdate() { co_return; }
bool WeatherInitialiser::IsPlayerAvailable() { return {}; }
void WeatherInitialiser::CameraChangingRuntime(Ref<Camera>) {}
Sequence WeatherInitialiser::Start() { co_return; }
void WeatherInitialiser::setShadows() {}
DESCRIPTION(SkyboxApplying, Component)
void SkyboxApplying::onFrame() {}
