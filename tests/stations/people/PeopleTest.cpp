#include <gtest/gtest.h>

#include "platform/assets/Templates.h"
#include "stations/people/CommonPeople.h"
#include "stations/people/FollowBehaviour.h"

namespace {

// The platform behind the main menu, with its people.
struct Platform : testing::Test {
  Ref<SceneObject> station = spawn("landscape/scenery/station-morning");
  List<Ref<CommonPeople>> people = station->findAllBelow<CommonPeople>();

  Platform() { play(3); }
  ~Platform() override { station->destroyNow(); }
  static void play(float duration) {
    for (int frame = 0; frame < static_cast<int>(duration * 60); ++frame) runFrame();
  }
};

TEST_F(Platform, PeoplePassTheTime) {
  ASSERT_GT(people.count(), 5);
  List<PeopleActions> seen;
  List<Vector3> before;
  for (const Ref<CommonPeople>& person : people) before.add(person->object().position());
  for (int turn = 0; turn < 200; ++turn) {
    play(1);
    for (const Ref<CommonPeople>& person : people) {
      if (!seen.contains(person->peopleAction)) seen.add(person->peopleAction);
      EXPECT_NEAR(person->object().position().y, 0.42f, 0.05f) << person->object().name();
      if (!person->actionRunning) continue;
      EXPECT_EQ(person->newsPaper->isActive(), person->peopleAction == PeopleActions::News);
      EXPECT_EQ(person->bottle->isActive(), person->peopleAction == PeopleActions::Drinking);
    }
  }
  EXPECT_EQ(seen.count(), 11);  // at rest, walking, and nine ways to wait
  int strolled = 0;
  for (int i = 0; i < people.count(); ++i) strolled += distance(people[i]->object().position(), before[i]) > 1;
  EXPECT_GT(strolled, people.count() / 2);
}

TEST_F(Platform, NobodyTakesTheSpotOfAnother) {
  const Ref<PlatformPeople> platform = people[0]->currentPlatform;
  const int spots = platform->peoplePositions.count();
  play(120);
  EXPECT_EQ(platform->peoplePositions.count(), spots);
  for (const Ref<CommonPeople>& person : people)
    for (const Ref<CommonPeople>& other : people)
      if (person != other) {
        EXPECT_NE(person->occupiedPosition, other->occupiedPosition);
      }
}

TEST_F(Platform, WhoIsCalledAwayLetsEverythingDrop) {
  Ref<CommonPeople> person = people[0];
  for (int wait = 0; wait < 600 && !person->sideObjectsActive; ++wait) play(0.5f);
  ASSERT_TRUE(person->sideObjectsActive);
  person->StopPeopleAction();
  person->StopRoutines();
  play(20);
  EXPECT_EQ(person->location, Location::InTrain);
  EXPECT_FALSE(person->sideObjectsActive);
  EXPECT_FALSE(person->actionRunning);
}

TEST_F(Platform, AChildWalksAfterItsMotherAndStandsWhenSheDoes) {
  Ref<CommonPeople> mother = people[0];
  mother->StopPeopleAction();
  mother->agent->standStill();
  Ref<SceneObject> hand = SceneObject::make("hand", mother->object());
  hand->setLocalPosition({0.7f, 0, 0});
  Ref<SceneObject> child = spawn("models/people/boy.glb", station);
  child->setPosition(mother->object().position() + Vector3{0, 0, 6});
  child->add<NavAgent>();
  Ref<Animator> moves = child->add<Animator>();
  moves->states = mother->controller->states;
  Ref<FollowBehaviour> follower = child->add<FollowBehaviour>();
  follower->parentController = mother->controller;
  follower->destination = hand;
  play(2);
  EXPECT_EQ(moves->state(), "Walk");
  play(20);
  EXPECT_LT(distance(child->position(), hand->position()), 1);
  EXPECT_EQ(moves->state(), "Idle");
}

}  // namespace
