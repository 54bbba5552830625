// Background traffic on a track of its own. An engine runs to a turning point, picks up the coaches that stand behind
// it, takes them to the end of the track, waits, and brings them back. It takes no part in the puzzle.
//
// The follower marks the engine's end that faces the coaches, and the switch point's forward axis faces the engine.
#pragma once

#include "platform/motion/Follower.h"
#include "platform/platform.h"

namespace shunting {

class YardInputTrainSet;

class CouplingTrainActivity : public Component {
 public:
  Ref<Spline> _trackSpline;
  Ref<Follower> _engineSplineController;
  Ref<SceneObject> _engineParent;        // holds the engine's model, below the follower
  Ref<SceneObject> _compartmentsParent;  // holds the coaches' models; it stands on the track behind the switch point
  Ref<SceneObject> _switchPoint;
  float _noOfCompartments = 3;                                    // rounded up
  float _endPointWaitMinRange = 60, _endPointWaitMaxRange = 360;  // seconds

  void StartActivity(Ref<YardInputTrainSet> yardInputTrainSet);
  void Reset();  // removes the train; the game does not use it

  DESCRIBED(CouplingTrainActivity)

 protected:
  void onStart() override { _engineSplineControllerStartPosition = _engineSplineController->position; }
  void onFrame() override;

 private:
  static constexpr float SWTICH_POINT_DISTANCE = 0.5f;  // the turning point's radius, and the step back from it

  void SetPositionAndRotation(float absolutePos, SceneObject& targetTransform) const;
  void turn();
  void reverse();
  void placeEngine();
  void placeCompartments();
  void dropCompartments();
  void OnEndReached() { endWait_ = start(EndWaitCoroutine()); }
  Sequence EndWaitCoroutine();

  bool _isInitialized = false, _areCompartmentsCoupledToEngine = false;
  bool isAtSwitchPoint_ = false;
  float _engineSplineControllerStartPosition = 0;
  float _engineParentToSplineControllerDistance = 0, _compartmentsParentToSplineControllerDistance = 0;
  Vector3 _startCompartmentsPosition;
  Quaternion _compartmentsStartRotation;
  SequenceHandle endWait_;
};

}  // namespace shunting
