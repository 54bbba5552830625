#include "platform/atmosphere/Weather.h"

#include "platform/basics/Random.h"
#include "platform/drawing/Camera.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

constexpr float nearest = 300, farthest = 4000;  // metres, of strikes
constexpr float speedOfSound = 340;

List<Ref<Weather>>& switchedOn() {
  static List<Ref<Weather>> all;
  return all;
}

WeatherPreset blend(const WeatherPreset& from, const WeatherPreset& to, float t) {
  WeatherPreset mixed = to;
  for (float WeatherPreset::*amount :
       {&WeatherPreset::clouds, &WeatherPreset::overcast, &WeatherPreset::fog, &WeatherPreset::sight,
        &WeatherPreset::rain, &WeatherPreset::snow, &WeatherPreset::wet, &WeatherPreset::snowCover,
        &WeatherPreset::wind, &WeatherPreset::lightning})
    mixed.*amount = platform::blend(from.*amount, to.*amount, t);
  return mixed;
}

}  // namespace

DESCRIPTION(Weather, Component, presets, startPreset, changeTime, season, leafColors, fog, rainSound, windSound,
            thunder, change, finishChange, strike)

Ref<Weather> Weather::current() {
  for (int i = switchedOn().count() - 1; i >= 0; --i)
    if (switchedOn()[i]) return switchedOn()[i];
  return nullptr;
}

void Weather::onCreated() {
  if (!presets.empty()) from_ = to_ = now_ = presets[startPreset];
}
void Weather::onEnabled() { switchedOn().add(this); }
void Weather::onDisabled() { switchedOn().remove(this); }

Color Weather::leafColor() const {
  const int number = int(season);
  return number < leafColors.count() ? leafColors[number] : Color{};
}

void Weather::change(int preset) { changeTo(presets[preset]); }

void Weather::changeTo(const WeatherPreset& preset) {
  from_ = now_;
  to_ = preset;
  left_ = changeTime;
  untold_ = true;
}

void Weather::finishChange() {
  left_ = 0;
  now_ = to_;
}

void Weather::onFrame() {
  goOnChanging();
  goOnThundering();
  if (rainSound) rainSound->volume = std::sqrt(now_.rain);
  if (windSound) windSound->volume = now_.wind * now_.wind;
  if (!std::exchange(untold_, false)) return;
  changed.raise(to_);
}

void Weather::goOnChanging() {
  left_ = std::max(left_ - frameTime(), 0.0f);
  now_ = left_ > 0 ? blend(from_, to_, 1 - left_ / changeTime) : to_;
}

void Weather::goOnThundering() {
  sinceStrike_ += frameTime();
  if (now_.lightning > 0 && chance().chance(now_.lightning * frameTime() / 60))
    strike(chance().real(nearest, farthest));
}

void Weather::strike(float distance) {
  sinceStrike_ = 0;
  strength_ = 1 - 0.7f * clamp01(distance / farthest);
  struck.raise(distance);
  if (!thunder.empty()) start(Thunder(distance));
}

Sequence Weather::Thunder(float distance) {
  co_await seconds(distance / speedOfSound);
  const int clip = std::min(int(float(thunder.count()) * distance / farthest), thunder.count() - 1);
  const Ref<Camera> ear = Camera::main();
  playAt(thunder[clip], (ear ? ear->object() : object()).position(), strength_);
}

// It flickers: one stroke, and weaker ones in the same channel.
float Weather::flash() const {
  float light = 0;
  for (const auto& [start, share] : {std::pair(0.0f, 1.0f), {0.12f, 0.6f}, {0.3f, 0.85f}})
    if (sinceStrike_ >= start) light = std::max(light, share * std::exp(-9 * (sinceStrike_ - start)));
  return light > 0.01f ? light * strength_ : 0;
}

}  // namespace platform
