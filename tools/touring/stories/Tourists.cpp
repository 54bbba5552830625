/*
 * Plays the coach tour in two stretches, which both start the level from the menu. The first
 * presses its way through the coach and stops on the way back; the second waits for the back
 * window without pressing anything, then goes on to the report. The helpers below build the
 * conditions that the pictures wait for, on a state, an active camera or how far a camera has
 * moved.
 */
#include "StoryTour.h"
#include "missions/tourists/SummerTourEvent.h"

namespace {

using Tourists = SummerTourEvent;

// The mission is looked up at every check, and the state must be equal: one that has already been
// left no longer counts.
auto in(int state) {
  return [=] { return currentMission<Tourists>()->eventState == state; };
}
auto films(Ref<VirtualCamera> camera) {
  return [=] { return camera->active(); };
}
// A track position counts only while its camera is active, so a value left on an idle camera does
// not match.
auto rolls(Ref<VirtualCamera> camera, float share) {
  return [=] { return camera->active() && camera->trackPosition >= share; };
}
// The tap comes after the picture, so the picture still shows the button unpressed.
void press(StoryTour& story, const std::string& name, const Ref<SceneObject>& button) {
  story.pictureWhen(name, [&] { return button->isActiveInScene(); });
  story.level.driver.tap(button);
}

const Stretch glassCoach("glass-coach", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Tourists);
  const Tourists& mission = *currentMission<Tourists>();
  story.pictureWhen("coach", films(mission.playerPerspectiveEnterCoach), 1);
  story.pictureWhen("lake-from-the-air", in(Tourists::State_IntroKashmir), 2.5f);
  // The same state is awaited again, so it must outlast the first delay. The pictures then come
  // 2.5 and 7.5 after it begins.
  story.pictureWhen("tulips-from-the-air", in(Tourists::State_IntroKashmir), 5);
  story.pictureWhen("platform", in(Tourists::State_IntroCharacter), 3);
  story.pictureWhen("retired", isTalking, 2);
  press(story, "get-on", mission.enterCoachBtn);
  story.pictureWhen("getting-on", rolls(mission.playerPerspectiveEnterCoach, 0.6f));
  press(story, "glass-door", mission.openDoorsBtn);
  press(story, "rack", mission.enterLuggageCabinBtn);
  story.pictureWhen("bag", in(Tourists::State_LuggageBagPlaced));
  press(story, "seat", mission.beSeatedBtn);
  press(story, "seated", mission.lookAroundBtn);
  story.pictureWhen("looking-around", in(Tourists::State_LookAround), 2.5f);
  story.pictureWhen("driving", [] { return PlayerTrainManager::speed > 25; });
  press(story, "blinds", mission.openBlindsBtn);
  story.pictureWhen("blinds-open", in(Tourists::State_WindowsOpened));
  story.pictureWhen("lamps", in(Tourists::State_TurnOnLights), 3.5f);
  // A field of view below 8 is a narrow one, so this waits until the camera has zoomed in.
  story.pictureWhen("screen", [&] { return mission.playerPersLookAround->fieldOfView < 8; });
  story.pictureWhen("roof", in(Tourists::State_ViewRoofTop), 4);
  story.pictureWhen("tulips", in(Tourists::State_ShowSpot1), 2);
  story.pictureWhen("tulips-near", [&] { return mission.playerPersLookAround->fieldOfView < 8; });
  for (float share : {0.2f, 0.9f}) story.pictureWhen("garden", rolls(mission.spot1, share), 0);
  // The shares are 0.3, 0.6 and 0.9; with no delay, each picture is taken as soon as its share is
  // reached.
  for (int i : {1, 2, 3}) story.pictureWhen("rows-" + text(i), rolls(mission.spot2, 0.3f * float(i)), 0);
  press(story, "to-the-back", mission.enterObservationBtn);
  for (float share : {0.4f, 0.95f}) story.pictureWhen("way-back", rolls(mission.playerPersObservation, share), 0);
});

// The second half. Until then the train waits for nobody.
const Stretch glassCoachLake("glass-coach-lake", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Tourists);
  const Tourists& mission = *currentMission<Tourists>();
  story.pictureWhen("back-window", films(mission.freeLookObservationView), 2);
  story.pictureWhen("lake", in(Tourists::State_ShowSpot3), 2);
  story.pictureWhen("boat", [&] { return mission.freeLookObservationView->fieldOfView < 8; });
  for (float share : {0.1f, 0.5f, 0.9f}) story.pictureWhen("water", rolls(mission.spot3, share), 0);
  press(story, "to-the-door", mission.goToDoorBtn);
  story.pictureWhen("way-to-the-door", rolls(mission.playerPersDoors, 0.6f), 0);
  story.pictureWhen("cable-car", films(mission.playerPersDoorView), 1);
  story.pictureWhen("cabin", [&] { return mission.playerPersDoorView->fieldOfView < 8; });
  for (float share : {0.1f, 0.9f}) story.pictureWhen("mountain", rolls(mission.spot4, share), 0);
  story.pictureWhen(
      "may-they-get-off", [&] { return mission.openDoors->isActiveInScene(); }, 0.5f);
  story.level.driver.tap(*mission.openDoors);
  // While this camera stays active the second round does not wait for a new moment: the pictures
  // come 3 and 6 after it starts.
  for (int i = 0; i < 2; ++i) story.pictureWhen("getting-off", films(mission.spot5), 3);
  // The view must widen past 14, 35 and 60 in turn, so the values have to rise for the pictures to
  // differ.
  for (float view : {14.0f, 35.0f, 60.0f})
    story.pictureWhen(
        "forgotten",
        [&] { return films(mission.stationMasterCabinView)() && mission.stationMasterCabinView->fieldOfView > view; },
        0);
  story.report("finished");
});

}  // namespace
