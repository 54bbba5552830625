/*
 * Runs the open week from the engine choice to the start of its trip, and closes it once it is
 * complete. Opening the page and tapping START both lead to StartTripNow(): without a chosen
 * engine it opens the choice, with one it starts the trip. The strip of day cards is a separate
 * path, in which CardGeneration() deals the cards, SelectionCard() marks the played day and
 * TodaySelection() reveals today's. Both paths work on the shared list week() and on
 * playerCurrentDays, which remembers the day last started. A complete week ends in
 * WeekGeneration(), which empties the list and shows the chapters.
 */
#include "career/calendar/ChapterScreenController.h"

#include "career/CareerScreenController.h"
#include "career/calendar/EngineSelectionForCareer.h"
#include "career/calendar/TripCards.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "content/CareerInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "platform/interface/Input.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

using stage::day;
using stage::trip;

using namespace career;
using namespace screens;

DESCRIPTION(ChapterScreenController, ScreenType, container, background, gradients, currentWeek, completedPercenage,
            engineSelectionForCareer, serviceToggle, startTrip, Continue, claimBonus, watchAd, skipAds, sampleCardItems,
            cardsParent, playedCardParent, weekScrollBar, CardGeneration)

namespace {

using Week = CommonGenerationBasedOnWeek;

constexpr int nextWeekIcon = 5;

PlayerData& player() { return *MainController::playerdata; }
Ref<CanvasGroup> groupOf(const Ref<Button>& button) { return button->object().find<CanvasGroup>(); }
void showPage(CareerSubScreen page) { CareerScreenController::careerScreenController->ShowSubScreen(page); }
// The loading screen covers the page from the tap on START. After a failed download the page is free again.
bool isDeparting() { return DynamicLoad::instance->container->isActive(); }
// The state between the end of a trip and showCompletion(), which sets the second flag.
bool awaitsCompletion(const Day& day) { return day && day->isPlayedAlready && !day->isCompletionUiAlready; }

}  // namespace

// Opening and leaving -------------------------------------------------------------------------------------------------

void ChapterScreenController::onOpen() {
  // An unfinished week that can be shown returns from inside the block. Only a complete week or an
  // error gets as far as WeekGeneration() below, so a week that fails to show leads back to the
  // chapters instead of a half-filled page.
  try {
    MainController::careerInfo->ChapterSelection(true);
    if (!Week::IsCompletedAllCareer()) return showWeek();
    // Has to come before WeekGeneration(), which clears the days.
    if (!week().empty()) MainController::careerInfo->DaysCalculation();
  } catch (const Error& error) {
    logError(std::string("The career's week is dropped: ") + error.what());
  }
  WeekGeneration();
}

void ChapterScreenController::showWeek() {
  const CareerWeekClassData& chapter = *chapterOfTheWeek();
  background->texture = MainController::careerInfo->GetCareerThumbnail(static_cast<int>(chapter.chapterName));
  for (const Ref<Image>& gradient : gradients) gradient->color = chapter.mainColor;
  // A choice left from an earlier visit would make GetCurrentPlayableCities() below start the trip
  // at once instead of opening the engine choice.
  engineSelectionForCareer->dropChoice();
  CurrentWeek_Update();
  container->setActive(true);
  for (const Ref<Button>& button : actionButtons()) onTap(button, this, [this] { StartTrip(); });
  onTap(skipAds, this, [this] { SkipLevels(); });
  GetCurrentPlayableCities();
}

void ChapterScreenController::CurrentWeek_Update() {
  // Underscores in the title become spaces, so "Long_Trip" is shown as "LONG TRIP".
  const std::string title = replaced(upperCase(translated(chapterOfTheWeek()->titlename)), "_", " ");
  currentWeek->text = formatText(translated("<b>WEEK {0}</b> : <b>{1}</b>"), {text(Week::WeekDays()), title});
  completedPercenage->text = formatText(translated("<b>{0}%</b> COMPLETED"), {text(Week::PercentDriven())});
}

void ChapterScreenController::onBackButtonPressed() {
  if (!overlay().IsBackAvailable()) return overlay().BackCalled();
  // Back is ignored while cards are dealt, today's card is revealed or a trip loads. The sequences
  // set their handles to null when they finish, or the page could not be left this way.
  if (cardSwapping || todaySelection || isDeparting()) return;
  closeWeek();
  menu().ShowScreen(ScreenNames::MainMenu);
  // Comes after closeWeek(), so that the week is saved without the engine that was set for today.
  saveWeek();
}

void ChapterScreenController::onNextButtonPressed() {
  closeWeek();
  showPage(CareerSubScreen::levelSelection);
}

// Keys only count in developer mode.
void ChapterScreenController::onFrame() {
  if (container->isActive() && keyWentDown(Key('l'))) onNextButtonPressed();
}

void ChapterScreenController::closeWeek() {
  RemoveButton();
  container->setActive(false);
  engineSelectionForCareer->dropChoice();
  // An empty week has no today, hence the check.
  if (const Day day = today()) day->engineId = TrainEngine::None;
}

// Lays out no new week: it takes the page down, empties the list and leaves the choice of the next
// chapter to the chapters page.
void ChapterScreenController::WeekGeneration() {
  closeWeek();
  playSound(soundType::WeekCompleted);
  week().clear();
  showPage(CareerSubScreen::chapterSelection);
}

// Today's trip --------------------------------------------------------------------------------------------------------

void ChapterScreenController::StartTrip() {
  if (!isDeparting()) GetCurrentPlayableCities();
}

void ChapterScreenController::GetCurrentPlayableCities() {
  const Day day = today();
  // A played day, a reward day and a halt day have no trip to start, so for them a tap or the
  // opening of the page ends here.
  if (!day || day->isPlayedAlready || day->levelType != LevelType::NormalDay) return;
  // SelectionCard() later reads this to find the day that was just played, by which time today()
  // may have moved on.
  player().playerCurrentDays = static_cast<DaysEnum>(Week::LevelCareerGeneration());
  StartTripNow(Week::LevelCareerGeneration());
}

// A negative index stands for today's trip. The method is passed twice for one trip: first to open
// the engine choice, then, with an engine chosen, to start.
void ChapterScreenController::StartTripNow(int selectionIndex) {
  Game::gamemode = GameMode::career_mode;
  const int index = selectionIndex < 0 ? Week::LevelCareerGeneration() : selectionIndex;
  const Day day = week()[index];
  EngineSelectionForCareer& choice = *engineSelectionForCareer;
  if (choice.trainEngineSelection == TrainEngine::None) {
    // The action buttons stay hidden until an engine is selected, when SelectedEngine() calls
    // StartButtonStatus().
    ResetAllItem();
    choice.isInit = false;
    return choice.EngineSelectionEnabled(day, index);
  }
  // Writes the engine into today's record, from which ClearAllFault() reads the train to service,
  // so it must come first.
  choice.StartTripAddedEngine();
  // Such a day keeps its engine but is neither serviced nor started here.
  if (day->isAdsAvailable) return;
  choice.ClearAllFault();
  trip().StartTrip(day);
}

// Needs a week that is not empty. All buttons are hidden first, so that only the one for the kind
// of day is active afterwards.
void ChapterScreenController::StartButtonStatus() {
  ResetAllItem();
  const LevelType kind = today()->levelType;
  const Ref<Button> button = kind == LevelType::NormalDay ? startTrip
                             : kind == LevelType::HaltDay ? Continue
                                                          : claimBonus;
  button->object().setActive(true);
  fade(groupOf(button), 1, 0.5f);
}

void ChapterScreenController::ResetAllItem() {
  for (const Ref<Button>& button : actionButtons()) button->object().setActive(false);
  ResetCardDetails();
}

void ChapterScreenController::ResetCardDetails() {
  for (const Ref<Button>& button : actionButtons()) fade(groupOf(button), 0, 0.1f);
}

void ChapterScreenController::SkipLevels() {
  trip()._gameDataForCareerWeekDays = today();
  today()->engineId = TrainEngine::None;
  // The next day has to open its own engine choice rather than inherit the engine of the skipped
  // one.
  engineSelectionForCareer->dropChoice();
  ChangingToday(true);
}

// With true the day has just been finished, so the days are counted and the strip plays its
// completion. SelectionCard() itself passes false, which only saves the player's record and does
// not start that sequence again.
void ChapterScreenController::ChangingToday(bool isPlayed) {
  const int day = static_cast<int>(player().playerCurrentDays);
  // Stops at the last day: in a week of seven, 5 becomes 6 and 6 stays 6.
  if (day < week().count() - 1) player().playerCurrentDays = static_cast<DaysEnum>(day + 1);
  if (isPlayed) {
    MainController::careerInfo->DaysCalculation();
    start(SelectionCard());
  } else {
    player().SerializedPlayerData();
  }
  if (Week::IsCompletedAllCareer()) WeekGeneration();
  startTrip->interactable = true;
}

// Also true for an empty week.
bool ChapterScreenController::IsCompletionCard() { return std::ranges::none_of(week(), awaitsCompletion); }

bool ChapterScreenController::IsAutoPlayable(int currentLevelSelection) {
  return week()[currentLevelSelection]->levelType != LevelType::NormalDay;
}

void ChapterScreenController::NewCareerGeneration() {
  if (Week::IsCompletedAllCareer()) week().clear();
}

// The strip -----------------------------------------------------------------------------------------------------------

void ChapterScreenController::CardGeneration() {
  RemoveButton();
  CurrentWeek_Update();
  const SampleCardItems& samples = *sampleCardItems;
  // The order must follow LevelType, whose value is the index: NormalDay 0, RewardDay 1, HaltDay
  // 2.
  const List<Ref<LevelCardDetails>> byLevelType{samples.tripAssignCardDetails, samples.specialCardDetails,
                                                samples.haltCardDetails};
  for (int i = 0; i < week().count(); ++i) {
    const Day day = week()[i];
    const Ref<SceneObject> parent = day->isCompletionUiAlready ? playedCardParent : cardsParent;
    // One card is added for each day in the order of the week, so a day's index is also its card's
    // index. Cards of the next week may only be appended behind these.
    tripAssignCardDetails.add(copyOf(byLevelType[static_cast<int>(day->levelType)], parent));
    tripAssignCardDetails.back()->FeedLevelDatas(day, i);
  }
  cardSwapping = start(CardSwapping());
}

void ChapterScreenController::RemoveButton() {
  // The sequences use the cards, so they are stopped before the cards are destroyed. A stopped
  // sequence does not reach the line that clears its handle, so both are cleared here.
  stopSequences();
  cardSwapping = nullptr;
  todaySelection = nullptr;
  destroyCards(tripAssignCardDetails);
  // Must become null too, or EndOfDays() would not make a new card for the next strip.
  if (endofCards) std::exchange(endofCards, nullptr)->object().destroy();
}

// Each card runs its own animation and this sequence does not wait for it; it only spaces the
// starts by 0.2 seconds, so the seventh card starts after about 1.2 seconds.
Sequence ChapterScreenController::CardSwapping() {
  for (int i = 0; i < tripAssignCardDetails.count(); ++i) {
    const Ref<LevelCardDetails> card = tripAssignCardDetails[i];
    card->start(card->StartAnimation(&card->object()));
    co_await seconds(0.2f);
  }
  UnSeduledCard();
  start(SelectionCard());
  cardSwapping = nullptr;
}

void ChapterScreenController::UnSeduledCard() {
  for (int i = 0; i < week().count(); ++i)
    if (week()[i]->isPlayedAlready && week()[i]->isCompletionUiAlready) UnSeduledDay(i);
}

void ChapterScreenController::UnSeduledDay(int i) {
  EndOfDays();
  const Ref<LevelCardDetails> card = copyOf(sampleCardItems->tripAssignCardDetails, cardsParent);
  tripAssignCardDetails.add(card);
  card->FeedLevelDatas(nullptr, -1);
  card->overLayForCareer->object().find<Image>()->texture = card->specialCardIcon[nextWeekIcon];
  card->Bg->setEnabled(false);
  // Counts on from the last day of this week: if that is 6, weekday 2 is given 9.
  card->CardBasicDetails(i + week().back()->days + 1, i);
  card->start(card->StartAnimation(&card->object()));
}

void ChapterScreenController::EndOfDays() {
  // UnSeduledDay() calls this for each day it appends, but the strip has only one end card.
  if (endofCards) return;
  endofCards = copyOf(sampleCardItems->endofWeek, cardsParent);
  endofCards->expressName->text = formatText(translated("END OF WEEK {0}"), {text(Week::WeekDays())});
}

void ChapterScreenController::ShirtCardPlaced(int days) {
  weekScrollBar->setValue(0);
  tripAssignCardDetails[days]->object().setParent(playedCardParent, Keep::local);
  tripAssignCardDetails[days]->object().setScale(1);
  // The cards beyond the week's own are those already appended for the next week. With 7 days and
  // 9 cards there are 2, so day 2 (2 < 3) still gets its card, while day 1 does not get a second
  // one.
  if (tripAssignCardDetails.count() - week().count() < days + 1) UnSeduledDay(days);
}

Sequence ChapterScreenController::SelectionCard() {
  co_await nextFrame;
  // ChangingToday() starts this sequence even when no strip is shown.
  if (tripAssignCardDetails.empty()) co_return;
  const int todaysTrip = Week::LevelCareerGeneration(), played = static_cast<int>(player().playerCurrentDays);
  if (awaitsCompletion(week()[played])) {
    co_await showCompletion(played);
    ShirtCardPlaced(played);
    if (Week::IsCompletedAllCareer()) {
      co_await nextFrame;
      co_return WeekGeneration();
    }
    ChangingToday(false);
  }
  if (Week::IsCompletedAllCareer()) co_return;
  CurrentWeek_Update();
  todaySelection = start(TodaySelection(todaysTrip));
}

Sequence ChapterScreenController::showCompletion(int day) {
  constexpr float scrolledTo = 0.47f, scrollRate = 1.5f, dissolveRate = 3;  // the rates are per second
  const Ref<LevelCardDetails> card = tripAssignCardDetails[day];
  card->completion->setActive(true);
  playSound(soundType::levelComplete);
  co_await scaleTo(card->completion, 1, 0.25f);
  // From 0 the scroll takes about 0.31 seconds. A bar already past 0.47 skips the loop and is set
  // straight to it below, which also corrects the last step.
  for (float value = weekScrollBar->value(); value <= scrolledTo; value += frameTime() * scrollRate) {
    weekScrollBar->setValue(value);
    co_await nextFrame;
  }
  weekScrollBar->setValue(scrolledTo);
  while (card->overLayForCareer->factor > 0) {
    card->overLayForCareer->factor -= frameTime() * dissolveRate;
    co_await nextFrame;
  }
  // Set only after the animation, so if the strip is taken down midway, a new one plays the
  // completion again.
  week()[day]->isCompletionUiAlready = true;
  saveWeek();
  co_await nextFrame;
}

Sequence ChapterScreenController::TodaySelection(int index) {
  constexpr float dissolveRate = 1.5f;  // per second
  co_await nextFrame;
  if (index < tripAssignCardDetails.count()) {
    const Ref<LevelCardDetails> card = tripAssignCardDetails[index];
    card->mentionDays->object().setActive(true);
    card->cardBlocker->setActive(false);
    card->overLayForCareer->object().setActive(true);
    scaleTo(&card->object(), 1.08f, 0.1f);
    if (card->coachIcon) scaleTo(&card->coachIcon->object(), 1, 0.1f);
    // Without an express for the number the overlay keeps its colour.
    if (const Ref<ExpressData> express = MainController::expressInfo->GetExpressColor(week()[index]->expressNumber))
      card->overLayForCareer->color = express->expressTypeData->expressColor;
    playSound(soundType::levelUnlock);
    // From 0 the reveal takes about 0.67 seconds; the action button comes only after it.
    while (card->overLayForCareer->factor < 1) {
      card->overLayForCareer->factor += frameTime() * dissolveRate;
      co_await nextFrame;
    }
    fade(groupOf(skipAds), today()->isAdsAvailable ? 1.0f : 0.0f, 0.1f);
    StartButtonStatus();
  }
  // Also reached when the index has no card, so that the back button works again.
  todaySelection = nullptr;
}
