// Shows what a permit covers: a camera flies towards the model and orbits it, beside a card with the permit's name.
// With it, the parts of the other permit cards. The game uses none of them.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/sound/SoundSource.h"
#include "store/permits/Permit.h"

class CamRotate;
class MouseOrbit;
class SmoothFollow;
class SmoothLookAt;

// On a request, and on the model that it names.
class PreviewClass : public Component {
 public:
  Ref<SceneObject> previewObject;
  List<Ref<SceneObject>> cameraTargets;  // of a model; the first two are used
  int positionIndex = 0;                 // into the controller's spots
  Ref<Permit> perm;

  DESCRIBED(PreviewClass)
};

class PreviewController : public Component {
 public:
  Ref<SceneObject> CanvasContainer;  // the card
  Ref<Image> permitIcon;
  Ref<Label> permitName;
  Ref<SceneObject> previewCam;  // carries the four behaviours below
  List<Ref<SceneObject>> placementPos;
  Ref<PreviewClass> preview;

  Ref<SmoothFollow> smoothFollow;
  Ref<SmoothLookAt> smoothLookAt;
  Ref<CamRotate> camRotate;
  Ref<MouseOrbit> mouseOrbit;
  bool zooming = false;

  // Both end in an orbit that runs until it is stopped, and leave the placed model where it is.
  Sequence sampleSequence(Ref<PreviewClass> request);   // with the card, and 5 s between the zooms
  Sequence featureSequence(Ref<PreviewClass> request);  // without either

  Sequence openingSequence(Ref<Permit> permit);
  Sequence GimbalZoomShot(Ref<SceneObject> target);
  Sequence GimbalPanShot(Ref<SceneObject> target);
  Sequence CameraOrbit(Ref<SceneObject> target);
  void resetCamera();

  DESCRIBED(PreviewController)

 protected:
  void onStart() override;

 private:
  Sequence placeAndFilm(Ref<PreviewClass> request, float pause);
};

class SequenceCard : public Component {
 public:
  Ref<SceneObject> container;
  Ref<Image> icon;
  Ref<Label> Name, Category;
  Ref<SoundSource> _audio;

  DESCRIBED(SequenceCard)
};

class PermitData : public Component {
 public:
  Ref<Permit> permit;

  DESCRIBED(PermitData)
};

class PermitButtonData : public PermitData {
 public:
  Ref<SceneObject> header, completed, statusBackground, level, gem, lock, download;
  Ref<Button> button;
  Ref<Label> name, driverLevel, gems, tag;
  Ref<Image> squareIcon, roundIcon, status, tagBase;

  DESCRIBED(PermitButtonData)
};

class PermitCardInfo : public Component {
 public:
  Ref<Label> value;
  Ref<Image> tick;

  DESCRIBED(PermitCardInfo)
};

// A floating offer.
class PermitFloat : public Component {
 public:
  Ref<SceneObject> panel;
  Ref<Image> creditRing, image;
  Ref<Label> name, category, price, creditPrice;
  Ref<Button> buyButton;

  void ShowFloatingPermit(Ref<Permit>) { panel->setActive(true); }
  void buyPermit() { panel->setActive(false); }

  DESCRIBED(PermitFloat)

 protected:
  void onStart() override;
};
