// The base of every menu screen, of the overlay above them and of the options' pages.
#pragma once

#include "platform/interface/Canvas.h"
#include "ui/transitions/UIElement.h"

ENUM(ScreenNames, None, Home, MainMenu, Store, Career, Setting, TrainBuilder, KestrovaZone, RewardScreen, CommonPop,
     builder, CustomMode, railNetwork, seansonChapterLobby, seasonChapter, Spinner, Achievements, DailyTasks,
     SeasonPass)

class ScreenType : public Component {
 public:
  Ref<CanvasGroup> _canvasGroup;
  List<ScreenNames> screenName;      // every name that the screen serves
  List<Ref<UIElement>> allElements;  // they move in and out with the screen

  virtual void Init() {}  // once, after all screens are placed
  virtual void onClose() {}
  virtual void onOpen() {}
  virtual void onBackButtonPressed() {}
  virtual void onNextButtonPressed() {}

  DESCRIBED(ScreenType)
};
