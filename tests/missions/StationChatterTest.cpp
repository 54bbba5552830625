/*
 * Plays a short scripted conversation on a platform and checks what is shown as time passes. The
 * fixture builds the stage by hand: one object carries the conversation system and the script, and
 * a bubble with a label below it serves as the model for speech. People are added by type, which
 * is how the script names its speakers. The test starts the conversation as a coroutine and then
 * looks at texts and bubbles at chosen moments, so its waits depend on the typing speed and the
 * pauses.
 */
#include "missions/firstday/StationChatter.h"

#include <gtest/gtest.h>

#include "Complaints.h"
#include "platform/motion/Animator.h"
#include "trip/RunningTrip.h"

namespace {

struct StationChatter : testing::Test {
  RunningTrip trip;
  Ref<SceneObject> platform;
  Ref<ConversationSystem> system;
  Ref<PeoplePhrase> script;

  void SetUp() override {
    ASSERT_TRUE(trip.game.startAtMenu());
    platform = SceneObject::make("platform");
    system = platform->add<ConversationSystem>();
    script = platform->add<PeoplePhrase>();
    system->canvas = SceneObject::make("canvas", platform);
    system->canvas->add<Canvas>();
    system->dialogModel = SceneObject::make("bubble", platform);
    system->dialogModel->add<Rectangle>();
    SceneObject::make("text", system->dialogModel)->add<Label>();
  }

  Ref<CommonPeopleBehaviour> person(PeoplePhraseTypes type) {
    const Ref<SceneObject> figure = SceneObject::make("person", platform);
    const Ref<CommonPeopleBehaviour> person = figure->add<CommonPeopleBehaviour>();
    person->peopleType = type;
    person->controller = figure->add<Animator>();
    person->controller->states = Asset<AnimatorStates>::load("templates/people/passenger.json");
    return person;
  }
};

// A letter of an Indian script comes with its vowel sign: without it, the sign would stand on a dotted circle.
TEST_F(StationChatter, TypesOneLineAfterTheOtherAndSkipsAnAbsentSpeaker) {
  using enum PeoplePhraseTypes;
  const Ref<CommonPeopleBehaviour> man = person(Man1), woman = person(Women1);
  // Nobody of type Man3 is on the platform, so the second line must bring the complaint expected
  // below and no stop. The third is a single letter made of two code points.
  script->phrases = {{Man1, "Tea?"}, {Man3, "Coffee!"}, {Women1, "\u0b9f\u0bc0"}};
  const Ref<Camera> eye = platform->add<Camera>();
  expectComplaint("nobody says \"Coffee!\"");
  system->start(system->ConversationWithPeople(eye, {man, woman}, script));
  // The letters due at 0, 0.05 and 0.10 s are out by now; the question mark would follow at 0.15.
  runSeconds(0.12f);  // 0.05 s for each letter
  EXPECT_EQ(man->dialogText->text, "Tea");
  EXPECT_FALSE(woman->dialogModel->isActive());
  runSeconds(2.1f);  // the rest, and the longest pause
  EXPECT_FALSE(man->dialogModel->isActive());
  EXPECT_TRUE(script->isConversationRunning);
  runSeconds(2.1f);
  EXPECT_FALSE(script->isConversationRunning);
  EXPECT_FALSE(woman->dialogModel->isActive());
}

}  // namespace
