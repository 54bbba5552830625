// Gathers small groups of passengers who walk up to each other, talk, and go back to their spots. The game does not use
// it: nothing starts its sequences.
#pragma once

#include "platform/platform.h"

class CommonPeople;
class PlatformPeople;

struct PeoplesInConversation {
  List<Ref<CommonPeople>> peoples;
  bool operator==(const PeoplesInConversation&) const = default;
};

class PeopleConversationSystem : public Component {
 public:
  int maxConversation = 0, currentConversation = 0;  // groups at a time
  List<PeoplesInConversation> currentPeopleList;     // the groups that are complete

  // Starts a group every 5 s while there is room for one, until the platform is empty.
  Sequence ConversationSystem(Ref<PlatformPeople> platform);
  // One group, from gathering to parting.
  Sequence ConversationWithPeople(Ref<PlatformPeople> platform);
  // Once the person has arrived, it faces the target and those of the group who are there begin to talk.
  Sequence WaitUntilReach(Ref<CommonPeople> person, Ref<SceneObject> target, List<Ref<CommonPeople>> group);

  DESCRIBED(PeopleConversationSystem)
};
