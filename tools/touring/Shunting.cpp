// The shunting yard: the lesson, and a dealt yard from the first view to the end panel.
#include "Tour.h"
#include "minigames/shunting/YardHands.h"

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

}  // namespace
