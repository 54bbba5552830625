// The map of the third season: the whole, the places on it, a level's card, and the small train after a won level.
#include "Tour.h"
#include "mapview/MapHands.h"
#include "minigames/shunting/camera/CameraControl.h"

namespace {

void look(Vector3 place, float height) {
  MapHands::lookAt(place, height);
  runSeconds(1);
}

const Stretch map("map", [](Tour& tour) {
  tour.startAtMenu();
  offerAllLevels();
  MapHands::stateOf(0) = State_Chapter_Level::finished;
  MapHands::open();
  tour.picture("train-leaves");
  runSeconds(4);
  tour.picture("train-on-its-way");
  runSeconds(13);
  tour.picture("the-next-level");
  look({6, 1, 34}, 106);
  tour.picture("whole");
  for (const auto& [name, place] : {std::pair{"surat", Vector3{74, 1, 20}},
                                    {"bharuch", {26, 1, 22}},
                                    {"vadodara", {-16, 1, 28}},
                                    {"anand", {-62, 1, 24}},
                                    {"quarry", {72, 1, 58}},
                                    {"dam", {16, 1, 62}},
                                    {"stadium", {-60, 1, 52}}}) {
    look(place, 34);
    tour.picture(name);
  }
  look({74, 1, 10}, 26);
  tour.picture("closest");
  look({6, 1, 34}, 106);
  MapHands::tap(&MapHands::flagOf(1)->button->object());
  tour.picture("card");
  tour.trip.game.setRoutes(DownloadState::not_downloaded);
  MapHands::tap(&MapHands::page().startLevel->object());
  MapHands::waitForMap();
  runSeconds(3);
  tour.picture("card-without-a-network");
});

// Without names and buttons, for the season's poster: the small train on the bridge, below the dam.
const Stretch poster("map-poster", [](Tour& tour) {
  tour.startAtMenu();
  offerAllLevels();
  MapHands::stateOf(0) = State_Chapter_Level::finished;
  MapHands::open();
  runSeconds(9);
  look({24, 1, 30}, 60);
  for (Canvas* canvas : Canvas::shown()) canvas->setEnabled(false);
  tour.picture("land");
});

// The corners of the view's bounds, where the land must not end.
const Stretch limits("map-limits", [](Tour& tour) {
  tour.startAtMenu();
  MapHands::open();
  for (const float height : {106.0f, 60.0f, 26.0f})
    for (const auto& [side, x] : {std::pair{"left", -150.0f}, {"right", 150.0f}})
      for (const auto& [depth, z] : {std::pair{"near", -90.0f}, {"far", 160.0f}}) {
        look({x, 1, z}, height);
        tour.picture(text(height) + "-" + side + "-" + depth);
      }
});

}  // namespace
