/*
 * Works the career pages by touch and checks what they show, charge and store, without driving any
 * trip. The fixture stops the clock, starts the game and opens the career page, so its tests begin
 * at the chapter list. From there enterChapter leads to the calendar, or career::generateWeek
 * fills the week directly, and the tests read labels, coins and the shared week() back. Pauses
 * with runSeconds let cards come to rest before the next touch. The later tests build single cards
 * from templates, link their parts by hand and feed them directly.
 */
#include "career/CareerMenus.h"
#include "career/unused/ContestController.h"
#include "career/unused/LevelScreenController.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/start/MenuController.h"
#include "core/wallet/RDataTVQ.h"
#include "core/wallet/bdtCLS.h"
#include "platform/interface/Layout.h"
#include "platform/services/Files.h"
#include "services/SubstitutePhone.h"
#include "stage/GameData.h"

namespace {

using career::week;

struct CareerScreens : SubstitutePhone, CareerMenus {
  void SetUp() override {
    // Stopped before the game starts, because the gem chapter's rest is measured against this
    // clock: the test of the open week finds it missing at 9:00 and back at 13:00.
    stopClockAt(DateTime::of(2027, 3, 1, 9));
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(1);
    openCareer();
  }
  static ScreenNames shown() { return MenuController::ui_manager->_currentScreenNames; }
  static bool isLoading() { return DynamicLoad::instance->container->isActive(); }
  static int coins() { return MainController::bdt->GetCT(); }
  // Reads the chapters off the cards that hang below the container, so a test compares what the
  // page has built rather than what the filter is set to.
  static List<Kind> shownCards() {
    List<Kind> kinds;
    for (const Ref<ChapterCard>& card : list().smallContainer->findAllBelow<ChapterCard>())
      kinds.add(card->CareerWeekClassData->chapterName);
    return kinds;
  }
  // Gives every servicing item of the engine the same value, so the engine as a whole has that
  // condition. FeedRealTimeData has to follow, as engineInfo is read separately from the builder
  // records changed here.
  static void wear(TrainEngine engine, float condition) {
    for (auto& item :
         MainController::builderData->GetBuilderData(career::trainOf(engine)->id)->_servicingRequirementData)
      item.servicingValue = condition;
    MainController::engineInfo->FeedRealTimeData();
  }
  // Looks the card up by today's trip and the engine, so a week must be open and have a trip
  // waiting.
  static void choose(TrainEngine engine) {
    tap(choice()._careerAllEngineCard[choice().GetCardIndex(*career::today(), engine)]->engineSelectionCard);
  }
};

TEST_F(CareerScreens, FiltersNarrowTheListAndTheCarouselFollowsThem) {
  EXPECT_EQ(list().currentWeekCount->text, "WEEK <b>1</b>");
  tap(list().recommended);
  tap(list().challenge);  // while the cards of the first tab still flip
  runSeconds(1);
  // Only the second tab's card may be left: the flip started by the first tap must not add its own
  // cards afterwards.
  EXPECT_EQ(shownCards(), List<Kind>{Kind::Gem_Challenge});
  tap(list().categoryDropDown);  // it already reads "All Categories", so picking that changes nothing
  runSeconds(1);
  EXPECT_EQ(shownCards().count(), MainController::careerInfo->weekClassDatas.count());
  // Back closes the open drop-down first and leaves the page where it is.
  pressBack();
  EXPECT_FALSE(list().categoryDropDown->isOpen());
  list().categoryDropDown->setValue(static_cast<int>(CategoryType::Locomotive));
  runSeconds(1);
  EXPECT_EQ(shownCards(), (List<Kind>{Kind::ALCO, Kind::EMD, Kind::Amul, Kind::Vande_Bharat}));
  EXPECT_EQ(list().weekSmallSampleCards[list().ReturnCardIndex(Kind::Amul)]->chapterCurrency->text, "LOCKED");

  showChapter(Kind::Amul);
  const Ref<WeekLargeSampleCard> card = list().GetLargeSampleCard();
  EXPECT_EQ(card->title->text + ": " + card->howToPlay->text, "The Dairy Engine: ADDITIONAL ITEM REQUIRED");
  // Searching backwards from position 0 can match only at the start, so this checks that the label
  // begins with "0/".
  EXPECT_EQ(card->requirementSampleCards[0]->bluePrintData->text.rfind("0/", 0), 0u);
  const Ref<TrainBuilderRequirements> owned = MainController::engineBuilderData[0];
  // One blueprint more than needed. The label must stop at the total: with 20 needed and 21 owned
  // it would read "20/20".
  MainController::builderData->GetBuilderData(owned->id)->havingBluePrint = truncated(owned->totalBlueprint) + 1;
  card->requirementSampleCards[0]->FeedRequirementDetails(owned);
  const std::string all = text(truncated(owned->totalBlueprint));
  EXPECT_EQ(card->requirementSampleCards[0]->bluePrintData->text, all + "/" + all);
  EXPECT_TRUE(isReachable(&card->closeButton->object()));
  EXPECT_FALSE(card->selectedButton->isUsable());
  // Calls the handler behind the unusable button directly. It has to refuse by itself, which the
  // empty week shows.
  list().onNextButtonPressed();
  EXPECT_TRUE(week().empty());

  // The first Back closes only the large card, so the four filtered cards are still there. The
  // second leaves the page, and opening it again starts with the full list.
  pressBack();
  settle();
  EXPECT_EQ(shown(), ScreenNames::Career);
  EXPECT_EQ(shownCards().count(), 4);
  pressBack();
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
  openCareer();
  EXPECT_EQ(shownCards().count(), MainController::careerInfo->weekClassDatas.count());
}

TEST_F(CareerScreens, AWeekStaysOpenUntilARestartAndRestsTheGemChapter) {
  const int before = coins();
  enterChapter(Kind::RoundTrip);
  EXPECT_EQ(coins(), before);
  EXPECT_EQ(calendar().currentWeek->text, "<b>WEEK 1</b> : <b>ROUND TRIP</b>");
  // The trip lies on the third day, so the two days before it count as passed but add nothing to
  // the percentage.
  EXPECT_EQ(calendar().completedPercenage->text, "<b>0%</b> COMPLETED") << "two days without a trip";
  const LevelCardDetails& card = *choice().levelCardDetails;
  EXPECT_EQ(card.origin->text + " " + card.salary->text + " " + card.tripScheduledDays->text,
            "CHENNAI ₹600 TUESDAY<br>3rd");
  EXPECT_EQ(card.totalkms_stops->text, "<b>5.11 km</b> with <b>1 stop</b>");

  // With a week open, Back leads from the calendar to the main menu instead of the list, and the
  // chosen engine is forgotten. Opening the career again goes straight to the calendar.
  pressBack();
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
  EXPECT_EQ(choice().trainEngineSelection, TrainEngine::None);
  openCareer();
  EXPECT_TRUE(isReachable(&calendar().startTrip->object()));

  // Pending writes are finished before the kill, so the next start finds everything that the game
  // had saved by then. The open week is not among it: the list comes up instead of the calendar.
  finishWriting();
  game.kill();
  ASSERT_TRUE(game.startAtMenu());
  runSeconds(1);
  openCareer();
  EXPECT_EQ(page().careerSubScreen, CareerSubScreen::chapterSelection);
  // Both must be false: the gem chapter has no card and its tab is hidden while it rests.
  EXPECT_FALSE(shownCards().contains(Kind::Gem_Challenge) || list().challenge->object().isActive());
  stopClockAt(DateTime::of(2027, 3, 1, 13));
  // The page is left and opened again after the clock has moved, so that the list is filled for
  // the new time.
  pressBack();
  openCareer();
  EXPECT_TRUE(shownCards().contains(Kind::Gem_Challenge));
}

// The gate's questions come in a fixed order: network, sign-in, cash. Each step below removes one
// obstacle and presses the same button again to meet the next.
TEST_F(CareerScreens, TheGateAsksForNetworkSignInAndThePriceThatItCharges) {
  chapter(Kind::Normal).internetStatus = InternetAvalability::internet_need;
  chapter(Kind::Normal).typeOfSpend = TypeOfSpend::Money;
  chapter(Kind::Normal).playableCash = 800;
  // One coin below the price of 800, so the cash question must still come once network and sign-in
  // are settled.
  MainController::bdt->InitSetCt(799);
  // Goes offline before enterChapter, whose last tap already presses the button that is held as
  // `start` below.
  device::pretendOnline(false);
  enterChapter(Kind::Normal);
  const Ref<Button> start = list().GetLargeSampleCard()->selectedButton;
  EXPECT_EQ(dialogTitle(), "NO INTERNET CONNECTION");
  tap(dialog().confirm);
  device::pretendOnline(true);
  tap(start);
  EXPECT_EQ(dialogTitle(), "SIGN-IN REQUIRED");
  tap(dialog().confirm);
  runSeconds(3);
  EXPECT_NE(dialogTitle(), "SIGN-IN REQUIRED");
  // Closes whatever dialog followed the sign-in, so that the next tap reaches the button.
  if (dialog().isOpen()) pressBack();

  tap(start);
  EXPECT_EQ(dialogTitle(), "INSUFFICIENT CASH");
  pressBack();
  // Exactly the price is enough: 800 - 800 leaves 0 coins.
  MainController::bdt->InitSetCt(800);
  tap(start);
  ASSERT_TRUE(runUntil([] { return page().careerSubScreen == CareerSubScreen::levelSelection; }));
  EXPECT_EQ(coins(), 0);
}

TEST_F(CareerScreens, AWornEngineIsServicedOnceAndRunsAtFullPower) {
  // The limit of 85 separates the two samples: 90 is no fault, 50 is one. The order matters,
  // because the engine keeps the last value and the price below is worked out for a condition of
  // 50.
  for (int condition : {90, 50}) {
    wear(TrainEngine::WAP4, condition);
    EXPECT_EQ(EngineSelectionForCareer::AvailableEngineCoachFault(MainController::builderData->GetBuilderData(101)),
              condition < 85);
  }
  enterChapter(Kind::CLW);
  EXPECT_EQ(choice().trainEngineSelection, TrainEngine::WAP4) << "the only one that the player owns";
  // The player does not own this engine, so its card must leave the choice unchanged.
  choose(TrainEngine::WAG_5);
  EXPECT_EQ(choice().trainEngineSelection, TrainEngine::WAP4);
  const int price = truncated(MainController::rDataTVQ->ReturnSpendInGMSRequirement(50));
  EXPECT_EQ(choice().totalCoast->text, "₹" + text(price));

  // One coin short: the toggle has to fall back to off and say why. The Back that follows closes
  // the dialog but not the page.
  MainController::bdt->InitSetCt(price - 1);
  tap(calendar().serviceToggle);
  EXPECT_EQ(dialogTitle(), "INSUFFICIENT CASH");
  EXPECT_FALSE(calendar().serviceToggle->isOn());
  pressBack();
  EXPECT_EQ(shown(), ScreenNames::Career);
  // Enough for three services, so a repeated charge would show: one leaves 2 * price, two would
  // leave only price.
  MainController::bdt->InitSetCt(3 * price);
  tap(calendar().serviceToggle);
  // Without a network and with the routes not downloaded, loading ends without a trip. The
  // calendar stays and the start can be pressed again.
  device::pretendOnline(false);
  game.setRoutes(DownloadState::not_downloaded);
  // Two rounds of two clicks make four starts in all, yet the balance must stay at 2 * price.
  // click() is used because it reaches the button without a touch, even when loading has begun.
  for (int start = 0; start < 2; ++start) {
    calendar().startTrip->click();
    calendar().startTrip->click();
    EXPECT_EQ(coins(), 2 * price);
    ASSERT_TRUE(isLoading()) << "also after a failed download";
    ASSERT_TRUE(runUntil([] { return !isLoading(); }));
  }
  // The paid service has restored the engine from 0.5 to its full value, although no trip came of
  // it.
  EXPECT_EQ(MainController::engineInfo->GetEngineClass(101)->GetSpecPercentage(SpecType::Acceleration), 1);
  pressBack();
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
}

TEST_F(CareerScreens, AServiceThatIsNoLongerOfferedIsNotCharged) {
  // The two conditions lie on either side of the limit for the offer: at 79.9 a service can be
  // switched on, at 80 it is no longer offered.
  wear(TrainEngine::WAP4, 79.9f);
  wear(TrainEngine::WAP7, 80);
  MainController::bdt->InitSetCt(9000);
  enterChapter(Kind::Normal);
  choose(TrainEngine::WAP4);
  tap(calendar().serviceToggle);
  // The distance from the top of the engine row to the lower edge of the header. The layout is
  // brought up to date first, otherwise the rectangles could still be those from before the last
  // change.
  const auto gapBelowHeader = [] {
    layOutNow();
    const Rect row = choice().careerEngineSelection->worldRect();
    return choice().weekHeader->worldRect().y - (row.y + row.height);
  };
  const float gap = gapBelowHeader();
  EXPECT_GT(gap, 0);
  // The service is still switched on when the other engine is chosen. Its row must vanish without
  // leaving a hole in the layout, and the departure must not charge for it.
  choose(TrainEngine::WAP7);
  EXPECT_FALSE(choice().quickServices->isActive());
  EXPECT_NEAR(gapBelowHeader(), gap, 0.1f);
  depart();
  EXPECT_EQ(coins(), 9000);
  // 102 is the id of the WAP7, so the trip runs with the engine chosen last.
  EXPECT_EQ(MainController::_gameData->engine_id, 102);
}

TEST_F(CareerScreens, TheStripShowsTheWeekAndClosesItAfterItsTrip) {
  // The last day of a month, set before the week is made, so the strip has to turn from the 30th
  // to the 1st. The weekday comes from the place in the strip and not from the date: 30 April 2021
  // was a Friday, but the first card reads SUNDAY.
  MainController::playerdata->currentDays = DateTime::of(2021, 4, 30);
  enterChapter(Kind::Normal);
  // Starts the flip of the cards. Back is ignored until they rest, so the first press leaves the
  // career page open.
  calendar().CardGeneration();
  pressBack();
  EXPECT_EQ(shown(), ScreenNames::Career) << "not while the cards flip";
  runSeconds(3);
  const List<Ref<LevelCardDetails>> days = calendar().tripAssignCardDetails;
  EXPECT_EQ(days[0]->origin->text + " " + days[0]->tripScheduledDays->text, "CHENNAI SUNDAY<br>30th");
  EXPECT_EQ(days[1]->tripScheduledDays->text, "MONDAY<br>1st");
  // The trip is on days[2], so the day after it begins where that trip ends.
  EXPECT_EQ(days[3]->origin->text, days[2]->destination->text);
  EXPECT_EQ(days[2]->overLayForCareer->factor, 1);

  // Marks the trip as driven without driving it. Generating the strip again notices this, empties
  // the week and returns to the list.
  week()[2]->isPlayedAlready = true;
  calendar().CardGeneration();
  runSeconds(4);
  EXPECT_EQ(page().careerSubScreen, CareerSubScreen::chapterSelection);
  EXPECT_TRUE(week().empty());
}

TEST_F(CareerScreens, ASkipWithoutTheStripKeepsTheTripAndTheWayBack) {
  enterChapter(Kind::Normal);
  // Skips ahead without the strip having been generated. The day moves on to Wednesday and the
  // engine choice is cleared, but the trip must not count as played.
  calendar().SkipLevels();
  runSeconds(0.5f);
  EXPECT_EQ(MainController::playerdata->playerCurrentDays, DaysEnum::Wednesday);
  EXPECT_EQ(choice().trainEngineSelection, TrainEngine::None);
  EXPECT_FALSE(week()[2]->isPlayedAlready);
  pressBack();
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
}

TEST(CardColours, AreWrittenAsHexadecimalPairs) {
  // Each channel is scaled to 255 and written with two digits: 1 gives FF, 0.5 gives 127.5 and so
  // 80, 0.04 gives 10.2 and so 0A with its leading zero. The fourth argument, 1, does not appear
  // in the result.
  EXPECT_EQ(LevelCardDetails::GetFinalHexValue(1, 0.5f, 0.04f, 1), "FF800A");
}

TEST_F(CareerScreens, TheSmallTripCardsCountWholeKilometresAndLegs) {
  career::generateWeek(chapter(Kind::RoundTrip));
  // The assignment yields the engine, so this line gives it to today's trip and wears it to 50 in
  // one step.
  wear(career::today()->engineId = TrainEngine::WAP4, 50);
  const Ref<SceneObject> root = SceneObject::make("cards");
  auto label = [&] { return findTemplate("interface/text")->copy(root)->find<Label>(); };
  const LevelCardDetails& parts = *choice().levelCardDetails;
  const Ref<TripAssignCardDetails> trip = root->add<TripAssignCardDetails>();
  // The two names share one label because neither is checked. The origin needs its own, or it
  // would be overwritten.
  trip->expressName = trip->destinationName = label();
  trip->originName = label();
  trip->totalKilometer = label();
  trip->engineIcon = trip->coachIcon = parts.coachIcon;
  trip->coachProgress = parts.coachServiceProgress;
  // The engine's bar is a copy, so filling the coach's bar cannot change the value read below.
  trip->engineProgress = copyOf(parts.coachServiceProgress, root);
  trip->CalendarDataFeed(*career::today());
  // The small card cuts 5.11 km to 5 and counts the legs of the round trip, 2, where the large
  // card counts the 1 stop between them.
  EXPECT_EQ(trip->originName->text + " " + trip->totalKilometer->text, "CHENNAI <b>5 km</b> with <b>2 stops</b>");
  EXPECT_EQ(trip->engineProgress->fillImage->fill, 0.5f);

  const Ref<TripHaltCardDetails> halt = root->add<TripHaltCardDetails>();
  const Ref<TripTransitCardDetails> transit = root->add<TripTransitCardDetails>();
  halt->stationIcon = parts.stationIcon;
  halt->haltStationName = label();
  transit->destinationName = label();
  const int kota = career::stationIdOf(StationName::Kota), agra = career::stationIdOf(StationName::Agra);
  halt->HaltStationDetail(kota);
  transit->TripTransiit(kota, agra);
  EXPECT_EQ(halt->haltStationName->text + " " + transit->destinationName->text, "KOTA AGRA");
}

TEST_F(CareerScreens, OnlyTheLastChosenDaysAreEnlarged) {
  const Ref<CareerCommonScreenController> days = SceneObject::make("days")->add<CareerCommonScreenController>();
  days->calendarItems = SceneObject::make("cards", days->object());
  for (int i = 0; i < 3; ++i) days->daysCard.add(SceneObject::make("day", days->calendarItems));
  // The second choice comes 0.1 seconds after the first. Day 0 must return to scale 1, day 1 stays
  // chosen and day 2 joins it at 1.5. There is no card 7, so that index must be passed over.
  days->SelectionDays({0, 1});
  runSeconds(0.1f);
  days->SelectionDays({1, 2, 7});
  // Hides the calendar while the cards are still changing size. They must reach their final scales
  // all the same.
  days->CalendarStatus(false);
  runSeconds(0.25f);
  List<float> scales;
  for (const Ref<SceneObject>& card : days->daysCard) scales.add(card->scale().x);
  EXPECT_EQ(scales, (List<float>{1, 1.5f, 1.5f}));
  EXPECT_FALSE(days->daysCard[0]->isActiveInScene());
}

TEST_F(CareerScreens, TheContestCardStartsItsTripAfterASignIn) {
  pressBack();
  const Ref<SceneObject> object = spawn("menu/icon-text-button");
  const Ref<ContestController> card = object->add<ContestController>();
  card->contest = object->find<EditableButton>();
  card->contest->canvasGroup = object->add<CanvasGroup>();
  card->contest->lock_Download = {card->contest->icon->texture};
  runSeconds(0.5f);
  // The card stays hidden until appAnalyticsReady is set, and it has to notice the change by
  // itself within half a second.
  EXPECT_FALSE(screens::isShown(card->contest->canvasGroup));
  MainController::appAnalyticsReady = true;
  runSeconds(0.5f);
  card->contest->mainButton->click();
  EXPECT_EQ(dialogTitle(), "SIGN-IN REQUIRED");
  dialog().confirm->mainButton->click();
  runSeconds(1);
  // The click that led to the sign-in started nothing, so the button has to be pressed once more.
  card->contest->mainButton->click();
  EXPECT_EQ(career::today()->_chapterName, Kind::NewTopSpeed_Competitive);
  EXPECT_EQ(MainController::_gameData->engine_id, 102);
}

TEST_F(CareerScreens, ATripIsPlacedOnlyOnAFreeDayWhoseCitiesItFits) {
  career::generateWeek(chapter(Kind::Normal));
  // Drops the generated trips again, so that the day is free for the trips placed below.
  week().clear();
  const Ref<SceneObject> root = SceneObject::make("slots");
  auto part = [&](const char* base) { return findTemplate(base)->copy(root); };
  const Ref<CalendarCardDetails> day = part("interface/panel")->add<CalendarCardDetails>();
  day->addtoCalendar = part("interface/button")->find<Button>();
  day->removefromCalendar = part("interface/button")->find<Button>();
  for (Ref<CareerCalendarMessageCard>* help : {&day->helpCardUp, &day->helpCardDown}) {
    *help = part("interface/text")->add<CareerCalendarMessageCard>();
    (*help)->careerMessageCard = (*help)->object().find<Label>();
  }
  day->endingStation = career::stationIdOf(StationName::Chennai);
  const Ref<LevelScreenController> slots = root->add<LevelScreenController>();
  slots->container = slots->cardsParent = slots->calendarLayout = part("interface/panel");
  // One day card stands for the whole strip: the inner assignments make it the previous and the
  // next week's day as well as the only entry.
  slots->calendarCardDetails = {slots->nextWeekDays = slots->previousWeekDays = day};
  slots->selectionofDays = part("interface/panel")->add<CanvasGroup>();
  slots->levelCardDetails = calendar().sampleCardItems->tripAssignCardDetails;
  slots->done = part("interface/button")->find<Button>();
  slots->currentLocation = part("interface/text")->find<Label>();
  // Runs last, since it reads the parts linked above and writes the hint about the city.
  slots->onOpen();
  EXPECT_EQ(day->helpCardDown->careerMessageCard->text, "TRIP MUST END AT <b>CHENNAI</b>");

  // Offers the trip at this index to the slots and presses the day's add button. The short pause
  // lets the answer show, but is brief enough to catch the hint while it is enlarged.
  auto place = [&](int index) {
    slots->LevelCardSelection(index, MainController::expressInfo->allLevelDatasGeneration[index]);
    day->addtoCalendar->click();
    runSeconds(0.1f);
  };
  place(0);  // the Bengaluru Mail, leaving Chennai
  EXPECT_GT(day->helpCardDown->object().scale().x, 1);
  place(1);
  EXPECT_TRUE(week().empty()) << "it offers two engines";
  // Narrows the trip to a single engine. The same placement that was refused a moment ago now
  // succeeds and puts the trip into the week.
  MainController::expressInfo->allLevelDatasGeneration[1]->engineId = {TrainEngine::WAP7};
  place(1);
  EXPECT_EQ(week()[0]->engineId, TrainEngine::WAP7);
  EXPECT_TRUE(day->removefromCalendar->object().isActive());
}

}  // namespace
