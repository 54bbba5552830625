/*
 * Runs the photo mode: it frames a view, captures the screen, and saves or shares the picture,
 * asking for the gallery's permission on the way. Screenshot goes from PreMenu through DuringMenu
 * to PostMenu; the capture fills _tex, which saving and sharing then read. During a trip it hides
 * the other canvases, and after the trip the report's buttons, with tripHasEnded choosing the
 * branch. The stored refusal links the permission panels with the next attempt to save.
 * CameraToGallery is a separate panel with its own capture and layout.
 */
#include "presentation/photo/Screenshot.h"

#include "core/Settings.h"
#include "core/texts/FeatureManager.h"
#include "core/utilities/Panels.h"
#include "freedrive/endscreens/LeaderBoardEndScreenController.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "platform/drawing/Display.h"
#include "platform/motion/Tween.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/services/phone/Phone.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"

using namespace stage;

using screens::onTap;
using screens::translated;

DESCRIPTION(Screenshot, Component, Container, PreMenu, DuringMenu, PostMenu, fovobj, photoSaved, FOV, capture, save,
            share, close, cancel, reshoot, photoMode, screenShotDisplay, _camera, _Permission, permissionSubScreen,
            permissionDenyScreen, permissionRequired, allowSaving, grant, deny, grantAgain, denyAgain,
            permissionDeniedOkay, permissionRequiredOkay, OpenPhotoMode, PermissionNeed)
DESCRIPTION(CameraToGallery, Component, save, socailShare, CancelButton, screenShot, screenshotParent, gameIcon,
            bgScreenShot, commonButton, ButtonParent, title, parent, Init, MakeScreenShot)

namespace {

// Holds the number that goes into the next photo's name.
constexpr const char* counterKey = "Tvq_photoMode";
constexpr const char* refusedKey = "requestPermission";  // 1: the player declined the explainer
constexpr const char* preferredApp = "com.instagram";
constexpr float narrowestView = 10, widestView = 75;  // degrees
constexpr float frameMargin = 20, frameScale = 0.8f;
// Refusing at this number leads to a closing panel; refusing at 1 leads to permissionSubScreen.
constexpr int lastRequest = 2;

// Null while the report has no such end screen.
Ref<LeaderBoardEndScreenController> leaderboard() {
  const auto& screens = hub().smileyMenuController->endScreenUiItem->commonEndScreen;
  return screens.count() > 1 ? screens[1].as<LeaderBoardEndScreenController>() : nullptr;
}

void tellSaveStatus(const std::string& body, const std::string& path = "") {
  AlertWindow::_instance->SetDetails(translated("Image Save Status"),
                                     translated(body) + (path.empty() ? "" : "<br>" + path), nullptr, "",
                                     translated("OKAY"), true);
}

Asset<Texture> captureScreen() { return std::make_shared<Texture>(Display::capture()); }
Rectangle& boxOf(const SceneObject& widget) { return *widget.find<Rectangle>(); }

}  // namespace

// The way on comes back only if the report had offered it.
void Screenshot::showReportButtons(bool shown) {
  const SmileyMenuController& report = *hub().smileyMenuController;
  const Ref<SceneObject> next = &report.reportMenuNextButton->object();
  List<Ref<SceneObject>> buttons{report.reportMenuScreenShotObj};
  // A scale above 0 means that the button is on offer. If it is at 1, hiding takes it along and
  // sets hidesWayOn, and showing brings it back. If it is at 0, both calls leave it alone.
  if (shown ? hidesWayOn : next->scale().x > 0) buttons.add(next);
  hidesWayOn = !shown && buttons.contains(next);
  for (const Ref<SceneObject>& button : buttons) {
    button->setActive(shown);
    scaleTo(button, shown ? 1.0f : 0.0f, 0.3f);
  }
  if (const auto screen = leaderboard()) {
    screen->shareObj->setActive(false);
    // EndGameShare may have switched this canvas off, so it has to be active again before it is
    // shown.
    if (shown) screen->helpCanvas->object().setActive(true);
    panels::show(screen->helpCanvas, shown);
  }
}

// Framing and capturing -----------------------------------------------------------------------------------------------

void Screenshot::onStart() {
  // Must come first: PermissionScreenStatus switches this parent off.
  permissionParent = _Permission->parent();
  PermissionScreenStatus();
  Container->setActive(false);
  reshoot->object().setActive(false);
  // Applied once, so a later move of the slider does not reach this sound.
  _camera->volume *= effectsSlider();

  onTap(reshoot, this, [this] { initialize(); });
  if (photoMode) onTap(photoMode, this, [this] { OpenPhotoMode(); });
  onTap(capture, this, [this] { TakeScreenshot(); });
  onTap(save, this, [this] { SaveScreenShot(0); });
  onTap(share, this, [this] { ShareImage(); });
  for (const Ref<Button>& leave : {close, cancel})
    onTap(leave, this, [this] {
      Container->setActive(false);
      CloseReportMenuSomeItem();
    });
  FOV->setRange(narrowestView, widestView);
  // Added after the range, so that setting the range cannot change the camera.
  FOV->changed.add(this, std::function<void(float)>([this](float) { OnFOVChange(); }));

  onTap(allowSaving, this, [this] { PermissionNeed(); });
  onTap(grant, this, [this] { PermissionAsk(1); });
  onTap(grantAgain, this, [this] { PermissionAsk(lastRequest); });
  // Both buttons pass the last number, so a tap on either stores the refusal. Number 1 reaches
  // PermissionDeny only from the answer to a request.
  for (const Ref<Button>& refuse : {deny, denyAgain}) onTap(refuse, this, [this] { PermissionDeny(lastRequest); });
  for (const Ref<Button>& okay : {permissionDeniedOkay, permissionRequiredOkay})
    onTap(okay, this, [this] { PermissionScreenStatus(); });
}

void Screenshot::OpenPhotoMode() {
  PauseMenuManager& pause = *hub().pauseMenuManager;
  pause.PauseBtn(true);
  // The panel is set up only if the pause has taken effect.
  if (pause.is_pause) pause.SetupScreenshot();
}

// Brings the panel to its first menu, also when the player goes back for another photo.
void Screenshot::initialize() {
  PermissionScreenStatus();
  photoSaved->setActive(false);
  Container->setActive(true);
  PreMenu->setActive(true);
  DuringMenu->setActive(false);
  PostMenu->setActive(false);
  const Ref<VirtualCamera> trackSide = VirtualCamera::chosen();
  // Starts the slider at the current view, from the same camera that OnFOVChange will write to.
  // Set silently, so that opening the panel does not change the view.
  FOV->setValueSilently(trackSide ? trackSide->fieldOfView : cameras().mainCamera->fieldOfView);
  isSaved = false;
  fovobj->setActive(!inSeason() && !tripHasEnded());
  tripHasEnded() ? showReportButtons(false) : hideInterface();
}

// Hides everything that is drawn below this panel: the HUD, and a camera fade that the pause has caught at black.
void Screenshot::hideInterface() {
  const int ownOrder = Container->findAbove<Canvas>()->order;
  for (Canvas* canvas : Canvas::shown()) {
    // With an own order of 50, a canvas at 49 is hidden and one at 50 stays. Canvases that are
    // part of another are left to the outer one.
    if (canvas->outermost().place != CanvasPlace::screen || canvas->isPartOfAnother() || canvas->order >= ownOrder)
      continue;
    canvas->setEnabled(false);
    // Keeps just the canvases switched off here, so that one that was off before does not come on
    // with the rest.
    hiddenCanvases.add(canvas);
  }
}

// The pause manager closes the panel too, on the back key.
void Screenshot::onLateFrame() {
  // A list that is not empty means that something waits to be restored. Polling for this covers
  // each way in which the panel can close.
  if (Container->isActive() || hiddenCanvases.empty()) return;
  if (AlertWindow::_instance && AlertWindow::_instance->isOpen()) AlertWindow::_instance->CloseDialogueBox(false);
  // The list is emptied as it is taken, so the restoring happens once. A canvas may have gone in
  // the meantime.
  for (const Ref<Canvas>& canvas : std::exchange(hiddenCanvases, {}))
    if (canvas) canvas->setEnabled(true);
}

void Screenshot::OnFOVChange() {
  // Both cameras get the value, since initialize reads the virtual camera first when one is
  // chosen.
  cameras().mainCamera->fieldOfView = FOV->value();
  if (const Ref<VirtualCamera> trackSide = VirtualCamera::chosen()) trackSide->fieldOfView = FOV->value();
}

void Screenshot::TakeScreenshot() {
  _camera->play();
  isSaved = false;
  // Hidden before the capture, so that the framing controls are not in the picture.
  PreMenu->setActive(false);
  DuringMenu->setActive(true);
  start(Capture());
}

Sequence Screenshot::Capture() {
  // Waits until the frame without PreMenu has been drawn.
  co_await endOfFrame;
  // _tex is set before the call, because after a trip ApplyImageToGUI goes straight on to
  // ShareImage, which reads it.
  ApplyImageToGUI(_tex = captureScreen());
}

void Screenshot::ApplyImageToGUI(Asset<Texture> image) {
  SaveGameStatus();
  DuringMenu->setActive(false);
  PostMenu->setActive(true);
  reshoot->object().setActive(true);

  const Vector2 size = boxOf(*Container).size();  // of the screen, in canvas units
  screenShotDisplay->texture = image;
  boxOf(screenShotDisplay->object()).setSize(size);
  SceneObject& frame = *screenShotDisplay->object().parent();
  // A container of 1000 by 500 gives a frame of 1020 by 520, which the scale of 0.8 shows as 816
  // by 416. The picture shrinks with its frame.
  boxOf(frame).setSize(size + Vector2{frameMargin, frameMargin});
  frame.setScale(frameScale);

  // During a trip sharing waits for its button; after the trip it starts by itself.
  if (!tripHasEnded()) return;
  if (const auto screen = leaderboard()) screen->shareObj->setActive(true);
  ShareImage();
}

// After the trip this brings back the report's buttons; otherwise it ends the pause.
void Screenshot::CloseReportMenuSomeItem() { tripHasEnded() ? showReportButtons(true) : pauseMenu().PauseBtn(false); }

// Saving and sharing --------------------------------------------------------------------------------------------------

void Screenshot::SaveGameStatus() {
  save->object().setActive(true);
  allowSaving->object().setActive(!phone().gallery->allowed());
  // While the write permission is missing, each new photo forgets an earlier refusal, so that
  // SaveScreenShot does not go straight to the explainer.
  if (!phone().storagePermission->has(StoragePermission::Kind::write)) preferences::set(refusedKey, 0);
}

void Screenshot::SaveScreenShot(int /*type*/) {
  try {
    PermissionScreenStatus();
    // A stored refusal comes before the other checks: the player sees the explainer again instead
    // of a failed save.
    if (preferences::getInt(refusedKey) == 1) return PermissionNeed();
    if (isSaved) return tellSaveStatus("Image saved already");
    if (isSaving) return;
    const int number = preferences::getInt(counterKey);
    // The zeros are a fixed prefix, not padding: number 7 ends the name in 007, number 12 in 0012.
    _tex->name = "TarvaloSim_00" + text(number);
    // Raised before the save, so a failed attempt leaves a gap in the numbers but no name is used
    // twice.
    preferences::set(counterKey, number + 1);
    SaveGallery();
  } catch (const std::exception& error) {
    FeatureManager::SendEmail(error.what());
  }
}

void Screenshot::SaveGallery() {
  permissionParent->setActive(false);
  if (!phone().gallery->allowed()) return tellSaveStatus("Unable to save your image Permission Denied");
  // The answer may come after this panel has gone or a new photo was taken, so it carries its own
  // photo to compare. Success for an older photo passes without a word, while a failure is always
  // told.
  const auto answered = [self = Ref(this), photo = _tex](bool good, const std::string& path) {
    if (!self) return;
    self->isSaving = false;
    if (!good)
      tellSaveStatus("Unable to save your image");
    else if (self->_tex == photo)  // otherwise the panel shows a newer one
      self->SaveImageSucessFull(path);
  };
  phone().gallery->save(_tex->bitmap(), "Tarvalo", _tex->name, answered);
  // Set once the call has returned: an exception from it, caught in SaveScreenShot, then leaves no
  // flag that would block the next attempt.
  isSaving = true;
}

void Screenshot::SaveImageSucessFull(const std::string& path) {
  // A photo that was saved proves the permission, so an old refusal no longer counts.
  preferences::set(refusedKey, 0);
  if (isSaved) return tellSaveStatus("Image saved already");
  isSaved = true;
  save->object().setActive(false);
  photoSaved->setActive(true);
  tellSaveStatus("Image saved successfully", path);
}

void Screenshot::ShareImage() {
  Sharing& sharing = *phone().sharing;
  const auto logAnswer = [](bool good) { logNote(good ? "The photo was shared" : "The photo was not shared"); };
  if (!tripHasEnded())
    return sharing.share(_tex->bitmap(), "Tarvalo",
                         "Tarvalo - an android game by #KestrovaInteractive Download here:", settings().storePage, "",
                         logAnswer);
  // After the trip the preferred app is named if it is installed.
  sharing.share(_tex->bitmap(), "Tarvalo",
                "Tarvalo - an android game by #KestrovaInteractiveDownload here:", settings().endOfTripStorePage,
                sharing.installed(preferredApp) ? preferredApp : "", logAnswer);
  // Does not wait for the answer: the report is usable again whether or not the photo was shared.
  CloseReportMenuSomeItem();
}

void Screenshot::EndGameShare() {
  // Keeps the help canvas out of the picture; showReportButtons switches it on again afterwards.
  if (const auto screen = leaderboard()) screen->helpCanvas->object().setActive(false);
  TakeScreenshot();
}

// The gallery's permission --------------------------------------------------------------------------------------------

void Screenshot::PermissionNeed() { showPermissionPanel(_Permission); }

void Screenshot::PermissionAsk(int count) {
  PermissionScreenStatus();
  phone().gallery->askPermission([self = Ref(this), count](bool allowed) {
    // An answer that comes after the photo's menu has closed is dropped, so that no permission
    // panel opens over something else.
    if (!self || !self->PostMenu->isActiveInScene()) return;
    // A first refusal goes on to PermissionDeny, which offers another try; a refusal of the last
    // request ends here and stores nothing.
    if (!allowed && count == lastRequest) return self->showPermissionPanel(self->permissionRequired);
    if (!allowed) return self->PermissionDeny(count);
    // Cleared before the save, which would otherwise turn back to the explainer. The photo the
    // player wanted is then saved without another tap.
    preferences::set(refusedKey, 0);
    self->allowSaving->object().setActive(false);
    self->SaveScreenShot(0);
  });
}

void Screenshot::PermissionDeny(int attemptCount) {
  showPermissionPanel(attemptCount == lastRequest ? permissionDenyScreen : permissionSubScreen);
  // With 2 the refusal is stored, and the next save opens the explainer first. With 1 it stays at
  // 0, since the player still has a choice to make.
  preferences::set(refusedKey, attemptCount == lastRequest ? 1 : 0);
}

void Screenshot::PermissionScreenStatus() { showPermissionPanel(nullptr); }

// Shows at most one of the panels. Null closes them together with their parent, which must be
// active for a panel to be seen.
void Screenshot::showPermissionPanel(const Ref<SceneObject>& panel) {
  for (const Ref<SceneObject>& each : {_Permission, permissionSubScreen, permissionDenyScreen, permissionRequired})
    each->setActive(each == panel);
  permissionParent->setActive(panel != nullptr);
}

// The older panel -----------------------------------------------------------------------------------------------------

void CameraToGallery::Init() {
  // An eighth of the screen's width on both axes: a width of 1080 gives 135.
  const auto inset = static_cast<float>(screenWidth() / 8);
  boxOf(gameIcon->object()).setAnchoredPosition({inset, inset});
  gameIcon->object().setActive(false);
  showFrame(false);
  onTap(save, this, [this] { save->object().setActive(false); });
  onTap(CancelButton, this, [this] { CancelButtons(); });
  onTap(socailShare, this, [this] { Share(); });
}

Sequence CameraToGallery::Capture() {
  constexpr float designDpi = 320;
  const Vector2 size{static_cast<float>(screenWidth()), static_cast<float>(screenHeight())};
  co_await endOfFrame;
  // The frame is switched on at the very end of this sequence, so an earlier picture's frame has
  // to be hidden before the capture.
  screenShot->texture = texture = captureScreen();
  screenShot->color = {};
  gameIcon->object().setActive(false);
  boxOf(screenshotParent->object()).setSize(size);
  screenshotParent->object().setScale({0.8734972f, 0.8734972f, 1});
  boxOf(screenShot->object()).setSize(size);
  screenShot->object().setScale({0.98f, 0.98f, 1});

  boxOf(*ButtonParent).setAnchoredPosition({});
  // The layout follows the screen: at 2200 by 1100 this button goes to 1000, -500 and the title to
  // 0, 550.
  boxOf(*commonButton).setAnchoredPosition({size.x / 2.2f, -size.y / 2.2f});
  boxOf(*title).setAnchoredPosition({0, size.y / 2.2f + 50});
  boxOf(CancelButton->object()).setAnchoredPosition({size.x / 2.2f + 30, size.y / 2.4f});
  // Shrinks the panel on dense screens and never enlarges it: 640 dpi gives 0.5, while 160 dpi
  // stays at 1.
  parent->setScale(std::min(1.0f, designDpi / screenDpi()));
  for (const Ref<Button>& button : {save, CancelButton, socailShare}) button->object().setActive(true);
  // Comes last, so that the frame appears with its picture and layout already in place.
  showFrame(true);
}

void CameraToGallery::Share() {
  socailShare->object().setActive(false);
  save->object().setActive(false);
}

void CameraToGallery::CancelButtons() {
  pauseMenu().PauseBtn(false);
  showFrame(false);
}

// Switches the button area, the picture and its background together, so that none of them stays
// behind alone.
void CameraToGallery::showFrame(bool shown) {
  ButtonParent->setActive(shown);
  screenshotParent->object().setActive(shown);
  bgScreenShot->object().setActive(shown);
}
