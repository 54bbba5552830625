// Pauses and resumes a trip: by the HUD's button, by the back key, and when the game goes to the background. The
// pause menu leads back to the trip, to photo mode, or out of the trip.
#pragma once

#include "platform/platform.h"

class ExitMenuController;
class Screenshot;

class PauseMenuManager : public Component {
 public:
  Ref<Button> pause_btn, resume_btn, photo_btn, exit_btn;
  Ref<SceneObject> pauseMenu;
  Ref<SceneObject> adIcon;  // optional; always hidden
  Ref<Screenshot> shot;
  Ref<Canvas> canvas;
  Ref<ExitMenuController> ExitObj;

  bool is_pause = false;
  Event<bool> pauseEvent;  // true on pause, false on resume

  void Initialize();
  // Ignored during a camera fade and once the exit panel shows.
  void PauseBtn(bool check);
  void ExitBtn();
  void SetupScreenshot();
  // Whether the back key may pause: no loading overlay, and a running engine has a path.
  bool IsPathFound() const;

  void ClimaxEventFired(bool isClimax);
  void SceneReLoad();

  DESCRIBED(PauseMenuManager)

 protected:
  void onStart() override;
  void onFrame() override;
  void onBackground(bool away) override;

 private:
  float pace_ = 1;  // the time scale before the pause
};
