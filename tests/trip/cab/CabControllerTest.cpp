/*
 * Taps the controls of the cab as a player would and checks the picture on the button, the notice
 * and the device behind it. board leaves the player in front of the start button, whereas
 * readyToLeave goes on until the engine runs and the controls answer. Many switches toggle, so the
 * outcome of a tap depends on the taps before it and the steps within a test cannot be reordered.
 * The last two tests need no trip: they build a single lamp or knob and destroy it themselves.
 */
#include "events/help/HelpController.h"
#include "platform/drawing/Light.h"
#include "presentation/cameras/CameraController.h"
#include "store/permits/PermitController.h"
#include "trains/parts/PantoAnim.h"
#include "trip/TimeData.h"
#include "trip/cab/CabComponent.h"
#include "trip/cab/CabDesk.h"
#include "trip/cab/CabNotification.h"
#include "trip/cab/EngineStartController.h"
#include "trip/cab/InTheCab.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

using enum CabItemCategory;

struct CabPanel : InTheCab {
  static std::string notice() { return CabNotification::_instance->notificationText->text; }
  // Tells what the button shows and not whether the device works, which has to be checked on the
  // device itself.
  static bool isLit(CabItemCategory category) {
    return control(category).Icon->texture == control(category).onIndication;
  }
};

TEST_F(CabPanel, TheKeyStartsTheEngineOnceAndLightsTheMarkerLamps) {
  ASSERT_TRUE(board());
  EngineStartController& starter = *hub().engineStartController;
  Ref<SceneObject> button = &starter.engineStartButton->object();
  int started = 0;
  starter.engineStart.add(&starter, [&] { ++started; });
  runSeconds(2);
  EXPECT_FALSE(cab().CabCanvas->enabled());
  for (bool paused : {true, false}) {
    hub().pauseMenuManager->pauseEvent.raise(paused);
    EXPECT_EQ(button->isActive(), !paused);
  }

  // The second tap falls into the running start and must not begin another, so the count further
  // down stays at 1.
  RunningGame::tap(button);
  RunningGame::tap(button);
  // After 1.1 seconds the key has turned and the cover is gone, but the engine is still off. It
  // comes on within the next 0.4 seconds.
  runSeconds(1.1f);
  EXPECT_EQ(starter.key->angles().z, -45);
  EXPECT_FALSE(starter.lightCover->isActive());
  EXPECT_EQ(Game::engineState, EngineState::Off);
  runSeconds(0.4f);
  EXPECT_EQ(Game::engineState, EngineState::On);
  EXPECT_FALSE(button->isActive());
  runSeconds(4);
  EXPECT_EQ(started, 1);
  EXPECT_TRUE(isLit(instLight));
  EXPECT_EQ(notice(), "");  // nobody tapped the lamps' switch
}

TEST_F(CabPanel, EachSwitchSaysWhatItDid) {
  ASSERT_TRUE(readyToLeave());
  runSeconds(4);  // the pantograph has risen
  HelpController& hints = *hub().helpController;
  // The hint points at the horn, which the steps leave alone, so it must still be there after all
  // the other taps.
  hints.StartClickAnimation(&control(horn).object());
  struct Step {
    CabItemCategory tapped;
    const char* notice;
    bool lit;
  };
  // The marker lights were lit by the start of the engine, so their first tap puts them out. The
  // cab light and the wipers begin switched off.
  for (Step step : {Step{cabLight, "CAB LIGHT ON", true},
                    {cabLight, "CAB LIGHT OFF", false},
                    {instLight, "MARKER LIGHTS OFF", false},
                    {wiper, "WIPERS ON", true},
                    {wiper, "WIPERS OFF", false},
                    {headLight, "HEADLIGHT ON", true},
                    {pantograph, "PANTOGRAPH CHANGED", true},
                    {pantograph, "PANTOGRAPH CHANGED", true}}) {  // ignored: they still move
    tap(step.tapped);
    EXPECT_EQ(notice(), step.notice);
    EXPECT_EQ(isLit(step.tapped), step.lit) << step.notice;
  }
  EXPECT_TRUE(hints.isPointingAt(&control(horn).object()));
  // Once the pantographs have stopped moving, the next tap is accepted and lowers them.
  runSeconds(5);
  tap(pantograph);
  EXPECT_EQ(notice(), "PANTOGRAPHS DOWN");
  EXPECT_TRUE(PantoAnim::isAvailable);

  CabComponent& lamps = *control(headLight).cabComponent;
  EXPECT_TRUE(lamps._headLight[0]->isActiveInScene());
  EXPECT_EQ(lamps._headLight[0]->find<Light>()->intensity, 4);
  EXPECT_FALSE(lamps._headLight[1]->isActiveInScene());  // at the trailing end
}

TEST_F(CabPanel, TheHornSoundsUnderOneThumbWhileTheOtherDrives) {
  ASSERT_TRUE(readyToLeave());
  // The horn is held by touch 1 until it is released below, so the throttle has to follow a
  // different finger in the meantime.
  pressTouch(1, centreOf(&control(horn).object()));
  throttle(30);
  EXPECT_TRUE(isLit(horn));
  EXPECT_NEAR(levers().accCounter, 30, 0.1f);
  releaseTouch(1);
  // The release is noticed in the next frame.
  runFrame();
  EXPECT_FALSE(isLit(horn));
  EXPECT_FALSE(control(doublehorn)._canvasGroup->blocksTouches);  // none is fitted
}

TEST_F(CabPanel, PageDownHidesTheScreenForDevelopersOnly) {
  ASSERT_TRUE(readyToLeave());
  // Returns whether the display is on after one full press, so two calls in a row show that the
  // key switches back and forth.
  auto hudShowsAfterPress = [] {
    pressKey(Key::pageDown);
    releaseKey(Key::pageDown);
    runSeconds(0.1f);
    return hud().container->enabled();
  };
  allowDeveloperKeys(false);
  EXPECT_TRUE(hudShowsAfterPress());
  allowDeveloperKeys(true);
  EXPECT_FALSE(hudShowsAfterPress());
  EXPECT_TRUE(hudShowsAfterPress());
  // Switched off again so that the tests that follow do not run with developer keys.
  allowDeveloperKeys(false);
}

TEST_F(CabPanel, AControlWithoutAPermitIgnoresTapsButNotCode) {
  ASSERT_TRUE(trip.prepare());
  // The permit goes before the scene opens, so the panel is set up without it.
  PermitController::instance->permits.remove(PermitController::instance->GetPermit(203));
  ASSERT_TRUE(RunningTrip::open() && RunningTrip::startEngine());
  tap(cabLight);
  EXPECT_FALSE(isLit(cabLight));
  // These calls skip the tap and its permit check. The first lights the lamp, the second leaves it
  // lit and the third puts it out.
  cab().ComponentControlAccessUnlocked(&control(cabLight));
  EXPECT_TRUE(isLit(cabLight));
  cab().ComponentControlAccessDownloaded(&control(cabLight));
  EXPECT_TRUE(isLit(cabLight));
  cab().ComponentControlAccessDependent(&control(cabLight));
  EXPECT_FALSE(isLit(cabLight));
}

TEST_F(CabPanel, TheDesksNeedleAndDisplayTellTheTrueSpeed) {
  ASSERT_TRUE(readyToLeave());
  // The view is chosen after the start has set its own, which would otherwise replace it.
  runSeconds(3);  // the start has chosen its last view
  hub().cameraController->ChangeAngleManualRefresh(CameraPermitType::Driver);
  CabDesk& desk = *cab()._cabComponentData->speedoMeter->find<CabDesk>();
  ASSERT_TRUE(reach(45));
  // The dial spreads 180 km/h over 270 degrees and turns towards the negative side, so 45 km/h is
  // -67.5 degrees.
  EXPECT_NEAR(desk.object().child("needle_speed")->angles().z, -270 * 45 / 180.0f, 1);
  EXPECT_EQ(desk.speedText->text, "45");
}

TEST(CabLamps, AFaultyOneFlickersAndStaysDim) {
  Ref<SceneObject> lamp = SceneObject::make("lamp");
  Ref<Light> light = lamp->add<Light>();
  Ref<CabComponent> lamps = SceneObject::make("lamps")->add<CabComponent>();
  SequenceHandle flicker = lamps->start(lamps->LightMalFunction(0, lamp, nullptr, 1));
  int timesDark = 0;
  // Counts the changes from lit to dark: wasLit holds the state before the frame just run, so a
  // lamp that stays dark for several frames counts once.
  for (bool wasLit = true; flicker.running(); wasLit = lamp->isActive(), runFrame())
    timesDark += wasLit && !lamp->isActive();
  EXPECT_TRUE(timesDark == 6 || timesDark == 7) << timesDark;
  EXPECT_TRUE(lamp->isActive());
  // The last argument of the sequence is the brightness at which the lamp is left.
  EXPECT_EQ(light->intensity, 1);
  lamp->destroyNow();
  lamps->object().destroyNow();
}

TEST(CabControls, AKnobCannotBeThrownBackWhileItTurns) {
  Ref<SceneObject> knob = SceneObject::make("knob");
  Ref<CabControl> model = knob->add<CabControl>();
  Ref<CabObject> control = knob->add<CabObject>();
  model->_behaviour = CabControl::behaviour::knob;
  model->_switchData.onAngle = {0, 80, 0};
  model->Enable(control);
  // The 49 frames bring the knob to 40 of its 80 degrees, the middle of the turn.
  for (int frame = 1; frame < 50; ++frame) runFrame();
  // Switching off halfway is ignored: a second later the knob has finished its turn and counts as
  // on.
  model->Disable(control);
  EXPECT_NEAR(knob->angles().y, 40, 0.1f);
  runSeconds(1);
  EXPECT_EQ(knob->angles().y, 80);
  EXPECT_EQ(control->_status, CabObject::status::on);
  knob->destroyNow();
}

}  // namespace
