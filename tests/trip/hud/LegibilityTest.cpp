// Every state of a trip's screen, in every language: large enough for thumbs and eyes, and the line stays in view.
#include <filesystem>
#include <regex>

#include "ExpectLegible.h"
#include "core/texts/LocalizationManager.h"
#include "events/conversations/WalkiTalkieMessenger.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "platform/interface/DropDown.h"
#include "platform/services/Files.h"
#include "presentation/cameras/CameraController.h"
#include "trip/cab/CabNotification.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/InTheCab.h"
#include "trip/doors/DoorScript.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

namespace {

std::set<std::string> objectivesOfAllStories() {
  const std::regex objective(R"--("objectiveMessage": "([^"]+)")--");
  std::set<std::string> found;
  for (const auto& file : std::filesystem::recursive_directory_iterator(assetFolder() + "/templates/missions")) {
    if (file.path().extension() != ".json") continue;
    const std::string content = readFile(file);
    for (std::sregex_iterator each(content.begin(), content.end(), objective), end; each != end; ++each)
      found.insert((*each)[1]);
  }
  return found;
}

struct Legibility : InTheCab, testing::WithParamInterface<int> {
  static std::string language() { return LocalizationManager::instance->languageName[GetParam()]; }
  static void check(const std::string& state) { expectLegible(language() + ", " + state); }
  // While driving, nothing but messages lies over the middle, where the line is.
  static void checkView() {
    const auto width = static_cast<float>(screenWidth()), height = static_cast<float>(screenHeight());
    const Rect middle{0.27f * width, 0.15f * height, 0.39f * width, 0.85f * height};
    for (const Ref<Image>& image : hub().object().findAllBelow<Image>()) {
      const Canvas& canvas = *image->object().findAbove<Canvas>();
      if (canvas.outermost().place != CanvasPlace::screen || image->color.a == 0 ||
          !legible::isVisible(image->object()))
        continue;
      const Rect place = image->object().find<Rectangle>()->worldRect();
      EXPECT_FALSE(place.x < middle.x + middle.width && middle.x < place.x + place.width &&
                   place.y < middle.y + middle.height && middle.y < place.y + place.height)
          << language() << ": " << image->object().path();
    }
  }
  static void showObjective(const char* message) {
    auto data = Shared<ObjectiveData>::make();
    *data = {.objectiveMessage = message, .delay = 30};
    hub().objectivesCanvasController->ObjectiveDisplay(data);
  }
  // The guard speaks, and two replies wait.
  static Ref<Phrase> radioCall() {
    Ref<Phrase> replies = SceneObject::make("replies")->add<Phrase>(), call = SceneObject::make("call")->add<Phrase>();
    replies->_communicatorType = CommunicatorType::respone;
    replies->contents = {{{{"Confirmed. Right away!"}}}, {{{"Sorry, Guard. My mistake."}}}};
    call->contents = {{{{"I'm resetting the valve. Don't move until I say so."}}, replies}};
    for (const Ref<Phrase>& each : {call, replies}) {
      each->characterName = CharacterName::guard;
      each->whoIsTalking = CharacterType::others;
      each->communicationMode = ModeOfCommunication::wireless;
    }
    return call;
  }
};

TEST_P(Legibility, FromTheKeyToThePhoto) {
  ASSERT_TRUE(trip.prepare({.via = {StationName::Chennai, StationName::Arakkonam}, .hour = 10}));
  MainController::optionData->language = GetParam();
  ASSERT_TRUE(RunningTrip::open());
  runSeconds(6);
  check("at the key");
  ASSERT_TRUE(RunningTrip::startEngine(true));
  runSeconds(2);
  check("doors");
  hub().doorScript->doorControl->askToClose(true);
  check("open doors");

  DoorScript::DoorTaskHandled = true;
  throttle(60);
  runSeconds(12);
  check("driving");
  checkView();
  Label& timetable = *hub().object().child("hud/all/clock/plate/unit")->find<Label>();
  for (const Ref<CityClass>& city : MainController::routeInfo->cities)
    for (const std::string& time : {MessageSystemFunctions::GetArrivalMessage(0, 12, cityName(*city)),
                                    MessageSystemFunctions::GetDepartureMessage(0, 12, cityName(*city))}) {
      timetable.text = time;
      legible::checkLetters(timetable, language() + ", timetable: ");
    }
  TestDriver().showSideBar();
  CabNotification::_instance->CallNotification(LocalizationManager::TextWritten("MARKER LIGHT - OFF"));
  runSeconds(0.8f);
  check("switches");

  hub().objectivesCanvasController->objectiveTimerContainer->TimerUpdate("02:45");
  showObjective("Reach the hospital before the oxygen runs out");
  runSeconds(2);
  check("objective");
  Label& objective = *hub().objectivesCanvasController->object().findBelow<ObjectivesCard>()->objectiveDetails;
  for (const std::string& message : objectivesOfAllStories()) {
    objective.text = LocalizationManager::TextWritten(message);
    legible::checkLetters(objective, language() + ", objective: ");
  }

  trip.record().currentStop().expressName = "Mumbai Ahmedabad Double Decker";  // the longest of all
  hub().communicationManager->SendPhrase(radioCall());
  runSeconds(4);
  check("radio");
  hub().communicationManager->communicationUIManager->_WalkiTalkieMessenger->menu->setActive(false);

  MessageSystem& messages = *hub().messageSystem;
  for (int id = 1; id <= 56; ++id) {
    const Message& message = *messages.message[id];
    MessageCard& card =
        message.messageType == MessageCardType::SpecialMessage ? *messages.specialActiveCard : *messages.activeCard;
    card.InitiateMessage(message, id);
    runSeconds(0.1f);
    for (const Ref<Label>& text : {card.messageText, card.header}) {
      text->object().find<CanvasGroup>()->alpha = 1;
      legible::checkLetters(*text, language() + " message: ");
    }
  }
  runSeconds(2.5f);
  const Rect warning = messages.specialActiveCard->allBG[1]->object().find<Rectangle>()->worldRect();
  const Rect clock = hub().object().child("hud/all/clock")->find<Rectangle>()->worldRect();
  EXPECT_LE(warning.x + warning.width, clock.x) << "A warning hides when to leave";

  hub().cameraController->dropdown->open();
  runSeconds(0.2f);
  check("cameras");
  hub().cameraController->dropdown->close();

  RunningGame::tap(&hub().pauseMenuManager->pause_btn->object());
  runSeconds(0.6f);
  check("pause");
  RunningGame::tap(&hub().pauseMenuManager->photo_btn->object());
  runSeconds(0.6f);
  check("photo");
}

INSTANTIATE_TEST_SUITE_P(InEachLanguage, Legibility, testing::Range(0, 9));

}  // namespace
