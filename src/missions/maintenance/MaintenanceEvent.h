// Men are at work on the line. The train is warned, held to a caution speed, and followed past the works by five
// cameras; then it is told its platform. Nothing can be failed.
#pragma once

#include "events/EventBaseClass.h"

class MaintenanceEvent : public EventBaseClass {
 public:
  INNER_ENUM(MaintenanceEnum, wait_till_distance, speed_comm_done, speed_limit_over, end_comm_over)

  Ref<SceneObject> works;            // the set, which is put on level ground in the middle of the leg
  Ref<SceneObject> position_object;  // on the track, where the men work
  Ref<SceneObject> audioGameobject;
  List<Ref<VirtualCamera>> allCameras;  // in their order; the fourth rides on the engine
  Ref<Phrase> phrase1, phrase3;         // the warning; the closing message
  Ref<Phrase> platform_info;            // a step of phrase3, whose second line is filled in

  MaintenanceEnum event_state = MaintenanceEnum::wait_till_distance;
  int previosAngle = 0;
  bool isStoppedSpeed = false;  // the train has reached the works, and is the player's again

  Sequence StartEvent() override;
  void EndEvent() override;
  void OnCommunicationReceived(const CommData& _commonData) override;

  DESCRIBED(MaintenanceEvent)

 private:
  void placeWorks();
  Sequence within(float metres);  // of the works
  Sequence SpeedReducing();
  Sequence MaintenanceSequence();
  void InitializeCamera();
  void ActivateCamera(int index);
  void nameLimit();  // as the speed dial will show it
  void namePlatform();
};
