#include "career/seasons/SeasonChapterScreenController.h"

#include "career/GameDataForCareerWeekDays.h"
#include "career/seasons/SeasonInGameAds.h"
#include "career/seasons/Seasons.h"
#include "events/EventSystemManager.h"
#include "events/help/onboarding/HelpControllerForMenu.h"
#include "platform/interface/Input.h"
#include "platform/interface/Tweens.h"
#include "platform/services/Preferences.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"

using namespace screens;
using namespace seasons;

DESCRIPTION(SeasonChapterScreenController, ScreenType, cameraObj, container, careerSeasonCards, seasonCardLevelDetails,
            buildRasterizedPath, buildRasterizedPathMain, seasonBackground, characterImage, seasonImage, seasonName,
            rectTransform, hand, drawIndex)

namespace {

constexpr State_Chapter_Level locked = State_Chapter_Level::locked, finished = State_Chapter_Level::finished;
constexpr Color greyDot{0.5f, 0.5f, 0.5f, 1}, whiteDot{1, 1, 1, 1}, greenDot{0.18f, 0.64f, 0.42f, 1};
constexpr float fullScroll = 2896;  // from the first level to behind the last
constexpr int smallHand = 3;        // a preset of the hand's
constexpr const char* promptKey = "promtshowing";

const List<Ref<SeasonChapterLevel>>& levels() { return all()[progress().chapterSelection]->seasonChapterLevels; }
bool isAvailable(int level) { return levels()[level]->availableState == AvailableState::available; }

State_Chapter_Level stateOf(int level) {
  const auto& saved = progress().careerSeasonChapters[progress().chapterSelection].seasonLevel;
  return level < saved.count() ? saved[level]->state_Chapter_Level : locked;
}

// The level of this season that the last trip has lost, or left before it was won; -1 if there is none.
int lostLevel() { return stage::trip().isLevelWon ? -1 : levels().indexOf(stage::trip().seasonChapterLevel); }

bool hasStory(int level) {
  const EventEnum event = levels()[level]->playingData._gameDataForCareerWeekDays->_chapterEventType;
  const List_Of_Event* story = MainController::_eventSystemManager->GetListEventBaseClass(event);
  return story && story->subLevelCount > 0;
}

}  // namespace

// Opening and closing -------------------------------------------------------------------------------------------------

void SeasonChapterScreenController::onCreated() { showScene(false); }

void SeasonChapterScreenController::showScene(bool shown) {
  cameraObj->setActive(shown);
  container->setActive(shown);
}

void SeasonChapterScreenController::onOpen() {
  SeasonCareerData& saved = progress();
  const int lost = lostLevel();
  saved.levelSelection = lost >= 0 ? lost : saved.GetPlayableIndex();
  saved.dummychapterSelection = saved.chapterSelection;
  const SeasonDetails& season = details(saved.chapterSelection);
  showPicture(characterImage, season.heroPose.empty() ? nullptr : rng().pick(season.heroPose));
  showPicture(seasonImage, season.titleCard);
  seasonName->text = translated(season.seasonName);

  overlay().showHomeButton(false);
  menu().TopBarSwitchItems();
  BackgroundManager::_backgroundManager->BackgroundOn_Off(false);
  showScene(true);
  fillCards();
  layLine();
  scrollToSelected();
  CardSelection();
  const int shown = saved.levelSelection < levels().count() ? saved.levelSelection : 0;
  DisplayLevelDetails(levels()[shown], shown);
  guideBeginner(shown);
  ShowInGameAds();
}

// A hand at the very first level, and then at the button that starts it.
void SeasonChapterScreenController::guideBeginner(int level) {
  const bool isBeginner = progress().chapterSelection == 0 && MainController::seasonInfo->RemainingLevels(0) == 0;
  hand->HelpBasedOnFirstLevel(isBeginner, &careerSeasonCards[level]->object(), smallHand, level,
                              State_Chapter_Level::playable);
  if (!isBeginner) return;
  careerSeasonCards[level]->levelBtn->clicked.add(this, [this] {
    hand->HelpBasedOnFirstLevel(true, &seasonCardLevelDetails->startTripWithAds->mainButton->object(), smallHand, -1,
                                State_Chapter_Level::playable);
  });
}

void SeasonChapterScreenController::fillCards() {
  for (int i = 0; i < careerSeasonCards.count(); ++i) {
    CareerSeasonCard& card = *careerSeasonCards[i];
    const bool isShown = i < levels().count() && isAvailable(i);
    card.object().setActive(isShown);
    scaleTo(&card.object(), isShown ? 1 : 0, 0.25f);
    card.dotIcon->object().parent()->setScale(isShown ? 1 : 0);
    if (i >= levels().count()) continue;
    const Ref<SeasonChapterLevel> level = levels()[i];
    onTap(card.levelBtn, this, [this, level, i] { DisplayLevelDetails(level, i); });
    card.SeasonLevelCardDetailsDisplay(level);
  }
}

void SeasonChapterScreenController::layLine() {
  const bool isShort = progress().chapterSelection <= 1;
  rectTransform->setWidth(isShort ? 3500 : 6000);
  buildRasterizedPathMain->end = isShort ? 0.175f : 0.365f;
  buildRasterizedPath->start = 0;
  const int reached = LastCompletion();
  if (reached < careerSeasonCards.count())
    buildRasterizedPath->end = std::min(careerSeasonCards[reached]->toValue, buildRasterizedPathMain->end);
}

void SeasonChapterScreenController::scrollToSelected() {
  const float wanted =
      -fullScroll * static_cast<float>(progress().levelSelection) / static_cast<float>(levels().count());
  const float seen = rectTransform->object().parent()->find<Rectangle>()->width();
  rectTransform->setAnchoredX(std::max(wanted, std::min(seen - rectTransform->width(), 0.0f)));
}

void SeasonChapterScreenController::onClose() {
  showScene(false);
  BackgroundManager::_backgroundManager->BackgroundOn_Off(true);
}

void SeasonChapterScreenController::onBackButtonPressed() { menu().ShowScreen(ScreenNames::seansonChapterLobby); }

void SeasonChapterScreenController::onFrame() {
  if (keyWentDown(Key('q'))) buildRasterizedPath->end = drawIndex;
}

// Levels --------------------------------------------------------------------------------------------------------------

// Levels that are not offered do not interrupt the way.
int SeasonChapterScreenController::LastCompletion() const {
  int last = 0;
  for (int i = 0; i < levels().count(); ++i) {
    if (!isAvailable(i)) continue;
    if (stateOf(i) == locked) break;
    last = i;
  }
  return last;
}

void SeasonChapterScreenController::CardSelection() {
  for (int i = 0; i < levels().count(); ++i)
    careerSeasonCards[i]->setPlayable(isAvailable(i) && stateOf(i) != locked && hasStory(i));
}

void SeasonChapterScreenController::CardSelection(int currentIndex) {
  for (int i = 0; i < careerSeasonCards.count(); ++i) {
    CareerSeasonCard& card = *careerSeasonCards[i];
    const bool isReached = i < levels().count() && isAvailable(i) && stateOf(i) != locked;
    const bool isSelected = isReached && i == currentIndex;
    card.selectionObj->setActive(isSelected);
    scaleTo(&card.object(), i >= levels().count() || !isAvailable(i) ? 0 : isSelected ? 1.2f : 1, 0.15f);
    card.dotIcon->color = !isReached ? greyDot : stateOf(i) == finished ? greenDot : whiteDot;
  }
}

void SeasonChapterScreenController::DisplayLevelDetails(Ref<SeasonChapterLevel> level, int index) {
  progress().levelSelection = index;
  seasonCardLevelDetails->OnSelectedLevelDetails(level);
  CardSelection(index);
}

void SeasonChapterScreenController::ShowInGameAds() {
  SeasonCareerData& saved = progress();
  const int level = saved.levelSelection;
  const bool isDue = all().count() > 1 && details(1).isAvailable && saved.ChapterIsLocked(1) &&
                     saved.chapterSelection == 0 && (level == 3 || level == 5) &&
                     preferences::getInt(promptKey) != level;
  if (!isDue) {
    if (saved.ChapterIsLocked(1)) saved.inGameAdsShowed = false;
    return;
  }
  if (!saved.inGameAdsShowed) AlertWindow::_instance->seasonInGameAds->Initialize();
  saved.inGameAdsShowed = true;
  preferences::set(promptKey, level);
}
