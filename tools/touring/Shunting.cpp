// The shunting yard: the lesson, and a dealt yard from the first view to the end panel.
#include "Tour.h"
#include "minigames/shunting/YardHands.h"
#include "minigames/shunting/camera/CameraControl.h"

namespace {

void enter(Tour& tour) {
  tour.startAtMenu();
  YardHands::enterYard();
}

const Stretch lesson("shunting-lesson", [](Tour& tour) {
  enter(tour);
  YardHands::playLesson([&](const std::string& moment) { tour.picture(moment); });
  tour.picture("won");
});

const Stretch game("shunting", [](Tour& tour) {
  preferences::set(shunting::IS_SHUNTING_TUTORIAL, 1);
  enter(tour);
  tour.picture("dealt");
  YardHands::solve([&](const std::string& moment) {
    tour.picture(moment);
    if (moment != "drawn-out") return;
    YardHands::tap(YardHands::train().front()->Position());
    tour.picture("buttons");
    YardHands::tap(YardHands::trackSwitch("platform")->object().position());
    tour.picture("locked");
  });
  runSeconds(1);
  tour.picture("won");
});

// The corners of the camera's box, from which the scenery must have no gaps.
const Stretch limits("shunting-limits", [](Tour& tour) {
  preferences::set(shunting::IS_SHUNTING_TUTORIAL, 1);
  enter(tour);
  constexpr float beyond = 500;
  for (const auto& [height, y] : {std::pair("low", -beyond), {"high", beyond}})
    for (const auto& [side, x] : {std::pair("left", -beyond), {"middle", -10.0f}, {"right", beyond}})
      for (const auto& [depth, z] : {std::pair("near", -beyond), {"far", beyond}}) {
        for (int step = 0; step < 3; ++step) {  // the box changes with the height
          YardHands::game().CameraControl()->MovePosition = {x, y, z};
          runSeconds(0.1f);
        }
        tour.picture(std::string(height) + "-" + side + "-" + depth);
      }
});

}  // namespace
