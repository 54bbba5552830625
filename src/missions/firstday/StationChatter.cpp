/*
 * Plays a written conversation line by line: it picks the speaker, shows their bubble and types
 * the text into it, while a second sequence keeps that bubble over the speaker and inside its
 * parent's rectangle. ConversationWithPeople sets the order. It first gives each person a bubble
 * of their own, and hiding a bubble is also what ends the sequence that moves it. The text helpers
 * group code points, so that vowel signs appear together with their letter.
 */
#include "missions/firstday/StationChatter.h"

#include "events/cutscenes/CutsceneController.h"
#include "platform/basics/Log.h"
#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"

RECORD_DESCRIPTION(PeoplePhraseModel, peopleType, text)
DESCRIPTION(PeoplePhrase, Component, phrases)
DESCRIPTION(CommonPeopleBehaviour, Component, peopleType, agent, controller, endDestination)
DESCRIPTION(ConversationSystem, Component, dialogModel, canvas)

namespace {

constexpr float letterDelay = 0.05f, shortestPause = 1, longestPause = 2;  // seconds
constexpr float aboveFeet = 1;

// Vowel signs and the like, which the scripts of India draw together with the letter before them.
bool joinsLetterBefore(char32_t letter) {
  if (letter < 0x900 || letter > 0xdff) return false;
  // The blocks of these scripts are 0x80 long and laid out much alike, so the place within the
  // block decides. The Devanagari vowel sign 0x93f gives 0x3f and joins; the consonant 0x915 gives
  // 0x15 and does not.
  const unsigned place = letter % 0x80;
  return place <= 0x03 || (place >= 0x3a && place <= 0x57 && place != 0x3d && place != 0x50) || place == 0x62 ||
         place == 0x63;
}
bool joinsLetterAfter(char32_t letter) { return letter >= 0x900 && letter <= 0xdff && letter % 0x80 == 0x4d; }

// The end of the letter that begins there.
std::size_t endOfLetter(std::string_view text, std::size_t at) {
  char32_t last = readCodePoint(text, at);
  while (at < text.size()) {
    // Reads ahead in a copy, so that a code point which starts a new letter stays unread. For
    // 0x915, 0x94d, 0x937, 0x93f the loop runs to the end: 0x94d joins the letter before it and
    // draws in the one after, and 0x93f joins again.
    std::size_t after = at;
    const char32_t next = readCodePoint(text, after);
    if (!joinsLetterBefore(next) && !joinsLetterAfter(last)) break;
    std::tie(at, last) = std::pair(after, next);
  }
  return at;
}

// Moves a widget that sticks out of another one, as little as it takes.
void keepInside(SceneObject& widget, const SceneObject& frame) {
  const Rect inner = rectangleOf(widget)->worldRect(), outer = rectangleOf(frame)->worldRect();
  const auto shift = [](float start, float length, float from, float room) {
    // A start of 950 with length 100 in a room of 1000 from 0 is clamped to 900, a shift of -50.
    // The max keeps the upper bound from falling below the lower one, which std::clamp forbids; a
    // widget longer than the room is aligned with its start.
    return std::clamp(start, from, std::max(from, from + room - length)) - start;
  };
  widget.setPosition(widget.position() + Vector3{shift(inner.x, inner.width, outer.x, outer.width),
                                                 shift(inner.y, inner.height, outer.y, outer.height), 0});
}

}  // namespace

// A person ------------------------------------------------------------------------------------------------------------

Sequence CommonPeopleBehaviour::PositionText(Ref<Camera> cam) {
  for (; dialogModel && dialogModel->isActive(); co_await nextFrame) {
    const Vector3 place = cam->worldToScreen(object().position() + Vector3{0, aboveFeet, 0});
    if (place.z > 0) dialogModel->setPosition({place.x, place.y, 0});  // the camera may have passed them
    keepInside(*dialogModel, *dialogModel->parent());
  }
}

Sequence CommonPeopleBehaviour::MoveToPosition() {
  agent->setEnabled(true);
  agent->warp(object().position());
  if (endDestination) agent->setDestination(endDestination->position());
  controller->set(CharactersAnimations::STATE, 1);
  co_await until([this] { return CheckDestinationReached(); });
  controller->set(CharactersAnimations::STATE, 0);
}

bool CommonPeopleBehaviour::CheckDestinationReached() const {
  // A path still being worked out does not count as arrival, and whoever has a path must also have
  // come to a standstill.
  return !agent->pathPending() && agent->onSurface() && agent->remainingDistance() <= agent->stoppingDistance &&
         (!agent->hasPath() || agent->velocity() == Vector3());
}

// What they say -------------------------------------------------------------------------------------------------------

Ref<CommonPeopleBehaviour> ConversationSystem::GetPeople(const List<Ref<CommonPeopleBehaviour>>& peoples,
                                                         PeoplePhraseTypes type) {
  // If several people share a type, the first in the list speaks for it.
  const auto speaker = std::ranges::find_if(peoples, [&](const auto& each) { return each->peopleType == type; });
  return speaker == peoples.end() ? nullptr : *speaker;
}

// The list is taken by value: the sequence lives on across frames, when a temporary list of the
// caller would be gone.
Sequence ConversationSystem::ConversationWithPeople(Ref<Camera> cam, List<Ref<CommonPeopleBehaviour>> peoples,
                                                    Ref<PeoplePhrase> peoplePhrase) {
  peoplePhrase->isConversationRunning = true;
  for (const Ref<CommonPeopleBehaviour>& person : peoples) {
    person->dialogModel = dialogModel->copy(canvas);
    person->dialogModel->setActive(false);
    person->dialogText = person->dialogModel->child(0)->find<Label>();
  }
  for (const PeoplePhraseModel& line : peoplePhrase->phrases) {
    const Ref<CommonPeopleBehaviour> speaker = GetPeople(peoples, line.peopleType);
    if (!speaker) {
      logWarning(peoplePhrase->object().path() + ": nobody says \"" + line.text + "\"");
      continue;
    }
    // Must come before PositionText starts, whose loop ends at once on a hidden bubble.
    speaker->dialogModel->setActive(true);
    start(speaker->PositionText(cam));
    const std::string text = screens::translated(line.text);
    // Counts bytes, not letters; endOfLetter moves it past at least one code point, so the loop
    // ends. "Hello" takes five steps, 0.25 s, before the pause.
    for (std::size_t shown = 0; shown < text.size(); co_await seconds(letterDelay)) {
      shown = endOfLetter(text, shown);
      speaker->dialogText->text = text.substr(0, shown);
    }
    co_await seconds(rng().real(shortestPause, longestPause));
    speaker->dialogText->text = "";
    speaker->dialogModel->setActive(false);
    speaker->controller->set(CharactersAnimations::STATE, 0);
  }
  peoplePhrase->isConversationRunning = false;
}
