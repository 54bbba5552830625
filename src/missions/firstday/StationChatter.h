// People on a platform who say a few words to each other, in bubbles above their heads.
//
//   co_await chatter->ConversationWithPeople(camera, people, script);
#pragma once

#include "platform/platform.h"

namespace platform {
class Animator;
class NavAgent;
}  // namespace platform

ENUM(PeoplePhraseTypes, Man1, Man2, Man3, Women1, Women2)

struct PeoplePhraseModel {
  PeoplePhraseTypes peopleType = PeoplePhraseTypes::Man1;  // who says it
  std::string text;
  DESCRIBED_RECORD
};

class PeoplePhrase : public Component {
 public:
  List<PeoplePhraseModel> phrases;  // in the order in which they are said
  bool isConversationRunning = false;

  DESCRIBED(PeoplePhrase)
};

class CommonPeopleBehaviour : public Component {
 public:
  PeoplePhraseTypes peopleType = PeoplePhraseTypes::Man1;
  Ref<NavAgent> agent;           // only for those who walk
  Ref<Animator> controller;      // "state" is 1 on a walk, otherwise 0
  Ref<SceneObject> dialogModel;  // the bubble, while a conversation runs
  Ref<Label> dialogText;
  Ref<SceneObject> endDestination;  // of MoveToPosition

  Sequence PositionText(Ref<Camera> cam);  // keeps the bubble above the head while it shows
  Sequence MoveToPosition();               // the game does not use it

  DESCRIBED(CommonPeopleBehaviour)

 private:
  bool CheckDestinationReached() const;
};

class ConversationSystem : public Component {
 public:
  Ref<SceneObject> dialogModel;  // a bubble; its first child is the label
  Ref<SceneObject> canvas;       // or a part of it, in which the bubbles stay

  // A line whose speaker is not among these people is left out.
  Sequence ConversationWithPeople(Ref<Camera> cam, List<Ref<CommonPeopleBehaviour>> peoples,
                                  Ref<PeoplePhrase> peoplePhrase);

  DESCRIBED(ConversationSystem)

 private:
  static Ref<CommonPeopleBehaviour> GetPeople(const List<Ref<CommonPeopleBehaviour>>& peoples, PeoplePhraseTypes type);
};
