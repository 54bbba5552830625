#include "trains/parts/UnitRig.h"

#include "platform/motion/ClipPlayer.h"
#include "trains/parts/CouplingAnim.h"
#include "trains/parts/DoorData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trains/parts/MarkerLight.h"
#include "trains/parts/PantoAnim.h"
#include "trains/parts/WheelData.h"
#include "trains/parts/WiperAnim.h"

RECORD_DESCRIPTION(UnitMount, object, node)
DESCRIPTION(UnitRig, Component, model, clips, couplerClips, mounts)

namespace {

template <class T>
T& ensure(SceneObject& object) {
  Ref<T> present = object.find<T>();
  return present ? *present : *object.add<T>();
}

Ref<ClipPlayer> addPlayer(SceneObject& object, const Asset<Clips>& clips, const std::string& clip) {
  Ref<ClipPlayer> player = object.add<ClipPlayer>();
  player->clips = clips;
  player->clip = clip;
  return player;
}

}  // namespace

void UnitRig::onCreated() {
  Ref<SceneObject> body = model ? model->child("body") : nullptr;
  if (!body) throw Error(object().path() + ": a unit needs its model as \"model/body\"");
  rigEnd(*body, "front", SideDetection::Front);
  rigEnd(*body, "rear", SideDetection::Back);
  if (Ref<SceneObject> furniture = body->child("furniture")) rigCab(*furniture);
  if (Ref<DoorData> doors = object().find<DoorData>()) doors->rig(*body);
  for (const UnitMount& each : mounts) mount(*body, each);
}

void UnitRig::rigEnd(SceneObject& body, const std::string& end, SideDetection side) {
  if (Ref<SceneObject> bogie = body.child("bogie_" + end)) {
    bogie->setParent(model, Keep::local);
    bogies_.add({bogie, bogie->localPosition()});
    for (const Ref<SceneObject>& part : bogie->children())
      if (part->name().starts_with("wheels_")) ensure<WheelType>(*part);
  }
  if (Ref<SceneObject> node = body.child("coupler_" + end)) {
    Ref<CouplingAnim> coupler = node->add<CouplingAnim>();
    coupler->anima = addPlayer(*node, couplerClips, "Take 001");
    ensure<CouplingData>(object()).CoupAnim.add(coupler);
  }
  if (Ref<SceneObject> node = body.child("pantograph_" + end + "_lower")) {
    Ref<PantoAnim> pantograph = node->add<PantoAnim>();
    pantograph->area = side == SideDetection::Front ? PantoAnim::_pos::Front : PantoAnim::_pos::Back;
    pantograph->anima = addPlayer(body, clips, "pantograph_" + end + "_raise");
    Ref<SceneObject> sounds = spawn("sound/pantograph", node);
    pantograph->pantoAudio = sounds->child("motor")->find<SoundSource>();
    pantograph->spark = sounds->child("spark")->find<SoundSource>();
    // A lone pantograph stays up until the last press of the cycle, whichever end leads.
    using enum PantoAnim::Moving;
    if (!body.child("pantograph_front_lower")) pantograph->_Back = pantograph->_SideBack = {up, up, down};
    ensure<PantographData>(object()).panto.add(pantograph);
  }
  if (Ref<SceneObject> node = body.child("wiper_" + end + "_left")) {
    Ref<WiperAnim> wipers = node->add<WiperAnim>();
    wipers->anima = addPlayer(body, clips, "wipers_" + end + "_sweep");
    wipers->wiperSound = spawn("sound/wipers", node)->find<SoundSource>();
    ensure<WiperAnimData>(object())._wiperanim.add(wipers);
  }
  if (Ref<SceneObject> node = body.child("lamp_marker_" + end)) {
    Ref<MarkerLightData> lamp = node->add<MarkerLightData>();
    lamp->_sideDetection = side;
    lamp->_markerPosition = MarkerPosition::down;  // white at the leading end
    ensure<MarkerLight>(object()).markerLight.add(lamp);
  }
  // These lenses would glow all night, whatever the cab's switches say. The cab's equipment brings the lit head lamps.
  for (const char* lens : {"lamp_head_", "lamp_tail_"})
    if (Ref<SceneObject> node = body.child(lens + end); node && body.child("cab_" + end)) node->setActive(false);
  if (Ref<SceneObject> cab = body.child("cab_" + end)) rigCab(*cab);
}

// A unit with a single cab has nothing at its rear: what belongs there stays at the front.
void UnitRig::mount(const SceneObject& body, const UnitMount& mount) {
  Ref<SceneObject> node = body.child(mount.node);
  if (!node) node = body.child(replaced(mount.node, "_rear", "_front"));
  if (!node) throw Error(object().path() + ": the model has no node \"" + mount.node + "\"");
  mount.object->setPosition(node->position());
}

void UnitRig::rigCab(SceneObject& cab) {
  Ref<SceneObject>& group = ensure<ExteriorData>(object()).DataExterior;
  if (!group) group = SceneObject::make("plain_cabs", cab.parent());
  cab.setParent(group, Keep::local);
}

// The body is a chord of the track. In the model's frame the rails are close to the cubic that meets both ends of the
// chord at the track's angles there; that holds across switches too, where the two points ride different splines.
void UnitRig::steerBogies(Vector3 firstTangent, Vector3 secondTangent, float span) {
  if (bogies_.empty()) return;
  Quaternion toModel = model->rotation().inverse();
  auto slope = [&](Vector3 tangent) {
    Vector3 local = toModel * tangent;
    return std::abs(local.z) > 0.5f ? local.x / local.z : 0;
  };
  float rear = slope(firstTangent), front = slope(secondTangent);
  if (dot(model->forward(), object().forward()) < 0) std::swap(rear, front);
  for (const Bogie& bogie : bogies_) {
    float t = bogie.rest.z / span + 0.5f, rest = 1 - t;
    float aside = span * t * rest * (rest * rear - t * front);
    float heading = rear * rest * (1 - 3 * t) + front * t * (3 * t - 2);
    bogie.object->setLocalPosition(bogie.rest + Vector3{aside, 0, 0});
    bogie.object->setLocalRotation(lookRotation({heading, 0, 1}));
  }
}
