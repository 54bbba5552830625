// What the missions of the seasons share: a state that answers move, a set on the platform, cameras and people in it.
//
//   stageAtPlatform();
//   film(deliveryPersonCamera);
//   co_await deliveryPerson->walkUpTo(player);
//   co_await talk(packageDelivery);
//
// Whoever speaks in a cut scene gestures, and the others look at them.
#pragma once

#include <functional>

#include "events/EventBaseClass.h"
#include "events/Staging.h"
#include "events/cutscenes/Actor.h"
#include "platform/motion/VirtualCamera.h"

namespace platform {
class Timeline;
}

class StoryEvent : public EventBaseClass {
 public:
  Ref<SceneObject> set;  // authored for stage::placeAtPlatform; a telephone call needs none
  int eventState = 0;    // each mission has its own values; an answer other than 0 sets it

  void EndEvent() override;
  void OnCommunicationReceived(const CommData& _commonData) override;

  DESCRIBED(StoryEvent)

 protected:
  void stageAtPlatform();   // shows the set and takes the view
  void stageBesideTrain();  // the same on the open line, for a set authored for placeAlongPath
  void strikeSet();         // hides it and gives the view back
  // The crew starts the engine behind a scene that is being filmed. Ends when the train has its path.
  Sequence warmUp();

  // Ends with the first answer that changes the state.
  Sequence talk(Ref<Phrase> phrase);
  Sequence talkOverRadio(Ref<Phrase> phrase);   // the same; then the card leaves the view of the line
  void film(const Ref<VirtualCamera>& camera);  // cuts to it
  Sequence skippable(Sequence scene);           // a tap beside the buttons ends it early
  // Plays a scene up to its last call, which moves the state on. A tap beside the buttons goes there at once.
  Sequence watch(Ref<platform::Timeline> scene);
  Sequence answerPhone(Ref<SoundSource> ringing, Ref<Actor> person);  // a tap beside the buttons ends the ringing
  // The radio's panel leaves the view of the line soon after each last word; runs until it is stopped.
  static Sequence keepViewClear();
  // The run to the last station against the clock, which starts at once. The train brakes by itself that many metres,
  // and one for each km/h, before its stop point. Ends when it stands; `isLate` tells how it went.
  Sequence race(float seconds, float margin);
  bool isLate = false;
  // Waits while the player drives. Nobody loses by standing; after a minute of it an arrow shows the lever.
  Sequence drivenUntil(std::function<bool()> condition);
  // The same for a ride that has to go on: whoever leaves the train standing for 20 s is driven, at that speed.
  Sequence riddenUntil(std::function<bool()> condition, float kmh);
  // The player drives up to a place. As soon as the train has to brake for it, it does so by itself, and stands there.
  Sequence arriveAt(stage::Milestone place);
  // Shows another camera's view for as long as the condition holds. The player drives on.
  Sequence filmWhile(Ref<VirtualCamera> camera, std::function<bool()> condition);
  // The same for some seconds, through the windscreen. The camera's place is authored for the cab.
  Sequence filmCab(Ref<VirtualCamera> camera, float seconds);
  // Engine and route bring up the HUD and the levers as they become ready; this keeps them away until the condition
  // holds, and the levers until offerLevers().
  static Sequence waitWithoutHud(std::function<bool()> condition);
  // To that share of the player's volume, in 2 s. At 0 the music ends.
  static Sequence fadeMusic(Ref<SoundSource> music, float volume);

  void onFrame() override;

 private:
  CharacterName shownSpeaker_ = CharacterName::none;
};

// A part of a story in which people meet and talk, and nobody drives: most prologues and epilogues.
class StagedTalk : public StoryEvent {
 public:
  bool isOnOpenLine = false;       // the set stands beside the train, and not on a platform
  Sequence StartEvent() override;  // stages the set, plays, and reports

  DESCRIBED(StagedTalk)

 protected:
  virtual Sequence play() = 0;
};
