// The lamps of an engine that one cab control switches. Only those at the leading end shine.
#pragma once

#include "trip/cab/CabControl.h"

class CabComponent : public Component {
 public:
  // Every lamp carries a Light and a SideDetect.
  List<Ref<SceneObject>> _headLight, _cabinLight;
  List<Ref<SceneObject>> _ultralightBeams;  // what is seen of each head lamp's light
  List<Ref<SceneObject>> _lightbeamObj;     // these take the hub's beam material
  float intersityCabLight = 1, intensityHeadLight = 4;
  SwitchData _switchData;

  void Enable(Ref<CabObject> obj);
  void Disable(Ref<CabObject> obj);
  void Headlight();
  void CabinEnableLight();

  // A faulty lamp flickers and then stays lit, at an intensity from startValue to intersityCabLight.
  Sequence LightMalFunction(int index, Ref<SceneObject> light1, Ref<SceneObject> light2, float startValue);
  void ObjHeadLightStatus(int index, bool status, Ref<SceneObject> light1, Ref<SceneObject> light2, float startValue);
  void StopRoutine();

  DESCRIBED(CabComponent)

 protected:
  void onStart() override;

 private:
  SequenceHandle lightMalfunction;
};

// What the cab panel needs of the first engine unit.
class CabComponentData : public Component {
 public:
  Ref<CabComponent> cabLight, headLight;
  List<Ref<SceneObject>> speedoMeterPoints;  // a mount for each leading end, by SideDetection
  Ref<SceneObject> speedoMeter;

  DESCRIBED(CabComponentData)
};
