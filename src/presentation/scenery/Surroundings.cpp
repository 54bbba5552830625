/*
 * Dresses the route once at the start of a trip, then follows camera, weather and daylight. SetUp
 * waits in stages: scenery is attached first, speaker points follow when the engine exists, and
 * rain, zones and lights are set up once player, sky and weather are available. From then on
 * weather changes arrive through an event, while the night light and the position of the lights
 * are updated on every camera frame.
 */
#include "presentation/scenery/Surroundings.h"

#include <map>

#include "network/laying/LaidPieces.h"
#include "network/laying/PlacedPieces.h"
#include "network/track/PlatformController.h"
#include "platform/atmosphere/Sky.h"
#include "platform/drawing/Light.h"
#include "platform/drawing/SceneLighting.h"
#include "presentation/scenery/AnimatedScenery.h"
#include "presentation/sound/AmbientStationSound.h"
#include "presentation/weather/BoundsController.h"
#include "presentation/weather/LightingController.h"
#include "presentation/weather/WeatherInitialiser.h"
#include "stage/Stage.h"
#include "trip/loading/LoadRouteAssets.h"

RECORD_DESCRIPTION(SceneryAttachment, piece, attached)
DESCRIPTION(Surroundings, Component, attachments, speakerPoint, zones, particles, lights, nightIntensity)
DESCRIPTION(StartWhenNear, Component, show, range)

namespace {

// Turns the copy's z axis along ahead. A misspelt template name stops the setup with an error
// instead of leaving a gap in the scenery.
void place(const std::string& templateName, SceneObject& parent, Vector3 position, Vector3 ahead, Vector3 scale) {
  const Ref<SceneObject> original = findTemplate(templateName);
  if (!original) throw Error("There is no scenery template " + templateName);
  original->copyAt(position, lookRotation(ahead), parent)->setScale(scale);
}

}  // namespace

Sequence Surroundings::SetUp() {
  // Below the route, so that a season trip's mixers reach the speakers.
  const Ref<SceneObject> parent = SceneObject::make("Surroundings", stage::scenery()->essentials);
  attachScenery(*parent);
  co_await until([] { return stage::engine() != nullptr; });  // by then the platforms' stops are in their places
  placeSpeakerPoints(*parent);
  co_await until([] { return WeatherInitialiser::IsPlayerAvailable() && Sky::current() && Weather::current(); });

  particles->Initialize();
  particles->InitializeRain();
  particles->ParticleStatus(boundState::station);  // the watch reports only a change from this
  // Attached templates can bring bounds of their own, so this search has to come after
  // attachScenery, and the list must be filled before Initialize.
  zones->bounds = parent->findAllBelow<Bound>();
  zones->Initialize();

  lights->Initialize();
  // The event tells only of later changes, so the preset already in force is applied by hand.
  followWeather(Weather::current()->preset());
  Weather::current()->changed.add(this, &Surroundings::followWeather);
}

// Reads the package, not the scene: there the cities come and go leg by leg.
void Surroundings::attachScenery(SceneObject& parent) const {
  const auto placedPieces = stage::scenery()->routeAssets->findAllBelow<PlacedPieces>(Among::all);
  const auto laidPieces = stage::scenery()->essentials->findAllBelow<LaidPieces>();
  for (const auto& [piece, attached] : attachments) {
    for (const Ref<PlacedPieces>& placed : placedPieces)
      for (int i = 0; placed->piece == piece && i < placed->places.count(); ++i) {
        // The axes of the world matrix carry the copy's scale in their lengths: a z axis of length
        // 2 stretches the template to twice its size along z.
        const Matrix copy = placed->object().world() * placed->matrixOf(i);
        place(attached, parent, copy.origin, copy.z, {length(copy.x), length(copy.y), length(copy.z)});
      }
    for (const Ref<LaidPieces>& laid : laidPieces) {
      if (laid->piece != piece) continue;
      for (const Ref<Spline>& run : laid->along->findAllBelow<Spline>()) {
        const Vector3 from = run->positionAt(0), to = run->positionAt(run->length());
        // The template is laid along the straight line between the run's ends and scaled by its
        // length, so it should be 1 long in z. A run of 120 gets a z scale of 120, centred at 60.
        place(attached, parent, (from + to) / 2, to - from, {1, 1, distance(from, to)});
      }
    }
  }
}

void Surroundings::placeSpeakerPoints(SceneObject& parent) const {
  // By station and direction: the middle of the stops is that end of the platforms.
  std::map<int, std::array<Box, 2>> ends;
  for (const Ref<PlatformController>& stop : stage::scenery()->essentials->findAllBelow<PlatformController>())
    ends[stop->station_id][stop->direction == Direction::forward].add(stop->object().position());
  for (const auto& [station, end] : ends) {
    // Index 1 holds the forward stops, index 0 the others. If one box is empty, both ends use the
    // other. With centres at z 10 and 210, the point stands at 110.
    const Vector3 from = end[end[0].empty()].centre(), to = end[!end[1].empty()].centre();
    const Ref<SceneObject> point = findTemplate(speakerPoint)->copyAt((from + to) / 2, lookRotation(to - from), parent);
    point->find<AmbientStationSound>()->station_id = station;
  }
}

void Surroundings::followWeather(WeatherPreset weather) {
  weather.lightning > 0 ? lights->StartThunder() : lights->thunderLight->setActive(false);
}

// The night's fill light fades in and out with the scenery's lamps.
void Surroundings::followDaylight() {
  const float glow = sceneLighting().lampGlow;
  lights->nightLight->find<Light>()->intensity = nightIntensity * glow;
  // Switches only when the glow reaches or leaves zero, so TurnOnNightLights is not called again
  // on every frame of the night.
  if (lights->nightLight->isActive() == (glow > 0)) return;
  glow > 0 ? lights->TurnOnNightLights() : lights->nightLight->setActive(false);
}

void Surroundings::onCameraFrame() {
  followDaylight();
  if (const Ref<Camera> camera = Camera::main()) lights->object().setPosition(camera->object().position());
}

void StartWhenNear::onFrame() {
  const Ref<Camera> camera = Camera::main();
  if (!camera || distance(camera->object().position(), object().position()) > range) return;
  // Enabling starts the show's sequence, so the show must be disabled until then. Disabling this
  // component afterwards ends the distance check.
  show->setEnabled(true);
  setEnabled(false);
}
