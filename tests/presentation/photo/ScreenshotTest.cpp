#include "platform/interface/Layout.h"
#include "presentation/photo/Screenshot.h"

#include <gtest/gtest.h>

#include "freedrive/endscreens/SmileyMenuController.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/Phone.h"
#include "presentation/cameras/CameraController.h"
#include "trip/RunningTrip.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/TextController.h"
#include "ui/overlay/AlertWindow.h"

namespace {

struct Album : Gallery {
  bool isAllowed = true, grantsOnRequest = false, hasRoom = true;
  List<std::string> photos;

  bool allowed() const override { return isAllowed; }
  void askPermission(std::function<void(bool)> answer) override {
    inNextFrame([=, this] { answer(isAllowed = grantsOnRequest); });
  }
  void save(const Bitmap&, const std::string& album, const std::string& name,
            std::function<void(bool, std::string)> answer) override {
    if (hasRoom) photos.add(album + "/" + name);
    inNextFrame([answer, good = hasRoom, path = "/home/ravi/" + name] { answer(good, good ? path : ""); });
  }
};

struct ShareSheet : Sharing {
  List<std::string> shared;

  bool installed(const std::string&) const override { return true; }
  void share(const Bitmap&, const std::string&, const std::string& text, const std::string&, const std::string& program,
             std::function<void(bool)>) override {
    shared.add(text + "|" + program);
  }
};

class PhotoMode : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(trip.start() && trip.startEngine());
    runSeconds(2);
    swapServices();
  }
  void TearDown() override { swapServices(); }

  static PauseMenuManager& pause() { return *RunningTrip::hub().pauseMenuManager; }
  static Screenshot& panel() { return *pause().shot; }
  static bool isHudShown() { return RunningTrip::hub().textController->container->enabled(); }
  static void wait() {
    for (int frame = 0; frame < 6; ++frame) runFrame();
  }
  static void tap(const Ref<Button>& button) {
    ASSERT_TRUE(button->active()) << button->object().path();
    layOutNow();
    const Vector3 place = button->object().find<Rectangle>()->centre();
    pressTouch(0, {place.x, place.y});
    releaseTouch(0);
    wait();
  }
  static void open() {
    tap(pause().pause_btn);
    tap(pause().photo_btn);
  }
  // Reads the dialog and closes it.
  static std::string alert() {
    AlertWindow& dialog = *AlertWindow::_instance;
    if (!dialog.isOpen()) return "";
    tap(dialog.cancel->mainButton);
    return dialog.description->text;
  }

  RunningTrip trip;
  Album* album = new Album;
  ShareSheet* sheet = new ShareSheet;

 private:
  void swapServices() {
    std::swap(phone().gallery, gallery_);
    std::swap(phone().sharing, sharing_);
  }
  std::unique_ptr<Gallery> gallery_{album};
  std::unique_ptr<Sharing> sharing_{sheet};
};

}  // namespace

TEST_F(PhotoMode, PhotosAreNumberedAndOnlyASavedOneIsCalledSaved) {
  open();
  EXPECT_FALSE(isHudShown());
  EXPECT_GT(panel()._camera->volume, 0.3f) << "nobody hears the shutter";
  panel().FOV->setValue(5);
  EXPECT_EQ(trip.hub().cameraController->mainCamera->fieldOfView, 10);
  tap(panel().capture);
  tap(panel().save);
  EXPECT_EQ(alert(), "Image saved successfully<br>/home/ravi/TarvaloSim_000");
  EXPECT_FALSE(panel().save->active());
  panel().SaveScreenShot(0);
  EXPECT_EQ(alert(), "Image saved already");

  tap(panel().reshoot);
  tap(panel().capture);
  album->hasRoom = false;
  tap(panel().save);
  EXPECT_EQ(alert(), "Unable to save your image");
  album->hasRoom = true;
  tap(panel().save);
  EXPECT_EQ(alert(), "Image saved successfully<br>/home/ravi/TarvaloSim_002");
  EXPECT_EQ(album->photos, (List<std::string>{"Tarvalo/TarvaloSim_000", "Tarvalo/TarvaloSim_002"}));

  tap(panel().share);
  EXPECT_EQ(sheet->shared, List<std::string>{"Tarvalo - an android game by #KestrovaInteractive Download here:|"});
  tap(panel().close);
  EXPECT_TRUE(isHudShown() && timeScale() == 1);
  EXPECT_EQ(trip.hub().cameraController->mainCamera->fieldOfView, 60);
}

TEST_F(PhotoMode, APlayerWhoRefusedTheGalleryCanStillAllowIt) {
  album->isAllowed = false;
  open();
  tap(panel().capture);
  tap(panel().save);
  EXPECT_EQ(alert(), "Unable to save your image: permission denied");
  tap(panel().allowSaving);
  tap(panel().deny);
  tap(panel().permissionDeniedOkay);

  tap(panel().save);  // now it explains first
  tap(panel().grant);
  album->grantsOnRequest = true;
  tap(panel().grantAgain);
  EXPECT_EQ(alert(), "Image saved successfully<br>/home/ravi/TarvaloSim_001");
  EXPECT_EQ(album->photos.count(), 1);
  EXPECT_EQ(preferences::getInt("requestPermission"), 0);
}

TEST_F(PhotoMode, TheBackKeyLeavingTheWindowAndLeavingTheTripLeaveNothingStuck) {
  open();
  tap(panel().capture);
  setInBackground(true);
  wait();
  setInBackground(false);
  EXPECT_TRUE(panel().PostMenu->isActiveInScene() && !pause().pauseMenu->isActive());

  tap(panel().save);  // its dialog is still open
  pressKey(Key::back);
  releaseKey(Key::back);
  wait();
  EXPECT_TRUE(isHudShown() && timeScale() == 1 && Listener::volume == 1);
  open();
  EXPECT_EQ(alert(), "");
  tap(panel().capture);

  panel().SaveScreenShot(0);  // the gallery answers when the trip is gone
  trip.game.kill();
  wait();
}

TEST_F(PhotoMode, TheEndScreenIsSharedAtOnceAndKeepsItsButtons) {
  ASSERT_TRUE(trip.runToNextStop());
  SmileyMenuController& report = *trip.hub().smileyMenuController;
  ASSERT_TRUE(runUntil([&] { return report.smileyCanvas->enabled(); }, 60));
  runSeconds(2);
  const SceneObject& wayOn = report.reportMenuNextButton->object();
  tap(report.reportMenuScreenShot);
  EXPECT_EQ(sheet->shared,
            List<std::string>{"Tarvalo - an android game by #KestrovaInteractiveDownload here:|com.instagram"});
  runSeconds(0.5f);
  EXPECT_EQ(wayOn.scale().x, 0) << "the report still counts";
  ASSERT_TRUE(runUntil([&] { return wayOn.scale().x == 1; }, 60));
  tap(report.reportMenuNextButton);
  EXPECT_TRUE(trip.waitForMenu());
}

TEST_F(PhotoMode, TheOlderPanelShowsItsPictureAndResumesTheTrip) {
  const Ref<SceneObject> root = SceneObject::make("snapshot");
  const auto widget = [&] {
    const Ref<SceneObject> made = SceneObject::make("widget", root);
    made->add<Rectangle>();
    return made;
  };
  CameraToGallery& older = *root->add<CameraToGallery>();
  for (Ref<Button>* button : {&older.save, &older.socailShare, &older.CancelButton}) *button = widget()->add<Button>();
  for (Ref<Image>* image : {&older.screenShot, &older.screenshotParent, &older.gameIcon, &older.bgScreenShot})
    *image = widget()->add<Image>();
  for (Ref<SceneObject>* part : {&older.commonButton, &older.ButtonParent, &older.title, &older.parent})
    *part = widget();

  older.Init();
  EXPECT_FALSE(older.screenshotParent->active());
  pause().PauseBtn(true);
  older.MakeScreenShot();
  wait();
  EXPECT_TRUE(older.screenshotParent->active() && older.screenShot->texture);
  older.CancelButton->clicked.raise();
  EXPECT_TRUE(!older.screenshotParent->active() && !pause().is_pause);
}
