/*
 * Sends short chains of phrases through the conversation system and checks how each form of
 * communication shows, times and ends them. The fixture listens to CommunicationEvent and collects
 * the reported answers, so most tests need only compare a list to know which steps ran and in what
 * order. The radio gets tests of its own for layout, replies and reading time, since it keeps its
 * lines as bubbles and offers buttons. Waits are in game time and matter: many checks fall
 * deliberately between two stages of a talk.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/records/OptionsData.h"
#include "events/ChapterTrip.h"
#include "events/conversations/CutSceneMessengers.h"
#include "events/cutscenes/Actor.h"
#include "events/help/HelpController.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"
#include "trip/TestDriver.h"

namespace {

using enum ModeOfCommunication;

struct Conversations : testing::Test {
  RunningTrip trip;
  TestDriver driver;
  List<int> answers;

  void SetUp() override {
    ASSERT_TRUE(startChapter(trip, CareerGenerationType::Normal));
    // Stores the answer number of each reported block in order of arrival. Tests that play several
    // talks clear the list between them or expect the numbers to add up.
    conversations().CommunicationEvent.add(
        &conversations(),
        std::function<void(const CommData&)>([this](const CommData& block) { answers.add(block.response_action); }));
  }
  // Makes a phrase with a single block, spoken by the guard and without audio. Chains are built
  // from the inside out, because the following step must exist before it can be passed as next; a
  // null next ends the talk.
  static Ref<Phrase> step(ModeOfCommunication mode, const std::string& line, int answer, Ref<Phrase> next = nullptr) {
    Ref<Phrase> phrase = SceneObject::make("step")->add<Phrase>();
    phrase->characterName = CharacterName::guard;
    phrase->whoIsTalking = CharacterType::others;
    phrase->communicationMode = mode;
    phrase->contents = {{{{line, {}, Expression::happy}}, next, answer}};
    return phrase;
  }
  // Starts as a step whose block is the reply "Yes" with answer 1 and adds a second block, "No",
  // with answer 2. The order matters, as the first reply is the one taken when nobody taps.
  static Ref<Phrase> choice() {
    Ref<Phrase> phrase = step(wireless, "Yes", 1);
    phrase->_communicatorType = CommunicatorType::respone;
    phrase->contents.add({{{"No"}}, nullptr, 2});
    return phrase;
  }
  static CommunicationUIManager& screens() { return *conversations().communicationUIManager; }
  // Gives false if the talk has not ended by the time runUntil gives up, so callers can assert on
  // it.
  bool finish() {
    return runUntil([] { return !conversations().isTalking(); });
  }
};

TEST_F(Conversations, EveryFormFollowsItsChainAndThenLetsTheTouchesThrough) {
  const std::pair<ModeOfCommunication, Ref<ConversationManager>> forms[]{
      {faceToFace, screens()._faceToFaceCommunicationMessenger},
      {phoneConverstion, screens()._phoneCommunicationMessenger},
      {singlePerson, screens()._singlePersonCommunicationMessenger},
      {cutScene, screens()._cutSceneCommunicationMessenger}};
  for (const auto& [mode, form] : forms) {
    answers.clear();
    // The middle step carries answer 0 to show that a zero is reported like any other number: the
    // expected list is 1, 0, 3.
    Ref<Phrase> first = step(mode, "One", 1, step(mode, "Two words", 0, step(mode, "Three", 3)));
    first->backgroundData = {{TypeOfBackGround::cabin, TypeOfBgMusic::Menu_bg_new}};
    conversations().SendPhrase(first);
    driver.wait(1);
    EXPECT_EQ(form->panel->alpha, 1) << nameOf(mode);
    EXPECT_EQ(screens().bgMusic->isPlaying(), mode != singlePerson);
    // Music plays at a tenth of the player's slider, so a slider at 0.5 gives a volume of 0.05.
    EXPECT_FLOAT_EQ(screens().bgMusic->volume, 0.1f * MainController::optionData->audioData[0].audioPlaySlider);
    ASSERT_TRUE(finish());
    // The panel gets this long to fade after the talk. One that stayed invisible but still blocked
    // touches would swallow taps meant for the controls beneath.
    driver.wait(0.6f);
    EXPECT_EQ(answers, (List<int>{1, 0, 3})) << nameOf(mode);
    EXPECT_EQ(form->panel->alpha, 0);
    EXPECT_FALSE(form->panel->blocksTouches || screens().bgMusic->isPlaying());
  }
}

TEST_F(Conversations, EveryMoodHasItsTuneAndEveryPlaceItsNoise) {
  // Sets count distinct clips: moods that share a tune count once, and those without one are
  // skipped.
  std::set<std::string> tunes, places;
  for (const TypeOfBgMusic mood : allOf<TypeOfBgMusic>())
    if (const auto tune = screens().GetBgMusic(mood)) tunes.insert(tune->name());
  for (const TypeOfBgambient place : allOf<TypeOfBgambient>())
    if (const auto noise = screens().GetBgAmbient(place)) places.insert(noise->name());
  EXPECT_EQ(tunes.size(), 10u);
  EXPECT_EQ(places.size(), 6u);
}

TEST_F(Conversations, TheRadioShowsTheWholeNewestLineAndHidesLittleElse) {
  const auto box = [](const Component& widget) { return widget.object().find<Rectangle>()->worldRect(); };
  const std::string order =
      "The tunnel is closed, and so is the road: forty metres of snow lie on both. Take the engine "
      "to the camp, couple the coaches that stand there, and bring everybody back before dark. "
      "Do not sound the horn on the way.";
  for (const std::string& line : {std::string("Ready?"), order}) {
    conversations().SendPhrase(step(wireless, line, 0, choice()));
    ASSERT_TRUE(runUntil([] { return radio().responsesBtns.count() == 2; }));
    driver.wait(0.2f);
    // Rectangles are read right below, so the layout must be brought up to date with the newest
    // bubble first.
    layOutNow();
    const auto bubble = box(*radio().replies.back()),
               frame = box(*radio().scrollView->content->object().parent()->find<Rectangle>());
    // The y axis points up, so y plus height is the top edge. The bubble's top and bottom must
    // both lie within the frame, give or take one unit.
    EXPECT_LE(bubble.y + bubble.height, frame.y + frame.height + 1) << "its beginning has scrolled away";
    EXPECT_GE(bubble.y, frame.y - 1);
    const float share = box(*radio().menu->find<Rectangle>()).height / static_cast<float>(screenHeight());
    EXPECT_LT(share, line == order ? 0.65f : 0.42f);
    // Answering ends the talk, so the next line starts with no reply pending.
    driver.tap(radio().responsesBtns[0]->object());
    ASSERT_TRUE(finish());
  }
}

TEST_F(Conversations, TheRadiosIconFollowsItsVoice) {
  conversations().SendPhrase(step(wireless, "One", 0, step(wireless, "Two", 0)));
  float loudest = 0;
  // Samples the icon until the second bubble appears, which covers the whole time the first line
  // is on show.
  ASSERT_TRUE(runUntil([&] {
    loudest = std::max<float>(loudest, radio().speakerIcon->fill);
    return radio().replies.count() == 2;
  }));
  EXPECT_GT(loudest, 0.55f) << "at rest it is 0.47";
  driver.wait(1);
  EXPECT_FLOAT_EQ(radio().speakerIcon->fill, 0.47f);
}

TEST_F(Conversations, ANewStepReplacesTheRunningOneExceptInAMeeting) {
  for (ModeOfCommunication mode : {wireless, phoneConverstion, faceToFace, singlePerson, cutScene}) {
    answers.clear();
    conversations().SendPhrase(step(mode, "The older line", 1));
    driver.wait(0.3f);
    conversations().SendPhrase(step(mode, "The newer line", 2));
    driver.wait(6);
    // The list must hold exactly one number, so the step that lost reports nothing. A meeting
    // keeps the older line and gives 1; the other forms switch to the newer and give 2.
    EXPECT_EQ(answers, List<int>{mode == faceToFace ? 1 : 2}) << nameOf(mode);
  }
}

TEST_F(Conversations, AMeetingIsTypedHurriedAndHeldByItsGift) {
  FaceToFacCutSceneMessenger& meeting = *screens()._faceToFaceCommunicationMessenger;
  Ref<Phrase> phrase = step(faceToFace, "a b c d e f g h i j", 1);
  // The line gets a sound so that the check after the skip can prove that the tap silences it.
  phrase->contents[0].content[0].dialogueAudio = radio().walkieTalkie_noise_clip;
  phrase->rewardItem = RewardItem::walkie;
  phrase->stateOfConversionUi = StateOfConversionUi::Open;
  conversations().SendPhrase(phrase);
  // One and a half word delays after the opening lies midway between the second word and the
  // third, so slight shifts in timing do not alter the text.
  driver.wait(0.2f + 1.5f * meeting.wordDelay);
  EXPECT_EQ(meeting.characterDialogue->text, "a b");
  EXPECT_EQ(meeting.characterName->text, "Raman");
  // The first tap on a line still being typed completes it and does not end the step.
  driver.tap(meeting.skipButton[0]->object());
  driver.wait(0.2f);
  EXPECT_EQ(meeting.characterDialogue->text, "a b c d e f g h i j");
  EXPECT_FALSE(screens().messageAudio->isPlaying());

  driver.wait(20);
  EXPECT_TRUE(answers.empty());
  EXPECT_FALSE(meeting.skipButton[0]->object().isActive()) << "only the gift takes the talk on";
  driver.tap(meeting.rewardItemController->accept->object());
  driver.wait(1);
  EXPECT_TRUE(meeting.skipButton[0]->object().isActive());
  EXPECT_EQ(answers, List<int>{1});
  // The phrase asked for an open screen, so the panel stays up even after the answer has been
  // reported.
  EXPECT_EQ(meeting.panel->alpha, 1);
}

TEST_F(Conversations, TheRadioTakesTheTappedReplyOrAfterEightSecondsTheFirst) {
  const auto offered = [] { return radio().responsesBtns.count() == 2; };
  conversations().SendPhrase(step(wireless, "Ready?", 0, choice()));
  ASSERT_TRUE(runUntil(offered));
  EXPECT_EQ(radio()._theirDesignation->text, "Raman");
  EXPECT_EQ(trip.hub().helpController->helpIcon->object().parent()->find<PhraseBtn>(), radio().responsesBtns[0]);
  driver.tap(radio().responsesBtns[1]->object());
  // Longer than the eight seconds after which a reply is chosen automatically, so a timer that
  // survived the tap would add a third answer.
  driver.wait(10);
  EXPECT_EQ(answers, (List<int>{0, 2}));

  // Closing the panel takes the buttons away, and must not leave a mission waiting.
  conversations().SendPhrase(choice());
  ASSERT_TRUE(runUntil(offered));
  radio().autoSkip = true;
  driver.tap(radio().back_btn->object());
  // Eight seconds after closing there is still no answer, and one second later there is. The added
  // 1 is the first reply, chosen although its button is gone.
  driver.wait(8);
  EXPECT_EQ(answers.count(), 2);
  driver.wait(1);
  EXPECT_EQ(answers, (List<int>{0, 2, 1}));

  driver.tap(screens().walkie_talkie_btn->object());
  driver.tap(screens()._communicatorSelection->communicator_btns[0]->object());
  List<std::string> bubbles;
  for (const Ref<PhraseBtn>& bubble : radio().replies) bubbles.add(bubble->content->text);
  // Bubbles from both talks are kept, oldest first, and the reply chosen by the timer appears like
  // a tapped one.
  EXPECT_EQ(bubbles, (List<std::string>{"Ready?", "No", "Yes"}));
  EXPECT_EQ(radio()._theirLocation->text, "Arakkonam");
}

// Nobody reads faster because the English is shorter, or waits because their letters take more bytes.
TEST_F(Conversations, ALineStaysForAsLongAsItsTranslationTakesToRead) {
  const std::string english = "Twelve. I'll count.";
  const auto shownFor = [&](const std::string& line) {
    const double from = gameTime();
    conversations().SendPhrase(step(cutScene, line, 1));
    // Lets the talk get under way, since finish() returns at once when nobody is talking. It
    // counts equally in both measurements and so cancels out.
    driver.wait(0.5f);
    finish();
    return gameTime() - from;
  };
  const double inEnglish = shownFor(english);
  // The Hindi line has 20 code points in 54 bytes, against 19 letters in English. Timing by bytes
  // would hold it for nearly three times as long.
  EXPECT_NEAR(shownFor("बारह। मैं गिन लूँगा।"), inEnglish, 0.8) << "as many letters, in three bytes each";
}

// Many scenes are filmed the other way round on a platform to the other side.
TEST_F(Conversations, WhoStandsOnTheRightOfThePictureSpeaksFromThere) {
  const auto& cards = screens()._cutSceneCommunicationMessenger->characterConversation;
  const auto placeOf = [](const Component& widget) {
    return widget.object().find<Rectangle>()->centre().x / static_cast<float>(screenWidth());
  };
  const Ref<SceneObject> mark = SceneObject::make("mark");
  const Ref<Actor> player = stage::enter("Karthik", mark), guard = stage::enter("Raman", mark);
  // Places a person by their share of the picture's width, so x below 0.5 is the left half
  // whatever the camera looks at.
  const auto putAt = [](Actor& person, float x) {
    person.object().setPosition(Camera::main()->viewToWorld({x, 0.4f, 5}));
  };
  // Goes to the other side and back again, so a layout left over from the previous talk would
  // fail.
  for (const bool isPlayerRight : {false, true, false}) {
    putAt(*player, isPlayerRight ? 0.6f : 0.4f);
    putAt(*guard, isPlayerRight ? 0.3f : 0.7f);
    Ref<Phrase> reply = step(cutScene, "Two", 0);
    reply->characterName = CharacterName::playeruniform;
    reply->whoIsTalking = CharacterType::player;
    conversations().SendPhrase(step(cutScene, "One", 0, reply));
    driver.wait(0.5f);
    // Moves the player across the middle after the talk has begun. The expected side remains the
    // one held at its start.
    putAt(*player, isPlayerRight ? 0.2f : 0.8f);  // whoever walks about keeps their side
    ASSERT_TRUE(runUntil([&] { return cards[0]->characterDialogue->text == "Two"; }));
    // Card 0 shows the player's line and card 1 belongs to the guard, so their portraits must be
    // on opposite sides.
    EXPECT_EQ(placeOf(*cards[0]->characterIcon) > 0.5f, isPlayerRight);
    EXPECT_EQ(placeOf(*cards[1]->characterIcon) > 0.5f, !isPlayerRight);
    EXPECT_EQ(placeOf(*cards[0]->characterDialogue) < 0.5f, isPlayerRight) << "the line is beside the portrait";
    ASSERT_TRUE(finish());
  }
}

// The radio's panel has room for one.
TEST_F(Conversations, TheRadiosNextLineWaitsUntilTheLastHasBeenRead) {
  const std::string order = "The other track is closed. Keep below thirty until you have passed the last lamp.";
  conversations().SendPhrase(step(wireless, order, 0, step(wireless, "Two", 0)));
  const auto shows = [](int lines) { return runUntil([=] { return radio().replies.count() == lines; }); };
  ASSERT_TRUE(shows(1));
  const double from = gameTime();
  ASSERT_TRUE(shows(2));
  constexpr float lettersASecond = 20;
  // The order has 81 letters, so at 20 a second the next line may not appear before 4.05 seconds.
  EXPECT_GT(gameTime() - from, static_cast<float>(order.size()) / lettersASecond);
}

}  // namespace
