/*
 * Runs the page on which the player browses the chapters, filters them and enters one. Every
 * listed chapter has a small and a large card at the same position of two parallel lists, and
 * careerWeekClassDatas holds the chapters that pass the current filter, in the order of the
 * carousel's pages. A tap on a small card swaps the list for the carousel, and the button on a
 * large card leads through the checks and the payment to StartWeek. The swaps run as sequences
 * whose handles also serve as flags, so a handle must be emptied when its sequence ends or is
 * stopped.
 */
#include "career/chapters/ChapterWeekScreenController.h"

#include "career/CareerScreenController.h"
#include "career/calendar/TripCards.h"
#include "career/chapters/ChapterCards.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "content/CareerInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/interface/Effects.h"
#include "services/advertising/AdScript.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"

using stage::day;
using stage::plan;
using stage::trip;

using namespace screens;

DESCRIPTION(ChapterWeekScreenController, ScreenType, container, smallContainer, largeContainer, nonContainer,
            smallCardContainerObj, largeContainerObj, scrollRect, currentWeekCount, sampleCardItems, categoryDropDown,
            dropdownArrow, recommended, competutive, challenge, allTabs, tabLabels, tabHighlight, LevelSelection,
            OnButtonClicked)

namespace {

constexpr Color onHighlight{30 / 255.0f, 30 / 255.0f, 30 / 255.0f, 1}, white{1, 1, 1, 1};
constexpr double hoursBetweenGemChallenges = 4;

const List<Ref<CareerWeekClassData>>& catalogue() { return MainController::careerInfo->weekClassDatas; }
// The preference is saved under the name of the chapter's kind, so renaming that value would make
// a started chapter count as new.
std::string startedKey(const CareerWeekClassData& chapter) { return "chapter" + nameOf(chapter.chapterName); }

void loadAdvertisement() {
  if (MainController::adObject) MainController::adObject->LoadRewardsAds(RewardGiven::None);
}

void tellAboutNetwork(Component* owner) {
  AlertWindow& dialog = *AlertWindow::_instance;
  // The dialogue opens when a chapter needs the network and the player isn't both online and
  // signed in. If the device is online, then it is the sign-in that is missing.
  if (device::online()) {
    dialog.SetDetails(translated("SIGN-IN REQUIRED"),
                      translated("This chapter requires googleplay service sign-in.Go to setting to enable sign-in"),
                      nullptr, translated("SIGN-IN"), translated("CANCEL"), true);
    onTap(dialog.confirm->mainButton, owner,
          [] { MainController::platformServicesManager->InitPlatformServices(true); });
  } else {
    dialog.SetDetails(translated("NO INTERNET CONNECTION"), translated("Check your network settings and try again"),
                      nullptr, translated("OKAY"), "", true);
    onTap(dialog.confirm->mainButton, owner, [] { AlertWindow::_instance->CloseDialogueBox(true); });
  }
}

// The scene finds the chapter, and through it the package, by the kind in the trip's record.
void openOwnGame(const CareerWeekClassData& chapter, const Ref<AssetBundleClass>& package) {
  MainController::assetInstaller->assetList.clear();
  // The record is made new and gets nothing but the chapter's kind, because no week is generated
  // for such a game.
  career::Day day = career::Day::make();
  day->_chapterName = chapter.chapterName;
  trip()._gameDataForCareerWeekDays = day;
  Game::gamemode = GameMode::career_mode;  // afterwards the menu opens on the career
  constexpr float daylightHour = 10;       // the last trip's hour might switch the shadows off
  plan().timer = daylightHour;
  MainController::assetInstaller->IsAddedAsset(package);
  MainController::soundManager->StopSound(soundType::money);
  MainController::soundManager->StopSound(soundType::moneyEnd);
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::SHUNTING_YARD, false);
}

}  // namespace

// Opening and leaving -------------------------------------------------------------------------------------------------

void ChapterWeekScreenController::onOpen() {
  // Sequences from an earlier visit would go on flipping cards that are fed again or destroyed
  // below.
  stopCardSequences();
  if (MainController::adObject && MainController::adObject->kestrovaRewardAdStatus == KestrovaAdStatus::not_loaded)
    loadAdvertisement();
  DropDownItem();
  currentWeekCount->text = formatText(translated("WEEK <b>{0}</b>"), {text(CommonGenerationBasedOnWeek::WeekDays())});
  showDetails(false);
  for (auto [button, tab] : {std::pair{recommended, TabSelection::Recommended},
                             {competutive, TabSelection::computitive},
                             {challenge, TabSelection::challenge}})
    onTap(button, this, [this, tab = tab] {
      // A tap on the current tab changes nothing, and during a swap of cards the filter must stay
      // as it is. Another tab ends the run of the one before, which would otherwise go on adding
      // chapters to the new tab's list.
      if (tab == tabSelection || isBusy()) return;
      tabRoutine.stop();
      tabRoutine = start(RecommendedChapter(tab));
    });

  // Holds positions in the catalogue, which differ from the positions of the cards once a chapter
  // is left out. If the chapter at 2 is hidden, the cards 0, 1, 2 show the chapters 0, 1, 3.
  List<int> listed;
  for (int i = 0; i < catalogue().count(); ++i)
    if (SpecialContionCheck(i)) listed.add(i);
  // With the same number of chapters the cards are kept and only fed anew. Otherwise all go, and
  // feedPair makes them again.
  if (listed.count() != weekSmallSampleCards.count()) RemoveButton();
  for (int position = 0; position < listed.count(); ++position) feedPair(position, listed[position]);
  container->setActive(true);
  // Last, because it filters and flips the cards that were just fed, and fills the list of
  // chapters that the carousel relies on. The argument isn't used; the choice is read from the
  // drop-down.
  DropdownValueChanged(0);
}

// Besides answering, this shows or hides the challenge tab when it comes to the gem challenge. For
// any other chapter it only says yes.
bool ChapterWeekScreenController::SpecialContionCheck(int catalogueIndex) {
  if (catalogue()[catalogueIndex]->chapterName != CareerGenerationType::Gem_Challenge) return true;
  challenge->object().setActive(IsGemsAvailable());
  return IsGemsAvailable();
}

void ChapterWeekScreenController::feedPair(int position, int catalogueIndex) {
  // Positions must come in rising order without gaps: a pair is made only when the position is
  // exactly one past the end, and both lists grow together.
  if (position == weekSmallSampleCards.count()) {
    weekSmallSampleCards.add(copyOf(sampleCardItems->weekSmallSampleCard, smallContainer));
    WeekLargeSampleCard.add(copyOf(sampleCardItems->weekLargeSampleCard, largeContainer));
  }
  const Chapter chapter = catalogue()[catalogueIndex];
  WeekSmallSampleCard& small = *weekSmallSampleCards[position];
  small.cardIndex = catalogueIndex;
  small.correctParent = smallContainer;
  small.otherObj = nonContainer;
  small.FeedCardDetails(chapter);
  // The tap keeps the place in the catalogue, not the page in the carousel, since the page changes
  // with each filter. IndexReturn finds the page when the tap comes.
  onTap(small.wholeButton, this, [this, catalogueIndex] { WeekSelection(catalogueIndex); });

  ::WeekLargeSampleCard& large = *WeekLargeSampleCard[position];
  large.cardIndex = position;
  large.correctParent = largeContainer;
  large.otherObj = nonContainer;
  large.FeedCardDetails(chapter);
  // The requirements and the locked look are read from the chapter stored in the card, so both
  // steps must follow FeedCardDetails.
  FeedRequirementData(large);
  large.LevelStatus();
  large.selectedButton->interactable = IsAvailableToPlay(*chapter);
  // The neighbours of the selected card show their buttons too.
  onTap(large.selectedButton, this, [this, catalogueIndex] { LevelSelection(IndexReturn(catalogueIndex)); });
  onTap(large.closeButton, this, [this] { CloseCard(); });
}

// Made anew at every opening: the player may have been to the garage.
void ChapterWeekScreenController::FeedRequirementData(::WeekLargeSampleCard& card) const {
  destroyCards(card.requirementSampleCards);
  List<career::Train> trains;
  // A chapter without a generator requires nothing, and then the whole block of requirements is
  // hidden below.
  if (const Ref<CommonGenerationBasedOnWeek> generator = card.CareerWeekClassData->chapterTypeClass) {
    for (TrainEngine engine : generator->trainEngineBasedPerWeek) trains.add(career::trainOf(engine));
    for (TrainCoach coach : generator->trainCoachBasedPerWeek) trains.add(career::trainOf(coach));
  }
  for (const career::Train& train : trains) {
    card.requirementSampleCards.add(copyOf(career::isOwned(train) ? sampleCardItems->requirementSampleCardUnLocked
                                                                  : sampleCardItems->requirementSampleCardLocked,
                                           card.requirementCardParent));
    card.requirementSampleCards.back()->FeedRequirementDetails(train);
  }
  card.requirementObj->setActive(!trains.empty());
}

// Both lists are emptied together, because a card is found by its position in either of them.
void ChapterWeekScreenController::RemoveButton() {
  destroyCards(weekSmallSampleCards);
  destroyCards(WeekLargeSampleCard);
}

void ChapterWeekScreenController::onClose() {
  // While the overlay isn't ready to go back, closing does nothing and leaves the page as it is.
  if (!overlay().IsBackAvailable()) return;
  stopCardSequences();
  if (!isShown(largeContainerObj)) container->setActive(false);
}

// Goes back one level at a time: first the overlay, then the carousel, and only from the list to
// the main menu.
void ChapterWeekScreenController::onBackButtonPressed() {
  if (!overlay().IsBackAvailable()) return overlay().BackCalled();
  // CloseCard refuses while a handle of an opening or closing is still set, so the handles must be
  // emptied before it is called.
  stopCardSequences();
  if (isShown(largeContainerObj)) return CloseCard();
  onClose();
  tabRoutine.stop();
  career::week().clear();
  menu().ShowScreen(ScreenNames::MainMenu);
}

void ChapterWeekScreenController::stopCardSequences() {
  // Each handle is emptied as well as stopped. A stopped sequence never reaches the line where it
  // would empty its own handle, and later openings would wait for it or be refused for good.
  for (SequenceHandle* handle : {&cardAnim, &closeAnim, &cardSwapping}) std::exchange(*handle, nullptr).stop();
}

// Filters -------------------------------------------------------------------------------------------------------------

void ChapterWeekScreenController::DropDownItem() {
  List<Option> options;
  for (CategoryType category : allOf<CategoryType>())
    if (category != CategoryType::None && (category != CategoryType::Challenge || IsGemsAvailable()))
      options.add({translated(nameOf(category)), nullptr});
  // The listener is off while the options change, so the filter can't run in between. Removing it
  // first also keeps repeated calls from adding a second one.
  categoryDropDown->changed.removeAll();
  categoryDropDown->setOptions(options);
  categoryDropDown->changed.add(this, &ChapterWeekScreenController::DropdownValueChanged);
}

void ChapterWeekScreenController::DropdownValueChanged(int) {
  // A tab's run that is still going would add its remaining chapters to the list that is cleared
  // next, and they would be listed twice.
  tabRoutine.stop();
  SetTabHighlight(TabSelection::Categories);
  for (int position = 0; position < weekSmallSampleCards.count(); ++position) filterPair(position);
}

// Goes through the cards at one per frame, so they flip one after the other, while the drop-down
// filters all of them at once. Until it ends, WeekSelection takes no taps, because the list of
// chapters is still incomplete.
Sequence ChapterWeekScreenController::RecommendedChapter(TabSelection tab) {
  DropDownItem();
  SetTabHighlight(tab);
  for (int position = 0; position < weekSmallSampleCards.count(); ++position) {
    filterPair(position);
    co_await nextFrame;
  }
  // Started on its own and not awaited, so the tab's run is over and the cards can be tapped while
  // the gleam is still to come.
  start(suggestChapter());
}

// Makes the tab the current one, with no chapter listed yet.
void ChapterWeekScreenController::SetTabHighlight(TabSelection tab) {
  tabSelection = tab;
  // filterPair only appends, so every new filter has to start from an empty list.
  careerWeekClassDatas.clear();
  for (int i = 0; i < allTabs.count(); ++i) {
    // The tabs and their labels must be laid out in the order of TabSelection. The chosen tab
    // takes the second highlight colour, the others the first.
    const bool isChosen = i == static_cast<int>(tab);
    allTabs[i]->color = tabHighlight[isChosen];
    tabLabels[i]->color = isChosen ? onHighlight : white;
  }
  dropdownArrow->color = tab == TabSelection::Categories ? onHighlight : white;
  smallContainer->find<Rectangle>()->setAnchoredY(0);
}

bool ChapterWeekScreenController::passesFilter(const CareerWeekClassData& chapter) const {
  if (tabSelection != TabSelection::Categories) return chapter.IsRecommededChapter(tabSelection);
  // The drop-down's position is turned straight into a category. The options must therefore keep
  // the order of CategoryType, and a category may be left out only if none that is kept comes
  // after it.
  return chapter.IsAvailableCatory(static_cast<CategoryType>(categoryDropDown->value()));
}

// Both cards of a pair come or go together. With only the cards 1 and 3 passing, the list holds
// their chapters at 0 and 1, and the other large cards are parked, so page 1 of the carousel is
// card 3.
void ChapterWeekScreenController::filterPair(int position) {
  const Chapter chapter = weekSmallSampleCards[position]->CareerWeekClassData;
  if (passesFilter(*chapter)) {
    careerWeekClassDatas.add(chapter);
    weekSmallSampleCards[position]->flipIn();
    WeekLargeSampleCard[position]->flipIn();
  } else {
    weekSmallSampleCards[position]->flipOut(true);
    WeekLargeSampleCard[position]->flipOut(true);
  }
}

// A gleam runs over one playable chapter of the tab, one that was never started if there is any.
Sequence ChapterWeekScreenController::suggestChapter() {
  // Gives the last flips, which take as long, time to end. The filter is asked again afterwards,
  // as the player may have changed it in the meantime.
  co_await seconds(0.3f);
  List<Ref<WeekSmallSampleCard>> playable, untried;
  for (const Ref<WeekSmallSampleCard>& card : weekSmallSampleCards) {
    if (!passesFilter(*card->CareerWeekClassData) || !IsAvailableToPlay(*card->CareerWeekClassData)) continue;
    playable.add(card);
    if (preferences::getInt(startedKey(*card->CareerWeekClassData)) == 0) untried.add(card);
  }
  if (!playable.empty()) rng().pick(untried.empty() ? playable : untried)->background->object().find<Shine>()->play();
}

// The detail view -----------------------------------------------------------------------------------------------------

void ChapterWeekScreenController::WeekSelection(int catalogueIndex) {
  // A card that is just being flipped away can still be tapped. Its chapter is no longer listed,
  // and IndexReturn would open the first page instead.
  if (isBusy() || tabRoutine.running() || !careerWeekClassDatas.contains(catalogue()[catalogueIndex])) return;
  cardAnim = start(openDetails(IndexReturn(catalogueIndex)));
}

// The small cards leave before the pages change, and the carousel is moved to its page before its
// cards turn in, so the player doesn't see it jump. Snapping begins only when the cards are in
// place.
Sequence ChapterWeekScreenController::openDetails(int index) {
  co_await afterSwap(SmallCardSwapping(false));
  showDetails(true);
  co_await nextFrame;
  scrollRect->jumpTo(index);
  co_await afterSwap(LargeCardSwapping(true));
  scrollRect->snap = SnapMode::nearest;
  cardAnim = nullptr;
  selectShownCard();
}

void ChapterWeekScreenController::CloseCard() {
  // Opening and closing exclude each other, and a request that comes too early is dropped, not
  // kept for later.
  if (!closeAnim && !cardAnim) closeAnim = start(closeDetails());
}

Sequence ChapterWeekScreenController::closeDetails() {
  // Runs the opening backwards. If the carousel isn't shown there is nothing to swap, and only the
  // snapping and the handle are reset.
  if (isShown(largeContainerObj)) {
    co_await afterSwap(LargeCardSwapping(false));
    showDetails(false);
    co_await afterSwap(SmallCardSwapping(true));
  }
  scrollRect->snap = SnapMode::none;
  co_await nextFrame;
  closeAnim = nullptr;
}

Sequence ChapterWeekScreenController::SmallCardSwapping(bool isIn) {
  // swap gets a list of its own, so a change to the member list doesn't disturb its loop.
  return swap({weekSmallSampleCards.begin(), weekSmallSampleCards.end()}, isIn);
}

Sequence ChapterWeekScreenController::LargeCardSwapping(bool isIn) {
  return swap({WeekLargeSampleCard.begin(), WeekLargeSampleCard.end()}, isIn);
}

// One card after the other. Those out of sight take no frame, so that nobody waits for them.
Sequence ChapterWeekScreenController::swap(List<Ref<ChapterCard>> cards, bool isIn) {
  const Rect page = container->find<Rectangle>()->worldRect();
  for (int i = 0; i < cards.count(); ++i) {
    const bool isListed = passesFilter(*cards[i]->CareerWeekClassData);
    if (isIn && isListed)
      cards[i]->flipIn();
    else
      cards[i]->flipOut(!isListed);
    const Vector3 centre = cards[i]->object().find<Rectangle>()->centre();
    // With twelve listed cards of which four have their centre on the page, the loop takes four
    // frames and not twelve.
    if (isListed && page.contains({centre.x, centre.y})) co_await nextFrame;
  }
  // A flip takes 0.3 s, so the last card may still be in its final moments when the swap counts as
  // done.
  co_await seconds(0.25f);
  // afterSwap waits for exactly this; without it the opening or closing would never go on.
  cardSwapping = nullptr;
}

Sequence ChapterWeekScreenController::afterSwap(Sequence swapping) {
  // A swap that is still running isn't interrupted. The new one is dropped, and the caller waits
  // for the old one to end.
  if (!cardSwapping) cardSwapping = start(std::move(swapping));
  co_await until([this] { return !cardSwapping; });
}

// Exactly one of the two pages is meant to show, and the rest of the class takes a visible
// carousel to mean that the detail view is open.
void ChapterWeekScreenController::showDetails(bool shown) {
  show(smallCardContainerObj, !shown);
  show(largeContainerObj, shown);
}

void ChapterWeekScreenController::onFrame() {
  // Under another tab the drop-down already rests on "All Categories", so picking that would raise no change.
  if (categoryDropDown->isOpen() && tabSelection != TabSelection::Categories && !isBusy()) DropdownValueChanged(0);
  // While a payment is under way swipes aren't followed, so the selection doesn't wander off from
  // the chapter being paid for.
  if (isShown(largeContainerObj) && !entry.running() && scrollRect->selected() != currentWeekSelection)
    selectShownCard();
}

void ChapterWeekScreenController::selectShownCard() {
  currentWeekSelection = scrollRect->selected();
  // The card's entry line is renewed on each selection, because the connection may have changed
  // since the card was fed.
  if (const auto card = GetLargeSampleCard()) card->CardStatus(card->CareerWeekClassData);
}

// Goes from the page to the chapter and from there to the card, as the two positions differ under
// a filter. There is no card if the page lies beyond the listed chapters or the cards are gone.
Ref<WeekLargeSampleCard> ChapterWeekScreenController::GetLargeSampleCard() const {
  if (scrollRect->selected() >= careerWeekClassDatas.count() || WeekLargeSampleCard.empty()) return nullptr;
  return WeekLargeSampleCard[ReturnCardIndex(careerWeekClassDatas[scrollRect->selected()]->chapterName)];
}

int ChapterWeekScreenController::IndexReturn(int catalogueIndex) const {
  // A chapter that isn't listed gives -1, which is raised to the first page.
  return std::max(careerWeekClassDatas.indexOf(catalogue()[catalogueIndex]), 0);
}

// Finds the first card of that kind, so each kind should occur once in the catalogue. An unknown
// kind falls back to the first card.
int ChapterWeekScreenController::ReturnCardIndex(CareerGenerationType kind) const {
  for (int i = 0; i < weekSmallSampleCards.count(); ++i)
    if (weekSmallSampleCards[i]->CareerWeekClassData->chapterName == kind) return i;
  return 0;
}

// Entering a chapter --------------------------------------------------------------------------------------------------

bool ChapterWeekScreenController::IsAvailableToPlay(const CareerWeekClassData& chapter) {
  // One owned item of a list is enough, and an empty list asks for nothing. With three engines and
  // two coaches listed, the player needs any one of the engines and any one of the coaches.
  auto isMet = [](const auto& listed) { return listed.empty() || !career::owned(listed).empty(); };
  const Ref<CommonGenerationBasedOnWeek> generator = chapter.chapterTypeClass;
  return !generator || (isMet(generator->trainEngineBasedPerWeek) && isMet(generator->trainCoachBasedPerWeek));
}

// In spite of its name, this is true when the network is no obstacle: either the chapter doesn't
// need it, or the device is online and the player signed in.
bool ChapterWeekScreenController::IsInternetNeed(const CareerWeekClassData& chapter) {
  return chapter.internetStatus == InternetAvalability::internet_not_need ||
         (device::online() && PlatformServicesManager::isSignedIn());
}

bool ChapterWeekScreenController::IsGemsAvailable() {
  // The challenge is open once no time is left: with the timer set at 10:00, it comes back at
  // 14:00.
  return PlayerDetails::timeLeft(MainController::playerdata->gemChallengeTimer,
                                 TimeSpan::ofHours(hoursBetweenGemChallenges)) == TimeSpan{};
}

void ChapterWeekScreenController::LevelSelection(int index) {
  if (isBusy() || entry.running()) return;
  scrollRect->scrollTo(index);
  // Set at once, because the scrolling takes time and the call below reads the selection
  // immediately.
  currentWeekSelection = index;
  onNextButtonPressed();
}

void ChapterWeekScreenController::onNextButtonPressed() {
  if (isBusy() || entry.running() || currentWeekSelection >= careerWeekClassDatas.count()) return;
  const CareerWeekClassData& chapter = *careerWeekClassDatas[currentWeekSelection];
  // The order of the checks matters: a locked chapter gives no answer at all, and the network is
  // asked for before any coin is taken.
  if (!IsAvailableToPlay(chapter)) return;
  if (!IsInternetNeed(chapter)) return tellAboutNetwork(this);
  loadAdvertisement();
  if (chapter.typeOfSpend == TypeOfSpend::Free || chapter.typeOfSpend == TypeOfSpend::Ads)
    StartWeek(false);
  else
    payEntry(chapter);
}

// A chapter with its own package asks for the price in the wallet, but doesn't take it.
void ChapterWeekScreenController::payEntry(const CareerWeekClassData& chapter) {
  PlayerDetails& wallet = *MainController::playerDetails;
  const int price = truncated(chapter.playableCash);
  // While the wallet's counter still runs, the tap is ignored, so a second payment can't begin on
  // top of the first.
  if (wallet.IsCoreRoutineRunning()) return;
  // A balance equal to the price is enough. With less, the overlay is told the whole price, not
  // the missing part, and nothing is started.
  if (MainController::bdt->GetCT() < price) return overlay().CashRequired(price);
  if (!chapter.object().find<AssetBundleClass>()) {
    wallet.pay(price);
    GameplayAnalyticsService::ResourceEvent(ResourceFlow::Sink, "Cash", price, "ChallengeStart", chapter.titlename);
  }
  // If nothing was taken, the counter isn't running, and the wait in the sequence is over at its
  // first look.
  entry = start(startWhenPaid());
}

// The player may have browsed on or left while the counter ran; the chapter that was paid for still gets its week.
Sequence ChapterWeekScreenController::startWhenPaid() {
  // The chapter itself is kept, not its page, since a new filter clears and refills the list
  // during the wait.
  const Chapter paid = careerWeekClassDatas[currentWeekSelection];
  co_await until([] { return !MainController::playerDetails->IsCoreRoutineRunning(); });
  // If the filter has dropped the chapter it is added at the end, so the search below can't fail.
  // In a list of three others it gets page 3, and StartWeek reads it from there.
  if (!careerWeekClassDatas.contains(paid)) careerWeekClassDatas.add(paid);
  currentWeekSelection = careerWeekClassDatas.indexOf(paid);
  StartWeek(false);
}

void ChapterWeekScreenController::StartWeek(bool) {
  // Keeps a reference of its own, as the chapter is still needed after its cards are destroyed.
  const Chapter chapter = careerWeekClassDatas[currentWeekSelection];
  // A chapter with its own package leaves here, so it gets no week, no mark as started and no new
  // timer.
  if (const auto package = chapter->object().find<AssetBundleClass>()) return openOwnGame(*chapter, package);
  career::generateWeek(*chapter);
  // The sequences have to stop before the cards they work on are destroyed. The next opening finds
  // empty lists and makes all cards anew.
  stopCardSequences();
  tabRoutine.stop();
  RemoveButton();
  container->setActive(false);
  // From now on the gleam prefers other chapters that were never started.
  preferences::set(startedKey(*chapter), 1);
  MainController::assetInstaller->assetList.clear();
  // The wait for the next gem challenge counts from this moment. The timer has to be set before
  // the record is serialized, or the old one would be written.
  MainController::playerdata->gemChallengeTimer = PlayerDetails::GetTime();
  MainController::playerdata->SerializedPlayerData();
  CareerScreenController::careerScreenController->ShowSubScreen(CareerSubScreen::levelSelection);
}
