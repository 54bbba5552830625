/*
 * Forms groups of passengers on a platform, lets them meet and talk, and sends them back.
 * ConversationSystem starts a ConversationWithPeople for each group and counts it in
 * currentConversation; the group's sequence counts itself out at its end. One that is started
 * directly would therefore lower the count without having raised it.
 */
#include "stations/people/unused/PeopleConversationSystem.h"

#include "stations/people/CommonPeople.h"

DESCRIPTION(PeopleConversationSystem, Component)

namespace {

Ref<CommonPeople> firstFreeToTalk(const PlatformPeople& platform) {
  for (const Ref<CommonPeople>& person : platform.commonPeopleInPlatform)
    if (!person->peopleInConversation && person->peopleType == PeopleType::CommonPeople &&
        person->location == Location::InPlatform)
      return person;
  return nullptr;
}

}  // namespace

Sequence PeopleConversationSystem::ConversationSystem(Ref<PlatformPeople> platform) {
  maxConversation = 2;
  while (true) {
    co_await seconds(5);
    if (platform->peopleInPlatform.empty()) co_return;
    // Goes back to the 5 s wait, so a full system is looked at again later.
    if (currentConversation >= maxConversation) continue;
    start(ConversationWithPeople(platform));
    ++currentConversation;
  }
}

Sequence PeopleConversationSystem::ConversationWithPeople(Ref<PlatformPeople> platform) {
  PeoplesInConversation group;
  // Sizes run from 2 to 4, as the upper bound is excluded. The wait stands in the loop's header so
  // that `continue` passes through it too; otherwise a search with nobody free would never yield.
  for (const int size = rng().integer(2, 5); group.peoples.count() < size; co_await nextFrame) {
    const Ref<CommonPeople> person = firstFreeToTalk(*platform);
    if (!person) continue;
    group.peoples.add(person);
    // The first member is the meeting point: it is given its own position, and the others one 0.25
    // m in front of it.
    SceneObject& first = group.peoples.front()->object();
    if (group.peoples.count() == 1)
      start(person->SetPeopleForConversation(first.position(), nullptr));
    else
      start(person->SetPeopleForConversation(first.position() + first.forward() * 0.25f, first));
  }
  currentPeopleList.add(group);
  // Somebody who has left the conversation counts as done, so the others do not wait for them
  // forever.
  for (const Ref<CommonPeople>& person : group.peoples)
    co_await until([&] { return person->isPositionReached || !person->peopleInConversation; });
  co_await seconds(8);
  for (const Ref<CommonPeople>& person : group.peoples)
    if (person->peopleInConversation) person->start(person->RemovePeopleFromConversation());  // unless it was taken off
  currentPeopleList.remove(group);
  --currentConversation;
}

Sequence PeopleConversationSystem::WaitUntilReach(Ref<CommonPeople> person, Ref<SceneObject> target,
                                                  List<Ref<CommonPeople>> group) {
  person->agent->stoppingDistance = 0.5f;
  co_await until([&] { return person->isPositionReached; });
  person->face(target->position());
  co_await nextFrame;
  for (const Ref<CommonPeople>& member : group)
    if (member->isPositionReached) member->SetAnimation(PeopleActions::Conversation, rng().real(0, 2));
}
