/*
 * Lets the player choose the engine for today's trip and offers a paid service if it is worn.
 * EngineSelectionEnabled() builds a card for each available engine and picks an owned one at
 * random. That pick and later taps both go through SelectedEngine(), which stores the engine,
 * prices its service and has the calendar show its button. On START the calendar calls
 * StartTripAddedEngine() and then ClearAllFault(), in that order, because the service reads the
 * engine from today's record. dropChoice() takes all of this back.
 */
#include "career/calendar/EngineSelectionForCareer.h"

#include "career/CareerWeekClassData.h"
#include "career/calendar/ChapterScreenController.h"
#include "career/calendar/TripCards.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/RDataTVQ.h"
#include "core/wallet/bdtCLS.h"
#include "platform/motion/Tween.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/CommonPop.h"

using namespace career;
using namespace screens;

DESCRIPTION(EngineSelectionForCareer, Component, chapterScreenController, engineSelectionObj, levelCardDetails,
            careerEngineCard, careerEngineSelection, weekHeader, careerEngineCardParent, quickServices, engineName,
            totalCoast)

namespace {

constexpr float serviceOfferedBelow = 80;  // percent
constexpr float unchosenScale = 0.8f;
constexpr float rowAboveService = 60.8f, rowAlone = -106;
constexpr Color chosenTint{242 / 255.0f, 184 / 255.0f, 0, 1}, unchosenTint{22 / 255.0f, 22 / 255.0f, 22 / 255.0f, 1};

bool canPay(float price) { return price <= static_cast<float>(MainController::bdt->GetCT()); }

}  // namespace

Toggle& EngineSelectionForCareer::serviceToggle() const { return *chapterScreenController->serviceToggle; }

void EngineSelectionForCareer::EngineSelectionEnabled(Day day, int dayIndex) {
  dropChoice();
  engineSelectionObj->setActive(true);
  levelCardDetails->FeedLevelDatas(day, dayIndex);
  levelCardDetails->completion->setActive(false);
  levelCardDetails->overLayForCareer->object().setActive(false);
  scaleTo(&levelCardDetails->coachIcon->object(), 1, 0.1f);

  const List<TrainEngine>& ofTheChapter = chapterOfTheWeek()->chapterTypeClass->trainEngineBasedPerWeek;
  // The chapter's own engines, if it names some, replace those of the day. They are stored in the
  // day because DefaultEngineSelection() and GetCardIndex() read them there.
  if (!ofTheChapter.empty()) day->availableEngineId = ofTheChapter;
  for (TrainEngine engine : day->availableEngineId) addCard(engine);
  const TrainEngine chosen = DefaultEngineSelection(*day);
  SelectedEngine(chosen, GetCardIndex(*day, chosen));
  isInit = true;
}

void EngineSelectionForCareer::addCard(TrainEngine engine) {
  const Train train = trainOf(engine);
  const Ref<CareerEngineCard> card = copyOf(careerEngineCard, careerEngineCardParent);
  card->object().setScale(unchosenScale);
  card->status->setScale(0);
  card->engineName->text = nameInCapitals(engine);
  card->engineIcon->texture = pictureOf(train);
  card->lockSymbols->setActive(!isOwned(train));
  card->tempprogressBar->fillImage->fill = conditionOf(train);
  card->tempprogressBar->object().setActive(isOwned(train));
  // Owned engines move to the front of the row, each before the last: owned A and then B are shown
  // as B, A. Only the order on screen changes; _careerAllEngineCard keeps the order of
  // availableEngineId.
  if (isOwned(train)) card->object().setSiblingIndex(0);
  // The count is taken before the card is added, so it equals the card's own index in the list.
  onTap(card->engineSelectionCard, this,
        [this, engine, index = _careerAllEngineCard.count()] { SelectedEngine(engine, index); });
  _careerAllEngineCard.add(card);
}

TrainEngine EngineSelectionForCareer::DefaultEngineSelection(const GameDataForCareerWeekDays& day) {
  const List<TrainEngine> engines = owned(day.availableEngineId);
  return rng().pick(engines);
}

int EngineSelectionForCareer::GetCardIndex(const GameDataForCareerWeekDays& day, TrainEngine engine) {
  // An engine that is not in the list falls back to the first card.
  return std::max(day.availableEngineId.indexOf(engine), 0);
}

void EngineSelectionForCareer::SelectedEngine(TrainEngine engine, int cardIndex) {
  // A tap on an engine the player lacks only shows the message; the earlier choice, its price and
  // its button stay.
  if (!isOwned(trainOf(engine)))
    return overlay().ShowUnlockMessage(
        translated("ENGINE STATUS"),
        formatText(translated("<b>{0}</b> ENGINE NOT READY TO USE"), {nameInCapitals(engine)}));
  // Has to be set before EngineFaultMoney(), which prices this engine. ToogleFunction() comes
  // after both, since it compares the new cost with the player's money.
  trainEngineSelection = engine;
  EngineSelectionCards(cardIndex);
  EngineFaultMoney();
  chapterScreenController->StartButtonStatus();
  saveWeek();
  ToogleFunction(true);
}

void EngineSelectionForCareer::EngineSelectionCards(int index) {
  for (int i = 0; i < _careerAllEngineCard.count(); ++i) {
    const CareerEngineCard& card = *_careerAllEngineCard[i];
    scaleTo(&card.object(), i == index ? 1 : unchosenScale, 0.5f);
    scaleTo(card.status, i == index ? 1.0f : 0.0f, 0.5f);
    card.bg->color = i == index ? chosenTint : unchosenTint;
  }
}

void EngineSelectionForCareer::ClearAllCard() { destroyCards(_careerAllEngineCard); }

void EngineSelectionForCareer::dropChoice() {
  ClearAllCard();
  engineSelectionObj->setActive(false);
  // None is what makes StartTripNow() open the choice instead of starting a trip.
  trainEngineSelection = TrainEngine::None;
  AlignMentEngineSelection(false);
}

void EngineSelectionForCareer::StartTripAddedEngine() const { today()->engineId = trainEngineSelection; }

// The quick service ---------------------------------------------------------------------------------------------------

void EngineSelectionForCareer::EngineFaultMoney() {
  totalValue = MainController::builderData->GetServicingTotalValue(trainOf(trainEngineSelection));
  // Priced by the condition that is missing: at 70 percent the player pays for 30.
  totalCost = MainController::rDataTVQ->ReturnSpendInGMSRequirement(100 - totalValue);
  engineName->text = nameInCapitals(trainEngineSelection);
  totalCoast->text = "₹" + text(truncated(totalCost));
  // An engine at 79.9 percent gets the offer, one at exactly 80 does not.
  AlignMentEngineSelection(totalValue < serviceOfferedBelow);
}

// A hidden switch is off, so that nothing is charged unseen.
void EngineSelectionForCareer::AlignMentEngineSelection(bool isQuickService) {
  quickServices->setActive(isQuickService);
  serviceToggle().object().setActive(isQuickService);
  if (!isQuickService) serviceToggle().setOnSilently(false);
  const float row = isQuickService ? rowAboveService : rowAlone;
  // The header gives up the height by which the row rises: from -106 to 60.8 it shrinks by 166.8,
  // and on the way back it grows by as much. It must be computed before the row moves. A repeated
  // call finds a difference of 0, so the height does not drift.
  weekHeader->setHeight(weekHeader->height() - (row - careerEngineSelection->anchoredPosition().y));
  careerEngineSelection->setAnchoredY(row);
}

// Turns the switch off if the service can't be paid. Despite the parameter's name, true comes from
// SelectedEngine() and keeps quiet, while false comes from the player's flip of the switch and
// opens the cash dialog.
void EngineSelectionForCareer::ToogleFunction(bool isManual) {
  // The listener is added again below on each call; without the removal, one flip would run it
  // several times.
  serviceToggle().changed.removeAll();
  if (serviceToggle().isOn() && !canPay(totalCost)) {
    serviceToggle().setOnSilently(false);
    if (!isManual) overlay().CashRequired(truncated(totalCost));
  }
  serviceToggle().changed.add(this, std::function<void(bool)>([this](bool) {
                                ToogleFunction(false);
                                playSound(soundType::selection);
                              }));
}

void EngineSelectionForCareer::ClearAllFault() {
  // The money is checked again at the moment of paying, not just when the switch was turned on.
  if (!serviceToggle().isOn() || !canPay(totalCost)) return;
  const Train train = trainOf(today()->engineId);
  const Ref<EngineClass> engine = train->object().find<EngineClass>();
  // Kept apart because EngineFaultMoney() below recomputes totalCost before the sum is reported.
  // It is truncated just as on the label, so 149.9 is shown and charged as 149.
  const int price = truncated(totalCost);
  // The charge and the new condition belong together, which is why both sit in one block.
  saveTogether([&] {
    MainController::playerDetails->pay(price);
    for (const ServicingRequirement& item : train->servicingData)
      MainController::builderData->SetAfterServicingData(train->id, 100, item.serviceDetails);
    MainController::playerdata->SerializedPlayerData();
  });
  engine->FeedCurrentConditions();
  EngineFaultMoney();  // or who taps START again after a failed download would pay again
  GameplayAnalyticsService::ResourceEvent(ResourceFlow::Sink, "Cash", price, "EngineServicing", engine->nameValue);
}

// True if a single part is under 85, so 84 counts and 85 does not. A missing record or one without
// parts gives false.
bool EngineSelectionForCareer::QuickServicStatus(Shared<BuilderDataValue> record) {
  return record && std::ranges::any_of(record->_servicingRequirementData,
                                       [](const ServicingRequirementData& item) { return item.servicingValue < 85; });
}
