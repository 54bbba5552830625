// The real game in a window, through every place that frees what another one needs or leaves worker threads at work.
// Most of its worth is under the sanitizers.
#include "core/GameConstants.h"
#include "core/records/OptionsData.h"
#include "garage/GarageMenus.h"
#include "minigames/shunting/YardHands.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/drawing/ShaderWarmUp.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "trains/ai/AITrainManager.h"
#include "trip/RunningTrip.h"

namespace {

struct DrawnSession : ScreenTest, GarageMenus {
  ~DrawnSession() override {
    Display::suspendDrawing(false);
    setQuality(formerQuality);
    setShadowsOn(true);
  }

  // Software drawing is slow, so no other frames are drawn. The first after a gap waits for all that is in view; the
  // others leave it to the worker threads.
  static void draw(
      int frames, const std::function<void()>& eachFrame = [] {}) {
    Display::suspendDrawing(false);
    for (int i = 0; i < frames; ++i) {
      eachFrame();
      runFrame();
    }
    Display::suspendDrawing(true);
  }

  void openTrip(const TripPlan& plan, int level) {
    ASSERT_TRUE(trip.prepare(plan));
    MainController::optionData->graphicsData[0].graphicsLevel = level;
    MainController::OptionQuality();
    rng().seed(1);
    ASSERT_TRUE(trip.open());
  }

  // Leaves the worker threads busy with land, plants and scenery.
  static void flyOverTheLand() {
    const Ref<SceneObject> eye = &Camera::main()->object();
    const Ref<Camera> flying = SceneObject::make("flying camera")->add<Camera>();
    flying->object().setPosition(eye->position() + Vector3{0, 10, 0});
    flying->far = Camera::main()->far;
    Camera::main()->setEnabled(false);
    draw(6, [&] { flying->object().setPosition(flying->object().position() + Vector3{25, 0, 25}); });
  }

  static void toMenu() {
    Game::gamemode = GameMode::custom_mode;
    DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MENU, false);
    ASSERT_TRUE(RunningTrip::waitForMenu());
    runSeconds(0.5f);
    draw(2);
  }

  // Over all channels, from 0 to 255.
  static float meanDifference(const Bitmap& a, const Bitmap& b) {
    float sum = 0;
    for (std::size_t i = 0; i < a.pixels.size(); ++i) sum += float(std::abs(a.pixels[i] - b.pixels.at(i)));
    return sum / float(a.pixels.size());
  }

  const int formerQuality = quality();
  RunningTrip trip;
};

TEST_F(DrawnSession, ATripLooksTheSameAfterTheGarageAnotherTripAndTheYard) {
  const TripPlan first{.engine = TrainEngine::WAP4, .coach = TrainCoach::LHB_Duronto};
  Display::suspendDrawing(true);
  ASSERT_TRUE(trip.game.startAtMenu());
  runSeconds(0.5f);
  draw(2);
  ASSERT_NO_FATAL_FAILURE(openTrip(first, 2));
  const Bitmap before = Display::capture();
  flyOverTheLand();
  ASSERT_NO_FATAL_FAILURE(toMenu());

  openGarage();
  draw(2);
  openTrain(wap7);
  draw(3);
  equipOption(CustomizeEnu::skinScreen, 1);
  draw(3);

  // Its traffic arrives while it is drawn, in a window of another size.
  RunningTrip::ownEveryVehicle();
  Display::resize(240, 160);
  ASSERT_NO_FATAL_FAILURE(
      openTrip({.via = {StationName::NewDelhi, StationName::Palwal}, .hour = 22, .weather = 2, .traffic = 2}, 0));
  const int compiled = shadersCompiled();
  const auto trains = [] { return findAllInScenes<AITrainManager>().size(); };
  const std::size_t atFirst = trains();
  for (int frame = 0; frame < 3000 && trains() == atFirst; ++frame) draw(1);
  EXPECT_GT(trains(), atFirst);
  const Ref<CameraController> cameras = RunningTrip::hub().cameraController;
  for (const Ref<AngleClass>& view : CameraController::Angles(cameras->permitId)) {
    cameras->ChangeAngleManualRefresh(view->angle);
    runSeconds(1);
    draw(2);
  }
  EXPECT_EQ(shadersCompiled(), compiled) << "compiled after the loading screen: usesInTheGame() misses something";
  Display::resize(width, height);
  flyOverTheLand();
  ASSERT_NO_FATAL_FAILURE(toMenu());

  YardHands::enterYard();
  draw(3);
  ASSERT_NO_FATAL_FAILURE(toMenu());

  ASSERT_NO_FATAL_FAILURE(openTrip(first, 2));
  EXPECT_LT(meanDifference(before, Display::capture()), 0.2f);
  flyOverTheLand();
  Display::close();  // as when the player quits
}

}  // namespace
