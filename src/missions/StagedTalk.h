// A part of a story in which people meet and talk, and nobody drives: most prologues and epilogues. Its set stands on
// the player's platform. Whoever speaks there gestures, and the others look at them.
//
//   film(manoharAndPlayerView);
//   co_await talk(conversationWithManohar);
#pragma once

#include "events/EventBaseClass.h"
#include "events/Staging.h"
#include "events/cutscenes/Actor.h"
#include "platform/motion/VirtualCamera.h"

class StagedTalk : public EventBaseClass {
 public:
  Ref<SceneObject> set;  // authored for stage::placeAtPlatform; a telephone call needs none
  int eventState = 0;    // each mission has its own values; an answer other than 0 sets it

  Sequence StartEvent() override;  // stages the set, plays, and reports
  void EndEvent() override;
  void OnCommunicationReceived(const CommData& _commonData) override;

  DESCRIBED(StagedTalk)

 protected:
  virtual Sequence play() = 0;

  // Ends with the first answer that changes the state.
  Sequence talk(Ref<Phrase> phrase);
  void film(const Ref<VirtualCamera>& camera) const;  // cuts to it
  // Rolls the camera along its track, from the beginning to the end.
  static Sequence roll(Ref<VirtualCamera> camera, float seconds);

  void onFrame() override;

 private:
  CharacterName shownSpeaker_ = CharacterName::none;
};
