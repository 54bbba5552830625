// The first page of free drive: trip type, origin, destination, weather and time of day. It offers only choices that
// can be driven, and opens with those of the last trip, except for the time, which it draws anew. Back from the next
// page it keeps that, too, and the direction.
#pragma once

#include "content/RewardVocabulary.h"
#include "ui/ScreenType.h"
#include "ui/widgets/EditableButton.h"

class CityClass;

// One weather, or one time of day.
class DriveWeatherCard : public Component {
 public:
  DrivingPermitType _type = DrivingPermitType::Clear;
  Ref<Button> button;
  Ref<Label> title;
  Ref<Image> icon;
  std::string _title;                // the key of its name
  float rangeMin = 0, rangeMax = 0;  // the start hours of a time card

  DESCRIBED(DriveWeatherCard)
};

class DriveTripController : public ScreenType {
 public:
  List<Ref<EditableButton>> tripTypeButton;  // by TripType
  Ref<EditableButton> Origin, destination, swapButton, Time, Weather;
  Ref<CanvasGroup> WeatherDetail, TimeDetail;  // the panels with the cards
  List<Ref<DriveWeatherCard>> weatherVariant;  // by GameData::weather
  List<Ref<DriveWeatherCard>> timeVariant;
  Color select;            // marks the chosen card
  bool hasGoneOn = false;  // to the next page

  void onOpen() override;
  void onBackButtonPressed() override;
  void onNextButtonPressed() override;

  void SetTripType(int type);

  void OpenSelector(int type);      // 0: the origins, 1: the destinations
  void SelectStation(int station);  // an index into the list that is being chosen from
  void CloseSelector();
  void SwapRoute();  // drives the route the other way, until the trip type is chosen again

  void OpenConditionSelector(int condition);  // 0: the weather, 1: the time
  void SetWeatherValue(int weather);
  void SetTimeValue(int time);  // draws a start hour from the card's range
  void CloseConditionSelector();
  int TimerIndex() const;  // the card that holds the trip's hour; 0 when none does

  DESCRIBED(DriveTripController)

 protected:
  void onCreated() override;

 private:
  void bindControls();
  void ResetAllData();
  void FeedTripType();
  void NextButtonStatus();
  void TripTypeSelection(int type);
  void selectOrigin(int index);
  void selectDestination(int index);
  void chooseSwapped();
  void OriginAndDestination();
  void showCondition(const List<Ref<DriveWeatherCard>>& cards, int chosen, EditableButton& summary) const;
  void showTime(int card);
  void CardAnim(int alphaIndex);

  int stationType = 0;  // what the selection page chooses, as in OpenSelector
  bool isSwapped = false;
};
