/*
 * Ends a trip by setting its top speed against an online board. onOpen empties the board's shared
 * data, posts the score and starts revealAll, which shows outcome and pay, waits for the board to
 * load, and then shows the figures and the ranked rows. The wait also ends when the device is
 * offline, so the later steps must cope with an empty board and no entry for the player. The next
 * button and the back key work only after the whole reveal.
 */
#include "freedrive/endscreens/LeaderBoardEndScreenController.h"

#include "core/Settings.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/utilities/Panels.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "platform/interface/Input.h"
#include "platform/motion/Tween.h"
#include "platform/services/Links.h"
#include "platform/text/Unicode.h"
#include "services/ServiceComponents.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "ui/ScreenTools.h"

using namespace stage;

using namespace screens;

DESCRIPTION(LeaderBoardSampleCard, Component, playerName, scoreValue, ranking)
DESCRIPTION(LeaderBoardEndScreenController, EndScreenController, endScreenObj, loader, missionStatusObj,
            missionStatusDisplay, missionStatus, missionStatusColor, missionStatusText, missionStatusReason,
            inGameMoney, inGameGems, yourRanking, topSpeed, onlineTopSpeed, inGameMoneyValue, inGameGemsValue,
            rankingPosition, topSpeedEndScreen, onlineTopSpeedEndScreen, stopDetails, gridParent, titlePosition,
            _sampleCardEndScreen, interNetPrompt, helpCanvas, shareObj, fb, instagram, close)

namespace {

constexpr float growTime = 0.2f;
// The board stores whole numbers, so speeds are posted in hundredths: 87.5 km/h becomes 8750, and
// speedOf divides it back.
constexpr double scorePerKmh = 100;
constexpr int tripsPerReview = 5;

GameService& boards() { return *MainController::gameService; }
double speedOf(const LeaderBoardDetails& row) { return static_cast<double>(row.leaderBoardScore.value) / scorePerKmh; }
std::string speedText(double kmh) { return driver().speedText(kmh, 2); }

// The counter goes up after every trip, but a review is requested only when it stands at a
// multiple of five and the trip was a career success. A failure at such a count uses up the turn,
// and the next chance comes five trips later.
void askForReviewNowAndThen(bool isSucess) {
  constexpr const char* key = "LeaderBoardReview";
  const int trips = preferences::getInt(key);
  if (isSucess && inCareer() && trips % tripsPerReview == 0)
    MainController::_inGameReviewManager->RequestReviewCalling();
  preferences::set(key, trips + 1);
}

}  // namespace

SmileyMenuController& LeaderBoardEndScreenController::report() const {
  return *object().findAbove<SmileyMenuController>();
}

void LeaderBoardEndScreenController::Init() {
  // An earlier reveal may still be waiting for the board; it must not go on showing widgets after
  // this reset.
  stopSequences();
  isFinished = false;
  panels::show(_canvasGroup, false, 0.1f);
  for (const Ref<SceneObject>& hidden : {endScreenObj, shareObj, loader}) hidden->setActive(false);
  for (const Ref<SceneObject>& group :
       {missionStatusObj, inGameMoney, inGameGems, yourRanking, topSpeed, onlineTopSpeed, stopDetails})
    group->setScale(0);
  for (const Ref<Label>& value : {rankingPosition, topSpeedEndScreen, onlineTopSpeedEndScreen}) {
    value->object().setScale(0);
    value->text = "--";
  }
  report().reportMenuNextButton->object().setScale(0);
  CanvasGroupStatus(interNetPrompt, 0);
  show(helpCanvas, false);
  bindCommunityLinks();
}

// Without a page to lead to, the prompt has nothing to show.
void LeaderBoardEndScreenController::bindCommunityLinks() {
  for (const auto& link : {std::pair{fb, settings().facebookPage}, {instagram, settings().instagramPage}}) {
    link.first->object().setActive(isRealAddress(link.second));
    // The address is copied into the handler, since `link` is gone by the time the button is
    // tapped.
    onTap(link.first, this, [address = link.second] { openLink(address); });
  }
  // Comes after the loop because it reads the states set there: the panel around the close button
  // stays if at least one link is shown.
  close->object().parent()->setActive(fb->object().isActive() || instagram->object().isActive());
  onTap(close, this, [this] { show(helpCanvas, false); });
}

void LeaderBoardEndScreenController::onOpen(bool isSucess) {
  panels::show(_canvasGroup, true, 0.1f);
  hub().AllUiStatus(false);  // the levers would show through
  titlePosition->text = translated("TOP SPEED");
  // The old rows and the loaded flag are cleared before posting. Otherwise revealAll's wait could
  // end at once on the flag of an earlier trip and show its rows.
  boards().playersDatas.clear();
  boards().isLeaderBoardLoaded = false;
  const auto score = static_cast<std::int64_t>(isSucess ? trip().topSpeed * scorePerKmh : 0);
  boards().PositingUserLeaderBoardScore(score, GameService::topSpeedBoard(), isSucess);
  start(revealAll(isSucess));
}

void LeaderBoardEndScreenController::onFrame() {
  // The order of the tests matters: until the reveal is finished the back press is not taken, and
  // it cannot shorten the reveal.
  if (isFinished && takeBackPress()) report().reportMenuNextButton->click();
}

// The reveal ----------------------------------------------------------------------------------------------------------

Sequence LeaderBoardEndScreenController::revealAll(bool isSucess) {
  DestoryStationCard();
  co_await nextFrame;
  endScreenObj->setActive(true);
  missionStatusDisplay->texture = missionStatus[isSucess ? 0 : 1];
  missionStatusDisplay->color = missionStatusColor[isSucess ? 0 : 1];
  missionStatusText->text = isSucess ? translated("TRIP COMPLETED") : translated("TRIP FAILED");
  missionStatusReason->text = outcomeText(isSucess);
  co_await reveal(missionStatusObj);
  co_await showPay(isSucess);

  loader->setActive(true);
  // Being offline ends the wait too, or the loader would stay for as long as no board arrives.
  co_await until([] { return boards().isLeaderBoardLoaded || !device::online(); });
  loader->setActive(false);
  // Kept behind the wait, since it reads the player's own entry from the same service.
  co_await showFigures(isSucess);
  co_await showBoard();
  askForReviewNowAndThen(isSucess);

  report().reportMenuNextButton->object().setActive(true);
  report().offerToShare();
  co_await scaleTo(&report().reportMenuNextButton->object(), 1, 0.3f);
  isFinished = true;
}

Sequence LeaderBoardEndScreenController::showPay(bool isSucess) {
  // The day is held for the whole sequence, because it is read again after each awaited frame.
  const Shared<GameDataForCareerWeekDays> day = stage::day();
  scaleTo(inGameMoney, 1, growTime);
  if (isSucess && day->inGameGems != 0) {
    inGameGemsValue->text = "0" + text(day->inGameGems);
    scaleTo(inGameGems, 1, growTime);
  }
  inGameMoneyValue->text = "₹0";
  // A failed trip skips the loop and stays at "₹0". Otherwise the coins grow with the share of
  // time passed, 500 coins at a share of 0.25 showing ₹125, and the cap at 1 makes the last step
  // land on the full amount.
  for (float share = 0; isSucess && share < 1;) {
    share = std::min(share + frameTime() / totalTimer, 1.0f);
    inGameMoneyValue->text = "₹" + text(truncated(std::ceil(static_cast<float>(day->inGameMoney) * share)));
    co_await nextFrame;
  }
  co_await seconds(timer);
}

// A failed trip's speed is not posted, so it is no best.
Sequence LeaderBoardEndScreenController::showFigures(bool isSucess) {
  const std::optional<LeaderBoardDetails> own = boards().playerDataOnly;
  const double counted = isSucess ? trip().topSpeed : 0;
  rankingPosition->text = own ? text(std::abs(own->leaderBoardScore.rank)) : "--";
  topSpeedEndScreen->text = speedText(trip().topSpeed);
  // The larger of the board's entry and this trip is shown, so a new best appears even if the
  // entry is older: an entry of 8000 is 80 km/h, and a successful trip at 87.5 shows 87.5. Without
  // an entry there are only dashes.
  onlineTopSpeedEndScreen->text = own ? speedText(std::max(speedOf(*own), counted)) : "---";
  const List<Ref<SceneObject>> inOrder{yourRanking,    &rankingPosition->object(),
                                       topSpeed,       &topSpeedEndScreen->object(),
                                       onlineTopSpeed, &onlineTopSpeedEndScreen->object()};
  for (const Ref<SceneObject>& widget : inOrder) co_await reveal(widget);
}

Sequence LeaderBoardEndScreenController::showBoard() {
  co_await reveal(stopDetails);
  InterNetPromptEnable();
  // Sorting has to come before the rows are added, because a row's rank is simply its place in the
  // list, the number of rows so far plus one.
  RearrangeOrder(false);
  for (const LeaderBoardDetails& row : boards().playersDatas)
    addRow(text(endScreenCardList.count() + 1), upperCase(row.leaderBoardScore.player),
           fixed(speedOf(row) * driver().speed_unitRange, 2));
  // The placeholder goes into the same list as real rows, so DestoryStationCard removes it too.
  if (endScreenCardList.empty()) addRow("--", translated("No Data Available."), "--");
  co_await seconds(timer);
}

void LeaderBoardEndScreenController::addRow(const std::string& ranking, const std::string& player,
                                            const std::string& score) {
  const Ref<LeaderBoardSampleCard> row = _sampleCardEndScreen->object().copy(gridParent)->find<LeaderBoardSampleCard>();
  row->ranking->text = ranking;
  row->playerName->text = player;
  row->scoreValue->text = score;
  // The row starts at scale 0 and its growth is not awaited, so showBoard adds the rows without a
  // pause and they grow together.
  row->object().setScale(0);
  scaleTo(&row->object(), 1, 0.3f);
  endScreenCardList.add(row);
}

Sequence LeaderBoardEndScreenController::reveal(Ref<SceneObject> widget) {
  co_await scaleTo(widget, 1, growTime);
  co_await seconds(timer);
}

void LeaderBoardEndScreenController::InterNetPromptEnable() {
  if (!device::online()) CanvasGroupStatus(interNetPrompt, 1);
}

// Negating the speed turns the ascending sort into a descending one: 120 and 90 become -120 and
// -90, so 120 comes first. The sort is stable, so players with equal speeds keep the order in
// which they came.
void LeaderBoardEndScreenController::RearrangeOrder(bool lowestValue) {
  std::ranges::stable_sort(boards().playersDatas, {},
                           [=](const LeaderBoardDetails& row) { return lowestValue ? speedOf(row) : -speedOf(row); });
}

void LeaderBoardEndScreenController::DestoryStationCard() {
  // The list is emptied as the loop takes it over, so it never holds a row that has been
  // destroyed, and numbering starts at 1 again.
  for (const Ref<LeaderBoardSampleCard>& row : std::exchange(endScreenCardList, {})) row->object().destroy();
}
