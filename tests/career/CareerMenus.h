// Works the career's pages of a running game by touches. Every step raises an Error when the player could not take it.
#pragma once

#include "career/CareerScreenController.h"
#include "career/calendar/ChapterScreenController.h"
#include "career/calendar/EngineSelectionForCareer.h"
#include "career/calendar/TripCards.h"
#include "career/chapters/ChapterCards.h"
#include "career/chapters/ChapterWeekScreenController.h"
#include "content/CareerInfo.h"
#include "freedrive/FreeDriveMenus.h"
#include "platform/interface/ScrollView.h"

struct CareerMenus : FreeDriveMenus {
  using Kind = CareerGenerationType;

  // From the main menu to the list, or to the calendar of an open week.
  static void openCareer() {
    tap(MainController::mainMenuScreenController->object().child("tiles/row/career"));
    runSeconds(1);
  }
  // From the list to the chapter's large card.
  static void showChapter(Kind kind) {
    const Ref<Button> card = list().weekSmallSampleCards[list().ReturnCardIndex(kind)]->wholeButton;
    const Ref<ScrollView> view = list().smallContainer->findAbove<ScrollView>();
    for (float share = 1; share > -0.05f && !isReachable(&card->object()); share -= 0.1f)
      view->setVerticalPosition(share);
    tap(card);
    settle();
  }
  // From the list to the calendar.
  static void enterChapter(Kind kind) {
    showChapter(kind);
    tap(list().GetLargeSampleCard()->selectedButton);
    runSeconds(0.5f);
  }
  static void depart() { RunningGame::tap(&calendar().startTrip->object()); }
  static void settle() {
    if (!runUntil([] { return !list().cardAnim && !list().closeAnim; })) throw Error("The cards never come to rest");
    runSeconds(0.4f);
  }

  static CareerWeekClassData& chapter(Kind kind) { return *MainController::careerInfo->GetCareerWeekClassData(kind); }
  static CareerScreenController& page() { return *CareerScreenController::careerScreenController; }
  static ChapterWeekScreenController& list() { return *page().SubMenuScreens[0].as<ChapterWeekScreenController>(); }
  static ChapterScreenController& calendar() { return page().calendar(); }
  static EngineSelectionForCareer& choice() { return *calendar().engineSelectionForCareer; }
};
