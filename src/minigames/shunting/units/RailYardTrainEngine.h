// The station engine. Once the train is assembled it runs forward onto it, couples the requested number of coaches and
// pulls them back to its end point.
#pragma once

#include "minigames/shunting/units/RailYardEngine.h"

namespace shunting {

class RailYardTrainEngine : public RailYardEngine {
 public:
  inline static Event<Ref<RailYardTrainEngine>> OnEndPointReached;

  float EngineLength = 1;

  float length() const override { return EngineLength; }
  void SetTrainStartPosition(Ref<Spline> spline, float absolutePosition, const std::string& name);
  void StartEngine(int requiredCoachCount, Ref<SceneObject> endPoint);

  DESCRIBED(RailYardTrainEngine)

 protected:
  void onPhysicsStep() override;
  void OnCoupledCompartment(Coach coach) override;

 private:
  float _maxSpeed = 10;  // world units per second

  int _requiredCoachCount = 0;
  Ref<SceneObject> _endPoint;
  bool _isRunning = false;
};

}  // namespace shunting
