#include "platform/atmosphere/Sky.h"

#include "platform/atmosphere/Rainfall.h"
#include "platform/atmosphere/SkyParameters.h"
#include "platform/atmosphere/SnowCover.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

constexpr float moonMonth = 29.53f;
constexpr float lampsBelow = 1.2f;    // brightness of sun plus sky; also reached in a downpour
constexpr float lowestLight = 0.32f;  // the light's least y; a lower sun leaves flat land dark, with endless shadows

List<Ref<Sky>>& activeSkies() {
  static List<Ref<Sky>> all;
  return all;
}

float brightness(Vector3 colour) { return dot(colour, {0.2126f, 0.7152f, 0.0722f}); }
Vector3 greyed(Vector3 colour, float amount) {
  const float grey = brightness(colour);
  return blend(colour, {grey * 0.88f, grey, grey * 1.18f}, amount);
}

// Adjusts the fair-weather colours for the weather.
HourColors underClouds(HourColors colours, const WeatherPreset& weather) {
  const float closed = weather.overcast, gloom = closed * weather.rain;
  const float greying = closed * (1 - 0.6f * colours.stars);  // the night stays blue
  const auto dimmed = [&](Vector3 colour, float grey, float dim) { return greyed(colour, grey * greying) * (1 - dim); };
  // Clouds scatter part of the sunlight that they block into the sky light.
  colours.sky = dimmed(colours.sky, 0.8f, 0.2f * gloom) + greyed(colours.sun, 1) * (0.12f * closed * (1 - gloom));
  colours.ground = dimmed(colours.ground, 0.5f, 0.25f * closed + 0.25f * gloom);
  colours.sun = dimmed(colours.sun, 0.7f, closed * (0.75f + 0.1f * weather.rain));
  colours.haze = dimmed(colours.haze, 0.85f, 0.1f * closed + 0.36f * gloom);
  colours.glow = colours.glow * (1 - closed);
  colours.zenith = blend(colours.zenith, colours.haze * 0.7f, closed);
  colours.stars *= 1 - closed;
  return colours;
}

// The inputs for this frame's lighting.
struct SkyConditions {
  HourColors fair, colours;  // without and with the clouds
  WeatherPreset weather;
  Fog fog;
  Vector3 flash;  // of lightning
  Vector3 sunAt, moonAt;
  bool moonlit = false;
  float fromAbove = 0;  // under closed clouds the light comes from straight above
};

void setSceneLighting(const SkyConditions& now) {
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
  // Interpolates the density rather than the distance, so that the first trace of fog already hides the hills.
  light.hazeDepth =
      1 / blend(1 / now.weather.visibility, 1 / std::max(now.fog.end - now.fog.start, 1.0f), now.weather.fog);
  // The lowest qualities have a nearer far plane, through which hills and towers must come unseen.
  constexpr float nearestHorizon = 550;
  const Ref<Camera> camera = Camera::main();
  if (!camera) return;
  light.hazeDepth = std::min(light.hazeDepth, std::max(camera->far, nearestHorizon) - SceneLighting{}.hazeStart);
  // Mountains rise out of the haze, as far as the far plane allows.
  light.hazeDensityAloft = std::min((light.hazeStart + light.hazeDepth) / camera->far, 1.0f);
  light.hazeDensityAloft = blend(light.hazeDensityAloft, 1.0f, now.weather.fog);
  // Fog has no clouds behind it, and what stands in it vanishes from foot to top.
  light.mountainTrace = SceneLighting{}.mountainTrace * (1 - now.weather.fog);
}

// The clouds' shadows are those of cumulus in the sun: under a closed sky and by moonlight there are none.
void driftCloudShadows(const SkyConditions& now) {
  constexpr Vector2 windSpeed{4.5f, 3};  // world units a second, at a wind of 1
  SceneLighting& light = sceneLighting();
  light.cloudDrift += windSpeed * (now.weather.wind * frameTime());
  light.cloudCover = now.weather.clouds;
  const float sunny = now.moonlit ? 0 : 1 - now.fromAbove;
  light.cloudShadow = 0.6f * sunny * (1 - now.weather.fog) * clamp01(3 * now.weather.clouds);
}

// The cab or coach around the camera. Under a low sun the shadows don't tell where a roof keeps the snow off, and
// lights are too few to give each of a coach's lamps one.
void findShelter() {
  constexpr float widest = 2;  // of a cab or coach
  constexpr Vector3 lamps{0.8f, 0.68f, 0.5f};
  SceneLighting& light = sceneLighting();
  light.shelter = {};
  const Ref<Camera> camera = Camera::main();
  if (!camera || (light.snow == 0 && light.lampGlow == 0)) return;
  for (const RainShelter* around : RainShelter::around(camera->object().position(), 0)) {
    if (around->size.x > widest) continue;
    const Matrix& world = around->object().world();
    light.shelter = {world.point(around->centre), world.direction({0, 0, around->size.z / 2}), around->size.x / 2,
                     around->size.y / 2, around->lit ? lamps * light.lampGlow : Vector3{}};
  }
}

void findTunnel() {
  constexpr float range = 150;  // world units
  SceneLighting& light = sceneLighting();
  light.tunnel.clear();
  const Ref<Camera> camera = Camera::main();
  if (!camera) return;
  for (const RainShelter* part : RainShelter::darkAround(camera->object().position(), range)) {
    const Matrix& world = part->object().world();
    light.tunnel.push_back({world.point(part->centre), world.direction({0, 0, part->size.z / 2})});
  }
  const auto goesOnAt = [&](Vector3 next) {
    return std::ranges::any_of(light.tunnel, [&](const SceneLighting::TunnelPart& other) {
      return distance(other.centre, next) < length(other.halfLength);
    });
  };
  for (SceneLighting::TunnelPart& part : light.tunnel) {
    part.darkAtStart = goesOnAt(part.centre - part.halfLength * 2) ? 1 : 0;
    part.darkAtEnd = goesOnAt(part.centre + part.halfLength * 2) ? 1 : 0;
  }
}

void aimSun(Light& sun) {
  if (!sun.active()) sceneLighting().sun = {};
  const Vector3 colour = sceneLighting().sun;
  const float strength = std::max({colour.x, colour.y, colour.z, 0.001f});
  sun.kind = LightKind::directional;
  sun.color = {colour.x / strength, colour.y / strength, colour.z / strength};
  sun.intensity = strength;
  sun.object().setRotation(lookRotation(-sceneLighting().sunDirection));
}

void setSkyParameters(const SkyConditions& now) {
  drawing::SkyParameters& sky = drawing::skyParameters();
  const float open = 1 - now.weather.overcast;
  sky.shown = true;
  sky.zenith = now.colours.zenith + now.flash * 0.08f;
  sky.sunDirection = now.sunAt;
  sky.moonDirection = now.moonAt;
  sky.sun = now.moonlit ? 0 : clamp01(brightness(now.fair.sun)) * open;
  sky.moon = clamp01(now.fair.stars * 1.5f) * open;
  sky.stars = now.colours.stars;
  sky.clouds = now.weather.clouds;
  sky.overcast = now.weather.overcast;
  sky.cloudLight = now.colours.haze * 0.55f + now.colours.sun * 0.42f + now.flash * 0.25f;
  sky.cloudShade = (now.colours.haze * 0.32f + now.colours.sky * 0.46f) * (0.65f + 0.35f * open) + now.flash * 0.08f;
  sky.fog = now.weather.fog;
  const Vector3 aloft = blend(sky.zenith, (sky.cloudLight + sky.cloudShade) / 2, sky.overcast);
  sceneLighting().hazeAloft = blend(aloft, now.colours.haze, sky.fog);
  sky.rain = now.weather.rain;
  sky.snow = now.weather.snow;
  sky.lightFromAbove = now.fromAbove == 1;
  sky.precipitationLight = sceneLighting().sky + sceneLighting().sun * 0.25f;
}

// Overrides the weather if the main camera has a SnowCover.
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
  weather.overcast *= 1 - cover->sunshine;
  weather.clouds *= 1 - 0.4f * cover->sunshine;
  if (cover->snowfall) weather.snow = std::max(weather.snow, 0.4f);
}

// Sets the scenery's lamps, and the material that all other bulbs and windows share.
void setLampGlow(float level) {
  if (sceneLighting().lampGlow == level) return;
  sceneLighting().lampGlow = level;
  const Asset<Material> lamp = Material::shared("lamp");
  lamp->setKeyword("_EMISSION", level > 0);
  lamp->setNumber("glow", level * Material::defaultGlow);
}

}  // namespace

namespace drawing {
SkyParameters& skyParameters() {
  static SkyParameters sky;
  return sky;
}
}  // namespace drawing

DESCRIPTION(Sky, Component, hour, timeFlow, pace, moonAge, east, cloudLayout, cloudRotation, cloudSpeed, colors, sun,
            backdrop)

Ref<Sky> Sky::current() {
  for (int i = activeSkies().count() - 1; i >= 0; --i)
    if (activeSkies()[i]) return activeSkies()[i];
  return nullptr;
}

void Sky::onEnabled() {
  activeSkies().add(this);
  if (!colors) colors = Asset<DayColors>::load("landscape/sky/day.json");
}

void Sky::onDisabled() {
  activeSkies().remove(this);
  if (current()) return;
  setLampGlow(0);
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
  const bool jumped = followHour();
  const Ref<Weather> around = Weather::current();
  SkyConditions now;
  if (around) {
    now.weather = around->now();
    now.fog = around->fog;
    now.flash = Vector3{2, 2.2f, 3} * around->flash();
  }
  if (now.fog.on) now.weather.fog = 1;
  coverWithSnow(now.weather);
  now.fair = colors->at(shownHour_);
  now.colours = underClouds(now.fair, now.weather);
  now.moonlit = colors->moonShines(shownHour_);
  now.sunAt = colors->sunDirection(shownHour_, east);
  now.moonAt = colors->moonDirection(shownHour_, east);
  now.fromAbove = clamp01((now.weather.overcast - 0.3f) / 0.45f);

  setSceneLighting(now);
  driftCloudShadows(now);
  findTunnel();
  findShelter();
  if (sun) aimSun(*sun);
  setSkyParameters(now);
  drawing::SkyParameters& sky = drawing::skyParameters();
  sky.moonAge = moonAge / moonMonth;
  sky.cloudLayout = cloudLayout;
  sky.cloudRotation = cloudRotation = std::fmod(cloudRotation + cloudSpeed * now.weather.wind * frameTime(), 360.0f);
  sky.backdrop = backdrop;

  updateDarkness(brightness(now.colours.sun + now.colours.sky));
  fadeLamps(jumped);
  sceneLighting().leafTint = around ? around->leafColor() : Color{};
}

// A trip's clock ticks every few seconds, which would move the shadows and dim a sunset in steps.
bool Sky::followHour() {
  constexpr float jumpHours = 0.25f, lagSeconds = 3;
  const bool jumped = !(std::abs(hour - std::exchange(lastHour_, hour)) < jumpHours);
  shownHour_ = jumped ? hour : blend(shownHour_, hour, clamp01(realFrameTime() / lagSeconds));
  return jumped;
}

void Sky::fadeLamps(bool jumped) {
  constexpr float fadeSeconds = 4;
  // Evenly in brightness as it is seen, which is about the square root of the light.
  const auto faded = [jumped](float level, bool on) {
    const float seen = moveTowards(std::sqrt(level), on ? 1.0f : 0.0f, jumped ? 1 : realFrameTime() / fadeSeconds);
    return seen * seen;
  };
  sceneLighting().darkness = faded(sceneLighting().darkness, dark_);
  setLampGlow(faded(sceneLighting().lampGlow, dark_ && lampsWork));
}

void Sky::updateDarkness(float brightness) {
  // Hysteresis, so that lamps don't flicker under passing clouds.
  dark_ = brightness < lampsBelow * (dark_ ? 1.15f : 1);
}

}  // namespace platform
