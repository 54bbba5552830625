// Around the shunting yard: its card, the widest and the closest view, the pause and a loss.
#include "Tour.h"
#include "career/CareerMenus.h"
#include "minigames/shunting/YardHands.h"

namespace {

// Negative notches move the camera away: -12 leads to the widest view.
void scroll(float notches) {
  turnWheel(notches);
  runSeconds(0.5f);
}

// The sidings without the HUD.
void takeCover(Tour& tour) {
  YardHands::game().glideCameraTo({-17, 0, 3});
  runSeconds(2);
  // The two objects are kept in a list, so the very ones that were hidden are shown again after
  // the picture, without a second search.
  const List<Ref<SceneObject>> overlays{findObject("pause"), findObject("hud")};
  for (const Ref<SceneObject>& overlay : overlays) overlay->setActive(false);
  tour.picture("cover");
  for (const Ref<SceneObject>& overlay : overlays) overlay->setActive(true);
}

const Stretch stretch("shunting-panels", [](Tour& tour) {
  // Marks the lesson as done, so that the card leads to a dealt yard.
  preferences::set(shunting::IS_SHUNTING_TUTORIAL, 1);
  tour.startAtMenu();
  runSeconds(1);
  CareerMenus::openCareer();
  CareerMenus::showChapter(CareerGenerationType::Shunting_Competitive);
  tour.picture("card");
  RunningGame::tap(&CareerMenus::list().GetLargeSampleCard()->selectedButton->object());
  runSeconds(0.5f);
  tour.picture("loading");
  YardHands::waitForYard();
  // Lets the yard's opening pass before the camera is moved by hand.
  runSeconds(16);
  takeCover(tour);
  scroll(-12);
  tour.picture("widest");
  YardHands::game().FocusShuntingTrain();
  runSeconds(2);
  tour.picture("closest");

  pressKey(Key::back);
  releaseKey(Key::back);
  runSeconds(1);
  tour.picture("pause");
  findObject("pause")->child("menu/panel/buttons/go on")->find<Button>()->click();
  // Waits for the whole limit from here on, so the time runs out however much of it was used
  // before the pause.
  runSeconds(shunting::TIME_LIMIT);
  tour.picture("lost");
});

}  // namespace
