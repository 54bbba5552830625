// The calendar's choice of the day's engine, with the offer to service a worn one before the trip.
#pragma once

#include "career/CareerTools.h"
#include "platform/interface/Toggle.h"

class CareerEngineCard;
class ChapterScreenController;
class LevelCardDetails;
struct BuilderDataValue;

class EngineSelectionForCareer : public Component {
 public:
  Ref<ChapterScreenController> chapterScreenController;
  Ref<SceneObject> engineSelectionObj;
  Ref<LevelCardDetails> levelCardDetails;  // the day's trip
  Ref<CareerEngineCard> careerEngineCard;  // the template
  Ref<Rectangle> careerEngineSelection;    // moves up to make room for the service
  Ref<Rectangle> weekHeader;               // above the row; gives up the height by which the row rises
  Ref<SceneObject> careerEngineCardParent;
  Ref<SceneObject> quickServices;
  Ref<Label> engineName, totalCoast;

  List<Ref<CareerEngineCard>> _careerAllEngineCard;  // in the order of the day's engines
  TrainEngine trainEngineSelection = TrainEngine::None;
  float totalValue = 0;  // the chosen engine's condition, in percent
  float totalCost = 0;   // coins for its service
  bool isInit = false;

  void EngineSelectionEnabled(career::Day day, int dayIndex);  // shows the cards, and chooses one by chance
  void SelectedEngine(TrainEngine engine, int cardIndex);      // only if the player owns it
  void StartTripAddedEngine() const;                           // writes the choice into today's record
  void ClearAllFault();  // services today's engine, if that is switched on and can be paid
  void ClearAllCard();
  void dropChoice();  // no cards, no panel and no engine

  static TrainEngine DefaultEngineSelection(const GameDataForCareerWeekDays& day);  // throws if none is owned
  static int GetCardIndex(const GameDataForCareerWeekDays& day, TrainEngine engine);
  // Whether any item is below 85 percent. The game does not use these two.
  static bool QuickServicStatus(Shared<BuilderDataValue> record);
  static bool AvailableEngineCoachFault(Shared<BuilderDataValue> record) { return QuickServicStatus(record); }

  DESCRIBED(EngineSelectionForCareer)

 private:
  void addCard(TrainEngine engine);
  void EngineSelectionCards(int index);
  void EngineFaultMoney();
  void AlignMentEngineSelection(bool isQuickService);
  void ToogleFunction(bool isManual);  // switches a service off that can't be paid; tells why unless isManual
  Toggle& serviceToggle() const;
};
