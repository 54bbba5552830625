#include "trip/cab/DoorControl.h"

#include "core/texts/LocalizationManager.h"
#include "network/followers/CompartmentController.h"
#include "network/followers/TrainController.h"
#include "platform/interface/Input.h"
#include "stage/Stage.h"
#include "ui/widgets/TweenScale.h"

DESCRIPTION(DoorControl, Component, container, DoorB, doorSoundOpen, hingedSounds, slidingSounds, anim, title,
            doorState, doorStateStatus, arrows)

namespace {

constexpr float sideways = 0.1f;  // cosine below which a view is neither along nor against the train

// The cosine of the horizontal angle between the camera's view and the direction of travel. Looking up or down leaves
// it as it is.
float viewAlongTrain() {
  const Ref<Camera> camera = Camera::main();
  const Ref<CompartmentController> second = stage::follower().behind();
  if (!camera || !second) return 1;
  const Vector3 ahead = stage::follower().object().position() - second->object().position();
  return dot(camera->object().right(), normalized(cross({0, 1, 0}, ahead)));
}

void mirror(Rectangle& widget) {
  const auto [lowerLeft, upperRight] = widget.anchors();
  const Vector2 position = widget.anchoredPosition();
  widget.setAnchors({{1 - upperRight.x, lowerLeft.y}, {1 - lowerLeft.x, upperRight.y}});
  widget.setAnchoredPosition({-position.x, position.y});
}

}  // namespace

void DoorControl::onLateFrame() {
  if (anim->object().isActiveInScene()) lastOffered_ = realTime();
  if (!container->isActive() || !stage::hasTrain() || isPressed()) return;
  const float along = viewAlongTrain();
  if (std::abs(along) > sideways && (along < 0) != changedPlaces) changePlaces();
}

// A press must mean what its button showed, so the two keep their places under a finger.
bool DoorControl::isPressed() const {
  const auto isOnButton = [this](const Touch& touch) {
    const Ref<SceneObject> widget = widgetAt(touch.position);  // perhaps the arrow on it
    const Ref<Button> button = widget ? widget->findAbove<Button>() : nullptr;
    return DoorB.contains(button);
  };
  return std::ranges::any_of(touches(), isOnButton);
}

void DoorControl::changePlaces() {
  changedPlaces = !changedPlaces;
  for (const Ref<Button>& button : DoorB) {
    mirror(*button->object().find<Rectangle>());
    for (const Ref<SceneObject>& icon : button->object().children()) mirror(*icon->find<Rectangle>());
  }
  std::swap(arrows[0]->texture, arrows[1]->texture);
}

bool DoorControl::hasJustLeft() const {
  constexpr double onItsWay = 1.2;  // seconds that a finger needs to notice
  return realTime() < lastOffered_ + onItsWay;
}

void DoorControl::paint(int button, int colorIndex) const {
  DoorB[button]->object().find<Image>()->color = doorStateStatus[colorIndex];
}

void DoorControl::askToClose(bool asked) const { say(asked ? "Close the doors" : "Open the doors"); }
void DoorControl::sayBoarding() const { say("Boarding"); }

void DoorControl::say(const char* words) const {
  title->key = words;
  title->Language();
}
