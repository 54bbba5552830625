/*
 * Plays the trip's report as one long sequence. Init puts the widgets back to scale 0 and `stage`
 * to closed; onOpen then starts CommonEndSceenValue, which awaits the outcome, pay, figures,
 * stops, score and rating in turn. The waits and animations all read `hurried`, so setting it once
 * makes the steps still to come run through almost without delay, in the same order. `stage`
 * decides what the back key does meanwhile. Pay and rewards do not depend on the reveal:
 * recordResult grants them, and the sequence only displays them.
 */
#include "freedrive/endscreens/CommonEndScreenController.h"

#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Panels.h"
#include "events/challenges/ChallengeEvent.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/ReportMenuSplash.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "freedrive/endscreens/TripRating.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "platform/text/Unicode.h"
#include "services/ServiceComponents.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/TimeData.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "ui/ScreenTools.h"

using namespace stage;

using namespace screens;

DESCRIPTION(SampleCardEndScreen, Component, stationName, due, arrival, accuracy)
DESCRIPTION(CommonEndScreenController, EndScreenController, endScreenObj, missionStatusObj, missionStatusDisplay,
            missionStatus, missionStatusColor, missionStatusText, missionStatusReason, inGameMoney, inGameGems,
            topSpeed, passengers, distance, timeTaken, tripScore, inGameMoneyValue, inGameGemsValue, topSpeedEndScreen,
            passengerEndScreen, distanceEndScreen, timeTakenEndScreen, tripScoreEndScreen, stopDetails, gridParent,
            destinationPicture, _sampleCardEndScreen, rewardTier, failureStatusObj, dummyObj, scoreBar,
            scoreBarFillAmount, rewardStatusObj, rewardObjIndication, rewardStatus, reportMenuSplash, content,
            scrollRect, scrollbar, reportScreenContent, horizontalLayoutGroup)

namespace {

constexpr float scaleTime = 0.5f;
constexpr float scrolledTo = 1900;                 // how far left of its anchor the content ends
// At this rate a tier needs (1.2 - 1) / 0.3, or about 0.67 seconds, to grow or to shrink back.
constexpr float litScale = 1.2f, tierRate = 0.3f;  // a lit tier's scale, and its change per second

// Used only on paths that have ruled out free drive, through inFreeDrive() or isRated(). Keep it
// so, as the result of day() is dereferenced without a check.
const GameDataForCareerWeekDays& careerDay() { return *day(); }

// The grade's numeric value is the index, so the colors must stand in the order of the
// enumerators: value 0 is green and value 3 is red.
Color colorOf(tripRating::Grade grade, const ReportMenu& report) {
  const Color colors[] = {report.green, report.orange, report.yellow, report.red};
  return colors[static_cast<int>(grade)];
}

// Free drives and challenges earn no stars.
bool isRated() { return !inFreeDrive() && !ChallengeEvent::current(); }

bool asksForReview(CareerGenerationType chapter) {
  return chapter == CareerGenerationType::Rajdhani || chapter == CareerGenerationType::TopSpeed_Competitive;
}

}  // namespace

// Running sequences are stopped before anything is reset, or a reveal still under way would go on
// scaling the widgets that are hidden here.
void CommonEndScreenController::Init() {
  stopSequences();
  stage = Stage::closed;
  hurried = false;
  panels::show(_canvasGroup, false, 0.1f);
  for (const Ref<SceneObject>& group : {missionStatusObj, inGameMoney, inGameGems, topSpeed, passengers, distance,
                                        timeTaken, stopDetails, rewardTier, tripScore, failureStatusObj})
    group->setScale(0);
  // The dashes stay until showFigures or ScoreDisplay writes a value. In a challenge the passenger
  // figure keeps them, because showFigures leaves it out.
  for (const Ref<Label>& value :
       {topSpeedEndScreen, passengerEndScreen, distanceEndScreen, timeTakenEndScreen, tripScoreEndScreen}) {
    value->object().setScale(0);
    value->text = "--";
  }
  for (const Ref<Image>& image : {missionStatusDisplay, scoreBar, scoreBarFillAmount}) image->object().setScale(0);
  reportMenuSplash->object().setScale(0);
  report().reportMenuNextButton->object().setScale(0);
  inGameMoneyValue->text = "---";
  inGameGemsValue->text = "--";
  scoreBar->fill = 1;
  scoreBarFillAmount->fill = 0;
  for (const Ref<Image>& highlight : rewardObjIndication) highlight->setEnabled(false);
  prepareScoreCard();
}

// The tiers and `dummyObj` exclude each other, so one of the two fills the place. It runs in Init
// and again in onOpen, so the choice also fits the kind of trip at the moment the screen opens.
void CommonEndScreenController::prepareScoreCard() {
  for (const Ref<Image>& tier : rewardStatusObj) tier->object().setActive(isRated());
  dummyObj->setActive(!isRated());
}

void CommonEndScreenController::onOpen(bool isSucess) {
  stage = Stage::revealing;
  prepareScoreCard();
  // tripDuration is subtracted from the clock, so it serves as a starting time: with the clock at
  // 900 and tripDuration at 300, the trip took 600 seconds. Taking the difference once here keeps
  // the length of the reveal out of it.
  tripSeconds = static_cast<float>(gameTime() - trip().tripDuration);
  panels::show(_canvasGroup, true, 0.1f);
  hub().AllUiStatus(false);  // the levers would show through
  report().offerToShare();
  start(CommonEndSceenValue(isSucess));
}

// While the screen is closed the first test returns before takeBackPress(), so the press is not
// taken from others. During the reveal a press only hurries it; once `stage` is finished it also
// clicks the next button.
void CommonEndScreenController::onFrame() {
  if (stage == Stage::closed || !takeBackPress()) return;
  hurried = true;
  if (stage == Stage::finished) report().reportMenuNextButton->click();
}

SmileyMenuController& CommonEndScreenController::report() const { return *object().findAbove<SmileyMenuController>(); }

// The base call must come first: it lifts a negative score to 0, and StarCount reads that score
// afterwards. The early return leaves only the lambda, so for free drives and failures the base's
// records are still saved.
void CommonEndScreenController::recordResult(bool isSucess) {
  saveTogether([&] {
    EndScreenController::recordResult(isSucess);
    if (inFreeDrive() || !isSucess) return;
    ++MainController::playerdata->levelCompletionForAds;
    grantRewards(StarCount());
    MainController::playerdata->SerializedPlayerData();
  });
}

// The reveal ----------------------------------------------------------------------------------------------------------

Sequence CommonEndScreenController::CommonEndSceenValue(bool isSucess) {
  scrollbar->setValue(0);
  // With -1, fillScoreBar begins its search for reached tiers at tier 0.
  selectionIndex = -1;
  DestoryStationCard();
  co_await nextFrame;
  // The layout components stay off while ContentMovement sets the content's position by hand;
  // showRating turns them on after the slide.
  arrangeColumns(false);
  endScreenObj->setActive(true);
  showOutcome(isSucess);
  // Started without being awaited, so the group and the picture inside the next line's reveal grow
  // at the same time.
  start(scaleIn(missionStatusObj));
  co_await reveal(&missionStatusDisplay->object());
  if (!inFreeDrive()) co_await showPay(isSucess);
  co_await showFigures();
  co_await showStops(isSucess);

  // The bar and the content move side by side. The bar's handle is awaited after the content, so
  // the score appears only when both have arrived.
  SequenceHandle bar = start(ScrollBarMovement(inFreeDrive() ? 0.2f : 1));
  co_await ContentMovement(scrolledTo);
  co_await bar;
  co_await pause(timer);
  co_await reveal(rewardTier);
  co_await reveal(tripScore);
  co_await reveal(&tripScoreEndScreen->object());
  co_await ScoreDisplay();
  co_await pause(0.5f);

  // A rated success gets the stars and a failure outside free drive gets its own sign. Free drives
  // and successful challenges get neither and go straight to the button.
  if (isRated() && isSucess) {
    co_await showRating();
    if (asksForReview(careerDay()._chapterName)) MainController::_inGameReviewManager->RequestReviewCalling();
  } else if (!inFreeDrive() && !isSucess) {
    co_await scaleIn(failureStatusObj);
    failureStatusObj->child(0)->setActive(false);
  }
  report().reportMenuNextButton->object().setActive(true);
  co_await scaleIn(&report().reportMenuNextButton->object());
  MainController::playerdata->SerializedPlayerData();
  scrollRect->setEnabled(true);
  // Set last, so that a back press cannot click the next button before it has been shown.
  stage = Stage::finished;
}

void CommonEndScreenController::showOutcome(bool isSucess) {
  missionStatusDisplay->texture = missionStatus[isSucess ? 0 : 1];
  missionStatusDisplay->color = missionStatusColor[isSucess ? 0 : 1];
  missionStatusText->text = translated(isSucess ? "TRIP COMPLETED" : "TRIP FAILED");
  missionStatusReason->text = outcomeText(isSucess);
}

// The gems appear only after a success that earns any, growing while the coins count up. A leading
// zero is put before them, so 5 reads "05". A failed trip passes 0 to countUp, which leaves the
// coins at "₹0".
Sequence CommonEndScreenController::showPay(bool isSucess) {
  start(scaleIn(inGameMoney));
  if (isSucess && careerDay().inGameGems != 0) {
    inGameGemsValue->text = "0" + text(careerDay().inGameGems);
    start(scaleIn(inGameGems));
  }
  co_await countUp(inGameMoneyValue, "₹", isSucess ? static_cast<float>(careerDay().inGameMoney) : 0);
  co_await pause(timer);
}

// The texts are all written before the first widget appears. The widgets then follow one by one,
// each group before its value: eight reveals of 0.5 seconds plus `timer`, about 5.6 seconds with
// `timer` at 0.2.
Sequence CommonEndScreenController::showFigures() {
  topSpeedEndScreen->text = driver().speedText(trip().topSpeed, 1);
  if (!ChallengeEvent::current())  // it sells no tickets
    passengerEndScreen->text = tripRating::ticketsText(trip().totalPassengerCount, stops().count());
  distanceEndScreen->text = driver().distanceText(trip().distanceDriven);
  timeTakenEndScreen->text = tripRating::durationText(tripSeconds);
  const List<Ref<SceneObject>> inOrder{
      topSpeed, &topSpeedEndScreen->object(), passengers, &passengerEndScreen->object(),
      distance, &distanceEndScreen->object(), timeTaken,  &timeTakenEndScreen->object()};
  for (const Ref<SceneObject>& widget : inOrder) co_await reveal(widget);
}

// `share` grows by 1.5 a second, so the slide takes about 0.67 seconds from wherever the content
// stands. The target is negated: a value of 1900 ends at x = -1900. Rounding up keeps the position
// on whole units.
Sequence CommonEndScreenController::ContentMovement(float value) {
  const float from = content->anchoredPosition().x;
  for (float share = 0; share < 1;) {
    share = std::min(share + stepTime() * 1.5f, 1.0f);
    content->setAnchoredX(std::ceil(blend(from, -value, share)));
    co_await nextFrame;
  }
}

// Moves the bar forward only; if it already stands at or past the target, this ends at once. The
// minimum keeps the last step from overshooting.
Sequence CommonEndScreenController::ScrollBarMovement(float currentValue) {
  while (scrollbar->value() < currentValue) {
    scrollbar->setValue(std::min(scrollbar->value() + stepTime() * 1.5f, currentValue));
    co_await nextFrame;
  }
}

// A challenge that was won shows its own value as it stands. In the other cases the trip's score
// is counted up.
Sequence CommonEndScreenController::ScoreDisplay() {
  const Ref<ChallengeEvent> challenge = ChallengeEvent::current();
  if (!challenge || !TripResult::isSuccess(MainController::endResult))
    co_return co_await countUp(tripScoreEndScreen, "", trip().CurrentScoreValue);
  tripScoreEndScreen->text = challenge->currentValue->text;
}

// The stops -----------------------------------------------------------------------------------------------------------

Sequence CommonEndScreenController::showStops(bool isSucess) {
  showDestination();
  co_await reveal(stopDetails);
  Ref<ScrollView> list = gridParent->findAbove<ScrollView>();
  for (int i = 0; i < stops().count(); ++i) {
    Ref<SceneObject> row = _sampleCardEndScreen->object().copy(gridParent);
    endScreenCardList.add(row->find<SampleCardEndScreen>());
    fillRow(*endScreenCardList.back(), i);
    // The layout is brought up to date before scrolling, so that the list's height includes the
    // new row and position 0, the bottom, brings that row into view.
    layOutNow();
    list->setVerticalPosition(0);
    co_await scaleIn(row);
  }
  co_await pause(1);
  if (!isSucess) list->setVerticalPosition(1);  // the stops that were reached are at the top
}

// The picture gets what the rows leave over. In a panel 700 high, three stops leave 700 - 116 -
// 312 = 272, enough for a picture. Four leave 168, below the least height, so no thumbnail is
// chosen. Six would give -40, which is raised to 0.
void CommonEndScreenController::showDestination() {
  constexpr float rowHeight = 104, headsAndMargins = 116, leastHeight = 240;
  float room =
      stopDetails->find<Rectangle>()->height() - headsAndMargins - rowHeight * static_cast<float>(stops().count());
  showPicture(destinationPicture,
              room >= leastHeight ? MainController::routeInfo->GetThumbnail(stops().back()->station_id) : nullptr);
  destinationPicture->object().find<Rectangle>()->setHeight(std::max(room, 0.0f));
}

// The first stop and skipped stops have no arrival to judge, so they get dashes and keep the
// template's colors. For the others arrivalTimer is the time due and reachedTimer the actual one,
// where 0 means the stop was not reached and is marked red.
void CommonEndScreenController::fillRow(SampleCardEndScreen& row, int stopIndex) const {
  const StationListClass& stop = *stops()[stopIndex];
  row.stationName->text = upperCase(cityName(*MainController::routeInfo->GetCityClassFromID(stop.station_id)));
  if (stopIndex == 0 || stop.stopState == StopState::skip) {
    row.due->text = row.arrival->text = row.accuracy->text = "--:--";
    return;
  }
  row.due->text = TimeData::clockText(stop.arrivalTimer);
  row.arrival->text = stop.reachedTimer == 0 ? "--" : TimeData::clockText(stop.reachedTimer);
  row.arrival->color =
      stop.reachedTimer == 0 ? report().reportMenu->red : TimingColor(stop.arrivalTimer, stop.reachedTimer);
  float metres = CommonFunctions::Round(stop.accuracy, 2);
  // An accuracy of exactly 0 counts as no measurement: it shows dashes and is given no grade
  // color.
  row.accuracy->text = stop.accuracy == 0 ? "--" : amounts::metres(metres, 1);
  if (stop.accuracy != 0) row.accuracy->color = AccuracyColor(metres);
}

// Takes metres in spite of the parameter's name; fillRow passes the rounded distance.
Color CommonEndScreenController::AccuracyColor(float stoppingPercentage) const {
  return colorOf(tripRating::accuracy(stoppingPercentage), *report().reportMenu);
}

Color CommonEndScreenController::TimingColor(float arrivalData, float currentTime) const {
  return colorOf(tripRating::timing(arrivalData, currentTime), *report().reportMenu);
}

void CommonEndScreenController::DestoryStationCard() {
  for (const Ref<SampleCardEndScreen>& row : endScreenCardList) row->object().destroy();
  endScreenCardList.clear();
}

// The career's rating -------------------------------------------------------------------------------------------------

int CommonEndScreenController::StarCount() {
  // Both recordResult and showRating count the stars here, so the rewards granted and the card
  // displayed agree as long as the two scores do not change in between.
  return tripRating::stars(trip().CurrentScoreValue, trip().totalScoreValue);
}

// Without a star the splash is skipped, which also keeps showRewards from using -1 as an index.
Sequence CommonEndScreenController::showRating() {
  co_await scaleIn(&scoreBar->object());
  co_await scaleIn(&scoreBarFillAmount->object());
  co_await fillScoreBar();
  arrangeColumns(true);
  co_await pause(1);
  if (StarCount() >= 1) co_await showRewards(StarCount());
  co_await pause(0.3f);
}

// The bar fills to the share of the possible score at 0.3 a second: 60 of 80 points give 0.75,
// reached in 2.5 seconds. If no points were possible the target is 0, the loop does not run and no
// tier lights up.
Sequence CommonEndScreenController::fillScoreBar() {
  const float possible = static_cast<float>(trip().totalScoreValue);
  const float target = possible > 0 ? std::min(trip().CurrentScoreValue / possible, 1.0f) : 0;
  for (float fill = 0; fill < target;) {
    fill = std::min(fill + stepTime() * 0.3f, target);
    scoreBarFillAmount->fill = fill;
    const auto isReached = [&](int tier) { return fill >= static_cast<float>(tripRating::starShares[tier]) / 100; };
    // One step can pass several tiers, above all when hurried, so every newly reached tier is
    // visited in rising order. As each lights up, the one below it starts to shrink.
    for (int tier = selectionIndex + 1; tier < std::ssize(tripRating::starShares) && isReached(tier); ++tier) {
      start(Selection(tier));
      if (tier > 0) start(DeSelection(tier - 1));
    }
    co_await nextFrame;
  }
}

// selectionIndex is set first because the growing loop watches it: when a higher tier takes over,
// the lower one's loop ends instead of working against DeSelection.
Sequence CommonEndScreenController::Selection(int i) {
  selectionIndex = i;
  rewardObjIndication[i]->setEnabled(true);
  for (int tier = 0; tier < rewardStatusObj.count(); ++tier) {
    rewardStatusObj[tier]->object().setScale(1);
    rewardStatusObj[tier]->object().child(0)->setActive(tier > i);  // darkens the stars not yet earned
  }
  for (float scale = 1; scale < litScale && selectionIndex == i;) {
    scale = std::min(scale + stepTime() * tierRate, litScale);
    rewardStatusObj[i]->object().setScale(scale);
    co_await nextFrame;
  }
}

// Starts from the full lit scale, whatever size the tier had reached, and ends at exactly 1.
Sequence CommonEndScreenController::DeSelection(int i) {
  for (float scale = litScale; scale > 1;) {
    scale = std::max(scale - stepTime() * tierRate, 1.0f);
    rewardStatusObj[i]->object().setScale(scale);
    co_await nextFrame;
  }
}

// recordResult passes the star count unchecked, so 0 can arrive here, whereas showRewards is
// called only with 1 or more.
void CommonEndScreenController::grantRewards(int stars) {
  reportMenuSplash->GetRewardTrain(stars);
  reportMenuSplash->GetRewardItem(stars);
  reportMenuSplash->grant();
}

Sequence CommonEndScreenController::showRewards(int stars) {
  reportMenuSplash->object().setActive(true);
  reportMenuSplash->tiersCards->texture = rewardStatus[stars - 1];
  co_await scaleIn(&reportMenuSplash->object());
  co_await reportMenuSplash->RewardDisplay();
}

// Pacing --------------------------------------------------------------------------------------------------------------

float CommonEndScreenController::stepTime() const { return hurried ? 60 : frameTime(); }

// The curve rises fast and then slows: after 0.25 of the 0.5 seconds the scale is already 0.75. A
// hurry ends the loop at any frame, and the last line still brings the widget to full size.
Sequence CommonEndScreenController::scaleIn(Ref<SceneObject> widget) {
  for (float elapsed = 0; elapsed < scaleTime && !hurried; elapsed += frameTime()) {
    widget->setScale(eased(Ease::outQuad, elapsed / scaleTime));
    co_await nextFrame;
  }
  widget->setScale(1);
}

Sequence CommonEndScreenController::reveal(Ref<SceneObject> widget) {
  co_await scaleIn(widget);
  co_await pause(timer);
}

Sequence CommonEndScreenController::pause(float duration) {
  for (float elapsed = 0; elapsed < duration && !hurried; elapsed += frameTime()) co_await nextFrame;
}

// With 500 coins and a totalTimer of 2, half a second gives a share of 0.25 and shows 125.
// Rounding up means a fractional value ends on the next whole number, 82.4 as 83. Zero and
// negative values stay at "0".
Sequence CommonEndScreenController::countUp(Ref<Label> label, std::string prefix, float value) {
  label->text = prefix + "0";
  for (float share = 0; value > 0 && share < 1;) {
    share = std::min(share + stepTime() / totalTimer, 1.0f);
    label->text = prefix + text(truncated(std::ceil(value * share)));
    co_await nextFrame;
  }
}

void CommonEndScreenController::arrangeColumns(bool on) {
  reportScreenContent->setEnabled(on);
  horizontalLayoutGroup->setEnabled(on);
}
