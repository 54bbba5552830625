// What pops up while the train runs. Each step along the line is drawn twice from the same place: with the levels of
// detail of the step before, and with its own, as far as they have faded in by then. The pictures show the largest
// differences, magnified, before and after; their names give the strength and the distance left to the next stop. What
// changes less than half as much as the train's own movement changes it in the same time goes unseen, and doesn't
// count.
#include <iostream>

#include "Tour.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/DetailOffset.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"
#include "presentation/cameras/CameraController.h"
#include "trip/RunLeg.h"
#include "trip/cab/CabObject.h"

namespace {

constexpr float kmh = 120;
constexpr float stepFrames = 5;
constexpr float stepLength = 1.5f;   // world units: what the train runs in these frames
constexpr float sampleSpacing = 24;  // between the steps that are drawn
constexpr int blocksAlongHeight = 30;
constexpr int shownPops = 12;
constexpr float noticeable = 12;  // see Pop::strength

struct Pop {
  float strength = 0;  // the mean difference within the picture's worst block, of 255
  int x = 0, y = 0;    // that block's centre
  int distanceLeft = 0;
  Bitmap closeUp;
};

Pop largestDifference(const Bitmap& before, const Bitmap& after, const Bitmap& moved) {
  const int side = before.height / blocksAlongHeight;
  Pop worst;
  for (int top = 0; top + side <= before.height; top += side / 2)
    for (int left = 0; left + side <= before.width; left += side / 2) {
      int sum = 0, movement = 0;
      for (int y = top; y < top + side; ++y)
        for (auto i = std::size_t(4 * (y * before.width + left)), end = i + std::size_t(4 * side); i < end; ++i) {
          sum += std::abs(before.pixels[i] - after.pixels[i]);
          movement += std::abs(after.pixels[i] - moved.pixels[i]);
        }
      if (2 * sum < movement) continue;
      const float strength = float(sum) / float(3 * side * side);
      if (strength > worst.strength) worst = {strength, left + side / 2, top + side / 2};
    }
  return worst;
}

// A quarter of each picture's height around the pop, side by side.
Bitmap closeUp(const Bitmap& before, const Bitmap& after, const Pop& pop) {
  const int side = before.height / 4;
  const int left = std::clamp(pop.x - side / 2, 0, before.width - side);
  const int top = std::clamp(pop.y - side / 2, 0, before.height - side);
  Bitmap both{2 * side, side, {}};
  for (int y = top; y < top + side; ++y)
    for (const Bitmap* picture : {&before, &after}) {
      const auto row = picture->pixels.begin() + 4 * (y * picture->width + left);
      both.pixels.insert(both.pixels.end(), row, row + 4 * side);
    }
  return both;
}

Pop popOfStep(Vector3 step) {
  List<Canvas*> controls = Canvas::shown();
  std::erase_if(controls, [](const Canvas* canvas) { return canvas->outermost().place == CanvasPlace::world; });
  for (Canvas* canvas : controls) canvas->setEnabled(false);
  detailOffset = -step;
  const Bitmap before = Display::capture();
  detailOffset = {};
  screenshotFadeSeconds = stepFrames / 60;
  const Bitmap after = Display::capture();
  // The next step, with all detail as it was.
  const Vector3 place = Game::player->position();
  for (int frame = 0; frame < int(stepFrames); ++frame) runFrame();
  detailOffset = place - Game::player->position();
  screenshotFadeSeconds = 0;
  const Bitmap moved = Display::capture();
  detailOffset = {};
  screenshotFadeSeconds = INFINITY;
  for (Canvas* canvas : controls) canvas->setEnabled(true);

  Pop pop = largestDifference(before, after, moved);
  pop.distanceLeft = rounded(RunningTrip::driver().GetNextStationDistance());
  pop.closeUp = closeUp(before, after, pop);
  return pop;
}

void report(Tour& tour, List<Pop> pops) {
  std::ranges::sort(pops, std::greater(), &Pop::strength);
  std::cerr << std::ranges::count_if(pops, [](const Pop& pop) { return pop.strength > noticeable; }) << " of "
            << pops.count() << " steps pop; the median is " << pops[pops.count() / 2].strength << ", the strongest "
            << pops[0].strength << "\n";
  for (int i = 0; i < std::min(shownPops, pops.count()); ++i)
    tour.save("strength-" + text(rounded(pops[i].strength)) + "-at-" + text(pops[i].distanceLeft), pops[i].closeUp);
}

// The engine runs alone: the offset would change the levels of coaches that keep their distance from the camera.
void findPops(Tour& tour, CameraPermitType camera, TripPlan plan = {}, int level = 3, int sky = 0) {
  plan.coach = TrainCoach::None;
  plan.traffic = 2;
  tour.startTrip(plan);
  if (!RunningTrip::startEngine()) throw Error("The train does not get ready to leave");
  setQuality(level);
  if (plan.hour > 18) tour.driver.press(CabItemCategory::headLight);
  if (sky > 0) {
    Weather::current()->change(sky);
    Weather::current()->finishChange();
  }
  List<Pop> pops;
  bool hasView = false;
  Vector3 last = Game::player->position();
  runLeg(kmh, [&] {
    runFrame();
    const Vector3 moved = Game::player->position() - last;
    if (length(moved) < sampleSpacing) return;
    last += moved;
    // Moving off has changed the view.
    if (!std::exchange(hasView, true)) return RunningTrip::hub().cameraController->ChangeAngleManualRefresh(camera);
    pops.add(popOfStep(normalized(moved) * stepLength));
  });
  if (pops.empty()) throw Error("The train does not move");
  report(tour, std::move(pops));
}

constexpr int heavySnow = 10;  // the sky's preset
using enum CameraPermitType;
using enum StationName;
const Stretch stretches[]{
    {"pops-ahead", [](Tour& tour) { findPops(tour, Front); }},
    {"pops-outside",
     [](Tour& tour) {
       findPops(tour, Orbit, {.via = {Agra, Mathurajn}});
     }},
    {"pops-above", [](Tour& tour) { findPops(tour, Drone); }},
    {"pops-lowest", [](Tour& tour) { findPops(tour, Front, {}, 0); }},
    {"pops-night",
     [](Tour& tour) {
       findPops(tour, Front, {.via = {Pune, Solapur}, .hour = 21});
     }},
    {"pops-fields",
     [](Tour& tour) {
       findPops(tour, Front, {.via = {Kota, Sawai}});
     }},
    {"pops-snow",
     [](Tour& tour) {
       findPops(tour, Front, {.via = {S_Banihal, W_Army}}, 3, heavySnow);
     }},
    {"pops-mountains",
     [](Tour& tour) {
       findPops(tour, Front, {.via = {W_Army, S_Banihal}});
     }},
};

}  // namespace
