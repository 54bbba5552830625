/*
 * Runs the closing of an arrival panel, counts figures up on labels and moves a clock, with
 * sequences that advance frame by frame. HideMenu starts the closing: the items move back one
 * after another, the tallies close in between, and once the panel is hidden the train's next step
 * is started. Sequences signal their end by clearing their handle member, and the closing relies
 * on this when it waits for the tallies.
 */
#include "trip/ending/unused/SmileyMenu.h"

#include "core/start/MainController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/TimeData.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "ui/widgets/TweenScale.h"

using namespace stage;

DESCRIPTION(SmileyMenu, Component, menu, reportMenu, time, estimated, arrived, centre, bottom, pos1_time,
            pos1_estimated, pos1_arrived, pos1_centre, pos1_bottom, pos2_time, pos2_estimated, pos2_arrived,
            pos2_centre, pos2_bottom, timeAnimator, stopAnimator, penaltyAnimator, centreAnimator, totalSmileysAnimator,
            onTimeAnimator, arrival, HideMenu)

namespace {

// One move takes 1 / 2.1, about 0.48 s. The clock covers 0.48 hours, about 29 minutes of its own
// time, in each real second.
constexpr float movesPerSecond = 2.1f, countsPerSecond = 240, clockHoursPerSecond = 0.48f;

}  // namespace

void SmileyMenu::Init() {
  menu->setActive(false);
  reportMenu->object().setActive(false);
  for (const Ref<TweenScale>& popUp :
       {timeAnimator, stopAnimator, penaltyAnimator, centreAnimator, totalSmileysAnimator, onTimeAnimator})
    popUp->OnClose();
}

// Closing -------------------------------------------------------------------------------------------------------------

void SmileyMenu::HideMenu() {
  // The handle stays set while the panel closes, so a second call in that time does not start
  // another closing.
  if (!hideMenuRoutine) hideMenuRoutine = start(HideMenuRoutine());
}

Sequence SmileyMenu::HideMenuRoutine() {
  if (!TripResult::isSuccess(MainController::endResult)) co_return;
  co_await moveBack(time, pos2_time, pos1_time, Type::trip);
  co_await moveBack(estimated, pos2_estimated, pos1_estimated, Type::trip);
  co_await moveBack(arrived, pos2_arrived, pos1_arrived, Type::trip);
  popAnimRoutine = start(PopAnimRoutine(false));
  // PopAnimRoutine clears this handle in its last step. The centre must not move before the last
  // tally has been told to close, 1 s after the first.
  co_await until([this] { return !popAnimRoutine; });
  co_await moveBack(centre, pos2_centre, pos1_centre, Type::trip);
  co_await moveBack(bottom, pos2_bottom, pos1_bottom, Type::bottom);
  onTimeAnimator->OnClose();
  menu->setActive(false);

  const int next = GetTargetStation();
  // The check for -1 comes first because the result is used as an index. With no stop left the
  // train takes the ChangeStation branch.
  const bool decouples = next >= 0 && stops()[next]->trainState == TrainState::deCouple;
  start(decouples ? stationStop().Couple_DeCoupleFun(false) : ChangeStation());
  hideMenuRoutine = nullptr;
}

// The caller awaits its own copy of the handle, while the member stays behind for MoveRoutine to
// clear at its end.
SequenceHandle SmileyMenu::moveBack(const Ref<SceneObject>& item, Vector3 shown, Vector3 rest, Type type) {
  return (type == Type::bottom ? bottom_moveRoutine : reached_moveRoutine) =
             start(MoveRoutine(item, shown, rest, type));
}

Sequence SmileyMenu::MoveRoutine(Ref<SceneObject> go, Vector3 pos1, Vector3 pos2, Type type) {
  for (float t = 0; t < 1; co_await nextFrame) {
    go->setLocalPosition(pos1 + (pos2 - pos1) * t);
    t += frameTime() * movesPerSecond;
  }
  // The last step of t usually passes 1 and ends the loop before that position is set, so the item
  // is put exactly on its target here.
  go->setLocalPosition(pos2);
  if (type == Type::bottom) bottom_moveRoutine = nullptr;
  if (type == Type::trip) reached_moveRoutine = nullptr;
}

Sequence SmileyMenu::PopAnimRoutine(bool isPop) {
  const std::array tallies{timeAnimator, stopAnimator, penaltyAnimator};
  for (const Ref<TweenScale>& tally : tallies) {
    // The first tally changes at once; the pause comes before each of the other two.
    if (tally != timeAnimator) co_await seconds(0.5f);
    isPop ? tally->OnOpen() : tally->OnClose();
  }
  popAnimRoutine = nullptr;
}

// Starts after the current stop: with the train at index 2 and stop 3 skipped, the result is 4.
int SmileyMenu::GetTargetStation() {
  const List<Shared<StationListClass>>& all = stops();
  for (int i = trip().currentStationIndex + 1; i < all.count(); ++i)
    if (all[i]->stopState != StopState::skip) return i;
  return -1;
}

Sequence SmileyMenu::ChangeStation() { return stationStop().ChangeStation(); }

// Counting ------------------------------------------------------------------------------------------------------------

Sequence SmileyMenu::IncrementRoutine(Ref<Label> txt, float prev, float current, Type type) {
  // Penalties come in as positive amounts and are shown negated, so 50 reads -50. A total of
  // exactly 0 turns red as well.
  auto show = [&](float value) {
    txt->text = text(truncated(type == Type::penalty ? -value : value));
    if (type == Type::totalSmiley && value <= 0) txt->color = {1, 0, 0, 1};
  };
  // The step is added before the test, so prev itself is not shown. A gain of 120 takes half a
  // second; with a gain of zero or less the loop does not run and the sum appears at once.
  for (float value = prev; (value += frameTime() * countsPerSecond) < prev + current; co_await nextFrame) show(value);
  show(prev + current);
  if (type == Type::time) timeIncrementRoutine = nullptr;
  if (type == Type::stop) stopIncrementRoutine = nullptr;
  if (type == Type::penalty) penaltyIncrementRoutine = nullptr;
  if (type == Type::totalSmiley) totalSmileyIncrementRoutine = nullptr;
}

Sequence SmileyMenu::IncrementRoutineDivision(Ref<Label> txt, int value) {
  // For 10 the label shows 4, 8 and then 10; a value below 4 appears directly.
  for (int shown = 4; shown <= value; shown += 4) {
    txt->text = text(shown);
    co_await nextFrame;
  }
  txt->text = text(value);
}

Sequence SmileyMenu::TimerChanges(float currentTimer, float ReachedTimer) {
  // Hours past midnight wrap, so 24.5 becomes 0.5. Exactly 24 is left as it is.
  if (ReachedTimer > 24) ReachedTimer = std::fmod(ReachedTimer, 24.0f);
  const float difference = currentTimer - ReachedTimer;
  const float way = difference > 0 ? 1 : -1;
  float shown = difference > 0 ? currentTimer - (24 - currentTimer + ReachedTimer) : ReachedTimer;
  do {
    shown += way * clockHoursPerSecond * frameTime();
    TimerChanged(shown);
    co_await nextFrame;
  } while (std::abs(shown - ReachedTimer) < std::abs(difference));
  // The last step can overshoot, so the clock finally takes the stop controller's own time.
  TimerChanged(stationStop().currentTime);
  timer_moveRoutine = nullptr;
}

void SmileyMenu::TimerChanged(float hour) { arrival->text = TimeData::clockText(std::abs(hour)); }
