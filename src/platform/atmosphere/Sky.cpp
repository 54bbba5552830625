#include "platform/atmosphere/Sky.h"

#include "platform/atmosphere/SkyParameters.h"
#include "platform/atmosphere/SnowCover.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

constexpr float moonMonth = 29.53f;
constexpr float lampsBelow = 1.2f;    // of light from sun and sky together: in a downpour too
constexpr float lowestLight = 0.32f;  // a sun on the horizon would leave flat land dark, under endless shadows

List<Ref<Sky>>& switchedOn() {
  static List<Ref<Sky>> all;
  return all;
}

float brightness(Vector3 colour) { return dot(colour, {0.2126f, 0.7152f, 0.0722f}); }
Vector3 greyed(Vector3 colour, float amount) {
  const float grey = brightness(colour);
  return blend(colour, {grey * 0.88f, grey, grey * 1.18f}, amount);
}

// Fair weather's colours as they are under these clouds.
HourColors under(HourColors colours, const WeatherPreset& weather) {
  const float closed = weather.overcast, gloom = closed * weather.rain;
  const auto dimmed = [&](Vector3 colour, float grey, float dim) { return greyed(colour, grey * closed) * (1 - dim); };
  // What clouds keep from the sun they spread over the sky, though not all of it.
  colours.sky = dimmed(colours.sky, 0.8f, 0.2f * gloom) + greyed(colours.sun, 1) * (0.12f * closed * (1 - gloom));
  colours.ground = dimmed(colours.ground, 0.5f, 0.25f * closed + 0.25f * gloom);
  colours.sun = dimmed(colours.sun, 0.7f, closed * (0.75f + 0.1f * weather.rain));
  colours.haze = dimmed(colours.haze, 0.85f, 0.1f * closed + 0.36f * gloom);
  colours.glow = colours.glow * (1 - closed);
  colours.zenith = blend(colours.zenith, colours.haze * 0.7f, closed);
  colours.stars *= 1 - closed;
  return colours;
}

// All that light and sky depend on now.
struct Moment {
  HourColors fair, colours;  // without and with the clouds
  WeatherPreset weather;
  Fog fog;
  Vector3 flash;  // of lightning
  Vector3 sunAt, moonAt;
  bool moonlit = false;
  float fromAbove = 0;  // under closed clouds the light comes from straight above
};

void tellScenery(const Moment& now) {
  SceneLighting& light = sceneLighting();
  Vector3 towards = now.moonlit ? now.moonAt : now.sunAt;
  towards.y = std::max(towards.y, lowestLight);
  light.sunDirection = normalized(blend(normalized(towards), {0, 1, 0}, now.fromAbove));
  light.sun = now.colours.sun;
  light.sky = now.colours.sky + now.flash;
  light.ground = now.colours.ground + now.flash * 0.3f;
  light.haze = now.colours.haze + now.flash * 0.12f;
  light.hazeGlow = now.colours.glow;
  light.exposure = now.colours.exposure;
  light.wetness = now.weather.wet;
  light.snow = now.weather.snowCover;
  light.wind = now.weather.wind;
  light.hazeStart = blend(SceneLighting{}.hazeStart, now.fog.start, now.weather.fog);
  // Blended by how dense the air is: the first trace of fog already hides the hills.
  light.hazeDepth =
      1 / blend(1 / now.weather.visibility, 1 / std::max(now.fog.end - now.fog.start, 1.0f), now.weather.fog);
}

void turn(Light& sun) {
  if (!sun.active()) sceneLighting().sun = {};
  const Vector3 colour = sceneLighting().sun;
  const float strength = std::max({colour.x, colour.y, colour.z, 0.001f});
  sun.kind = LightKind::directional;
  sun.color = {colour.x / strength, colour.y / strength, colour.z / strength};
  sun.intensity = strength;
  sun.object().setRotation(lookRotation(-sceneLighting().sunDirection));
}

void paintSky(const Moment& now) {
  drawing::SkyParameters& look = drawing::skyParameters();
  const float open = 1 - now.weather.overcast;
  look.shown = true;
  look.zenith = now.colours.zenith + now.flash * 0.08f;
  look.sunDirection = now.sunAt;
  look.moonDirection = now.moonAt;
  look.sun = now.moonlit ? 0 : clamp01(brightness(now.fair.sun)) * open;
  look.moon = clamp01(now.fair.stars * 1.5f) * open;
  look.stars = now.colours.stars;
  look.clouds = now.weather.clouds;
  look.overcast = now.weather.overcast;
  look.cloudLight = now.colours.haze * 0.55f + now.colours.sun * 0.42f + now.flash * 0.25f;
  look.cloudShade = (now.colours.haze * 0.5f + now.colours.sky * 0.28f) * (0.65f + 0.35f * open) + now.flash * 0.08f;
  look.fog = now.weather.fog;
  look.rain = now.weather.rain;
  look.snow = now.weather.snow;
  look.lightFromAbove = now.fromAbove == 1;
  look.fallLight = sceneLighting().sky + sceneLighting().sun * 0.25f;
}

// What a camera with snow cover sees in place of the weather's own.
void coverWithSnow(WeatherPreset& weather) {
  const Ref<Camera> camera = Camera::main();
  const Ref<SnowCover> cover = camera ? camera->object().findBelow<SnowCover>() : nullptr;
  const bool on = cover && cover->enabled();
  SceneLighting& light = sceneLighting();
  light.snowAltitude = on ? cover->altitude : SceneLighting{}.snowAltitude;
  light.snowScatter = on ? cover->altitudeScatter : 0;
  light.snowBlend = on ? cover->altitudeBlending : SceneLighting{}.snowBlend;
  if (!on) return;
  weather.snowCover = 1;
  if (cover->snowfall) weather.snow = std::max(weather.snow, 0.4f);
}

// All bulbs and lit windows that nobody switches one by one share a material, and so do all leaves. Writing to one
// costs something, even where nothing changes.
void letLampsGlow(bool on) {
  const Asset<Material> lamp = Material::shared("lamp");
  if (lamp->keyword("_EMISSION") != on) lamp->setKeyword("_EMISSION", on);
}
void colourLeaves(Color color) {
  const Asset<Material> leaf = Material::shared("leaf");
  if (leaf->color() != color) leaf->setColor(color);
}

}  // namespace

namespace drawing {
SkyParameters& skyParameters() {
  static SkyParameters look;
  return look;
}
}  // namespace drawing

DESCRIPTION(Sky, Component, hour, timeFlow, pace, moonAge, east, cloudRotation, cloudSpeed, colors, sun, backdrop)

Ref<Sky> Sky::current() {
  for (int i = switchedOn().count() - 1; i >= 0; --i)
    if (switchedOn()[i]) return switchedOn()[i];
  return nullptr;
}

void Sky::onEnabled() {
  switchedOn().add(this);
  if (!colors) colors = Asset<DayColors>::load("landscape/sky/day.json");
}

void Sky::onDisabled() {
  switchedOn().remove(this);
  if (current()) return;
  letLampsGlow(false);
  colourLeaves({});
  sceneLighting() = {};
  drawing::skyParameters() = {};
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
  if (current() == this && colors) light();
}

void Sky::light() {
  const Ref<Weather> around = Weather::current();
  Moment now;
  if (around) {
    now.weather = around->now();
    now.fog = around->fog;
    now.flash = Vector3{2, 2.2f, 3} * around->flash();
  }
  if (now.fog.on) now.weather.fog = 1;
  coverWithSnow(now.weather);
  now.fair = colors->at(hour);
  now.colours = under(now.fair, now.weather);
  now.moonlit = colors->moonShines(hour);
  now.sunAt = colors->sunDirection(hour, east);
  now.moonAt = colors->moonDirection(hour, east);
  now.fromAbove = clamp01((now.weather.overcast - 0.3f) / 0.45f);

  tellScenery(now);
  if (sun) turn(*sun);
  paintSky(now);
  drawing::SkyParameters& look = drawing::skyParameters();
  look.moonAge = moonAge / moonMonth;
  look.cloudsTurned = cloudRotation = std::fmod(cloudRotation + cloudSpeed * now.weather.wind * frameTime(), 360.0f);
  look.backdrop = backdrop;

  noteDarkness(brightness(now.colours.sun + now.colours.sky));
  letLampsGlow(dark_);
  colourLeaves(around ? around->leafColor() : Color{});
}

void Sky::noteDarkness(float brightness) {
  // A little more light than that which lit them puts lamps out again, so they don't flicker under passing clouds.
  const bool dark = brightness < lampsBelow * (dark_ ? 1.15f : 1);
  if (dark == dark_) return;
  dark_ = dark;
  darkChanged.raise(dark);
}

}  // namespace platform
