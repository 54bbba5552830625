// What the stories ask of a player besides driving and listening, done by touches: their buttons, and the small games.
#pragma once

#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "freedrive/FreeDriveMenus.h"
#include "minigames/cricket/CricketMiniGame.h"
#include "minigames/wires/WireHands.h"
#include "missions/CementHands.h"
#include "missions/bikes/LoadBikeEvent.h"
#include "missions/elephants/BarFillSystem.h"
#include "missions/helicopter/PeopleRecuseEvent.h"
#include "missions/leopards/SpawnLeopardEvent.h"
#include "missions/rescue/AvalancheRescueEvent.h"
#include "missions/runaway/BrakeFailureEvent.h"
#include "missions/snow/SnowWayOutEvent.h"
#include "missions/willow/WillowWoodEvent.h"
#include "platform/interface/Layout.h"
#include "trip/cab/EngineStartController.h"

namespace hands {

// Holds finger 1 on the middle of the widget until isDone or until the time is up. The finger is
// lifted either way and the caller is not told which it was, so whoever needs to know must ask the
// game.
inline void hold(SeasonTrip& trip, const SceneObject& widget, const std::function<bool()>& isDone, float longest) {
  layOutNow();
  const Vector3 middle = widget.find<Rectangle>()->centre();
  pressTouch(1, {middle.x, middle.y});
  trip.playUntil(isDone, longest);
  releaseTouch(1);
}
// Takes a place in screen pixels. The game runs on for 0.1 s between press and release, so that it
// sees the finger down before it is gone.
inline void tapAt(SeasonTrip& trip, Vector2 place) {
  pressTouch(1, place);
  trip.driver.wait(0.1f);
  releaseTouch(1);
}

// What a mission asks for besides driving and tapping. Returns false if it is not the moment for it.
inline bool rideBike(SeasonTrip& trip) {
  const Ref<LoadBikeEvent> mission = currentMission<LoadBikeEvent>();
  // The count of loaded bikes is also the index of the next one. With two loaded, bike 2 is held
  // until the count passes 2; the lambda copies the number, so it compares with the count from
  // before.
  const int number = LoadBikeEvent::loadedBikes;
  // The count is compared with the total before it is used as an index, because after the last
  // bike it would point past the end.
  if (!mission || number == mission->totalBikesToLoad || !mission->bikes[number]->isActiveToMove) return false;
  hold(
      trip, mission->bikes[number]->throttleButton->object(), [=] { return LoadBikeEvent::loadedBikes > number; }, 30);
  return true;
}
inline bool parkNextWagon(SeasonTrip& trip) {
  if (!isParking()) return false;
  parkWagon(trip.driver);
  return true;
}
inline bool bowl(SeasonTrip& trip) {
  const Ref<WillowWoodEvent> mission = currentMission<WillowWoodEvent>();
  const Ref<CricketMiniGame> game = mission ? mission->cricketMiniGame : nullptr;
  if (!game || !game->isMiniGameRunning) return false;
  // Waits for the pointer to stand on a wicket. If that takes longer than 5 s the ball is bowled
  // all the same, and the game goes on with whatever it hits.
  runUntil([&] { return game->barSystem->currentHit == HitStatus::Out; }, 5);
  tapAt(trip, {float(screenWidth()) / 2, float(screenHeight()) / 3});
  return true;
}
inline bool joinCables(SeasonTrip& trip) {
  const Ref<AvalancheRescueEvent> rescue = currentMission<AvalancheRescueEvent>();
  const Ref<BrakeFailureEvent> runaway = currentMission<BrakeFailureEvent>();
  // Two missions use the same wire game; whichever of them is current lends its own. With neither
  // there is no game, and the hand reports that it is not its moment.
  const Ref<WireConnectMiniGame> game = rescue ? rescue->miniGameObj : runaway ? runaway->miniGame : nullptr;
  if (!game || game->gameStats != WireConnectMiniGameStats::Stats_Running) return false;
  trip.driver.wait(1);
  for (int i = 0; i < game->wireDestinations.count(); ++i) joinAny(*game, i), trip.driver.wait(1);
  return true;
}
inline bool rescue(SeasonTrip& trip) {
  const Ref<PeopleRecuseEvent> mission = currentMission<PeopleRecuseEvent>();
  if (!mission) return false;
  // Grabbing goes before the rope: the rope is looked at only while the grab button cannot be
  // used.
  if (mission->grapPeopleCanvas->interactable) {
    runUntil([&] { return mission->barSystem->currentHit == GrabStatus::grab; }, 10);
    trip.driver.tap(mission->grapPeople->object());
    return true;
  }
  if (!mission->ropeMovementCanvas->interactable) return false;
  // The rope's own canvas tells when to let go: it stops being interactable. After 7 s the finger
  // is lifted anyway, and a later call can take hold again.
  hold(
      trip, mission->ropeButton->object(), [&] { return !mission->ropeMovementCanvas->interactable; }, 7);
  return true;
}
// The finger stays there between the calls, so that whoever plays can look about meanwhile.
inline bool cutSnow(SeasonTrip& trip) {
  // A finger of its own, since hold and tapAt press and release finger 1 and would otherwise end
  // the cutting.
  constexpr int finger = 2;
  const Ref<SnowWayOutEvent> mission = currentMission<SnowWayOutEvent>();
  // Also the way out: when the mission is gone or the button fades, the finger left down by an
  // earlier call is lifted here.
  if (!mission || mission->snowCutterBtn->canvasGroup->alpha < 1) {
    releaseTouch(finger);
    return false;
  }
  // Pressed only if it is not down yet, because this is called again about once a second while the
  // cutting lasts.
  if (std::ranges::none_of(touches(), [](const Touch& touch) { return touch.finger == finger; })) {
    layOutNow();
    const Vector3 middle = mission->snowCutterBtn->object().find<Rectangle>()->centre();
    pressTouch(finger, {middle.x, middle.y});
  }
  // Gives control back after one second of game time, or at once when the report comes. The end is
  // worked out when the lambda is made, so it does not move along with the clock.
  trip.playUntil([end = gameTime() + 1] { return SeasonTrip::hasReport() || gameTime() > end; });
  // After the report playPart calls no hands any more, so this is the last chance to lift the
  // finger.
  if (SeasonTrip::hasReport()) releaseTouch(finger);
  return true;
}
inline bool vaccinate(SeasonTrip& trip) {
  const Ref<SpawnLeopardEvent> mission = currentMission<SpawnLeopardEvent>();
  if (!mission || mission->eventState != SpawnLeopardEvent::State_SpottingLeopards) return false;
  // Each call does one step: shoot if the button is there, else wait for silence, else aim at the
  // next leopard.
  if (mission->shootBtn->isActiveInScene()) {
    trip.driver.tap(mission->shootBtn);
    return true;
  }
  if (!stage::isQuiet()) {  // whoever aims breaks off what is said about the last one
    trip.driver.wait(0.1f);
    return true;
  }
  const Camera& camera = *mission->cutsceneController->cutsceneCamera;
  for (const Ref<SpawnLeopard>& place : mission->spawnLeopardMesh)
    for (const Ref<Leopard>& leopard : place->animals) {
      if (!leopard->spotButtonCanvas->object().isActive()) continue;
      const Vector3 seen = camera.worldToScreen(leopard->aimButton->child("touch/disc")->position());
      // Asks what a finger would really touch at that place. A disc behind the camera, under
      // another widget or under another leopard's button is passed over, and the next animal is
      // tried.
      const Ref<SceneObject> touched = seen.z > 0 ? widgetAt({seen.x, seen.y}) : nullptr;
      if (!touched || touched->findAbove<Leopard>() != leopard) continue;
      tapAt(trip, {seen.x, seen.y});
      trip.driver.wait(0.5f);
      return true;
    }
  return false;
}
// Only the lessons leave it to the player.
inline bool turnKey(SeasonTrip& trip) {
  const Ref<SceneObject> key = &RunningTrip::hub().engineStartController->engineStartButton->object();
  if (stage::engineRuns() || !FreeDriveMenus::isReachable(key)) return false;
  trip.driver.tap(key);
  return true;
}
inline bool useHands(SeasonTrip& trip) {
  // The first hand that finds its moment ends the round, so at most one of them plays in each
  // call.
  for (const auto game : {turnKey, rideBike, parkNextWagon, bowl, joinCables, rescue, cutSnow, vaccinate})
    if (game(trip)) return true;
  return false;
}

// A button of the mission itself: the next step, an answer, or a bar that fills while it is held.
inline Ref<Button> storysButton() {
  const Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent;
  if (!mission) return nullptr;
  // The first button that is laid out, interactable, usable and not covered. The order below the
  // mission decides if there are several.
  for (const Ref<Button>& button : mission->object().findAllBelow<Button>())
    if (button->object().find<Rectangle>() && button->interactable && usable(button->object()) &&
        FreeDriveMenus::isReachable(&button->object()))
      return button;
  return nullptr;
}

}  // namespace hands

// Plays a part to its report. Returns false if none comes.
inline bool playPart(SeasonTrip& trip, float seconds = 1200) {
  bool hasPlayed = false;
  // The hands play inside the condition that playUntil asks, and hasPlayed remembers that it was
  // they who ended the wait. Nothing is touched while the curtain is down.
  const auto plays = [&] { return stage::isCurtainUp() && (hasPlayed = hands::useHands(trip)); };
  constexpr float readingTime = 1.5f;  // seconds, in which a panel may come to lie over a new button
  Ref<Button> known;
  // The report is asked for first, so that no hand plays after it. The limit holds for each wait
  // and starts again after every move; it does not cover the whole part.
  while (trip.playUntil([&] { return SeasonTrip::hasReport() || plays() || hands::storysButton(); }, seconds)) {
    if (SeasonTrip::hasReport()) return trip.playToReport();
    // A hand has already done the work, so the loop goes round again without pressing a button.
    // The flag is cleared in the same step.
    if (std::exchange(hasPlayed, false)) continue;
    const Ref<Button> button = hands::storysButton();
    // A button that has just appeared is only remembered. It is pressed on a later round, if it is
    // still the one on offer after the reading time; if another has taken its place, that one gets
    // its own reading time.
    if (std::exchange(known, button) != button) {
      const double read = realTime() + readingTime;
      trip.playUntil([&] { return realTime() > read || hands::storysButton() != button; });
      continue;
    }
    // A button with a bar has to be held for a second to fill it, where a tap would do for the
    // others.
    button->object().find<CallingBarFillFunction>() ? trip.driver.hold(button->object(), 1)
                                                    : trip.driver.tap(button->object());
  }
  return false;
}
