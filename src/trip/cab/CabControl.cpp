#include "trip/cab/CabControl.h"

#include "trip/cab/CabObject.h"

RECORD_DESCRIPTION(SwitchData, onAngle, offAngle, onPos, offPos)
RECORD_DESCRIPTION(LerpData, status, minimumAngle, maximumAngle, minimumValue, maximumValue, currentValue)
DESCRIPTION(CabControl, Component, _behaviour, _switchData, _lerpData, controlsAudio, Enable, Disable)

namespace {
constexpr int swingFrames = 100;
}

void CabControl::LeanTo(float value) {
  Vector3 angles = object().angles();
  for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
    if (_switchData.offAngle.*axis == _switchData.onAngle.*axis) continue;
    _lerpData.minimumAngle = _switchData.offAngle.*axis;
    _lerpData.maximumAngle = _switchData.onAngle.*axis;
    angles.*axis =
        remap(value, _lerpData.minimumValue, _lerpData.maximumValue, _lerpData.minimumAngle, _lerpData.maximumAngle);
  }
  object().setAngles(angles);
}

void CabControl::Enable(Ref<CabObject> obj) { set(obj, true); }
void CabControl::Disable(Ref<CabObject> obj) { set(obj, false); }
Sequence CabControl::EnableRoutine(Ref<CabObject> obj) { return swing(obj, true); }
Sequence CabControl::DisbleRoutine(Ref<CabObject> obj) { return swing(obj, false); }

void CabControl::set(Ref<CabObject> obj, bool on) {
  switch (_behaviour) {
    case behaviour::Switch:
      object().setAngles(on ? _switchData.onAngle : _switchData.offAngle);
      break;
    case behaviour::button:
      object().setLocalPosition(on ? _switchData.onPos : _switchData.offPos);
      break;
    case behaviour::hold:
      return;
    case behaviour::knob:
    case behaviour::lever:
      if (obj->_status != CabObject::status::changing) start(on ? EnableRoutine(obj) : DisbleRoutine(obj));
      return;
  }
  obj->_status = on ? CabObject::status::on : CabObject::status::off;
}

Sequence CabControl::swing(Ref<CabObject> obj, bool on) {
  obj->_status = CabObject::status::changing;
  Vector3 from = on ? _switchData.offAngle : _switchData.onAngle;
  Vector3 to = on ? _switchData.onAngle : _switchData.offAngle;
  for (int frame = 1; frame < swingFrames; ++frame) {
    object().setAngles(from + (to - from) * (static_cast<float>(frame) / swingFrames));
    co_await nextFrame;
  }
  object().setAngles(to);
  obj->_status = on ? CabObject::status::on : CabObject::status::off;
  co_await nextFrame;
}
