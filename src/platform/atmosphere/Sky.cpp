#include "platform/atmosphere/Sky.h"

#include "platform/atmosphere/SkyLook.h"
#include "platform/atmosphere/SnowCover.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/SceneryLight.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

constexpr float moonMonth = 29.53f;
constexpr float lampsBelow = 1.2f;    // of light from sun and sky together: in a downpour too
constexpr float lowestLight = 0.14f;  // shadows of a sun on the horizon would have no end

List<Ref<Sky>>& switchedOn() {
  static List<Ref<Sky>> all;
  return all;
}

float brightness(Vector3 colour) { return dot(colour, {0.2126f, 0.7152f, 0.0722f}); }
Vector3 greyed(Vector3 colour, float amount) {
  const float grey = brightness(colour);
  return blend(colour, {grey * 0.92f, grey, grey * 1.12f}, amount);
}

// Fair weather's colours as they are under these clouds.
HourColours under(HourColours colours, const WeatherPreset& weather) {
  const float closed = weather.overcast, gloom = closed * weather.rain;
  const auto dimmed = [&](Vector3 colour, float grey, float dim) { return greyed(colour, grey * closed) * (1 - dim); };
  // What clouds keep from the sun they spread over the sky, though not all of it.
  colours.sky = dimmed(colours.sky, 0.8f, 0.3f * gloom) + greyed(colours.sun, 1) * (0.12f * closed * (1 - gloom));
  colours.ground = dimmed(colours.ground, 0.5f, 0.25f * closed + 0.25f * gloom);
  colours.sun = dimmed(colours.sun, 0.7f, closed * (0.75f + 0.1f * weather.rain));
  colours.haze = dimmed(colours.haze, 0.85f, 0.1f * closed + 0.42f * gloom);
  colours.glow = colours.glow * (1 - closed);
  colours.zenith = blend(colours.zenith, colours.haze * 0.7f, closed);
  colours.stars *= 1 - closed;
  return colours;
}

// All bulbs and lit windows that nobody switches one by one share this material.
void letLampsGlow(bool on) { Material::shared("lamp")->setKeyword("_EMISSION", on); }

}  // namespace

namespace drawing {
SkyLook& skyLook() {
  static SkyLook look;
  return look;
}
}  // namespace drawing

DESCRIPTION(Sky, Component, hour, timeFlow, pace, moonAge, east, cloudSpeed, colours, sun, backdrop)

Ref<Sky> Sky::current() {
  for (int i = switchedOn().count() - 1; i >= 0; --i)
    if (switchedOn()[i]) return switchedOn()[i];
  return nullptr;
}

void Sky::onEnabled() {
  switchedOn().add(this);
  if (!colours) colours = Asset<DayColours>::load("sky/day.json");
}

void Sky::onDisabled() {
  switchedOn().remove(this);
  if (current()) return;
  letLampsGlow(false);
  Material::shared("leaf")->setColor({});
  sceneryLight() = {};
  drawing::skyLook() = {};
}

void Sky::setTime(DateTime time) {
  static const DateTime newMoon = DateTime::of(2000, 1, 6, 18);
  hour = float(time.timeOfDay().hours());
  moonAge = float(std::fmod(std::abs((time - newMoon).days()), double(moonMonth)));
}

void Sky::onFrame() {
  if (timeFlow == TimeFlow::clock) setTime(DateTime::now());
  if (timeFlow == TimeFlow::simulated) hour += frameTime() * pace / 3600;
  hour = std::fmod(std::fmod(hour, 24.0f) + 24, 24.0f);
}

void Sky::onCameraFrame() {
  if (current() == this && colours) light();
}

void Sky::light() {
  const Ref<Weather> around = Weather::current();
  WeatherPreset weather = around ? around->now() : WeatherPreset{};
  const Ref<Camera> camera = Camera::main();
  if (const Ref<SnowCover> cover = camera ? camera->object().find<SnowCover>() : nullptr; cover && cover->active()) {
    sceneryLight().snowFrom = cover->altitude;
    sceneryLight().snowStray = cover->altitudeScatter;
    sceneryLight().snowBlend = cover->altitudeBlending;
    weather.snowCover = 1;
    if (cover->snowfall) weather.snow = std::max(weather.snow, 0.4f);
  }
  const HourColours fair = colours->at(hour), now = under(fair, weather);
  noteDarkness(brightness(now.sun + now.sky));

  const float flash = around ? around->flash() : 0;
  const Vector3 flashLight = Vector3{0.8f, 0.9f, 1.2f} * (2.5f * flash);
  const bool moonlit = colours->moonShines(hour);
  const Vector3 sunAt = colours->sunTowards(hour, east), moonAt = colours->moonTowards(hour, east);

  SceneryLight& light = sceneryLight();
  light.sunTowards = moonlit ? moonAt : sunAt;
  light.sunTowards.y = std::max(light.sunTowards.y, lowestLight);
  // Under closed clouds the light comes from straight above, and whatever keeps it off keeps the rain off too.
  const float fromAbove = clamp01((weather.overcast - 0.3f) / 0.45f);
  light.sunTowards = blend(normalized(light.sunTowards), {0, 1, 0}, fromAbove);
  light.sunTowards = normalized(light.sunTowards);
  light.sun = now.sun;
  light.sky = now.sky + flashLight;
  light.ground = now.ground + flashLight * 0.3f;
  light.haze = now.haze + flashLight * 0.25f;
  light.hazeGlow = now.glow;
  light.exposure = now.exposure;
  light.wetness = weather.wet;
  light.snow = weather.snowCover;
  light.wind = weather.wind;
  if (around && !around->leafColors.empty())
    Material::shared("leaf")->setColor(around->leafColors[int(around->season) % around->leafColors.count()]);

  const Fog fog = around ? around->fog : Fog{};
  const float foggy = fog.on ? 1 : weather.fog;
  light.hazeFrom = blend(SceneryLight{}.hazeFrom, fog.start, foggy);
  // Blended by how dense the air is: the first trace of fog already hides the hills.
  light.hazeDepth = 1 / blend(1 / weather.sight, 1 / std::max(fog.end - fog.start, 1.0f), foggy);

  if (sun) {
    const float strength = std::max({now.sun.x, now.sun.y, now.sun.z, 0.001f});
    sun->kind = LightKind::sun;
    sun->color = {now.sun.x / strength, now.sun.y / strength, now.sun.z / strength};
    sun->intensity = strength;
    sun->object().setRotation(lookRotation(-light.sunTowards));
  }

  drawing::SkyLook& look = drawing::skyLook();
  look.shown = true;
  look.zenith = now.zenith + flashLight * 0.15f;
  look.sunTowards = sunAt;
  look.moonTowards = moonAt;
  look.sun = clamp01(brightness(fair.sun)) * (1 - weather.overcast) * (moonlit ? 0 : 1);
  look.moon = clamp01(fair.stars * 1.5f) * (1 - weather.overcast);
  look.moonAge = moonAge / moonMonth;
  look.stars = now.stars;
  look.clouds = weather.clouds;
  look.overcast = weather.overcast;
  look.cloudLight = now.haze * 0.55f + now.sun * 0.42f + flashLight * 0.5f;
  look.cloudShade = now.haze * 0.5f + now.sky * 0.28f + flashLight * 0.2f;
  look.cloudsTurned += cloudSpeed * weather.wind * frameTime();
  look.fog = foggy;
  look.backdrop = backdrop;
  look.rain = weather.rain;
  look.snow = weather.snow;
  look.lightFromAbove = fromAbove == 1 && (!sun || sun->shadows != LightShadows::none);
  look.fallLight = light.sky + light.sun * 0.25f;
}

void Sky::noteDarkness(float brightness) {
  // A little more light than that which lit them puts lamps out again, so they don't flicker under passing clouds.
  const bool dark = brightness < lampsBelow * (dark_ ? 1.15f : 1);
  if (dark == dark_) return;
  dark_ = dark;
  letLampsGlow(dark);
  darkChanged.raise(dark);
}

}  // namespace platform
