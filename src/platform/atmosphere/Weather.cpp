/*
 * Moves the weather from one preset to another and derives rain and wind loops, lightning and
 * thunder from the mixture. Each frame first updates the mixture, which the lightning and the loop
 * volumes then read. A strike resets a clock and sets a strength, from which the flash is computed
 * on demand, while a coroutine plays the thunder later.
 */
#include "platform/atmosphere/Weather.h"

#include "platform/atmosphere/Rainfall.h"
#include "platform/basics/Random.h"
#include "platform/drawing/Camera.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

constexpr float nearest = 150, farthest = 2000;  // range of strikes, in metres
constexpr float speedOfSound = 170;

List<Ref<Weather>>& activeWeathers() {
  static List<Ref<Weather>> all;
  return all;
}

WeatherPreset blend(const WeatherPreset& from, const WeatherPreset& to, float t) {
  // Starting from the target means that whatever is not listed below, such as the name, switches
  // at once instead of fading.
  WeatherPreset mixed = to;
  for (float WeatherPreset::*amount :
       {&WeatherPreset::clouds, &WeatherPreset::overcast, &WeatherPreset::fog, &WeatherPreset::visibility,
        &WeatherPreset::rain, &WeatherPreset::snow, &WeatherPreset::wet, &WeatherPreset::snowCover,
        &WeatherPreset::wind, &WeatherPreset::lightning})
    mixed.*amount = platform::blend(from.*amount, to.*amount, t);
  return mixed;
}

void sound(SoundSource& loop, float volume) {
  loop.volume = volume;
  // Acts only when the loop crosses the threshold, so a playing loop is not restarted every frame.
  if ((volume > 0.01f) == loop.isPlaying()) return;
  volume > 0.01f ? loop.play() : loop.stop();
}

Vector3 cameraPosition(const Component& otherwise) {
  const Ref<Camera> camera = Camera::main();
  return (camera ? camera->object() : otherwise.object()).position();
}

}  // namespace

RECORD_DESCRIPTION(WeatherPreset, name, clouds, overcast, fog, visibility, rain, snow, wet, snowCover, wind, lightning)
RECORD_DESCRIPTION(Fog, on, start, end)
DESCRIPTION(Weather, Component, presets, startPreset, changeTime, season, leafColors, fog, rainSound, windSound, bolt,
            thunder, change, finishChange, strike)

Ref<Weather> Weather::current() {
  // Searches from the back, so the weather enabled last wins, and the one before it takes over
  // when it is disabled.
  for (int i = activeWeathers().count() - 1; i >= 0; --i)
    if (activeWeathers()[i]) return activeWeathers()[i];
  return nullptr;
}

void Weather::onCreated() {
  if (!presets.empty()) from_ = to_ = now_ = presets[startPreset];
}
void Weather::onEnabled() { activeWeathers().add(this); }
void Weather::onDisabled() { activeWeathers().remove(this); }

Color Weather::leafColor() const {
  const int number = int(season);
  return number < leafColors.count() ? leafColors[number] : Color{};
}

void Weather::change(int preset) { changeTo(presets[preset]); }

void Weather::changeTo(const WeatherPreset& preset) {
  // Starts from the present mixture, so a change that interrupts another does not jump.
  from_ = now_;
  to_ = preset;
  secondsLeft_ = changeTime;
  changePending_ = true;
}

void Weather::finishChange() {
  secondsLeft_ = 0;
  now_ = to_;
}

void Weather::onFrame() {
  updateTransition();
  updateLightning();
  constexpr float underRoof = 0.4f, perSecond = 2;
  // Passing under a roof takes 0.3 s, since 0.6 is covered at 2 per second.
  openness_ =
      moveTowards(openness_, RainShelter::covers(cameraPosition(*this)) ? underRoof : 1, perSecond * frameTime());
  if (rainSound) sound(*rainSound, volume * openness_ * std::sqrt(now_.rain));
  if (windSound) sound(*windSound, volume * openness_ * now_.wind);
  if (!changePending_) return;
  changePending_ = false;
  // Raised in the frame after the request, not at the end of the transition; of several requests
  // in between, only the last is reported.
  changed.raise(to_);
}

void Weather::updateTransition() {
  secondsLeft_ = std::max(secondsLeft_ - frameTime(), 0.0f);
  // With 4 of 10 seconds left, the share of the target is 0.6. A change time of 0 never reaches
  // the division.
  now_ = secondsLeft_ > 0 ? blend(from_, to_, 1 - secondsLeft_ / changeTime) : to_;
}

void Weather::updateLightning() {
  sinceStrike_ += frameTime();
  // The amount is strikes per minute: 6 at 0.02 s a frame gives a chance of 0.002.
  if (now_.lightning > 0 && rng().chance(now_.lightning * frameTime() / 60)) strike(rng().real(nearest, farthest));
  if (bolt) bolt->setEnabled(flash() > 0.25f);
}

void Weather::strike(float distance) {
  sinceStrike_ = 0;
  // Falls from 1 at no distance to 0.3 at the farthest.
  strength_ = 1 - 0.7f * clamp01(distance / farthest);
  drawBolt();
  struck.raise(distance);
  if (!thunder.empty()) start(Thunder(distance));
}

// The bolt is drawn nearer than the strike, or the haze would hide it.
void Weather::drawBolt() {
  if (!bolt) return;
  constexpr float away = 85, high = 65, deep = -5;
  constexpr int bends = 14;
  const Vector3 eye = cameraPosition(*this);
  Vector3 at = eye + rotationAbout({0, 1, 0}, rng().real(0, 360)) * Vector3{0, high, away};
  bolt->points.clear();
  for (int i = 0; i <= bends; ++i) {
    bolt->points.add(at);
    // Each bend drops 5 units, from 65 above the eye to 5 below it.
    at = at + Vector3{rng().real(-3.5f, 3.5f), (deep - high) / bends, rng().real(-3.5f, 3.5f)};
  }
}

Sequence Weather::Thunder(float distance) {
  co_await seconds(distance / speedOfSound);
  // Clips are picked from near to far: of three, 1000 m takes the second, and the cap keeps 2000 m
  // on the third.
  const int clip = std::min(int(float(thunder.count()) * distance / farthest), thunder.count() - 1);
  playAt(thunder[clip], cameraPosition(*this), volume * strength_);
}

// Three decaying strokes in quick succession.
float Weather::flash() const {
  float light = 0;
  for (const auto& [start, strength] : {std::pair(0.0f, 1.0f), {0.12f, 0.6f}, {0.3f, 0.85f}})
    if (sinceStrike_ >= start) light = std::max(light, strength * std::exp(-9 * (sinceStrike_ - start)));
  return light > 0.01f ? light * strength_ : 0;
}

}  // namespace platform
