// The stories' people: their portraits, and what scripts can have them do.
#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "events/conversations/CommunicationManager.h"
#include "events/cutscenes/Actor.h"
#include "missions/StoryEvent.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/Animator.h"
#include "platform/motion/VirtualCamera.h"
#include "stage/Stage.h"
#include "trip/RunningTrip.h"

namespace {

const std::string arm = "root/hips/spine/chest/shoulder_right/upper_arm_right/lower_arm_right/hand_right";

struct Cast : testing::Test {
  EmptyStage stage;
  Ref<SceneObject> here = SceneObject::make("here"), there = SceneObject::make("there");
};

TEST(Portraits, HaveAPortraitForEveryExpression) {
  const CommunicationManager& hub = *findTemplate("conversations/hub")->find<CommunicationManager>();
  for (const CharacterDetails& each : hub.characterDetails)
    for (Expression expression : allOf<Expression>()) {
      if (expression == Expression::none) continue;
      const auto speaker = findCharacter(hub.characterDetails, each.typeOfCharacter, expression);
      ASSERT_TRUE(speaker) << nameOf(each.typeOfCharacter) << " " << nameOf(expression);
      EXPECT_TRUE(speaker->characterReactions[0].characterIcon) << nameOf(each.typeOfCharacter);
    }
}

TEST_F(Cast, WalkUpToEachOtherAndTheirHandsMeet) {
  there->setPosition({3, 0, 0});
  const Ref<Actor> rajiv = stage::enter("Rajiv", here), kavitha = stage::enter("Kavitha", there);
  rajiv->start(rajiv->walkUpTo(kavitha));
  runSeconds(2);
  EXPECT_EQ(rajiv->object().find<Animator>()->state(), "walk");
  runSeconds(4);
  rajiv->act("shake hands");
  kavitha->act("shake hands");
  runSeconds(1);
  EXPECT_LT(dot(rajiv->object().forward(), kavitha->object().forward()), -0.99f);
  EXPECT_LT(distance(rajiv->object().child(arm)->position(), kavitha->object().child(arm)->position()), 0.1f);
}

TEST_F(Cast, LookAsFarAsANeckTurns) {
  const Ref<Actor> amma = stage::enter("Amma", here);
  const Ref<SceneObject> head = amma->object().child("root/hips/spine/chest/neck/head");
  const auto yaw = [&] { return std::atan2(head->forward().x, head->forward().z) * toDegrees; };
  for (const auto& [aside, expected] : {std::pair(1.0f, 45.0f), std::pair(-50.0f, -68.0f)}) {
    there->setPosition({aside, head->position().y, 1});
    amma->lookAt(there);
    runSeconds(1);
    EXPECT_NEAR(yaw(), expected, 15);
  }
  amma->lookAt(nullptr);
  runSeconds(1);
  EXPECT_NEAR(yaw(), 0, 15);
}

// The camera stands too low for a tall person so close. Once he has left, the picture is the authored one again.
TEST_F(Cast, KeepTheirHeadsBelowTheBarOfACutScene) {
  const Ref<SceneObject> rig = spawn("Assets/Cutscene Controller");
  const Ref<VirtualCamera> shot = SceneObject::make("shot")->add<VirtualCamera>();
  shot->fieldOfView = 34;
  shot->object().setPosition({0, 0.5f, -1.2f});
  const Ref<Actor> raman = stage::enter("Raman", here);
  runFrame();
  const Vector3 head = rig->child("camera")->find<Camera>()->worldToScreen(raman->topOfHead());
  EXPECT_LT(head.y, rig->child("overlay/upper bar")->find<Rectangle>()->worldRect().y);
  EXPECT_GT(head.y, 0.5f * float(screenHeight()));

  const SceneObject& eye = *rig->child("camera");
  EXPECT_GT(eye.forward().y, 0.02f);
  shot->fieldOfView = 10;
  runSeconds(0.1f);
  EXPECT_NEAR(eye.forward().y, 0, 0.001f) << "a telescope shows what it is pointed at";
  shot->fieldOfView = 34;
  runSeconds(1);
  EXPECT_GT(eye.forward().y, 0.02f);
  raman->object().setActive(false);
  runSeconds(6);
  EXPECT_NEAR(eye.forward().y, 0, 0.001f);
}

TEST(Listeners, GoOnWithWhatTheirSetHasThemDo) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start());
  const Ref<StoryEvent> story = SceneObject::make("story")->add<StoryEvent>();
  story->set = SceneObject::make("set");
  const auto join = [&](const std::string& name, const std::string& motion) {
    const Ref<Actor> person = stage::enter(name, story->set);
    person->object().setParent(story->set);
    person->motion = motion;
    return person->object().find<Animator>();
  };
  const Ref<Animator> kavitha = join("Kavitha", ""), rajiv = join("Rajiv", "eat"), farida = join("Farida", "");
  ASSERT_TRUE(runUntil([] { return stage::hub().communicationManager != nullptr; }));
  runSeconds(1);
  stage::radio().speaker = CharacterName::kavitha;
  runSeconds(2);  // nobody is near the camera, where motions change at once
  EXPECT_EQ(rajiv->state(), "eat");
  EXPECT_EQ(farida->state(), "listen");
  EXPECT_TRUE(kavitha->state() == "talk" || kavitha->state() == "explain") << kavitha->state();
}

TEST_F(Cast, HoldWhatHangsDownByItsTopWhateverTheyDo) {
  const Ref<Actor> bunty = stage::enter("Bunty", here);
  bunty->hold("sock");
  const SceneObject& hand = *bunty->object().child(arm);
  const Ref<MeshRenderer> sock = hand.findBelow<MeshRenderer>();
  for (const char* motion : {"stand", "explain", "hand over", "wave"}) {
    bunty->act(motion);
    runSeconds(1.5f);
    Vector3 top{0, -1, 0};
    for (const Vector3& point : sock->mesh->positions)
      if (const Vector3 there = sock->object().toWorld(point); there.y > top.y) top = there;
    const Vector3 wrist = hand.position(), palm = wrist + 0.04f * normalized(wrist - hand.parent()->position());
    EXPECT_LT(distance(top, palm), 0.04f) << motion;
  }
}

TEST_F(Cast, StandOnTheGroundInEveryMotion) {
  const Ref<Actor> karthik = stage::enter("Karthik", here);
  const Ref<Animator> animator = karthik->object().find<Animator>();
  const auto soleHeight = [&] {
    float lowest = 1;
    for (const std::string side : {"right", "left"})
      lowest =
          std::min(lowest, karthik->object()
                               .child("root/hips/thigh_" + side + "/shin_" + side + "/foot_" + side + "/toes_" + side)
                               ->position()
                               .y);
    return lowest;
  };
  for (const AnimatorStates::State& motion : animator->states->states) {
    karthik->act(motion.name);
    runSeconds(0.5f);
    float lowest = 1;
    for (int i = 0; i < 60; ++i, runFrame()) lowest = std::min(lowest, soleHeight());
    EXPECT_NEAR(lowest, 0.01f, 0.012f) << motion.name;
  }
}

}  // namespace
