/*
 * Reads keyframes of a day's colours, blends them for a given hour and places sun and moon on an
 * arc over the sky. read() makes sure that there is a keyframe, that hours ascend and that sunset
 * follows sunrise; at() and sunDirection() rely on this for their search and divisions.
 */
#include "platform/atmosphere/DayColors.h"

namespace platform {

RECORD_DESCRIPTION(HourColors, hour, sun, sky, ground, haze, glow, zenith, stars, exposure)
RECORD_DESCRIPTION(DayColors, sunrise, sunset, highest, moonFrom, moonUntil, hours)
namespace {

// `progress` is 0 when it rises and 1 when it sets; beyond that it is below the horizon.
Vector3 directionOnArc(float progress, float east, float highest) {
  const float along = progress * pi, tilt = highest * toRadians, heading = east * toRadians;
  const Vector3 rising{std::sin(heading), 0, std::cos(heading)};
  const Vector3 aside{rising.z, 0, -rising.x};
  // The two parts are perpendicular unit vectors, so the result has unit length too. At progress
  // 0.5 the first vanishes and the elevation equals `highest`.
  return rising * std::cos(along) + (Vector3{0, 1, 0} * std::sin(tilt) + aside * std::cos(tilt)) * std::sin(along);
}

HourColors blendHours(const HourColors& from, const HourColors& to, float t) {
  HourColors mixed = from;
  // A field that is not listed here or below keeps its value from `from`.
  for (Vector3 HourColors::*colour : {&HourColors::sun, &HourColors::sky, &HourColors::ground, &HourColors::haze,
                                      &HourColors::glow, &HourColors::zenith})
    mixed.*colour = blend(from.*colour, to.*colour, t);
  for (float HourColors::*number : {&HourColors::stars, &HourColors::exposure})
    mixed.*number = blend(from.*number, to.*number, t);
  return mixed;
}

}  // namespace

std::shared_ptr<DayColors> DayColors::read(const std::string& bytes, const std::string& name) {
  const std::shared_ptr<AssetFile> file = AssetFile::parse(name, bytes);
  auto colours = std::make_shared<DayColors>();
  staticType().readFields(colours.get(), file->content());
  if (colours->hours.empty()) file->content().fail("hours with their colours");
  for (int i = 1; i < colours->hours.count(); ++i)
    if (colours->hours[i].hour <= colours->hours[i - 1].hour) file->content()["hours"].fail("hours in their order");
  if (colours->sunset <= colours->sunrise) file->content().fail("a sunset after the sunrise");
  return colours;
}

HourColors DayColors::at(float hour) const {
  int next = 0;
  while (next < hours.count() && hours[next].hour <= hour) ++next;
  const int count = hours.count();
  // With hours 7, 12 and 20, both 23 and 2 lie between 20 and 7: next is 3 or 0, and the modulo
  // turns either into the last and the first.
  const HourColors& before = hours[(next + count - 1) % count];
  const HourColors& after = hours[next % count];
  const auto hoursUntil = [](float from, float to) { return to < from ? to + 24 - from : to - from; };
  const float gap = hoursUntil(before.hour, after.hour);
  // From 20 to 7 the gap is 11, so 23 blends by 3 / 11. A single keyframe has gap 0 and is used as
  // it is.
  HourColors colours = gap > 0 ? blendHours(before, after, hoursUntil(before.hour, hour) / gap) : before;
  colours.hour = hour;
  return colours;
}

Vector3 DayColors::sunDirection(float hour, float east) const {
  const float day = sunset - sunrise;
  if (hour >= sunrise && hour <= sunset) return directionOnArc((hour - sunrise) / day, east, highest);
  // Night takes progress from 1 to 2 at its own pace: with sunrise 6 and sunset 18.8, hour 2 gives
  // 1 + 7.2 / 11.2 = 1.64.
  return directionOnArc(1 + (hour < sunrise ? hour + 24 - sunset : hour - sunset) / (24 - day), east, highest);
}

Vector3 DayColors::moonDirection(float hour, float east) const {
  const float night = (hour < 12 ? hour + 24 : hour) - moonFrom;
  // From moonFrom to moonUntil this runs from 0.12 to 0.88, so the moon is above the horizon while
  // it gives the light.
  return directionOnArc(0.12f + 0.76f * night / (24 - moonFrom + moonUntil), east, highest);
}

}  // namespace platform
