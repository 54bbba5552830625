// A side bar that slides away when it is not used, and two small notices. The game does not use them.
#pragma once

#include "platform/platform.h"

// Hides after 400 frames without a touch in the left eighth of the screen. Works only while the preference "gameplay3"
// is set.
class AutoHideTVQ : public Component {
 public:
  static inline Ref<SceneObject> sidebar;
  static inline int sidebarcount = 1;  // frames since the last touch at the left edge, from 1
  static inline bool isSidebarHiding = false;
  float left = -180, right = 0;  // local x when hidden and when shown

  DESCRIBED(AutoHideTVQ)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence ShowSideBar();
  Sequence HideSideBar();
};

// A text with one button that closes it.
class NoticeWindow : public Component {
 public:
  static inline Ref<NoticeWindow> _instance;
  Ref<Button> conformBtn;
  Ref<Label> _description;
  Ref<CanvasGroup> _noticeWindow;

  void OnOpenMechanism(std::string descriptionValue);
  void Close_Open_WindowMechanism(float canvasValue);  // the alpha to fade to

  DESCRIBED(NoticeWindow)

 protected:
  void onStart() override;
};

// Shown once per install, for 5 s.
class SpecialUpdatepopUp : public Component {
 public:
  Ref<CanvasGroup> canvasGroup;
  Ref<Button> close;

  void ClosepopUp();
  Sequence CloseScreen();

  DESCRIBED(SpecialUpdatepopUp)

 protected:
  void onStart() override;
};
