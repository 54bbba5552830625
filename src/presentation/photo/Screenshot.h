// Photo mode: frame the paused scene, capture it, then save it to the gallery or share it. At the end of a trip it
// captures the end screen and shares that at once.
#pragma once

#include "platform/platform.h"

class Screenshot : public Component {
 public:
  Ref<SceneObject> Container;                      // the whole panel
  Ref<SceneObject> PreMenu, DuringMenu, PostMenu;  // before, during and after a capture
  Ref<SceneObject> fovobj, photoSaved;
  Ref<Slider> FOV;
  Ref<Button> capture, save, share, close, cancel, reshoot;
  Ref<Button> photoMode;  // optional: a shortcut past the pause menu
  Ref<Image> screenShotDisplay;
  Ref<SoundSource> _camera;  // the shutter

  // The explainer, its second try, and the notices after the player's and the system's refusal.
  Ref<SceneObject> _Permission, permissionSubScreen, permissionDenyScreen, permissionRequired;
  Ref<Button> allowSaving;  // opens the explainer; shown while the gallery is closed to the game
  Ref<Button> grant, deny, grantAgain, denyAgain, permissionDeniedOkay, permissionRequiredOkay;

  Asset<Texture> _tex;  // the last capture
  bool isSaved = false;

  // Framing and capturing
  void OpenPhotoMode();  // pauses first
  void initialize();
  void OnFOVChange();
  void TakeScreenshot();
  void ApplyImageToGUI(Asset<Texture> image);
  void CloseReportMenuSomeItem();  // back to the end screen, or to the trip

  // Saving and sharing
  void SaveGameStatus();
  void SaveScreenShot(int type);
  void SaveGallery();
  void SaveImageSucessFull(const std::string& path);
  void ShareImage();
  void EndGameShare();

  // The gallery's permission
  void PermissionNeed();
  void PermissionAsk(int count);  // 1: the first request; 2: the last
  void PermissionDeny(int attemptCount);
  void PermissionScreenStatus();  // hides all its panels

  DESCRIBED(Screenshot)

 protected:
  void onStart() override;
  void onLateFrame() override;

 private:
  Sequence Capture();
  void hideInterface();
  void showReportButtons(bool shown);
  void showPermissionPanel(const Ref<SceneObject>& panel);

  Ref<SceneObject> permissionParent;
  List<Ref<Canvas>> hiddenCanvases;
  bool isSaving = false;  // the gallery has not answered yet
  bool hidesWayOn = false;
};

// An older snapshot panel that neither saves nor shares. The game does not use it.
class CameraToGallery : public Component {
 public:
  Ref<Button> save, socailShare, CancelButton;
  Ref<Image> screenShot, screenshotParent, gameIcon, bgScreenShot;
  Ref<SceneObject> commonButton, ButtonParent, title, parent;
  Asset<Texture> texture;

  void Init();
  void MakeScreenShot() { start(Capture()); }
  void Share();
  void CancelButtons();

  DESCRIBED(CameraToGallery)

 private:
  Sequence Capture();
  void showFrame(bool shown);
};
