/*
 * Keeps a count of people and shows it multiplied by a factor, so that a few figures stand for a
 * crowd. Opening the panel draws the factor, and UpdateValue then changes the count and flashes an
 * arrow. The trip holds the lasting numbers; this component copies the count from it at the start.
 */
#include "trip/hud/PassengerCounter.h"

#include "core/start/MainController.h"
#include "platform/interface/Tweens.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/doors/DoorScript.h"

using namespace stage;

DESCRIPTION(PassengerCounter, Component, parent, count, up, down, colors)

namespace {
constexpr int creditPerBoarder = 6;                    // passengers added to the trip's total
constexpr int fewestPerPerson = 3, mostPerPerson = 6;  // passengers shown for each person in the train
}  // namespace

void PassengerCounter::onStart() {
  currentPassengerCount = trip().passengerCount;  // they stay aboard at a change of route
  showCount();
  countRectTransform = count->object().add<CanvasGroup>();
  upRectTransform = up->object().add<CanvasGroup>();
  downRectTransform = down->object().add<CanvasGroup>();
  upRectTransform->alpha = downRectTransform->alpha = 0;
  PassengerCountDisplaed();
}

void PassengerCounter::PassengerCountEnable() {
  // A repeated call must not draw a new factor, or the number would jump while the panel is in
  // view.
  if (parent->isActive()) return;
  // Draws 3 to 6. With 4 people and a factor of 5, the label reads 20.
  shownPerPerson_ = rng().integer(fewestPerPerson, mostPerPerson + 1);
  showCount();
  parent->setActive(true);
  scaleTo(parent, 1, 0.5f);
}

void PassengerCounter::PassengerCountDisplaed() {
  parent->setActive(false);
  scaleTo(parent, 0, 0.5f);
}

void PassengerCounter::UpdateValue(int newValue, bool isAddingOnly) {
  if (DoorScript::MainDoorState != DoorState::open) return;
  // Credited before the comparison below, so a boarder counts even if the number shown stays the
  // same.
  if (newValue > 0 && isAddingOnly) trip().totalPassengerCount += creditPerBoarder;
  if (newValue == currentPassengerCount) return;
  auto fades = [](const Ref<CanvasGroup>& group) { return isTweening(Ref<Component>(group)); };
  // While an arrow still fades, further changes only update the number.
  if (!fades(countRectTransform) && !fades(upRectTransform) && !fades(downRectTransform))
    flashArrow(newValue > currentPassengerCount);
  currentPassengerCount = newValue;
  showCount();
}

void PassengerCounter::showCount() { count->text = text(currentPassengerCount * shownPerPerson_); }

void PassengerCounter::UpdateNegativeValue() {
  int& aboard = trip().passengerCount;
  // Changes the trip's own count through the reference, and does so whatever the doors' state; it
  // stops at 0.
  if (aboard != 0) --aboard;
  UpdateValue(aboard, false);
}

void PassengerCounter::flashArrow(bool rising) {
  upRectTransform->alpha = rising ? 1 : 0;
  downRectTransform->alpha = rising ? 0 : 1;
  count->color = colors[rising ? 2 : 0];
  after(0.1f, this, [this, rising] { fade(rising ? upRectTransform : downRectTransform, 0, 0.5f); });
}
