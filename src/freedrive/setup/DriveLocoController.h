// The second page of free drive: the engine, its coaches and options, a card for every stop, and the start of the trip.
//
// The source is in four files: DriveLocoController.cpp for the train, .Stops.cpp, .Builder.cpp and .Start.cpp.
#pragma once

#include "core/records/PlayerData.h"
#include "freedrive/setup/StopPlan.h"
#include "ui/ScreenType.h"
#include "ui/widgets/EditableButton.h"

class CoupleCard;
class Roster;
struct RosterEntry;

// A number with a minus and a plus button.
class CounterOption : public Component {
 public:
  Ref<CanvasGroup> counterCanvasGroup;
  Ref<Button> positive, negative;
  Ref<Label> value;

  DESCRIBED(CounterOption)
};

// What can happen at the next stop of a custom trip.
class EditAction : public Component {
 public:
  OptionAvailable optionAvailable = OptionAvailable::stop;
  Ref<Button> optionButton;
  Ref<CanvasGroup> messageCard;

  DESCRIBED(EditAction)
};

class DriveLocoController : public ScreenType {
 public:
  static constexpr int ownCard = -1;  // in place of a stop's index: the page's own coach card

  Ref<EditableButton> engine, compartment;
  Ref<CounterOption> coachCount;
  Ref<Rectangle> options;  // the panel of the next three; it mirrors the engine card's place
  Ref<HeadingSampleCard> engineOnly, DoubleHeading, HoodSide;
  Ref<HeadingSampleCard> roundTrip, Coupling;
  Ref<HeadingSampleCard> alarmChain;  // somebody may pull it on the way; shown for trains with passengers
  Color select, unselect;             // of the pickers' buttons

  Ref<SceneObject> CouplingContainer;  // holds the stop cards
  Ref<CoupleCard> sample;
  Asset<Texture> link, unlink;
  Color couple, deCouple, none;             // of a card's action
  Color stop, via, junction, rotate, ends;  // of a card's kind
  List<Ref<CoupleCard>> stationButtonList;  // by stop
  Ref<Label> playingTime;                   // the timetable runs faster than the player's own clock

  // The builder of multi-city and custom trips.
  Ref<HeadingSampleCard> AddStop, multiFinish;
  Ref<CanvasGroup> customEditBG, customEditParent;  // the frame around the stops while they are built; the first hint
  Ref<CanvasGroup> stationSelectionWindow;          // lists the candidates for the next stop
  Ref<SceneObject> stationSelectionContent;
  Ref<EditableButton> stopCard;                 // the candidates' buttons are copies of it
  List<Ref<EditableButton>> headingSampleCard;  // those buttons
  Ref<CanvasGroup> editAction;                  // what a custom trip does at the picked candidate
  List<Ref<EditAction>> _editAction;
  bool citySelection = false;  // stops are being added

  int selectType = 0;  // what the picker chooses: 0 an engine, 1 a coach
  int maximumCoachBasedOnSettings = 0;

  void onOpen() override;
  void onBackButtonPressed() override;

  // The train ---------------------------------------------------------------------------------------------------------
  void DrawButtonEngine();
  void DrawButtonCompartment(int stationCardIndex);
  void SelectableObject(const RosterEntry& vehicle, int stationCardIndex);  // an engine or a coach, by selectType
  void CloseSelectorScreen(bool isNextBtn);
  void No_Of_CoachesData(int count);  // one more, one fewer, or 0 to show the number
  void EngineOnly();
  void DoubleEngine();
  void ChangeHoodSide();
  static bool IsEngleOnly();  // the engine is a whole train set and takes no coaches

  // The stops ---------------------------------------------------------------------------------------------------------
  void StationCard();  // works out each stop's kind and times, and shows them
  void SkipStation(int buttonIndex);
  void DecoupleOption(int buttonIndex, int coachId);
  void CoupleOption(int buttonIndex);
  void CoachUpdate(int buttonIndex, TrainState trainState, int coachId);
  void EnableCoupling();
  void RoundTripMechanism();
  void OneWayTrip(bool isCitySelecrion);  // true: the round-trip option rests while stops are added
  void showTripOptions(bool shown);

  // The builder. `k`, `routeIndex` and `cityCount` are positions in DriveRouteController::toRoutes
  void StopSelection();        // multi-city: offers every city
  void SelectRoute(int k);     // appends the shortest way to it
  void StopSelectionCustom();  // custom: offers the last stop's neighbours
  void SelectToStationFinally(int k);
  void StationOptions(int count, int cityCount);  // appends the candidate with the option at `count` of _editAction
  void CloseCandidates();
  void multiFinishFunc();  // ends the building and shows the start button; refused while there is only the origin

  // The start ---------------------------------------------------------------------------------------------------------
  void onNextButtonPressed() override;  // ignored while packages are downloaded
  void StartGame(ShowAds showCustomAds);

  DESCRIBED(DriveLocoController)

 protected:
  void onCreated() override { InitButtons(); }

 private:
  void InitButtons();
  void CardAnim(int alpha);
  void ClearDatas();
  void DriverDataFeed();
  void FunctionAdding();
  void OpenSelector(int type);
  void drawButtons(const Roster& roster, int chosenPosition, int stationCardIndex);
  void SelectionCards(int buttonIndex);
  void UnSelectionCards(int buttonIndex);
  void chooseEngine(const RosterEntry& vehicle);
  void chooseCoach(const RosterEntry& vehicle);
  void CoachSelectionAuto();
  void CompartmentStatus();

  void GamePlayData();  // gives every stop the chosen train
  void DestoryStationButton();
  void showStop(int buttonIndex);
  void ArrowCanvasUpdate(int buttonIndex);
  void showKind(int buttonIndex);
  void CoachOptionEnableStatus(int buttonIndex);
  void DeCouple_Couple_Other_Ui_Status(int buttonIndex, TrainState trainState);
  static bool ActionButtonStatus(int buttonIndex);
  void SkipOptionStatus(int buttonIndex);
  void Arraival_Depature_Time();
  void RoundTripStatus();
  bool isAddingStops() const;

  void MultiCity_Custom();
  void StopButton();
  void DestroySelection();
  void ButtonSelection(int k);
  void OptionAvailability(int cardIndex, int routeIndex);
  void showNewStops();

  void TripPlayStatus();
  void Begin();
};
