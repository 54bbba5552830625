// A passenger pulls the alarm chain. The train stops, the guard walks back to find out why, and the driver has to keep
// it standing until the brake is reset. The trip goes on either way; a message gives the verdict.
#pragma once

#include "events/EventBaseClass.h"

// A cut scene's camera circles a coach, from a place where one sees along the train.
void circle(CutsceneController& rig, const Ref<SceneObject>& coach);

class ChainPullEvent : public EventBaseClass {
 public:
  // The answers with which the conversations end. The base's `_phrase` is the first conversation.
  enum Answer { guardSetsOut = 1, passengerHeard, driverWaits, brakeReset };

  Ref<Phrase> guardAndPassenger, chainPulledReason, winning_Phrase, mistakeMessage;
  Ref<SoundSource> hissingSound;  // of the emptied brake pipe

  int conformationState = 0;  // the answer of the block that was shown last, 0 included
  int previosAngle = 0;
  bool mustStand = false;  // from the pull until the guard gives the right away

  Sequence StartEvent() override;
  void EndEvent() override;
  void OnCommunicationReceived(const CommData& _commonData) override;

  DESCRIBED(ChainPullEvent)

 private:
  Sequence runToThePull();
  void InstantiateCutsceneObject();  // circles a coach while guard and passenger talk
  Sequence watchTrain();
  void TrainMoved(bool isSucess);  // gives the verdict

  bool hasVerdict_ = false;
};
