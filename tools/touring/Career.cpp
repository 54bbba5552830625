/*
 * Walks through the career's menus and takes a picture of each kind of page and end screen. Most
 * trips are not driven: finishTrip departs, fills in the trip's record and opens the report by
 * hand, and only the last one is driven to its end. Each end screen has to be left before the next
 * chapter is entered, since the stretch goes on from the menus.
 */
#include "Tour.h"
#include "career/CareerMenus.h"
#include "core/records/BuilderData.h"
#include "freedrive/endscreens/ReportMenu.h"

namespace {

using Menus = CareerMenus;

void awaitReport(const Tour& tour) {
  // The button's scale is compared with exactly 1, so a picture never catches it while it is still
  // growing.
  const SmileyMenuController& report = *tour.trip.hub().smileyMenuController;
  runUntil([&] { return report.reportMenuNextButton->object().scale().x == 1; }, 90);
}

// Ends the calendar's trip at its first platform, as if it had been driven well, or to its failure.
void finishTrip(Tour& tour, bool isSuccess = true) {
  Menus::depart();
  // Departing only starts the loading. The record and the report are touched once everything is
  // initialised and the loading screen has gone.
  runUntil([] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); });
  GamePlayTripData& trip = tour.trip.record();
  // The figures must be in the record before ShowMenu is called. They are the same for a failure;
  // only `isSuccess` tells the two apart.
  trip.topSpeed = 128.4f;
  trip.CurrentScoreValue = 860;
  trip.totalScoreValue = 1000;
  tour.trip.hub().smileyMenuController->reportMenu->ShowMenu(isSuccess);
  awaitReport(tour);
}

const Stretch stretch("career", [](Tour& tour) {
  tour.startAtMenu();
  runSeconds(2);
  Menus::openCareer();
  tour.picture("chapters");
  Menus::showChapter(CareerGenerationType::LHB);
  tour.picture("locked-chapter");
  Menus::pressBack();
  // Lets the menu come to rest after going back, before the next chapter is tapped open.
  Menus::settle();
  Menus::showChapter(CareerGenerationType::Chennai);
  tour.picture("chapter");
  Menus::tap(Menus::list().GetLargeSampleCard()->selectedButton);
  runSeconds(1);
  tour.picture("calendar");
  finishTrip(tour);
  tour.picture("rewards");
  Menus::leaveEndScreen();
  runSeconds(1);

  for (int i = 0; i < 150; ++i) MainController::builderData->SetServicingData(101);
  Menus::enterChapter(CareerGenerationType::CLW);
  runSeconds(1);
  tour.picture("service");
  career::week().clear();
  // Called by hand, so that the page opens again with the week already emptied.
  Menus::page().onOpen();
  runSeconds(1);
  Menus::enterChapter(CareerGenerationType::TopSpeed_Competitive);
  finishTrip(tour);
  tour.picture("leaderboard");
  Menus::leaveEndScreen();
  runSeconds(1);
  Menus::enterChapter(CareerGenerationType::Normal);
  finishTrip(tour, false);
  tour.picture("failed");
  Menus::leaveEndScreen();
  runSeconds(1);
  Menus::enterChapter(CareerGenerationType::Brake_Competitive);
  Menus::depart();
  // This report comes from the driving itself, so nothing is written into the record and ShowMenu
  // isn't called here.
  tour.driver.startEngine();
  tour.driver.driveToTheEnd();
  awaitReport(tour);
  tour.picture("brake-trial");
});

}  // namespace
