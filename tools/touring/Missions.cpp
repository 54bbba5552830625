// The career's two missions and two challenges, and the conversation forms and hints that stories will use.
#include "Tour.h"
#include "events/ChapterTrip.h"
#include "events/challenges/ChallengeEvent.h"
#include "events/conversations/CutSceneMessengers.h"
#include "events/help/HelpController.h"
#include "events/help/HelpControllerForMessageType.h"
#include "missions/maintenance/MaintenanceEvent.h"
#include "trip/cab/DrivingController.h"

namespace {

// Plays the career's chapters with the test driver and takes pictures at the moments that matter,
// then shows conversation forms and hints without a chapter's story. A chapter is opened from the
// menu, and pictureWhen then drives until a condition holds. The conditions read the live trip
// whenever they are called, so they must be waited for in the order in which the chapter brings
// them about.
void open(Tour& tour, CareerGenerationType chapter) {
  if (MainController::instance) tour.trip.game.kill();
  tour.startAtMenu();
  if (!startChapter(tour.trip, chapter)) throw Error("The trip does not start");
}

// Throws if the moment doesn't come, so a picture is never saved under a wrong name. The delay
// lets what the moment sets off appear; 0 suits moments defined by a distance, which would change
// while waiting.
void pictureWhen(Tour& tour, const std::string& name, const std::function<bool()>& moment, float later = 0.4f) {
  if (!tour.driver.driveUntil(moment)) throw Error("The trip does not come to: " + name);
  tour.driver.wait(later);
  tour.picture(name);
}

bool offersReply() { return !radio().responsesBtns.empty(); }

// The result outlives this call, so it copies both arguments. The positions are read anew at each
// test.
auto within(float metres, Ref<SceneObject> place) {
  return [=] { return distance(place->position(), Game::player->position()) < metres; };
}

const Stretch chainPull("chain-pull", [](Tour& tour) {
  open(tour, CareerGenerationType::chainPull);
  tour.driver.startEngine();
  // A reference to the live cards: the conditions below see a text as soon as it is filled in.
  const auto& cards = conversations().communicationUIManager->_cutSceneCommunicationMessenger->characterConversation;
  pictureWhen(tour, "pulled", offersReply);
  pictureWhen(
      tour, "guard", [&] { return !cards[0]->characterDialogue->text.empty(); }, 1.5f);
  pictureWhen(
      tour, "passenger", [&] { return !cards[1]->characterDialogue->text.empty(); }, 1.5f);
  // The picture needs a reply on offer while the train already moves, which a driver who waits for
  // the guard wouldn't bring about.
  tour.driver.waitsForGuard = false;
  pictureWhen(tour, "moved-too-early", [] { return offersReply() && PlayerTrainManager::speed > 1; });
});

const Stretch maintenance("maintenance", [](Tour& tour) {
  open(tour, CareerGenerationType::Maintenance);
  tour.driver.startEngine();
  pictureWhen(tour, "warning", offersReply);
  // The distances must fall, since the train only comes nearer: with 145 before 165, the second
  // condition would hold at once.
  for (int metres : {222, 165, 145, 32})
    pictureWhen(tour, text(metres) + "-metres",
                within(static_cast<float>(metres), currentMission<MaintenanceEvent>()->position_object), 0);
  pictureWhen(tour, "platform", offersReply);
});

const Stretch challenges("challenges", [](Tour& tour) {
  open(tour, CareerGenerationType::Brake_Competitive);
  pictureWhen(tour, "braking-help", TestDriver::offersChallenge);
  pictureWhen(
      tour, "count-down", [] { return currentMission<ChallengeEvent>()->isTripStarted; }, 1.5f);
  pictureWhen(tour, "braking", [] { return PlayerTrainManager::speed < 50; });

  // Ends the braking trip first, as two trips can't be open together.
  open(tour, CareerGenerationType::NewTopSpeed_Competitive);
  pictureWhen(tour, "top-speed-help", TestDriver::offersChallenge);
  pictureWhen(tour, "finish", within(9, currentMission<TopSpeedCompetiveEvent>()->finishLinePoint), 0);
});

const Stretch conversationForms("conversations", [](Tour& tour) {
  open(tour, CareerGenerationType::Normal);
  RunningTrip::startEngine();
  Ref<SceneObject> script = spawn("missions/chain-pull");
  // Both phrases belong to the spawned script and are changed there before they are sent, so no
  // chapter has to run.
  Ref<Phrase> guard = script->child("who")->find<Phrase>(), passenger = script->child("who 2")->find<Phrase>();
  guard->backgroundData = {{TypeOfBackGround::cabin}};
  passenger->backgroundData = {{TypeOfBackGround::platform_day}};
  guard->rewardItem = RewardItem::walkie;
  using enum ModeOfCommunication;
  for (ModeOfCommunication mode : {phoneConverstion, faceToFace, singlePerson}) {
    guard->communicationMode = mode;
    conversations().SendPhrase(guard);
    // The form for speaking face to face gets 4 seconds instead of 1.5 before its picture.
    tour.driver.wait(mode == faceToFace ? 4 : 1.5f);
    tour.picture(nameOf(mode));
    // Ends the phrase before the same one is sent again in the next form.
    conversations().breakOff();
  }

  HelpController& help = *RunningTrip::hub().helpController;
  spawn("help/hold-bar", help.object());
  help.helpControllerForMessageType->ShowHelp(CharacterSides::Left, "Guard",
                                              "Let her stop. I'll walk up and have a look.",
                                              RunningTrip::hub().drivingControls->accelerationHandle);
  help.LeverAnimationStart(true, 1, false);
  help.helpConversationDisplay->ShowWarningMessage(9, -1, "", "MAINTAIN SPEED BELOW 50");
  tour.driver.wait(3);
  tour.picture("hints");
});

}  // namespace
