// Works the menus of a running game by touches, from the main menu to the start of a free drive and back from its end
// screen. Every step raises an Error when the player could not take it.
#pragma once

#include "core/RunningGame.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "freedrive/setup/DriveCommonController.h"
#include "freedrive/setup/DriveLocoController.h"
#include "freedrive/setup/DriveScreenController.h"
#include "freedrive/setup/DriveTripController.h"
#include "network/cities/Routeinfo.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"
#include "stage/TripType.h"
#include "trip/InputController.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/MainMenuScreenController.h"

struct FreeDriveChoice {
  std::string from = "Chennai", to = "Arakkonam";
  DrivingPermitType time = DrivingPermitType::Morning, weather = DrivingPermitType::Clear;
  bool roundTrip = false;
};

struct FreeDriveMenus {
  static int openCities() {  // all but those that only stories know
    return static_cast<int>(
        std::ranges::count(MainController::routeInfo->cities, AvailableState::available, &CityClass::_availableState));
  }
  // From the main menu until "START TRIP" is tapped; the trip is then loading.
  static void startTrip(const FreeDriveChoice& choice = {}) {
    open();
    choose(choice);
    next();
    next();
  }
  // Waits for the end screen's button, taps it, and waits for the main menu.
  static void leaveEndScreen() {
    Ref<SceneObject> button = &Game::inputController->smileyMenuController->reportMenuNextButton->object();
    if (!runUntil([&] { return button->scale().x == 1; }, 60)) throw Error("The end screen shows no way on");
    touch(button);
    if (!runUntil([] { return Scene::current()->number() == 1 && !DynamicLoad::instance->container->isActive(); }))
      throw Error("The menu does not come back");
    runSeconds(0.5f);
  }

  // The single steps.
  static void open() { tap(MainController::mainMenuScreenController->object().child("tiles/free drive")); }
  static void choose(const FreeDriveChoice& choice) {
    tap(tripPage().tripTypeButton[choice.roundTrip ? 1 : 0]);
    tap(tripPage().Origin);
    pick(choice.from);
    tap(tripPage().destination);
    pick(choice.to);
    tap(tripPage().Time);
    tapCard(tripPage().timeVariant, choice.time);
    tap(tripPage().Weather);
    tapCard(tripPage().weatherVariant, choice.weather);
  }
  static void next() {
    touch(&CommonPop::_commonPopController->nextB->object());
    if (!DynamicLoad::instance->container->isActive()) runSeconds(settleTime);
  }
  // A city, engine or coach of the open selection page, by its English name.
  static void pick(const std::string& name) {
    for (Ref<EditableButton> button : selectionPage().tempStations) {
      if (button->buttonText->text != screens::translated(name)) continue;
      selectionPage().scrollTo(button);
      return tap(button);
    }
    throw Error(name + " is not offered");
  }
  // From the main menu to the train page of a multi-city or custom trip that has only its origin.
  static void beginBuilding(TripType type, const std::string& origin) {
    open();
    tap(tripPage().tripTypeButton[static_cast<int>(type)]);
    tap(tripPage().Origin);
    pick(origin);
    next();
  }
  // Picks the next stop by its English name; opens the list of candidates if it is closed.
  static void pickCandidate(const std::string& name) {
    if (!screens::isShown(trainPage().stationSelectionWindow)) tap(trainPage().AddStop);
    Ref<ScrollView> list = trainPage().stationSelectionContent->findAbove<ScrollView>();
    for (Ref<EditableButton> button : trainPage().headingSampleCard) {
      if (button->buttonText->text != screens::translated(name)) continue;
      for (float share = 1; share > -0.05f && !isReachable(&button->object()); share -= 0.1f)
        list->setVerticalPosition(share);
      return tap(button);
    }
    throw Error(name + " is no candidate");
  }
  static void addCustomStop(const std::string& name, OptionAvailable option) {
    pickCandidate(name);
    tap(trainPage()._editAction[static_cast<int>(option)]);
  }
  static void pressBack() {
    pressKey(Key::back);
    releaseKey(Key::back);
    runSeconds(settleTime);
  }
  // Taps a widget and lets the transitions end.
  static void tap(Ref<SceneObject> widget) {
    touch(widget);
    runSeconds(settleTime);
  }
  template <class Widget>
  static void tap(const Ref<Widget>& widget) {
    tap(Ref<SceneObject>(&widget->object()));
  }
  // Whether a finger on the widget's middle would reach it.
  static bool isReachable(Ref<SceneObject> widget) {
    layOutNow();
    Vector3 middle = widget->find<Rectangle>()->centre();
    Ref<SceneObject> hit = widgetAt({middle.x, middle.y});
    while (hit && hit != widget) hit = hit->parent();
    return hit && usable(*widget);
  }

  static DriveTripController& tripPage() { return *DriveScreenController::instance->driveTripInstance; }
  static DriveLocoController& trainPage() { return *DriveScreenController::instance->driveLocoInstance; }
  static DriveCommonController& selectionPage() { return *DriveScreenController::instance->driveCommonController; }

 private:
  static constexpr float settleTime = 0.35f;

  static void touch(Ref<SceneObject> widget) {
    if (!isReachable(widget)) throw Error(widget->path() + " can't be tapped");
    RunningGame::tap(widget);
  }
  static void tapCard(const List<Ref<DriveWeatherCard>>& cards, DrivingPermitType type) {
    for (const Ref<DriveWeatherCard>& card : cards)
      if (card->_type == type) return tap(card);
    throw Error(nameOf(type) + " is not offered");
  }
};
